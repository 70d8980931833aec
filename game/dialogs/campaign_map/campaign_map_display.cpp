/*
 * Shows a campaign's map in a container that can be panned and zoomed, with indicators on the
 * places the campaign has opened. ShowMap loads the picture and the places as two graphics that
 * may arrive in either order; when both are there, the indicators are made, filtered for the
 * campaign, and the view moves to one of them. RefreshMapLocations only filters again and keeps
 * the indicators. Init has to set the party before a map is shown, since the indicators and the
 * search for the last place use it.
 */
#include "game/dialogs/campaign_map/campaign_map_display.h"

#include "base/number.h"
#include "base/text.h"
#include "engine/core/util/utils_text.h"
#include "engine/display/outline_text.h"
#include "engine/display/pan_zoom_container.h"
#include "engine/foundation/engine_settings.h"
#include "engine/ui/gamepad/gamepad_manager.h"
#include "game/app/game_settings.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/defs/campaigns/adventure_def.h"
#include "game/defs/campaigns/campaign_def.h"
#include "game/defs/campaigns/location_def.h"
#include "game/defs/campaigns/map_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/dialogs/campaign_map/location_indicator.h"
#include "game/game_text.h"
#include "game/user/party/user_instance_stat_handler.h"

namespace game
{

namespace
{

constexpr std::int32_t maskLayer = 6;
constexpr std::int32_t campaignOfParties = 23; // shows its map as it is drawn

}

CampaignMapDisplay::CampaignMapDisplay(CampaignMapDialog* dialog)
    : dialog(dialog),
      mapContainer(New<engine::PanZoomContainer>()),
      mapHolder(New<engine::Drawable>())
{
    IsGamepadTraversible = true;
    addChild(mapContainer);
    mapContainer->SetMaskLayer(maskLayer);
    mapContainer->GlidesToSelection = true;
    mapContainer->OnZoomChanged = Bind<&CampaignMapDisplay::ZoomChanged>(this);
    mapContainer->SetZoom(engine::IsConsole() ? 0.8f : 0); // 0 becomes the least one: the whole map
}

void CampaignMapDisplay::Init(QuellaneGameInstance& of)
{
    party = &of;
    // Reveals still queued for an earlier party must not go on with the new one.
    revealQueue.clear();
    doingUnlocks = false;
}

void CampaignMapDisplay::Layout(std::int32_t width, std::int32_t height)
{
    mapContainer->SetSize(width, height);
}

void CampaignMapDisplay::Update()
{
    mapContainer->Update();
}

// --- A map

void CampaignMapDisplay::ShowMap(CampaignDef& of, const MapDef& shown)
{
    campaign = &of;
    map = &shown;
    // The labels belong to the old picture, and ZoomChanged must not touch them while the new one
    // loads.
    labels.clear();
    mapHolder->RemoveAllChildren();
    // Reset before loading begins, as Load may call GraphicReady at once.
    pictureReady = placesReady = false;
    // Translated texts need both graphics: the blank picture and the one with the placeholders. If
    // either is missing, or the language is English, MapGraphicId is shown and no texts are added.
    const bool hasTexts = GameSettings::Instance().Language() != GameLanguage::English && shown.BlankMapGraphicId > 0
        && shown.TextPlaceholdersGraphicId > 0;
    picture = New<engine::Drawable>();
    places = New<engine::Drawable>();
    places->IsGamepadTraversible = true;
    // The picture is added first, so the places lie in front of it.
    mapHolder->addChild(picture);
    mapHolder->addChild(places);
    if (hasTexts) {
        const auto texts = New<engine::Drawable>();
        picture->addChild(texts);
        // Nothing waits for the texts: if their graphic fails, the map appears without them.
        texts->OnGraphicReady.Add(Bind<&CampaignMapDisplay::ShowMapTexts>(this));
        texts->LoadFromGraphicID(shown.TextPlaceholdersGraphicId);
    }
    // picture and places must already be set, because GraphicReady tells the nodes apart by
    // comparing with them.
    Load(*picture, hasTexts ? shown.BlankMapGraphicId : shown.MapGraphicId);
    Load(*places, shown.LocationGraphicId);
}

// A graphic that can't be loaded must not keep the player waiting.
void CampaignMapDisplay::Load(engine::Drawable& node, std::int32_t graphicID)
{
    node.OnGraphicReady.Add(Bind<&CampaignMapDisplay::GraphicReady>(this));
    node.OnGraphicFailed.Add(Bind<&CampaignMapDisplay::GraphicReady>(this));
    node.LoadFromGraphicID(graphicID);
    // A node without any graphic object counts as ready at once. If one of the handlers reports it
    // again, GraphicReady ignores that.
    if (!node.Graphic())
        GraphicReady(node);
}

void CampaignMapDisplay::GraphicReady(engine::Drawable& node)
{
    // The exchange lets only the first report of this picture in; a second one ends at the return
    // below.
    if (&node == picture && !std::exchange(pictureReady, true)) {
        labels = picture->childrenByPartialName("labels");
        // The contents have to be set before LocationsChanged centres the view on a place.
        mapContainer->SetContents(mapHolder, nullptr, {});
        CampaignMapGraphicLoaded();
    } else if (&node == places && !placesReady)
        placesReady = true;
    else
        return; // of an earlier map
    // Whichever graphic comes second passes this test, and later reports have already returned, so
    // the places are set up only once for a map.
    if (pictureReady && placesReady)
        LocationsChanged();
}

void CampaignMapDisplay::ZoomChanged(float zoom)
{
    // Label i appears above a zoom of 0.5 + 0.25 * i: at 0.8 the first two, since 0.8 is over 0.5
    // and 0.75 but not over 1. Labels that have appeared stay when the zoom falls.
    for (std::size_t i = 0; i < labels.size(); ++i)
        if (zoom > 0.5f + 0.25f * float(i))
            labels[i]->SetVisible(true);
}

void CampaignMapDisplay::LocationsChanged()
{
    // The order matters: this fills the names that the next call filters, and the target is then
    // sought among the places left visible.
    SetupMapLocations();
    ShowAvailableCampaignLocations();
    TargetPreviousCampaignLocation();
    if (doingUnlocks) {
        // Only possible now, since the call above has shown the places that are still to be
        // revealed.
        HideFutureUnlocks();
        ShowNextUnlock();
    }
    if (engine::IsConsole())
        engine::GamepadManager::Instance().RefreshOwner();
    // Comes last, so listeners find the places set up and the target chosen.
    OnLocationsLoaded();
}

void CampaignMapDisplay::RefreshMapLocations()
{
    ShowAvailableCampaignLocations();
    if (engine::IsConsole())
        engine::GamepadManager::Instance().RefreshOwner();
    RevealUnlocks(nullptr);
}

// --- Its places

void CampaignMapDisplay::SetupMapLocations()
{
    pathsByName.Clear();
    // Indicators are taken off the old map's nodes and returned to the pool, from which the loop
    // below takes them again.
    for (const auto& [name, indicator] : locationsByName) {
        indicator->RemoveFromParent();
        indicatorPool.ReturnObject(indicator);
    }
    locationsByName.Clear();
    // The limit spoke of a selection among the old indicators.
    onlySelected = false;
    // A copy, as setChildIndex changes the order of the children during the loop.
    std::vector<engine::Drawable*> nodes = places->GetAllChildren();
    // The lower ones are in front.
    std::ranges::stable_sort(
        nodes, {}, [](const engine::Drawable* node) { return std::int32_t(node->Y() + node->Height()); });
    for (engine::Drawable* const node : nodes) {
        // Each node is put in front of the ones before it, so of two whose lower edges are at 100
        // and 140, the second ends up in front.
        places->setChildIndex(node, -1);
        if (node->Name().find("path_") != std::string::npos) {
            // Paths must not catch clicks meant for places near them.
            node->SetMouseEnabled(false);
            node->SetMouseChildren(false);
            pathsByName[node->Name()] = node;
        } else if (node->Name().find("location_") != std::string::npos) {
            const Ref<LocationIndicator> indicator = indicatorPool.GetNextObject();
            indicator->Init(*node);
            indicator->OnClicked = Bind<&CampaignMapDisplay::LocationClicked>(this);
            locationsByName[node->Name()] = indicator;
        }
    }
}

void CampaignMapDisplay::ShowAvailableCampaignLocations()
{
    visibleLocations.Clear();
    // Its paths and places are left as the graphic has them. visibleLocations stays empty, so
    // there is nothing to target.
    if (campaign->ID == campaignOfParties)
        return;
    for (const auto& [name, path] : pathsByName)
        path->SetVisible(campaign->VisiblePathIDs.Contains(Symbol(name)));
    // All are hidden first, so a place that is no longer open disappears.
    for (const auto& [name, indicator] : locationsByName)
        indicator->Hide();
    for (const std::int32_t id : campaign->VisibleLocationIDs) {
        LocationDef* const location = OstvarsGameDataSet::Instance().GetLocationDefByID(id);
        // Passes over unknown IDs and the campaign's places on other maps.
        if (!location || location->GetMapDef() != map)
            continue;
        // A place without a node in the graphic doesn't get into visibleLocations either, so each
        // name in there has an indicator. VisibleLocations relies on this.
        if (const Ref<LocationIndicator>* const indicator = locationsByName.Find(location->MapLocationName)) {
            (*indicator)->Show(*party, campaign->GetAdventuresAtLocation(id, *party));
            visibleLocations[location->MapLocationName] = location;
        }
    }
}

void CampaignMapDisplay::LocationClicked(std::string_view name)
{
    if (LocationDef* const location = visibleLocations.Get(std::string(name)))
        OnLocationClicked(*location);
}

// --- The view

LocationIndicator* CampaignMapDisplay::TargetLocation(const LocationDef* location)
{
    // A place that is null or not visible gives null, and leaves the view and the last target as
    // they were.
    LocationIndicator* const indicator = location && visibleLocations.Contains(location->MapLocationName)
        ? CenterOnLocation(location->MapLocationName)
        : nullptr;
    if (indicator)
        targeted = indicator;
    return indicator;
}

// Looks through all indicators, hidden ones too, and leaves targeted alone, unlike TargetLocation.
LocationIndicator* CampaignMapDisplay::CenterOnLocation(std::string_view mapLocation)
{
    const Ref<LocationIndicator>* const found = locationsByName.Find(std::string(mapLocation));
    if (!found)
        return nullptr;
    mapContainer->CenterCameraOnPosition((*found)->X(), (*found)->Y());
    return *found;
}

// Moves the map to the party's last place, else to the newest one.
void CampaignMapDisplay::TargetPreviousCampaignLocation()
{
    const OstvarsGameDataSet& definitions = OstvarsGameDataSet::Instance();
    const AdventureDef* const last = definitions.GetAdventureDefByID(party->StatHandler().LastChosenAdventureID);
    // The last adventure counts only if it is of this campaign and its place is visible; otherwise
    // the search below decides.
    if (last && last->CampaignID == campaign->ID && TargetLocation(definitions.GetLocationDefByID(last->LocationID)))
        return;
    // The highest ID counts as the newest: of 31, 40 and 35 it is 40. With no visible place this
    // stays null, and the view isn't moved.
    const LocationDef* newest = nullptr;
    for (const auto& [name, location] : visibleLocations)
        if (!newest || location->ID > newest->ID)
            newest = location;
    TargetLocation(newest);
}

engine::GamepadElements CampaignMapDisplay::VisibleLocations() const
{
    engine::GamepadElements elements;
    for (const auto& [name, location] : visibleLocations)
        if (LocationIndicator* const indicator = locationsByName.Get(name);
            !onlySelected || indicator->GamepadSelected())
            elements.push_back(indicator);
    return elements;
}

engine::IGamepadElement* CampaignMapDisplay::DefaultLocation() const
{
    return targeted;
}

void CampaignMapDisplay::GamepadBlockUnselectedLocations(bool block)
{
    if (std::exchange(onlySelected, block) == block)
        return;
    // The manager has to ask for the elements again, as VisibleLocations now gives others.
    engine::GamepadManager::Instance().RefreshOwner();
}

// --- Texts

void CampaignMapDisplay::ShowMapTexts(engine::Drawable& placeholders)
{
    for (engine::Drawable* const node : placeholders.GetAllChildren())
        if (node->Name().starts_with("text_placeholder")) {
            ShowMapText(*node);
            // Removed only after ShowMapText, which needs its position and its parent.
            placeholders.removeChild(node);
        }
}

// The placeholder's name contains its text: text_placeholder$key$font size$width$alignment$colour. The last ones may be
// missing.
void CampaignMapDisplay::ShowMapText(engine::Drawable& placeholder)
{
    // For example, text_placeholder$harbour$24$300$center gives the key harbour, size 24, width
    // 300 and centred text; the colour is missing and falls back to 000000.
    const std::vector<std::string_view> parts = base::Split(placeholder.Name(), "$");
    const auto part = [&](std::size_t index, std::string_view fallback) {
        return std::string(index < parts.size() ? parts[index] : fallback);
    };
    // A width that is missing or isn't a number becomes 0, which stands for none given: the text
    // then gets up to 800 and is aligned left within it.
    const auto width = float(base::ParseInteger(part(3, "0")).value_or(0));
    const std::string align = part(4, "left");
    const auto label = New<engine::OutlineText>(1.f, 1.f, Color::Black, Color::White);
    label->SetTextColor(engine::Utils::HexToColor("#" + part(5, "000000")));
    label->SetTextAreaWidth(width > 0 ? width : 800);
    label->SetText(parts.size() > 1 ? game::Text(Symbol(parts[1])) : "UNKNOWN_LOCATION", "Zhavarr" + part(2, "20"),
        width > 0 ? "center" : "left", 0.75f);
    // Without a given width, the text's own is measured, so SetText has to come first. The label
    // then moves left by all of it or by half: from x = 500 with 120 taken, to 380 for right and
    // 440 for center.
    const float taken = width > 0 ? width : label->TextWidth();
    label->SetPosition(placeholder.Position()
        - Vector2{align == "right"  ? taken
                : align == "center" ? taken / 2
                                    : 0,
            0});
    label->SetMouseEnabled(false);
    placeholder.Parent()->addChild(label);
}

}
