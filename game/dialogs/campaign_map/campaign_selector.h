#pragma once

#include "engine/ui/forward.h"
#include "game/dialogs/campaign_map/campaign_selector_item.h"
#include "game/dialogs/campaign_map/forward.h"
#include "game/names.h"
#include "game/widgets/hover_tip.h"

namespace game
{

// The campaigns on a banner, those of events first. Below it hangs another one, for time gates and trials.
class CampaignSelector : public engine::Drawable
{
public:
    using Campaigns = std::vector<Ref<CampaignDef>>;
    using Window = engine::ScrollWindow<Ref<CampaignDef>, CampaignSelectorItem>;

    CampaignSelector();
    Callback<void(CampaignDef&)> OnSelected;
    Callback<void()> OnTimeGate;
    Callback<void()> OnTrials;

    virtual void Init(const Campaigns& all);
    virtual void SetSelectedItem(CampaignDef&);
    virtual void SetEnabled(bool to); // off: the campaigns can't be chosen
    virtual void Layout(float maxHeight);
    virtual void Update(float) { }
    // Scrolls to it; none if it isn't in the list.
    virtual engine::Drawable* EnsureCampaignVisible(const CampaignDef&);
    Window& ScrollWindow() const { return *scrollWindow; }

protected:
    void ChooseCampaigns();
    void ItemSelected(CampaignDef&);

    Campaigns campaigns; // all of the account
    Campaigns showCampaigns; // in the list, in its order
    Ref<CampaignDef> selectedDef;
    bool enabled = true;

private:
    Ref<engine::DrawableButton> AddEntrance(std::string_view graphic, std::string_view name);
    void ShowEntrances();
    void LayoutEntrances(float top);
    void FillItem(CampaignSelectorItem&, const Ref<CampaignDef>&);
    void ShowStates();
    void TimeGateSelected() { OnTimeGate(); }
    void TrialsSelected() { OnTrials(); }
    void DescribeTrials(ToolTipData& toolTip);

    Ref<engine::Drawable> background;
    Ref<Window> scrollWindow;
    Ref<engine::Drawable> arrow; // below a list that is longer than its room
    Ref<engine::Drawable> lowerBackground;
    Ref<engine::DrawableButton> timeGates;
    Ref<engine::DrawableButton> trials;
    Ref<engine::Drawable> trialsLock;
    Ref<TrialsWaitingNotification> trialsWaiting;
    Ref<CampaignDef> trialsCampaign; // or none
    std::optional<HoverTip> trialsTip;
};

}
