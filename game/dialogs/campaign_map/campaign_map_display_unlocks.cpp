/*
 * Plays back what a reset has opened, one entry at a time. RevealUnlocks turns the reset's ids
 * into revealQueue and hides the paths and locations still to come; ShowNextUnlock then works from
 * the front until an entry needs time or lies on another map. Reveal passes ShowNextUnlock on as
 * the callback, so the chain drives itself until the queue is empty and the dialog gets
 * RevealsDone. ShowNextUnlock uses dialog unchecked, so RevealUnlocks needs a display that was
 * made with one.
 */
#include "engine/display/pan_zoom_container.h"
#include "engine/ui/dialogs/dialog_transitioner.h"
#include "game/app/game_settings.h"
#include "game/defs/campaigns/adventure_def.h"
#include "game/defs/campaigns/campaign_def.h"
#include "game/defs/campaigns/location_def.h"
#include "game/defs/campaigns/map_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/defs/progress/reset_details_data.h"
#include "game/dialogs/campaign_map/campaign_map_dialog.h"
#include "game/dialogs/campaign_map/campaign_map_display.h"
#include "game/dialogs/campaign_map/location_indicator.h"
#include "game/dialogs/game_dialogs.h"
#include "game/dialogs/generic_confirmation_dialog.h"
#include "game/game_text.h"
#include "game/server/server_requests.h"

