/*
 * Presents a chest pack as a panel with a pile of chests, the number left, an open button and any
 * shiny cards. Init sets the content but holds the pile back until the owner reports through
 * SetIsPastHalfwayDisplayed that the panel is far enough in view. The chests then drop or simply
 * appear, depending on the arrival mode. The pile calls back into Shake and ResetShake, which move
 * the holder of all the parts. Clicks and gamepad presses are passed on to the owner's callbacks.
 */
#include "game/dialogs/package_deals/chest_pack_display.h"

#include "base/text.h"
#include "engine/foundation/engine_settings.h"
#include "engine/ui/gamepad/console_button.h"
#include "engine/ui/gamepad/gamepad_button.h"
#include "engine/ui/kit.h"
#include "game/defs/items/chest_type_def.h"
#include "game/dialogs/generic_dialog_background.h"
#include "game/dialogs/package_deals/chest_pack_shiny_display.h"
#include "game/dialogs/shop/chest_drop_display.h"
#include "game/game_text.h"
#include "game/user/features/user_chest_handler.h"
#include "game/widgets/ui_constants.h"

#include <numbers>

namespace game
{

namespace
{

constexpr Vector2 buttonSize{130, 50};

// An easing function that swings 13 half waves and returns to its start, since the sine is 0 at
// both ends. The swing shrinks from full strength to 0.4 of it. Halfway through, with a change of
// 10, the sine is 1 and the factor 0.7, so the offset is 7.
float FadingShake(float t, float start, float change, float duration)
{
    const float part = t / duration;
    return start + change * std::sin(13 * std::numbers::pi_v<float> * part) * (1 - 0.6f * part);
}

}

ChestPackDisplay::ChestPackDisplay()
    : holder(New<Drawable>()),
      background(New<GenericDialogBackground>(game::Text("open_chest_pack"_sym, "Open Chest Pack"), 0, 0, nullptr)),
      chestsDisplay(
          New<ChestDropDisplay>(Bind<&ChestPackDisplay::ResetShake>(this), Bind<&ChestPackDisplay::Shake>(this))),
      shinyDisplay(New<ChestPackShinyDisplay>())
{
    // All parts go into the holder, so a shake can move them together without touching the
    // position that the owner gave this display.
    addChild(holder);
    background->OnCloseClicked = Bind<&ChestPackDisplay::CloseClicked>(this);
    chestsDisplay->StartDropSizeForNumChests = {{0, 10}, {25, 15}};
    holder->addChild(background);
    holder->addChild(chestsDisplay);
    chestsLeftText = engine::AddLabel(*holder, "", "Zhavarr22", {.outlined = true});
    const std::string open = game::Text("CHESTPACKDISPLAY_OPEN_A_TEXT"_sym, "Open a Chest");
    openButton = engine::AddButton(*holder, "Button_SimpleBlue", open, buttonSize);
    openButton->SetUseDropShadow(true);
    openButton->SetDropShadowTint(UIConstants::ButtonColors::BlueShadow);
    openButton->OnClick = Bind<&ChestPackDisplay::OpenClicked>(this);
    holder->addChild(shinyDisplay);
    if (engine::IsConsole()) {
        openButton->SetVisible(false);
        consoleOpenButton = New<engine::ConsoleButton>();
        consoleOpenButton->Init(engine::ConsoleButtonData(engine::GamepadButton::A, base::Concat("$", open)));
        holder->addChild(consoleOpenButton);
    }
}

std::int32_t ChestPackDisplay::NumShiny() const
{
    return shinyDisplay->NumShiny();
}

// A null pack is allowed and leaves the panel without cards, count or chests.
void ChestPackDisplay::Init(OstvarsGameController* controller, ChestPack* shown, Chests how)
{
    pack = shown;
    arrival = how;
    shinyDisplay->Init(controller, pack ? ChestPackShinyDisplay::EntriesOf(*pack) : ChestPackShinyDisplay::Entries());
    shinyDisplay->SetVisible(NumShiny() > 0);
    engine::ChangeText(*chestsLeftText,
        pack ? base::Concat(pack->ChestsRemaining(), " / ", pack->TotalChests, " ",
                   game::Text("CHESTPACKDIALOG_CHESTS_REMAINING_TEXT"_sym, "Chests Remaining"))
             : std::string());
    // Removes the previous pack's pile at once, because CheckShowPacks may not put a new one there
    // until later.
    chestsDisplay->ClearChests();
    Layout(DisplayWidth, NumShiny() > 0 ? 550 : 250);
    CheckShowPacks();
}

void ChestPackDisplay::SetIsPastHalfwayDisplayed(bool to)
{
    // Acts only when the value changes, so repeating the same one doesn't start the drop again.
    if (std::exchange(isPastHalfwayDisplayed, to) != to)
        CheckShowPacks();
}

// Called from both Init and the setter, since either the pack or the visibility may come last. The
// pile appears once both are there.
void ChestPackDisplay::CheckShowPacks()
{
    if (!isPastHalfwayDisplayed || !pack)
        return;
    if (arrival == Chests::Drop)
        chestsDisplay->DropChests(pack->ChestType->ID, pack->ChestsRemaining());
    else
        chestsDisplay->DisplayChests(pack->ChestType->ID, pack->ChestsRemaining());
}

void ChestPackDisplay::Layout(std::int32_t width, std::int32_t height)
{
    DisplayWidth = width;
    DisplayHeight = height;
    background->Layout(width, height);
    constexpr std::int32_t edge = 20;
    const std::int32_t inside = width - 2 * edge;
    shinyDisplay->Layout(inside, std::min(height - 2 * edge, std::int32_t(float(inside) * 0.4f)));
    const float cardsY = float(height - shinyDisplay->DisplayHeight() - 15);
    shinyDisplay->SetPosition({float(width - shinyDisplay->DisplayWidth) / 2, cardsY});
    const std::int32_t pileHeight = height - shinyDisplay->DisplayHeight() + 100;
    chestsDisplay->Layout(inside, pileHeight, false);
    // The pile ends 30 above the cards, and the row with count and button starts 60 above them, so
    // they overlap. With a height of 550 and cards 200 high, cardsY is 335, the pile runs from
    // -145 to 305, and the row from 275 to 325.
    chestsDisplay->SetPosition({float(edge), cardsY - 30 - float(pileHeight)});
    // Only one of the two buttons is visible, and the row must be centred around that one.
    engine::Drawable& open = consoleOpenButton ? static_cast<engine::Drawable&>(*consoleOpenButton)
                                               : static_cast<engine::Drawable&>(*openButton);
    engine::Row(10, {chestsLeftText, open}).PlaceInMiddleOf({0, cardsY - 60, float(width), buttonSize.y});
}

void ChestPackDisplay::Shake(float strength)
{
    // Swings around 0, the holder's resting height, so a new shake doesn't add to what is left of
    // an earlier one.
    shakeTween.Init(Bind<&Drawable::SetY>(holder), FadingShake, 0, strength, 0.7f);
    shakeTween.OnFinish = Bind<&ChestPackDisplay::ResetShake>(this);
}

void ChestPackDisplay::ResetShake()
{
    // Stopped first, or a running tween would move the holder away from 0 again.
    shakeTween.Stop();
    holder->SetY(0);
}

// Returns true only for presses of A and B, which it has dealt with. Other modes and buttons are
// reported as unhandled.
bool ChestPackDisplay::OnGamepadOwnerButton(engine::GamepadButton button, engine::GamepadButtonMode mode)
{
    if (mode != engine::GamepadButtonMode::Down)
        return false;
    if (button == engine::GamepadButton::A)
        OpenClicked();
    else if (button == engine::GamepadButton::B)
        CloseClicked();
    else
        return false;
    return true;
}

}
