/*
 * Evaluates small formulas about a hero and supplies the values of the names in them. A name is
 * looked up among the hero's words, then the older spellings, then the words of party and account,
 * and last in the caller's data. Some words are values and others are functions with arguments;
 * two of these write save stats, so an evaluation can change state. The soft cap helpers at the
 * end follow the chains of required upgrades and also serve two of the hero's words.
 */
#include "game/effects/core/common_expressions.h"

#include "base/text.h"
#include "engine/foundation/mini_eval.h"
#include "engine/foundation/safe_read.h"
#include "game/app/game_settings.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/formation/formation.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/heroes/attack_def.h"
#include "game/defs/heroes/hero_def.h"
#include "game/defs/heroes/upgrade_def.h"
#include "game/defs/items/loot_def.h"
#include "game/defs/items/rarity.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/effects/keys/effect_key_handler.h"
#include "game/effects/keys/effect_stacks.h"
#include "game/user/account/user_data.h"
#include "game/user/party/user_instance_hero_handler.h"
#include "game/user/party/user_instance_stat_handler.h"
#include "game/user/stats/user_stat_handler.h"

#include <ranges>

namespace game::CommonExpressions
{

using engine::MiniContext;
using engine::MiniParamList;
using engine::MiniValue;

namespace
{

// Reported when the hero has no such attack. Being large, it makes a test such as
// "base_attack_cooldown < 5" false, where 0 would make it true.
constexpr float noAttackCooldown = 999;

// Maps names to functions that answer for one subject. The entries are plain function pointers, so
// their lambdas can't capture and get the subject as an argument; this lets one static table serve
// different subjects.
template <class T>
struct Vocabulary {
    Dictionary<Symbol, MiniValue (*)(T&)> Values;
    Dictionary<Symbol, MiniValue (*)(T&, const MiniParamList&)> Functions;

