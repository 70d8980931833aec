// Which slots "filter_targets" let through.
#include "base/text.h"
#include "engine/core/util/utils_collections.h"
#include "engine/core/util/utils_comparison.h"
#include "engine/core/util/utils_time.h"
#include "engine/foundation/mini_eval.h"
#include "engine/foundation/safe_read.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/formation/formation.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/battle/monster_def.h"
#include "game/defs/effects/effect_def.h"
#include "game/defs/effects/effect_key_def.h"
#include "game/defs/heroes/attack_def.h"
#include "game/defs/heroes/hero_def.h"
#include "game/defs/heroes/upgrade_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/defs/progress/season_def.h"
#include "game/effects/collection/effect_filter_params.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/effects/core/common_expressions.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/effect_key.h"
#include "game/effects/keys/effect_key_handler.h"
#include "game/effects/keys/effect_key_params.h"
#include "game/effects/keys/effect_target_params.h"
#include "game/user/account/user_data.h"
#include "game/user/account/user_season_data.h"
#include "game/user/account/user_seasons_handler.h"

namespace game
{

namespace
{

// Decides whether one target filter of an effect key handler lets a formation slot or a monster
// through. For a slot, TargetAllowed gathers the handler, the filter, its JSON data, the slot and
// its hero into a Question, and TestOf turns the filter type into the function that answers it; a
// type without a function lets the slot pass. The tests compare what the data asks for with the
// hero, the formation, the keys already placed or the account's season. A Question mostly holds
// references and is built for one call, so it must not be kept. Monsters take a separate, much
// shorter path.
struct Question {
    const EffectKeyHandler& handler;
    const EffectFilterParams& filter;
    const Json& data;
    FormationSlot& slot;
    Hero* hero; // on the slot, or none

