#pragma once

#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

// The buff counts the most monsters that Gharvo has had marked at once in this area.
class GharvoGroupTacticsHandler : public BaseActiveEffectKeyHandler
{
protected:
    void AddEffect() override;

private:
    void MarkedCountChanged(ActiveCampaignData&, std::int32_t count);
    void AreaChanged();
    EffectStacks* BuffStacks() const; // or none
};

}
