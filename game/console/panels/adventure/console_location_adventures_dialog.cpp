/*
 * Lets a player with a gamepad pick an adventure from a list, read its details and hold A to start
 * it. The constructor takes away the parts of the base dialog that it replaces, SetDetails fills
 * in the selected adventure and calls Layout, and Layout places the parts and renews the prompts.
 * IsForced depends on whether the start prompt is visible, so SetDetails settles that before
 * Layout. While a start is forced, the stick and the buttons other than A just flash the demand,
 * except for a B that closes the speech.
 */
#include "game/console/panels/adventure/console_location_adventures_dialog.h"

#include "base/text.h"
#include "engine/core/gamepad_button.h"
#include "engine/display/drawable_button.h"
#include "engine/display/sprite/simple_sprite.h"
#include "engine/display/text/uniform_scaled_graphic.h"
#include "engine/ui/gamepad/console_button.h"
#include "engine/ui/gamepad/gamepad_button.h"
#include "engine/ui/gamepad/gamepad_manager.h"
#include "engine/ui/kit.h"
#include "engine/ui/scroll/scroll_window.h"
#include "game/console/menu/console_hold_prompt.h"
#include "game/console/menu/console_look.h"
#include "game/console/panels/adventure/console_details_panel.h"
#include "game/defs/campaigns/adventure_def.h"
#include "game/dialogs/campaign_map/location_adventure_list_item.h"
#include "game/dialogs/campaign_select/campaign_objective_details_panel.h"
#include "game/dialogs/settings/titled_checkbox.h"
#include "game/game_text.h"
#include "game/user/features/special_event_token_info.h"

#include <numbers>

