#pragma once

#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

// After each base attack with his pistols Skelv strikes three times with his sword.
class SkelvAttackHandler : public BaseActiveEffectKeyHandler
{
protected:
    void AddEffect() override;
    void RemoveEffect() override { DrawPistols(); }

private:
    void AttackEnded(ActiveCampaignData&, Hero&, HeroAttackInstance&);
    void DrawSword();
    void DrawPistols();

    Ref<Effect> sword; // while he has it
    std::int32_t strikesLeft = 0;
};

}
