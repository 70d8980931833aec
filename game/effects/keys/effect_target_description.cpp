/*
 * Turns the name of an effect target into readable text for effect descriptions. A table gives
 * each known name a singular and a plural wording, either fixed or looked up by key with a
 * default. GetEffectTargetDescription picks the wording, and GetTargetDescription feeds it into a
 * sub-description that has first received the target's own data, so that placeholders such as
 * $(hero_name param0) have values to refer to.
 */
#include "game/effects/descriptions/effect_description.h"
#include "game/effects/keys/effect_target_params.h"
#include "game/game_text.h"

namespace game
{

namespace
{

// A text of the table of texts, or a fixed one without a key.
struct TargetText {
    // When empty, the text is used as it stands and the table of texts is not asked.
    std::string_view key;
    // Doubles as the mark of a missing wording: an empty text makes the lookup switch to the other
    // number, whatever the key says.
    std::string_view text;
};

// One of the two wordings may be left empty, but not both, or the description of that target
// becomes an empty string.
struct TargetRow {
    std::string_view target;
    TargetText one;
    TargetText several;
};

// Found by a linear search for the exact name, so each name stands here once; of two equal names
// the later would never be reached. Targets that mean a single thing, such as "self", fill only
// the singular, and group targets, such as "all", fill only the plural.
constexpr TargetRow rows[] = {
    {"self", {"", "$source"}, {}},
    {"self_slot", {"", "$source"}, {}},
    {"ostvar", {"", "$(hero_name param0)"}, {}},
    {"by_tags", {"", "BY_TAGS_PLEASE_FILL_IN"}, {}},
    {"by_most_tags", {"", "BY_MOST_TAGS_PLEASE_FILL_IN"}, {}},
    {"distance", {"", "WITHIN_DISTANCE_PLEASE_FILL_IN"}, {}},
    {"pixel_distance", {"", "WITHIN_PIXEL_DISTANCE_PLEASE_FILL_IN"}, {}},
    {"col", {"valdrun_in_same_column", "Valdrun in the same column as $source"},
        {"valdruns_in_same_column", "Valdruns in the same column as $source"}},
    {"next_col", {"valdrun_in_column_in_front", "Valdrun in the column in front of $source"},
        {"valdruns_in_column_in_front", "Valdruns in the column in front of $source"}},
    {"prev_col", {"valdrun_in_column_behind", "Valdrun in the column behind $source"},
        {"valdruns_in_column_behind", "Valdruns in the column behind $source"}},
    {"prev_and_next_col", {"valdrun_behind_and_in_front", "Valdrun in the column behind and in front of $source"},
        {"valdruns_behind_and_in_front", "Valdruns in the column behind and in front of $source"}},
    {"adj", {"valdrun_next_to", "Valdrun next to $source"}, {"valdruns_next_to", "Valdruns next to $source"}},
    {"non_adj", {"valdrun_not_next_to", "Valdrun not next to $source"},
        {"valdruns_not_next_to", "Valdruns not next to $source"}},
    {"farthest_away", {"valdrun_farthest_away", "Valdrun farthest away from $source"},
        {"valdruns_farthest_away", "Valdruns farthest away from $source"}},
    {"next_two_col", {"valdrun_two_columns_in_front", "Valdrun in the two columns in front of $source"},
        {"valdruns_two_columns_in_front", "Valdruns in the two columns in front of $source"}},
    {"next_three_col", {"valdrun_three_columns_in_front", "Valdrun in the three columns in front of $source"},
        {"valdruns_three_columns_in_front", "Valdruns in the three columns in front of $source"}},
    {"prev_two_col", {"valdrun_two_columns_behind", "Valdrun in the two columns behind $source"},
        {"valdruns_two_columns_behind", "Valdruns in the two columns behind $source"}},
    {"prev_three_col", {"valdrun_three_columns_behind", "Valdrun in the three columns behind $source"},
        {"valdruns_three_columns_behind", "Valdruns in the three columns behind $source"}},
    {"ostvars_col", {"valdrun_in_same_column_as_hero", "Valdrun in the same column as $(hero_name param0)"},
        {"valdruns_in_same_column_as_hero", "Valdruns in the same column as $(hero_name param0)"}},
    {"front_col", {"valdrun_in_front_most_column", "Valdrun in the front-most column"},
        {"valdruns_in_front_most_column", "Valdruns in the front-most column"}},
    {"front_occupied_col", {"valdrun_in_font_most_occupied", "Valdrun in the front-most occupied column"},
        {"valdruns_in_font_most_occupied", "Valdruns in the front-most occupied column"}},
    {"behind", {"valdrun_behind_source", "Valdrun behind $source"},
        {"valdruns_behind_source", "Valdruns behind $source"}},
    {"ahead", {"valdrun_ahead_of_source", "Valdrun ahead of $source"},
        {"valdruns_ahead_of_source", "Valdruns ahead of $source"}},
    {"col_and_behind", {"valdrun_behind_source_and_in_column", "Valdrun behind $source and in $source's column"},
        {"valdruns_behind_source_and_in_column", "Valdruns behind $source and in $source's column"}},
    {"col_and_ahead", {"valdrun_ahead_of_source_and_in_column", "Valdrun ahead of $source and in $source's column"},
        {"valdruns_ahead_of_source_and_in_column", "Valdruns ahead of $source and in $source's column"}},
    {"self_and_behind", {"source_and_valdrun_behind", "$source, and Valdrun behind $source"},
        {"source_and_valdruns_behind", "$source, and Valdruns behind $source"}},
    {"self_and_ahead", {"source_and_valdrun_ahead_of", "$source, and Valdrun ahead of $source"},
        {"source_and_valdruns_ahead_of", "$source, and Valdruns ahead of $source"}},
    {"all", {}, {"valdruns_in_formation", "all Valdruns in the formation"}},
    {"all_slots", {}, {"valdruns_in_formation", "all Valdruns in the formation"}},
    {"other", {}, {"all_other_valdruns_in_formation", "all other Valdruns in the formation"}},
    {"edge", {}, {"valdruns_at_edge", "Valdruns at the edge of the formation"}},
    {"front_2_columns", {}, {"valdruns_in_front_two_columns", "Valdruns in the front two columns of the formation"}},
    {"back_2_columns", {}, {"valdruns_in_back_two_columns", "Valdruns in the back two columns of the formation"}},
    {"front_3_columns", {},
        {"valdruns_in_front_three_columns", "Valdruns in the front three columns of the formation"}},
    {"back_3_columns", {}, {"valdruns_in_back_three_columns", "Valdruns in the back three columns of the formation"}},
    {"col_num", {}, {"valdruns_in_specific_column", "Valdruns in a specific column"}},
    {"middle_columns", {}, {"valdruns_in_middle_columns", "Valdruns in the middle columns of the formation"}},
    {"back_column", {}, {"valdruns_in_rearmost_column", "Valdruns in the rearmost column of the formation"}},
    {"col_top", {}, {"valdruns_in_topmost_slot", "Valdruns in the topmost slot of each column"}},
    {"col_bottom", {}, {"valdruns_in_bottommost_slot", "Valdruns in the bottommost slot of each column"}},
};

}

// The result may still contain placeholders, which the caller has to resolve. A name without a row
// gives the literal "SOURCE", not an empty text.
std::string EffectDescription::GetEffectTargetDescription(Symbol target, bool plural)
{
    const auto row = std::ranges::find(rows, target.Text(), &TargetRow::target);
    if (row == std::end(rows))
        return "SOURCE";
    const TargetText& wanted = plural ? row->several : row->one;
    // Falls back to the other number when the wanted one is empty. For "self" in the plural,
    // `several` is empty, so "$source" from `one` is used; for "all" in the singular, `one` is
    // empty, so "all Valdruns in the formation" comes from `several`.
    const TargetText& found = !wanted.text.empty() ? wanted : plural ? row->one : row->several;
    return found.key.empty() ? std::string(found.text) : Text(Symbol(found.key), found.text);
}

// Works on a new sub-description, so the target's fields and its number are set there and not on
// the base description. The order matters: data first, then the number, then the text that is
// chosen by that number.
std::string EffectTargetParams::GetTargetDescription(
    const EffectDescription& baseDesc, std::optional<bool> plural) const
{
    if (TargetName().IsEmpty())
        return "NO DESCRIPTION";
    EffectDescription description = baseDesc.GetNewSubDescription();
    // The remaining fields become data of the description under their own names. "type" is left
    // out because it names the target itself and is already available as TargetName.
    if (const Json::Dictionary* const fields = Data().AsDictionary())
        for (const auto& [key, value] : *fields)
            if (key.AsSymbol() != "type"_sym)
                description.AddData(key.AsSymbol(), value);
    // For the target "ostvar,5", ReadData has stored "5" as param1, while the row's text asks for
    // $(hero_name param0). The value is therefore offered under param0 as well.
    if (Data().Has("param1"_sym)) // the texts count parameters from 0
        description.AddData("param0"_sym, Data()["param1"_sym]);
    // A number given by the caller wins; otherwise the one that the sub-description came with
    // stays. It must be settled before the next statement, which reads it to choose between the
    // wordings.
    description.Plural = plural.value_or(description.Plural);
    // The view points into a temporary string that lives only until the end of this statement, so
    // it must not be kept beyond the call.
    description.InitFromDescriptionString(
        std::string_view(EffectDescription::GetEffectTargetDescription(TargetName(), description.Plural)));
    return description.GetDescription();
}

}
