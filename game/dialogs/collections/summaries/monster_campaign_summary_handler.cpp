/*
 * Offers the monster page of a single adventure, locked until that adventure is complete.
 * PopulateStatPanel has to run before LayoutStatPanel, which sizes the page it made.
 */
#include "game/dialogs/collections/summaries/monster_campaign_summary_handler.h"

#include "game/defs/campaigns/adventure_def.h"
#include "game/dialogs/collections/collection_monster_panel.h"
#include "game/dialogs/collections/stat_panel.h"
#include "game/dialogs/collections/summaries/campaign_overview_summary_handler.h"
#include "game/dialogs/collections/summary_box_item.h"
#include "game/game_text.h"

namespace game
{

MonsterCampaignSummaryHandler::MonsterCampaignSummaryHandler(AdventureDef& adventure) : adventure(&adventure) { }

// Decides the progress as well: GetProgress is 0 while this is true and 1 afterwards.
bool MonsterCampaignSummaryHandler::Disabled() const
{
    return !CampaignOverviewSummaryHandler::IsAdventureComplete(*adventure);
}

std::string MonsterCampaignSummaryHandler::PanelName() const
{
    return Text("collections_monster_campaign_panel_name"_sym, "$adventureName Monsters",
        {{"$adventureName", adventure->Name}});
}

std::string MonsterCampaignSummaryHandler::ShortName() const
{
    return Text("collections_monster_short_name"_sym, "Monsters");
}

SummaryBoxLook MonsterCampaignSummaryHandler::BoxLook() const
{
    return {.IconGraphicID = 21804, .ShowsProgress = false};
}

void MonsterCampaignSummaryHandler::PopulateStatPanel(StatPanel& panel)
{
    // The page is made anew at every opening and replaces the previous one, so nothing set on it
    // carries over.
    page = New<CollectionMonsterPanel>(adventure);
    panel.addChild(page);
}

void MonsterCampaignSummaryHandler::LayoutStatPanel(StatPanel&, std::int32_t width, std::int32_t height)
{
    page->Layout(width, height);
}

}
