/*
 * Lists the account's patrons as rows and shows the chosen one as a scrolling column of sections.
 * Show fills the rows and requests details, RowSelected binds the sections to a patron, and
 * account events or the loaded details refresh them while the panel is attached. Update keeps the
 * section heights current and finishes a pending jump to a shop item, which has to wait for the
 * details and for the menu to own the gamepad. Purchases of perks are requested on leaving a
 * patron and on hiding the panel.
 */
#include "game/console/panels/patrons/console_modal_patron_panel.h"

#include "engine/core/gamepad_button.h"
#include "engine/display/drawable_button.h"
#include "engine/ui/gamepad/gamepad_button.h"
#include "engine/ui/gamepad/gamepad_manager.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/console/menu/console_modal_menu_dialog.h"
#include "game/console/menu/console_selector.h"
#include "game/console/panels/patrons/console_patron_section.h"
#include "game/defs/progress/patron_def.h"
#include "game/defs/progress/patron_shop_item_def.h"
#include "game/dialogs/patron_shop_panel.h"
#include "game/dialogs/patron_summary_panel.h"
#include "game/dialogs/patrons/influence_summary_display.h"
#include "game/dialogs/patrons/patron_challenges_panel.h"
#include "game/dialogs/patrons/patron_perks_panel.h"
#include "game/game_text.h"
#include "game/hud/notices/track_challenge_toggle.h"
#include "game/user/account/user_data.h"
#include "game/user/account/user_event_dispatcher.h"
#include "game/user/features/user_patron_handler.h"

