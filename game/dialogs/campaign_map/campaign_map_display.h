#pragma once

#include "engine/core/simple_tween.h"
#include "engine/display/forward.h"
#include "engine/display/node/drawable.h"
#include "engine/foundation/object_pool.h"
#include "engine/ui/gamepad/i_gamepad_element_owner.h"
#include "game/app/forward.h"
#include "game/defs/forward.h"
#include "game/dialogs/campaign_map/forward.h"
#include "game/dialogs/forward.h"
#include "game/names.h"

#include <deque>

namespace engine
{
class PanZoomContainer;
}

namespace game
{

// A map of a campaign, with the places that the player knows. After a reset it shows one by one what that has opened,
// on whichever map it lies.
//
// A map is two graphics: its picture, and a scene whose parts are places ("location_…") and ways ("path_…").
class CampaignMapDisplay : public engine::Drawable
{
public:
    explicit CampaignMapDisplay(CampaignMapDialog* dialog); // without one there is nothing to reveal
    void Init(QuellaneGameInstance&); // forgets what it still had to reveal
    void ShowMap(CampaignDef&, const MapDef&);
    void RefreshMapLocations(); // ends with the dialog's RevealsDone
    void RevealUnlocks(const ResetDetailsData*); // ends with the dialog's RevealsDone
    LocationIndicator* CenterOnLocation(std::string_view mapLocation); // none if the map lacks it
    LocationIndicator* TargetLocation(const LocationDef*); // a gamepad begins there; none if it isn't shown
    void Layout(std::int32_t width, std::int32_t height);
    void Update();

    Callback<void()> CampaignMapGraphicLoaded;
    Callback<void()> OnLocationsLoaded; // for each map that is shown
    Callback<void(LocationDef&)> OnLocationClicked;

    engine::PanZoomContainer& MapContainer() const { return *mapContainer; }

    // Consoles
    engine::GamepadElements VisibleLocations() const;
    engine::IGamepadElement* DefaultLocation() const;
    void GamepadBlockUnselectedLocations(bool block); // until another map is shown

private:
    struct Unlock {
        enum class Kind { Message, Adventure, Location, Path } kind;
        std::string text; // the message, or the name of the location or path
        AdventureDef* adventure = nullptr;
    };
    struct Place {
        CampaignDef* campaign = nullptr;
        const MapDef* map = nullptr;
    };

    void Load(engine::Drawable& node, std::int32_t graphicID);
    void GraphicReady(engine::Drawable&);
    void LocationsChanged();
    void SetupMapLocations();
    void ShowAvailableCampaignLocations();
    void LocationClicked(std::string_view name);
    void ZoomChanged(float zoom);

    // Places in other languages than English are texts over a picture without them.
    void ShowMapTexts(engine::Drawable& placeholders);
    static void ShowMapText(engine::Drawable& placeholder);

    void TargetPreviousCampaignLocation();

    // campaign_map_display_unlocks.cpp
    void HideFutureUnlocks();
    void ShowNextUnlock();
    Place FindPlace(const Unlock&) const;
    bool Reveal(const Unlock&);

    CampaignMapDialog* const dialog; // or none
    QuellaneGameInstance* party = nullptr;
    Ref<CampaignDef> campaign;
    const MapDef* map = nullptr;

    Ref<engine::PanZoomContainer> mapContainer;
    Ref<engine::Drawable> mapHolder;
    Ref<engine::Drawable> picture;
    Ref<engine::Drawable> places;
    std::vector<engine::Drawable*> labels; // of the picture; more of them show as one comes closer
    bool pictureReady = false;
    bool placesReady = false;

    engine::ObjectPool<LocationIndicator> indicatorPool;
    Dictionary<std::string, Ref<LocationIndicator>> locationsByName;
    Dictionary<std::string, Ref<engine::Drawable>> pathsByName;
    Dictionary<std::string, LocationDef*> visibleLocations; // by the name on the map
    Weak<LocationIndicator> targeted;
    bool onlySelected = false;

    std::deque<Unlock> revealQueue;
    bool doingUnlocks = false;
    engine::SimpleTween pathTween;
};

}
