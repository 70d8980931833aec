/*
 * Turns an adventure's requirements, objectives and restrictions into rows of text with an icon
 * and perhaps a colour. The functions keep no state, and each asks the adventure anew for the
 * given party.
 */
#include "game/dialogs/campaign_select/adventure_rows.h"

#include "game/defs/campaigns/adventure_def.h"
#include "game/game_text.h"

namespace game::AdventureRows
{

namespace
{

constexpr Color patronColor{1, 0.92157f, 0.01569f, 1};

}

std::vector<AdventureRow> Requirements(AdventureDef& adventure, QuellaneGameInstance& party)
{
    std::vector<AdventureRow> rows;
    for (const auto& [text, isMet] : adventure.GetRequirements(party))
        rows.push_back({text, isMet ? RowIcon::Complete : RowIcon::Incomplete, {}});
    // Nothing to meet counts as met, hence the icon for complete.
    if (rows.empty())
        rows.push_back({game::Text("no_requirements"_sym, "No Requirements"), RowIcon::Complete, {}});
    return rows;
}

std::vector<AdventureRow> Objectives(AdventureDef& adventure, QuellaneGameInstance& party)
{
    std::vector<AdventureRow> rows;
    // The text itself is the key by which the adventure is asked for state and colour, so it has
    // to be passed on unchanged.
    for (const std::string& text : adventure.GetObjectiveStrings(party))
        rows.push_back({text, adventure.IsConditionComplete(party, text) ? RowIcon::Complete : RowIcon::Pending,
            adventure.GetTextColour(party, text)});
    return rows;
}

std::vector<AdventureRow> Restrictions(AdventureDef& adventure, QuellaneGameInstance& party)
{
    const std::string own = adventure.GetRestrictionsText(&party), patrons = adventure.PatronRestrictionsText(party);
    std::vector<AdventureRow> rows;
    // The text for no restrictions is left out if a patron adds some, as the two would contradict
    // each other.
    if (own != AdventureDef::NoRestrictionsString() || patrons.empty())
        rows.push_back({own, RowIcon::Bullet, {}});
    if (!patrons.empty())
        rows.push_back({patrons, rows.empty() ? RowIcon::Bullet : RowIcon::None, patronColor});
    return rows;
}

}
