#pragma once

#include "base/object.h"

namespace game
{

class Area;
class AttackDef;
class AttackSource;
class BuffDef;
class Effect;
class FamiliarClick;
class FormationSlot;
class Hero;
class HeroAttackInstance;
class HeroFeatDef;
class HeroPermanentEffect;
class HeroTrialsEffectSource;
class IEffectHasStaticBonus;
class IEffectLevelSource;
class IEffectOwner;
class LevelEffect;
class LootDef;
class Monster;
class SimpleEffectSource;
class UpgradeDef;

// Base of everything that effects come from, belong to or act on. Each object tells what it is, or what it stands for:
// a slot for the hero in it, a hero for the slot that it stands in, an upgrade for its hero, an attack for its hero and
// its definition. A class overrides what it can answer, itself included.
//
// Interfaces extend this one as a virtual base, since a hero is an owner of effects and a source of them.
class IOstvarsObject : public base::Interface
{
public:
    base::Object& AsObject() override = 0; // every hit refers to some of them
    virtual Hero* AsHero() { return nullptr; }
    virtual FormationSlot* AsFormationSlot() { return nullptr; }
    virtual Monster* AsMonster() { return nullptr; }
    virtual Area* AsArea() { return nullptr; }
    virtual AttackDef* AsAttackDef() { return nullptr; }
    virtual AttackDef* AsChainedAttackDef() { return nullptr; } // while an attack jumps on
    virtual HeroAttackInstance* AsHeroAttackInstance() { return nullptr; }
    virtual AttackSource* AsAttackSource() { return nullptr; } // what an attack's effects and damage come from
    virtual FamiliarClick* AsFamiliarClick() { return nullptr; }
    virtual UpgradeDef* AsUpgradeDef() { return nullptr; }
    virtual BuffDef* AsBuffDef() { return nullptr; }
    virtual LootDef* AsLootDef() { return nullptr; }
    virtual HeroFeatDef* AsHeroFeatDef() { return nullptr; }
    virtual Effect* AsEffect() { return nullptr; }
    virtual SimpleEffectSource* AsSimpleEffectSource() { return nullptr; }
    virtual HeroTrialsEffectSource* AsHeroTrialsEffectSource() { return nullptr; }
    virtual HeroPermanentEffect* AsHeroPermanentEffect() { return nullptr; }
    virtual LevelEffect* AsLevelEffect() { return nullptr; }
    virtual IEffectHasStaticBonus* AsEffectHasStaticBonus() { return nullptr; }
    virtual IEffectLevelSource* AsEffectLevelSource() { return nullptr; }
    virtual IEffectOwner* AsEffectOwner() { return nullptr; } // itself only, never what it stands for
};

namespace OstvarsObjects
{

// The As… methods for code that is given the class, and for objects that may be none.
template <class T>
T* GetThisAs(IOstvarsObject* object)
{
    if (!object)
        return nullptr;
    if constexpr (std::is_same_v<T, Hero>)
        return object->AsHero();
    else if constexpr (std::is_same_v<T, FormationSlot>)
        return object->AsFormationSlot();
    else if constexpr (std::is_same_v<T, Monster>)
        return object->AsMonster();
    else if constexpr (std::is_same_v<T, Area>)
        return object->AsArea();
    else if constexpr (std::is_same_v<T, AttackDef>)
        return object->AsAttackDef();
    else if constexpr (std::is_same_v<T, HeroAttackInstance>)
        return object->AsHeroAttackInstance();
    else if constexpr (std::is_same_v<T, AttackSource>)
        return object->AsAttackSource();
    else if constexpr (std::is_same_v<T, FamiliarClick>)
        return object->AsFamiliarClick();
    else if constexpr (std::is_same_v<T, UpgradeDef>)
        return object->AsUpgradeDef();
    else if constexpr (std::is_same_v<T, BuffDef>)
        return object->AsBuffDef();
    else if constexpr (std::is_same_v<T, LootDef>)
        return object->AsLootDef();
    else if constexpr (std::is_same_v<T, HeroFeatDef>)
        return object->AsHeroFeatDef();
    else if constexpr (std::is_same_v<T, Effect>)
        return object->AsEffect();
    else if constexpr (std::is_same_v<T, HeroTrialsEffectSource>)
        return object->AsHeroTrialsEffectSource();
    else if constexpr (std::is_same_v<T, HeroPermanentEffect>)
        return object->AsHeroPermanentEffect();
    else if constexpr (std::is_same_v<T, LevelEffect>)
        return object->AsLevelEffect();
    else if constexpr (std::is_same_v<T, IEffectHasStaticBonus>)
        return object->AsEffectHasStaticBonus();
    else if constexpr (std::is_same_v<T, IEffectLevelSource>)
        return object->AsEffectLevelSource();
    else if constexpr (std::is_same_v<T, IEffectOwner>)
        return object->AsEffectOwner();
    else {
        static_assert(std::is_same_v<T, SimpleEffectSource>, "nothing stands for such an object");
        return object->AsSimpleEffectSource();
    }
}

template <class T>
bool IsThis(IOstvarsObject* object)
{
    return GetThisAs<T>(object) != nullptr;
}

}

}
