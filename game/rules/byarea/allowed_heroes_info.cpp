/*
 * Turns a JSON restriction into rules and asks them whether a hero may be used. ReadAllowedHeroes
 * walks the table in Kinds, makes a rule for each key it finds and hands it the flag and options
 * through Init. IsHeroAvailable checks the slot, asks the rule's AllowsHero whether it speaks of
 * the hero and weighs the answer against the flag. Many rules are lists of small comparison
 * objects run by one template. Init has to come before the first question, because AllowsHero may
 * read AllowFlag and PassAny.
 */
#include "game/rules/byarea/allowed_heroes_info.h"

#include "base/text.h"
#include "engine/core/util/tag_parser.h"
#include "engine/core/util/utils_collections.h"
#include "engine/foundation/mini_context.h"
#include "engine/foundation/mini_eval.h"
#include "engine/foundation/mini_expr.h"
#include "engine/foundation/safe_read.h"
#include "game/battle/formation/formation.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/affiliation_def.h"
#include "game/defs/battle/formation_slot_def.h"
#include "game/defs/heroes/attack_def.h"
#include "game/defs/heroes/hero_def.h"
#include "game/defs/items/loot_def.h"
#include "game/defs/items/rarity.h"
#include "game/user/account/user_data.h"
#include "game/user/features/user_hero_handler.h"

