/*
 * Decides how often an effect key acts for an attack, and puts the resulting effects on the
 * monsters that a hit reaches. DoMonsterHitEffects takes one phase of a hit at a time: first it
 * applies the effects of the animation's sequence, then those of the keys that the hero and the
 * monster carry. Both ways end in AddAttackBasedEffectToTarget, which asks for the limit, builds
 * the effect and sets its values before it is applied. Rolls, applied effects and strongest
 * effects are remembered in the attack, so later hits and phases see what earlier ones did.
 * Applying an effect can end the attack, which is why the hero is checked again and again.
 */
#include "base/log.h"
#include "base/number.h"
#include "base/random.h"
#include "base/text.h"
#include "engine/core/util/utils_random.h"
#include "engine/foundation/safe_read.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/area.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/game_play_area_rect.h"
#include "game/battle/heroes/attack_source.h"
#include "game/battle/heroes/effect_template.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/heroes/hero_attack_hit.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/battle/monster_def.h"
#include "game/defs/effects/effect_def.h"
#include "game/defs/effects/effect_key_def.h"
#include "game/defs/heroes/attack_animation_info.h"
#include "game/defs/heroes/attack_def.h"
#include "game/defs/heroes/upgrade_def.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/effects/collection/effect_key_query_params.h"
#include "game/effects/core/active_condition_handler.h"
#include "game/effects/core/effect.h"
#include "game/effects/generic/chance_pity_timer_handler.h"
#include "game/effects/generic/every_attack_handler.h"
#include "game/effects/keys/effect_key.h"
#include "game/effects/keys/effect_key_handler.h"
#include "game/effects/keys/effect_key_params.h"
#include "game/effects/keys/i_effect_owner_helpers.h"
#include "game/visuals/characters/formation_character.h"
#include "game/visuals/characters/formation_character_animation_attack.h"

