#pragma once

#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

// Counts up with each base attack of Zulemi that is about to kill, and down with the others. Few stacks strengthen her
// damage, many the rewards of quests.
class ZulemiToAmuseOrAvengeHandler : public BaseActiveEffectKeyHandler
{
protected:
    void AddEffect() override;
    void RemoveEffect() override;

private:
    void AttackComes(ActiveCampaignData&, Hero&, HeroAttackInstance&);
    void StacksChanged();
    void SetBuffs(std::int64_t damage, std::int64_t quest);

    Weak<OverlayGraphic> overlay;
};

}