namespace game
{

using engine::GamepadButton;
using engine::GamepadButtonMode;

namespace
{

// On a screen of 1920 x 1080.
constexpr Vector2 size{1440, 880};
constexpr float border = 14, gap = 12, margin = 24, bottomHeight = 104, tokenSize = 48;
constexpr float aboveRing = 12; // the ring round a held button is larger than its icon
constexpr std::int32_t listWidth = 466, itemGap = 4;
constexpr float heightOfNothing = 300; // without an adventure

}

ConsoleLocationAdventuresDialog::ConsoleLocationAdventuresDialog(engine::Drawable* parentClip)
    : LocationAdventuresDialog(parentClip),
      ground(engine::AddBox(*this, {}, Color::Black)),
      detailsFrame(engine::AddPanel(*this, "ConsoleBorder")),
      details(New<ConsoleDetailsPanel>(ConsoleDetailsPanel::About::Offered)),
      start(
          New<ConsoleHoldPrompt>(GamepadButton::A, game::Text("start_adventure"_sym, "Start Adventure"), "Zhavarr36")),
      token(engine::AddIcon(*this, "", {tokenSize, tokenSize})),
      tokenCost(engine::AddLabel(*this, "", "Zhavarr36", {.outlined = true})),
      reason(engine::AddLabel(*this, "", "Zhavarr30", {.width = 1, .align = "center", .outlined = true})),
      demand(engine::AddLabel(*this,
          game::Text("CONSOLELOCATIONADVENTURESDIALOG_YOU_ARE_TEXT"_sym, "You are being forced to start!"), "Zhavarr20",
          {.outlined = true, .color = Color::White}))
{
    background->LoadFromGraphicName("ConsoleDialogBorder");
    // The two checkboxes leave the display but still hold the state of the filters: ToggleFilter
    // clicks them and ShowPrompts reads them.
    for (engine::Drawable* const part : std::initializer_list<engine::Drawable*>{
             detailsPanel, divider, horzDivider, close, hideCompleteVariants, hideLockedVariants})
        part->RemoveFromParent();
    addChildAt(ground, 0);
    addChild(details);
    addChild(start);
    start->OnHeld = Bind<&ConsoleLocationAdventuresDialog::StartSelectedAdventure>(this);
    noAdventuresText->SetText(std::string(noAdventuresText->Text()), "Zhavarr30", "center");
    scrollBoxWidth = listWidth;
    SetClickBackgroundToClose(false);
}

void ConsoleLocationAdventuresDialog::SetDetails(AdventureDef* adventure)
{
    // A hold that began on one adventure must not run on and start the next one.
    start->Stop();
    for (engine::Drawable* const part :
        std::initializer_list<engine::Drawable*>{details, detailsFrame, start, token, tokenCost, reason})
        part->SetVisible(adventure);
    if (!adventure)
        return Layout(0, 0);
    details->Init(*party, *adventure);
    std::string obstacle = CampaignObjectiveDetailsPanel::GetReplacementText(*party, *adventure);
    // The event token text is asked for only if nothing else stands in the way, so one reason is
    // shown at a time.
    if (obstacle.empty())
        obstacle = CampaignObjectiveDetailsPanel::GetEventTokenText(*adventure);
    engine::ChangeText(*reason, obstacle);
    reason->SetVisible(!obstacle.empty());
    // The prompt and the reason exclude each other. Layout calls IsForced, which reads this
    // visibility, so it has to be set by then.
    start->SetVisible(obstacle.empty());
    const SpecialEventTokenInfo* const cost
        = adventure->CostsTokens() ? CampaignObjectiveDetailsPanel::TokenOf(*adventure) : nullptr;
    // The price belongs to the start prompt and is hidden along with it when there is an obstacle.
    for (const bool isShown = cost && obstacle.empty();
        engine::Drawable* const part : std::initializer_list<engine::Drawable*>{token, tokenCost})
        part->SetVisible(isShown);
    if (cost) {
        token->SetGraphicByID(cost->GraphicID);
        engine::ChangeText(*tokenCost, base::Concat("x", adventure->EventTokenCost));
    }
    // Layout takes its sizes from the constants and the visible parts and doesn't read its
    // arguments, hence the zeros.
    Layout(0, 0);
}

void ConsoleLocationAdventuresDialog::Hide(bool instant)
{
    // The hold and the flash are ended first, so that neither goes on while the dialog is being
    // hidden.
    start->Stop();
    flash.Stop();
    LocationAdventuresDialog::Hide(instant);
}

// --- Layout

void ConsoleLocationAdventuresDialog::Layout(std::int32_t, std::int32_t)
{
    const bool hasList = scrollPanel->Visible();
    // Without the list the dialog is narrower by the list and one gap: 1440 - 466 - 12 = 962.
    const Vector2 whole{hasList ? size.x : size.x - listWidth - gap, allAdventures.empty() ? heightOfNothing : size.y};
    background->SetWidth(whole.x);
    background->SetHeight(whole.y);
    ConsoleLook::FillFrame(*ground, whole, Color::FromHex(0x150d24), Color::FromHex(0x150d24));
    float left = border;
    if (hasList) {
        scrollPanel->SetPosition({border, border});
        SetScrollItemSizes();
        const float listHeight = whole.y - 2 * border;
        scrollPane->Layout(listWidth, std::int32_t(listHeight), 1, {0, itemGap});
        noAdventuresText->SetTextAreaWidth(whole.x - 2 * border); // there are no details then, either
        noAdventuresText->SetPosition({0, (listHeight - noAdventuresText->TextHeight()) / 2});
        left += listWidth + gap;
    }
    // The details get the same width either way: 1440 - 14 - 492 = 934 beside the list, and 962 -
    // 14 - 14 = 934 without it.
    const Rect area{left, border, whole.x - border - left, whole.y - 2 * border};
    detailsFrame->SetPosition(area.Position());
    detailsFrame->SetWidth(area.width);
    detailsFrame->SetHeight(area.height);
    // At the full height of 880 the area is 852 high, and 852 - 104 - 48 = 700 remain for the
    // details.
    const float width = area.width - 2 * margin, room = area.height - bottomHeight - 2 * margin;
    details->Layout(width);
    // Details 1000 high are shrunk to 0.7 in a room of 700; shorter ones keep their size and
    // aren't enlarged.
    const float scale = std::min(1.f, room / std::max(details->Height(), 1.f)); // patrons may write long restrictions
    details->SetScale(scale);
    // Shrinking leaves part of the width free, and half of that goes to the left: 886 * 0.3 / 2 is
    // about 133.
    details->SetPosition({area.x + margin + width * (1 - scale) / 2, area.y + margin});
    reason->SetTextAreaWidth(width);
    // This is decided before the column is arranged, and again at each Layout, so a change in what
    // is demanded needs a new Layout to be seen.
    demand->SetVisible(IsForced());
    engine::Column(aboveRing, {demand, engine::Row(gap, {start, token, tokenCost, reason})}, engine::Across::Middle)
        .PlaceInMiddleOf({area.x, area.Bottom() - bottomHeight, area.width, bottomHeight});

    // The prompts are laid out while these hold the unscaled size. Afterwards they are replaced by
    // the size on the screen: at a scale of 0.5 a width of 1440 becomes 720.
    DialogWidth = std::int32_t(whole.x);
    DialogHeight = std::int32_t(whole.y);
    ShowPrompts();
    const float screenScale = ConsoleLook::Scale();
    SetScale(screenScale);
    scaleAfterTransition = {screenScale, screenScale};
    DialogWidth = std::int32_t(whole.x * screenScale);
    DialogHeight = std::int32_t(whole.y * screenScale);
}

void ConsoleLocationAdventuresDialog::ShowPrompts()
{
    std::vector<engine::ConsoleButtonData> prompts;
    // A prompt names what the press will do, so a filter that is on offers to show the adventures
    // again.
    if (HasFilters())
        prompts = {engine::ConsoleButtonData(GamepadButton::X,
                       "$"
                           + (hideLockedVariants->Selected()
                                   ? game::Text("show_locked_adventures"_sym, "Show Locked Adventures")
                                   : game::Text("hide_locked_adventures"_sym, "Hide Locked Adventures"))),
            engine::ConsoleButtonData(GamepadButton::Y,
                "$"
                    + (hideCompleteVariants->Selected()
                            ? game::Text("show_completed_adventures"_sym, "Show Completed Adventures")
                            : game::Text("hide_completed_adventures"_sym, "Hide Completed Adventures")))};
    // Closing isn't offered while the player is forced to start.
    SetBottomContextMenu(prompts, !IsForced(), "ConsoleContextBG", true, game::Text("CLOSE_TEXT"_sym, "Close"));
    LayoutBottomContextMenu();
}

void ConsoleLocationAdventuresDialog::ResolutionChanged(std::int32_t width, std::int32_t height)
{
    // Layout takes up the new screen scale and renews DialogWidth and DialogHeight before the base
    // class handles the change.
    Layout(0, 0);
    LocationAdventuresDialog::ResolutionChanged(width, height);
}

// --- The tutorial

// Only while that is possible: there must be a way on.
bool ConsoleLocationAdventuresDialog::IsForced() const
{
    // MustStart may be unset, so it is tested before it is called.
    return start->Visible() && MustStart && MustStart();
}

void ConsoleLocationAdventuresDialog::FlashDemand()
{
    // A flash that is under way isn't restarted; otherwise repeated input would hold the tint near
    // its beginning.
    if (!flash.Active())
        flash.Init(Bind<&ConsoleLocationAdventuresDialog::TintDemand>(this), engine::SimpleTween::EaseLinear, 0,
            std::numbers::pi_v<float>, 0.5f);
}

void ConsoleLocationAdventuresDialog::TintDemand(float part)
{
    // From 0 to pi the sine rises to 1 and falls back to 0. The label thus goes from its own color
    // to pure red at half time and back, with no tint left over at the end.
    const float others = 1 - std::sin(part);
    demand->SetTint({1, others, others, 1});
}

// --- Gamepad

engine::IGamepadElement* ConsoleLocationAdventuresDialog::GetDefaultGamepadElement() const
{
    // The result is null if the selected adventure has no row among those shown, for example after
    // a filter has hidden it.
    for (LocationAdventureListItem* const item : scrollPane->ShownRows())
        if (item->CurrentDef() == selectedAdventure)
            return item;
    return nullptr;
}

bool ConsoleLocationAdventuresDialog::OnGamepadOwnerButton(GamepadButton button, GamepadButtonMode mode)
{
    if (button == GamepadButton::A) {
        // The prompt is given each mode, not just the press, because a hold also has to learn of
        // the release.
        if (start->Visible())
            start->Press(mode);
        // Pressing A is what is demanded, so the press itself brings no flash; other modes do as
        // long as the start is still forced.
        if (mode != GamepadButtonMode::Down && IsForced())
            FlashDemand();
        return true;
    }
    // Repeats of a held button don't count, or holding X would switch the filter back and forth.
    const bool isPressed
        = mode == GamepadButtonMode::Down && !engine::GamepadManager::Instance().IsRepeatedButtonHold();
    // The order matters: CloseSpeech acts when it is called, so it is reached only by a fresh
    // press of B, and it comes before the forced case so that this press can end the demand.
    if (isPressed && button == GamepadButton::B && CloseSpeech && CloseSpeech())
        Layout(0, 0); // nothing is demanded any longer
    else if (IsForced())
        FlashDemand();
    else if (!isPressed)
        return false;
    else if (button == GamepadButton::B)
        CloseClicked();
    else if (button == GamepadButton::X && HasFilters())
        ToggleFilter(*hideLockedVariants);
    else if (button == GamepadButton::Y && HasFilters())
        ToggleFilter(*hideCompleteVariants);
    else
        return false;
    return true;
}

// The rows are others then. A variant that is hidden now leads to its adventure, or else to that one's free play.
void ConsoleLocationAdventuresDialog::ToggleFilter(TitledCheckbox& filter)
{
    // The click can change selectedAdventure, so this reference keeps the earlier one for the
    // comparison.
    const Ref<AdventureDef> before = selectedAdventure;
    filter.Clicked();
    // A variant and a free play belong together if they share a VariantAdventureID: for a variant
    // with 5, the repeatable adventure that also has 5 is the one to select.
    const auto isFreePlay = [&](const Ref<AdventureDef>& other) {
        return other->IsRepeatable() && other->VariantAdventureID == before->VariantAdventureID;
    };
    if (before && before->IsVariant() && selectedAdventure != before
        && selectedAdventure->ID != before->VariantAdventureID)
        if (const auto found = std::ranges::find_if(availableAdventures, isFreePlay);
            found != availableAdventures.end()) {
            AdventureItemSelected(*found, true);
            scrollPane->CenterItem(*found, true);
        }
    // The element is looked up after the filter has run, since the row selected before may be
    // gone.
    engine::GamepadManager::Instance().AddElement(GetDefaultGamepadElement());
    engine::GamepadManager::Instance().SelectElement(GetDefaultGamepadElement());
}

bool ConsoleLocationAdventuresDialog::OnGamepadOwnerAxis(
    engine::GamepadAxis axis, engine::GamepadAxisMode mode, Vector2 stick)
{
    // Returning true uses up the movement, so the selection can't leave the adventure that has to
    // be started.
    if (IsForced()) {
        FlashDemand();
        return true;
    }
    if (axis != engine::GamepadAxis::LeftStick || mode != engine::GamepadAxisMode::Impulse)
        return false;
    engine::GamepadManager& gamepads = engine::GamepadManager::Instance();
    // Moving the selection alone doesn't choose an adventure; the click on the newly selected row
    // does that.
    if (gamepads.Moved(stick, false))
        if (auto* const item = dynamic_cast<LocationAdventureListItem*>(gamepads.SelectedElement()))
            item->Clicked();
    return true;
}

}