namespace game
{

// Whether the keys of an attack act, and the effects that it puts on monsters.

namespace
{

constexpr std::int32_t hexEffect = 251; // its first application to a monster is told

}

// --- Rolls

std::int32_t HeroAttackInstance::CheckShouldApplyEffect(
    EffectKey& key, Monster* monster, Symbol chanceKey, ChanceBuff buff)
{
    // The answer is kept by the key alone. Neither the monster nor the chance key is part of it,
    // so a second call with another monster gets the number of the first roll.
    if (const std::int32_t* before = rolled.Find(key.GetIdentity()))
        return *before;
    // With "activate_from_base_condition" a key acts as often as the first key of its effect.
    EffectKeyHandler& first = key.ParentEffect().BaseEffectKey();
    // Leaving out the first key itself keeps this from calling itself forever. The recursion also
    // stores the roll under the identity of the first key, so the keys that lean on it share one
    // roll. If the first has no keys, this key rolls for itself.
    if (key.Data().Has("activate_from_base_condition"_sym) && &key.ParentEffectKeyHandler() != &first)
        if (const auto keys = first.AllEffectKeys(); !keys.empty())
            return rolled[key.GetIdentity()] = CheckShouldApplyEffect(*keys.front(), monster, chanceKey, buff);
    // A zero is stored as well, so a key that failed is not rolled again in this attack.
    const std::int32_t times = Roll(key, monster, chanceKey, buff);
    return rolled[key.GetIdentity()] = times;
}

// A chance of 250 % is two times for sure, and a third one in half of the attacks.
std::int32_t HeroAttackInstance::Roll(EffectKey& key, Monster* monster, Symbol chanceKey, ChanceBuff buff)
{
    const Json& data = key.Data();
    // Conditions come before the random draw, so a key whose condition fails uses no random number
    // and leaves its pity timer alone.
    if (auto* condition = key.GetActiveEffectKeyHandler<ActiveConditionHandler>();
        condition && !condition->CheckCondition(monster))
        return 0;
    // A key that counts attacks ignores its chance. An ultimate does not ask the counter at all,
    // so the key yields zero for it.
    if (data.Has("every_num_attacks"_sym)) {
        auto* every = IsUltimate() ? nullptr : key.GetActiveEffectKeyHandler<EveryAttackHandler>();
        return every && every->ShouldActivate() ? 1 : 0;
    }
    // Without an attack definition no ID can match, and a restricted key does not act.
    if (data.Has("optional_attack_ids"_sym)
        && !(attackDef && SafeRead::Lists(data, "optional_attack_ids"_sym, attackDef->ID)))
        return 0;
    // A key without a chance acts exactly once.
    if (!data.Has(chanceKey))
        return 1;
    // The multiplier works on the key's own chance and the addition comes after it. A chance of 50
    // with Mult 2 and Add 10 gives 0.5 * 2 + 0.1 = 1.1: once for sure, and a second time in a
    // tenth of the cases.
    const double chance = SafeRead::Double(data, chanceKey) / 100 * buff.Mult + buff.Add / 100;
    // The clamp keeps the whole part within what an int32 can hold. A negative chance such as -0.3
    // gives -1 here, and the result is then -1 or 0, so callers must compare with "< 1" or "> 0"
    // and not with zero.
    const double sure = std::floor(std::clamp(chance, -1e9, 1e9));
    bool oneMore = base::SharedRandom().NextDouble() <= chance - sure;
    // The timer is told of successes too, not just of failures. It can turn a failed roll into one
    // more time, but it can't take a success away.
    if (auto* pity = key.GetActiveEffectKeyHandler<ChancePityTimerHandler>())
        oneMore |= pity->CheckPityTimerAndDecrement(oneMore || sure > 0);
    return static_cast<std::int32_t>(sure) + (oneMore ? 1 : 0);
}

// Drops the remembered rolls, so the next question rolls anew. What was already applied to targets
// stays remembered.
void HeroAttackInstance::ResetCheckedEffects()
{
    rolled.Clear();
}

// Tells, without rolling, whether the key is certain to act with this attack. Keys that depend on
// a chance or on a count of attacks are answered with false, and active conditions are not asked.
bool HeroAttackInstance::CheckShouldApplyEffectInDescription(EffectKey& key, Hero*, AttackDef& attack, Symbol chanceKey)
{
    const Json& data = key.Data();
    if (data.Has("every_num_attacks"_sym) || data.Has(chanceKey))
        return false;
    return !data.Has("optional_attack_ids"_sym) || SafeRead::Lists(data, "optional_attack_ids"_sym, attack.ID);
}

// The target is known by its identity, so what was applied stays on record even when its monster
// is gone.
bool HeroAttackInstance::HasApplied(Feature feature, const MonsterTarget& target) const
{
    return applied.Contains(std::pair(feature, target.GetIdentity()));
}

// Returns true just for the first call with this pair, so a caller can test and mark in one step.
bool HeroAttackInstance::SetApplied(Feature feature, const MonsterTarget& target)
{
    return applied.Add({feature, target.GetIdentity()});
}

// Adds the seconds of the hero's bonuses that fit the running attack. Starting from 0, a stun of 2
// seconds with two bonuses of 0.5 becomes 3. The query is copied because the filter belongs to
// this attack alone.
float HeroAttackInstance::GetBuffedStunLength(float seconds) const
{
    EffectKeyQueryParams query = controller.ControllerQueryParams();
    query.FilterFunc = AttackDef::GetOptionalAttackIdsFilterFunc(attackDef);
    return seconds
        + static_cast<float>(hero->EffectKeys().GetEffectKeyValue(
            "increase_stun_time"_sym, "amount"_sym, 0, EffectKeyCombineMode::Additive, query));
}

// --- Effects of the hit

void HeroAttackInstance::DoMonsterHitEffects(MonsterHitMode mode, Hit& hit)
{
    // Release clears the hero, so this is how a late hit learns that the attack has ended.
    if (!hero)
        return;
    // A sequence has lists for before and after the damage, but none for the last phase.
    if (mode != MonsterHitMode::ApplyLast)
        DoSequenceHitEffects(mode, hit);
    // The effects just applied may have killed the monster or ended the attack, so both are asked
    // for again. Attacks that aren't regular get no further than the effects of their sequence.
    Monster* const monster = hit.GetMonster();
    if (!isRegularHeroAttack || !monster || !hero)
        return;

    const EffectKeyQueryParams& query = controller.ControllerQueryParams();
    const Symbol name = "add_monster_hit_effects"_sym;
    std::vector<EffectKey*> keys;
    for (EffectKeyCollection* collection : {&hero->EffectKeys(), &monster->EffectKeys()})
        for (EffectKey* key : collection->GetEffectsByKey(name, ParentMode::IncludeParents, &query))
            keys.push_back(key);
    if (keys.empty())
        return;
    // Two keys of the same effect would otherwise bring its bonuses in twice.
    Set<Effect*> strengthened;
    // The loop runs by index up to the old size, because push_back may move the vector's storage.
    // It also means that the keys added here don't bring in bonuses of their own.
    for (std::size_t i = 0, own = keys.size(); i < own; ++i)
        if (EffectKeyCollection* more = keys[i]->ParentEffect().EffectBonuses();
            more && strengthened.Add(&keys[i]->ParentEffect()))
            for (EffectKey* key :
                more->GetEffectsForOutput("additional_monster_hit_effects"_sym, ParentMode::IncludeParents, &query))
                keys.push_back(key);

    for (EffectKey* key : keys) {
        const Json& data = key->Data();
        // A key belongs to exactly one phase. If both flags are set, "apply_last" wins.
        const MonsterHitMode wanted = SafeRead::Bool(data, "apply_last"_sym) ? MonsterHitMode::ApplyLast
            : SafeRead::Bool(data, "after_damage"_sym)                       ? MonsterHitMode::AfterDamage
                                                                             : MonsterHitMode::BeforeDamage;
        const std::vector<std::string> requirements = SafeRead::ListString(data, "reqs"_sym);
        if (wanted != mode || !MeetsRequirements(requirements, hit))
            continue;
        // This chance is rolled per hit and isn't kept in the rolls of the attack. One draw covers
        // the hit target and those in range together: with 30, they get the effect when the draw
        // is at most 0.3.
        if (data.Has("chance"_sym) && base::SharedRandom().NextDouble() > SafeRead::Double(data, "chance"_sym) / 100)
            continue;
        if (data.Has("optional_attack_ids"_sym)) {
            // By default the ID of the attack now running in the chain is compared. With false it
            // is the attack that the chain began with, so the key keeps working through the later
            // ones.
            const bool chained = SafeRead::Bool(data, "use_chained_attack"_sym, true);
            if (!SafeRead::Lists(data, "optional_attack_ids"_sym, (chained ? attackDef : originalAttackDef)->ID))
                continue;
        }
        // The list holds references, so the targets stay valid while effects are added to those
        // before them.
        std::vector<Ref<MonsterTarget>> whom{&hit.Target};
        if (data.Has("range"_sym))
            for (Monster* other :
                controller.GetArea().GetMonstersInRange(hit.Target.Position(), SafeRead::Float(data, "range"_sym)))
                whom.emplace_back(&other->TargetReference());
        // Unless the key says otherwise, a target gets this effect once per attack, however many
        // hits reach it. With false nothing is marked, and each hit adds it again.
        const bool once = SafeRead::Bool(data, "one_per_attack_per_target"_sym, true);
        const bool mustAttack = std::ranges::find(requirements, "already_attacked") != requirements.end();
        // Place 0 is free for keys, as the effects of a sequence count from 1.
        const Feature feature{key->GetIdentity(), 0};
        for (const Ref<MonsterTarget>& target : whom) {
            // The effect on the previous target may have ended the attack, and the checks below
            // need the hero.
            if (!hero)
                return;
            if (!target->AvailableForEffects() || (mustAttack && !IsAttackingHero(*target))
                || HasApplied(feature, *target))
                continue;
            // Marked before the effect is added, so that a hit set off by the effect itself would
            // find it done already.
            if (once)
                SetApplied(feature, *target);
            AddHitEffect(*key, *target);
        }
    }
}

// A hero without a slot has no attackers, so the requirement fails for every target then.
bool HeroAttackInstance::IsAttackingHero(const MonsterTarget& target) const
{
    const FormationSlot* slot = hero->Slot();
    return slot && target.GetMonster() && slot->IsMonsterAttacking(*target.GetMonster());
}

// The effects of the animation's frame sequence.
void HeroAttackInstance::DoSequenceHitEffects(MonsterHitMode mode, Hit& hit)
{
    // The sequence that plays now decides. If none is running, the first one of the attack's
    // animation stands in.
    const FormationCharacterAnimation* animation = character->ActiveAnimation();
    AttackFrameSequence* sequence = animation ? animation->RunningAttackSequence() : nullptr;
    if (!sequence && attackDef->AnimationInfo())
        sequence = &attackDef->AnimationInfo()->GetAttackFrameSequence(0, false);
    if (!sequence)
        return;
    const std::vector<HitEffect>& before = sequence->EffectsOnMonstersBeforeDamage;
    const std::vector<HitEffect>& after = sequence->EffectsOnMonstersAfterDamage;
    // Drawn once and kept, so that both phases agree on the same pick and at most the effects with
    // that index are applied. The max keeps the range valid when both lists are empty. The next
    // attack of a chain draws again.
    if (sequence->ChooseRandomMonsterEffect && !randomMonsterEffectIndex)
        randomMonsterEffectIndex
            = base::SharedRandom().Next(0, std::max(1, static_cast<std::int32_t>(before.size() + after.size())));
    std::int32_t place = 0;
    for (const HitEffect& effect : mode == MonsterHitMode::BeforeDamage ? before : after) {
        // The phase sits in the upper bits and the place in the lower ones, so equal places of the
        // two lists stay apart: place 2 in a phase with the value 1 gives 65536 | 2 = 65538.
        // Skipped effects count too, which keeps the places the same for every hit.
        const Feature feature{sequence->GetIdentity(), static_cast<std::int32_t>(mode) << 16 | ++place};
        Monster* const monster = hit.GetMonster();
        // Asked for each effect, since the one before may have killed the monster or ended the
        // attack.
        if (!monster || !hero || (hit.Type == HitType::AOE && sequence->HitEffectsOnlyOnDirectHit))
            return;
        // SetApplied must stay last. An effect that fails its chance is then not marked, and a
        // later hit on the same target may roll for it again.
        if ((randomMonsterEffectIndex && effect.Index != *randomMonsterEffectIndex) || !effect.Def
            || (effect.ApplyChance < 1 && engine::Utils::RandomFloat() > effect.ApplyChance)
            || !SetApplied(feature, hit.Target))
            continue;
        // The index is copied into the lambda; the bonus is looked up later by it, when the
        // effect's own amount is known.
        const auto withBonus = [this, index = effect.Index](Quad amount) {
            return attackDef->GetMonsterEffectWithBonusByIndex(amount, index, *hero, controller, this);
        };
        AddAttackBasedEffectToTarget(
            controller, *effect.Def, monster, source, *monster, {.Attack = this, .ApplyBonus = Bind(this, withBonus)});
    }
}

// "already_attacked" is asked for each target.
bool HeroAttackInstance::MeetsRequirements(const std::vector<std::string>& requirements, const Hit& hit) const
{
    // The monster may be gone by now. "no_boss" and "no_static" hold without one, while "boss",
    // "target_not_full_health" and "num_effects" don't.
    Monster* const monster = hit.GetMonster();
    const bool isBoss = monster && monster->Def().Boss;
    const auto holds = [&](const std::string& text) {
        // A requirement is a name, with its arguments after commas.
        const std::vector<std::string_view> parts = base::Split(text, ",");
        const std::string_view name = parts.front();
        if (name == "miss")
            return hit.IsMiss;
        if (name == "crit")
            return hit.IsCrit;
        if (name == "stun")
            return hit.IsStun;
        if (name == "already_stunned")
            return hit.WasStunned;
        if (name == "direct_hit")
            return hit.Type != HitType::AOE;
        if (name == "no_static")
            return !monster || !monster->IsStaticMonster();
        if (name == "base_attack")
            return IsBaseAttack();
        if (name == "break_armor")
            return hit.Armor == ArmorHitStatus::BrokeArmor;
        if (name == "failed_break_armor")
            return hit.Armor == ArmorHitStatus::FailedToBreakArmor;
        if (name == "no_boss")
            return !isBoss;
        if (name == "boss")
            return isBoss;
        if (name == "target_not_full_health")
            return monster && monster->Health() != monster->MaxHealth();
        // The result exists after the damage, so this requirement fails in the phase before it.
        if (name == "killing_blow")
            return hit.Result && hit.Result->Hit && hit.Result->Killed;
        // "num_effects,abc,3" holds when the monster has at least three effects with the key
        // "abc". A count that can't be read is taken as 0, which any monster meets.
        if (name == "num_effects" && parts.size() > 2) {
            const auto count = base::ParseInteger(parts[2]).value_or(0);
            return monster
                && std::cmp_greater_equal(
                    monster->EffectKeys().GetEffectsByKey(Symbol(parts[1]), ParentMode::DontIncludeParents).Count(),
                    count);
        }
        // Unknown names hold. "already_attacked" passes here in this way and is then checked per
        // target by the caller.
        return true;
    };
    return std::ranges::all_of(requirements, holds);
}

void HeroAttackInstance::AddHitEffect(EffectKey& key, MonsterTarget& target)
{
    const Json& data = key.Data();
    Monster* const monster = target.GetMonster();
    // A fixed effect goes before the random ones. As this runs per target, the monsters of one hit
    // can draw different effects.
    const Json::List& random = SafeRead::ListObject(data, "random_monster_effects"_sym);
    const Json object = data.Has("monster_effect"_sym) ? data["monster_effect"_sym]
        : random.empty()                               ? Json()
                                                       : *engine::Utils::GetRandom(random);
    // A missing monster is normal and passes silently; a key without an effect is an error in the
    // data and is logged.
    if (!monster || object.IsNothing()) {
        if (monster)
            base::Log::Warning(base::Concat("effect ", key.ParentEffect().Def().ID, " has no effect for monsters"));
        return;
    }
    // "no_bonuses" takes the number as it is written in the key instead of the computed one.
    const Quad amount
        = SafeRead::Bool(data, "no_bonuses"_sym) ? SafeRead::Quad(data, "amount"_sym) : key.GetDefaultComputedAmount();
    // A copy, so that the new name doesn't end up in the data of the key.
    Json filled = object;
    if (data.Has("effect_name"_sym))
        filled.Set("effect_name"_sym, data["effect_name"_sym]);
    const Ref<EffectDef> effectDef = EffectTemplate::Fill(filled, key, amount);
    if (!effectDef)
        return;

    // The later flags win: the source goes before the hero, the hero before the campaign, and the
    // monster is left when none is set. The monster still counts for the limit, whoever carries
    // the effect.
    IEffectOwner* owner = monster;
    if (SafeRead::Bool(data, "target_global"_sym))
        owner = &controller.ActiveCampaign();
    if (SafeRead::Bool(data, "target_hero"_sym))
        owner = hero;
    if (Hero* from = OstvarsObjects::GetThisAs<Hero>(key.Source()); from && SafeRead::Bool(data, "target_source"_sym))
        owner = from;

    // With "only_max_per_target" only the strongest of these effects stays on a target.
    const bool onlyStrongest = data.Has("only_max_per_target"_sym);
    // The effect's text is taken before the name is replaced, so the same effect under two names
    // competes for one place on each owner.
    const std::pair strongest(SafeRead::GetString(object, "effect_string"_sym), owner->AsObject().GetIdentity());
    // With a 5 in place, an 8 raises the running effect to 8 and a 3 changes nothing. Either way
    // no second effect is made.
    if (const Ref<Effect>* before = onlyStrongest ? strongestEffects.Find(strongest) : nullptr) {
        EffectKeyHandler& base = (*before)->BaseEffectKey();
        if (base.Amount() < amount)
            base.SetEffectAmount(amount);
        return;
    }

    AttackEffectOptions options{.Attack = this, .Amount = amount};
    UpgradeDef* const upgrade = OstvarsObjects::GetThisAs<UpgradeDef>(key.Source());
    // An effect that shows another name as its origin is not given the hero as owner.
    if (!data.Has("override_from"_sym))
        options.SetOwner = hero;
    if (upgrade && SafeRead::Bool(data, "with_all_buff_effects"_sym))
        options.Bonuses = upgrade;
    if (data.Has("monster_effect_time"_sym)) {
        Quad seconds = SafeRead::Double(data, "monster_effect_time"_sym);
        if (upgrade) {
            const EffectKeyQueryParams& query = controller.ControllerQueryParams();
            const EffectKeyCollection& buffs = upgrade->EffectKeys();
            // The minimum is applied after the modifiers. If they cut 10 seconds down to 4 and the
            // minimum is 6, the effect lasts 6.
            seconds = Quad::Max(buffs.GetEffectKeyValue("upgrade_min_effect_duration"_sym, "amount"_sym, 0,
                                    EffectKeyCombineMode::Additive, query),
                buffs.GetEffectChainValue("effect_duration_mod"_sym, seconds, query));
        }
        options.Seconds = static_cast<double>(seconds);
    }
    const Ref<IEffectSource> from = EffectTemplate::SourceOf(key, GetSourceWith(key.Source()));
    const Ref<Effect> effect = AddAttackBasedEffectToTarget(controller, *effectDef, monster, from, *owner, options);
    // Nothing comes back when the limit is reached. Such an effect isn't remembered as the
    // strongest either.
    if (effect) {
        if (data.Has("override_from"_sym))
            effect->OverrideOwnerName(SafeRead::GetString(data, "override_from"_sym));
        // With a timer per target, each update of this effect also refreshes the description of
        // the effect that the key belongs to.
        if (effectDef->IndividualTargetTimersDesc)
            effect->OnDescriptionUpdated.Add(Bind<&Effect::FireDescriptionUpdated>(&key.ParentEffect()));
        if (onlyStrongest)
            strongestEffects.Add(strongest, effect);
    }
    // Shown even when the limit refused the effect. The hero may be gone after the effect was
    // applied, and the cast gives null while something other than an attack animation plays.
    if (data.Has("visual_effect"_sym) && hero && hero->Slot()) {
        auto* const animation
            = dynamic_cast<FormationCharacterAnimationAttack*>(hero->Slot()->HeroGraphic().ActiveAnimation());
        if (animation)
            animation->ApplyVisualEffect("custom", data["visual_effect"_sym], target.GetMonster());
    }
}

// --- One effect

Effect* HeroAttackInstance::AddAttackBasedEffectToTarget(OstvarsGameController& controller, EffectDef& effectDef,
    Monster* monster, IEffectSource* source, IEffectOwner& target, const AttackEffectOptions& options)
{
    // Stays -1 unless a limit made the function below count. The test for 0 at the end therefore
    // means "limited, and none was there yet".
    std::int32_t there = -1;
    if (monster && !ShouldApplyAttackEffect(controller, options.Attack, source, effectDef, *monster, &there))
        return nullptr;
    const Json& data = effectDef.BaseEffectKeyParams->Data();
    // The value is a percentage of the play area's width: 10 on a width of 800 pushes by 80. It
    // comes after the limit check, so a refused effect doesn't push the monster.
    if (monster && data.Has("push_back"_sym))
        monster->PushBack(controller.PlayAreaRect().PlayArea().width * SafeRead::Float(data, "push_back"_sym) / 100);
    const Ref<Effect> effect = New<Effect>(&controller, source, &effectDef, &target);
    // Bonuses, time and amount have to be in place before the effect is applied further down.
    if (options.Bonuses)
        effect->SetEffectBonuses(&options.Bonuses->EffectKeys());
    EffectKeyHandler& base = effect->BaseEffectKey();
    if (options.Seconds)
        base.SetEffectKeyTime(*options.Seconds);
    // A given amount replaces that of the definition, and the bonus then works on whichever was
    // taken.
    Quad amount = options.Amount.value_or(base.Amount());
    if (options.ApplyBonus)
        amount = options.ApplyBonus(amount);
    if (amount != base.Amount()) {
        base.SetEffectAmount(amount);
        if (SafeRead::Bool(data, "amount_for_description"_sym))
            effect->CustomDescriptionData().Set("amount"_sym, amount.ToString());
    }
    // The attack's own setup does the same steps, and also fits the time to the stun.
    if (options.Attack)
        options.Attack->SetupTargetEffect(*effect, options.SetOwner);
    else {
        effect->RequiresActiveOwner = false;
        if (options.SetOwner)
            effect->SetOwner(options.SetOwner);
        effect->RemoveOnFinish();
        effect->CheckRequirementsAndApply();
    }
    if (there == 0 && effectDef.ID == hexEffect)
        controller.ActiveCampaign().EventDispatcher().FireBratheHexedUniqueMonster();
    return effect;
}

// Tells whether one more effect of this kind may be added. Without a limit it returns true at once
// and leaves "existing" untouched. "limit_per_hero" goes before "one_per_hero".
bool HeroAttackInstance::ShouldApplyAttackEffect(OstvarsGameController& controller, HeroAttackInstance* attack,
    IEffectSource* source, EffectDef& effectDef, Monster& monster, std::int32_t* existing)
{
    const EffectKeyParams& params = *effectDef.BaseEffectKeyParams;
    const Json& data = params.Data();
    std::optional<std::int32_t> limit = SafeRead::NullableInt(data, "limit_per_hero"_sym);
    if (!limit && SafeRead::Bool(data, "one_per_hero"_sym))
        limit = 1;
    if (!limit)
        return true;
    Hero* const hero = attack ? attack->hero : OstvarsObjects::GetThisAs<Hero>(source);
    const UpgradeDef* upgrade = OstvarsObjects::GetThisAs<UpgradeDef>(source);
    // The largest value counts, not the sum: a limit of 1 with keys of 3 and 2.7 becomes 3. Keys
    // can raise the limit but not lower it.
    if (upgrade && hero)
        for (EffectKey* key : hero->EffectKeys().GetEffectsByKey("increase_monster_effect_limit_max"_sym,
                 ParentMode::IncludeParents, &controller.ControllerQueryParams()))
            if (SafeRead::NullableInt(key->Data(), "upgrade_id"_sym) == upgrade->ID
                || SafeRead::Lists(key->Data(), "upgrade_ids"_sym, upgrade->ID))
                limit = std::max(*limit, static_cast<std::int32_t>(Quad::Floor(key->GetDefaultComputedAmount())));

    // Gathers the matching effects with their keys while they are counted, for the case of the
    // stun below.
    Dictionary<Effect*, Set<EffectKey*>> there;
    std::int32_t count = 0;
    for (IEffectOwner* owner : controller.ActiveCampaign().DetermineCollectionOwners(*params.Def, data, &monster))
        if (owner)
            count += IEffectOwnerHelpers::CountMatchingSourceEffectsFrom(*owner, source, effectDef, &there);
    if (existing)
        *existing = count;
    if (count < *limit)
        return true;
    // At the limit a new stun only prolongs those that run.
    if (attack && attack->baseDoesStun && SafeRead::Bool(data, "for_stun_length"_sym)) {
        // A key with 2 seconds left is set to 3 by a stun of 3 seconds, while one with 4 left
        // keeps them. A weaker stun thus can't shorten a longer one.
        const float seconds = attack->GetBuffedStunLength(attack->stunLength);
        for (const auto& [effect, keys] : there)
            for (EffectKey* key : keys)
                if (static_cast<float>(key->TimeRemaining()) < seconds)
                    key->SetTimeLimit(seconds);
    }
    return false;
}

}
