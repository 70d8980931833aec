/*
 * Listens for the hero's landed attacks and stuns the monster that was struck, with the attack's
 * source as the origin.
 */
#include "game/effects/generic/attack_stun_handler.h"

#include "engine/foundation/safe_read.h"
#include "game/battle/heroes/attack_source.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/heroes/hero_attack_instance.h"
#include "game/battle/heroes/monster_target.h"
#include "game/battle/monsters/monster.h"
#include "game/effects/keys/effect_key.h"

namespace game
{

void AttackStunHandler::AddEffect()
{
    listen(hero->OnAttackLanded, Bind<&AttackStunHandler::AttackLanded>(this));
}

void AttackStunHandler::AttackLanded(HeroAttackInstance& attack, MonsterTarget& target)
{
    Monster* const monster = target.GetMonster();
    // A target may have no monster, and monsters without health are left alone.
    if (monster && monster->HasHealth())
        monster->Stun(static_cast<float>(effectKey->GetDefaultComputedAmount()),
            SafeRead::Int(Data(), "stun_graphic_id"_sym), true, attack.Source(), true);
}

}
