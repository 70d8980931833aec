/*
 * Declares the panel for joining a trials campaign. Its owner sets the two callbacks and then
 * drives it through the overridden methods; the private ones answer its buttons, rows and timer.
 * The selection, the sort order and the row size are the state they share, and both the list and
 * the right side are redrawn from it.
 */
#pragma once

#include "engine/core/simple_timer.h"
#include "engine/display/forward.h"
#include "engine/ui/forward.h"
#include "engine/ui/scroll/scroll_window.h"
#include "game/defs/forward.h"
#include "game/dialogs/trials/trials_campaign_scroll_item.h"
#include "game/dialogs/trials/trials_dialog_panel.h"
#include "game/names.h"

namespace game
{

class TrialsCampaignFiltersPanel;
class TrialsCampaignPlayerItem;
class TrialsDetails;

// The campaigns that wait for players, and all about the selected one. A private one is joined by its code.
class TrialsJoinPanel : public TrialsDialogPanel
{
public:
    TrialsJoinPanel();
    Callback<void()> OnBack;
    // The view points at text held elsewhere, so a receiver that needs the code after the call
    // must copy it.
    Callback<void(std::string_view code)> OnJoin;

    void Show() override;
    void Hide() override;
    void Layout(std::int32_t width, std::int32_t height) override;
    std::string Title() const override;
    void Refreshed() override;
    engine::GamepadElements GetAllGamepadElements() const override;
    bool OnGamepadOwnerButton(engine::GamepadButton button, engine::GamepadButtonMode mode) override;
    bool OnGamepadOwnerAxis(engine::GamepadAxis axis, engine::GamepadAxisMode mode, Vector2 stick) override;

private:
    void GoBack() { OnBack(); }
    void FillList();
    void FillRow(TrialsCampaignScrollItem& row, TrialsCampaignDef* const& campaign);
    void Select(TrialsCampaignDef& campaign);
    void ShowSelected();
    void ShowFee(const TrialsDifficultyDef& difficulty);
    bool CanPay() const;
    void FlipSort();
    void ToggleFilters();
    void JoinSelected();
    void JoinByCode();
    void TypeCode();
    void ShowPrompts() const;
    void Refresh();
    void ShowAge();

    Ref<engine::DrawableButton> backButton;
    Ref<engine::Drawable> listHeading;
    Ref<engine::Drawable> listFrame;
    std::array<Ref<engine::Drawable>, 4> columnTitles;
    Ref<engine::DrawableButton> sortButton;
    Ref<engine::DrawableButton> filterButton;
    Ref<engine::ScrollWindow<TrialsCampaignDef*, TrialsCampaignScrollItem>> list;
    Ref<engine::Drawable> emptyText;

    Ref<engine::Drawable> codeFrame;
    Ref<engine::Drawable> codeLabel;
    Ref<engine::TextField> code;
    Ref<engine::DrawableButton> codeButton;
    Ref<engine::Drawable> ageFrame;
    Ref<engine::Drawable> age;
    Ref<engine::DrawableButton> refreshButton;

    Ref<engine::Drawable> selectedHeading;
    Ref<engine::Drawable> selectedFrame;
    Ref<engine::Drawable> selectHint;
    Ref<TrialsDetails> details;
    Ref<engine::Drawable> seatsHeading;
    // One for each possible player, made in the constructor and hidden while nothing is selected.
    std::vector<Ref<TrialsCampaignPlayerItem>> seats;
    Ref<engine::DrawableButton> joinButton;
    Ref<TrialsCampaignFiltersPanel> filters;

    // Runs from Show to Hide, so its being active also means that the panel is shown.
    engine::SimpleTimer everySecond;
    // Not owned. After new data arrives it has to be looked up again or dropped before it is read.
    TrialsCampaignDef* selected = nullptr; // or none
    // Show doesn't reset it, so the order lasts from one showing to the next.
    bool easiestFirst = false;
    // Set by Layout; until then Show leaves the list unfilled.
    Vector2 rowSize;
};

}