    // Returns false for an unknown name without writing to the context, so that the caller can try
    // its next source of names. A name in both tables would count as a value.
    bool Write(T& about, MiniContext& context, Symbol id) const
    {
        if (const auto value = Values.Get(id))
            context.Write(id, value(about));
        else if (const auto function = Functions.Get(id))
            context.Write(id, Bind(&about, [&about, function](const MiniParamList& arguments) {
                // The closure refers to the subject and doesn't copy it, so the subject must
                // outlive the use of this function.
                return function(about, arguments);
            }));
        else
            return false;
        return true;
    }
};

// --- About a hero

std::int32_t StatOf(const Hero& hero, std::string_view name)
{
    // The name is lowered first, so "STR" and "str" read the same stat. A negative answer becomes
    // 0.
    return std::max(0, hero.StatFromString(Symbol(base::ToLower(name))));
}

std::int32_t LevelsPastSoftCap(const Hero& hero)
{
    // Level 120 with a soft cap of 100 gives 20, level 80 gives 0. A hero without a reachable
    // upgrade has a cap of 0, so his whole level counts.
    return std::max(0, hero.Level() - GetHeroSoftCapLevel(hero.Def().ID));
}

template <class Items, class Test>
std::int32_t CountWhere(const Items& items, const Test& test)
{
    return static_cast<std::int32_t>(std::ranges::count_if(items, test));
}

// Counts the most common items in the hero's formation.
template <class Items, class Test>
std::int32_t CountMostCommon(const Hero& hero, const Items& items, const Test& isMostCommon)
{
    // The formation comes from the controller; without one there is nothing to compare with and
    // the count is 0.
    const OstvarsGameController* const controller = hero.Controller();
    return controller
        ? CountWhere(items, [&](const auto& item) { return isMostCommon(controller->GetFormation(), item); })
        : 0;
}

// Finds a rarity by the name's place in the list, ignoring case: "Epic" is at index 4. The list
// must therefore keep the numeric order of the Rarity enum. An unknown name gives no rarity, which
// the caller turns into false.
std::optional<Rarity> RarityFromName(std::string_view name)
{
    static constexpr std::string_view names[]{"trash", "common", "uncommon", "rare", "epic", "legendary"};
    for (std::size_t i = 0; i < std::size(names); ++i)
        if (base::EqualsIgnoringCase(name, names[i]))
            return static_cast<Rarity>(i);
    return {};
}

const Vocabulary<Hero>& AboutHero()
{
    static const Vocabulary<Hero> words{
        {
            {"level"_sym, [](Hero& hero) -> MiniValue { return hero.Level(); }},
            {"hero_level"_sym, [](Hero& hero) -> MiniValue { return hero.Level(); }},
            {"hero_id"_sym, [](Hero& hero) -> MiniValue { return hero.Def().ID; }},
            {"hero_seat_id"_sym, [](Hero& hero) -> MiniValue { return hero.Def().SeatID; }},
            {"hero_slot_id"_sym, [](Hero& hero) -> MiniValue { return hero.SlotID(); }},
            {"hero_column"_sym, [](Hero& hero) -> MiniValue { return hero.SlotColumn(); }},
            {"hero_softcap"_sym, [](Hero& hero) -> MiniValue { return GetHeroSoftCapLevel(hero.Def().ID); }},
            {"levels_past_softcap"_sym, [](Hero& hero) -> MiniValue { return LevelsPastSoftCap(hero); }},
            {"age"_sym, [](Hero& hero) -> MiniValue { return StatOf(hero, "age"); }},
            {"min_age"_sym,
                [](Hero& hero) -> MiniValue {
                    return std::max(0, hero.Def().GetStatFromString("age"_sym, StatQueryType::Min));
                }},
            {"max_age"_sym,
                [](Hero& hero) -> MiniValue {
                    return std::max(0, hero.Def().GetStatFromString("age"_sym, StatQueryType::Max));
                }},
            {"base_attack_cooldown"_sym,
                [](Hero& hero) -> MiniValue {
                    return hero.BaseAttack() ? hero.BaseAttack()->CooldownTime() : noAttackCooldown;
                }},
            {"base_ult_attack_cooldown"_sym,
                [](Hero& hero) -> MiniValue {
                    // The ultimate is read from the definition with its base time, while the base
                    // attack above is asked of the hero and answers with CooldownTime().
                    const AttackDef* const ultimate = hero.Def().UltimateAttack();
                    return ultimate ? ultimate->BaseCooldownTime : noAttackCooldown;
                }},
            {"num_applied_pigments"_sym,
                [](Hero& hero) -> MiniValue {
                    std::int32_t count = 0;
                    for (const LootDef* const item : hero.Loot())
                        count += item ? item->AppliedPigmentCount() : 0;
                    return count;
                }},
            {"get_num_most_common_races"_sym,
                [](Hero& hero) -> MiniValue {
                    return CountMostCommon(hero, hero.GetAllRaces(),
                        [](const Formation& formation, Symbol race) { return formation.IsMostCommonRace(race); });
                }},
            {"get_num_most_common_classes"_sym,
                [](Hero& hero) -> MiniValue {
                    std::int32_t count = 0;
                    // The test gives a bool that adds 1 or 0, so two class tags of which one is
                    // most common give 1. Without a controller the count stays 0.
                    if (const OstvarsGameController* const controller = hero.Controller())
                        for (const Symbol tag : hero.Def().ClassTags)
                            count += controller->GetFormation().IsMostCommonClass(tag);
                    return count;
                }},
            {"get_num_most_common_affiliations"_sym,
                [](Hero& hero) -> MiniValue {
                    return CountMostCommon(
                        hero, hero.Affiliations(), [](const Formation& formation, AffiliationDef* affiliation) {
                            return formation.IsMostCommonAffiliation(*affiliation);
                        });
                }},
            {"is_any_upgrade_positional"_sym, [](Hero& hero) -> MiniValue { return hero.IsAnyUpgradePositional(); }},
            {"is_escort"_sym, [](Hero& hero) -> MiniValue { return hero.IsEscort(); }},
            {"is_full_epic"_sym,
                [](Hero& hero) -> MiniValue { return hero.IsFullyEquippedWithMinimumRarity(Rarity::Epic); }},
            {"has_levelup_familiar"_sym, [](Hero& hero) -> MiniValue { return hero.HasFamiliar("seat"_sym); }},
        },
        {
            {"GetStat"_sym,
                [](Hero& hero, const MiniParamList& arguments) -> MiniValue {
                    return StatOf(hero, arguments.GetStringAtOrDefault(0, {}).Text());
                }},
            {"HasTag"_sym,
                [](Hero& hero, const MiniParamList& arguments) -> MiniValue {
                    return hero.HasTag(arguments.GetStringAtOrDefault(0, {}));
                }},
            {"ParseTagExpression"_sym,
                [](Hero& hero, const MiniParamList& arguments) -> MiniValue {
                    return hero.ParseTagExpression(
                        arguments.GetStringAtOrDefault(0, {}).Text(), arguments.GetBoolAtOrDefault(1, false));
                }},
            {"HasAttackDamageType"_sym,
                [](Hero& hero, const MiniParamList& arguments) -> MiniValue {
                    return hero.HasAttackDamageType(
                        arguments.GetStringAtOrDefault(0, {}), arguments.GetStringAtOrDefault(1, {}));
                }},
            {"HasFamiliar"_sym,
                [](Hero& hero, const MiniParamList& arguments) -> MiniValue {
                    // Without an argument this asks about "seat", the same as
                    // has_levelup_familiar.
                    return hero.HasFamiliar(arguments.GetStringAtOrDefault(0, "seat"_sym));
                }},
            {"IsFullyEquippedWithMinimumRarity"_sym,
                [](Hero& hero, const MiniParamList& arguments) -> MiniValue {
                    const auto rarity = RarityFromName(arguments.GetStringAtOrDefault(0, {}).Text());
                    return rarity && hero.IsFullyEquippedWithMinimumRarity(*rarity);
                }},
        },
    };
    return words;
}

// Names that older definitions use: "str" for GetStat(`str`), "has_tag_human" for HasTag(`human`).
bool WriteOldName(Hero& hero, MiniContext& context, Symbol id)
{
    const std::string_view name = id.Text();
    // The text after the last underscore: "has_tag_human" gives "human". A name without an
    // underscore stays whole, because npos + 1 wraps to 0.
    const Symbol last(name.substr(name.rfind('_') + 1));
    if (hero.Def().IsAbilityScoreStat(Symbol(base::ToLower(name))))
        context.Write(id, MiniValue(StatOf(hero, name)));
    else if (name.starts_with("has_tag_"))
        context.Write(id, MiniValue(hero.HasTag(last)));
    else if (name.starts_with("has_base_attack_dmg_type_"))
        context.Write(id, MiniValue(hero.HasAttackDamageType(last, {})));
    else
        return false;
    return true;
}

// --- About party and account

Quad GetSaveStat(OstvarsGameController& controller, Symbol name, bool isInstanced)
{
    // The flag chooses between the store of the game instance and that of the account. SetSaveStat
    // chooses in the same way, so reader and writer must pass the same flag to meet the same stat.
    return isInstanced ? controller.GameInstance().StatHandler().GetStatValue(name)
                       : controller.GetUserData().StatHandler().GetStatValue(name);
}

bool SetSaveStat(OstvarsGameController& controller, Symbol name, bool isInstanced, Quad value)
{
    QuellaneGameInstance& party = controller.GameInstance();
    return isInstanced ? party.StatHandler().SetStatValue(name, value)
                       : controller.GetUserData().StatHandler().SetStatValue(name, value, &party);
}

// Prefers the stacks object of the upgrade's effect and falls back to the count of its key
// handler; with neither the result is 0. The index stays optional on its way down, so leaving out
// the argument can be told apart from passing 0.
std::int64_t GetUpgradeStacks(
    OstvarsGameController& controller, std::int32_t upgradeId, std::optional<std::int32_t> effectIndex)
{
    const UserInstanceHeroHandler& heroes = controller.GameInstance().HeroHandler();
    if (const EffectStacks* const stacks = heroes.GetActiveUpgradeEffectStacks(upgradeId, effectIndex))
        return stacks->StackCount();
    const EffectKeyHandler* const handler = heroes.GetActiveUpgradeEffectHandler(upgradeId, effectIndex);
    return handler ? static_cast<std::int64_t>(handler->GetStackCount()) : 0;
}

// Takes a sample amount from the key's handler and narrows it from Quad to double. Without an
// active handler it is 0.
double GetUpgradeAmount(
    OstvarsGameController& controller, std::int32_t upgradeId, std::optional<std::int32_t> effectIndex)
{
    const EffectKeyHandler* const handler
        = controller.GameInstance().HeroHandler().GetActiveUpgradeEffectHandler(upgradeId, effectIndex);
    return handler ? static_cast<double>(handler->GetSampleEffectAmount()) : 0;
}

const Vocabulary<OstvarsGameController>& AboutParty()
{
    using Party = OstvarsGameController;
    static const Vocabulary<Party> words{
        {
            {"is_qa"_sym, [](Party&) -> MiniValue { return GameSettings::Instance().ADMIN(); }},
            {"num_initially_unavailable_owned_heroes"_sym,
                [](Party& party) -> MiniValue { return party.GameInstance().NumInitiallyUnavailableOwnedHeroes(); }},
            {"highest_available_area"_sym,
                [](Party& party) -> MiniValue { return party.ActiveCampaign().HighestAvailableAreaLevel(); }},
            {"num_columns"_sym, [](Party& party) -> MiniValue { return party.GetFormation().ColumnCount(); }},
            {"num_formation_slots"_sym, [](Party& party) -> MiniValue { return party.GetFormation().Slots().size(); }},
            {"num_heroes_in_formation"_sym,
                [](Party& party) -> MiniValue { return party.GetFormation().GetNonEscortHeroes().size(); }},
            {"is_formation_full"_sym, [](Party& party) -> MiniValue { return party.GetFormation().IsFull(); }},
        },
        {
            {"IsHeroInitiallyUnavailable"_sym,
                [](Party& party, const MiniParamList& arguments) -> MiniValue {
                    return party.GameInstance().WasHeroInitiallyUnavailable(arguments.GetIntAtOrDefault(0, 0));
                }},
            {"GetSaveStat"_sym,
                [](Party& party, const MiniParamList& arguments) -> MiniValue {
                    // Cuts the fraction toward zero: a stored 7.9 reads as 7, and -7.9 as -7.
                    return std::trunc(static_cast<double>(GetSaveStat(
                        party, arguments.GetStringAtOrDefault(0, {}), arguments.GetBoolAtOrDefault(1, false))));
                }},
            {"SetSaveStat"_sym,
                [](Party& party, const MiniParamList& arguments) -> MiniValue {
                    // Evaluating the formula does the write. A missing second argument means the
                    // account's stat, a missing third one writes 0.
                    return SetSaveStat(party, arguments.GetStringAtOrDefault(0, {}),
                        arguments.GetBoolAtOrDefault(1, false), arguments.GetDoubleAtOrDefault(2, 0));
                }},
            {"AppendToSaveStat"_sym,
                [](Party& party, const MiniParamList& arguments) -> MiniValue {
                    const Symbol name = arguments.GetStringAtOrDefault(0, {});
                    const bool isInstanced = arguments.GetBoolAtOrDefault(1, false);
                    // Adds to the stored value before any truncation: 2.5 plus 1 is passed on as
                    // 3.5. Evaluating the same formula twice adds twice.
                    return SetSaveStat(party, name, isInstanced,
                        GetSaveStat(party, name, isInstanced) + arguments.GetDoubleAtOrDefault(2, 0));
                }},
            {"GetUpgradeStacks"_sym,
                [](Party& party, const MiniParamList& arguments) -> MiniValue {
                    return GetUpgradeStacks(party, arguments.GetIntAtOrDefault(0, 0), arguments.GetIntAt(1));
                }},
            {"GetUpgradeAmount"_sym,
                [](Party& party, const MiniParamList& arguments) -> MiniValue {
                    return GetUpgradeAmount(party, arguments.GetIntAtOrDefault(0, 0), arguments.GetIntAt(1));
                }},
        },
    };
    return words;
}

}

// Without a controller no name is known here, and the caller goes on with its other sources.
bool GenericExpressions(OstvarsGameController* controller, MiniContext& context, Symbol id)
{
    return controller && AboutParty().Write(*controller, context, id);
}

double HeroExpression(OstvarsGameController* controller, std::string_view text, Hero* hero, const Json& data)
{
    // Empty text is answered before it reaches the compiler. Other text is compiled on each call
    // here; the overload below takes an expression that is already compiled.
    return text.empty() ? 0 : HeroExpression(controller, *engine::MiniEval::Compile(text), hero, data);
}

double HeroExpression(OstvarsGameController* controller, engine::MiniExpr& expression, Hero* hero, const Json& data)
{
    if (!hero || hero->IsEscort())
        return 0;
    const MiniValue result = expression.InvokeWithPooledContext([&](MiniContext& context, Symbol id) {
        // The chain stops at the first source that knows the name. A "level" in the data is thus
        // hidden by the hero's own level: data can add names but not replace known ones.
        if (!AboutHero().Write(*hero, context, id) && !WriteOldName(*hero, context, id)
            && !GenericExpressions(controller, context, id))
            MiniUtils::TryInitFieldFromDict(context, id, data);
    });
    return static_cast<double>(result);
}

std::int32_t GetHeroSoftCapLevel(std::int32_t heroId)
{
    const auto& upgrades = OstvarsGameDataSet::Instance().GetUpgradesByHeroId(heroId);
    // Searches from the end, so the answer depends on the order of the list and not on a
    // comparison of levels. With levels 10, 50 and 90, where the last needs an upgrade that
    // doesn't exist, the cap is 50.
    for (UpgradeDef* const upgrade : upgrades | std::views::reverse)
        if (IsUpgradeReachable(*upgrade))
            return upgrade->RequiredLevel;
    return 0;
}

bool IsUpgradeReachable(UpgradeDef& upgrade)
{
    Set<std::int32_t> passed;
    const UpgradeDef* at = &upgrade;
    while (at && at->RequiredUpgradeID > 0) {
        // Meeting an ID a second time means a circle. If 5 requires 6 and 6 requires 5, the loop
        // would otherwise not end.
        if (!passed.Add(at->ID))
            return false; // the upgrades require one another
        at = OstvarsGameDataSet::Instance().GetUpgradeDefByID(at->RequiredUpgradeID);
    }
    // Null means that a required upgrade wasn't found; a pointer means that the chain ended at an
    // upgrade without a requirement. An upgrade that requires nothing skips the loop and is
    // reachable.
    return at;
}

}
