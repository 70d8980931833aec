/*
 * Tells the player that one kind of chest has run out and offers the way to the shop. ShouldShow
 * answers whether that applies to a chest type; Show fills in the texts and pictures, stacks them
 * by their measured heights and opens the dialog. The yes button closes it and opens the shop for
 * the chest type that Show remembered, while the no button just closes it.
 */
#include "game/dialogs/shop/purchase_more_chests_dialog.h"

#include "engine/foundation/engine_settings.h"
#include "engine/ui/gamepad/gamepad_button.h"
#include "engine/ui/kit.h"
#include "game/app/game.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/defs/items/chest_type_def.h"
#include "game/dialogs/game_dialogs.h"
#include "game/dialogs/open_chest/chest_pity_timer_display.h"
#include "game/game_text.h"
#include "game/user/account/user_data.h"
#include "game/user/features/user_chest_handler.h"
#include "game/widgets/ui_constants.h"

namespace game
{

namespace
{

constexpr float width = 420, chestSide = 160, gap = 20;
constexpr Vector2 buttonSize{140, 40}, barSize{120, 12};

std::string Naming(const ChestTypeDef& chest, Symbol key)
{
    return game::Text(key, "Text Not Found", {{"chest_name", chest.NamePlural}});
}

}

PurchaseMoreChestsDialog::PurchaseMoreChestsDialog(Drawable* parentClip)
    : Dialog(parentClip),
      background(engine::AddPanel(*this, "BGThick")),
      chestGraphic(engine::AddIcon(*this, "", {chestSide, chestSide})),
      titleText(
          engine::AddLabel(*this, "", "Zhavarr26", {.width = width - 2 * gap, .align = "center", .outlined = true})),
      text(engine::AddLabel(*this, "", "Verdana14", {.width = width * 0.8f, .align = "center"})),
      pityTimerDisplay(New<ChestPityTimerDisplay>()),
      pityText(engine::AddLabel(
          *this, "", "Verdana14", {.width = width * 0.8f, .align = "center", .color = UIConstants::Purple}))
{
    addChild(pityTimerDisplay);
    yesButton = engine::AddButton(*this, "Button_SimpleGreen", game::Text("visit_shop"_sym), buttonSize);
    noButton = engine::AddButton(*this, "Button_SimpleRed", game::Text("no_thanks"_sym), buttonSize);
    yesButton->OnClick = Bind<&PurchaseMoreChestsDialog::YesClicked>(this);
    noButton->OnClick = Bind<&PurchaseMoreChestsDialog::NoClicked>(this);
    // The dialog names no gamepad elements to move between, so on a console each answer gets a
    // button of its own.
    if (engine::IsConsole()) {
        yesButton->SetConsoleButton(engine::GamepadButton::A, 0, false, false);
        noButton->SetConsoleButton(engine::GamepadButton::B, 0, false, false);
    }
}

bool PurchaseMoreChestsDialog::ShouldShow(const ChestTypeDef& chest)
{
    // Both halves matter: with chests left there is nothing to tell, and without an offer in the
    // shop the yes button would lead nowhere.
    const UserChestHandler& chests = UserData::Instance().ChestHandler();
    return chests.GetChestCount(chest.ID, PackMode::PackChests) == 0 && chests.IsChestAvailableInShop(chest.ID);
}

void PurchaseMoreChestsDialog::Show(ChestTypeDef& chest)
{
    // Kept as a plain pointer for YesClicked, so the definition has to live at least until the
    // player has answered.
    chestDef = &chest;
    engine::ChangeText(*titleText, Naming(chest, "out_of_chest_title"_sym));
    engine::ChangeText(*text, Naming(chest, "out_of_chest_description"_sym));
    chestGraphic->SetGraphicByID(chest.StoreGraphicID);
    pityTimerDisplay->Init(chest);
    pityTimerDisplay->Layout(barSize.x, barSize.y);
    // A negative timer stands for no pity text. The label is emptied then, as it may still hold
    // the text of the chest shown before.
    engine::ChangeText(*pityText, chest.GetPityTimer() < 0 ? "" : chest.GetPityString());
    // Comes after the texts, whose heights it measures, and before ShowDialog, so that the dialog
    // opens with its final size.
    Layout();
    ShowDialog();
}

void PurchaseMoreChestsDialog::Layout()
{
    // The texts are 0.8 of the width, so a tenth on the left centres them: 42 units, then 336 of
    // text, out of 420.
    const float textX = width * 0.1f;
    titleText->SetPosition({gap, gap});
    // Each part starts where the one above ends, with heights rounded up to whole units. A title
    // 29.4 high counts as 30, which puts the chest at 20 + 30 + 20 = 70 and the text at 70 + 160 +
    // 20 = 250.
    chestGraphic->SetPosition({(width - chestSide) / 2, titleText->Y() + std::ceil(titleText->TextHeight()) + gap});
    text->SetPosition({textX, chestGraphic->Y() + chestSide + gap});
    pityTimerDisplay->SetPosition({(width - barSize.x) / 2, text->Y() + std::ceil(text->TextHeight()) + gap});
    pityText->SetPosition({textX, pityTimerDisplay->Y() + barSize.y + 2});
    const float buttonsY = pityText->Y() + std::ceil(pityText->TextHeight()) + gap;
    engine::Row(gap, {yesButton, noButton}).PlaceInMiddleOf({0, buttonsY, width, buttonSize.y});
    background->SetWidth(width);
    // The background ends one gap below the buttons, and the dialog takes its size from it, so
    // this height has to be set before DialogHeight is read.
    background->SetHeight(buttonsY + buttonSize.y + gap);
    DialogWidth = std::int32_t(width);
    DialogHeight = std::int32_t(background->Height());
}

void PurchaseMoreChestsDialog::YesClicked()
{
    Hide();
    // There may be no running party; the shop then gets a null controller.
    QuellaneGameInstance* const party = Game::Instance().ActiveValdrunsInstance();
    GameDialogs::Instance().ShowChestInShopDialog(
        "purchase_more_dialog", party ? party->Controller() : nullptr, chestDef);
}

bool PurchaseMoreChestsDialog::OnGamepadOwnerButton(engine::GamepadButton button, engine::GamepadButtonMode mode)
{
    // Whichever takes the press first ends the chain; the base dialog sees just what both buttons
    // have refused.
    return yesButton->OnGamepadButton(button, mode) || noButton->OnGamepadButton(button, mode)
        || Dialog::OnGamepadOwnerButton(button, mode);
}

}
