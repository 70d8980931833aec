/*
 * Counts the achievements for the collection's progress and shows them on a page that is made when
 * first opened. The page is owned here and only added to the panel, so it outlives each visit.
 * PopulateStatPanel() must run before LayoutStatPanel(), which uses the page without testing for
 * it.
 */
#include "game/dialogs/collections/summaries/achievement_summary_handler.h"

#include "game/defs/ostvars_game_data_set.h"
#include "game/defs/progress/achievement_def.h"
#include "game/dialogs/collections/collection_achievement_panel.h"
#include "game/dialogs/collections/stat_panel.h"
#include "game/dialogs/collections/summary_box_item.h"
#include "game/game_text.h"
#include "game/user/account/user_achievement_handler.h"
#include "game/user/account/user_data.h"

namespace game
{

std::string AchievementSummaryHandler::PanelName() const
{
    return Text("collections_achievement_panel_name"_sym, "Achievements Completed");
}

std::string AchievementSummaryHandler::ShortName() const
{
    return Text("collections_achievement_short_name"_sym, "Achievements");
}

std::string AchievementSummaryHandler::Description() const
{
    return Text("collections_achievement_desc"_sym, "$amount Achievement Progress");
}

SummaryBoxLook AchievementSummaryHandler::BoxLook() const
{
    return {.IconGraphicID = 21794};
}

void AchievementSummaryHandler::Refresh()
{
    const UserAchievementHandler& user = UserData::Instance().AchievementHandler();
    std::int32_t unlocked = 0, listed = 0;
    for (const auto& [id, achievement] : OstvarsGameDataSet::Instance().AchievementDefines()) {
        // Both tests give a bool, which adds 0 or 1, so one pass yields both counts.
        unlocked += user.IsAchievementUnlocked(id);
        listed += CollectionAchievementPanel::IsListed(*achievement);
    }
    AddProgressStat("progress"_sym, {}, unlocked, listed, false);
}

void AchievementSummaryHandler::PopulateStatPanel(StatPanel& panel)
{
    // Made once: the panel removes its children when it shows something else, but this reference
    // keeps the page, and with it the categories that were opened.
    if (!page)
        page = New<CollectionAchievementPanel>();
    panel.addChild(page);
}

void AchievementSummaryHandler::LayoutStatPanel(StatPanel&, std::int32_t width, std::int32_t height)
{
    page->Layout(width, height);
}

}
