/*
 * Runs a full-screen dialog with a strip of tabs above one page. Show comes first, since it sets
 * the controller that most other methods read. OfferModes then lists the modes possible now,
 * ShowTabs names them in the strip, and ShowPanel puts the page into the holder. A tab's index is
 * an index into that list, so whenever the list changes the strip has to be filled again. Buttons
 * go to the page first, then to the strip, then to the base dialog.
 */
#include "game/console/menu/console_modal_menu_dialog.h"

#include "base/text.h"
#include "engine/core/gamepad_button.h"
#include "engine/foundation/engine_settings.h"
#include "engine/ui/gamepad/gamepad_manager.h"
#include "engine/ui/kit.h"
#include "game/app/game.h"
#include "game/app/game_settings.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/formation/formation.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/battle/ostvars_game_screen.h"
#include "game/console/menu/console_look.h"
#include "game/console/menu/console_modal_menu_selector.h"
#include "game/console/panels/adventure/console_modal_adventure_panel.h"
#include "game/console/panels/blessings/console_modal_blessing_panel.h"
#include "game/console/panels/buffs/console_modal_buff_panel.h"
#include "game/console/panels/events/console_modal_event_panel.h"
#include "game/console/panels/familiars/console_modal_familiar_panel.h"
#include "game/console/panels/heroes/console_modal_valdrun_panel.h"
#include "game/console/panels/inventory/console_modal_inventory_panel.h"
#include "game/console/panels/journal/console_modal_journal_panel.h"
#include "game/console/panels/milestones/console_modal_achievement_panel.h"
#include "game/console/panels/patrons/console_modal_patron_panel.h"
#include "game/console/panels/shop/console_modal_shop3_panel.h"
#include "game/dialogs/collections/console_modal_collection_panel.h"
#include "game/dialogs/game_dialogs.h"
#include "game/dialogs/panel_holder.h"
#include "game/game_text.h"
#include "game/tutorial/tutorial_events.h"
#include "game/user/account/user_analytics_handler.h"
#include "game/user/account/user_data.h"
#include "game/user/features/special_event_handler.h"
#include "game/user/features/user_special_events.h"

