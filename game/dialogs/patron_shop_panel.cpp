/*
 * Lists a patron's offers in a scroll window and sells them, either through the server or through
 * the dialogs that take money. Every change of amounts ends in Refresh, whose FillRows builds the
 * list anew from the patron while it reuses the displays and keeps the scroll position. Since a
 * display may stand for another offer afterwards, code that needs an offer across a refresh keeps
 * the offer and looks its display up again by ID. The patron has to be set before Show or Refresh;
 * only Layout copes without one.
 */
#include "game/dialogs/patron_shop_panel.h"

#include "engine/display/mouse_updater.h"
#include "engine/foundation/engine_settings.h"
#include "engine/ui/dialogs/dialog_manager.h"
#include "engine/ui/gamepad/gamepad_input.h"
#include "engine/ui/gamepad/gamepad_manager.h"
#include "engine/ui/kit.h"
#include "engine/ui/scroll/scroll_bar.h"
#include "engine/ui/scroll/scroll_window.h"
#include "game/app/game_settings.h"
#include "game/console/menu/console_modal_menu_dialog.h"
#include "game/defs/items/premium_item_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/defs/progress/patron_def.h"
#include "game/defs/progress/patron_shop_item_def.h"
#include "game/dialogs/game_dialogs.h"
#include "game/dialogs/patrons/patron_price_button.h"
#include "game/dialogs/patrons/patron_shop_chest_display.h"
#include "game/dialogs/patrons/patron_shop_chest_item_display.h"
#include "game/dialogs/patrons/patron_shop_item_display.h"
#include "game/dialogs/shop_currency_summary_display.h"
#include "game/user/account/user_data.h"
#include "game/user/account/user_options.h"
#include "game/user/features/user_package_deals_handler.h"
#include "game/user/features/user_patron_handler.h"