namespace game
{

namespace
{

using engine::Utils::ComparisonOp;
using engine::Utils::MakeComparison;

// Stands in for the cooldown of a missing attack, so that a formula asking for a short cooldown
// doesn't hold.
constexpr float cooldownWithoutAttack = 999; // seconds

// Text that yields no operator means equality.
ComparisonOp ReadOp(const Json& data, Symbol key)
{
    return engine::Utils::GetComparisonOp(SafeRead::GetString(data, key)).value_or(ComparisonOp::EQ);
}

std::vector<std::int32_t> StatsOf(const Hero& hero, Symbol stat)
{
    return hero.StatsFromString(stat, DefQueryType::All, true);
}

// A stat that was changed for the whole hero has a single value for all his forms.
std::int32_t ValueOfForm(const std::vector<std::int32_t>& values, std::size_t form)
{
    // With the values {12, 15}, form 0 gets 12 and forms 1 and 2 get 15. No values at all count as
    // 0.
    return values.empty() ? 0 : values[std::min(form, values.size() - 1)];
}

std::span<const Symbol> AbilityScores()
{
    static const std::array scores{"str"_sym, "int"_sym, "dex"_sym, "cha"_sym, "con"_sym, "wis"_sym};
    return scores;
}

// A hero is allowed if one of his parts suits, and blocked only if all do.
template <class Parts, class Test>
bool Suits(const Parts& parts, AllowedHeroesFlag flag, const Test& test)
{
    // Take totals of 70 and 80 and the test "at least 75". An allowing rule finds one that suits
    // and admits the hero; a blocking rule finds one that doesn't and leaves him usable. For no
    // parts all_of is true, which is why the stat and cooldown comparisons test for an empty list
    // first.
    return flag == AllowedHeroesFlag::Allow ? std::ranges::any_of(parts, test) : std::ranges::all_of(parts, test);
}

std::vector<AttackDef*> BaseAttacksOf(const Hero& hero)
{
    std::vector<AttackDef*> attacks = hero.Def().GetBaseAttacks(DefQueryType::All);
    // Null entries go, so that callers can dereference each attack.
    std::erase(attacks, nullptr);
    return attacks;
}

// --- Comparisons

class StatTotalComparison
{
public:
    explicit StatTotalComparison(const Json& data)
        : op(ReadOp(data, "comp"_sym)),
          value(SafeRead::Int(data, "value"_sym))
    {
    }
    bool Check(const Hero& hero, AllowedHeroesFlag flag) const
    {
        const std::vector<std::int32_t> totals = StatsOf(hero, "total_ability_score"_sym);
        // A hero without totals fails the comparison under either flag.
        return !totals.empty()
            && Suits(totals, flag, [this](std::int32_t total) { return MakeComparison(total, op, value); });
    }

private:
    ComparisonOp op;
    std::int32_t value;
};

class NameComparison
{
public:
    // The letters are lowered just as the name is in Check, so case doesn't matter.
    explicit NameComparison(const Json& data)
        : anyLetters(base::ToLower(SafeRead::GetString(data, "has_any_letter"_sym))),
          allLetters(base::ToLower(SafeRead::GetString(data, "has_all_letters"_sym)))
    {
    }
    bool Check(const Hero& hero, AllowedHeroesFlag) const
    {
        // The English name is taken, so the player's language doesn't change the result.
        const std::string name = base::ToLower(hero.Def().GetQueryHeroDef(DefQueryType::Base).EnglishName());
        const auto inName = [&name](char letter) { return name.find(letter) != std::string::npos; };
        // any_of is false for an empty list, so missing "any" letters need a test of their own;
        // all_of is true for one and needs none. With "xz" for any and "an" for all, "zan" passes
        // and "xena" does too, but "zoe" fails.
        return (anyLetters.empty() || std::ranges::any_of(anyLetters, inName))
            && std::ranges::all_of(allLetters, inName);
    }

private:
    std::string anyLetters;
    std::string allLetters;
};

class CooldownComparison
{
public:
    explicit CooldownComparison(const Json& data)
        : op(ReadOp(data, "comp"_sym)),
          value(SafeRead::Double(data, "value"_sym))
    {
    }
    bool Check(const Hero& hero, AllowedHeroesFlag flag) const
    {
        const std::vector<AttackDef*> attacks = BaseAttacksOf(hero);
        // As with stats, one suitable attack is enough to allow, while blocking takes all of them.
        return !attacks.empty() && Suits(attacks, flag, [this](const AttackDef* attack) {
            return MakeComparison(attack->BaseCooldownTime, op, value);
        });
    }

private:
    ComparisonOp op;
    double value;
};

class EquipmentComparison
{
public:
    explicit EquipmentComparison(const Json& data)
        : op(ReadOp(data, "comparison"_sym)),
          value(SafeRead::Float(data, "value"_sym)),
          rarity(ReadRarity(SafeRead::GetSymbol(data, "rarity"_sym)))
    {
    }
    bool Check(const Hero& hero, AllowedHeroesFlag) const
    {
        // Counts the items of at least the wanted rarity; null entries don't count. For "epic", a
        // hero with two epic items, a legendary and a rare one has 3.
        const auto items = std::ranges::count_if(
            hero.Loot(), [this](const LootDef* item) { return item && item->RarityValue() >= rarity; });
        return MakeComparison(items, op, value);
    }

private:
    static Rarity ReadRarity(Symbol name)
    {
        // The position in this list is cast to Rarity, so the order must stay that of the
        // enumerators. An unknown name falls back to Trash.
        static const std::array names{
            "trash"_sym, "common"_sym, "uncommon"_sym, "rare"_sym, "epic"_sym, "legendary"_sym};
        const auto found = std::ranges::find(names, name);
        return found == names.end() ? Rarity::Trash : static_cast<Rarity>(found - names.begin());
    }

