/*
 * Rewards a hero for stunning monsters with an attack. When one of his attacks ends, AttackEnded
 * checks it, works out a bonus from the number stunned and builds two effect strings; ApplyToHero
 * turns each into an effect that he both owns and receives.
 */
#include "game/effects/generic/stun_does_cooldown_and_buff_handler.h"

#include "base/text.h"
#include "engine/foundation/safe_read.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/heroes/hero_attack_instance.h"
#include "game/battle/heroes/monster_target.h"
#include "game/defs/effects/effect_def.h"
#include "game/defs/heroes/attack_def.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/effect_key.h"

namespace game
{

void StunDoesCooldownAndBuffHandler::Init(EffectKey& effectKey)
{
    key = &effectKey;
    // The methods below rely on the key's target being a hero.
    hero = OstvarsObjects::GetThisAs<Hero>(key->Target());
}

void StunDoesCooldownAndBuffHandler::AddEffect()
{
    listen(hero->OnAttackEnded, Bind<&StunDoesCooldownAndBuffHandler::AttackEnded>(this));
}

void StunDoesCooldownAndBuffHandler::AttackEnded(HeroAttackInstance& attack)
{
    const AttackDef* const def = attack.OriginalAttackDef();
    const Json& data = key->Data();
    const auto stunned = static_cast<std::int32_t>(attack.StunnedMonsters().Count());
    if (!def || stunned < 1
        || (data.Has("optional_attack_ids"_sym) && !SafeRead::Lists(data, "optional_attack_ids"_sym, def->ID)))
        return;
    // With an amount of 20 and a limit of 50, two stunned monsters give 40 and three give 50.
    const Quad bonus = Quad::Min(key->GetDefaultComputedAmount("limit"_sym), key->GetDefaultComputedAmount() * stunned);
    ApplyToHero(base::Concat("next_attack_bonus_damage,", bonus.ToString()));
    // Unlike the bonus, the cooldown part is the same however many were stunned.
    ApplyToHero(base::Concat("next_attack_reduce_cooldown,", SafeRead::Double(data, "cooldown"_sym), ",", def->ID));
}

void StunDoesCooldownAndBuffHandler::ApplyToHero(std::string_view effectString)
{
    const auto effect = New<Effect>(controller, key->Source(), EffectDef::GetEffectDefFromString(effectString), hero);
    effect->SetOwner(hero);
    effect->RemoveOnFinish();
    effect->CheckRequirementsAndApply();
}

}
