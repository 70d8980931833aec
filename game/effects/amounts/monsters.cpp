/*
 * Works out how strong an effect is from the monsters in play. The functions take an
 * AmountQuestion, read their settings from its Json data, and return a Quad that is either a bare
 * count or the question's own amount, scaled, capped or switched off. Several scaled forms simply
 * multiply the amount by the result of a counting function, so a change to a count also changes
 * those. Nothing is kept between calls; all state is read from the area, campaign, formation or
 * monster that the question leads to. When one of these is absent, the result is a neutral value,
 * mostly 0 but in a few functions the unchanged amount.
 */
#include "base/small_list.h"
#include "engine/core/util/utils_comparison.h"
#include "engine/foundation/safe_read.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/area.h"
#include "game/battle/formation/formation.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/battle/formation_def.h"
#include "game/defs/battle/formation_slot_def.h"
#include "game/defs/battle/monster_def.h"
#include "game/defs/effects/effect_key_def.h"
#include "game/effects/amounts/amount_functions.h"
#include "game/effects/amounts/hero_filter.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/effect_key.h"
#include "game/effects/keys/effect_key_handler.h"
#include "game/user/features/user_hero_handler.h"
#include "game/user/party/user_instance_stat_handler.h"

// Amounts and counts that depend on the monsters in play.
namespace game::Amounts
{

namespace
{

// The test's result is added to the count, so a bool adds 0 or 1. A null area gives 0, which lets
// callers pass asked.GetArea() without a check of their own.
template <class Test>
std::int32_t CountMonsters(Area* area, const Test& test)
{
    std::int32_t count = 0;
    if (area)
        for (const Ref<Monster>& monster : area->ActiveMonsters())
            count += test(*monster);
    return count;
}

// A cap that the effect's bonuses may raise.
Quad RaisedCap(const AmountQuestion& asked, Quad cap)
{
    // A question without a key has no effect to take bonuses from, and an effect may have none
    // either. In both cases the cap stays as it was given.
    const EffectKeyCollection* const bonuses = asked.Key ? asked.Key->ParentEffect().EffectBonuses() : nullptr;
    return bonuses ? bonuses->GetEffectKeyValue(
                         "buff_formation_ability_cap"_sym, {}, cap, EffectKeyCombineMode::Multiplicative, asked.Query)
                   : cap;
}

// A monster still in transition, or already dead, may remain in the active list, so the counts
// below that use this check leave it out.
bool IsReady(const Monster& monster)
{
    return !monster.Transitioning() && monster.IsAlive();
}

}

// Without an area the amount comes back unscaled, as if one monster were on screen. With an area
// and no monsters the result is 0.
Quad MonstersOnScreen(const AmountQuestion& asked)
{
    return asked.GetArea() ? asked.Amount * asked.GetArea()->NumMonstersOnScreen() : asked.Amount;
}

// The cap applies to the finished product, not to the number of monsters. With an amount of 10, 8
// monsters and a "max" of 50, the product 80 becomes 50 unless a bonus raises the cap.
Quad MonstersOnScreenMax(const AmountQuestion& asked)
{
    const Quad amount = MonstersOnScreen(asked);
    if (!asked.Data().Has("max"_sym))
        return amount;
    return Quad::Min(amount, RaisedCap(asked, SafeRead::Quad(asked.Data(), "max"_sym)));
}

Quad IfMonstersOnScreen(const AmountQuestion& asked)
{
    if (!asked.GetArea() || !asked.Data().Has("check"_sym))
        return 0;
    // A comparison that is not recognised falls back to "greater than or equal", so "check" then
    // acts as a minimum number of monsters.
    const auto comparison
        = engine::Utils::GetComparisonOp(asked.Text("comparison"_sym)).value_or(engine::Utils::ComparisonOp::GTE);
    const bool holds = engine::Utils::MakeComparison(
        asked.GetArea()->NumMonstersOnScreen(), comparison, SafeRead::Int(asked.Data(), "check"_sym));
    return holds ? asked.Amount : 0;
}

Quad CountMonstersOnScreen(const AmountQuestion& asked)
{
    const bool withBoosts = SafeRead::Bool(asked.Data(), "include_power_boost_stacks"_sym);
    const bool onlyFoes = SafeRead::Bool(asked.Data(), "only_favored_foes"_sym);
    // The test below also records the highest boost stack among the monsters it accepts. The count
    // must therefore be finished before this value is read, which is why the two are separate
    // statements.
    std::int32_t boosts = 0;
    const std::int32_t count = CountMonsters(asked.GetArea(), [&](const Monster& monster) {
        if (!monster.Active() || !IsReady(monster) || (onlyFoes && !monster.IsFavoredFoe()))
            return false;
        boosts = std::max(boosts, monster.BossPowerBoostStacks());
        return true;
    });
    // Only the highest stack is added, and only once. Four counted monsters with stacks of 0, 2, 5
    // and 0 give 4 + 5 = 9, not 4 + 7.
    return count + (withBoosts ? boosts : 0);
}

Quad PerMonstersWithEffect(const AmountQuestion& asked)
{
    if (!asked.GetArea() || !asked.Key)
        return asked.Amount;
    // Without "effect_key_name" the key looks for monsters that carry an effect key of its own
    // name.
    const Symbol name = asked.Data().Has("effect_key_name"_sym) ? asked.Name("effect_key_name"_sym) : asked.Key->Key();
    return asked.Amount * CountMonsters(asked.GetArea(), [name](Monster& monster) {
        return IsReady(monster) && monster.EffectKeys().HasEffect(name, ParentMode::DontIncludeParents);
    });
}

// The tag is a whole expression that the monster's definition evaluates, not just a single name.
// It is read once and captured, rather than looked up again for each monster.
Quad CountTaggedMonster(const AmountQuestion& asked)
{
    return CountMonsters(asked.GetArea(), [tag = asked.Text("tag"_sym)](const Monster& monster) {
        return IsReady(monster) && monster.Def().ParseTagExpression(tag);
    });
}

Quad PerTaggedMonster(const AmountQuestion& asked)
{
    // CountTaggedMonster gives 0 without an area, which would wipe out the amount. The check here
    // keeps the amount unchanged in that case.
    return asked.GetArea() ? asked.Amount * CountTaggedMonster(asked) : asked.Amount;
}

// --- Those that attack heroes

namespace
{

// The hero of that id, if he plays in this party.
Hero* HeroInParty(const AmountQuestion& asked, std::int32_t id)
{
    Hero* const hero = asked.Campaign ? asked.Campaign->HeroHandler().GetHeroByID(id) : nullptr;
    // A hero that is found but active in another game instance is treated as absent, so his
    // attackers don't leak into this party's numbers.
    return hero && hero->ActiveGameInstanceId == asked.Campaign->GameInstance().GameInstanceId() ? hero : nullptr;
}

}

Quad CountAttackingMonsters(const AmountQuestion& asked)
{
    // An "id" in the data is ignored when the key belongs to an upgrade; the question's target
    // slot is then used, just as when there is no "id".
    const bool ofOtherHero
        = asked.Data().Has("id"_sym) && asked.Key->ParentEffectKeyHandler().Def().Owner != EffectKeyOwner::Upgrade;
    const FormationSlot* const slot = ofOtherHero
        ? OstvarsObjects::GetThisAs<FormationSlot>(HeroInParty(asked, SafeRead::Int(asked.Data(), "id"_sym)))
        : asked.TargetSlot();
    if (!slot)
        return 0;
    return SafeRead::Bool(asked.Data(), "count_power_boost_stacks"_sym) ? slot->GetNumAttackingMonstersWithStacks()
                                                                        : slot->NumAttackers();
}

// Sums the attackers of the slots in the named hero's column and multiplies the amount by the
// total. Without an "id", or if the hero is not in this party or has no slot, the result is 0.
// With slots attacked by 2, 0 and 3 monsters and an amount of 10 the result is 50.
Quad AttackingMonstersColumn(const AmountQuestion& asked)
{
    const Hero* const hero
        = asked.Data().Has("id"_sym) ? HeroInParty(asked, SafeRead::Int(asked.Data(), "id"_sym)) : nullptr;
    const FormationSlot* const slot = hero ? hero->Slot() : nullptr;
    if (!slot)
        return 0;
    const Formation& formation = slot->ParentFormation();
    std::int32_t count = 0;
    if (const auto* const column = formation.Def()->Columns.Find(slot->Column()))
        for (const FormationSlotDef* const def : *column)
            count += formation.GetSlotFromDef(*def).NumAttackers();
    return asked.Amount * count;
}

Quad CountUniqueTargetsAttackingMonsters(const AmountQuestion& asked)
{
    const Json& target = asked.Data()["target"_sym];
    const Hero* const hero = asked.TargetHero();
    if (!asked.RunningController() || target.IsNothing() || !hero || hero->Benched() || !hero->Slot())
        return 0;
    // "target" comes in two forms: a plain name, or a dictionary whose "type" is the name and
    // which is itself passed on to FindSlots as further options.
    const bool hasOptions = target.AsDictionary();
    const Symbol name = asked.NameOf(hasOptions ? target["type"_sym] : target);
    // A set, because one monster can attack several of the chosen slots. If slot A is attacked by
    // monsters 1 and 2 and slot B by 2 and 3, the count is 3, not 4.
    Set<Monster*> monsters;
    for (const FormationSlot* const slot : FindSlots(asked, name, hero->Slot(), hasOptions ? target : Json()))
        slot->AddAttackersTo(monsters);
    if (SafeRead::Bool(asked.Data(), "include_self"_sym))
        hero->Slot()->AddAttackersTo(monsters);
    const auto count = static_cast<std::int32_t>(monsters.Count());
    // Without a "limit" the count is compared with itself and stays as it is.
    return std::min(count, SafeRead::NullableInt(asked.Data(), "limit"_sym).value_or(count));
}

Quad UniqueTargetsAttackingMonsters(const AmountQuestion& asked)
{
    return asked.Amount * CountUniqueTargetsAttackingMonsters(asked);
}

Quad CountAttackingEnemy(const AmountQuestion& asked)
{
    const FormationSlot* const slot = asked.TargetSlot();
    return slot ? slot->NumAttackers() : 0;
}

// Only attackers beyond "start_at_count" add anything. With the default of 15, 18 attackers give
// three times the amount, while 15 or fewer give 0; the lower bound stops the result from turning
// negative.
Quad PerAttackingEnemy(const AmountQuestion& asked)
{
    return asked.Amount
        * Quad::Max(0, CountAttackingEnemy(asked) - SafeRead::Int(asked.Data(), "start_at_count"_sym, 15));
}

Quad IfFormationUnderAttack(const AmountQuestion& asked)
{
    if (!asked.Controller())
        return 0;
    const Formation& formation = asked.Controller()->GetFormation();
    // Ranged attackers are asked for separately, so the formation counts as under attack even when
    // no monster has reached it.
    return formation.NumAttackingMonstersReached() > 0 || formation.NumRangedAttackingMonsters() > 0 ? asked.Amount : 0;
}

// --- Kills and areas

namespace
{

// Shared by both kill amounts. The limit, 99 by default, caps the amount times the kills and not
// the kills themselves: an amount of 2 and 60 kills make 120, which becomes 99 unless bonuses
// raise the cap.
Quad PerKill(const AmountQuestion& asked, std::int32_t kills)
{
    return Quad::Min(RaisedCap(asked, SafeRead::Quad(asked.Data(), "limit"_sym, 99)), asked.Amount * kills);
}

}

Quad MonstersKilledThisArea(const AmountQuestion& asked)
{
    return asked.GetArea() ? PerKill(asked, asked.GetArea()->MonstersKilledThisArea()) : 0;
}

Quad AreaOrBossMonstersKilled(const AmountQuestion& asked)
{
    return asked.GetArea() ? PerKill(asked, asked.GetArea()->MonstersKilledThisAreaOrBoss()) : 0;
}

Quad CountMonstersKilledThisAdventure(const AmountQuestion& asked)
{
    if (!asked.Campaign)
        return 0;
    const UserInstanceStatHandler& stats = asked.Campaign->GameInstance().StatHandler();
    // With a tag in the data only the kills filed under that tag are read; otherwise the overall
    // number since the last reset is used.
    return asked.Data().Has("monsters_killed_this_adventure_tag"_sym)
        ? stats.ThisResetMonsterKillsTag.Get(asked.Name("monsters_killed_this_adventure_tag"_sym))
        : stats.ThisResetMonsterKills;
}

Quad PerCurrentAreaLevel(const AmountQuestion& asked)
{
    const std::int32_t step = SafeRead::Int(asked.Data(), "for_every_area_level"_sym, 1);
    // A step of 0 would divide by zero below, so it ends here with 0.
    if (!asked.Campaign || step == 0)
        return 0;
    const std::int64_t areas
        = std::int64_t(asked.Campaign->CurrentAreaID()) - SafeRead::Int(asked.Data(), "start_area_level"_sym, 1) + 1;
    // A started step counts as a whole one, and areas before the start give 0. In area 12, with a
    // start of 1 and a step of 5, 12 / 5 = 2.4 is rounded up to 3.
    return std::max(0.0f, std::ceil(static_cast<float>(areas) / static_cast<float>(step)));
}

Quad Per100Areas(const AmountQuestion& asked)
{
    return asked.Campaign ? asked.Amount * (asked.Campaign->HighestAvailableAreaLevel() - 1) / 100 : 0;
}

Quad PerClickOrChangeAreaSeconds(const AmountQuestion& asked)
{
    const Quad interval = SafeRead::Quad(asked.Data(), "interval"_sym, 1);
    // Only completed intervals count: 7 seconds with an interval of 2 give 3. The test for a
    // positive interval also guards the division.
    const Quad count = asked.GetArea() && interval > 0
        ? Quad::Floor(asked.GetArea()->TimeSinceLastClickOrAreaStart() / interval)
        : Quad::Zero;
    const Quad amount = asked.Amount * count;
    // This "max" is taken as it stands; unlike the cap in MonstersOnScreenMax, bonuses don't raise
    // it.
    return asked.Data().Has("max"_sym) ? Quad::Min(amount, SafeRead::Quad(asked.Data(), "max"_sym)) : amount;
}

// --- The monster that is asked

Quad IfMonsterHasTag(const AmountQuestion& asked)
{
    const Monster* const monster = asked.AskedMonster();
    return monster && monster->Def().Tags().Contains(asked.Name("tag"_sym)) ? asked.Amount : 0;
}

Quad IfMonsterIsFavoredFoe(const AmountQuestion& asked)
{
    const Monster* const monster = asked.AskedMonster();
    return monster && monster->IsFavoredFoe() ? asked.Amount : 0;
}

Quad IfMonsterIsFavoredFoeFromHeroId(const AmountQuestion& asked)
{
    const Monster* const monster = asked.AskedMonster();
    // Checks the general favored foe state first, then whether the named hero is a source of it. A
    // foe favored only through another hero therefore gives 0.
    if (!monster || !asked.Campaign || !monster->IsFavoredFoe())
        return 0;
    const Hero* const hero = asked.Campaign->HeroHandler().GetHeroByID(SafeRead::Int(asked.Data(), "hero_id"_sym, -1));
    return hero && monster->IsHeroFavoredFoeSource(hero) ? asked.Amount : 0;
}

Quad IfStunned(const AmountQuestion& asked)
{
    const Monster* const monster = asked.AskedMonster();
    return monster && !monster->Stunned() ? asked.Amount : 0;
}

Quad CountSlowsAndStunsOnMonster(const AmountQuestion& asked)
{
    const Monster* const monster = asked.AskedMonster();
    return monster ? monster->SlowStacks() + monster->StunStacks() : 0;
}

Quad TargetMonsterIsID(const AmountQuestion& asked)
{
    const Monster* const monster = asked.AskedMonster();
    // The truth value becomes 1 or 0, and the question's amount plays no part. An entry of "ids"
    // that can't be read as an integer matches no monster.
    return monster && std::ranges::any_of(asked.Data()["ids"_sym].Items(), [id = monster->Def().ID](const Json& other) {
        return other.As<std::int32_t>() == id;
    });
}

Quad CountDebuffs(const AmountQuestion& asked)
{
    Monster* const monster = asked.AskedMonster();
    std::int32_t count = 0;
    if (monster)
        monster->EffectKeys().FindEffectKey(ParentMode::DontIncludeParents, [&count](const EffectKey& key) {
            const Hero* const hero = OstvarsObjects::GetThisAs<Hero>(key.Source());
            // Only keys that come from the hero himself count, not those of his items and upgrades.
            count += hero && &key.Source()->AsObject() == hero;
            // The search is used as a plain walk over the keys: no key is ever reported as found,
            // so the counting isn't cut short at the first match.
            return false;
        });
    return count;
}

Quad HasDebuff(const AmountQuestion& asked)
{
    return CountDebuffs(asked) > 0;
}

// --- All monsters

Quad CountStunnedEnemy(const AmountQuestion& asked)
{
    // Does not go through IsReady, so a stunned monster that is still in transition counts here.
    const std::int32_t count = CountMonsters(asked.GetArea(),
        [](const Monster& monster) { return monster.Active() && monster.IsAlive() && monster.Stunned(); });
    // A cap of 0 means no cap.
    const std::int32_t cap = SafeRead::Int(asked.Data(), "optional_enemy_cap"_sym);
    return cap != 0 ? std::min(count, cap) : count;
}

Quad PerStunnedEnemy(const AmountQuestion& asked)
{
    return asked.Amount * CountStunnedEnemy(asked);
}

Quad MaxMonsterPowerBoost(const AmountQuestion& asked)
{
    // Starting at 0 means that an empty area or a missing controller gives 0, and that the result
    // is never negative.
    double most = 0;
    if (asked.CampaignController())
        for (const Ref<Monster>& monster : asked.CampaignController()->GetArea().ActiveMonsters())
            most = std::max(most, monster->GetPowerBoostMult());
    return most;
}

Quad IfPowerBoostStacks(const AmountQuestion& asked)
{
    OstvarsGameController* const controller = asked.CampaignController();
    return controller
            && std::ranges::any_of(controller->GetArea().ActiveMonsters(),
                [](const Ref<Monster>& monster) { return monster->IsPowerBoosting(); })
        ? asked.Amount
        : 0;
}

Quad CountMarkOfKi(const AmountQuestion& asked)
{
    // Adds up effect keys rather than monsters, so a monster carrying three marks adds 3. Neither
    // life nor transition is checked here.
    std::size_t count = 0;
    if (asked.GetArea())
        for (const Ref<Monster>& monster : asked.GetArea()->ActiveMonsters())
            count += monster->EffectKeys().GetEffectsByKey("mark_of_ki"_sym, ParentMode::DontIncludeParents).Count();
    return count;
}

Quad PerMarkOfKi(const AmountQuestion& asked)
{
    return asked.Amount * CountMarkOfKi(asked);
}

// --- The way to the party: 0 at the right edge of the battlefield, 1 at the formation

namespace
{

// Gives `first` up to and including `from`, `last` beyond `to`, and a straight blend in between.
// From 0.2 to 0.6 with values 0 and 100, a monster at 0.3 has done a quarter of the stretch and
// gets 25.
Quad ValueOnTheWay(float walked, float from, Quad first, float to, Quad last)
{
    if (from >= walked)
        return first;
    if (to < walked)
        return last;
    // Here from < walked <= to holds, so the divisor is above 0. When `from` equals `to`, the two
    // returns above catch all positions, which is what makes a sudden step possible.
    const float part = (walked - from) / (to - from);
    return first * (1 - part) + last * part;
}

}

Quad DistanceFromParty(const AmountQuestion& asked)
{
    if (Monster* const monster = asked.AskedMonster(); monster && asked.Controller())
        return EffectKeyCollection::DistanceFromPartyValue(*monster, *asked.Controller(),
            asked.IsFunction("percent_from_party"_sym) ? PartyDistanceMode::DistanceFromParty
                                                       : PartyDistanceMode::DistanceToParty,
            asked.Amount, asked.Data());
    // With no monster to measure, a question owned by an area gets the full amount and other
    // owners get 0.
    return OstvarsObjects::GetThisAs<Area>(asked.Owner) ? asked.Amount : 0;
}

// The threshold itself already counts: with "if_percent" at 50, a monster at exactly 0.5 gets
// "if_amount". A question without a monster or controller falls back to the normal amount.
Quad IfPercentToPartyElse(const AmountQuestion& asked)
{
    const Monster* const monster = asked.AskedMonster();
    return monster && asked.Controller()
            && monster->PercentDistanceToFormationEdge() >= SafeRead::Float(asked.Data(), "if_percent"_sym) / 100
        ? SafeRead::Quad(asked.Data(), "if_amount"_sym)
        : asked.Amount;
}

}

namespace game
{

// Turns the key's percentages into the fractions ValueOnTheWay expects. "percent_to_party" takes
// precedence over the start and end pair and makes both ends equal, so the value jumps just past
// that point. In DistanceToParty mode the value grows from 0 to the amount as the monster nears
// the formation; otherwise it shrinks from the amount to 0.
Quad EffectKeyCollection::DistanceFromPartyValue(
    Monster& monster, OstvarsGameController&, PartyDistanceMode mode, Quad amount, const Json& keyData)
{
    const bool step = keyData.Has("percent_to_party"_sym);
    if (!step && (!keyData.Has("start_percent"_sym) || !keyData.Has("end_percent"_sym)))
        return 0;
    const float from = SafeRead::Float(keyData, step ? "percent_to_party"_sym : "start_percent"_sym) / 100;
    const float to = step ? from : SafeRead::Float(keyData, "end_percent"_sym) / 100;
    const bool grows = mode == PartyDistanceMode::DistanceToParty;
    return Amounts::ValueOnTheWay(
        monster.PercentDistanceToFormationEdge(), from, grows ? 0 : amount, to, grows ? amount : 0);
}

}
