/*
 * Judges a formation by its heroes: who is in it and which tags, columns, upgrades, favored foes
 * and scores they have. PassesFilter at the end gives the text to PassesWords, which looks up the
 * word of each term in formationWords and calls that entry with the parameters behind it. Several
 * entries boil the formation down to a count and leave the verdict to Compares, while others pass
 * the rest of their text on to the hero filters. An id or number that cannot be read fails the
 * term, and the checks built on Fail also leave a line in the log.
 */
#include "base/log.h"
#include "base/text.h"
#include "engine/core/util/utils_comparison.h"
#include "engine/foundation/safe_read.h"
#include "game/battle/area.h"
#include "game/battle/formation/formation.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/affiliation_def.h"
#include "game/defs/heroes/hero_def.h"
#include "game/defs/heroes/upgrade_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/effects/keys/effect_key.h"
#include "game/user/stats/filters/challenge_filters.h"
#include "game/user/stats/filters/filter_words.h"

namespace game
{

namespace
{

using Text = std::string_view;

// Escorts are left out before the predicate runs, so the words built on this and on HasHero do not
// see them.
std::int32_t CountHeroes(const Formation& formation, const auto& passes)
{
    return static_cast<std::int32_t>(std::ranges::count_if(formation.GetNonEscortHeroes(), passes));
}

// Counts to the end instead of stopping at the first match, so the predicate runs for each hero.
// With no heroes the count is 0 and the answer is false.
bool HasHero(const Formation& formation, const auto& passes)
{
    return CountHeroes(formation, passes) > 0;
}

bool HasHeroID(const Formation& formation, std::int32_t id)
{
    return HasHero(formation, [id](const Hero* hero) { return hero->Def().ID == id; });
}

bool MatchesTags(const Hero* hero, Text expression)
{
    return hero->ParseTagExpression(expression, false, false);
}

// False, with a line in the log.
bool Fail(Text message)
{
    base::Log::Error(message);
    return false;
}

// Run ahead of Compares so that a wrong operator leaves a line in the log.
bool IsOperator(Text text)
{
    return engine::Utils::GetComparisonOp(text).has_value() || Fail("Error: Expected a ComparisonOp value.");
}

// Stricter than Compares, which reads the same parameter with ParseReal. Here it must be an
// integer that fits 32 bits.
bool IsInteger(const FilterParameters& given, std::size_t index)
{
    return given.Int(index).has_value() || Fail("Error: Expected an integer value.");
}

// Columns are numbered from 0, so with four columns 3 passes, while 4 is logged and fails. Callers
// check this before CountInColumn, so that GetSlotsForColumn is asked only for a column that
// exists.
bool IsColumn(const Formation& formation, std::int32_t column)
{
    return (column >= 0 && column < formation.ColumnCount())
        || Fail("Error: colIndex is outside the bounds of the formation columns.");
}

// A hero's id and a filter for him.
bool HasHeroByID(const Formation& formation, Text text)
{
    const FilterParameters given(text);
    const std::optional<std::int32_t> id = given.Int(0);
    // For "12,tag,x" the id is 12 and From(1) hands "tag,x" to the hero filter. With the id alone
    // From(1) is empty, and since an empty filter passes, it is enough that the hero is there.
    return id
        && HasHero(formation, [&](Hero* hero) { return hero->Def().ID == *id && PassesFilter(hero, given.From(1)); });
}

bool HasHeroIDs(const Formation& formation, Text ids)
{
    const FilterParameters given(ids);
    // Each id is looked up by itself, so a repeated id changes nothing. In "12,x" the x fails the
    // whole list even if hero 12 is there. An empty list fails too, because it counts as one empty
    // word.
    for (std::size_t i = 0; i < given.Count(); ++i)
        if (const std::optional<std::int32_t> id = given.Int(i); !id || !HasHeroID(formation, *id))
            return false;
    return true;
}

bool ComparesTag(const Formation& formation, Text text)
{
    // In "x,lt,3" the expression is x and "lt,3" is left for Compares. The expression ends at the
    // first comma, so it cannot contain one.
    const FilterParameters given(text);
    return Compares(
        CountHeroes(formation, [&](const Hero* hero) { return MatchesTags(hero, given[0]); }), given.From(1));
}

// The hero is there, and no other has the tag.
bool HasTagOnly(const Formation& formation, Text text)
{
    const FilterParameters given(text);
    const std::optional<std::int32_t> id = given.Int(0);
    // Comparing the ids keeps the named hero out of the search, so it does not matter whether he
    // has the tag himself. A text with only the id fails at the count, before an expression is
    // tried.
    return id && given.Count() > 1 && HasHeroID(formation, *id)
        && !HasHero(formation, [&](const Hero* hero) { return hero->Def().ID != *id && MatchesTags(hero, given[1]); });
}

bool HaveAllTag(const Formation& formation, Text expression)
{
    const std::vector<Hero*> heroes = formation.GetNonEscortHeroes();
    // all_of is true for an empty list, so without this check a formation with no heroes but
    // escorts would pass.
    return !heroes.empty()
        && std::ranges::all_of(heroes, [&](const Hero* hero) { return MatchesTags(hero, expression); });
}

// Only tags that belong to an AffiliationDef are looked up, so a tag of another kind cannot win
// however many heroes share it. Affiliations with 2, 3 and 1 heroes give 3, and the result is
// never below 0.
std::int32_t MostOfOneAffiliation(const Formation& formation)
{
    const Dictionary<Symbol, std::int32_t> counts = formation.GetTagCounts();
    std::int32_t most = 0;
    for (const Ref<AffiliationDef>& affiliation : OstvarsGameDataSet::Instance().AffiliationDefs())
        most = std::max(most, counts.Get(affiliation->Tag));
    return most;
}

// A number, and maybe "hero_tag" with an expression and "hero_ids" with all that follow: so many heroes have the same
// favored foe.
bool HaveSameFavoredFoe(const Formation& formation, Text text)
{
    const FilterParameters given(text);
    const std::optional<std::int32_t> amount = given.Int(0);
    if (!amount)
        return false;
    // Unset means that heroes are not narrowed down this way. That differs from a list that is set
    // but empty: with "hero_ids" and nothing behind it, no hero matches.
    std::optional<Text> tags;
    std::optional<std::vector<std::int32_t>> ids;
    // In "3,hero_tag,x,hero_ids,12,15" the loop meets hero_tag at 1 and takes x with ++i, starts
    // the list at 3 and fills it with 12 and 15. Once the list has begun every word must be an id,
    // so hero_tag has to come before hero_ids.
    for (std::size_t i = 1; i < given.Count(); ++i)
        if (ids) {
            const std::optional<std::int32_t> id = given.Int(i);
            if (!id)
                return false;
            ids->push_back(*id);
        } else if (given[i] == "hero_tag")
            tags = given[++i];
        else if (given[i] == "hero_ids")
            ids.emplace();

    Dictionary<Symbol, std::int32_t> counts;
    const EffectKeyCollection& keys = formation.GameController().GetArea().EffectKeys();
    // A key whose source is no hero is passed over. The others are grouped by the tag in their
    // data: tags a, a and b give the counts 2 and 1, so an amount of 2 passes and 3 fails.
    for (const EffectKey* key : keys.GetEffectsByKey("favored_foe"_sym, ParentMode::DontIncludeParents)) {
        const Hero* const hero = OstvarsObjects::GetThisAs<Hero>(key->Source());
        if (hero && (!tags || MatchesTags(hero, *tags))
            && (!ids || std::ranges::find(*ids, hero->Def().ID) != ids->end()))
            ++counts[SafeRead::GetSymbol(key->Data(), "tag"_sym)];
    }
    // If no key matched there are no counts to look at, and the answer is false even for an amount
    // of 0.
    return std::ranges::any_of(counts, [&](const auto& count) { return count.value >= *amount; });
}

bool AreInSameColumn(const Formation& formation, Text ids)
{
    const FilterParameters given(ids);
    std::optional<std::int32_t> column;
    for (std::size_t i = 0; i < given.Count(); ++i) {
        const std::optional<std::int32_t> id = given.Int(i);
        if (!id)
            return Fail(base::Concat("Error: Expected an integer value. (found: ", given[i], ")"));
        const FormationSlot* const slot = formation.GetSlotByHeroID(*id);
        // For the first hero value_or compares his column with itself, so he only sets it, and the
        // later ones must match. Heroes in columns 1, 1 and 2 fail at the third. A hero without a
        // slot fails the term too, with no line in the log.
        if (!slot || column.value_or(slot->Column()) != slot->Column())
            return false;
        column = slot->Column();
    }
    return true;
}

// Goes by slots and not by GetNonEscortHeroes, so it has to leave out empty slots and escorts
// itself. Since countOf is called only for a slot with a hero in it, it may use GetHero() without
// a check.
std::int32_t CountInColumn(const Formation& formation, std::int32_t column, const auto& countOf)
{
    std::int32_t count = 0;
    for (FormationSlot* slot : formation.GetSlotsForColumn(column))
        if (const Hero* const hero = slot->GetHero(); hero && !hero->IsEscort())
            count += countOf(*slot);
    return count;
}

bool ComparesHeroesInColumn(const Formation& formation, Text text)
{
    const FilterParameters given(text);
    if (given.Count() < 3)
        return Fail("Error: Expected an integer value.");
    const std::optional<std::int32_t> column = given.Int(0);
    // The order matters: the column is read only once it is known to be a number, and the slots
    // are counted only after IsColumn has let it through. From(1) drops the column and leaves the
    // operator and the number.
    return column && IsOperator(given[1]) && IsInteger(given, 2) && IsColumn(formation, *column)
        && Compares(CountInColumn(formation, *column, [](FormationSlot&) { return 1; }), given.From(1));
}

bool ComparesAffectedInColumn(const Formation& formation, Text text)
{
    const FilterParameters given(text);
    if (given.Count() < 4)
        return Fail("Error: col,upgrade_id,comp,comp_num");
    const std::optional<std::int32_t> column = given.Int(0), upgradeID = given.Int(1);
    if (!column || !upgradeID || !IsOperator(given[2]) || !IsInteger(given, 3) || !IsColumn(formation, *column))
        return false;
    const auto isAffected = [&](const EffectKeyCollection& keys) {
        // Only keys of the collection itself are searched, not those of its parents. A key whose
        // source is no upgrade gives null here and does not match.
        return keys.FindEffectKey(ParentMode::DontIncludeParents, [&](const EffectKey& key) {
            const UpgradeDef* const upgrade = OstvarsObjects::GetThisAs<UpgradeDef>(key.Source());
            return upgrade && upgrade->ID == *upgradeID;
        }) != nullptr;
    };
    const std::int32_t count = CountInColumn(formation, *column,
        [&](FormationSlot& slot) { return isAffected(slot.GetHero()->EffectKeys()) + isAffected(slot.EffectKeys()); });
    // Steps over the column and the upgrade, so "0,13250,lt,3" leaves "lt,3".
    return Compares(count, given.From(2));
}

// An operator, a number and a filter for heroes. There "fnum_AND" stands for "AND", at which the whole would have been
// split before.
bool ComparesHeroes(const Formation& formation, Text text)
{
    const FilterParameters given(text);
    if (given.Count() < 3)
        return Fail("Error: comp,comp_num,heroParams");
    if (!IsOperator(given[0]) || !IsInteger(given, 1))
        return false;
    // From "lt,3,tag,x,fnum_AND,col,0" this makes "tag,x,AND,col,0", which the hero filter then
    // splits into two terms. The string must stay alive until the count is done, because the
    // filters read it through views.
    const std::string filter = base::Replace(given.From(2), ",fnum_AND,", ",AND,");
    // Compares reads only the first two words, so it can take the whole text with the hero filter
    // still behind them.
    return Compares(CountHeroes(formation, [&](Hero* hero) { return PassesFilter(hero, filter); }), text);
}

bool ComparesMeanScore(const Formation& formation, Text text)
{
    const FilterParameters given(text);
    const std::vector<Hero*> heroes = formation.GetNonEscortHeroes();
    // The parameters are checked first, so that too few of them are logged even when there are no
    // heroes. The check for heroes keeps the division below from dividing by zero.
    if (!given.HasAtLeast(3, "FormationParseFunctions->avg_ability_score") || heroes.empty())
        return false;
    std::int32_t sum = 0;
    for (const Hero* hero : heroes)
        sum += hero->StatFromString(Symbol(given[0]));
    // The division is between integers, so the fraction is gone before the comparison: 14 and 15
    // add up to 29 and count as 14. The cast keeps it signed, since an unsigned size would turn a
    // negative sum into a huge number.
    return Compares(sum / static_cast<std::int32_t>(heroes.size()), given.From(1));
}

// No entry has an empty name, so a word that is not in the table is logged and fails. The outer
// lambdas must not capture anything, because they are stored as plain function pointers.
constexpr FilterWord<Formation> formationWords[] = {
    {"hero",
        [](Formation& formation, Text text) {
            return HasHero(formation, [text](Hero* hero) { return PassesFilter(hero, text); });
        }},
    {"hero_by_id", [](Formation& formation, Text text) { return HasHeroByID(formation, text); }},
    {"hero_id",
        [](Formation& formation, Text text) {
            return HasHero(formation, [text](const Hero* hero) { return IsID(hero->Def().ID, text); });
        }},
    {"hero_ids", [](Formation& formation, Text text) { return HasHeroIDs(formation, text); }},
    {"tag_compare", [](Formation& formation, Text text) { return ComparesTag(formation, text); }},
    {"hero_only_tag", [](Formation& formation, Text text) { return HasTagOnly(formation, text); }},
    {"all_tag", [](Formation& formation, Text text) { return HaveAllTag(formation, text); }},
    {"same_affiliation",
        [](Formation& formation, Text text) { return Compares(MostOfOneAffiliation(formation), text); }},
    {"same_favored_foe", [](Formation& formation, Text text) { return HaveSameFavoredFoe(formation, text); }},
    {"same_col", [](Formation& formation, Text text) { return AreInSameColumn(formation, text); }},
    {"num_heroes_in_col", [](Formation& formation, Text text) { return ComparesHeroesInColumn(formation, text); }},
    {"num_col_heroes_affected_by",
        [](Formation& formation, Text text) { return ComparesAffectedInColumn(formation, text); }},
    {"num_formation_heroes", [](Formation& formation, Text text) { return ComparesHeroes(formation, text); }},
    {"avg_ability_score", [](Formation& formation, Text text) { return ComparesMeanScore(formation, text); }},
};

}

bool PassesFilter(Formation* formation, std::string_view filter)
{
    // The pointer is tested first, so a null formation fails even an empty filter.
    return formation && PassesWords(*formation, filter, formationWords);
}

}
