/*
 * Lists the favors and shows what the selected one is good for: tiers of blessings if it is
 * permanent, otherwise the window that converts it. RowSelected rebuilds the content for a favor,
 * while ShowAmounts only renews the numbers and keeps the rows. Buying, taking back and converting
 * go through the shared deals object, whose callbacks lead back to these two methods. ForceConvert
 * puts the panel into a state in which buttons are swallowed until the conversion is done or the
 * panel is shown anew.
 */
#include "game/console/panels/blessings/console_modal_blessing_panel.h"

#include "base/text.h"
#include "engine/core/gamepad_button.h"
#include "engine/core/util/utils_geometry.h"
#include "engine/foundation/utils_number.h"
#include "engine/ui/gamepad/console_button.h"
#include "engine/ui/gamepad/gamepad_manager.h"
#include "engine/ui/kit.h"
#include "game/console/menu/console_look.h"
#include "game/console/menu/console_modal_menu_dialog.h"
#include "game/console/menu/console_sections.h"
#include "game/console/menu/console_selector.h"
#include "game/console/panels/blessings/console_blessing_tier.h"
#include "game/defs/progress/reset_currency_def.h"
#include "game/defs/progress/reset_tier_def.h"
#include "game/dialogs/blessings/blessing_store_convert_window.h"
#include "game/dialogs/blessings/favor_deals.h"
#include "game/game_text.h"