    OstvarsGameController& Controller() const { return *handler.Parent().Controller(); }
    Formation& GetFormation() const { return Controller().GetFormation(); }
    // Gives null both for an empty slot and for an escort, so a test that starts with this check
    // refuses the two together.
    Hero* NoEscort() const { return hero && !hero->IsEscort() ? hero : nullptr; }
    // The filter data names the operator, as a sign or as words. A name outside the table gives
    // false, so a filter with an unknown operator refuses the slot instead of letting it through.
    bool Compares(std::int32_t left, std::int32_t right) const
    {
        static const Dictionary<Symbol, engine::Utils::ComparisonOp> operators{
            {"=="_sym, engine::Utils::ComparisonOp::EQ},
            {"equal"_sym, engine::Utils::ComparisonOp::EQ},
            {"<"_sym, engine::Utils::ComparisonOp::LT},
            {"less_than"_sym, engine::Utils::ComparisonOp::LT},
            {">"_sym, engine::Utils::ComparisonOp::GT},
            {"greater_than"_sym, engine::Utils::ComparisonOp::GT},
            {"<="_sym, engine::Utils::ComparisonOp::LTE},
            {"less_than_or_equal"_sym, engine::Utils::ComparisonOp::LTE},
            {">="_sym, engine::Utils::ComparisonOp::GTE},
            {"greater_than_or_equal"_sym, engine::Utils::ComparisonOp::GTE},
        };
        // "check" wins by being present: if its value is no known operator, "comparison" is not
        // tried.
        const Symbol name = SafeRead::GetSymbol(data, data.Has("check"_sym) ? "check"_sym : "comparison"_sym);
        const auto* const op = operators.Find(name);
        return op && engine::Utils::MakeComparison(left, *op, right);
    }
};

// Without "tags" even an empty slot passes; with it, a hero is required. Escorts are judged like
// other heroes here.
bool ByTags(const Question& ask)
{
    if (!ask.data.Has("tags"_sym))
        return true;
    return ask.hero && ask.hero->ParseTagExpression(EffectTargetParams::TagExpression(ask.data["tags"_sym]));
}

// Works in two ways: without "expr" one stat is compared with a fixed number, and with it a whole
// expression over the hero's stats is evaluated.
bool ByStat(const Question& ask)
{
    const Hero* const hero = ask.NoEscort();
    if (!hero)
        return false;
    if (!ask.data.Has("expr"_sym)) {
        // A negative stat counts as unknown and must be caught before comparing: -1 checked as "<"
        // against 10 would otherwise pass.
        const std::int32_t stat = hero->StatFromString(SafeRead::GetSymbol(ask.data, "stat"_sym));
        const Symbol limit = ask.data.Has("score"_sym) ? "score"_sym : "value"_sym;
        return stat >= 0 && ask.Compares(stat, SafeRead::Int(ask.data, limit));
    }
    // The evaluator asks for names through the callback, which can't stop it, so an unknown stat
    // is remembered here and overrules the result afterwards. The text is lower-cased first, so
    // stat names reach StatFromString in lower case.
    bool known = true;
    const engine::MiniValue value = engine::MiniEval::Eval(
        base::ToLower(SafeRead::GetString(ask.data, "expr"_sym)), [&](engine::MiniContext& context, Symbol name) {
            const std::int32_t stat = hero->StatFromString(name);
            known &= stat >= 0;
            context.Write(name, engine::MiniValue(static_cast<double>(stat)));
        });
    // A result that has no boolean form refuses the slot.
    return known && value.ConvertToBool().value_or(false);
}

// A filter without an expression refuses the slot. The hero is handed on even when it is null, so
// unlike in ByStat an empty slot is left to the expression to judge.
bool ByHeroExpression(const Question& ask)
{
    return ask.filter.Expr
        && CommonExpressions::HeroExpression(&ask.Controller(), *ask.filter.Expr, ask.hero, ask.data) != 0;
}

// Whether the slot has fewer keys of this name than "limit" allows.
template <class F>
bool IsBelowLimit(const Question& ask, const F& counts)
{
    // Only the first owner found is searched. If there is none, there is nowhere to count and the
    // slot is refused.
    const std::vector<IEffectOwner*> owners = ask.Controller().ActiveCampaign().DetermineCollectionOwners(
        ask.handler.Def(), ask.handler.EffectData(), ask.hero);
    if (owners.empty() || !owners.front())
        return false;
    // A limit of zero or less counts as 1. With a limit of 2 the first matching key lowers this to
    // 1 and the second to 0, which refuses the slot, so it passes with at most one matching key.
    std::int32_t left = std::max(1, SafeRead::Int(ask.data, "limit"_sym));
    for (const EffectKey* const key : owners.front()->EffectKeys().GetEffectsByKey(
             ask.handler.GetEffectKeyParams().OriginalEffectKey, ParentMode::IncludeParents))
        if (counts(*key) && --left == 0)
            return false;
    return true;
}

bool IsSameDefinition(const Question& ask, const EffectKey& key)
{
    return key.ParentEffect().Def().ID == ask.handler.Parent().Def().ID;
}

// Keys count by the ID of their effect's definition, so separate effects built from the same
// definition use up one limit together.
bool LimitPerEffect(const Question& ask)
{
    return IsBelowLimit(ask, [&](const EffectKey& key) { return IsSameDefinition(ask, key); });
}

// Counts keys that come from the same attack made by the same hero. With sameDefinition the effect
// definition must match as well; otherwise the upgrades behind the two sources are compared.
bool LimitPerHeroAttack(const Question& ask, bool sameDefinition)
{
    IEffectSource* const source = ask.handler.Parent().Source();
    // One source object is asked for several roles. If it isn't an attack source with an attack
    // definition, no key can match and the limit is never reached.
    const AttackSource* const attack = OstvarsObjects::GetThisAs<AttackSource>(source);
    const AttackDef* const attackDef = OstvarsObjects::GetThisAs<AttackDef>(source);
    const Hero* const attacker = OstvarsObjects::GetThisAs<Hero>(source);
    const UpgradeDef* const upgrade = OstvarsObjects::GetThisAs<UpgradeDef>(source);
    return IsBelowLimit(ask, [&](const EffectKey& key) {
        const AttackDef* const otherAttack = OstvarsObjects::GetThisAs<AttackDef>(key.Source());
        const Hero* const other = OstvarsObjects::GetThisAs<Hero>(key.Source());
        // The check that the other hero exists matters: two sources without a hero would otherwise
        // compare equal as null.
        if (!attack || !attackDef || !otherAttack || otherAttack->ID != attackDef->ID || !other || other != attacker)
            return false;
        if (sameDefinition)
            return IsSameDefinition(ask, key);
        const UpgradeDef* const otherUpgrade = OstvarsObjects::GetThisAs<UpgradeDef>(key.Source());
        // Upgrades separate two keys only when both sources have one: 5 and 7 are counted apart,
        // while 5 and none count together.
        return !upgrade || !otherUpgrade || upgrade->ID == otherUpgrade->ID;
    });
}

// Membership is compared with the wanted answer, so "is_season_valdrun" set to false turns the
// filter round. Without season data nobody is a member, and only the turned form passes. Empty
// slots and escorts fail both forms.
bool IsSeasonValdrun(const Question& ask)
{
    if (!ask.NoEscort())
        return false;
    const UserSeasonData* const season = UserData::Instance().SeasonsHandler().GetUserDataForActiveSeason();
    const bool is = season && engine::Utils::Contains(season->GetSeasonDef().KeyValdrunIDs, ask.hero->Def().ID);
    return is == SafeRead::Bool(ask.data, "is_season_valdrun"_sym, true);
}

// Needs a hero on the slot, which AffectedByUpgrade checks before calling. An upgrade ID without a
// definition counts as not affecting.
bool IsAffectedBy(const Question& ask, std::int32_t upgradeID, Symbol onlyKey)
{
    const UpgradeDef* const upgrade = OstvarsGameDataSet::Instance().GetUpgradeDefByID(upgradeID);
    if (!upgrade)
        return false;
    // The upgrade's own hero counts as affected without holding any of its keys, if the data asks
    // for that.
    if (upgrade->HeroID == ask.hero->Def().ID && SafeRead::Bool(ask.data, "include_upgrade_owner"_sym))
        return true;
    const EffectKeyCollection& keys = ask.hero->EffectKeys();
    // With a key name given, that name on the hero decides, and the upgrade's definitions only
    // have to be non-empty.
    if (!onlyKey.IsEmpty())
        return !upgrade->EffectDefs.empty() && keys.HasEffect(onlyKey, ParentMode::IncludeParents);
    return std::ranges::any_of(upgrade->EffectDefs, [&](const Ref<EffectDef>& def) {
        return def && keys.GetEffectKeysFromEffectDef(*def, ParentMode::IncludeParents).Any();
    });
}

bool AffectedByUpgrade(const Question& ask, bool affected)
{
    // An excepted hero fails the filter and its negated form alike, as an empty slot does.
    if (!ask.hero || SafeRead::Lists(ask.data, "except_heroes"_sym, ask.hero->Def().ID))
        return false;
    const std::vector<std::int32_t> upgrades = SafeRead::ListInt(ask.data, "upgrade_ids"_sym, "upgrade_id"_sym);
    const Symbol onlyKey = SafeRead::GetSymbol(ask.data, "only_effect_key"_sym);
    const auto count = std::ranges::count_if(upgrades, [&](std::int32_t id) { return IsAffectedBy(ask, id, onlyKey); });
    const bool all = count == std::ssize(upgrades);
    const bool some = count > 0 && !all;
    if (!SafeRead::Bool(ask.data, "all"_sym, true))
        return some || (!affected && count == 0);
    // With three upgrades, the affected form needs a count of 3 and the negated one a count of 0,
    // so 1 or 2 fails both. An empty list gives 0 of 0 and passes both.
    return affected ? all : count == 0;
}

// Passes heroes of the gender that is rarer in the formation, and any hero without a gender
// whatever the counts are.
bool NonDominantGender(const Question& ask)
{
    if (!ask.hero)
        return false;
    if (!ask.hero->Def().HasGender())
        return true;
    std::int32_t female = 0, male = 0;
    for (const Hero* const hero : ask.GetFormation().GetNonEscortHeroes()) {
        // A hero carrying both tags is counted once, as female.
        if (hero->Def().HasTag("female"_sym))
            ++female;
        else if (hero->Def().HasTag("male"_sym))
            ++male;
    }
    // With 3 male and 2 female heroes, those tagged female pass. A tie has no rarer side and
    // refuses both.
    return female != male && ask.hero->Def().HasTag(male > female ? "female"_sym : "male"_sym);
}

bool DominantAlignment(const Question& ask, bool dominant)
{
    if (!ask.hero)
        return false;
    const std::vector<Symbol> tags = SafeRead::ListSymbol(ask.data, "valid_alignment_tags"_sym);
    const std::vector<Hero*> heroes = ask.GetFormation().GetHeroes();
    const auto count = [&](Symbol tag) {
        return std::ranges::count_if(heroes, [tag](const Hero* hero) { return hero->HasTag(tag); });
    };
    // Starting at 1 keeps a tag that nobody has from being dominant: with all counts at 0, none
    // equals 1. Tied tags are all dominant, so counts of 3, 3 and 1 give two.
    std::ptrdiff_t most = 1;
    for (const Symbol tag : tags)
        most = std::max(most, count(tag));
    const bool has = std::ranges::any_of(tags, [&](Symbol tag) { return ask.hero->HasTag(tag) && count(tag) == most; });
    return has == dominant;
}

bool DominantAffiliation(const Question& ask)
{
    if (!ask.NoEscort())
        return false;
    const Dictionary<AffiliationDef*, std::int32_t> counts = ask.GetFormation().GetAffiliationCounts();
    // Without any counts there is nothing to dominate, and the hero passes whatever "invert" says.
    if (counts.IsEmpty())
        return true;
    std::int32_t most = 0;
    for (const auto& [affiliation, count] : counts)
        most = std::max(most, count);
    const bool has = std::ranges::any_of(
        ask.hero->Affiliations(), [&](AffiliationDef* affiliation) { return counts.Get(affiliation) == most; });
    // Acts as an exclusive or: "invert" passes exactly the heroes that have none of the most
    // frequent affiliations.
    return has != SafeRead::Bool(ask.data, "invert"_sym);
}

bool BySeat(const Question& ask)
{
    return !ask.data.Has("seats"_sym) || (ask.hero && SafeRead::Lists(ask.data, "seats"_sym, ask.hero->Def().SeatID));
}

// The same day of another month, or the last one if that month is shorter.
base::Date AddMonths(base::Date date, std::int32_t months)
{
    // Counts months from zero for the division. As that rounds toward zero, negative totals are
    // shifted by 11 to round down: January minus one month gives -1, so years is -1 and the month
    // becomes 12. December plus two gives 13, so one year and month 2.
    months += date.month - 1;
    const std::int32_t years = (months >= 0 ? months : months - 11) / 12;
    date.year += years;
    date.month = months - years * 12 + 1;
    // Days up to 28 exist in every month, so the loop ends there at the latest; 31 January plus
    // one month becomes the last day of February.
    while (date.day > 28 && !date.IsValid())
        --date.day;
    return date;
}

bool ByReleaseDate(const Question& ask)
{
    if (!ask.NoEscort())
        return false;
    const std::string text = SafeRead::GetString(ask.data, "date"_sym);
    base::Date date = text == "now" ? engine::Utils::GetDateTimeFromEpochTime(engine::Utils::NowTimeUnix())
                                    : engine::Utils::DefinitionDateToDateTime(text);
    // The order shows in the result, since each step may shorten the day: 29 February 2024 plus a
    // year and a month goes through 28 February to 28 March 2025, not 29 March. Days come last and
    // are widened to 64 bits, because their seconds would overflow 32 bits beyond 24,855 days.
    if (const Json& offsets = ask.data["offsets"_sym]; offsets.AsDictionary()) {
        date = AddMonths(date, SafeRead::Int(offsets, "years"_sym) * 12);
        date = AddMonths(date, SafeRead::Int(offsets, "months"_sym));
        date = date + std::int64_t(SafeRead::Int(offsets, "days"_sym)) * engine::Utils::OneDayInSeconds;
    }
    // The hero's date is on the left, so "<" passes heroes available before the computed date. The
    // operator comes only from "comparison" here; "check" is not read.
    return engine::Utils::MakeComparison(
        ask.hero->Def().DateAvailable.ToSeconds(), SafeRead::GetString(ask.data, "comparison"_sym), date.ToSeconds());
}

// Counts adjacent slots that hold a hero other than an escort, and compares that number with
// "value".
bool ByNeighbours(const Question& ask)
{
    return ask.NoEscort()
        && ask.Compares(static_cast<std::int32_t>(std::ranges::count_if(ask.hero->AdjSlots(),
                            [](const FormationSlot* slot) { return slot->GetHero() && !slot->GetHero()->IsEscort(); })),
            SafeRead::Int(ask.data, "value"_sym));
}

// Escorts next to the hero do count here, unlike in ByNeighbours. With "has_tag" false, the heroes
// without such a neighbour pass.
bool HasNeighbourWithTag(const Question& ask)
{
    if (!ask.NoEscort())
        return false;
    const std::string tag = SafeRead::GetString(ask.data, "tag"_sym);
    const bool has = std::ranges::any_of(ask.hero->AdjSlots(),
        [&](const FormationSlot* slot) { return slot->GetHero() && slot->GetHero()->ParseTagExpression(tag); });
    return has == SafeRead::Bool(ask.data, "has_tag"_sym, true);
}

// Resolves another target name with this slot as input and passes if any hero found there fits the
// tags. The slot's own hero isn't required, so an empty slot can pass.
bool TargetHasTag(const Question& ask)
{
    const std::string tag = SafeRead::GetString(ask.data, "tag"_sym);
    return std::ranges::any_of(ask.GetFormation().ProcessTargetsFromKey(&ask.handler.Parent(),
                                   SafeRead::GetSymbol(ask.data, "target"_sym), &ask.slot, {}, true, true),
        [&](const FormationSlot* slot) {
            const Hero* const hero = slot->GetHero();
            return hero && !hero->IsEscort() && hero->ParseTagExpression(tag);
        });
}

// An empty slot is never listed, so it passes "exclude_heroes" but fails "hero_ids" when that list
// is given.
bool IsListed(const Question& ask)
{
    return ask.hero && SafeRead::Lists(ask.data, "hero_ids"_sym, ask.hero->Def().ID);
}

bool ByAttackType(const Question& ask)
{
    std::vector<Symbol> types = SafeRead::ListSymbol(ask.data, "attacks"_sym);
    // The single "attack" joins the list, so one match among both is enough. Empty names are
    // skipped below, and with no usable name nobody passes.
    types.push_back(SafeRead::GetSymbol(ask.data, "attack"_sym));
    return ask.hero && std::ranges::any_of(types, [&](Symbol type) {
        return !type.IsEmpty() && ask.hero->BaseAttackDamageTypes().Contains(type);
    });
}

using Test = bool (*)(const Question&);

// Lambdas in the table fix the extra flag of tests that serve two filter types; they must stay
// without captures to convert to a plain function pointer.
Test TestOf(Symbol type)
{
    static const Dictionary<Symbol, Test> tests{
        {"tags"_sym, ByTags},
        {"by_tags"_sym, ByTags},
        {"stat"_sym, ByStat},
        {"stat_score"_sym, ByStat},
        {"hero_expr"_sym, ByHeroExpression},
        {"limit_per_effect"_sym, LimitPerEffect},
        {"is_season_valdrun"_sym, IsSeasonValdrun},
        {"affected_by_upgrade"_sym, [](const Question& ask) { return AffectedByUpgrade(ask, true); }},
        {"not_affected_by_upgrade"_sym, [](const Question& ask) { return AffectedByUpgrade(ask, false); }},
        {"non_dominant_gender"_sym, NonDominantGender},
        {"dominant_alignment"_sym, [](const Question& ask) { return DominantAlignment(ask, true); }},
        {"not_dominant_alignment"_sym, [](const Question& ask) { return DominantAlignment(ask, false); }},
        {"limit_per_hero_attack"_sym, [](const Question& ask) { return LimitPerHeroAttack(ask, false); }},
        {"limit_effect_def_per_hero_attack"_sym, [](const Question& ask) { return LimitPerHeroAttack(ask, true); }},
        {"by_seat"_sym, BySeat},
        {"by_release_date"_sym, ByReleaseDate},
        {"dominant_affiliation"_sym, DominantAffiliation},
        {"by_neighbours"_sym, ByNeighbours},
        {"has_neighbour_with_tag"_sym, HasNeighbourWithTag},
        {"has_effect_key"_sym,
            [](const Question& ask) {
                // Asks the slot's own keys rather than the hero's, so no hero is needed.
                return ask.slot.EffectKeys().HasEffect(
                    SafeRead::GetSymbol(ask.data, "effect_key"_sym), ParentMode::IncludeParents);
            }},
        {"exclude_heroes"_sym, [](const Question& ask) { return !IsListed(ask); }},
        {"hero_ids"_sym, [](const Question& ask) { return !ask.data.Has("hero_ids"_sym) || IsListed(ask); }},
        {"no_temp_hp"_sym, [](const Question& ask) { return ask.NoEscort() && ask.hero->TemporaryHP() <= 0; }},
        {"target_has_tag"_sym, TargetHasTag},
        {"attack_type"_sym, ByAttackType},
    };
    return tests.Get(type);
}

}

bool EffectKeyHandler::TargetAllowed(const EffectFilterParams& filter, FormationSlot& slot) const
{
    const Test test = TestOf(filter.FilterType);
    return !test || test({*this, filter, filter.Data, slot, slot.GetHero()});
}

// Only "by_tags" narrows monsters. Other types pass every monster, dead ones included, while a tag
// check also requires it to be alive.
bool EffectKeyHandler::TargetAllowed(const EffectFilterParams& filter, Monster& monster) const
{
    if (filter.FilterType != "by_tags"_sym || !filter.Data.Has("tags"_sym))
        return true;
    return monster.IsAlive()
        && monster.Def().ParseTagExpression(EffectTargetParams::TagExpression(filter.Data["tags"_sym]));
}

}
