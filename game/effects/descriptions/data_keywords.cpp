/*
 * Holds the keywords of description texts that are answered from the description's data and the
 * game definitions. OfData returns one table, sorted by the number of arguments a keyword takes;
 * words[0] is the keyword itself and its arguments follow. A handler typically reads a value from
 * the data, under a fixed key or one named by an argument, then formats it or looks up a
 * definition by it. Missing data mostly yields a visible placeholder or a default instead of an
 * error. Some handlers quote another effect, attack or target by filling a further description and
 * returning its text.
 */
#include "engine/core/util/tag_parser.h"
#include "engine/core/util/utils_comparison.h"
#include "engine/core/util/utils_time.h"
#include "engine/foundation/bit_packer.h"
#include "engine/foundation/safe_read.h"
#include "game/app/game_settings.h"
#include "game/app/ostvars_utils.h"
#include "game/battle/area.h"
#include "game/battle/heroes/favored_foes_handler.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/battle/monster_def.h"
#include "game/defs/effects/effect_def.h"
#include "game/defs/heroes/attack_def.h"
#include "game/defs/heroes/character_sheet_details.h"
#include "game/defs/heroes/hero_def.h"
#include "game/defs/heroes/upgrade_def.h"
#include "game/defs/items/buff_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/defs/progress/reset_currency_def.h"
#include "game/effects/core/effect.h"
#include "game/effects/descriptions/description_keywords.h"

