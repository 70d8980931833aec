#pragma once

#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

// Monsters that a celebrant kills burst, which hurts and slows those around them; whom that kills bursts in turn.
// Bursts and the party's mishaps excite him: they add to the stacks of his "morbid_excitement".
class ThyvarnCauseForCelebrationHandler : public BaseActiveEffectKeyHandler
{
public:
    void Init(EffectKey&) override;
    void SetMorbidExcitementStacksToMax();

protected:
    void AddEffect() override;
    void RemoveEffect() override;

private:
    bool Watches() const;
    EffectStacks* Excitement() const; // or none
    void Excite(std::int32_t stacks);
    void HeroDamaged(ActiveCampaignData&, Hero&);
    void HeroDies();
    void MonsterKilled(ActiveCampaignData&, Monster&, const LastHitInfo&);
    void Burst(Monster&, Quad damage);
    void ThrowConfetti(Monster&) const;

    Ref<AttackSource> bursts; // what their damage comes from
    Set<Weak<Monster>> alreadyHit; // since the last kill by a hero
};

}
