/*
 * Carries out a monster's hit on a formation slot and what follows from it. DamageTargetSlot works
 * out the damage, deals it, spreads it to other slots and over time, and then applies effects
 * between the two attack events. Effects on hit come in three rounds: the monster's own, those
 * added by keys on the monster or the hero, and those that the hero's keys cause in return.
 * currentAttackId is compared with the stored ids of earlier attacks, so that an attack with
 * several hits doesn't repeat the monster's own effects on a hero. Apart from hits, StartEffects
 * applies what the current rules give a monster, either at its death or before.
 */
#include "base/text.h"
#include "engine/core/util/utils_random.h"
#include "engine/foundation/safe_read.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/formation/formation.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/crit_instance.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/battle/monster_def.h"
#include "game/defs/effects/effect_def.h"
#include "game/defs/effects/effect_key_def.h"
#include "game/defs/heroes/attack_animation_info.h"
#include "game/defs/heroes/attack_def.h"
#include "game/defs/heroes/damage_over_time.h"
#include "game/defs/heroes/hero_def.h"
#include "game/defs/heroes/upgrade_def.h"
#include "game/effects/core/effect.h"
#include "game/effects/generic/save_throw_info.h"
#include "game/effects/keys/effect_key.h"
#include "game/effects/keys/effect_key_handler.h"
#include "game/effects/keys/effect_key_params.h"
#include "game/effects/keys/simple_effect_source.h"
#include "game/rules/byarea/allowed_heroes_info.h"
#include "game/rules/game_rules.h"