namespace game
{

using engine::GamepadButton;

namespace
{

// The values index the sections array, so their order must match the order in which the
// constructor fills it.
enum Place : std::uint8_t { Summary, Perks, Shop, Challenges }; // of the sections

UserPatronHandler& Patrons()
{
    return UserData::Instance().PatronHandler();
}

}

ConsoleModalPatronPanel::ConsoleModalPatronPanel(ConsoleModalMenuDialog& menu)
    : ConsoleSelectorPanel(menu),
      summary(New<PatronSummaryPanel>()),
      perks(New<PatronPerksPanel>()),
      shop(New<PatronShopPanel>()),
      sections{New<ConsolePatronSection>(game::Text("SUMMARY_TEXT"_sym, "Summary"), *summary),
          New<ConsolePatronSection>(game::Text("PERKS_TEXT"_sym, "Perks"), *perks),
          New<ConsolePatronSection>(game::Text("SHOP_TEXT"_sym, "Shop"), *shop),
          New<ConsolePatronSection>(game::Text("CHALLENGES_TEXT"_sym, "Challenges"), *New<PatronChallengesPanel>())},
      column(New<ConsoleSections>())
{
    addChild(column);
    column->StopsAtSections = true;
    UserEventDispatcher& events = UserData::Instance().EventDispatcher();
    // A changed patron selects its row anew, because its unlocked state decides how many sections
    // there are; changed amounts need no more than a refresh.
    events.PatronChanged.Add(Bind<&ConsoleModalPatronPanel::PatronChanged>(this));
    events.PatronInfluenceChanged.Add(Bind<&ConsoleModalPatronPanel::AmountChanged>(this));
    events.PatronCurrencyChanged.Add(Bind<&ConsoleModalPatronPanel::AmountChanged>(this));
}

// --- Patrons

void ConsoleModalPatronPanel::Show()
{
    const std::vector<Ref<PatronDef>>& patrons = Patrons().AllPatrons();
    // A row's index is the patron's index in AllPatrons; RowSelected and ShowShopItem rely on that
    // too.
    List().SetRows(std::int32_t(patrons.size()), Bind(this, [](ConsoleSelectorRow& row, std::int32_t index) {
        const PatronDef& patron = *Patrons().AllPatrons()[std::size_t(index)];
        row.Init({.GraphicID = patron.SmallPortraitGraphicID, .Name = patron.Name});
    }));
    // Set before the request, so that an answer arriving at once would still clear it in
    // DetailsLoaded.
    isLoading = true;
    Patrons().GetPatronDetails(Bind<&ConsoleModalPatronPanel::DetailsLoaded>(this));
}

// Also what the pointer has bought without entering the patron.
void ConsoleModalPatronPanel::Hide()
{
    ConsoleSelectorPanel::Hide();
    Patrons().RequestPurchasePatronPerks();
}

void ConsoleModalPatronPanel::RowSelected(std::int32_t row)
{
    patron = Patrons().AllPatrons()[std::size_t(row)];
    // Sections that a locked patron does not show are initialised as well, since AmountChanged and
    // DetailsLoaded refresh them without looking at the lock.
    for (const Ref<ConsolePatronSection>& section : sections)
        section->Init(Controller(), *patron);
    // For a locked patron the range ends at begin() + 1, which leaves just the summary.
    column->SetSections({sections.begin(), patron->Unlocked() ? sections.end() : sections.begin() + 1});
}

bool ConsoleModalPatronPanel::Shows(std::int32_t id) const
{
    return AttachedToRoot() && patron && patron->ID == id;
}

void ConsoleModalPatronPanel::PatronChanged(std::int32_t id)
{
    if (Shows(id))
        RowSelected(List().Selected());
}

void ConsoleModalPatronPanel::AmountChanged(std::int32_t id)
{
    if (!Shows(id))
        return;
    for (const Place place : {Summary, Perks, Shop}) // refused perks are taken back
        sections[place]->Refresh();
}

void ConsoleModalPatronPanel::DetailsLoaded()
{
    isLoading = false;
    if (AttachedToRoot() && patron)
        for (const Ref<ConsolePatronSection>& section : sections)
            section->Refresh();
}

void ConsoleModalPatronPanel::ShowShopItem(PatronShopItemDef& item)
{
    const std::vector<Ref<PatronDef>>& patrons = Patrons().AllPatrons();
    // The item's patron has to be in AllPatrons, as its offset from the beginning is taken as the
    // row.
    const auto seller = std::ranges::find(patrons, item.PatronID, [](const Ref<PatronDef>& one) { return one->ID; });
    List().Select(std::int32_t(seller - patrons.begin()), true);
    Enter();
    // Only remembered here; SelectWanted does the scrolling from a later Update.
    wanted = &item;
}

// Once the menu has slid in and the wares are there.
void ConsoleModalPatronPanel::SelectWanted()
{
    if (!wanted || isLoading || engine::GamepadManager::Instance().ActiveOwner() != &Menu())
        return;
    // Taken out before the next check, so the jump is tried once: if the patron is locked or has
    // been left by now, the wish is dropped instead of firing later.
    const Ref<PatronShopItemDef> item = std::exchange(wanted, nullptr);
    if (!Entered() || !patron->Unlocked())
        return;
    column->ScrollTo(*sections[Shop], true);
    shop->ScrollToItem(*item);
    // Must come before centering, so that the column works with the section's new height.
    sections[Shop]->Update(); // it may list more now
    column->CenterSelection(true);
}

void ConsoleModalPatronPanel::Update(float)
{
    if (!patron)
        return;
    for (const Ref<ConsolePatronSection>& section : sections)
        section->Update();
    perks->Summary().OnConsolePanelSelected(IsWithin(*perks));
    SelectWanted();
}

void ConsoleModalPatronPanel::LayoutContent(const Rect& area)
{
    constexpr float margin = 8; // at the sides
    // Set before the column is laid out, because the section reads it when it works out its
    // height.
    sections[Summary]->LeastHeight = area.height; // the summary fills the first page
    column->SetPosition({area.x + margin, area.y});
    column->Layout(std::int32_t(area.width - 2 * margin), std::int32_t(area.height));
}

// --- Gamepad

bool ConsoleModalPatronPanel::IsWithin(const engine::Drawable& section)
{
    // Climbs from the selected element through its parents until it meets the section or runs out.
    // With nothing selected, or an element that is no Drawable, the cast gives null and the answer
    // is false.
    const auto* node = dynamic_cast<const engine::Drawable*>(engine::GamepadManager::Instance().SelectedElement());
    while (node && node != &section)
        node = node->Parent();
    return node;
}

engine::GamepadElements ConsoleModalPatronPanel::ContentElements() const
{
    return column->Elements();
}

void ConsoleModalPatronPanel::Leaving()
{
    TrackChallengeToggle::HideToolTip();
    column->ScrollTo(*sections[Summary], false);
    Patrons().RequestPurchasePatronPerks();
}

bool ConsoleModalPatronPanel::ContentButton(GamepadButton button, engine::GamepadButtonMode mode)
{
    if (button == GamepadButton::X && IsWithin(*perks))
        return perks->Summary().OnGamepadButton(button, mode);
    if (button != GamepadButton::Y || !Entered() || !patron->Unlocked())
        return false;
    // The right stick scrolls to the shop without selecting anything there.
    const bool hasSelection = engine::GamepadManager::Instance().SelectedElement();
    // A selection outside the shop refuses the button; with no selection it is enough that the
    // shop is attached.
    if (hasSelection ? !IsWithin(*shop) : !shop->AttachedToRoot())
        return false;
    // One press toggles once: repeats of a held button and other modes are still consumed below,
    // but change nothing.
    if (mode == engine::GamepadButtonMode::Down && !engine::GamepadManager::Instance().IsRepeatedButtonHold()) {
        shop->ToggleHidden();
        sections[Shop]->Update();
        column->CenterSelection(true);
    }
    return true;
}

bool ConsoleModalPatronPanel::ContentAxis(engine::GamepadAxis axis, engine::GamepadAxisMode mode, Vector2 stick)
{
    // Up means that y outweighs x to either side: {0.3, 0.8} counts, {0.8, 0.3} and {0, -1} do
    // not.
    const bool isUp = axis == engine::GamepadAxis::LeftStick && mode == engine::GamepadAxisMode::Impulse
        && stick.y > std::abs(stick.x);
    // The shop is asked only for an upward impulse, and if it declines, the column handles the
    // stick as usual.
    if (!isUp || !shop->GoUpToFirstItem())
        return column->OnAxis(axis, mode, stick);
    column->CenterSelection(false);
    return true;
}

}
