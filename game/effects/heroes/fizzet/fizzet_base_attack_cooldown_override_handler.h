#pragma once

#include "engine/core/simple_timer.h"
#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

// All heroes whom the ability reaches attack as often as the fastest of them, or as he himself. Its amount is that
// cooldown in seconds.
class FizzetBaseAttackCooldownOverrideHandler : public BaseActiveEffectKeyHandler
{
protected:
    void AddEffect() override;

private:
    void AttackChanged(ActiveCampaignData&, Hero&, AttackDef*);
    void SlotChanged(ActiveCampaignData&, Hero&);
    void Update();

    engine::SimpleTimer again;
    bool updating = false; // the new amount changes cooldowns, too
};

}
