/*
 * Declares the panel for one campaign, which keeps a reference to the campaign's handler and
 * reports through a callback when a page is to be opened.
 */
#pragma once

#include "engine/display/node/drawable.h"
#include "engine/ui/forward.h"
#include "game/defs/forward.h"
#include "game/names.h"
#include "game/user/forward.h"

namespace engine
{
class SingleFilter;
}

namespace game
{

class CampaignAdventureEntry;
class CampaignSummaryHandler;
class ListFrame;
class ProgressRings;
class RewardsProgressDisplay;

// A campaign's adventures, how many are done, and the rewards that are worth a walk.
class CollectionCampaignPanel : public engine::Drawable
{
public:
    explicit CollectionCampaignPanel(CampaignSummaryHandler& campaign); // its owner
    void ShowProgress();
    void Layout(std::int32_t width, std::int32_t height);
    Callback<void(DataSummaryHandler&)> OnOpen; // an adventure's journal or monsters

private:
    void Refresh();
    bool PassesFilter(const AdventureDef& adventure) const;
    void FillRow(CampaignAdventureEntry& row, const Ref<AdventureDef>& adventure);
    // Rows are bound to this method, not to OnOpen itself, so OnOpen can be set or replaced after
    // rows were filled. It must be set before a row is used.
    void Open(DataSummaryHandler& page) { OnOpen(page); }

    CampaignSummaryHandler& campaign;
    Ref<ProgressRings> rings;
    Ref<RewardsProgressDisplay> rewards;
    Ref<engine::ConsoleScrollWindow<Ref<AdventureDef>, CampaignAdventureEntry>> list;
    Ref<ListFrame> frame;
    Ref<engine::SingleFilter> filter;
    // Set by Layout; until then Refresh does nothing.
    Vector2 rowSize;
};

}
