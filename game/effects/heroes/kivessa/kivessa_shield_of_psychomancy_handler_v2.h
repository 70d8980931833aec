#pragma once

#include "game/effects/core/begun_effects.h"
#include "game/effects/heroes/kivessa/kivessa_stance_ability.h"

namespace game
{

// While she is aggressive each few base attacks are another one, which weakens armored monsters until the next.
class KivessaShieldOfPsychomancyHandlerV2 : public KivessaStanceAbility
{
protected:
    void AddEffect() override;
    void RemoveEffect() override;
    Symbol SwitchedKey() const override { return "change_base_attack_every"_sym; }
    bool ActsIn(KivessaStance stance) const override { return stance == KivessaStance::Aggressive; }
    void Switch(bool on) override;

private:
    bool IsOtherAttack(const HeroAttackInstance&) const;
    void AttackStarted(HeroAttackInstance&);
    void AttackEnded(HeroAttackInstance&);
    void EffectDataChanged(ActiveCampaignData&, Effect&);
    void Weaken();
    void EndDebuffs();

    std::vector<Ref<MonsterTarget>> weakened;
    BegunEffects debuffs;
};

}
