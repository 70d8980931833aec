#pragma once

#include "game/battle/heroes/forward.h"
#include "game/defs/effects/i_effect_source.h"
#include "game/defs/forward.h"
#include "game/names.h"

namespace game
{

// Source of all an attack deals; may outlive it.
class AttackSource : public base::Object, public IEffectSource
{
public:
    // An empty one serves as a private tag.
    explicit AttackSource(Hero* = nullptr, AttackDef* = nullptr, AttackDef* activeChained = nullptr,
        HeroAttackInstance* = nullptr, IEffectSource* other = nullptr);
    virtual std::string Name() const; // for subclasses
    Hero* AsHero() override;
    AttackDef* AsAttackDef() override; // (first of the chain; the one running is AsChainedAttackDef())
    HeroAttackInstance* AsHeroAttackInstance() override;
    UpgradeDef* AsUpgradeDef() override;

    base::Object& AsObject() override { return *this; }
    AttackSource* AsAttackSource() override { return this; }
};

}
