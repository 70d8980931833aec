/*
 * Hands out what the constructor was given: the hero and the running attack are held weakly, so
 * those getters give null once the objects are gone, while the definitions and the other source
 * are kept alive.
 */
#include "game/battle/heroes/attack_source.h"

#include "game/battle/heroes/hero.h"
#include "game/battle/heroes/hero_attack_instance.h"
#include "game/defs/heroes/attack_def.h"

namespace game
{

AttackSource::AttackSource(
    Hero* hero, AttackDef* attack, AttackDef* activeChained, HeroAttackInstance* instance, IEffectSource* other)
    : hero(hero),
      attack(attack),
      activeChained(activeChained),
      instance(instance),
      other(other)
{
}

std::string AttackSource::Name() const
{
    return attack ? attack->Name : std::string();
}

Hero* AttackSource::AsHero()
{
    return hero;
}

AttackDef* AttackSource::AsAttackDef()
{
    return attack;
}

AttackDef* AttackSource::AsChainedAttackDef()
{
    return activeChained;
}

HeroAttackInstance* AttackSource::AsHeroAttackInstance()
{
    return instance;
}

UpgradeDef* AttackSource::AsUpgradeDef()
{
    // Null unless the other source is an upgrade.
    return OstvarsObjects::GetThisAs<UpgradeDef>(other.Get());
}

}