namespace game
{

namespace
{

constexpr float revealTime = 3, autoConfirmTime = 5;

// The shown campaign if it has the place, else another one.
template <class Has>
CampaignDef* FindOwner(CampaignDef& shown, const std::vector<Ref<CampaignDef>>& all, const Has& has)
{
    // The shown campaign is asked first, so a place that several campaigns have causes no change
    // of campaign. If none has it, the shown one is returned as well: the result is never null,
    // and only the map can still differ.
    if (has(shown))
        return &shown;
    const auto found = std::ranges::find_if(all, [&](const Ref<CampaignDef>& campaign) { return has(*campaign); });
    return found == all.end() ? &shown : found->Get();
}

}

// The order of the loops is the order on screen: messages, paths, locations, adventures. Ids
// without a definition are dropped here. A null reset leaves the queue empty, and ShowNextUnlock
// then goes straight to its end.
void CampaignMapDisplay::RevealUnlocks(const ResetDetailsData* reset)
{
    const OstvarsGameDataSet& definitions = OstvarsGameDataSet::Instance();
    revealQueue.clear();
    if (reset) {
        for (const std::int32_t id : reset->CampaignsUnlocked)
            if (const CampaignDef* const opened = definitions.GetCampaignDefByID(id))
                revealQueue.push_back({Unlock::Kind::Message, "Unlocked New Campaign: " + opened->Name});
        for (const Symbol path : reset->PathsUnlocked)
            revealQueue.push_back({Unlock::Kind::Path, std::string(path.Text())});
        for (const std::int32_t id : reset->LocationsUnlocked)
            if (const LocationDef* const location = definitions.GetLocationDefByID(id))
                revealQueue.push_back({Unlock::Kind::Location, location->MapLocationName});
        for (const std::int32_t id : reset->AdventuresUnlocked)
            if (AdventureDef* const adventure = definitions.GetAdventureDefByID(id))
                revealQueue.push_back({Unlock::Kind::Adventure, "", adventure});
    }
    // Hiding comes before the first reveal, else places later in the queue could already be seen
    // while earlier ones are being shown.
    HideFutureUnlocks();
    ShowNextUnlock();
}

void CampaignMapDisplay::HideFutureUnlocks()
{
    // Only places of the map loaded now are found by name. Entries for other maps are passed over
    // and stay in the queue.
    for (const Unlock& unlock : revealQueue)
        if (unlock.kind == Unlock::Kind::Path) {
            if (const Ref<engine::Drawable>* const path = pathsByName.Find(unlock.text))
                (*path)->SetVisible(false);
        } else if (unlock.kind == Unlock::Kind::Location)
            if (const Ref<LocationIndicator>* const indicator = locationsByName.Find(unlock.text))
                (*indicator)->Hide();
}

void CampaignMapDisplay::ShowNextUnlock()
{
    // Undoes the lock that Reveal sets for a path or location. It stands before the early return,
    // so that a closing dialog isn't left locked.
    dialog->LockGamepad(false);
    if (!dialog->Active() || dialog->IsHiding()) // the next map begins again
        return;
    while (!revealQueue.empty()) {
        doingUnlocks = true;
        // The map is null for messages, adventures and places without a known map; these are
        // handled on the present one.
        const auto [owner, where] = FindPlace(revealQueue.front());
        // The entry stays at the front during the change of map and doingUnlocks stays true, so
        // the next call looks up the same entry again.
        if (where && (where != map || owner->ID != campaign->ID))
            return dialog->ShowCampaignMap(*owner, where); // goes on when that map is there
        // Taken out before Reveal, so that the callback finds the following entry at the front.
        const Unlock unlock = std::move(revealQueue.front());
        revealQueue.pop_front();
        // False means that this map lacks the place. No callback will come then, so the loop
        // itself goes on to the next entry.
        if (Reveal(unlock))
            return;
    }
    // Reached also if the queue was empty from the start, but not if the dialog closes halfway;
    // the reset is then not reported as seen here.
    doingUnlocks = false;
    ServerRequests::Instance().SetResetDetailsSeen({});
    dialog->RevealsDone();
}

CampaignMapDisplay::Place CampaignMapDisplay::FindPlace(const Unlock& unlock) const
{
    const OstvarsGameDataSet& definitions = OstvarsGameDataSet::Instance();
    if (unlock.kind == Unlock::Kind::Location) {
        // The queue keeps only the name, so if several locations share a MapLocationName, the
        // first definition decides the map and the campaign.
        const auto found = std::ranges::find_if(definitions.LocationDefines(),
            [&](const Ref<LocationDef>& location) { return location->MapLocationName == unlock.text; });
        if (found != definitions.LocationDefines().end())
            return {FindOwner(*campaign, dialog->UserCampaignDefs(),
                        [id = (*found)->ID](const CampaignDef& of) {
                            return std::ranges::find(of.VisibleLocationIDs, id) != of.VisibleLocationIDs.end();
                        }),
                (*found)->GetMapDef()};
    } else if (unlock.kind == Unlock::Kind::Path) {
        const Symbol path(unlock.text);
        const auto found = std::ranges::find_if(
            definitions.MapDefines(), [&](const Ref<MapDef>& each) { return each->PathsOnMap.Contains(path); });
        if (found != definitions.MapDefines().end())
            return {FindOwner(*campaign, dialog->UserCampaignDefs(),
                        [&](const CampaignDef& of) { return of.VisiblePathIDs.Contains(path); }),
                *found};
    }
    // An empty Place tells ShowNextUnlock to stay on the present map.
    return {};
}

// Whether it takes time; then the next one follows by itself.
bool CampaignMapDisplay::Reveal(const Unlock& unlock)
{
    const auto next = Bind<&CampaignMapDisplay::ShowNextUnlock>(this);
    switch (unlock.kind) {
    case Unlock::Kind::Message: {
        ConfirmationOptions options;
        options.yesText = game::Text("OK_TEXT"_sym, "Ok");
        if (GameSettings::Instance().IsTwitchPlays)
            options.autoConfirm = autoConfirmTime;
        // However the player closes it: the map waits for that.
        engine::Dialog& box = GameDialogs::Instance().ShowGenericConfirmationDialog(unlock.text, options);
        box.OnHideFinish.Add(Bind(this, [this, &box] {
            if (!box.Transitioner->Dismisses)
                ShowNextUnlock();
        }));
        // Returns before the lock at the end, which is only for reveals on the map itself.
        return true;
    }
    case Unlock::Kind::Adventure:
        GameDialogs::Instance().ShowNewAdventureNotification(*unlock.adventure, next);
        return true;
    case Unlock::Kind::Location: {
        LocationIndicator* const indicator = CenterOnLocation(unlock.text);
        if (!indicator)
            return false;
        targeted = indicator;
        dialog->SelectOnGamepad(*indicator); // else the map would go back to the place selected before
        indicator->Reveal(next);
        break;
    }
    case Unlock::Kind::Path: {
        const Ref<engine::Drawable> path = pathsByName.Get(unlock.text);
        if (!path)
            return false;
        // The camera goes to the middle of the path's bounds: x 100 and width 60 give 130.
        const Rect bounds = path->GetBoundsInParent();
        mapContainer->CenterCameraOnPosition(bounds.x + bounds.width / 2, bounds.y + bounds.height / 2);
        // Alpha drops to 0 before the path becomes visible, else it would show in full before the
        // tween fades it in.
        path->SetAlpha(0);
        path->SetVisible(true);
        pathTween.Init(
            Bind<&engine::Drawable::SetAlpha>(path.Get()), engine::SimpleTween::QuadEaseIn, 0, 1, revealTime);
        pathTween.OnFinish = next;
        break;
    }
    }
    dialog->LockGamepad(true);
    return true;
}

}
