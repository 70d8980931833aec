/*
 * Works out effect amounts and counts from the state of heroes, their equipment, the account and
 * the party. The functions take the question and pick their hero from it: the target, the source,
 * the effect's owner or a hero of the account named by id. Many then scale the question's amount
 * by a number found there, while the counts return that number by itself. Helpers in the unnamed
 * namespaces do the shared lookups and comparisons, so a change in one reaches the several amounts
 * built on it. When a hero or a needed value is missing, a function falls back to a fixed result,
 * which is 0 for some and the unchanged amount for others.
 */
#include "engine/core/util/utils_comparison.h"
#include "engine/foundation/safe_read.h"
#include "engine/foundation/utils_number.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/formation/formation.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/heroes/attack_def.h"
#include "game/defs/heroes/hero_def.h"
#include "game/defs/items/familiar_def.h"
#include "game/defs/items/loot_def.h"
#include "game/effects/amounts/amount_functions.h"
#include "game/effects/amounts/arithmetic.h"
#include "game/effects/amounts/hero_filter.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/effect_key.h"
#include "game/user/account/user_data.h"
#include "game/user/features/user_familiar_handler.h"
#include "game/user/features/user_hero_handler.h"
#include "game/user/features/user_loot_handler.h"
#include "game/user/party/user_instance_data.h"
#include "game/user/party/user_instance_stat_handler.h"
#include "game/visuals/familiars/familiar_display.h"
#include "game/visuals/familiars/familiar_slot.h"

