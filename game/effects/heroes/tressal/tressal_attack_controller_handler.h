#pragma once

#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

// Spreads the strikes of the hero's ultimate over the monsters, and counts the favored foes that die.
class TressalAttackControllerHandler : public BaseActiveEffectKeyHandler
{
public:
    // For the ultimate. Without the ability they do nothing.
    static void RefreshTargetsInTargetSource(Hero&, MonsterTargetSource&); // one target, or none
    static void HitTarget(Hero&, Monster&);

protected:
    void AddEffect() override;

private:
    void ChooseTarget(MonsterTargetSource&) const;
    void AttackStarted(ActiveCampaignData&, Hero&, HeroAttackInstance&);
    void MonsterKilled(ActiveCampaignData&, Monster&);

    Dictionary<Ref<MonsterTarget>, std::int32_t> strikes; // of this ultimate
};

}