    ComparisonOp op;
    float value;
    Rarity rarity;
};

// --- Comparisons that name the heroes who stay usable, also in a rule that blocks

// The place among the heroes of events in percent, 0 for the most popular one.
class PopularityComparison
{
public:
    explicit PopularityComparison(const Json& data)
        : op(ReadOp(data, "comparison"_sym)),
          value(SafeRead::Float(data, "value"_sym))
    {
    }
    bool Check(const Hero& hero, AllowedHeroesFlag flag) const
    {
        // A hero without the event tag isn't spoken of under either flag: an allowing rule turns
        // him away, a blocking one leaves him usable.
        if (!hero.Tags().Contains("event"_sym))
            return false;
        const std::vector<Hero*>& all = UserData::Instance().HeroHandler().GetHeroesByPopularity(true);
        // Compared by ID, so another object for the same hero is found too.
        const auto found
            = std::ranges::find_if(all, [&hero](const Hero* one) { return one->Def().ID == hero.Def().ID; });
        if (found == all.end())
            return false;
        // The third of 20 heroes has index 2 and gets 10. The last gets 95, so 100 is never
        // reached.
        const float percentile = static_cast<float>(found - all.begin()) / static_cast<float>(all.size()) * 100;
        // With "below 25" and a hero at 10, an allowing rule speaks of him and admits him, and a
        // blocking rule doesn't speak of him and so leaves him usable. Hence the result is turned
        // round for Block.
        return MakeComparison(percentile, op, value) == (flag == AllowedHeroesFlag::Allow);
    }

private:
    ComparisonOp op;
    float value;
};

// Tests whether a score is among the hero's highest or lowest ones. Equal scores share a rank.
class EdgeStatComparison
{
public:
    // If "lowest" is present it decides and "highest" isn't looked at. With neither, the highest
    // scores are meant.
    explicit EdgeStatComparison(const Json& data)
        : stat(SafeRead::GetSymbol(data, "stat"_sym)),
          blockInstead(SafeRead::Bool(data, "block_instead"_sym)),
          range(SafeRead::Int(data, "range"_sym, 1)),
          highest(
              data.Has("lowest"_sym) ? !SafeRead::Bool(data, "lowest"_sym) : SafeRead::Bool(data, "highest"_sym, true))
    {
    }
    bool Check(const Hero& hero, AllowedHeroesFlag flag) const
    {
        // The number of forms is that of the tested stat's own values; without any the hero isn't
        // spoken of.
        const std::size_t forms = StatsOf(hero, stat).size();
        if (forms == 0)
            return false;
        bool any = false;
        for (std::size_t form = 0; form < forms && !any; ++form)
            any = IsAtEdge(hero, form);
        // A hero at the edge stays usable under both flags. Only blockInstead in an allowing rule
        // reverses this and turns him away; in a blocking rule it changes nothing.
        return any != (flag == AllowedHeroesFlag::Block || blockInstead);
    }

private:
    bool IsAtEdge(const Hero& hero, std::size_t form) const
    {
        // A stat outside the six ability scores has no rank among them, so it is never at the
        // edge.
        if (!engine::Utils::Contains(AbilityScores(), stat))
            return false;
        const std::int32_t own = ValueOfForm(StatsOf(hero, stat), form);
        // A set, so that equal scores take up one rank. With scores of 18, 16, 16 and 14, the 14
        // has {18, 16} above it: a range of 3 includes it, a range of 2 doesn't. Each 16 has only
        // the 18 above it and is within a range of 2.
        Set<std::int32_t> better;
        for (const Symbol score : AbilityScores())
            if (const std::int32_t other = ValueOfForm(StatsOf(hero, score), form); highest ? other > own : other < own)
                better.Add(other);
        return static_cast<std::int32_t>(better.Count()) < range;
    }

    Symbol stat;
    bool blockInstead;
    std::int32_t range;
    bool highest;
};

class ParityComparison
{
public:
    // A type other than "even" means odd.
    explicit ParityComparison(const Json& data) : even(SafeRead::GetSymbol(data, "type"_sym) == "even"_sym) { }
    bool Check(const Hero& hero, AllowedHeroesFlag flag) const
    {
        const std::vector<std::int32_t> totals = StatsOf(hero, "total_ability_score"_sym);
        // One form with the other parity is enough to fail. A hero without totals fits either
        // parity.
        const bool fits = std::ranges::all_of(totals, [this](std::int32_t total) { return (total % 2 == 0) == even; });
        return fits == (flag == AllowedHeroesFlag::Allow);
    }

private:
    bool even;
};

// Only so many heroes with a tag may stand in the formation.
class TagLimitComparison
{
public:
    // A limit below 1 is raised to 1.
    explicit TagLimitComparison(const Json& data)
        : tag(SafeRead::GetString(data, "tag"_sym)),
          most(std::max(1, SafeRead::Int(data, "value"_sym)))
    {
    }
    bool Check(const Hero& hero, AllowedHeroesFlag flag) const
    {
        // A reached limit makes the hero unusable under both flags: a blocking rule then speaks of
        // him, an allowing rule doesn't.
        return IsReachedFor(hero) == (flag == AllowedHeroesFlag::Block);
    }

private:
    bool Bears(const Hero& hero) const
    {
        return std::ranges::any_of(
            hero.Def().GetTags(DefQueryType::All), [this](const Set<Symbol>* tags) { return tag.Parse(*tags, false); });
    }
    bool IsReachedFor(const Hero& hero) const
    {
        // A hero without a controller has no formation to count in, and one without the tag isn't
        // limited.
        if (!hero.Controller() || !Bears(hero))
            return false;
        std::int32_t others = 0;
        // The hero himself is left out, so that he isn't held against his own place. With a limit
        // of 2 and two bearers standing, a third is refused, while each of the two sees one other
        // and may stay.
        for (const Hero* other : hero.Controller()->GetFormation().GetHeroes())
            others += other != &hero && Bears(*other);
        return others >= most;
    }

