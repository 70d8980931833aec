/*
 * Asks how many chests of a pack to open and hands the answer to the caller's callback, without
 * opening any itself. Show stores the pack and the callback, fills the texts, brings up a slider
 * if there is a choice, and lays everything out. Moving the slider changes currentAmount, which
 * OpenClicked later reports. Mouse buttons and gamepad actions end in the same two handlers, and
 * both go through Answer. The dialog is reused between packs, so Show has to renew whatever an
 * earlier one left behind.
 */
#include "game/dialogs/package_deals/chest_pack_dialog.h"

#include "base/text.h"
#include "engine/foundation/engine_settings.h"
#include "engine/ui/gamepad/console_button.h"
#include "engine/ui/gamepad/gamepad_button.h"
#include "engine/ui/kit.h"
#include "game/app/game_settings.h"
#include "game/defs/items/chest_type_def.h"
#include "game/dialogs/generic_dialog_background.h"
#include "game/dialogs/package_deals/chest_pack_shiny_display.h"
#include "game/dialogs/shop/chest_drop_display.h"
#include "game/dialogs/widgets/slider.h"
#include "game/game_text.h"
#include "game/user/features/user_chest_handler.h"
#include "game/widgets/ui_constants.h"

namespace game
{

using engine::EngineSettings;

namespace
{

constexpr std::int32_t fixedWidth = 750, heightAlone = 375, heightWithCards = 675,
                       consoleHeight = 640; // with cards, since the menu below needs room
constexpr Vector2 buttonSize{100, 50}, sliderSize{400, 24};

}

ChestPackDialog::ChestPackDialog(Drawable* parentClip)
    : Dialog(parentClip),
      background(New<GenericDialogBackground>(
          game::Text("open_chest_pack"_sym, "Open Chest Pack"), fixedWidth, heightAlone, nullptr)),
      chestsDisplay(New<ChestDropDisplay>()),
      shinyDisplay(New<ChestPackShinyDisplay>())
{
    background->OnCloseClicked = Bind<&ChestPackDialog::CloseClicked>(this);
    chestsDisplay->StartDropSizeForNumChests = {{0, 10}, {25, 15}};
    addChild(background);
    addChild(chestsDisplay);
    const engine::LabelLook line{.width = float(fixedWidth), .align = "center", .outlined = true};
    chestsLeftText = engine::AddLabel(*this, "", "Zhavarr22", line);
    openCountText = engine::AddLabel(*this, "", "Zhavarr18", line);
    openButton = engine::AddButton(*this, "Button_SimpleBlue", game::Text("OPEN_TEXT"_sym, "Open"), buttonSize);
    openButton->MatchTextSize = false;
    openButton->SetUseDropShadow(true);
    openButton->SetDropShadowTint(UIConstants::ButtonColors::BlueShadow);
    openButton->OnClick = Bind<&ChestPackDialog::OpenClicked>(this);
    addChild(shinyDisplay);
    SetClickBackgroundToClose(true);
    SetButtonAction(engine::GamepadButton::A, Bind<&ChestPackDialog::OpenClicked>(this));
    SetButtonAction(engine::GamepadButton::B, Bind<&ChestPackDialog::CloseClicked>(this));
    // On consoles the ordinary button is only hidden. Layout still positions it, and LayoutConsole
    // takes the height of its replacement from there.
    if (engine::IsConsole()) {
        openButton->SetVisible(false);
        consoleOpenButton = New<engine::ConsoleButton>();
        addChild(consoleOpenButton);
        SetBottomContextMenu({}, true, "ConsoleContextBG", true, game::Text("CLOSE_TEXT"_sym, "Close"));
    }
}

void ChestPackDialog::Show(
    OstvarsGameController* controller, const ChestPack& shown, Callback<void(bool open, std::int32_t amount)> answer)
{
    pack = const_cast<ChestPack*>(&shown); // opened chests are counted in it
    continueAction = std::move(answer);
    // Stays 1 if no slider is shown, so that opening then means a single chest.
    currentAmount = 1;
    shinyDisplay->Init(controller, ChestPackShinyDisplay::EntriesOf(*pack));
    const bool hasCards = shinyDisplay->NumShiny() > 0;
    shinyDisplay->SetVisible(hasCards);
    engine::ChangeText(*chestsLeftText,
        base::Concat(pack->ChestsRemaining(), " / ", pack->TotalChests, " ",
            game::Text("CHESTPACKDIALOG_CHESTS_REMAINING_TEXT"_sym, "Chests Remaining")));
    // With only one chest left there is nothing to choose.
    const bool hasChoice = GameSettings::Instance().QOLUpdate && pack->ChestsRemaining() > 1;
    if (hasChoice && !slider) {
        slider = New<Slider>();
        slider->OnChange = Bind<&ChestPackDialog::SliderChanged>(this);
        addChildAt(slider, getChildIndex(shinyDisplay)); // whose enlarged card covers it
    }
    // A slider made for an earlier pack stays a child of the dialog, so it must be hidden again
    // for a pack without a choice.
    if (slider)
        slider->SetVisible(hasChoice);
    if (hasChoice) {
        slider->Init(1, 1, pack->ChestsRemaining());
        slider->SetShowValue(false);
        slider->SetShowButtons(true);
        slider->Layout(std::int32_t(sliderSize.x), std::int32_t(sliderSize.y));
    }
    // Comes after the slider's visibility is set, which it tests, and before Layout, which
    // measures the text it writes.
    UpdateBodyText();
    Layout(fixedWidth, !hasCards ? heightAlone : engine::IsConsole() ? consoleHeight : heightWithCards);
    chestsDisplay->DisplayChests(pack->ChestType->ID, pack->ChestsRemaining());
    ShowDialog();
}

// Without a visible slider the question is left blank, as there is no amount to confirm. Otherwise
// an amount of 1 uses a text of its own with the singular name.
void ChestPackDialog::UpdateBodyText()
{
    if (!slider || !slider->Visible())
        return engine::ChangeText(*openCountText, "");
    const ChestTypeDef& type = *pack->ChestType;
    engine::ChangeText(*openCountText,
        currentAmount == 1 ? game::Text("open_1_chest"_sym, "Open 1 $chestName?", {{"$chestName", type.Name}})
                           : game::Text("open_amount_chests"_sym, "Open $amount $chestNamePlural?",
                                 {{"$amount", currentAmount}, {"$chestNamePlural", type.NamePlural}}));
}

void ChestPackDialog::SliderChanged(std::int32_t amount)
{
    currentAmount = amount;
    UpdateBodyText();
    // The new text may wrap differently and change its height, which moves the slider and the
    // button below it. The dialog's own size stays the same.
    Layout(DialogWidth, DialogHeight);
}

// Places things relative to the top of the cards, which stand 15 above the bottom edge. With a
// height of 675 and cards 260 high, cardsY is 400 and the pile is 515 high. It then runs from -270
// to 245, so it starts above the dialog and ends 10 below the top of the first text line, at 235.
void ChestPackDialog::Layout(std::int32_t width, std::int32_t height)
{
    DialogWidth = width;
    DialogHeight = height;
    background->Layout(width, height);
    constexpr std::int32_t edge = 20;
    const std::int32_t inside = width - 2 * edge;
    shinyDisplay->Layout(inside, std::min(height - 2 * edge, std::int32_t(float(inside) * 0.4f)));
    const std::int32_t cardsHeight = shinyDisplay->DisplayHeight();
    const float cardsY = float(height - cardsHeight - 15);
    shinyDisplay->SetPosition({float(width - shinyDisplay->DisplayWidth) / 2, cardsY});
    const std::int32_t pileHeight = height - cardsHeight + 100;
    chestsDisplay->Layout(inside, pileHeight, false);
    chestsDisplay->SetPosition({float(edge), cardsY - 155 - float(pileHeight)});

    constexpr float gap = 10;
    chestsLeftText->SetPosition({0, cardsY - 165});
    openCountText->SetPosition({0, chestsLeftText->Y() + std::ceil(chestsLeftText->TextHeight()) + gap});
    // From here y runs down the column. A visible slider pushes the button down by its height and
    // a gap, and a hidden one takes no room.
    float y = openCountText->Y() + std::ceil(openCountText->TextHeight()) + gap;
    if (slider && slider->Visible()) {
        slider->SetPosition({(float(width) - sliderSize.x) / 2, y});
        y += sliderSize.y + gap;
    }
    openButton->SetPosition({(float(width) - buttonSize.x) / 2, y});
    if (consoleOpenButton)
        LayoutConsole();
}

// Adjusts what Layout has just placed and relies on being called at its end. The pile is moved by
// 30 from its current position, so running this twice without a fresh Layout would move it twice.
void ChestPackDialog::LayoutConsole()
{
    const std::string_view font = EngineSettings::Instance().ScreenHeight < 1080 ? "Zhavarr20" : "Zhavarr26";
    // Gives the label its own text back in another font. The text is copied into a string first,
    // so that it doesn't depend on the label's storage while that is being replaced.
    chestsLeftText->SetText(std::string(chestsLeftText->Text()), font, "center");
    consoleOpenButton->Init(
        engine::ConsoleButtonData(engine::GamepadButton::A, base::Concat("$", game::Text("open"_sym, "Open")), font));
    consoleOpenButton->SetPosition({(float(DialogWidth) - consoleOpenButton->Width()) / 2, openButton->Y()});
    chestsDisplay->SetY(chestsDisplay->Y() + 30);
    LayoutBottomContextMenu();
}

// --- The answer

void ChestPackDialog::Answer(bool open, std::int32_t amount)
{
    // The dialog is told to hide before the callback runs, so the caller can go on to whatever
    // comes next without closing it first.
    Hide();
    continueAction.CallOnce(open, amount);
}

void ChestPackDialog::OpenClicked()
{
    Answer(true, currentAmount);
}

void ChestPackDialog::CloseClicked()
{
    // A refusal is reported too, with an amount of 0, so the caller hears of either choice.
    Answer(false, 0);
}

engine::GamepadElements ChestPackDialog::GetAllGamepadElements() const
{
    if (engine::IGamepadElement* const element = GetDefaultGamepadElement())
        return {element};
    return {};
}

// The slider is the only element to navigate to, since opening and closing have gamepad buttons of
// their own. Without it there is none, and GetAllGamepadElements returns an empty list.
engine::IGamepadElement* ChestPackDialog::GetDefaultGamepadElement() const
{
    return slider && slider->Visible() ? slider.Get() : nullptr;
}

}
