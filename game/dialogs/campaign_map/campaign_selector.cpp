/*
 * Lists the campaigns in a scrolling banner and puts the entrances to time gates and trials on a
 * second banner below it. Init takes all campaigns, picks those for the list and decides which
 * entrances are visible; Layout reads both results, so it has to run after Init. A click on a row
 * is only passed on through OnSelected, and the highlight changes when SetSelectedItem is called.
 * The pooled rows get their state from FillItem when they are filled and from ShowStates when the
 * selection or the enabled state changes.
 */
#include "game/dialogs/campaign_map/campaign_selector.h"

#include "engine/core/util/utils_font.h"
#include "engine/display/drawable_button.h"
#include "engine/foundation/engine_settings.h"
#include "engine/ui/kit.h"
#include "engine/ui/scroll/scroll_window.h"
#include "game/app/game_settings.h"
#include "game/defs/campaigns/campaign_def.h"
#include "game/dialogs/campaign_map/trials_waiting_notification.h"
#include "game/dialogs/game_dialogs.h"
#include "game/game_text.h"
#include "game/user/account/user_data.h"
#include "game/user/features/user_time_gate_handler.h"
#include "game/user/features/user_trials_handler.h"
#include "game/widgets/tool_tip_data.h"

namespace game
{

namespace
{

constexpr float bannerWidth = 160, indent = 8;
constexpr float bannerTop = 16, bannerEnd = 54; // above and below the list
constexpr float lowerTop = 65, lowerEnd = 42;
constexpr Rect bannerCuts{0.4f, 0.1f, 0.6f, 0.25f};
constexpr std::int32_t maskLayer = 10;
constexpr auto itemHeight = float(CampaignSelectorItem::FixedHeight), gap = float(CampaignSelectorItem::Spacing);

}

CampaignSelector::CampaignSelector()
{
    // Added first, so that it lies behind the upper banner, whose lower end covers its top.
    lowerBackground = engine::AddPanel(*this, "TimeGate_Banner");
    lowerBackground->SetNineRect(bannerCuts);
    background = engine::AddPanel(*this, "CampaignMapBanner");
    background->SetNineRect(bannerCuts);
    scrollWindow = New<Window>(maskLayer);
    scrollWindow->RemoveScrollBar();
    scrollWindow->MaskExpand = {0, 6, 0, 0}; // for the frame of the selected one
    scrollWindow->LendFromPool(Bind<&CampaignSelector::FillItem>(this));
    addChild(scrollWindow);
    arrow = engine::AddIcon(*this, "Icon_UI_ArrowHorz", {20, 20});
    arrow->SetRotation(-90); // down
    arrow->SetMouseEnabled(false);

    timeGates = AddEntrance("TimeGate_Button_NoText", game::Text("time_gates"_sym, "Time Gates"));
    timeGates->OnClick = Bind<&CampaignSelector::TimeGateSelected>(this);
    trials = AddEntrance("Trials_Button_NoText", game::Text("trials"_sym, "Trials"));
    trials->OnClick = Bind<&CampaignSelector::TrialsSelected>(this);
    trialsTip.emplace(*trials, ToolTipPosition::Right);
    trialsTip->HasArrow = true;
    trialsLock = engine::AddGraphic(*this, "Icon_UI_Lock");
    // Lock and notification lie over or beside the button and must not catch the mouse meant for
    // it.
    trialsLock->SetMouseEnabled(false);
    trialsWaiting = New<TrialsWaitingNotification>();
    trialsWaiting->SetMouseEnabled(false);
    trialsWaiting->SetMouseChildren(false);
    addChild(trialsWaiting);
}

Ref<engine::DrawableButton> CampaignSelector::AddEntrance(std::string_view graphic, std::string_view name)
{
    const Ref<engine::DrawableButton> button
        = engine::AddButton(*this, graphic, "", {CampaignSelectorItem::FixedWidth, CampaignSelectorItem::FixedHeight});
    // The graphic has no text of its own, so the translated name goes over it, with 8 left free on
    // either side.
    const Ref<engine::Drawable> label = engine::AddLabel(*button, "", "Zhavarr13",
        {.at = {8, 35}, .width = CampaignSelectorItem::FixedWidth - 16, .align = "center", .outlined = true});
    label->SetText(base::ToUpper(name), {}, 20, engine::Utils::GetFontList("Zhavarr13"), "center");
    return button;
}

// The choice comes before SetItems, which shows its result. The selection is kept, and positions
// change only with the next Layout.
void CampaignSelector::Init(const Campaigns& all)
{
    campaigns = all;
    ChooseCampaigns();
    scrollWindow->SetItems(showCampaigns, CampaignSelectorItem::FixedWidth, CampaignSelectorItem::FixedHeight);
    ShowEntrances();
}

// Only the list is narrowed. The full campaigns remain for the entrances and the conditions, which
// also need those that aren't on the ribbon.
void CampaignSelector::ChooseCampaigns()
{
    showCampaigns.clear();
    for (const Ref<CampaignDef>& campaign : campaigns)
        if (campaign->ShowOnCampaignRibbon())
            showCampaigns.push_back(campaign);
    // Events come first, and the stable partition keeps the given order within both groups: A,
    // event B, C, event D becomes B, D, A, C.
    std::ranges::stable_partition(showCampaigns, [](const Ref<CampaignDef>& campaign) { return campaign->IsEvent(); });
}

// --- The campaigns

void CampaignSelector::FillItem(CampaignSelectorItem& item, const Ref<CampaignDef>& campaign)
{
    item.Init(*campaign, campaigns, std::int32_t(indent), Bind<&CampaignSelector::ItemSelected>(this));
    // A row may have shown another campaign before, so its state is set at each filling and not
    // just when the selection changes.
    item.SetState(campaign == selectedDef, enabled);
}

void CampaignSelector::ItemSelected(CampaignDef& campaign)
{
    OnSelected(campaign);
}

void CampaignSelector::SetSelectedItem(CampaignDef& campaign)
{
    selectedDef = &campaign;
    ShowStates();
    scrollWindow->CenterItem(selectedDef, false);
}

void CampaignSelector::SetEnabled(bool to)
{
    enabled = to;
    ShowStates();
}

void CampaignSelector::ShowStates()
{
    // Rows out of view need no update here, as FillItem gives them the current state when they are
    // filled.
    for (CampaignSelectorItem* const item : scrollWindow->ShownRows())
        item->SetState(&item->Campaign() == selectedDef, enabled);
}

// Compares by ID, so another object for the same campaign is found too. Returns null if the
// campaign isn't in the list, for example because ChooseCampaigns left it out.
engine::Drawable* CampaignSelector::EnsureCampaignVisible(const CampaignDef& campaign)
{
    std::int32_t index = 0;
    for (auto* const entry : scrollWindow->ScrollPane().Items()) {
        if (entry->Data()->ID == campaign.ID) {
            scrollWindow->ScrollPane().ScrollToItemIndex(index);
            return entry->GetDrawable();
        }
        ++index;
    }
    return nullptr;
}

// --- Time gates and trials

void CampaignSelector::ShowEntrances()
{
    // Gates need both the feature and at least one time gate among all campaigns, whether or not
    // it is on the ribbon.
    const bool hasGates = UserData::Instance().TimeGateHandler().TimeGatesEnabled()
        && std::ranges::any_of(campaigns, [](const Ref<CampaignDef>& campaign) { return campaign->IsTimeGate(); });
    const auto found = std::ranges::find(
        campaigns, UserTrialsHandler::CampaignID, [](const Ref<CampaignDef>& campaign) { return campaign->ID; });
    trialsCampaign = found == campaigns.end() ? nullptr : *found;
    // Trials depend on the gates as well, since their button stands on the lower banner, which is
    // visible only with gates.
    const bool hasTrials = hasGates && GameSettings::Instance().TrialsSystemEnabled;
    const bool isLocked = trialsCampaign && trialsCampaign->IsLocked;
    timeGates->SetVisible(hasGates);
    trials->SetVisible(hasTrials);
    // If the trials campaign is missing, the button is disabled but neither grey nor locked, and
    // has no tip. If it is locked, the button is disabled, grey, and has both lock and tip.
    trials->SetEnabled(trialsCampaign && !isLocked);
    trials->SetGreyscale(isLocked);
    trialsLock->SetVisible(hasTrials && isLocked);
    trialsWaiting->Init(hasTrials && trialsCampaign);
    lowerBackground->SetVisible(hasGates);
    // Set only when locked, which implies that trialsCampaign exists; DescribeTrials relies on
    // that and dereferences it unchecked.
    trialsTip->OnShow
        = isLocked ? Callback<void(ToolTipData&)>(Bind<&CampaignSelector::DescribeTrials>(this)) : nullptr;
}

void CampaignSelector::DescribeTrials(ToolTipData& toolTip)
{
    DescribeConditions(toolTip, *trialsCampaign, campaigns, "AdventureCompleteIcon", "FormationX");
}

// --- Layout

void CampaignSelector::Layout(float maxHeight)
{
    const auto entries = float(showCampaigns.size());
    // There is one gap fewer than entries: three entries take three heights and two gaps. An empty
    // list would give -gap, which max turns into 0.
    const float wanted = std::max(0.f, entries * (itemHeight + gap) - gap);
    float below = bannerEnd;
    // The lower banner begins where the list ends and overlaps the upper one's end, so bannerEnd
    // is taken out again. This sum must match the height that LayoutEntrances gives the lower
    // banner, else the whole no longer fits maxHeight.
    if (timeGates->Visible())
        below += lowerTop + itemHeight + lowerEnd - bannerEnd;
    if (trials->Visible())
        below += gap + itemHeight;
    // The list alone gives up what doesn't fit, but not all of it.
    const float listHeight = std::max(std::min(wanted, maxHeight - bannerTop - below), std::min(wanted, itemHeight));
    background->SetWidth(bannerWidth);
    background->SetHeight(bannerTop + listHeight + bannerEnd);
    scrollWindow->SetPosition({0, bannerTop});
    scrollWindow->Layout(std::int32_t(bannerWidth), std::int32_t(listHeight), 1, {0, gap});
    // The visible height may have changed, so the selected campaign is centred again.
    if (selectedDef)
        scrollWindow->CenterItem(selectedDef, true);
    // The arrow shows only when the list is cut short and there is more to scroll to.
    arrow->SetVisible(listHeight < wanted);
    arrow->SetPosition({bannerWidth / 2 + 10, bannerTop + listHeight + 6});
    LayoutEntrances(bannerTop + listHeight);
}

void CampaignSelector::LayoutEntrances(float top)
{
    // The upper banner ends 54 below top, so the first entrance begins 11 below that end.
    float y = top + lowerTop;
    if (timeGates->Visible()) {
        timeGates->SetPosition({indent, y});
        y += itemHeight + gap;
    }
    if (trials->Visible()) {
        trials->SetPosition({indent, y});
        trialsLock->SetPosition(trials->Position()
            + (Vector2{CampaignSelectorItem::FixedWidth, CampaignSelectorItem::FixedHeight} - trialsLock->Size()) / 2);
        trialsWaiting->SetPosition({bannerWidth + 4, y});
        y += itemHeight + gap;
    }
    lowerBackground->SetPosition({0, top});
    lowerBackground->SetWidth(bannerWidth);
    // Each visible entrance has added a gap after itself, so the last one is taken off. With one
    // entrance this gives 65 + itemHeight + 42, as counted in Layout.
    lowerBackground->SetHeight(y - gap + lowerEnd - top);
}

}
