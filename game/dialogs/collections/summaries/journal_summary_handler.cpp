/*
 * Fetches the cinematics of one adventure from the server and shows them on the journal page.
 * PopulateStatPanel makes the page and calls Load, and the answer arrives in Loaded, which keeps
 * the scenes by area. LayoutStatPanel fills the page if the scenes are there already, otherwise
 * Loaded does so when they come. The panel name and the progress are borrowed from the campaign's
 * handler where there is one.
 */
#include "game/dialogs/collections/summaries/journal_summary_handler.h"

#include "base/log.h"
#include "base/number.h"
#include "base/text.h"
#include "game/defs/campaigns/adventure_def.h"
#include "game/defs/campaigns/cinematic_def.h"
#include "game/dialogs/collections/collection_journal_panel.h"
#include "game/dialogs/collections/stat_panel.h"
#include "game/dialogs/collections/summaries/campaign_overview_summary_handler.h"
#include "game/dialogs/collections/summaries/campaign_summary_handler.h"
#include "game/dialogs/collections/summary_box_item.h"
#include "game/game_text.h"
#include "game/server/server_requests.h"

namespace game
{

JournalSummaryHandler::JournalSummaryHandler(AdventureDef& adventure) : adventure(&adventure) { }

bool JournalSummaryHandler::Disabled() const
{
    return !CampaignOverviewSummaryHandler::IsAdventureComplete(*adventure);
}

std::string JournalSummaryHandler::PanelName() const
{
    const auto* const campaign = CampaignOverviewSummaryHandler::GetHandlerByCampaignID(adventure->CampaignID);
    return campaign ? campaign->PanelName() : ShortName();
}

std::string JournalSummaryHandler::ShortName() const
{
    return Text("collections_journal_short_name"_sym, "Journal");
}

SummaryBoxLook JournalSummaryHandler::BoxLook() const
{
    return {.IconGraphicID = 22895, .ShowsProgress = false};
}

float JournalSummaryHandler::GetProgress(bool premium) const
{
    const auto* const campaign = CampaignOverviewSummaryHandler::GetHandlerByCampaignID(adventure->CampaignID);
    return campaign ? campaign->GetProgress(premium) : 0;
}

// --- What was said

void JournalSummaryHandler::Load()
{
    // Asks only when nothing is stored and no request is under way. The exchange raises the flag
    // in the same step, so a second opening before the answer sends nothing.
    if (scenes || std::exchange(isLoading, true))
        return;
    ServerRequests::Instance().GetAdditionalCinematics(*adventure, Bind<&JournalSummaryHandler::Loaded>(this));
}

void JournalSummaryHandler::Loaded(const Json& answer)
{
    isLoading = false;
    if (!answer.AsDictionary()) {
        base::Log::Error(
            base::Concat("No server response for journal data for ", adventure->ID, " - is this content restricted?"));
        return; // the next opening asks again
    }
    // Set even if the answer holds no cinematics, so an empty result counts as loaded and is not
    // asked for again.
    scenes.emplace();
    if (const auto* const all = answer["data"_sym]["cinematics_defines"_sym].AsDictionary())
        for (const auto& [key, record] : *all)
            if (const auto area = base::ParseInteger(key.Text())) {
                const auto scene = New<CinematicDef>(true);
                scene->ReadData(record);
                (*scenes)[std::int32_t(*area)] = scene;
            }
    // The page may have been closed while the request ran; the next layout shows the scenes then.
    if (page && page->HasParent())
        page->Show(*scenes);
}

// --- Its page

void JournalSummaryHandler::PopulateStatPanel(StatPanel& panel)
{
    if (!page)
        page = New<CollectionJournalPanel>(adventure->Name);
    panel.addChild(page);
    Load();
}

void JournalSummaryHandler::LayoutStatPanel(StatPanel&, std::int32_t width, std::int32_t height)
{
    page->Layout(width, height);
    if (scenes)
        page->Show(*scenes);
}

}
