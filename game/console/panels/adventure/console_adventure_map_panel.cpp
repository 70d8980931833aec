/*
 * Shows a framed campaign map centred on an adventure's location. Init starts the map, and
 * ShowPlace centres it both when the locations have loaded and after each Layout, so either may
 * come first.
 */
#include "game/console/panels/adventure/console_adventure_map_panel.h"

#include "engine/ui/kit.h"
#include "game/defs/campaigns/adventure_def.h"
#include "game/defs/campaigns/campaign_def.h"
#include "game/defs/campaigns/location_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/dialogs/campaign_map/campaign_map_display.h"

namespace game
{

namespace
{

constexpr std::int32_t rim = 6;

}

ConsoleAdventureMapPanel::ConsoleAdventureMapPanel()
    : frame(engine::AddPanel(*this, "ConsoleBorder")),
      map(New<CampaignMapDisplay>(nullptr))
{
    addChild(map);
    map->SetPosition({rim, rim});
    map->OnLocationsLoaded = Bind<&ConsoleAdventureMapPanel::ShowPlace>(this);
}

void ConsoleAdventureMapPanel::Init(
    QuellaneGameInstance& party, AdventureDef& adventure, std::span<const Ref<CampaignDef>> campaigns)
{
    if (shownAdventure == adventure.ID)
        return;
    place = OstvarsGameDataSet::Instance().GetLocationDefByID(adventure.LocationID);
    const auto campaign
        = std::ranges::find(campaigns, adventure.CampaignID, [](const Ref<CampaignDef>& each) { return each->ID; });
    // Returning before shownAdventure is set means that the next Init for this adventure looks
    // everything up again.
    if (!place || !place->GetMapDef() || campaign == campaigns.end())
        return;
    shownAdventure = adventure.ID;
    map->Init(party);
    map->ShowMap(**campaign, *place->GetMapDef());
}

void ConsoleAdventureMapPanel::Layout(std::int32_t width, std::int32_t height)
{
    frame->SetWidth(float(width));
    frame->SetHeight(float(height));
    // The rim of 6 is taken off on both sides: a width of 600 leaves 588 for the map.
    map->Layout(width - 2 * rim, height - 2 * rim);
    ShowPlace();
}

void ConsoleAdventureMapPanel::ShowPlace()
{
    // Layout may run before Init has found a place; then there is nothing to centre on.
    if (place)
        map->CenterOnLocation(place->MapLocationName);
}

}