    engine::TagExpression tag;
    std::int32_t most;
};

// --- Rules

enum class Needs { AsAsked, Any, All }; // how many of the comparisons must hold

// Runs a list of comparisons against a hero. The kind of rule can fix how many must hold; with
// AsAsked, the option pass_any decides.
template <class Comparison, Needs needs = Needs::AsAsked>
class AllowedByComparisons : public AllowedHeroesInfo
{
public:
    AllowedByComparisons(const Json& data, Symbol key)
    {
        for (const Json* comparison : SafeRead::ListDictStrObj(data, key))
            comparisons.emplace_back(*comparison);
    }
    bool AllowsHero(const Hero& hero) const override
    {
        const auto holds = [&](const Comparison& comparison) { return comparison.Check(hero, AllowFlag); };
        // PassAny comes from Init. An empty list speaks of each hero if all must hold, and of none
        // if one is enough.
        const bool any = needs == Needs::Any || (needs == Needs::AsAsked && PassAny);
        return any ? std::ranges::any_of(comparisons, holds) : std::ranges::all_of(comparisons, holds);
    }

private:
    std::vector<Comparison> comparisons;
};

class AllowedByTag : public AllowedHeroesInfo
{
public:
    AllowedByTag(const Json& data, Symbol key) : tags(SafeRead::GetString(data, key)) { }
    bool AllowsHero(const Hero& hero) const override { return hero.ParseTagExpression(tags, false, true); }

private:
    const std::string tags;
};

class AllowedByAffiliation : public AllowedHeroesInfo
{
public:
    AllowedByAffiliation(const Json& data, Symbol key) : wanted(SafeRead::GetSymbol(data, key)) { }
    bool AllowsHero(const Hero& hero) const override
    {
        const std::span<AffiliationDef* const> all = hero.Def().Affiliations();
        // These two words ask whether the hero has affiliations at all; other text is compared
        // with their tags.
        if (wanted == "has_none"_sym || wanted == "has_any"_sym)
            return all.empty() == (wanted == "has_none"_sym);
        return std::ranges::any_of(all, [this](const AffiliationDef* one) { return one->Tag == wanted; });
    }

private:
    const Symbol wanted;
};

class AllowedByAttackType : public AllowedHeroesInfo
{
public:
    AllowedByAttackType(const Json& data, Symbol key) : damageTypes(SafeRead::ListSymbol(data, key)) { }
    bool AllowsHero(const Hero& hero) const override
    {
        Set<const AttackDef*> attacks;
        for (const AttackDef* attack : BaseAttacksOf(hero))
            while (attack && attacks.Add(attack))
                attack = attack->GetChainedAttackDef();
        return Suits(attacks, AllowFlag, [this](const AttackDef* attack) {
            // An attack suits if it has one of the listed types.
            return std::ranges::any_of(
                damageTypes, [attack](Symbol type) { return attack->DamageTypes.Contains(type); });
        });
    }

private:
    const std::vector<Symbol> damageTypes;
};

class AllowedById : public AllowedHeroesInfo
{
public:
    AllowedById(const Json& data, Symbol key) : ids(SafeRead::ListInt(data, key)) { }
    bool AllowsHero(const Hero& hero) const override { return engine::Utils::Contains(ids, hero.Def().ID); }

private:
    const std::vector<std::int32_t> ids;
};

class AllowedBySeat : public AllowedHeroesInfo
{
public:
    AllowedBySeat(const Json& data, Symbol key) : seats(SafeRead::ListInt(data, key)) { }
    bool AllowsHero(const Hero& hero) const override { return engine::Utils::Contains(seats, hero.Def().SeatID); }

private:
    const std::vector<std::int32_t> seats;
};

class AllowedByILevels : public AllowedHeroesInfo
{
public:
    AllowedByILevels(const Json& data, Symbol key) : wanted(SafeRead::GetSymbol(data, key)) { }
    bool AllowsHero(const Hero& hero) const override
    {
        // A word other than "most" or "least" speaks of no hero.
        return wanted == "most"_sym ? hero.HasHighestILevelsInSeat()
                                    : wanted == "least"_sym && hero.HasLowestILevelsInSeat();
    }

private:
    const Symbol wanted;
};

// A formula of the hero's stats, with TAG_EXPR[…] for conditions on his tags. It must hold for one of his forms.
class AllowedByExpr : public AllowedHeroesInfo
{
public:
    AllowedByExpr(const Json& data, Symbol key) : formula(SafeRead::GetString(data, key)) { }
    // Writes what is the same for all forms once, then evaluates the formula form by form with
    // that form's stats.
    bool AllowsHero(const Hero& hero) const override
    {
        WriteHero(hero);
        Dictionary<Symbol, std::vector<std::int32_t>> stats;
        std::size_t forms = 0;
        for (const Symbol stat : CharacterSheetDetails::StatNames()) {
            stats[stat] = StatsOf(hero, stat);
            // The stat with the most values sets the number of forms; ValueOfForm fills in for the
            // shorter ones. If no stat has a value, the formula isn't evaluated and the answer is
            // false.
            forms = std::max(forms, stats[stat].size());
        }
        // Compiled per hero, because the answers to his tag conditions are part of the text.
        const Ref<engine::MiniExpr> compiled = engine::MiniEval::Compile(WithTags(hero));
        for (std::size_t form = 0; form < forms; ++form) {
            // Just the names that the formula uses are written. A name that is neither a stat nor
            // a damage type, such as hero_id, keeps what WriteHero gave it. As the context
            // outlives the call, stats must be written again for each form and hero.
            for (const Symbol name : compiled->Ids())
                if (const auto* const values = stats.Find(name))
                    context.Write(name, ValueOfForm(*values, form));
                else if (name.Text().starts_with(damageTypePrefix))
                    context.Write(name, HasDamageType(hero, name.Text()));
            // One form is enough under either flag, so a blocking rule of this kind doesn't need
            // all forms to hold, unlike those that use Suits.
            if (static_cast<bool>(compiled->Invoke(context)))
                return true;
        }
        return false;
    }

private:
    static constexpr std::string_view damageTypePrefix = "has_base_attack_dmg_type_";