// The effects of a monster's attack on the heroes that it hits.
namespace game
{

using engine::Utils::RandomDouble;

namespace
{

const Json& KeyDataOf(const EffectDef& effectDef)
{
    return effectDef.BaseEffectKeyParams->Data();
}

// Compares ids, not pointers. If either side has no upgrade, the hero alone decides.
bool IsFromUs(const EffectKey& key, const Hero& hero, const UpgradeDef* upgrade)
{
    const Hero* source = OstvarsObjects::GetThisAs<Hero>(key.Source());
    if (!source || source->Def().ID != hero.Def().ID)
        return false;
    const UpgradeDef* from = OstvarsObjects::GetThisAs<UpgradeDef>(key.Source());
    return !upgrade || !from || upgrade->ID == from->ID;
}

// The search goes on behind the inserted text, so a replacement that contains the searched text,
// such as $a1 for $a, isn't replaced again. The searched text must not be empty, or the loop
// wouldn't end.
bool ReplaceIn(std::string& text, std::string_view what, std::string_view by)
{
    bool found = false;
    for (std::size_t at = text.find(what); at != std::string::npos; at = text.find(what, at + by.size())) {
        text.replace(at, what.size(), by);
        found = true;
    }
    return found;
}

std::string TextOf(const Json& value)
{
    return value.To<std::string>(std::string());
}

}

// The multiplier is a factor, not a percentage: 0.5 deals half. It uses the current attack, so the
// result is 0 when there is none.
double Monster::DamageHeroByMonsterDamagePercent(Hero* hero, double multiplier, bool applyEffectsOnHit)
{
    return hero ? DamageTargetSlot(hero->Slot(), HeroDamageType::Other, nullptr, nullptr, multiplier, applyEffectsOnHit)
                : 0;
}

// Returns the calculated damage, crit included, not what the hero really lost. A miss returns
// before the events and before hasAttacked is set. An empty slot still goes through the damage and
// splash steps, but gets no effects or events.
double Monster::DamageTargetSlot(FormationSlot* slot, HeroDamageType type, Projectile* projectile, EffectDef* onHit,
    double multiplier, bool applyEffectsOnHit)
{
    if (!slot || !currentAttack)
        return 0;
    if (lastAttackMissed) {
        slot->PopSlotText(PopTextInfo::DefaultMiss());
        return 0;
    }
    const Ref<AttackDef> attack = currentAttack; // the hit may end it
    Hero* const hero = slot->GetHero();
    if (hero)
        Events().FireHeroAttackedPreDamage(*hero, *this, *attack);
    // Can be true only if there is an onHit, which the damage step relies on when it reads the
    // save modifier. A save also stops the onHit effect, but not those of ApplyEffectsOnHit.
    const bool saved
        = onHit && onHit->BaseEffectKeyParams->SaveThrow && onHit->BaseEffectKeyParams->SaveThrow->DoSaveThrow(hero);

    double damage = 0;
    CritInstance crit;
    // The health is read before the kill because it is the damage to report. This branch has no
    // crit, splash or damage over time.
    if (def->OneShotDamage) {
        damage = hero ? hero->Health() : 0;
        slot->KillHero(true);
    } else {
        const double base = GetAttackDamage(*attack, hero);
        const DamageOverTimeData* overTime = attack->AnimationInfo()->DoT;
        damage = base * GetAttackDamageMod() * GetTargetAttackDamageMod(*slot) * GetTargetPositionalDamageMod(*slot)
            * multiplier;
        if (saved)
            damage *= SafeRead::Float(onHit->DescriptionData, "save_damage_mod"_sym, 1);
        // Unless it is additional, the share dealt over time comes off the direct hit: a share of
        // 0.4 leaves 60 of 100.
        if (overTime && !overTime->DamageIsAdditional)
            damage *= 1 - overTime->PercentOfAttackDamage;
        crit = critHandler.CreateCritInstance(hero ? static_cast<IEffectOwner*>(hero) : slot);
        // With damage 10, a multiplier of 0.5 and 2 crits the result is 10 * 1.5 * 2 = 30. The
        // clamp keeps a huge Quad within the range of a double, and the flag records that the
        // damage already holds the crit.
        if (crit.CritHitCount > Quad()) {
            damage = static_cast<double>(Quad::Clamp(
                damage * (1 + crit.CritDamageMultiplier) * crit.CritHitCount, 0, std::numeric_limits<double>::max()));
            crit.HasBeenAppliedToDamage = true;
        }
        // The flag only skips the dealing. The amount is still returned and still feeds the damage
        // over time.
        if (!SafeRead::Bool(AnimationData(attack), "does_no_damage"_sym))
            slot->DamageHero(damage, this, type,
                {.PopDamage = false, .Shot = projectile, .HeroPopDamage = base > 0, .PlayHit = true, .Crit = &crit});
        DoSplashDamage(*attack, *slot, damage, type, crit);
        AddDotTo(hero, *attack, damage);
    }

    if (hero && onHit && !saved && CheckAllowedPerTarget(*onHit, *hero))
        ApplyEffect(*onHit, hero);
    if (hero && applyEffectsOnHit)
        ApplyEffectsOnHit(*hero);
    if (hero)
        Events().FireHeroAttacked(*hero, *this, *attack, crit);
    hasAttacked = true;
    return damage;
}

// An estimate: it leaves out crits and the modifiers that depend on the target's slot.
double Monster::AttackDamageTo(Hero* hero) const
{
    return currentAttack ? GetAttackDamage(*currentAttack, hero) * GetAttackDamageMod() : 0;
}

// The entry with the attack's id decides. An attack that isn't in the list uses the first
// available entry, and an empty list gives 0.
double Monster::GetAttackDamage(AttackDef& attack, Hero* hero) const
{
    for (const MonsterAttack* entry : def->AvailableAttacks())
        if (entry->AttackID == attack.ID)
            return entry->GetAttackDamage(attack, hero);
    return def->AvailableAttacks().empty() ? 0 : def->AvailableAttacks().front()->GetAttackDamage(attack, hero);
}

void Monster::AddDotTo(Hero* hero, const AttackDef& attack, double damage)
{
    if (DamageOverTimeData* overTime = attack.AnimationInfo()->DoT; overTime && hero)
        hero->AddDot(*overTime, this, damage * overTime->PercentOfAttackDamage);
}

double Monster::GetAttackDamageMod() const
{
    return static_cast<double>(effects.GetEffectChainValue("monster_attack_damage_mod"_sym, 1, Query()));
}

// An empty slot changes nothing. Otherwise the matching keys and the stat rule of the current
// attack multiply each other.
double Monster::GetTargetAttackDamageMod(const FormationSlot& slot) const
{
    Hero* const hero = slot.GetHero();
    if (!hero)
        return 1;
    double factor = 1;
    for (const EffectKey* key :
        effects.GetEffectsByKey("monster_damage_decrease_to_hero"_sym, ParentMode::DontIncludeParents))
        if (SafeRead::Int(key->Data(), "hero_id"_sym) == hero->Def().ID)
            factor *= static_cast<double>(key->GetDefaultComputedAmount()) / 100;
    const Json& byStat = AnimationData(currentAttack)["damage_mod_by_stat"_sym];
    if (byStat.AsDictionary() && New<StatComparison>(byStat)->Check(*hero, AllowedHeroesFlag::Allow))
        factor *= SafeRead::Double(byStat, "damage_mod"_sym);
    return factor;
}

// Concerns only attacks on the front two columns: if the frontmost targetable column is 2, heroes
// in column 3 get the modifier and those in column 2 don't.
float Monster::GetTargetPositionalDamageMod(const FormationSlot& slot) const
{
    const Json& data = AnimationData(currentAttack);
    if (!data.Has("back_column_damage_mod"_sym) || currentAttack->Target != AttackTarget::FRONT_2_COL)
        return 1;
    const std::optional<std::int32_t> front = controller.GetFormation().GetFrontmostTargetableColumn();
    return front && slot.Column() == *front + 1 ? SafeRead::Float(data, "back_column_damage_mod"_sym) : 1;
}

// The other slots take the damage of the main hit as it is, crit included, without modifiers of
// their own. The main slot may be among the targets and is skipped because it was hit already.
void Monster::DoSplashDamage(
    const AttackDef& attack, FormationSlot& slot, double damage, HeroDamageType type, const CritInstance& crit)
{
    const Json& data = AnimationData(&attack);
    if (!data.Has("splash_targets"_sym))
        return;
    const DamageOverTimeData* overTime = attack.AnimationInfo()->DoT;
    for (FormationSlot* other : controller.GetFormation().ProcessTargetsFromKey(
             nullptr, SafeRead::GetSymbol(data, "splash_targets"_sym), &slot, {}, false, true)) {
        if (other == &slot)
            continue;
        if (!SafeRead::Bool(data, "does_no_damage"_sym))
            other->DamageHero(
                damage, this, type, {.PopDamage = false, .HeroPopDamage = damage > 0, .PlayHit = true, .Crit = &crit});
        if (overTime && overTime->Splash)
            AddDotTo(other->GetHero(), attack, damage);
    }
}

// --- Effects of a hit

void Monster::ApplyEffectsOnHit(Hero& hero)
{
    // False means that this attack has already affected this hero, and then the added and counter
    // effects are skipped too.
    if (!ApplyOwnEffectsOnHit(hero))
        return;
    ApplyAddedEffectsOnHit(hero);
    // Loops over a list of its own, because a counter effect may target the hero and so change the
    // keys being read.
    for (EffectKey* key : hero.EffectKeys()
             .GetEffectsByKey("monster_effect_on_attacked"_sym, ParentMode::IncludeParents, &Query())
             .ToList())
        if (key->Data().Has("monster_effect"_sym) && !ApplyCounterEffect(hero, *key))
            break;
    // Set only after all rounds, so that several effects marked once can all apply for the first
    // hero. For the next heroes of the same attack they are skipped.
    lastAttackAppliedEffectsOnHit = currentAttackId;
}

// Without own effects it returns true before the check and records nothing, so the other rounds
// then run at each hit.
bool Monster::ApplyOwnEffectsOnHit(Hero& hero)
{
    if (def->EffectsOnHit.empty())
        return true;
    // The default of -1 stands for a hero not yet hit, below any id from 0 up.
    if (lastAttackIdEffectOnHero.Get(&hero, -1) >= currentAttackId)
        return false; // an attack with several hits applies its effects once
    lastAttackIdEffectOnHero[&hero] = currentAttackId;
    for (const Ref<EffectDef>& effectDef : def->EffectsOnHit) {
        if (!CheckAllowedPerTarget(*effectDef, hero))
            continue;
        const Json& data = KeyDataOf(*effectDef);
        // target_monster holds either the word once or a bool. Both once and true turn the effect
        // on the monster itself, but only once limits it to one use per attack.
        const bool once = SafeRead::GetSymbol(data, "target_monster"_sym) == "once"_sym;
        if (once && currentAttackId == lastAttackAppliedEffectsOnHit)
            continue;
        const bool onItself
            = once || (SafeRead::IsBool(data, "target_monster"_sym) && SafeRead::Bool(data, "target_monster"_sym));
        ApplyEffect(*effectDef, onItself ? static_cast<IEffectOwner*>(this) : &hero);
    }
    return true;
}

// Collects the keys of both sides before applying anything, since a new effect on the hero may
// change the collection being read.
void Monster::ApplyAddedEffectsOnHit(Hero& hero)
{
    std::vector<EffectKey*> keys;
    for (EffectKeyCollection* collection : {&effects, &hero.EffectKeys()})
        for (EffectKey* key :
            collection->GetEffectsByKey("add_hero_hit_effects"_sym, ParentMode::IncludeParents, &Query()))
            keys.push_back(key);
    for (const EffectKey* key : keys) {
        const Json& data = key->Data();
        // A chance of 25 passes for rolls up to 0.25. Each key rolls once for all its effects, and
        // a key without a chance counts as 100.
        if (RandomDouble() > SafeRead::Int(data, "chance"_sym, 100) / 100.0)
            continue;
        std::vector<Ref<EffectDef>> added
            = EffectDef::GetEffectDefsFromJSONObjectList(SafeRead::ListObject(data, "hero_effects"_sym));
        // The single effect goes in front of the list, so it is applied first.
        if (data.Has("hero_effect"_sym))
            added.insert(added.begin(), EffectDef::GetEffectDefFromJSONObject(data["hero_effect"_sym]));
        for (EffectDef* effectDef : added)
            if (effectDef) {
                const auto effect = New<Effect>(&controller, this, effectDef, &hero);
                effect->RemoveOnFinish();
                effect->CheckRequirementsAndApply();
            }
    }
}

// False if the monster refused the effect: then the effects of the remaining keys aren't tried.
bool Monster::ApplyCounterEffect(Hero& hero, EffectKey& key)
{
    const Json& data = key.Data();
    Json description = data["monster_effect"_sym];
    std::string text = SafeRead::GetString(description, "effect_string"_sym);
    const Quad amount = key.GetDefaultComputedAmount();
    ReplaceIn(text, "$amount", amount.ToString());
    ReplaceIn(text, "$(amount)", amount.ToString());
    // An entry with exactly one colon renames: dur:time with a dur of 5 turns $time in the text
    // into 5, or sets time to 5 in the description if the text has no such placeholder. Any other
    // entry keeps its name.
    for (const std::string& entry : SafeRead::ListString(data, "copy_keys"_sym)) {
        const std::size_t colon = entry.find(':');
        const bool renames = colon != std::string::npos && entry.find(':', colon + 1) == std::string::npos;
        const std::string from = renames ? entry.substr(0, colon) : entry;
        const std::string name = renames ? entry.substr(colon + 1) : entry;
        if (!data.Has(Symbol(from)))
            continue;
        const Json& value = data[Symbol(from)];
        if (!ReplaceIn(text, base::Concat("$", name), TextOf(value))
            && !ReplaceIn(text, base::Concat("$(", name, ")"), TextOf(value)))
            description.Set(Symbol(name), value);
    }
    description.Set("effect_string"_sym, text);
    // A text that gives no effect isn't a refusal, so the remaining keys still get their turn.
    const Ref<EffectDef> effectDef = EffectDef::GetEffectDefFromString(text, description);
    if (!effectDef)
        return true;

    UpgradeDef* const upgrade = OstvarsObjects::GetThisAs<UpgradeDef>(key.Source());
    // The monster is the default target. The checks run from weak to strong: the key's source hero
    // beats the attacked hero, who beats the campaign.
    IEffectOwner* target = this;
    if (SafeRead::Bool(data, "target_global"_sym))
        target = &controller.ActiveCampaign();
    if (SafeRead::Bool(data, "target_hero"_sym))
        target = &hero;
    if (Hero* source = OstvarsObjects::GetThisAs<Hero>(key.Source());
        source && SafeRead::Bool(data, "target_source"_sym))
        target = source;
    // With another name the upgrade is left out of the limit check, which then counts all matching
    // effects of this hero.
    const std::optional<std::string> otherName = SafeRead::FindString(data, "override_from"_sym);
    Ref<IEffectSource> source = upgrade;
    if (otherName)
        source = New<SimpleEffectSource>(*otherName);
    if (!ShouldApplyAttackEffect(hero, otherName ? nullptr : upgrade, *effectDef, *this))
        return false;
    // Comes after the limit check, so a refused effect doesn't push. The value is a percentage of
    // the play area's width: 5 of 1200 moves the monster by 60.
    if (const Json& keyData = KeyDataOf(*effectDef); keyData.Has("push_back"_sym))
        PushBack(PlayArea().width * SafeRead::Float(keyData, "push_back"_sym) / 100);

    const auto effect = New<Effect>(&controller, source, effectDef, target);
    effect->SetEffectBonuses(nullptr);
    // The key's computed amount replaces whatever the text gave, so that both agree.
    if (effect->BaseEffectKey().Amount() != amount)
        effect->BaseEffectKey().SetAmount(amount);
    effect->RequiresActiveOwner = false;
    if (otherName)
        effect->OverrideOwnerName(*otherName);
    else
        effect->SetOwner(&hero);
    if (upgrade && SafeRead::Bool(data, "with_all_buff_effects"_sym))
        effect->SetEffectBonuses(&controller.ActiveCampaign().KeysOf(*upgrade));
    effect->RemoveOnFinish();
    effect->CheckRequirementsAndApply();
    return true;
}

// Looks for the same key on the hero with this monster as its source. The same effect from another
// monster doesn't block it.
bool Monster::CheckAllowedPerTarget(const EffectDef& effectDef, Hero& hero) const
{
    if (!SafeRead::Bool(KeyDataOf(effectDef), "one_per_target"_sym))
        return true;
    const auto keys
        = hero.EffectKeys().GetEffectsByKey(effectDef.BaseEffectKeyParams->Def->Key, ParentMode::IncludeParents);
    for (const EffectKey* key : keys)
        if (OstvarsObjects::GetThisAs<Monster>(key->Source()) == this)
            return false;
    return true;
}

// limit_per_hero takes precedence over one_per_hero. With a limit of 2, one effect already present
// allows another and two refuse it.
bool Monster::ShouldApplyAttackEffect(Hero& hero, UpgradeDef* upgrade, const EffectDef& effectDef, IEffectOwner& target)
{
    const EffectKeyParams& params = *effectDef.BaseEffectKeyParams;
    std::int32_t limit = SafeRead::Bool(params.Data(), "one_per_hero"_sym) ? 1 : 0;
    limit = SafeRead::Int(params.Data(), "limit_per_hero"_sym, limit);
    // Without either setting there is no limit. An explicit limit_per_hero of 0 goes on to the
    // count, where no number is below 0, so it refuses always.
    if (limit == 0 && !params.Data().Has("limit_per_hero"_sym))
        return true;
    Json data = params.Data();
    EffectKeyDef::ProcessEffectStringAndData(params.OriginalEffectString, data);
    // A set of effects, not keys, so an effect that has several matching keys counts once.
    Set<const Effect*> applied;
    for (IEffectOwner* owner : controller.ActiveCampaign().DetermineCollectionOwners(*params.Def, data, &target)) {
        if (!owner)
            continue; // of an unknown id
        for (const EffectKey* key :
            owner->EffectKeys().GetEffectsByKey(params.OriginalEffectKey, ParentMode::IncludeParents))
            if (IsFromUs(*key, hero, upgrade))
                applied.Add(&key->ParentEffect());
    }
    return static_cast<std::int32_t>(applied.Count()) < limit;
}

// --- Effects that the adventure's rules give to monsters

void Monster::StartEffects(bool atDeath)
{
    const GameRules* rules = controller.CurrentRules();
    if (!rules)
        return;
    // Rules for this monster's id replace the general ones under -1; the two aren't combined.
    const Ref<MonsterEffectsInfo>* info = rules->MonsterEffects.Find(def->ID);
    if (!info)
        info = rules->MonsterEffects.Find(-1);
    if (!info)
        return;
    // Picked once, so all rules without a target of their own share it, even a random hero. If
    // there is no such target, the campaign takes its place.
    IEffectOwner* usual = GetEffectsTarget((*info)->AllEffectsTargets);
    if (!usual)
        usual = &controller.ActiveCampaign();
    for (const MonsterEffect& rule : (*info)->Effects) {
        if (rule.StartAtDeath != atDeath)
            continue;
        // A rule with its own target picks it separately and is skipped if there is none. The
        // effect is stored with the time that it may outlast the monster.
        if (IEffectOwner* target = rule.Targets.IsEmpty() ? usual : GetEffectsTarget(rule.Targets))
            ruleEffects.push_back({rule.PersistAfterDeathSeconds, ApplyEffect(*rule.EffectDef, target)});
    }
}

IEffectOwner* Monster::GetEffectsTarget(Symbol target)
{
    if (target == "all"_sym || target == "active_campaign"_sym)
        return &controller.ActiveCampaign();
    if (target != "random_hero"_sym)
        return this;
    // Only living heroes that aren't escorts can be drawn.
    std::vector<Hero*> heroes = controller.GetFormation().GetNonEscortHeroes();
    std::erase_if(heroes, [](const Hero* hero) { return !hero->Alive(); });
    return engine::Utils::GetRandomElement(heroes);
}

}
