#pragma once

#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

// Shows whenever anything in the party's battle was transformed, and tells what areas bring that nobody played.
class PobbinMagicalMysteryTourHandler : public BaseActiveEffectKeyHandler
{
protected:
    void AddEffect() override;

private:
    void ThingsTransformed();
    void AreasCompleted(ActiveCampaignData&, std::int32_t from, std::int32_t to, std::int32_t total);
};

}