// Amounts and counts that depend on how heroes are: their damage, health, scores, attacks and equipment.
namespace game::Amounts
{

namespace
{

// Looks the hero up by the "id" in the data and gives null without one, so callers must check.
Hero* AccountHero(const AmountQuestion& asked)
{
    return asked.Data().Has("id"_sym)
        ? UserData::Instance().HeroHandler().GetHeroByID(SafeRead::Int(asked.Data(), "id"_sym))
        : nullptr;
}

// Counts the heroes in the formation of the query's party that pass the test.
template <class Test>
std::int32_t CountFielded(const AmountQuestion& asked, const Test& test)
{
    // The test's result is added as 0 or 1. Empty slots are skipped, but nothing else is, so a
    // test that does not want escorts or dead heroes must refuse them itself.
    std::int32_t count = 0;
    if (asked.Controller())
        for (const FormationSlot* const slot : asked.Controller()->GetFormation().Slots())
            if (Hero* const hero = slot->GetHero())
                count += test(*hero);
    return count;
}

}

// --- Damage and levels

Quad TargetHeroDPS(const AmountQuestion& asked)
{
    const Hero* const hero = AccountHero(asked);
    // The amount is a percentage: 50 with a DPS of 200 gives 100.
    return hero ? asked.Amount / 100 * hero->DPS() : 0;
}

Quad TargetHeroDPSTransfered(const AmountQuestion& asked)
{
    const Hero* const hero = AccountHero(asked);
    const Quad share = SafeRead::Quad(asked.Data(), "transfer"_sym) / 100;
    // A share of 1 would make the division below divide by zero.
    if (!hero || share == 1)
        return 0;
    // DPS() is already reduced by the share, so divide to get the whole.
    return (1 + asked.Amount * asked.Key->BonusMult() / 100) * hero->DPS() / (1 - share) * share;
}

// The amount goes in as the starting value that the owner's buffs multiply. Without an owner it
// comes back unchanged.
Quad WithThessuvanBuff(const AmountQuestion& asked)
{
    Hero* const owner = asked.EffectOwner();
    return owner ? owner->EffectKeys().GetEffectKeyValue("buff_thessuvan_blood_magic_health_and_dps"_sym, {},
                       asked.Amount, EffectKeyCombineMode::Multiplicative, asked.Query)
                 : asked.Amount;
}

Quad StepLevels(const AmountQuestion& asked)
{
    const Hero* const hero = asked.TargetHero();
    const std::int32_t step = SafeRead::Int(asked.Data(), "step_levels"_sym);
    // The result is a factor, so 1 stands for no change. A step of 0 is stopped here because it is
    // the divisor below.
    if (!hero || !asked.Data().Has("gte_levels"_sym) || step == 0)
        return 1;
    // Widened before subtracting, so that the difference cannot overflow.
    const std::int64_t above = std::int64_t(hero->Level()) - SafeRead::Int(asked.Data(), "gte_levels"_sym);
    // The first step counts as soon as the level is reached, hence the + 1. With gte_levels 100
    // and step_levels 25, level 99 gives power 0 and so a factor of 1, level 100 gives power 1,
    // and level 130 gives floor(1.2) + 1 = 2, the amount squared. The maximum keeps low levels
    // from giving negative powers.
    return Quad::Pow(
        asked.Amount, std::max(0.0f, std::floor(static_cast<float>(above) / static_cast<float>(step)) + 1));
}

Quad CritChance(const AmountQuestion& asked)
{
    // The factor 100 turns the chance from a fraction into percent: an amount of 2 with a chance
    // of 0.05 gives 10.
    return asked.Campaign ? asked.Amount * asked.Campaign->CritChance() * 100 : 0;
}

// --- Equipment

namespace
{

// Counts the items with a rarity value of 4 or more.
std::int32_t CountEpics(const Hero& hero)
{
    return static_cast<std::int32_t>(std::ranges::count_if(
        hero.Loot(), [](const LootDef* item) { return static_cast<std::int32_t>(item->RarityValue()) > 3; }));
}

// Calls `visit` for each hero that the effect's owner targets, with the number of its items that pass the comparison.
template <class Visit>
void ForEachLootCount(const AmountQuestion& asked, const Visit& visit)
{
    const Json& data = asked.Data();
    const Hero* const owner = asked.EffectOwner();
    // If something is missing or the owner is benched, `visit` is not called, and the callers'
    // sums stay as they started.
    if (!data.Has("rarity"_sym) || !data.Has("target"_sym) || !owner || owner->Benched() || !asked.RunningController())
        return;
    const auto comparison = engine::Utils::GetComparisonOp(asked.Text("comparison"_sym));
    const Quad rarity = SafeRead::Int(data, "rarity"_sym);
    // A hero with no matching item is still visited, with a count of 0, so `visit` must cope with
    // 0.
    for (const FormationSlot* const slot : FindSlots(asked, asked.Name("target"_sym), owner->Slot()))
        if (const Hero* const hero = slot->GetHero())
            visit(std::ranges::count_if(hero->Loot(), [&](const LootDef* item) {
                return engine::Utils::MakeComparison(
                    static_cast<std::int32_t>(item->RarityValue()), comparison, rarity);
            }));
}

}

Quad FullEquipment(const AmountQuestion& asked)
{
    const Hero* const hero = OstvarsObjects::GetThisAs<Hero>(asked.Owner);
    // Needs exactly 6 full slots. There is no partial amount for fewer.
    return hero && hero->CountEquipSlotsFull() == 6 ? asked.Amount : 0;
}

Quad NumEpics(const AmountQuestion& asked)
{
    const Hero* const hero = OstvarsObjects::GetThisAs<Hero>(asked.Owner);
    return hero ? asked.Amount * CountEpics(*hero) : 0;
}

Quad NumSeatEpics(const AmountQuestion& asked)
{
    const Hero* const hero = OstvarsObjects::GetThisAs<Hero>(asked.Owner);
    std::int32_t count = 0;
    // The hero himself shares the seat and would be found too, so he is left out by his
    // definition's ID.
    if (hero)
        for (const Hero* const other : UserData::Instance().HeroHandler().GetHeroesOwnedBySeatID(hero->Def().SeatID))
            count += other->Def().ID != hero->Def().ID ? CountEpics(*other) : 0;
    return asked.Amount * count;
}

Quad CountTargetLootRarity(const AmountQuestion& asked)
{
    Quad sum;
    ForEachLootCount(asked, [&sum](std::ptrdiff_t count) { sum += count; });
    return sum;
}

Quad PerTargetLootRarity(const AmountQuestion& asked)
{
    const bool multiplies = asked.IsFunction("per_target_loot_rarity_mult"_sym);
    Quad sum;
    ForEachLootCount(asked, [&](std::ptrdiff_t count) {
        // The multiplying form compounds hero by hero and then adds the results, which differs
        // from compounding the total count. The plain form gives the same either way: an amount of
        // 10 with counts 2 and 3 gives 20 + 30 = 50.
        sum += multiplies ? Compound(asked.Amount, static_cast<double>(count)) : asked.Amount * count;
    });
    return sum;
}

// Counts the items that any hero of the account wears, as far as they pass the comparison.
Quad CountLootRarity(const AmountQuestion& asked)
{
    const Json& data = asked.Data();
    // The count comes from the account, yet it is 0 unless the question has a controller.
    if (!data.Has("rarity"_sym) || !data.Has("comparison"_sym) || !asked.Controller())
        return 0;
    return UserData::Instance().LootHandler().GetLootCountComparison(
        asked.Text("comparison"_sym), SafeRead::Int(data, "rarity"_sym));
}

Quad PerLootRarity(const AmountQuestion& asked)
{
    // Here the count of the whole account is compounded in one go, unlike the sum over heroes in
    // PerTargetLootRarity.
    return Compound(asked.Amount, static_cast<double>(CountLootRarity(asked)));
}

// --- The account and the party

Quad CountEffectsForKey(const AmountQuestion& asked)
{
    // Effects reached through parent keys are counted as well.
    return asked.Target()
        ? asked.Target()->EffectKeys().GetEffectsByKey(asked.Name("key"_sym), ParentMode::IncludeParents).Count()
        : 0;
}

Quad CountGoldFindOrdersOfMagnitude(const AmountQuestion& asked)
{
    // Taking 1 off leaves the bonus alone, so a multiplier of 1 is no bonus. Without a campaign
    // the bonus is 0.
    const Quad bonus = asked.Campaign ? asked.Campaign->GoldMultiplier() - 1 : Quad::Zero;
    // A bonus under 1, which is a multiplier under 2, gives 0. Above that the bonus is measured in
    // percent: a multiplier of 11 is a bonus of 10, and 1000 is what gets measured.
    return bonus < 1 ? 0 : engine::Utils::OrdersOfMagnitude(bonus * 100);
}

Quad CountAllInstanceFormationSlotsWithHeroes(const AmountQuestion&)
{
    // Adds up the account's parties, not just the one the question comes from, and so needs
    // nothing from the question.
    std::int32_t count = 0;
    for (const auto& [id, party] : UserData::Instance().UserGameInstances())
        count += party->ActiveValdrunsCount();
    return count;
}

Quad CountHeroSkins(const AmountQuestion&)
{
    return UserData::Instance().HeroHandler().UnlockedSkins().size();
}

Quad CountFamiliarsOwned(const AmountQuestion&)
{
    return UserData::Instance().FamiliarHandler().FamiliarsByID().Count();
}

Quad CountFamiliarsInPlay(const AmountQuestion& asked)
{
    return asked.Controller() ? std::ranges::count_if(asked.Controller()->GetFamiliarDisplay().AllSlots(),
                                    [](const FamiliarSlot* slot) {
                                        // A slot must have both an assignment other than the
                                        // default value and a familiar in it.
                                        return slot->GetAssignmentType() != AssignmentType{} && slot->GetFamiliar();
                                    })
                              : 0;
}

// --- Cooldowns

namespace
{

// Compares a base attack's cooldown with "check". A missing hero, attack or field gives false,
// which the callers turn into 0.
bool CheckAttackCooldown(const AmountQuestion& asked, const Hero* hero, bool baseCooldown)
{
    const Json& data = asked.Data();
    AttackDef* const attack = hero ? hero->BaseAttack() : nullptr;
    if (!attack || !data.Has("comparison"_sym) || !data.Has("check"_sym))
        return false;
    // The time has three sources: the unbuffed base if asked for, a value worked out from the
    // hero's reductions under this very query if it is limited to what depends on user actions,
    // and otherwise the attack's current cooldown.
    float time = attack->BaseCooldownTime;
    if (!baseCooldown && asked.Query.UserActionDependentOnly) {
        const CooldownChange change = hero->GetGenericAttackCooldownReduction(attack, &asked.Query, false);
        time = attack->GetSimpleBuffedCooldownTime(change.Reduction, change.Mult);
    } else if (!baseCooldown)
        time = attack->CooldownTime();
    return engine::Utils::MakeComparison(time, asked.Text("comparison"_sym), SafeRead::Quad(data, "check"_sym));
}

// How much longer the target waits between attacks than the source: seconds with two decimals, 0 if not at all.
std::optional<double> CooldownDifference(const AmountQuestion& asked)
{
    const Hero* const target = asked.TargetHero();
    const Hero* const source = asked.SourceHero();
    // No value means that there was nothing to compare, which differs from 0 for a target that is
    // not slower. Both callers end up with the unchanged amount in either case.
    if (!target || !source || !target->BaseAttack() || !source->BaseAttack())
        return {};
    const double difference = double(target->BaseAttack()->CooldownTime()) - source->BaseAttack()->CooldownTime();
    // A target at 6.5 seconds against a source at 5 gives 1.5, and one at 4 against 5 gives 0.
    // Rounding drops differences under half a hundredth of a second.
    return std::max(0.0, std::nearbyint(difference * 100) / 100);
}

}

// For each percent of reduction beyond the half that counts.
Quad SurplusCooldown(const AmountQuestion& asked)
{
    if (!asked.Campaign)
        return 0;
    // The modifier is what is left of the cooldown: 0.3 means a reduction of 0.7, which is 0.2
    // beyond the half and so gives 20 times the amount. A reduction of a half or less gives 0.
    const Quad reduction = 1 - asked.Campaign->CalculateGlobalAbilityCooldownMod();
    return asked.Amount * Quad::Max(0, reduction - 0.5) * 100;
}

Quad IfAttackCooldown(const AmountQuestion& asked)
{
    return CheckAttackCooldown(asked, asked.TargetHero(), false) ? asked.Amount : 0;
}

Quad IfAttackBaseCooldown(const AmountQuestion& asked)
{
    // Without a target hero the effect's owner is checked in his place, which IfAttackCooldown
    // does not do. The last argument leaves buffs out of the time.
    const Hero* const target = asked.TargetHero();
    return CheckAttackCooldown(asked, target ? target : OstvarsObjects::GetThisAs<Hero>(asked.Owner), true)
        ? asked.Amount
        : 0;
}

Quad PlusAttackSpeedDiff(const AmountQuestion& asked)
{
    const auto difference = CooldownDifference(asked);
    // The increase is added per second: an amount of 200 with an increase of 10 and a difference
    // of 1.5 gives 215.
    return difference ? asked.Amount + SafeRead::Quad(asked.Data(), "increase"_sym) * *difference : asked.Amount;
}

Quad MultAttackSpeedDiff(const AmountQuestion& asked)
{
    const auto difference = CooldownDifference(asked);
    // Here the increase is in percent per second: the same numbers as in PlusAttackSpeedDiff, 200,
    // 10 and 1.5, give 200 * 1.15 = 230.
    return difference ? asked.Amount * (1 + SafeRead::Quad(asked.Data(), "increase"_sym) * *difference / 100)
                      : asked.Amount;
}

Quad IfHasAttack(const AmountQuestion& asked)
{
    const Hero* const hero = asked.SourceHero();
    // Uses the hero without a check, so it may run only behind the null test in the return below.
    // An entry that is not an integer matches nothing.
    const auto has = [hero](const Json& id) {
        const auto wanted = id.As<std::int32_t>();
        return wanted
            && ((hero->BaseAttack() && hero->BaseAttack()->ID == *wanted)
                || (hero->UltimateAttack() && hero->UltimateAttack()->ID == *wanted));
    };
    // The hero is tested first, which keeps the lambda from running on null.
    return hero && std::ranges::any_of(asked.Data()["attack_ids"_sym].Items(), has) ? asked.Amount : 0;
}

// --- Scores

namespace
{

// How far the target's score is beyond its bound; none without one.
std::optional<std::int32_t> ScoreDifference(const AmountQuestion& asked, const Hero& hero)
{
    const Json& data = asked.Data();
    // Only a missing "stat" gives no value. A score without a bound gives 0, and PerHeroStatDiff
    // treats the two cases differently.
    if (!data.Has("stat"_sym))
        return {};
    const std::int32_t stat = hero.StatFromString(asked.Name("stat"_sym));
    // The upper bound wins if both are set. It measures how far the score lies under it, the lower
    // bound how far above: a maximum of 12 with a score of 9 gives 3, and a minimum of 12 with a
    // score of 15 also gives 3.
    if (const auto most = SafeRead::NullableInt(data, "optional_max_stat"_sym))
        return *most - stat;
    if (const auto least = SafeRead::NullableInt(data, "optional_min_stat"_sym))
        return stat - *least;
    return 0;
}

// The bonus of a role-playing score: 10 and 11 give 0, 13 gives 1, 9 gives −1.
std::int32_t ScoreModifier(const AmountQuestion& asked)
{
    const Hero* const hero = asked.TargetHero();
    if (!hero || !asked.Data().Has("stat"_sym))
        return 0;
    const std::int32_t stat = hero->StatFromString(asked.Name("stat"_sym));
    // Integer division cuts towards zero, so an odd score is first lowered to the even one below.
    // Then 9 becomes 8 and gives -2 / 2 = -1, where -1 / 2 would have given 0.
    return ((stat > 0 && stat % 2 == 1 ? stat - 1 : stat) - 10) / 2;
}

}

Quad PerHeroStatDiff(const AmountQuestion& asked)
{
    const Hero* const hero = asked.TargetHero();
    if (!hero)
        return 0;
    const auto difference = ScoreDifference(asked, *hero);
    // Without a "stat" the amount comes back before the zero flag is looked at.
    if (!difference)
        return asked.Amount;
    if (*difference > 0)
        return CompoundFor(asked, asked.Amount, *difference);
    // Reached when the score is on its bound or on the wrong side of it. The amount stands unless
    // the data asks for 0.
    return SafeRead::Bool(asked.Data(), "zero_if_diff_is_less_than_or_equal_to_0"_sym) ? 0 : asked.Amount;
}

Quad PerHeroStatDiffMult(const AmountQuestion& asked)
{
    const Hero* const hero = asked.TargetHero();
    if (!hero)
        return 0;
    // A missing "stat" counts as no difference here, and there is no flag that turns the result
    // into 0.
    const std::int32_t difference = ScoreDifference(asked, *hero).value_or(0);
    if (difference > 0 && asked.IsNegative())
        asked.ReportData("PerStatDiffMult hasn't yet implemented negative calculations");
    return difference > 0 && !asked.IsNegative() ? Compound(asked.Amount, difference) : asked.Amount;
}

Quad IfHeroStat(const AmountQuestion& asked)
{
    const Json& data = asked.Data();
    const Hero* const hero = asked.TargetHero();
    // The fields are checked before they are read, and one that is missing gives 0.
    return hero && data.Has("comparison"_sym) && data.Has("check"_sym) && data.Has("stat"_sym)
            && engine::Utils::MakeComparison(hero->StatFromString(asked.Name("stat"_sym)), asked.Text("comparison"_sym),
                SafeRead::Quad(data, "check"_sym))
        ? asked.Amount
        : 0;
}

Quad PerHeroStatPoint(const AmountQuestion& asked)
{
    const Json& data = asked.Data();
    Quad sum;
    if (asked.RunningController() && data.Has("comparison"_sym) && data.Has("check"_sym) && data.Has("stat"_sym)) {
        const Symbol name = asked.Name("stat"_sym);
        const auto comparison = engine::Utils::GetComparisonOp(asked.Text("comparison"_sym));
        const Quad check = SafeRead::Quad(data, "check"_sym);
        // CountFielded serves just as the loop over the heroes: the lambda adds to the sum itself
        // and returns false, and the count is ignored.
        CountFielded(asked, [&](const Hero& hero) {
            const Quad stat = hero.StatFromString(name);
            // The distance from "check" is added whichever side the score is on, rounded up to
            // whole points. With a check of 10, passing scores of 14 and 12 add 4 + 2 = 6, so an
            // amount of 5 gives 30.
            if (engine::Utils::MakeComparison(stat, comparison, check))
                sum += Quad::Ceiling(Quad::Abs(stat - check));
            return false;
        });
    }
    const Quad most = SafeRead::Quad(data, "optional_max_value"_sym);
    // The cap works on the finished product and applies only if it is above 0, so a cap of 0 is no
    // cap.
    return most > 0 ? Quad::Min(most, asked.Amount * sum) : asked.Amount * sum;
}

Quad DecreaseByAge(const AmountQuestion& asked)
{
    const Json& data = asked.Data();
    const Hero* const hero = asked.TargetHero();
    const double years = SafeRead::Double(data, "every_years"_sym);
    // "every_years" is a divisor below, so 0 must not get past this line.
    if (!hero || !data.Has("reduce"_sym) || !data.Has("start_years"_sym) || !data.Has("min"_sym) || years == 0)
        return 0;
    const std::int32_t age = hero->StatFromString("age"_sym);
    if (age < 0)
        return 0;
    // Only full periods count, and ages under the start count as none. From 20 years, every 10, an
    // age of 45 gives floor(2.5) = 2 steps, so an amount of 100 with a reduction of 15 falls to
    // 70. The amount does not fall below "min".
    const double steps = std::floor(std::max(0.0, age - SafeRead::Double(data, "start_years"_sym)) / years);
    return Quad::Max(SafeRead::Quad(data, "min"_sym), asked.Amount - steps * SafeRead::Quad(data, "reduce"_sym));
}

Quad PerStatModifier(const AmountQuestion& asked)
{
    // Scores under 10 add nothing: with an amount of 10, a score of 13 gives 10 and a score of 7
    // gives 0.
    return asked.Amount * std::max(0, ScoreModifier(asked));
}

Quad PerStatModifierNeg(const AmountQuestion& asked)
{
    // The counterpart for low scores: with an amount of 10, a score of 7 has the modifier -2 and
    // gives -20, and a score of 13 gives 0.
    return asked.Amount * std::min(0, ScoreModifier(asked));
}

// --- Health

namespace
{

// The target's health in whole percent.
std::int32_t HealthPercent(const AmountQuestion& asked)
{
    const Hero* const hero = asked.TargetHero();
    // The cast drops the fraction, so 0.509 is 50 percent. Without a target hero the result is 0,
    // which IfHealthBelow takes as under a positive limit.
    return hero ? static_cast<std::int32_t>(hero->HealthPercent() * 100) : 0;
}

}

Quad IfHealthBelow(const AmountQuestion& asked)
{
    const auto limit = SafeRead::NullableInt(asked.Data(), "health_percent"_sym);
    // The limit itself is not below. With 50, a health of 50.9 percent counts as 50 and gives 0,
    // while 49.9 counts as 49 and gives the amount.
    return limit && HealthPercent(asked) < *limit ? asked.Amount : 0;
}

Quad HeroHealthBelowPercentAmount(const AmountQuestion& asked)
{
    const auto start = SafeRead::NullableInt(asked.Data(), "starting_health_percent"_sym);
    // Gives the percent points lost since the start: from 80, a health of 55 gives 25, and one of
    // 80 or more gives 0.
    return start ? std::max(0, *start - HealthPercent(asked)) : 0;
}

Quad PercentOfTargetsMaxHealth(const AmountQuestion& asked)
{
    // Must be made before health is asked for below and stay alive until the return. If it reports
    // a repeat, the amount goes back at once without asking for health again.
    const HealthQuestion question(asked);
    if (question.IsRepeated())
        return asked.Amount;
    const Hero* const target = asked.TargetHero();
    if (!target || target->Benched() || !asked.Data().Has("targets"_sym))
        return 0;
    // Takes the highest health among the targets, not their sum: 1200 and 900 with an amount of 10
    // give 120. With no fitting hero the result is 0.
    double most = 0;
    for (const FormationSlot* const slot : FindSlots(asked, asked.Name("targets"_sym), target->Slot()))
        if (const Hero* const hero = slot->GetHero(); hero && hero->Type() == HeroType::Hero)
            most = std::max(most, hero->HPAtCurrentLevel({.RecursiveBonuses = false}));
    return most * asked.Amount / 100;
}

Quad PlusPercentTargetsTagHealth(const AmountQuestion& asked)
{
    // Held until the return for the same reason as in PercentOfTargetsMaxHealth, since MaxHealth()
    // is asked for below.
    const HealthQuestion question(asked);
    const Json& data = asked.Data();
    const Hero* const target = asked.TargetHero();
    // The health comes on top of the amount, so whatever is missing leaves the amount unchanged
    // and not 0.
    if (question.IsRepeated() || !asked.RunningController() || !data.Has("tag"_sym) || !data.Has("targets"_sym)
        || !data.Has("percent"_sym) || !target || target->Benched() || !target->Slot())
        return asked.Amount;
    const double share = SafeRead::Double(data, "percent"_sym) / 100;
    double extra = 0;
    // Sums over the tagged heroes but leaves out the target himself. With 10 percent, maximum
    // healths of 500 and 300 add 80 to the amount.
    for (const FormationSlot* const slot : FindSlots(asked, asked.Name("targets"_sym), target->Slot()))
        if (const Hero* const hero = slot->GetHero();
            hero && hero != target && hero->ParseTagExpression(asked.Text("tag"_sym)))
            extra += hero->MaxHealth() * share;
    return asked.Amount + extra;
}

Quad CountTempHP(const AmountQuestion& asked)
{
    const Hero* const hero = asked.TargetHero();
    const double share = SafeRead::Double(asked.Data(), "max_percent_hp"_sym, 100) / 100;
    // Both the maximum health and the share are divisors below, so neither may be 0.
    if (!hero || hero->MaxHealth() <= 0 || share <= 0)
        return 0;
    // The result is a fraction from 0 to 1 that tells how much of the allowed temporary health is
    // there. With 50 temporary on a maximum of 200 and a limit of 50 percent, 0.25 / 0.5 gives
    // 0.5.
    return std::clamp(hero->TemporaryHP() / hero->MaxHealth() / share, 0.0, 1.0);
}

// --- Who is fielded, and who has died

Quad CountDeadValdrun(const AmountQuestion& asked)
{
    // A hero who merely should appear dead counts too. This is the state at the time of asking,
    // while CountDeadValdrunsThisRun reads a running total that the party keeps.
    return CountFielded(asked,
        [](const Hero& hero) { return hero.Type() == HeroType::Hero && (!hero.Alive() || hero.ShouldAppearDead()); });
}

Quad CountDeadValdrunsThisRun(const AmountQuestion& asked)
{
    return asked.Controller() ? asked.Controller()->GameInstance().StatHandler().ThisResetDeaths : 0;
}

Quad CountOmbrelHauntedDeaths(const AmountQuestion& asked)
{
    return asked.Controller() ? asked.Controller()->GameInstance().StatHandler().OmbrelHauntedDeaths : 0;
}

Quad CountGoodEvilPairs(const AmountQuestion& asked)
{
    // The smaller group sets the number of pairs: three good and two evil heroes make 2. The tags
    // are counted in separate passes, so a hero with both counts on both sides.
    return std::min(CountFielded(asked, [](const Hero& hero) { return hero.Tags().Contains("good"_sym); }),
        CountFielded(asked, [](const Hero& hero) { return hero.Tags().Contains("evil"_sym); }));
}

Quad CountGoldValdruns(const AmountQuestion& asked)
{
    return CountFielded(asked, [](const Hero& hero) { return hero.Tags().Contains("gold"_sym); });
}

Quad PerDeadValdrun(const AmountQuestion& asked)
{
    // This and the amounts below multiply the matching count above, so a change to a count also
    // changes its bonus. A count of 0 gives 0, not the plain amount.
    return asked.Amount * CountDeadValdrun(asked);
}

Quad PerDeadValdrunThisRun(const AmountQuestion& asked)
{
    return asked.Amount * CountDeadValdrunsThisRun(asked);
}

Quad PerOmbrelHauntedDeath(const AmountQuestion& asked)
{
    return asked.Amount * CountOmbrelHauntedDeaths(asked);
}

Quad PerGoodEvilPair(const AmountQuestion& asked)
{
    return asked.Amount * CountGoodEvilPairs(asked);
}

Quad PerGoldValdrun(const AmountQuestion& asked)
{
    return asked.Amount * CountGoldValdruns(asked);
}

}