namespace game
{

using engine::GamepadButton;

namespace
{

constexpr float headerHeight = 70, margin = 16;
constexpr Vector2 convertSize{935, 590}; // the size of the desktop's dialog

std::string Amount(double amount)
{
    return base::Concat("x", engine::Utils::FormatBigNumber(amount));
}

void Fill(ConsoleSelectorRow& row, const ResetCurrencyDef& favor)
{
    // A name such as "Someone's Favor" is listed as "Someone"; a name without that ending stays
    // whole.
    row.Init({.GraphicID = favor.GraphicID,
        .Name = base::Replace(favor.Name, "'s Favor", ""),
        .Amount = Amount(favor.CurrentAmount)});
}

}

ConsoleModalBlessingPanel::ConsoleModalBlessingPanel(ConsoleModalMenuDialog& menu)
    : ConsoleSelectorPanel(menu),
      deals(New<FavorDeals>()),
      header(New<engine::Drawable>()),
      available(engine::AddLabel(*header, "", "Zhavarr26", {.outlined = true})),
      spent(engine::AddLabel(*header, "", "Zhavarr26", {.outlined = true})),
      resetPrompt(New<engine::ConsoleButton>()),
      tierList(New<ConsoleSections>()),
      convertWindow(New<BlessingStoreConvertWindow>(convertSize)),
      comingSoon(engine::AddLabel(*this, game::Text("BLESSINGSSTOREDIALOG_COMING_SOON_TEXT"_sym, "Coming Soon"),
          "Zhavarr36", {.outlined = true}))
{
    resetPrompt->Init(engine::ConsoleButtonData(
        GamepadButton::X, "$ " + game::Text("PATRONPERKSPANEL_RESET_TEXT"_sym, "Reset"), "Zhavarr26"));
    header->addChild(resetPrompt);
    for (engine::Drawable* const part : std::initializer_list<engine::Drawable*>{header, tierList, convertWindow})
        addChild(part);
    deals->OnChanged = Bind<&ConsoleModalBlessingPanel::ShowAmounts>(this);
    deals->OnConverted = Bind<&ConsoleModalBlessingPanel::Converted>(this);
    // The answer can come when the panel has been taken away or the menu closed, and is then
    // ignored. Among the blessings only the numbers are renewed, because RowSelected would replace
    // the rows, including the one the player is on. Otherwise the favor is built up afresh.
    deals->OnRefused = Bind(this, [this] {
        if (!HasParent() || !Menu().Active())
            return;
        if (Entered() && current->IsPermanent)
            ShowAmounts();
        else
            RowSelected(List().Selected());
    });
    convertWindow->SetOnConvert(Bind<&FavorDeals::Convert>(deals.Get()));
}

// --- Showing and hiding

void ConsoleModalBlessingPanel::Show()
{
    // Ends a forced conversion that was left over, which also calls its callback, before the
    // ordinary list replaces the one that included the forced favor.
    EndForcing();
    ListFavors(nullptr);
}

// "also" is a favor that has to be in the list for a forced conversion, or null if there is none.
void ConsoleModalBlessingPanel::ListFavors(const ResetCurrencyDef* also)
{
    favors = FavorDeals::ShownFavors(also);
    // The function given here looks up favors by row whenever a row is filled, so the vector must
    // be replaced before the number of rows is.
    List().SetRows(std::int32_t(favors.size()),
        Bind(this, [this](ConsoleSelectorRow& row, std::int32_t index) { Fill(row, *favors[std::size_t(index)]); }));
}

void ConsoleModalBlessingPanel::Hide()
{
    ConsoleSelectorPanel::Hide();
    convertWindow->UnPauseAfterConvert();
    // Both hold references to the tiers, so both are emptied to let them go. RowSelected creates
    // new ones.
    tierList->SetSections({});
    tiers.clear();
}

void ConsoleModalBlessingPanel::Update(float elapsed)
{
    for (const Ref<ConsoleBlessingTier>& tier : tiers)
        tier->Animate(elapsed);
    if (convertWindow->Visible())
        convertWindow->Update(elapsed);
    // The favor may be gone without a conversion here, when the account was read again.
    if (isForced && current->CurrentAmount <= 0)
        Converted();
}

// --- The selected favor

void ConsoleModalBlessingPanel::RowSelected(std::int32_t row)
{
    // Everything below, and most other methods, read current, so it is set first. The row has to
    // be a valid index into favors.
    current = favors[std::size_t(row)];
    // Each favor gets a new title object; without this the old one would stay in the header
    // beneath it.
    if (title)
        title->RemoveFromParent();
    title = ConsoleLook::AddSectionTitle(*header, current->Name);
    tiers.clear();
    for (const ResetTierDef* const tier : FavorDeals::TiersOf(*current))
        tiers.push_back(New<ConsoleBlessingTier>(*tier, Bind<&FavorDeals::Buy>(deals.Get())));
    tierList->SetSections({tiers.begin(), tiers.end()});
    // Only for a permanent favor that has no tiers. One that is converted shows the window in the
    // same place.
    comingSoon->SetVisible(current->IsPermanent && tiers.empty());
    convertWindow->SetVisible(!current->IsPermanent);
    resetPrompt->SetVisible(current->IsPermanent);
    if (current->IsPermanent)
        convertWindow->UnPauseAfterConvert();
    else
        convertWindow->Init(&Controller(), *current);
    // Comes last because it places the new title and refreshes the new tiers.
    ShowAmounts();
}

void ConsoleModalBlessingPanel::ShowAmounts()
{
    const auto show = [](engine::Drawable& label, std::string_view what, double amount) {
        label.SetTextWithHighlightFormating(
            base::Concat(what, " {", Amount(amount), "}"), ConsoleLook::Value, "Zhavarr26");
    };
    show(*available, game::Text("available"_sym, "Available"), current->CurrentAmount);
    show(*spent, game::Text("SPENT_TEXT"_sym, "Spent"), current->AmountSpent);
    // There is nothing to take back until something has been spent.
    resetPrompt->SetEnabled(current->AmountSpent > 0);
    // The labels' widths change with the amounts, so the header is arranged again.
    PlaceHeader();
    List().Refresh();
    for (const Ref<ConsoleBlessingTier>& tier : tiers)
        tier->Refresh();
}

void ConsoleModalBlessingPanel::LayoutContent(const Rect& area)
{
    headerArea = {area.x + margin, area.y, area.width - 2 * margin, headerHeight};
    PlaceHeader();
    const Rect below{headerArea.x, headerArea.Bottom(), headerArea.width, area.Bottom() - headerArea.Bottom()};
    tierList->SetPosition(below.Position());
    tierList->Layout(std::int32_t(below.width), std::int32_t(below.height));
    engine::Arrangement(comingSoon).PlaceInMiddleOf(below);
    // The window keeps its proportions. In an area of 800 by 500 the limits are 800 / 935 = 0.86
    // and 484 / 590 = 0.82; the smaller one counts, and the window, then about 767 wide, starts 16
    // from the left.
    const float scale = engine::Utils::FindScaleToFit(convertSize.x, convertSize.y, below.width, below.height - margin);
    convertWindow->SetScale(scale);
    convertWindow->SetPosition(below.Position() + Vector2{std::floor((below.width - convertSize.x * scale) / 2), 0});
}

void ConsoleModalBlessingPanel::PlaceHeader()
{
    // The springs share the free width, which keeps the title at the left and the reset prompt at
    // the right.
    engine::Row(0, {title, engine::Spring(), available, engine::Spring(), spent, engine::Spring(), resetPrompt})
        .PlaceIn(headerArea);
}

// --- Converting

void ConsoleModalBlessingPanel::ForceConvert(ResetCurrencyDef& currency, Callback<void()> done)
{
    onForcedDone = std::move(done);
    // A favor that becomes nothing must not lock the player in.
    isForced = !currency.GetAllConvertToCurrencies().empty();
    // The forced favor is added explicitly, so that the search in the next line finds it even if
    // it would not be listed otherwise.
    ListFavors(&currency);
    List().Select(std::int32_t(std::ranges::find(favors, &currency) - favors.begin()), true);
    Enter();
    // If the favor could not be entered, for example because its amount is 0, or has nothing to
    // become, done is called right away. The caller therefore isn't left waiting.
    if (!Entered() || !isForced)
        EndForcing();
}

// Only a forced conversion leads back to the list by itself.
void ConsoleModalBlessingPanel::Converted()
{
    // The flag is cleared and done is called before the player is led back to the list. The favor
    // is then selected again, since its amount is no longer the one shown.
    if (isForced) {
        EndForcing();
        Leave();
    }
    RowSelected(List().Selected());
}

void ConsoleModalBlessingPanel::EndForcing()
{
    isForced = false;
    // The member is emptied before the call, so done runs once. If it starts another forced
    // conversion, the callback stored by that one is kept.
    std::exchange(onForcedDone, {})();
}

// --- Gamepad

bool ConsoleModalBlessingPanel::MayEnter() const
{
    // A permanent favor needs a tier to go to, whatever its amount, as blessings can be looked at
    // without any. The others need something to convert.
    return current->IsPermanent ? !tiers.empty() : current->CurrentAmount > 0;
}

// At the first blessing, wherever the player was the last time.
void ConsoleModalBlessingPanel::Entering()
{
    if (!current->IsPermanent)
        return;
    // Relies on MayEnter having refused a permanent favor without tiers; front() needs at least
    // one.
    tierList->ScrollTo(*tiers.front(), true);
    engine::GamepadManager& gamepads = engine::GamepadManager::Instance();
    gamepads.AddElement(GetDefaultGamepadElement());
    gamepads.SelectElement(GetDefaultGamepadElement());
}

// Also called when the menu closes, so that no purchase is lost.
void ConsoleModalBlessingPanel::Leaving()
{
    deals->Send();
}

engine::GamepadElements ConsoleModalBlessingPanel::ContentElements() const
{
    return current->IsPermanent ? tierList->Elements() : convertWindow->GamepadElements();
}

bool ConsoleModalBlessingPanel::ContentButton(GamepadButton button, engine::GamepadButtonMode mode)
{
    // While forced, each button counts as handled, so none of them leads out. Pressing one flashes
    // the window's note.
    if (isForced) {
        if (mode == engine::GamepadButtonMode::Down)
            convertWindow->FlashNote();
        return true;
    }
    // Other parties may have earned some since it was selected.
    if (button == GamepadButton::A && mode == engine::GamepadButtonMode::Down && !Entered() && current)
        RowSelected(List().Selected());
    // The A from above ends here too and is reported as not handled, so the caller can still act
    // on it.
    if (button != GamepadButton::X || mode != engine::GamepadButtonMode::Down || !current || !current->IsPermanent)
        return false;
    // Holding X takes back once, not again with every repeat. X counts as handled even if the
    // prompt is disabled.
    if (!engine::GamepadManager::Instance().IsRepeatedButtonHold() && resetPrompt->Enabled())
        deals->TakeBack(*current);
    return true;
}

bool ConsoleModalBlessingPanel::ContentAxis(engine::GamepadAxis axis, engine::GamepadAxisMode mode, Vector2 stick)
{
    // Only the tiers scroll. The stick may move before a favor was selected, hence the check for
    // null.
    return current && current->IsPermanent && tierList->OnAxis(axis, mode, stick);
}

}
