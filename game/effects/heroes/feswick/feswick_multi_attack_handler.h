#pragma once

#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

// After each part his attack may go on for another one, which is less likely each time. He needs a rest for each that
// has hit.
class FeswickMultiAttackHandler : public BaseActiveEffectKeyHandler
{
public:
    void Init(EffectKey&) override;

protected:
    void AddEffect() override;
    void RemoveEffect() override;

private:
    void AttackStarted(HeroAttackInstance&);
    void PartFinished(HeroAttackInstance&);
    void AttackEnded(HeroAttackInstance&);
    void AddDelay();
    void DelayUsedUp(AdditionalAttackDelay&);
    void Update();

    Weak<HeroAttackInstance> attack; // the running one
    base::Subscriptions whileAttacking;
    double odds = 0; // of another part, 0 to 1
    std::int32_t addedParts = 0;
    std::int32_t hitsBefore = 0; // the last part
    Set<Ref<AdditionalAttackDelay>> delays;
    float restedAt = 0; // what is left of his cooldown then, seconds
    Weak<OverlayGraphic> winded;
};

}
