#pragma once

#include "game/battle/heroes/forward.h"
#include "game/defs/effects/i_effect_source.h"
#include "game/defs/forward.h"
#include "game/names.h"

namespace game
{

// The source of an attack's damage and effects. It answers for the attack's hero and definition, and may outlive the
// attack: AsHeroAttackInstance() is none by then.
class AttackSource : public base::Object, public IEffectSource
{
public:
    // Without arguments it only marks what comes from its maker.
    explicit AttackSource(Hero* = nullptr, AttackDef* = nullptr, AttackDef* activeChained = nullptr,
        HeroAttackInstance* = nullptr, IEffectSource* other = nullptr);
    virtual std::string Name() const;

    base::Object& AsObject() override { return *this; }
    AttackSource* AsAttackSource() override { return this; }
    Hero* AsHero() override;
    AttackDef* AsAttackDef() override; // the first of the chain
    AttackDef* AsChainedAttackDef() override; // the one that was running
    HeroAttackInstance* AsHeroAttackInstance() override;
    UpgradeDef* AsUpgradeDef() override; // from `other`

private:
    const Weak<Hero> hero;
    const Ref<AttackDef> attack; // copies of the hero's, which an escort takes along
    const Ref<AttackDef> activeChained;
    const Weak<HeroAttackInstance> instance;
    const Ref<IEffectSource> other;
};

}