    // A hero outside of the party has only the attack of his definition.
    static const AttackDef* BaseAttackOf(const Hero& hero)
    {
        return hero.BaseAttack() ? hero.BaseAttack() : hero.Def().BaseAttack();
    }
    static bool HasDamageType(const Hero& hero, std::string_view name)
    {
        const AttackDef* const attack = BaseAttackOf(hero);
        // The type is what follows the last underscore: "has_base_attack_dmg_type_magic" asks for
        // "magic". A type with an underscore in its own name can't be asked for this way.
        return attack && attack->DamageTypes.Contains(Symbol(name.substr(name.rfind('_') + 1)));
    }

    void WriteHero(const Hero& hero) const
    {
        const AttackDef* const base = BaseAttackOf(hero);
        const AttackDef* const ultimate = hero.Def().UltimateAttack();
        context.Write("is_any_upgrade_positional"_sym, hero.IsAnyUpgradePositional());
        context.Write("base_attack_cooldown"_sym, base ? base->CooldownTime() : cooldownWithoutAttack);
        context.Write("base_ult_attack_cooldown"_sym, ultimate ? ultimate->BaseCooldownTime : cooldownWithoutAttack);
        context.Write("hero_id"_sym, hero.Def().ID);
        // Negative ages are raised to 0 before the formula sees them.
        context.Write("min_age"_sym, std::max(0, hero.Def().GetStatFromString("age"_sym, StatQueryType::Min)));
        context.Write("max_age"_sym, std::max(0, hero.Def().GetStatFromString("age"_sym, StatQueryType::Max)));
    }

