#pragma once

#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

// Whatever a surge brings, a fireball may fly back from it and hurt an ally. There is only one at a time.
class OphriFriendlyFireHandler : public BaseActiveEffectKeyHandler
{
protected:
    void AddEffect() override;

private:
    void MagicStarted(ActiveCampaignData&, std::int32_t index, Vector2 place);
    FormationSlot* ChooseVictim() const; // or none

    bool flies = false;
};

}
