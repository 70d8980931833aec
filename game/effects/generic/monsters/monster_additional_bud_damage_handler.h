#pragma once

#include "engine/core/simple_timer.h"
#include "game/defs/battle/overlay_def.h"
#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

// Marks a monster for some seconds. Each hit of a hero then does additional damage: the key's amount times the damage
// that ultimates are measured by.
class MonsterAdditionalBUDDamageHandler : public BaseActiveEffectKeyHandler
{
protected:
    void AddEffect() override;
    void RemoveEffect() override;

private:
    void SingleHit(ActiveCampaignData&, HeroAttackInstance&, MonsterTarget&);
    void TimeIsUp();

    Weak<Monster> monster; // the marked one, or none
    OverlayDef overlay;
    std::int32_t hits = 0;
    engine::SimpleTimer timer;
};

}