    // Replaces each tag condition by its answer, so the compiler meets plain truth values. For a
    // hero who is human, "TAG_EXPR[human] && STR > 12" becomes "true && str > 12".
    std::string WithTags(const Hero& hero) const
    {
        constexpr std::string_view begin = "TAG_EXPR[";
        std::string text = formula;
        // The search goes on from the replaced text, which can't contain the marker, so each round
        // uses up one condition.
        for (std::size_t at = 0; (at = text.find(begin, at)) != std::string::npos;) {
            const std::size_t end = text.find(']', at);
            // A condition without a closing bracket stays as it is and ends the replacing.
            if (end == std::string::npos)
                break;
            const std::string tags = text.substr(at + begin.size(), end - at - begin.size());
            text.replace(at, end + 1 - at, hero.ParseTagExpression(tags, false, true) ? "true" : "false");
        }
        // Lowered last, since the marker is in capitals and the tags must reach the hero as
        // written. The names put into the context are in lower case.
        return base::ToLower(text);
    }

    const std::string formula;
    mutable engine::MiniContext context; // kept, so that it doesn't allocate each time
};

// Ties a key of the restriction to the rule made for it. InnerKey names the entry that holds the
// actual data when the key's value is a dictionary.
struct Kind {
    Symbol Key;
    Symbol InnerKey; // of the data if the key has options too
    Ref<AllowedHeroesInfo> (*Make)(const Json& data, Symbol key);
};

// Gives the constructors of all rule types one signature, so that the table can hold plain
// function pointers.
template <class T>
Ref<AllowedHeroesInfo> Make(const Json& data, Symbol key)
{
    return New<T>(data, key);
}

// A new kind of rule needs an entry here to be read. The order of entries is the order of the
// resulting rules, whatever the order in the data. Names pass on any comparison and cooldowns need
// all, so pass_any has no effect on those two.
std::span<const Kind> Kinds()
{
    static const std::array kinds{
        Kind{"by_expr"_sym, "expr"_sym, Make<AllowedByExpr>},
        Kind{"by_tags"_sym, "tags"_sym, Make<AllowedByTag>},
        Kind{"by_affiliation"_sym, "affiliation"_sym, Make<AllowedByAffiliation>},
        Kind{"by_attack_types"_sym, "attack_types"_sym, Make<AllowedByAttackType>},
        Kind{"by_ids"_sym, "ids"_sym, Make<AllowedById>},
        Kind{"by_stat"_sym, "stats"_sym, Make<AllowedByComparisons<StatComparison>>},
        Kind{"by_stat_total"_sym, "stats"_sym, Make<AllowedByComparisons<StatTotalComparison>>},
        Kind{"by_name"_sym, "name"_sym, Make<AllowedByComparisons<NameComparison, Needs::Any>>},
        Kind{"by_attack_cooldown"_sym, "base_attack"_sym, Make<AllowedByComparisons<CooldownComparison, Needs::All>>},
        Kind{"by_seat"_sym, "seats"_sym, Make<AllowedBySeat>},
        Kind{"by_i_levels"_sym, "comparison"_sym, Make<AllowedByILevels>},
        Kind{"by_popularity"_sym, "comparisons"_sym, Make<AllowedByComparisons<PopularityComparison>>},
        Kind{"by_equipment"_sym, "comparisons"_sym, Make<AllowedByComparisons<EquipmentComparison>>},
        Kind{"by_edge_stat"_sym, "stats"_sym, Make<AllowedByComparisons<EdgeStatComparison>>},
        Kind{"by_parity"_sym, "comparisons"_sym, Make<AllowedByComparisons<ParityComparison>>},
        Kind{"by_tag_limit"_sym, "tags"_sym, Make<AllowedByComparisons<TagLimitComparison>>},
    };
    return kinds;
}

}

std::vector<Ref<AllowedHeroesInfo>> ReadAllowedHeroes(const Json& restriction, AllowedHeroesFlag flag)
{
    std::vector<Ref<AllowedHeroesInfo>> rules;
    for (const Kind& kind : Kinds()) {
        // Keys of the restriction that aren't in the table are passed over without notice.
        if (!restriction.Has(kind.Key))
            continue;
        const Json& value = restriction[kind.Key];
        const bool hasOptions = value.AsDictionary();
        // Both {"by_ids": [1, 2]} and {"by_ids": {"ids": [1, 2], "pass_any": true}} are
        // understood: the first is read from the restriction itself, the second from the inner
        // dictionary.
        rules.push_back(hasOptions ? kind.Make(value, kind.InnerKey) : kind.Make(restriction, kind.Key));
        // Without options an empty object is passed, so Init sets its defaults.
        rules.back()->Init(flag, kind.Key, hasOptions ? value : Json());
    }
    return rules;
}

void AllowedHeroesInfo::Init(AllowedHeroesFlag flag, Symbol allowType, const Json& options)
{
    AllowFlag = flag;
    AllowType = allowType;
    AllowedPortrait = SafeRead::NullableInt(options, "allowed_portrait"_sym);
    BlockedPortrait = SafeRead::NullableInt(options, "blocked_portrait"_sym);
    CanSwapBlocked = SafeRead::Bool(options, "can_swap_blocked"_sym, true);
    PassAny = SafeRead::Bool(options, "pass_any"_sym);
    IgnoreHeroIds = SafeRead::IntSet(options, "ignore_heroe_ids"_sym); // spelled so in the data
    const Json& targets = options["target_slots"_sym];
    // Both entries are needed; otherwise the pointer stays empty and all slots count. The type is
    // written with its namespace because the member of the same name hides it here.
    if (targets.Has("type"_sym) && targets.Has("data"_sym))
        SlotTargets
            = New<game::SlotTargets>(SafeRead::GetSymbol(targets, "type"_sym), SafeRead::ListInt(targets, "data"_sym));
}

bool AllowedHeroesInfo::IsHeroAvailable(const Hero& hero, const FormationSlotDef* slot) const
{
    // Slot targets matter only when a slot is given; without one the answer is about the hero
    // alone.
    if (slot && SlotTargets && !SlotTargets->AppliesToSlot(*slot))
        return false;
    // A listed ID settles the question before AllowsHero is called: an allowing rule then admits
    // the hero and a blocking rule refuses him, whatever the rule itself tests.
    const bool speaksOfHero = IgnoreHeroIds.Contains(hero.Def().ID) || AllowsHero(hero);
    return speaksOfHero == (AllowFlag == AllowedHeroesFlag::Allow);
}

bool SlotTargets::AppliesToSlot(const FormationSlotDef& slot) const
{
    if (Type == "columns"_sym)
        return engine::Utils::Contains(Data, slot.Column);
    if (Type == "rows"_sym)
        return engine::Utils::Contains(Data, slot.Row);
    // A type other than the three known ones applies to each slot.
    return Type != "slots"_sym || engine::Utils::Contains(Data, slot.SlotID());
}

StatComparison::StatComparison(const Json& data)
    : stat(SafeRead::GetSymbol(data, "stat"_sym)),
      op(ReadOp(data, "comp"_sym)),
      value(SafeRead::Int(data, "value"_sym))
{
}

bool StatComparison::Check(const Hero& hero, AllowedHeroesFlag flag) const
{
    const std::vector<std::int32_t> values = StatsOf(hero, stat);
    // A hero who has no value for the stat fails the comparison under either flag.
    return !values.empty() && Suits(values, flag, [this](std::int32_t one) { return MakeComparison(one, op, value); });
}

}
