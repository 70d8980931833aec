#pragma once

#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

// Monsters that Basimel hits burn: they take more damage, and lose health in ticks, both by the number of her hits. A
// fire goes out when she adds nothing to it for a while.
class BasimelElementalFireHandler : public BaseActiveEffectKeyHandler
{
public:
    void Init(EffectKey&) override;

protected:
    void AddEffect() override;
    void RemoveEffect() override;

private:
    struct Fire;

    void AttackEnded(ActiveCampaignData&, Hero&, HeroAttackInstance&);
    void MonsterDamaged(ActiveCampaignData&, Monster&, Quad dealt, Quad taken, IEffectSource*);
    void MonsterGone(ActiveCampaignData&, Monster& monster) { PutOut(monster); }
    std::int32_t StacksPerHit() const;
    void AddStacks(Monster&, std::int32_t);
    Ref<Fire> Ignite(Monster&);
    static void ShowCounter(Monster&, Fire&);
    void Burn(Monster&, Fire&);
    void PutOut(Monster&);

    Dictionary<Weak<Monster>, Ref<Fire>> fires;
};

}