// Keywords that need only the data of a description and the definitions.
namespace game::DescriptionKeywords
{

namespace
{

OstvarsGameDataSet& Definitions()
{
    return OstvarsGameDataSet::Instance();
}

// --- The value that a word names

bool Has(const EffectDescription& text, std::string_view key)
{
    // Tests for the key and not for its value, so an entry of 0 counts as present. Data that is no
    // dictionary has no entries, which sends callers to their placeholders.
    const Json::Dictionary* const entries = text.Data().AsDictionary();
    return entries && entries->Find(key);
}

std::int32_t WholeValue(const EffectDescription& text, std::string_view key, std::int32_t fallback = 0)
{
    // Callers pick a fallback that cannot be mistaken for a real value: Rarity passes -1 because 0
    // is its first rarity, while the remaining attacks fall back on 1.
    return SafeRead::Int(text.Data(), Symbol(key), fallback);
}

double RealValue(const EffectDescription& text, std::string_view key)
{
    return SafeRead::Double(text.Data(), Symbol(key));
}

std::string TextValue(const EffectDescription& text, std::string_view key)
{
    return text.Data()[key].To<std::string>("");
}

std::string ValueOr(const EffectDescription& text, std::string_view key, std::string_view fallback, bool round)
{
    // The 1 is the factor that mult_value fills with a number of its own; here the value stays as
    // it is.
    return Has(text, key) ? text.GetValue(key, 1, round).Text : std::string(fallback);
}

// A text made of the number under a key
template <class F>
std::string OfNumber(const EffectDescription& text, std::string_view key, std::string_view fallback, const F& make)
{
    // The fallback serves two cases, a missing key and a value that yields no number. The function
    // passed in therefore runs with a real number and needs no check of its own.
    const auto number = Has(text, key) ? text.GetValue(key).Number : std::nullopt;
    return number ? make(*number) : std::string(fallback);
}

// --- Grammar

std::string Verb(std::string_view verb, bool plural)
{
    // Composes the key of the text: "deal" gives verb_deal, or verb_deal_plural for the plural. A
    // verb thus needs both texts defined to be usable with either number.
    return Define(Symbol(base::Concat("verb_", verb, plural ? "_plural" : "")));
}

bool IsAmountOtherThanOne(const EffectDescription& text)
{
    // A missing amount counts as one and takes the singular. Amounts such as 0 or 0.5 take the
    // plural.
    return Has(text, "amount") && RealValue(text, "amount") != 1;
}

std::string CapitalizeWords(std::string text)
{
    // Advances by whole characters and not by bytes, so a letter made of several bytes reaches
    // ToUpper undivided. Words begin at the start and after a space, line break or tab, so
    // "well-known foe" becomes "Well-known Foe".
    bool begins = true;
    std::string result;
    for (std::size_t at = 0; at < text.size();) {
        const std::size_t start = at;
        base::NextCharacter(text, at);
        const std::string_view letter = std::string_view(text).substr(start, at - start);
        result += begins ? base::ToUpper(letter) : std::string(letter);
        begins = letter == " " || letter == "\n" || letter == "\t";
    }
    return result;
}

// --- Values

std::string Rarity(const EffectDescription& text, Words words)
{
    // The position in this array is the rarity number, from 0 for Trash to 5 for Legendary, so
    // entries cannot change places without changing the meaning of existing data.
    static constexpr std::pair<std::string_view, std::string_view> names[]{{"rarity_trash", "Trash"},
        {"rarity_common", "Common"}, {"rarity_uncommon", "Uncommon"}, {"rarity_rare", "Rare"}, {"rarity_epic", "Epic"},
        {"rarity_legendary", "Legendary"}};
    const std::int32_t rarity = WholeValue(text, words[1], -1);
    // The range is checked before the array is indexed. The default of -1 would already fail here,
    // and the test for the key states the missing case openly.
    if (!Has(text, words[1]) || rarity < 0 || rarity >= std::ssize(names))
        return "SOME_TAGS";
    return Define(Symbol(names[rarity].first), names[rarity].second);
}

std::string DisabledProperties(const EffectDescription& text, Words)
{
    std::vector<std::string> names;
    // A property is listed when its flag is exactly 1; a missing flag reads as 0 and is left out.
    // The names appear in the order of the calls below, whatever the order in the data.
    const auto add = [&](std::string_view flag, Symbol key, std::string_view fallback) {
        if (WholeValue(text, flag) == 1)
            names.push_back(Define(key, fallback));
    };
    add("damage_flag", "damage"_sym, "Damage");
    add("upgrades_flag", "abilities_capitalized"_sym, "Abilities");
    add("equipment_flag", "EQUIPMENT_TEXT"_sym, "Equipment");
    add("attacks_flag", "attacks"_sym, "Attacks");
    return OstvarsUtils::GetListString(names, ListType::And);
}

std::string CountTimes(const EffectDescription& text, Words)
{
    if (!Has(text, "count"))
        return "COUNT ";
    const std::int32_t count = WholeValue(text, "count");
    // The result carries its own trailing space, so that a count of 1 can vanish without leaving a
    // gap in the sentence. A count of 3 gives "3 Times " with the fallback text.
    return count == 1 ? "" : Define("count_times"_sym, "$count Times", "$count", count) + " ";
}

std::string CountRequirement(const EffectDescription& text, Words words)
{
    static constexpr std::string_view fields[]{"less_than", "greater_than", "amount"};
    // The first field of the array that is present wins: with both less_than and amount in the
    // data, less_than is described and amount is ignored.
    const auto field = std::ranges::find_if(fields, [&](std::string_view name) { return Has(text, name); });
    if (field == std::end(fields))
        return "are SOME NUMBER";
    const std::int32_t count = WholeValue(text, *field);
    const bool only = *field == "amount" && words[0] == "count_req_desc_only";
    // Counts above 1 take the plural verb. The "only" forms need both the keyword
    // count_req_desc_only and a plain amount, since a bound is worded by the suffix below.
    const Symbol verb = count > 1 ? (only ? "are_only"_sym : "are"_sym) : (only ? "is_only"_sym : "is"_sym);
    std::string result = base::Concat(Define(verb), " ", count);
    // Both bounds are worded with their number included, whatever the field names suggest:
    // greater_than 3 reads as 3 or more, less_than 3 as 3 or fewer.
    if (*field == "greater_than")
        result += " " + Define("or_more"_sym);
    else if (*field == "less_than")
        result += " " + Define("or_fewer"_sym);
    if (Has(text, "satisfies_tag_exp"))
        result += " " + TagParser::Describe(TextValue(text, "satisfies_tag_exp"));
    return result;
}

// The tables below fill these members by position, so their order must not change. There is no
// text for "not equal", which is why Comparison turns that operator away.
struct ComparisonTexts {
    std::pair<std::string_view, std::string_view> Less, LessOrEqual, Greater, GreaterOrEqual, Equal; // key, fallback
};

std::string Comparison(const EffectDescription& text, const ComparisonTexts& many, const ComparisonTexts& one)
{
    using engine::Utils::ComparisonOp;
    if (!Has(text, "comparison") || !Has(text, "check"))
        return "UNKNOWN VALUE";
    const auto op = engine::Utils::GetComparisonOp(TextValue(text, "comparison"));
    const Quad check = SafeRead::Quad(text.Data(), "check"_sym);
    // An operator that was not recognized is handled like NEQ. Past this point the last branch of
    // the choice below can mean nothing but equality.
    if (!op || *op == ComparisonOp::NEQ)
        return "UNKNOWN VALUE";
    // The singular set is used when the number is exactly 1. Its fallbacks spell out the 1, so the
    // replacement of $amount has nothing to do in them.
    const ComparisonTexts& texts = check == 1 ? one : many;
    const auto& [key, fallback] = *op == ComparisonOp::LT ? texts.Less
        : *op == ComparisonOp::LTE                        ? texts.LessOrEqual
        : *op == ComparisonOp::GT                         ? texts.Greater
        : *op == ComparisonOp::GTE                        ? texts.GreaterOrEqual
                                                          : texts.Equal;
    return Define(Symbol(key), fallback, "$amount", Number(check));
}

std::string AmountComparison(const EffectDescription& text, Words)
{
    static constexpr ComparisonTexts texts{{"less_than_amount", "less than $amount"},
        {"amount_or_lower", "$amount or lower"}, {"greater_than_amount", "greater than $amount"},
        {"amount_or_higher", "$amount or higher"}, {"is_amount", "is $amount"}};
    // These texts name no unit that would need a singular, so the same set serves both numbers.
    return Comparison(text, texts, texts);
}

std::string SecondsComparison(const EffectDescription& text, Words)
{
    static constexpr ComparisonTexts many{{"less_than_amount_seconds", "less than $amount seconds"},
        {"amount_seconds_or_lower", "$amount seconds or lower"},
        {"greater_than_amount_seconds", "greater than $amount seconds"},
        {"amount_seconds_or_higher", "$amount seconds or higher"}, {"is_amount_seconds", "is $amount seconds"}};
    static constexpr ComparisonTexts one{{"less_than_1_second", "less than 1 second"},
        {"1_second_or_lower", "1 second or lower"}, {"greater_than_1_second", "greater than 1 second"},
        {"1_second_or_higher", "1 second or higher"}, {"is_1_second", "is 1 second"}};
    return Comparison(text, many, one);
}

std::string MonsterCondition(const EffectDescription& text, Words)
{
    if (!Has(text, "condition"))
        return "NO CONDITION";
    const std::string condition = TextValue(text, "condition");
    // Expects the kind, a monster id and a number, separated by commas: "monsters_killed,12,50"
    // asks for 50 of monster 12.
    const auto parts = base::Split(condition, ",");
    if (parts[0] != "monsters_killed")
        return "UNKNOWN CONDITION";
    // The kind is tested first, so that other conditions get the placeholder however many parts
    // they have. A monsters_killed condition that is too short throws, since the parts 1 and 2
    // read below would not exist.
    if (parts.size() < 3)
        throw std::invalid_argument("a description's condition \"" + condition + "\" has too few parts");
    const MonsterDef* const monster = Definitions().GetMonsterDefByID(Whole(parts[1]));
    const std::string named = Define(
        "monsters_killed_desc"_sym, "Text Not Found", "$(monster_name)", monster ? monster->Name : "UNKNOWN MONSTER");
    // The number is put in by a second step because the call above already fills in the name.
    return engine::Utils::Replace(named, "$(amount)", Whole(parts[2]));
}

// --- Names

std::string HeroName(std::string_view name)
{
    // In Russian the name is set into a text of its own, in other languages it is used as it
    // stands. Source and Target go through here, while source_hero and hero_name give the plain
    // name.
    if (GameSettings::Instance().Language() != GameLanguage::Russian)
        return std::string(name);
    return Define("valdrun_valdrun_name"_sym, "Valdrun $valdrunName", "$valdrunName", name);
}

std::string Source(const EffectDescription& text, Words)
{
    IEffectSource* const source = text.Source();
    // The hero is tried first, so a source that leads to a hero is named after him. The kinds of
    // source tested afterwards are described by general words.
    if (const Hero* const hero = SourceHero(text))
        return HeroName(hero->Def().Name());
    if (OstvarsObjects::IsThis<Monster>(source))
        return Define("target_this_monster"_sym, "this monster");
    if (OstvarsObjects::IsThis<Area>(source))
        return Define("target_all_monsters"_sym, "all monsters");
    if (OstvarsObjects::IsThis<BuffDef>(source) || OstvarsObjects::IsThis<HeroTrialsEffectSource>(source))
        return Define("target_all_valdruns"_sym, "all Valdruns");
    return "UNKNOWN_TARGET";
}

std::string Target(const EffectDescription& text, Words words)
{
    // A target name set on the description takes precedence. Without one the source is named as
    // the target; RandomMonsterEffect relies on this order to name a monster in its place.
    return text.TargetName.empty() ? Source(text, words) : HeroName(text.TargetName);
}

// Some definitions offer the name as a method and others as a field; the requires test chooses at
// compile time. Null gives the fallback, so the result of a lookup can be passed in directly.
template <class Def>
std::string NameOf(const Def* def, std::string_view fallback)
{
    if (!def)
        return std::string(fallback);
    if constexpr (requires { def->Name(); })
        return def->Name();
    else
        return def->Name;
}

std::string UpgradeHero(const EffectDescription& text, Words words)
{
    const Json& value = text.Data()[words[1]];
    // The entry may be one id or a list, of which the first item counts. An empty list becomes an
    // empty value and then id 0. The choice creates a temporary, and binding it to the reference
    // keeps it alive to the end of the function.
    const Json& id = value.AsList() ? (value.Items().empty() ? Json() : value.Items().front()) : value;
    const UpgradeDef* const upgrade = Definitions().GetUpgradeDefByID(id.To(0));
    // Two lookups follow each other, from the upgrade to its hero. If either fails, the result is
    // the same placeholder.
    return NameOf(upgrade ? Definitions().GetHeroDefByID(upgrade->HeroID) : nullptr, "NO HERO");
}

std::string AttackName(const EffectDescription& text, Words words)
{
    const Hero* const hero = SourceHero(text);
    // The hero is needed even when the data names an attack, because his ultimate attack is the
    // fallback id and is read before the lookup.
    if (!hero)
        return "UNKNOWN ATTACK";
    return NameOf(
        Definitions().GetAttackDefByID(WholeValue(text, words[1], hero->Def().UltimateAttackID)), "UNKNOWN ATTACK");
}

std::string CurrencyName(const EffectDescription& text, Words words)
{
    // -1 means all currencies, whether it is written in the data or results from a missing key.
    // Any other id that finds no definition gives the placeholder.
    const std::int32_t id = WholeValue(text, words[1], -1);
    return id == -1 ? Define("all_favor"_sym, "all Favor")
                    : NameOf(Definitions().GetResetCurrencyDefByID(id), "UNKNOWN FAVOR");
}

// --- Lists

template <ListType type>
std::string List(const EffectDescription& text, Words words)
{
    const Json& list = text.Data()[words[1]];
    if (!list.AsList())
        return "SOME LIST";
    std::vector<std::string> parts;
    for (const Json& part : list.Items())
        parts.push_back(part.GetType() == Json::Type::Real ? Number(part.To(0.0)) : part.To<std::string>(""));
    return OstvarsUtils::GetListString(parts, type);
}

template <ListType type>
std::string AttackNames(const EffectDescription& text, Words words)
{
    std::vector<std::string> names;
    for (const std::int32_t id : SafeRead::ListInt(text.Data(), Symbol(words[1])))
        names.push_back(NameOf(Definitions().GetAttackDefByID(id), "UNKNOWN ATTACK"));
    // Unknown ids have already received a placeholder each, so this catches a missing or empty
    // list and not a failed lookup.
    if (names.empty())
        return "UNKNOWN ATTACK";
    return base::Concat(OstvarsUtils::GetListString(names, type), " ",
        names.size() == 1 ? Define("attack"_sym, "Attack") : Define("attacks"_sym, "Attacks"));
}

template <ListType type>
std::string UpgradeNames(const EffectDescription& text, Words words)
{
    std::vector<std::string> names;
    // An unknown upgrade keeps its place in the list under a placeholder, and repeated names stay,
    // unlike in Abilities.
    for (const std::int32_t id : SafeRead::ListInt(text.Data(), Symbol(words[1])))
        names.push_back(NameOf(Definitions().GetUpgradeDefByID(id), "huh?"));
    return OstvarsUtils::GetListString(names, type);
}

std::string Abilities(const EffectDescription& text, Words words)
{
    std::vector<std::string> names;
    for (const std::int32_t id : SafeRead::ListInt(text.Data(), Symbol(words[1]))) {
        const UpgradeDef* const upgrade = Definitions().GetUpgradeDefByID(id);
        if (!upgrade)
            base::Log::Warning(base::Concat("Error Upgrade ", id, " was null"));
        // Upgrades that share a name are listed once, and the noun below goes by what is left: two
        // upgrades of one name read as a single ability. Several unknown ids likewise shrink to
        // one placeholder, though each is logged.
        if (const std::string name = NameOf(upgrade, "huh?"); std::ranges::find(names, name) == names.end())
            names.push_back(name);
    }
    return base::Concat(OstvarsUtils::GetListString(names, ListType::And), " ",
        names.size() == 1 ? Define("ability"_sym, "ability") : Define("abilities"_sym, "abilities"));
}

std::vector<std::string> DescribedTags(const Json& tags)
{
    // Accepts one tag expression or a list of them, so a definition can use either form. A single
    // text gives one description, a list gives one for each item.
    std::vector<std::string> descriptions;
    if (const auto text = tags.AsText())
        descriptions.push_back(TagParser::Describe(*text));
    for (const Json& tag : tags.Items())
        descriptions.push_back(TagParser::Describe(tag.To<std::string>("")));
    return descriptions;
}

std::string Tags(const EffectDescription& text, Words words)
{
    return Has(text, words[1]) ? base::Join(DescribedTags(text.Data()[words[1]]), ", ") : "SOME_TAGS";
}

template <ListType type>
std::string TagList(const EffectDescription& text, Words words)
{
    return Has(text, words[1]) ? OstvarsUtils::GetListString(DescribedTags(text.Data()[words[1]]), type) : "SOME_TAGS";
}

template <ListType type>
std::string FavoredFoes(const EffectDescription& text, Words words)
{
    const Hero* const hero = SourceHero(text);
    Set<Symbol> tags;
    // The area belongs to a running game, so without a controller or a hero this part is skipped
    // and the argument alone can supply a tag.
    if (hero && text.Controller())
        tags = text.Controller()->GetArea().GetHeroesFavoredFoeTags(*hero);
    // Here the argument is itself a tag and not a key into the data. It joins the hero's tags if
    // the packer knows it; being a set, tags holds it once even if the hero already has it.
    if (const Symbol tag(words[1]); FavoredFoesHandler::TagBitPacker().IsValidFlag(tag))
        tags.Add(tag);
    std::vector<std::string> names;
    // Each tag is named by its plural text, for instance tag_beast_plural for a tag "beast", and
    // by the capitalized tag if that text is not defined.
    for (const Symbol tag : tags)
        names.push_back(Define(Symbol(base::Concat("tag_", tag, "_plural")), engine::Utils::Capitalized(tag.Text())));
    return OstvarsUtils::GetListString(names, type);
}

// --- Descriptions of others

std::string EffectText(const EffectDescription& text, Words words)
{
    const EffectDef* const effect = Definitions().GetEffectDefByID(WholeValue(text, words[1]));
    if (!effect)
        return "UNKNOWN EFFECT";
    EffectDescription other = text.GetNewSubDescription();
    // The quoted effect is described with a set of bonuses that has no entries, not with those of
    // an effect in play.
    const Ref<EffectBonusHandler> none = EffectBonusHandler::GetMultiplicativeBonusSet(false, {});
    return effect->GetEffectDescription(other, *none);
}

std::string AttackText(const EffectDescription& text, Words words)
{
    // The argument is the attack's id itself, whereas AttackName takes the name of an entry that
    // holds the id.
    AttackDef* const attack = Definitions().GetAttackDefByID(Whole(words[1]));
    Hero* const hero = SourceHero(text);
    if (!attack || !hero)
        return "UNKNOWN ATTACK";
    // The source is held in a local declared before the description that uses it. It therefore
    // lives until the text has been built and is released after the description.
    const Ref<AttackDefSource> source = attack->GetDescriptionSource(hero);
    EffectDescription other(text.Controller(), source);
    other.InitFromDescriptionString(attack->LongDescription);
    return other.GetDescription();
}

template <bool plural>
std::string TargetsText(const EffectDescription& text, Words words)
{
    if (!Has(text, words[1]))
        return "TARGETS DESCRIPTION";
    const Json& value = text.Data()[words[1]];
    // A list is represented by its first item, a plain value by its text. An empty list keeps this
    // word, which is then looked up like a target.
    std::string target = "INVALID_TARGET_LIST";
    if (!value.AsList())
        target = value.To<std::string>("");
    else if (!value.Items().empty())
        target = value.Items().front().To<std::string>("");
    EffectDescription other = text.GetNewSubDescription();
    // The flag is set before the text is built, since keywords such as s and pluralize_verb read
    // it while they are being replaced.
    other.Plural = plural;
    other.InitFromDescriptionString(EffectDescription::GetEffectTargetDescription(Symbol(target), plural));
    return other.GetDescription();
}

std::string RandomEffects(const EffectDescription& text, Words)
{
    const Json& effects = text.Data()["random_effects"_sym];
    if (!effects.AsList())
        return "NO RANDOM EFFECTS";
    std::vector<std::string> texts;
    for (const Json& effect : effects.Items()) {
        EffectDescription other = text.GetNewSubDescription();
        // These entries belong to the enclosing description. With random_effects gone, an effect
        // whose text asks for the list again meets the placeholder instead of describing the same
        // list without end.
        other.RemoveData("effect_string"_sym);
        other.RemoveData("random_effects"_sym);
        // An item may be the effect string itself or a dictionary that holds it under
        // effect_string.
        other.InitFromEffectString((effect.AsDictionary() ? effect["effect_string"_sym] : effect).To<std::string>(""));
        texts.push_back(other.GetDescription());
    }
    return OstvarsUtils::GetListString(texts, ListType::Or);
}

std::string RandomMonsterEffect(const EffectDescription& text, Words)
{
    const Json& effect = text.Data()["apply_effect"_sym];
    if (!effect.AsDictionary())
        return "UNKNOWN EFFECT";
    EffectDescription other = text.GetNewSubDescription();
    // The whole dictionary goes along as data, so the effect's text can draw on the entries that
    // stand beside effect_string.
    other.InitFromEffectString(effect["effect_string"_sym].To<std::string>(""), effect);
    // Set before GetDescription runs, so that the keyword target in the quoted text names a random
    // monster and not the source.
    other.TargetName = Define("target_a_random_monster"_sym, "a random monster");
    return other.GetDescription();
}

}

const Table& OfData()
{
    using Text = const EffectDescription&;
    // Built on the first call and shared by later ones. The endings come in pairs so that noun and
    // verb can agree: with Plural set, s gives an ending and !s gives none, as in "targets deal"
    // against "target deals".
    static const Table table{
        .Alone{
            {"s"_sym, [](Text text, Words) -> std::string { return text.Plural ? "s" : ""; }},
            {"es"_sym, [](Text text, Words) -> std::string { return text.Plural ? "es" : ""; }},
            {"'s"_sym, [](Text text, Words) -> std::string { return text.Plural ? "'s" : ""; }},
            {"!s"_sym, [](Text text, Words) -> std::string { return text.Plural ? "" : "s"; }},
            {"!'s"_sym, [](Text text, Words) -> std::string { return text.Plural ? "" : "'s"; }},
            {"pluralize_shots"_sym,
                [](Text text, Words) {
                    return Define(IsAmountOtherThanOne(text) ? "word_shots"_sym : "word_shot"_sym);
                }},
            {"pluralize_targets"_sym,
                [](Text text, Words) {
                    return IsAmountOtherThanOne(text) ? Define("targets"_sym, "targets")
                                                      : Define("target"_sym, "target");
                }},
            {"cap_percent"_sym,
                [](Text text, Words) -> std::string {
                    // The total over the capped number of enemies: an amount of 25 with a cap of 4
                    // gives 100. A missing cap reads as 0 and gets the placeholder, while an
                    // amount without a number counts as 0.
                    const std::int32_t cap = WholeValue(text, "optional_enemy_cap");
                    return cap ? Number(text.GetValue("amount").Number.value_or(0) * cap) : "NO CAP";
                }},
            {"count_times"_sym, CountTimes},
            {"attacks_remaining"_sym,
                [](Text text, Words) {
                    // A missing entry counts as one attack. The text for the single form is stored
                    // with a capital and lowered for use within a sentence, so 1 gives "attack"
                    // and 3 gives "3 attacks".
                    const std::int32_t count = WholeValue(text, "attacks_remaining", 1);
                    return count == 1 ? base::ToLower(Define("attack"_sym, "Attack"))
                                      : Define("amount_attacks"_sym, "$amount attacks", "$amount", count);
                }},
            {"base_attacks_remaining"_sym,
                [](Text text, Words) {
                    // Reads the same entry as attacks_remaining above; the wording is what
                    // differs.
                    const std::int32_t count = WholeValue(text, "attacks_remaining", 1);
                    return count == 1 ? base::ToLower(Define("base_attack"_sym, "Base Attack"))
                                      : Define("amount_base_attacks"_sym, "$amount base attacks", "$amount", count);
                }},
            {"disabled_properties"_sym, DisabledProperties},
            {"count_req_desc"_sym, CountRequirement},
            {"count_req_desc_only"_sym, CountRequirement},
            {"comparison_description"_sym, AmountComparison},
            {"seconds_comparison_description"_sym, SecondsComparison},
            {"monster_condition_desc"_sym, MonsterCondition},
            {"source"_sym, Source},
            {"target"_sym, Target},
            {"source_hero"_sym,
                [](Text text, Words) {
                    // Unlike source, this has no words for monsters, areas or buffs: a source
                    // without a hero gives the placeholder.
                    const Hero* const hero = SourceHero(text);
                    return NameOf(hero ? &hero->Def() : nullptr, "UNKNOWN HERO");
                }},
            {"target_ult_name"_sym,
                [](Text text, Words) {
                    // Both a missing target hero and a hero without an ultimate attack end in the
                    // placeholder.
                    const Hero* const hero = text.TargetHero();
                    return NameOf(hero ? hero->UltimateAttack() : nullptr, "NO ULTIMATE");
                }},
            {"random_effect_list"_sym, RandomEffects},
            {"effect_random_monster_desc"_sym, RandomMonsterEffect},
        },
        .WithOneWord{
            {"pluralize_verb"_sym, [](Text text, Words words) { return Verb(words[1], text.Plural); }},
            {"rev_pluralize_verb"_sym, [](Text text, Words words) { return Verb(words[1], !text.Plural); }},
            {"cap_first"_sym, [](Text text, Words words) { return CapitalizeWords(text.MakeReplacement(words[1])); }},
            {"value"_sym,
                [](Text text, Words words) {
                    // A missing entry shows the keyword and its argument in capitals, for instance
                    // VALUE DAMAGE, so the text itself tells which key was not found.
                    return ValueOr(text, words[1], base::ToUpper(base::Join(words, " ")), false);
                }},
            {"round"_sym, [](Text text, Words words) { return ValueOr(text, words[1], "UNKNOWN VALUE", true); }},
            {"not_buffed"_sym,
                [](Text text, Words words) -> std::string {
                    // Reads the number straight from the data instead of through GetValue, so
                    // bonuses set on the description do not enter into it.
                    return Has(text, words[1]) ? Number(SafeRead::Quad(text.Data(), Symbol(words[1])))
                                               : "UNKNOWN VALUE";
                }},
            {"prev"_sym,
                [](Text text, Words words) {
                    // Gives the number one below the value, so 5 is written as 4.
                    return OfNumber(text, words[1], "UNKNOWN", [](Quad value) { return Number(value - 1); });
                }},
            {"as_multiplier"_sym,
                [](Text text, Words words) {
                    // Turns a bonus in percent into a factor: 50 becomes 1.5 and 100 becomes 2.
                    return OfNumber(
                        text, words[1], "UNKNOWN MULTIPLIER", [](Quad value) { return Number((value + 100) / 100); });
                }},
            {"as_reduction"_sym,
                [](Text text, Words words) {
                    return OfNumber(text, words[1], "UNKNOWN REDUCTION", [](Quad value) -> std::string {
                        return value == 0 ? "UNKNOWN REDUCTION" : Number((1 / (value / 100) + 1) * 100);
                    });
                }},
            {"at_percent_damage"_sym,
                [](Text text, Words words) -> std::string {
                    // At 100 percent or more there is nothing worth saying and the text is empty,
                    // so the leading space belongs to the result. Smaller values are cut to two
                    // decimals and not rounded: 66.667 becomes 66.66.
                    const double percent = RealValue(text, words[1]);
                    return !Has(text, words[1]) || percent >= 100 ? ""
                                                                  : " "
                            + Define("at_percent_percent"_sym, "at $percent percent", "$percent",
                                std::floor(percent * 100) / 100);
                }},
            {"percent_per_second"_sym,
                [](Text text, Words words) -> std::string {
                    // Converts the seconds needed for the whole into percent per second, cut to
                    // two decimals: 3 seconds give 33.33. Zero, also the result of a missing
                    // entry, is caught first because the value is a divisor.
                    const double seconds = RealValue(text, words[1]);
                    return seconds == 0 ? "UNKNOWN PERCENT" : base::Concat(std::floor(1 / seconds * 10000) / 100);
                }},
            {"minutes"_sym, [](Text text, Words words) { return base::Concat(RealValue(text, words[1]) / 60); }},
            {"time_str"_sym,
                [](Text text, Words words) {
                    // The value is a number of whole seconds. A description of the Short type asks
                    // the formatter for its short form.
                    return engine::Utils::FormatTime2(WholeValue(text, words[1]),
                        engine::Utils::TimeResolution::Seconds, text.Type() == EffectDescriptionType::Short, 2);
                }},
            {"seconds_plural"_sym,
                [](Text text, Words words) {
                    return OfNumber(text, words[1], "UNKNOWN", [](Quad value) {
                        // As shown: 0.5 doubled is a little less than 1, since texts are read with truncation.
                        const std::string shown = value.ToString();
                        return shown == "1" ? Seconds(1)
                                            : Define("amount_seconds"_sym, "$amount seconds", "$amount", shown);
                    });
                }},
            {"text_key"_sym,
                [](Text text, Words words) {
                    // The entry holds the key of a text and not the text, so there are two steps:
                    // from argument to entry, then from entry to text.
                    return Has(text, words[1]) ? Define(Symbol(TextValue(text, words[1]))) : "UNKNOWN VALUE";
                }},
            {"describe_rarity"_sym, Rarity},
            {"hero_name"_sym,
                [](Text text, Words words) {
                    return NameOf(Definitions().GetHeroDefByID(WholeValue(text, words[1])), "UNKNOWN HERO");
                }},
            {"upgrade_name"_sym,
                [](Text text, Words words) {
                    // A missing entry reads as id 0 and goes through the lookup like any other, so
                    // it ends in the placeholder if no upgrade has that id. The neighbouring name
                    // keywords work the same way.
                    return NameOf(Definitions().GetUpgradeDefByID(WholeValue(text, words[1])), "Huh What?");
                }},
            {"upgrade_hero"_sym, UpgradeHero},
            {"buff_name"_sym,
                [](Text text, Words words) {
                    return NameOf(Definitions().GetBuffDefByID(WholeValue(text, words[1])), "UNKNOWN");
                }},
            {"monster_name"_sym,
                [](Text text, Words words) {
                    return NameOf(Definitions().GetMonsterDefByID(WholeValue(text, words[1])), "UNKNOWN MONSTER");
                }},
            {"attack_name"_sym, AttackName},
            {"attack_type"_sym,
                [](Text text, Words words) -> std::string {
                    if (!Has(text, words[1]))
                        return "UNKNOWN ATTACK";
                    // Just the word "ultimate" is told apart; any other value that is present
                    // reads as a base attack.
                    return TextValue(text, words[1]) == "ultimate" ? Define("ultimate_attack"_sym, "Ultimate Attack")
                                                                   : Define("base_attack"_sym, "Base Attack");
                }},
            {"reset_currency_name"_sym, CurrencyName},
            {"stat_name"_sym,
                [](Text text, Words words) {
                    return Has(text, words[1]) ? CharacterSheetDetails::StatFullName(Symbol(TextValue(text, words[1])))
                                               : "UNKNOWN STAT";
                }},
            {"list_and"_sym, List<ListType::And>},
            {"list_or"_sym, List<ListType::Or>},
            {"attack_names_and"_sym, AttackNames<ListType::And>},
            {"attack_names_or"_sym, AttackNames<ListType::Or>},
            {"upgrade_names"_sym, UpgradeNames<ListType::And>},
            {"upgrade_names_or"_sym, UpgradeNames<ListType::Or>},
            {"ability_list"_sym, Abilities},
            {"describe_tags"_sym, Tags},
            {"describe_tag_list_and"_sym, TagList<ListType::And>},
            {"describe_tag_list_or"_sym, TagList<ListType::Or>},
            {"sources_favored_foe_list_and"_sym, FavoredFoes<ListType::And>},
            {"sources_favored_foe_list_or"_sym, FavoredFoes<ListType::Or>},
            {"effect_description"_sym, EffectText},
            {"attack_long_description"_sym, AttackText},
            {"targets_desc"_sym, TargetsText<false>},
            {"targets_desc_plural"_sym, TargetsText<true>},
        },
        .WithTwoWords{
            {"mult_value"_sym,
                [](Text text, Words words) -> std::string {
                    // The second argument is the factor itself and not a key: with a value of 15
                    // and the factor 2, GetValue is asked for twice the 15.
                    return Has(text, words[1]) ? text.GetValue(words[1], Real(words[2])).Text : "UNKNOWN";
                }},
        },
    };
    return table;
}

}