namespace game
{

namespace
{

constexpr std::int32_t gap = 4, rowGap = 8, summaryHeight = 64;
constexpr std::int32_t maskLayer = 52;
constexpr std::size_t firstItemCount = 5;

// Long languages need more lines.
std::int32_t FirstRowHeight()
{
    switch (GameSettings::Instance().Language()) {
    case GameLanguage::German:
        return 250;
    case GameLanguage::French:
    case GameLanguage::Portuguese:
    case GameLanguage::Spanish:
        return 240;
    default:
        return 220;
    }
}

// Rewards that were taken come last.
bool ComesBefore(const PatronShopItemDef* a, const PatronShopItemDef* b)
{
    const auto isTaken = [](const PatronShopItemDef& item) { return item.IsReward() && item.AvailableAmount <= 0; };
    // False sorts before true, so a taken reward of Order 3 comes after an open offer of Order 9;
    // within each group Order decides.
    return std::pair(isTaken(*a), a->Order) < std::pair(isTaken(*b), b->Order);
}

UserPatronHandler& Patrons()
{
    return UserData::Instance().PatronHandler();
}

bool IsUsedUp(const PatronShopItemDef& item)
{
    // An amount of 0 counts only where a limit is set. An offer with neither limit is never used
    // up, and so is never hidden.
    return item.AvailableAmount <= 0 && (item.MaxPerWeek > 0 || item.MaxPurchases > 0);
}

}

PatronShopPanel::PatronShopPanel()
    : frame(engine::AddPanel(*this, "FancyInnerContainerBox")),
      rows(New<Rows>(maskLayer)),
      summary(New<ShopCurrencySummaryDisplay>()),
      firstItems(New<PatronShopChestDisplay>())
{
    // The window gets the very drawables that are added to it and gives nothing back, because
    // firstItems and items own the displays across refills.
    rows->DisplayItemSource = Bind<&PatronShopPanel::Lend>(this);
    rows->DisplayItemReturn = Bind<&PatronShopPanel::TakeBack>(this);
    rows->MaskExpand = {3 * gap, 0, 0, 0}; // the stars of the first row
    firstItems->SliderSliding = Bind<&PatronShopPanel::SliderSliding>(this);
    summary->HideUnavailableItems = Bind<&PatronShopPanel::ToggleHidden>(this);
    summary->OnReset = Bind<&PatronShopPanel::ShopReset>(this);
    summary->SetPosition({gap, gap});
    addChild(rows);
    addChild(summary);
    if (engine::IsConsole())
        rows->ShowWhole();
}

void PatronShopPanel::Show()
{
    Refresh();
    rows->SetScrollPercent(0, true);
}

void PatronShopPanel::Refresh()
{
    summary->Init(*patron, UserOptions::Instance().HideUnavailablePatronItems);
    FillRows();
}

// Only the server knows what can be bought again. Opening the dialog asks it, too.
void PatronShopPanel::ShopReset()
{
    // A reset that comes while the panel is off the tree asks nothing.
    if (AttachedToRoot())
        Patrons().GetPatronDetails(Bind<&PatronShopPanel::Refresh>(this));
}

void PatronShopPanel::Layout(std::int32_t width, std::int32_t height)
{
    summary->Layout(width - 2 * gap, summaryHeight);
    // The list area begins below the summary and its two gaps, at 64 + 8 = 72. A height of 576
    // leaves it 576 - 64 - 12 = 500, so it ends one gap above the bottom.
    const Rect area{gap, summaryHeight + 2 * gap, float(width - 2 * gap), float(height - summaryHeight - 3 * gap)};
    frame->SetPosition(area.Position());
    frame->SetWidth(area.width);
    frame->SetHeight(area.height);
    const std::int32_t listWidth = std::int32_t(area.width) - 3 * gap;
    rows->SetPosition(area.Position() + Vector2{2 * gap, gap});
    rows->Layout(listWidth, std::int32_t(area.height) - 2 * gap, 1, {rowGap, rowGap});
    // Rows stop short of the scroll bar. FillRows lays them out with this width, so the list is
    // filled again after each change of it.
    rowWidth = listWidth - rows->ScrollBarWidth() - gap;
    if (patron)
        FillRows();
}

std::int32_t PatronShopPanel::FullHeight() const
{
    // One gap lies between the list and the frame's lower edge, the other below the frame. The
    // position of rows comes from Layout, so that has to run first.
    return std::int32_t(rows->Y()) + rows->ScrollPane().FullLength() + 2 * gap;
}

void PatronShopPanel::FillRows()
{
    std::vector<PatronShopItemDef*> first, others;
    // The first five valid offers keep the patron's order. Sorting and hiding touch only the
    // others, so a used-up offer among the five stays in sight.
    for (const Ref<PatronShopItemDef>& item : patron->ShopItems)
        if (item->IsValid())
            (first.size() < firstItemCount ? first : others).push_back(item);
    std::ranges::stable_sort(others, ComesBefore);
    if (UserOptions::Instance().HideUnavailablePatronItems)
        std::erase_if(others, [](const PatronShopItemDef* item) { return IsUsedUp(*item); });

    // Read before Clear empties the list, and set again once the new rows are in.
    const float position = std::clamp(rows->GetScrollPercent(), 0.f, 1.f);
    const engine::IGamepadElement* const selected = engine::GamepadManager::Instance().SelectedElement();
    // items still holds the old displays here, and those past the new count are about to go. With
    // eight rows and seven offers left, only the button of the eighth is compared; a selected
    // button further up survives, as its display is reused. Without other offers there is no row
    // to select instead.
    const bool losesSelection = !others.empty()
        && std::ranges::any_of(items | std::views::drop(others.size()),
            [selected](const auto& row) { return &row->PurchaseButton() == selected; });
    rows->Clear();
    const auto buy = Bind<&PatronShopPanel::PurchaseClicked>(this);
    firstItems->Init(first, *patron, buy);
    firstItems->Layout(rowWidth, FirstRowHeight());
    rows->AddItem(firstItems, rowWidth, FirstRowHeight());
    while (items.size() < others.size())
        items.push_back(New<PatronShopItemDisplay>());
    // The loop above has made enough displays, so this only drops the surplus and never adds an
    // empty Ref.
    items.resize(others.size());
    for (std::size_t i = 0; i < others.size(); ++i) {
        items[i]->Init(*others[i], *patron, buy);
        items[i]->Layout(rowWidth, PatronShopItemDisplay::ItemHeight);
        rows->AddItem(items[i], rowWidth, PatronShopItemDisplay::ItemHeight);
    }
    rows->Refresh();
    rows->SetScrollPercent(position, true);
    if (losesSelection) // the last offer was bought, and is hidden now
        Select(items.back()->PurchaseButton());
}

PatronShopItemDisplay* PatronShopPanel::FindRow(const PatronShopItemDef& item) const
{
    // Null for an offer that is hidden or stands among the first five, as items holds just the
    // listed rows below them.
    const auto row = std::ranges::find_if(
        items, [&](const Ref<PatronShopItemDisplay>& shown) { return shown->ShopItem()->ID == item.ID; });
    return row == items.end() ? nullptr : row->Get();
}

engine::DrawableButton* PatronShopPanel::FindButton(const PatronShopItemDef& item) const
{
    for (const PatronShopChestItemDisplay* const first : firstItems->ItemDisplays())
        if (first->ShopItem()->ID == item.ID)
            return &first->PurchaseButton();
    const PatronShopItemDisplay* const row = FindRow(item);
    return row ? &row->PurchaseButton() : nullptr;
}

void PatronShopPanel::ScrollToItem(PatronShopItemDef& item)
{
    // Toggling helps only if the option is what hides the offer. Without these checks it could
    // start hiding offers, or show the used-up ones for nothing.
    if (!FindButton(item) && UserOptions::Instance().HideUnavailablePatronItems && item.IsValid() && IsUsedUp(item))
        ToggleHidden();
    if (PatronShopItemDisplay* const row = FindRow(item))
        rows->ScrollPane().ScrollToPercent(rows->ScrollPane().GetItemScrollPercent(row, true));
    if (engine::DrawableButton* const button = FindButton(item))
        Select(*button);
}

void PatronShopPanel::ToggleHidden()
{
    UserOption<bool>& hides = UserOptions::Instance().HideUnavailablePatronItems;
    // Pixels, not a share: the length of the list changes with the toggle, and the same share of
    // it would be another place.
    const float pixels = rows->ScrollPane().CurrentScrollAmount();
    const engine::IGamepadElement* const selected = engine::GamepadManager::Instance().SelectedElement();
    const auto row
        = std::ranges::find_if(items, [selected](const auto& one) { return &one->PurchaseButton() == selected; });
    const auto place = std::size_t(row - items.begin());
    // Taken before Refresh, which gives the displays other offers and may drop this one.
    const Ref<PatronShopItemDef> offer = row == items.end() ? nullptr : (*row)->ShopItem();
    hides = !hides;
    Refresh();
    // Refresh has restored the old share of the new length, so the list returns to the top before
    // the pixels are applied.
    rows->SetScrollPercent(0, true);
    rows->ScrollPixelAmount(std::int32_t(pixels), true);
    if (!offer || items.empty())
        return;
    const PatronShopItemDisplay* const same = FindRow(*offer);
    // The same offer if it is still listed, else the one that moved into its place, or the last:
    // place 6 with five rows left gives items[4].
    Select((same ? same : items[std::min(place, items.size() - 1)].Get())->PurchaseButton());
}

bool PatronShopPanel::GoUpToFirstItem()
{
    // False leaves the selection as it was, so the caller can still handle the button press in its
    // own way.
    if (items.empty() || firstItems->ItemDisplays().empty()
        || engine::GamepadManager::Instance().SelectedElement() != &items.front()->PurchaseButton())
        return false;
    Select(firstItems->ItemDisplays().front()->PurchaseButton());
    return true;
}

void PatronShopPanel::Select(engine::DrawableButton& button)
{
    engine::GamepadManager::Instance().AddElement(&button);
    engine::GamepadManager::Instance().SelectElement(&button);
}

void PatronShopPanel::SliderSliding(bool isSliding)
{
    rows->GetScrollBar().AllowScroll = !isSliding;
}

// --- Buying

void PatronShopPanel::PurchaseClicked(PatronShopItemDef& item)
{
    if (item.GetCost().IsPremium()) {
        BuyForMoney(item);
    } else {
        // The server may answer before the second click of a double one.
        engine::MouseUpdater::Instance().IgnoreSecondClick();
        engine::GamepadManager::Instance().Input().IgnoreSecondPress();
        // The Ref in the callback keeps the offer alive until the server answers.
        Patrons().PurchasePatronShopItem(
            item, Bind(this, [this, bought = Ref(&item)](const ChestLootList& loot) { Bought(*bought, loot); }));
    }
    // Does not wait for the answer; Bought refreshes again when that comes.
    Refresh();
}

void PatronShopPanel::BuyForMoney(PatronShopItemDef& item)
{
    constexpr std::string_view chestSource = "patron_dialog_chest_item", packSource = "patron_dialog_premium_item";
    // A cost that names a chest type leads to that chest's dialog, with no callback to this panel.
    // Any other needs a package deal for its premium item, and without one the click does nothing.
    if (ChestTypeDef* const chest = OstvarsGameDataSet::Instance().GetChestTypeDefByID(item.GetCost().ChestTypeID)) {
        OnLeaving();
        GameDialogs::Instance().ShowChestInShopDialog(chestSource, controller, chest);
        return;
    }
    PremiumItemDef* const deal
        = UserData::Instance().PackageDealsHandler().GetDealByPremiumItem(item.GetCost().PremiumItemID);
    if (!deal)
        return;
    // The deal is filled from this offer before the dialog shows it.
    deal->InitPatronShopPackage(item);
    GameDialogs::Instance().ShowPackInShopDialog(
        packSource, controller, deal, Bind(this, [this, bought = Ref(&item)] { BoughtForMoney(*bought); }));
}

void PatronShopPanel::BoughtForMoney(PatronShopItemDef& item)
{
    // The purchase is counted here first, so the list changes at once; the details from the server
    // then refresh it again.
    item.Purchase();
    Refresh();
    Patrons().GetPatronDetails(Bind<&PatronShopPanel::Refresh>(this));
    if (auto* const menu = engine::DialogManager::Instance().GetActiveDialog<ConsoleModalMenuDialog>())
        menu->Hide(); // the menu shows the store
}

void PatronShopPanel::Bought(PatronShopItemDef& item, const ChestLootList& loot)
{
    // Comes before ShowPurchased, which looks the row up in the list as it is after the purchase.
    // An offer that is hidden by now has no row and shows no plus one.
    Refresh();
    // Without loot the dialog stays open and the offer itself shows the gain; with loot the chest
    // dialog takes over.
    if (loot.empty()) {
        ShowPurchased(item);
        return;
    }
    OnLeaving();
    GameDialogs::Instance().ShowOpenChestDialog(controller, loot);
}

void PatronShopPanel::ShowPurchased(PatronShopItemDef& item)
{
    if (item.Effects.empty())
        return;
    if (item.Order == 1 && !firstItems->ItemDisplays().empty())
        firstItems->ItemDisplays().front()->ShowPlusOne();
    else if (PatronShopItemDisplay* const row = FindRow(item))
        row->ShowPlusOne();
}

}
