/*
 * Remembers the attacks that the hero has begun and, when the animation sequence of one finishes,
 * adds the monsters it has hit to its target source again. AttackStarted puts an attack into the
 * set and hooks its event; Forget undoes both, after the repeat or when the attack ends. The hero
 * may carry several such handlers, each with its own set. Whichever is called first runs Repeat
 * and Forget for all that still hold the attack, so the later calls find nothing left to do.
 */
#include "game/effects/generic/attack_hits_again_handler.h"

#include "base/small_list.h"
#include "engine/core/util/utils_random.h"
#include "engine/foundation/safe_read.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/heroes/hero_attack_instance.h"
#include "game/battle/heroes/monster_target.h"
#include "game/battle/heroes/monster_target_source.h"
#include "game/defs/heroes/attack_def.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/effects/keys/effect_key.h"

namespace game
{

void AttackHitsAgainHandler::AddEffect()
{
    attacker = OstvarsObjects::GetThisAs<Hero>(effectKey->Target());
    listen(attacker->OnAttackStarted, Bind<&AttackHitsAgainHandler::AttackStarted>(this));
    listen(attacker->OnAttackEnded, Bind<&AttackHitsAgainHandler::Forget>(this));
}

void AttackHitsAgainHandler::RemoveEffect()
{
    // The loop runs over a copy, because Forget takes entries out of the set itself.
    for (const Weak<HeroAttackInstance>& attack : Set(attacks))
        if (attack)
            Forget(*attack);
    attacks.Clear();
}

void AttackHitsAgainHandler::AttackStarted(HeroAttackInstance& attack)
{
    if (MayRepeat(attack) && attacks.Add(&attack))
        attack.OnAnimationSequenceFinished.Add(Bind<&AttackHitsAgainHandler::SequenceFinished>(this));
}

void AttackHitsAgainHandler::Forget(HeroAttackInstance& attack)
{
    if (attacks.Remove(&attack))
        attack.OnAnimationSequenceFinished.Remove(Bind<&AttackHitsAgainHandler::SequenceFinished>(this));
}

bool AttackHitsAgainHandler::MayRepeat(const HeroAttackInstance& attack) const
{
    const AttackDef* const def = attack.OriginalAttackDef();
    // Without a list of IDs any attack may repeat; with one, an attack that has no original
    // definition may not.
    return !Data().Has("optional_attack_ids"_sym)
        || (def && SafeRead::Lists(Data(), "optional_attack_ids"_sym, def->ID));
}

// The first of the hero's handlers that is told lets all of them act, in their order.
void AttackHitsAgainHandler::SequenceFinished(HeroAttackInstance& attack)
{
    if (!attacks.Contains(&attack))
        return;
    base::SmallList<AttackHitsAgainHandler*, 4> all;
    for (const Symbol name : {"attack_hits_again"_sym, "single_hit_attacks_again"_sym})
        for (EffectKey* const key : attacker->EffectKeys().GetEffectsByKey(name, ParentMode::IncludeParents))
            if (auto* const one = key->GetActiveEffectKeyHandler<AttackHitsAgainHandler>();
                one && one->attacks.Contains(&attack))
                all.Add(one);
    // Equal priorities keep the order in which they were gathered, so "attack_hits_again" goes
    // before "single_hit_attacks_again".
    if (all.Count() > 1) // a sort asks for memory
        std::ranges::stable_sort(all, std::greater(),
            [](const AttackHitsAgainHandler* one) { return SafeRead::Int(one->Data(), "priority"_sym); });
    for (AttackHitsAgainHandler* const one : all) {
        one->Repeat(attack);
        one->Forget(attack);
    }
}

void AttackHitsAgainHandler::Repeat(HeroAttackInstance& attack) const
{
    const std::int32_t hits = attack.HitMonsterCount();
    // The second key asks for exactly one monster hit, the other for at least one.
    if (hits < 1 || (hits > 1 && effectKey->Key() == "single_hit_attacks_again"_sym))
        return;
    std::optional<HitStun> stun;
    // A length without a chance always stuns. A chance of 25 stuns when the random number is at
    // most 0.25.
    if (Data().Has("stun_length"_sym)
        && (!Data().Has("stun_chance"_sym)
            || engine::Utils::RandomDouble() <= SafeRead::Double(Data(), "stun_chance"_sym) / 100))
        stun = {.Length = SafeRead::Float(Data(), "stun_length"_sym),
            .GraphicID = SafeRead::Int(Data(), "stun_graphic"_sym)};
    // An amount of 50 gives a share of 1.5, and an amount of 0 gives 1.
    const double share = 1 + static_cast<double>(effectKey->GetDefaultComputedAmount()) / 100;
    for (const auto& [target, hit] : attack.HitMonsters())
        if (hit != HitType::AOE)
            attack.TargetSource()->AddSpecificTarget(target->GetMonster(), share, stun);
}

}
