/*
 * Hosts the choice of heroes and the two item pages in one frame and switches between them.
 * ShowItem picks the page by the item's rarity, and ShowPage brings it up and renews the gamepad's
 * state. Whether the dialog was opened for one item decides what going back means: closing, or
 * returning to the choice. Input goes to the page on show first, and the frame gets the buttons
 * that it leaves unhandled.
 */
#include "game/dialogs/legendary/legendary_dialog.h"

#include "engine/core/gamepad_button.h"
#include "engine/foundation/engine_settings.h"
#include "engine/ui/gamepad/console_button.h"
#include "engine/ui/gamepad/gamepad_manager.h"
#include "engine/ui/kit.h"
#include "game/defs/items/loot_def.h"
#include "game/dialogs/game_dialogs.h"
#include "game/dialogs/generic_dialog_background.h"
#include "game/dialogs/legendary/legendary_epic_card_panel.h"
#include "game/dialogs/legendary/legendary_hero_panel.h"
#include "game/dialogs/legendary/legendary_legendary_card_panel.h"
#include "game/dialogs/panel_holder.h"
#include "game/game_text.h"
#include "game/user/account/user_data.h"
#include "game/user/features/user_legendary_handler.h"

namespace game
{

namespace
{

constexpr float margin = 26;
constexpr Vector2 faqSize{160, 32};

// With a gamepad the title stands within the frame.
Vector2 FullSize()
{
    return {1200, engine::IsConsole() ? 702.f : 680.f};
}

}

LegendaryDialog::LegendaryDialog(engine::Drawable* parentClip)
    : FramedDialog(parentClip, game::Text("legendary_forge_title"_sym, "Legendary Forge"), FullSize()),
      heroes(New<LegendaryHeroPanel>()),
      forge(New<LegendaryEpicCardPanel>()),
      upgrade(New<LegendaryLegendaryCardPanel>()),
      panels(New<PanelHolder>())
{
    heroes->OnChoose = Bind<&LegendaryDialog::ShowItem>(this);
    forge->OnBack = Bind<&LegendaryDialog::GoBack>(this);
    // After forging, the same item comes back as legendary, so ShowItem now opens the page for
    // upgrades.
    forge->OnForged = Bind<&LegendaryDialog::ShowItem>(this);
    upgrade->OnBack = Bind<&LegendaryDialog::GoBack>(this);
    upgrade->OnChanged = Bind<&LegendaryDialog::Refresh>(this);
    // The close button calls the base's Hide directly, because the Hide of this class may only
    // return to the choice.
    Frame().OnCloseClicked = Bind<&LegendaryDialog::CloseFromAnyPage>(this);
    const float top = Frame().BottomOfTitleBar() + 8;
    panels->SetPosition({margin, top});
    // The pages get what the margins and the title bar leave. With a title bar that ends at 60 and
    // a height of 680, top is 68 and the room is 1148 by 586.
    const Vector2 room = FullSize() - Vector2{2 * margin, top + margin};
    panels->Layout(std::int32_t(room.x), std::int32_t(room.y));
    addChild(panels);
    const Ref<engine::DrawableButton> faq
        = engine::AddButton(*this, "Button_SimpleGreen", game::Text("how_to_play_faq"_sym, "How to Play/FAQ"), faqSize,
            {Frame().CloseButtonLeft() - faqSize.x - 8, Frame().CloseButtonBottom() - faqSize.y});
    faq->OnClick = Bind<&LegendaryDialog::ShowFAQ>(this);
    if (engine::IsConsole())
        faq->SetConsoleButton(engine::GamepadButton::Y);
    SetButtonAction(engine::GamepadButton::Y, Bind<&LegendaryDialog::ShowFAQ>(this));
    UserData::Instance().LegendaryHandler().OnCostReduced.Add(Bind<&LegendaryDialog::Refresh>(this));
}

void LegendaryDialog::Show(LootDef* item)
{
    // An item below epic has no page of its own, so it is treated like none and the dialog opens
    // with the choice.
    isAboutOneItem = item && item->RarityValue() >= Rarity::Epic;
    if (isAboutOneItem)
        ShowItem(*item);
    else
        ShowPage(*heroes);
    ShowDialog();
}

void LegendaryDialog::Hide(bool instant)
{
    // Only an open dialog that began with the choice and now shows an item steps back instead of
    // closing. An instant hide, or one that is already under way, goes to the base.
    const bool showsItem = Active() && !IsHiding() && panels->Shown() != heroes;
    if (showsItem && !isAboutOneItem && !instant) {
        // GoBack leaves this call out, since it returns to the page of heroes that the player came
        // from.
        heroes->ForgetPage();
        ShowPage(*heroes);
    } else
        FramedDialog::Hide(instant);
}

// To the page of heroes from which the item was chosen.
void LegendaryDialog::GoBack()
{
    // This does close the dialog, because Hide steps back only when isAboutOneItem is false.
    if (isAboutOneItem)
        Hide();
    else
        ShowPage(*heroes);
}

void LegendaryDialog::FinishHide()
{
    FramedDialog::FinishHide();
    // The page and the remembered place in the list are dropped only once the dialog has gone, so
    // the next opening starts afresh.
    panels->Close();
    heroes->ForgetPage();
}

void LegendaryDialog::ResolutionChanged(std::int32_t newWidth, std::int32_t newHeight)
{
    if (engine::IsConsole())
        FitOnConsole(FullSize());
    FramedDialog::ResolutionChanged(newWidth, newHeight);
}

// --- Pages

void LegendaryDialog::ShowPage(DialogPanel& page)
{
    // The holder must change pages first: the dialog's gamepad elements come from the page on
    // show, and the names of the buttons depend on it.
    panels->Show(page);
    engine::GamepadManager::Instance().RefreshOwner();
    NameGamepadButtons();
}

void LegendaryDialog::NameGamepadButtons()
{
    if (!engine::IsConsole())
        return;
    const bool showsHeroes = panels->Shown() == heroes;
    std::vector<engine::ConsoleButtonData> prompts;
    if (showsHeroes)
        prompts.emplace_back(engine::GamepadButton::RightBump, "$ " + game::Text("filters"_sym, "Filters"));
    // B says "Back" in the filters and on an item that was chosen here. It says "Close" on the
    // plain list and on an item for which the dialog was opened.
    const bool leadsBack = showsHeroes ? heroes->InFilters() : !isAboutOneItem;
    prompts.emplace_back(engine::GamepadButton::B,
        "$" + (leadsBack ? game::Text("back"_sym, "Back") : game::Text("CLOSE_TEXT"_sym, "Close")));
    SetBottomContextMenu(prompts, false);
    FitOnConsole(FullSize());
}

void LegendaryDialog::ShowItem(LootDef& item)
{
    // The cast gives both branches a common type, the base of the two pages. Whatever is not
    // legendary goes to the forge, so callers should pass only epic items or better.
    LegendaryCardPanel* const page
        = item.RarityValue() == Rarity::Legendary ? static_cast<LegendaryCardPanel*>(upgrade.Get()) : forge.Get();
    page->SetItem(item);
    ShowPage(*page);
}

// Levels, bonuses or costs have changed.
void LegendaryDialog::Refresh()
{
    // The handler can report a lower cost at any time, also while the dialog is closed or closing.
    if (Active() && !IsHiding())
        panels->Refresh();
}

void LegendaryDialog::ShowFAQ()
{
    GameDialogs::Instance().ShowFAQDialog(
        game::Text("how_to_play_faq"_sym, "How to Play/FAQ"), game::Text("legendary_faq"_sym));
}

// --- Gamepad

engine::GamepadElements LegendaryDialog::GetAllGamepadElements() const
{
    return panels->GetAllGamepadElements();
}

engine::IGamepadElement* LegendaryDialog::GetDefaultGamepadElement() const
{
    return panels->GetDefaultGamepadElement();
}

bool LegendaryDialog::OnGamepadOwnerButton(engine::GamepadButton button, engine::GamepadButtonMode mode)
{
    // The state must be read before the page handles the button, which may open or close the
    // filters and so change what B does.
    const bool wasInFilters = heroes->InFilters(), isHandled = panels->OnGamepadOwnerButton(button, mode);
    if (heroes->InFilters() != wasInFilters)
        NameGamepadButtons();
    return isHandled || FramedDialog::OnGamepadOwnerButton(button, mode);
}

bool LegendaryDialog::OnGamepadOwnerAxis(engine::GamepadAxis axis, engine::GamepadAxisMode mode, Vector2 stick)
{
    const bool wasInFilters = heroes->InFilters(), isHandled = panels->OnGamepadOwnerAxis(axis, mode, stick);
    if (heroes->InFilters() != wasInFilters)
        NameGamepadButtons();
    return isHandled;
}

}