namespace game
{

using engine::GamepadButton;
using Mode = ConsoleMenuMode;

namespace
{

// The band ends 10 below the strip and the page begins 20 below it, which leaves 10 between band
// and page.
constexpr float pageGap = 20, bandHeight = ConsoleLook::UnsafeEnd + ConsoleModalMenuSelector::StripHeight + 10;

// Gives each panel class a plain function of the same signature, so that the table of pages can
// hold a pointer to it.
template <class T>
Ref<ConsoleModalPanel> Make(ConsoleModalMenuDialog& menu)
{
    return New<T>(menu);
}

}

struct ConsoleModalMenuDialog::Page {
    Mode mode;
    Symbol key;
    std::string_view name;
    Ref<ConsoleModalPanel> (*make)(ConsoleModalMenuDialog&);
};

// GetPanel and ShowTabs use the mode's number as an index here, so the rows must follow the values
// of ConsoleMenuMode: Shop, the seventh row, has to be 6. A row out of place would open another
// mode's panel. The tabs appear in this order too.
std::span<const ConsoleModalMenuDialog::Page> ConsoleModalMenuDialog::Pages()
{
    static const std::array pages{
        Page{Mode::Adventure, "adventure"_sym, "Adventure", Make<ConsoleModalAdventurePanel>},
        Page{Mode::Blessings, "BLESSINGS_TEXT"_sym, "Blessings", Make<ConsoleModalBlessingPanel>},
        Page{Mode::Buffs, "buffs"_sym, "Buffs", Make<ConsoleModalBuffPanel>},
        Page{Mode::Valdruns, "valdruns"_sym, "Valdruns", Make<ConsoleModalValdrunPanel>},
        Page{Mode::Milestones, "milestones"_sym, "Milestones", Make<ConsoleModalAchievementPanel>},
        Page{Mode::Inventory, "INVENTORY_TEXT"_sym, "Inventory", Make<ConsoleModalInventoryPanel>},
        Page{Mode::Shop, "SHOP_TEXT"_sym, "Shop", Make<ConsoleModalShop3Panel>},
        Page{Mode::Familiars, "FAMILIARS_TEXT"_sym, "Familiars", Make<ConsoleModalFamiliarPanel>},
        Page{Mode::Patrons, "patrons"_sym, "Patrons", Make<ConsoleModalPatronPanel>},
        Page{Mode::Journal, "JOURNAL_TEXT"_sym, "Journal", Make<ConsoleModalJournalPanel>},
        Page{Mode::Event, "event"_sym, "Event", Make<ConsoleModalEventPanel>},
        Page{Mode::Collection, "collections_main_title"_sym, "User Collection", Make<ConsoleModalCollectionPanel>},
    };
    return pages;
}

// The band is built inside the body, so the body has to stay declared before it: members are
// initialised in the order of their declaration.
ConsoleModalMenuDialog::ConsoleModalMenuDialog(engine::Drawable* parentClip)
    : Dialog(parentClip),
      body(New<engine::Drawable>()),
      band(engine::AddPanel(*body, "ConsoleModalSelectorBackground")),
      selector(New<ConsoleModalMenuSelector>()),
      holder(New<PanelHolder>())
{
    addChild(body);
    body->addChild(selector);
    body->addChild(holder);
    selector->OnSelected = Bind<&ConsoleModalMenuDialog::TabSelected>(this);
}

bool ConsoleModalMenuDialog::CanOpenShop()
{
    // Being static, this asks for the active party instead of the controller. Without a party the
    // answer is yes.
    const QuellaneGameInstance* const party = Game::Instance().ActiveValdrunsInstance();
    return !engine::IsConsole() || !party || party->State() != InstanceState::WorldMap;
}

// --- Pages

bool ConsoleModalMenuDialog::IsOffered(Mode mode) const
{
    if (controller->GameInstance().State() == InstanceState::WorldMap)
        return mode == Mode::Blessings;
    if (mode == Mode::Patrons)
        return GameSettings::Instance().PatronSystemEnabled;
    // An active event without a token gets no tab either, as does having no event at all.
    const SpecialEventHandler* const event = UserData::Instance().SpecialEvents().GetActiveEvent();
    return mode != Mode::Event || (event && event->EventToken);
}

void ConsoleModalMenuDialog::OfferModes()
{
    modes.clear();
    for (const Page& page : Pages())
        if (IsOffered(page.mode))
            modes.push_back(page.mode);
}

ConsoleModalPanel& ConsoleModalMenuDialog::GetPanel(Mode mode)
{
    // The lookup leaves an empty entry for a new mode, which is filled at once. Panels are then
    // kept, so a page returns with the same object.
    Ref<ConsoleModalPanel>& panel = panels[mode];
    if (!panel)
        panel = Pages()[std::size_t(mode)].make(*this);
    return *panel;
}

IConsoleShopPanel& ConsoleModalMenuDialog::ShopPanel()
{
    // The cast holds because the Shop row of the table makes this very class; change both
    // together.
    return static_cast<ConsoleModalShop3Panel&>(GetPanel(Mode::Shop));
}

void ConsoleModalMenuDialog::ShowPanel(Mode mode)
{
    currentMode = mode;
    holder->Show(GetPanel(mode));
    // While the menu is still closed, Show opens it afterwards and FinishSlide does the rest.
    if (!Active())
        return;
    // The gamepad's elements come from the page in the holder, and that has just changed.
    engine::GamepadManager::Instance().RefreshOwner();
    // During the slide this is left to FinishSlide, which tells the page that is current by then.
    if (!IsTransitioning())
        GetPanel(mode).MenuShown();
    if (mode == Mode::Valdruns)
        TellTutorial("hero_info");
}

void ConsoleModalMenuDialog::TabSelected(std::int32_t index)
{
    const Mode mode = modes[std::size_t(index)];
    // Reported for a chosen tab only; ShowPanel itself sends nothing when the shop is opened
    // another way.
    if (mode == Mode::Shop)
        UserData::Instance().AnalyticsHandler().SendShopOpenEventContext("console_modal");
    ShowPanel(mode);
}

void ConsoleModalMenuDialog::LeavePage()
{
    const auto page = std::ranges::find(modes, currentMode);
    // With fewer than two modes there is no neighbour to turn to; this also keeps the access below
    // within the list.
    if (IsHiding() || modes.size() < 2)
        return Hide();
    // The left neighbour, or the right one from the first page. With Adventure, Blessings and
    // Buffs offered, Buffs turns to Blessings, and so does Adventure.
    ShowPanel(page == modes.begin() ? page[1] : page[-1]);
    ShowTabs();
}

void ConsoleModalMenuDialog::RefreshActiveEvents()
{
    if (IsHiding())
        return;
    OfferModes();
    // When an event ends while its page is open, the mode drops out of the list and the first page
    // takes over.
    if (std::ranges::find(modes, currentMode) == modes.end() && !modes.empty())
        ShowPanel(modes.front());
    ShowTabs();
}

void ConsoleModalMenuDialog::ShowTabs()
{
    std::vector<std::string> names;
    for (const Mode mode : modes) {
        const Page& page = Pages()[std::size_t(mode)];
        names.push_back(base::ToUpper(game::Text(page.key, page.name)));
    }
    // The position among the offered modes, not the mode's number: with Adventure, Blessings and
    // Shop offered, Shop is 2. The current mode must be in the list by now.
    selector->SetTabs(std::move(names), std::int32_t(std::ranges::find(modes, currentMode) - modes.begin()));
}

// --- Showing and hiding

void ConsoleModalMenuDialog::Show(OstvarsGameController& of, Mode mode, Hero* hero)
{
    if (IsHiding())
        return;
    if (controller != &of)
        holder->Close(); // the page belongs to the other party
    controller = &of;
    OfferModes();
    if (modes.empty())
        return;
    // Set before ShowTabs, which looks up the current mode to mark its tab.
    currentMode = std::ranges::find(modes, mode) == modes.end() ? modes.front() : mode;
    ShowTabs();
    // A lock or a forced adventure from an earlier use ends here, so ForceComplete and
    // ForceConvert have to be called after Show.
    SetLocked(false);
    static_cast<ConsoleModalAdventurePanel&>(GetPanel(Mode::Adventure)).SetForceComplete(false);
    Layout();
    ShowPanel(currentMode);
    if (hero && currentMode == Mode::Valdruns)
        static_cast<ConsoleModalValdrunPanel&>(GetPanel(Mode::Valdruns)).SelectValdrun(*hero);
    // An open menu has only changed its page; the blur and the dialog are already there.
    if (Active())
        return;
    controller->GameScreen().BlurGameScreen(true);
    BlockerInfo = ConsoleLook::Backdrop(0.9f);
    ShowDialog();
}

void ConsoleModalMenuDialog::FinishSlide()
{
    Dialog::FinishSlide();
    // The end of a slide out must not wake the page again.
    if (IsHiding())
        return;
    GetPanel(currentMode).MenuShown();
    // Pages other than the heroes' report an empty clip.
    TellTutorial(currentMode == Mode::Valdruns ? "hero_info" : "");
    controller->GetFormation().HideFormationOverlays(true);
}

// Ends the page's actions at once, also when the game is closed before the menu has left.
void ConsoleModalMenuDialog::Hide(bool instant)
{
    // A second call during the transition would close the page and restore the overlays twice.
    if (!Active() || IsHiding())
        return;
    holder->Close();
    controller->GetFormation().HideFormationOverlays(false);
    Dialog::Hide(instant);
}

void ConsoleModalMenuDialog::FinishHide()
{
    // The blur from Show lasts until the menu has left entirely, while the overlays come back as
    // soon as hiding begins.
    controller->GameScreen().BlurGameScreen(false);
    Dialog::FinishHide();
}

void ConsoleModalMenuDialog::TellTutorial(std::string_view clip) const
{
    if (controller->TutorialActive())
        controller->GetTutorialEvents().FireTutorialClipAvailable(clip);
}

void ConsoleModalMenuDialog::Update(float elapsed)
{
    Dialog::Update(elapsed);
    holder->Update(elapsed);
}

// --- Layout

void ConsoleModalMenuDialog::Layout()
{
    const engine::EngineSettings& screen = engine::EngineSettings::Instance();
    // The dialog itself is measured in real screen size; everything in the body uses the scaled
    // units of ConsoleLook.
    DialogWidth = screen.ScreenWidth;
    DialogHeight = screen.ScreenHeight;
    body->SetScale(ConsoleLook::Scale());
    const Vector2 size = ConsoleLook::ScreenSize();
    const float width = size.x - 2 * ConsoleLook::UnsafeSide;
    band->SetWidth(size.x);
    band->SetHeight(bandHeight);
    selector->SetPosition({ConsoleLook::UnsafeSide, ConsoleLook::UnsafeEnd});
    selector->Layout(width);
    const float top = ConsoleLook::UnsafeEnd + ConsoleModalMenuSelector::StripHeight + pageGap;
    holder->SetPosition({ConsoleLook::UnsafeSide, top});
    // The height left after the top and an equal unsafe margin below. For a height of 1080 that is
    // 1080 - 20 less the strip and twice UnsafeEnd.
    holder->Layout(std::int32_t(width), std::int32_t(size.y - top - ConsoleLook::UnsafeEnd));
}

void ConsoleModalMenuDialog::ResolutionChanged(std::int32_t width, std::int32_t height)
{
    // Comes first so that the base finds the new DialogWidth and DialogHeight.
    Layout();
    Dialog::ResolutionChanged(width, height);
}

// --- Gamepad

void ConsoleModalMenuDialog::ShowBack(bool to)
{
    selector->ShowBack(to);
}

void ConsoleModalMenuDialog::SetLocked(bool to)
{
    isLocked = to;
    selector->SetEnabled(!isLocked);
}

void ConsoleModalMenuDialog::ForceComplete()
{
    if (currentMode != Mode::Adventure)
        return;
    // The strip is disabled and unused buttons are swallowed until Show lifts the lock.
    SetLocked(true);
    static_cast<ConsoleModalAdventurePanel&>(GetPanel(Mode::Adventure)).SetForceComplete(true);
}

void ConsoleModalMenuDialog::ForceConvert(ResetCurrencyDef& currency)
{
    if (IsHiding()) { // the conversion is asked for only once, so wait for the end of the transition
        // Show ignores calls while the menu is hiding, so the dialog is asked for again
        // afterwards. The currency is captured by reference and must live until then.
        OnHideFinish.Add(Bind(
            this, [this, &currency] { GameDialogs::Instance().ShowBlessingsDialog(controller, true, &currency); }));
        return;
    }
    if (currentMode != Mode::Blessings)
        return;
    // Locked before the panel gets the callback: if it called back at once, locking afterwards
    // would leave the menu locked.
    SetLocked(true);
    static_cast<ConsoleModalBlessingPanel&>(GetPanel(Mode::Blessings)).ForceConvert(currency, Bind(this, [this] {
        SetLocked(false);
    }));
}

engine::GamepadElements ConsoleModalMenuDialog::GetAllGamepadElements() const
{
    // The tabs aren't among the elements; the strip gets its buttons in OnGamepadOwnerButton.
    return holder->GetAllGamepadElements();
}

engine::IGamepadElement* ConsoleModalMenuDialog::GetDefaultGamepadElement() const
{
    return holder->GetDefaultGamepadElement();
}

bool ConsoleModalMenuDialog::OnGamepadOwnerButton(GamepadButton button, engine::GamepadButtonMode mode)
{
    // The order matters: the page may use any button, even B or Select. While locked, what it
    // leaves is swallowed here, so neither the strip nor the lines below can leave the page.
    if (holder->OnGamepadOwnerButton(button, mode) || isLocked || selector->OnGamepadButton(button, mode))
        return true;
    // Holding B leaves a part of the page, not the menu.
    if (engine::GamepadManager::Instance().IsRepeatedButtonHold())
        return false;
    if (button == GamepadButton::Select && mode == engine::GamepadButtonMode::Down) {
        Hide();
        return true;
    }
    return Dialog::OnGamepadOwnerButton(button, mode);
}

bool ConsoleModalMenuDialog::OnGamepadOwnerAxis(engine::GamepadAxis axis, engine::GamepadAxisMode mode, Vector2 stick)
{
    // The sticks concern the page alone, so the lock needs no check here.
    return holder->OnGamepadOwnerAxis(axis, mode, stick);
}

}
