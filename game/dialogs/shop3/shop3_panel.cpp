/*
 * Runs the shop: it loads the offers, shows either a category page or an item's page, and passes
 * bought loot to the chest dialog. Init leads to RefreshShop, whose answer comes to ShopLoaded,
 * which rebuilds the page. category, shownKeys and itemKey hold what is wanted, while the pages'
 * parents tell what is on screen; the two differ while a wanted item isn't offered. state decides
 * whether a late answer or purchase still counts. Bought chests open once both the shop has gone
 * and the chest dialog has come.
 */
#include "game/dialogs/shop3/shop3_panel.h"

#include "engine/core/util/utils_text.h"
#include "engine/display/mouse_updater.h"
#include "engine/display/scaling_text.h"
#include "engine/foundation/engine_settings.h"
#include "engine/ui/gamepad/gamepad_input.h"
#include "engine/ui/gamepad/gamepad_manager.h"
#include "engine/ui/kit.h"
#include "game/app/game.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/features/layout_def.h"
#include "game/defs/features/shop_category_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/dialogs/chests/open_chest_dialog.h"
#include "game/dialogs/game_dialogs.h"
#include "game/dialogs/shop3/category_bar.h"
#include "game/dialogs/shop3/category_panel.h"
#include "game/dialogs/shop3/currency_display.h"
#include "game/dialogs/shop3/decor/emergence_event_display.h"
#include "game/dialogs/shop3/filters_display.h"
#include "game/dialogs/shop3/purchase_panel.h"
#include "game/game_text.h"
#include "game/tutorial/tutorial_events.h"
#include "game/user/account/shop_display_item_def.h"
#include "game/user/account/shop_item_def.h"
#include "game/user/account/user_analytics_handler.h"
#include "game/user/account/user_data.h"
#include "game/user/account/user_options.h"
#include "game/user/account/user_shop_handler.h"
#include "game/user/features/chest_loot_details.h"
#include "game/user/features/special_event_handler.h"
#include "game/user/features/special_event_token_info.h"
#include "game/user/features/user_loot_handler.h"
#include "game/user/features/user_special_events.h"

namespace game
{

using engine::GamepadButton;

namespace
{

// Where the shop falls back to when its category is hidden for lack of items, or when the player
// goes back without having one.
const Symbol& usualCategory = "recommend"_sym;

QuellaneGameInstance& Party()
{
    return *Game::Instance().ActiveValdrunsInstance();
}

Ref<engine::DrawableButton> AddTopButton(engine::Drawable& to, std::string_view text)
{
    const Ref<engine::DrawableButton> button = engine::AddButton(to, "Button_Blue", text, {160, 48});
    button->SetName(std::string(text));
    if (engine::IsConsole())
        button->SetButtonText(text, "Zhavarr20");
    return button;
}

}

Shop3Panel::Shop3Panel()
    : content(New<engine::Drawable>()),
      topPanel(New<engine::Drawable>()),
      title(New<engine::ScalingText>(engine::ScalingText::Effect::Outline, Color::FromHex(0x35203f))),
      categoryBar(New<CategoryBar>()),
      gems(New<ShopCurrencyDisplay>()),
      tokens(New<ShopCurrencyDisplay>()),
      filters(New<FiltersDisplay>()),
      categoryPanel(New<CategoryPanel>()),
      purchasePanel(New<PurchasePanel>())
{
    // The filters, the tokens and both pages get no parent here: HasParent() is later the test for
    // which page is shown.
    addChild(content);
    addChild(topPanel);
    topPanel->addChild(title);
    topPanel->addChild(categoryBar);
    title->SetTint(Color::FromHex(0xfff3d2));
    title->SetMouseEnabled(false);
    title->SetMouseChildren(false);
    categoryBar->SetVisible(false);
    categoryBar->OnCategorySelected = Bind<&Shop3Panel::CategorySelected>(this);

    const bool console = engine::IsConsole();
    // Consoles get neither of these buttons, so chestButton and closeButton must be tested before
    // use.
    if (!console) {
        chestButton = AddTopButton(*topPanel, game::Text("open_chest_dialog"_sym, "Open Chests"));
        chestButton->OnClick = Bind<&Shop3Panel::OpenChests>(this);
        closeButton = engine::AddButton(*topPanel, "Button_Red", "", {48, 48});
        closeButton->SetIcon("CloseX", 8);
        closeButton->SetName("close shop");
        closeButton->OnClick = Bind<&Shop3Panel::Leave>(this);
    }
    modeButton = AddTopButton(*topPanel, game::Text("dark_mode_button"_sym, "Dark Mode"));
    modeButton->OnClick = Bind<&Shop3Panel::ToggleColorMode>(this);
    unlockButton = AddTopButton(*topPanel, game::Text("unlock_locked_chest"_sym, "Unlock a Locked Chest"));
    unlockButton->OnClick = Bind<&Shop3Panel::UnlockClicked>(this);
    oddsButton = AddTopButton(*this, game::Text("odds_info"_sym, "Odds Info"));
    oddsButton->OnClick = Bind<&Shop3Panel::ShowOdds>(this);
    if (console) {
        modeButton->SetConsoleButton(GamepadButton::R3);
        unlockButton->SetConsoleButton(GamepadButton::Y);
        oddsButton->SetConsoleButton(GamepadButton::Start);
    }
    modeButton->DoTextScale = false; // its text changes
    topPanel->addChild(gems);
    // A longer number needs more room, so the counters are placed anew.
    for (ShopCurrencyDisplay* const counter : {gems.Get(), tokens.Get()})
        counter->OnNumberChanged = Bind<&Shop3Panel::PlaceCurrencies>(this);
    filters->OnFilterSortChanged = Bind<&Shop3Panel::FilterSortChanged>(this);
    loadingGraphic = New<engine::Drawable>("LoadingCircle");

    categoryPanel->OnItemClick = Bind<&Shop3Panel::ItemClicked>(this);
    categoryPanel->OnClaimed = Bind<&Shop3Panel::Claimed>(this);
    purchasePanel->OnPurchased = Bind<&Shop3Panel::Purchased>(this);
    // A lambda, because ShowItem also takes a callback that the view doesn't give.
    purchasePanel->OnViewItem = Bind(this, [this](std::string_view key) { ShowItem(key); });
    purchasePanel->OnBackClicked = Bind<&Shop3Panel::BackClicked>(this);
}

// --- Opening and loading

void Shop3Panel::Init(OpenChestDialog* chests, Symbol toCategory, std::string_view toItem)
{
    chestDialog = chests;
    if (!toCategory.IsEmpty()) // an unknown one: the first
        category = OstvarsGameDataSet::Instance().GetShopCategoryByName(toCategory.Text()) ? toCategory : Symbol();
    // What isn't named keeps its last value, and RefreshShop sends both with each load.
    if (!toCategory.IsEmpty())
        priorityCategory = toCategory.Text();
    if (!toItem.empty())
        priorityItem = toItem;
    ShowColorModeText();
    const SpecialEventHandler* const event = UserData::Instance().SpecialEvents().GetActiveEvent();
    // Taken out first, so that the counter of an event that has ended isn't left over.
    tokens->RemoveFromParent();
    if (event && !event->IsMiniEvent && event->EventToken) {
        tokens->Init(event->EventToken);
        topPanel->addChild(tokens);
    }
    gems->Init(nullptr);
    // Cleared first, so that a repeated Init doesn't register PricesChanged twice.
    listen.Clear();
    listen(OstvarsGameDataSet::Instance().OnDefsUpdated, Bind<&Shop3Panel::PricesChanged>(this));
    RefreshShop();
}

void Shop3Panel::PricesChanged()
{
    if (state == State::Loaded) // the shop itself may bring definitions
        RefreshShop();
}

void Shop3Panel::RefreshShop()
{
    // Noted before the lists are replaced: ShopLoaded compares it to see whether the item has
    // dropped out of its category.
    listedKey = IsListed() ? itemKey : "";
    // Set before the request, since ShopLoaded ignores answers in other states.
    state = State::Loading;
    loadingGraphic->gotoAndPlay(0);
    content->addChild(loadingGraphic);
    UserData::Instance().ShopHandler().GetShop(Bind<&Shop3Panel::ShopLoaded>(this), priorityCategory, priorityItem, 2);
}

void Shop3Panel::ShopLoaded(bool success)
{
    if (state != State::Loading)
        return; // the shop was closed meanwhile
    if (!success) {
        OnLoadFailed();
        return;
    }
    state = State::Loaded;
    loadingGraphic->stop();
    loadingGraphic->RemoveFromParent();
    const OstvarsGameDataSet& definitions = OstvarsGameDataSet::Instance();
    const ShopCategoryDef* const current = definitions.GetShopCategoryByName(category.Text());
    if (current && current->HideIfNoItems && UserData::Instance().ShopHandler().GetItems(current->Name).empty())
        category = usualCategory;
    // Read before the page is rebuilt below, which may lose the selection; wantedKey goes first
    // and is used once.
    const std::string selected = wantedKey.empty() ? categoryPanel->SelectedKey() : std::exchange(wantedKey, {});
    const ShopItemDef* const item = UserData::Instance().ShopHandler().GetItem(itemKey);
    // Admins may look at bought items, as in ShowPurchasePanel, so their page stays.
    const bool isBought
        = purchasePanel->HasParent() && item && item->IsPurchased && !engine::EngineSettings::Instance().IsAdmin;
    // Ended means listed before the load and no longer after it. An item opened by its key from
    // another category was never listed here, so its page stays.
    const bool hasEnded = !itemKey.empty() && itemKey == listedKey && !IsListed();
    if (isBought || hasEnded)
        BackClicked(); // the page would go on offering it
    else
        RefreshView();
    categoryBar->Init();
    const std::vector<Ref<ShopCategoryDef>>& all = definitions.ShopCategories();
    // The bar marks the current category, without one the first, and without categories nothing.
    const std::string marked = !category.IsEmpty() ? std::string(category.Text())
        : all.empty()                              ? ""
                                                   : all.front()->Name;
    const bool showsSomething = categoryPanel->HasParent() || purchasePanel->HasParent();
    // With a page up, the bar is only marked. Without one, it reports its choice, and
    // CategorySelected shows the first page.
    categoryBar->SelectCategory(marked, showsSomething ? CategoryBar::Tell::Nobody : CategoryBar::Tell::Owner);
    categoryBar->SetVisible(true);
    InitFilters();
    Layout(size.x, size.y, scale);
    AwaitEndOfOffer();
    OnShopLoaded();
    if (engine::IsConsole()) {
        // The pages may have new elements, so the owner is refreshed before one of them is
        // selected.
        engine::GamepadManager::Instance().RefreshOwner();
        categoryPanel->SelectItem(selected);
    }
    if (OstvarsGameController& controller = *Party().Controller(); controller.TutorialActive())
        controller.GetTutorialEvents().FireTutorialClipAvailable("");
}

// Whether the category has the item that is shown.
bool Shop3Panel::IsListed() const
{
    const UserShopHandler& shop = UserData::Instance().ShopHandler();
    // Asked without the player's filters: an item that they hide still counts as listed.
    const std::vector<ShopItemDef*> items = shop.GetItems(category.Text());
    return !itemKey.empty() && std::ranges::find(items, shop.GetItem(itemKey)) != items.end();
}

// Only the server knows what things cost without an offer.
void Shop3Panel::AwaitEndOfOffer()
{
    // The largest number stands for no offer. With 30 and 90 seconds left, the timer runs 31.
    std::int32_t next = std::numeric_limits<std::int32_t>::max();
    for (const ShopItemDef* const item : UserData::Instance().ShopHandler().AllShopItems()) {
        if (item->Type == "free_claim") // its card fills by itself; a new list would move it below the player's pointer
            continue;
        for (const engine::SimpleTimeRemaining* const left : {&item->TimeRemaining, &item->SoftCostTimeRemaining})
            if (left->Active())
                next = std::min(next, left->TimeRemaining());
    }
    // Stopped even when nothing follows, or the timer of an earlier list would still fire.
    offerEnds.Stop();
    if (next != std::numeric_limits<std::int32_t>::max())
        offerEnds.Start(float(next) + 1, Bind<&Shop3Panel::OfferEnded>(this), engine::Repeat::Once,
            engine::FrameTime::Real); // the seconds left are rounded down
}

// A new page would forget how many the player has chosen, so that of an item without an offer stays until he leaves it.
void Shop3Panel::OfferEnded()
{
    const ShopItemDef* const shown = UserData::Instance().ShopHandler().GetItem(itemKey);
    // An item counts as having no offer if neither timer started with time on it. The flag puts
    // the reload off until ShowCategory, which takes it back.
    isOutdated = shown && shown->TimeRemaining.InitialSecondsRemaining <= 0
        && shown->SoftCostTimeRemaining.InitialSecondsRemaining <= 0;
    if (!isOutdated)
        RefreshShop();
}

void Shop3Panel::Close()
{
    // From here on a late answer is dropped, and the loot of a late purchase is credited without
    // being shown. The page and its keys stay, unlike in Clear.
    state = State::Idle;
    listen.Clear();
    offerEnds.Stop();
    isOutdated = false;
}

// Forgets the page as well as closing; the filters chosen for the categories stay in choices.
void Shop3Panel::Clear()
{
    title->SetText("");
    categoryBar->SetVisible(false);
    categoryBar->Clear(); // its marks rest
    gems->Clear();
    tokens->Clear();
    tokens->RemoveFromParent();
    filters->Clear();
    filters->RemoveFromParent();
    ClearView();
    wantedKey.clear();
    openedKey.clear();
    openedItemPurchased = nullptr;
    category = {};
    shownKeys.clear();
    itemKey.clear();
    CategoryPanel::ForgetPages();
    Close();
}

// --- Display

void Shop3Panel::RefreshView()
{
    // An item's page comes before its category; with neither wanted, nothing is drawn here, and
    // ShopLoaded leaves the choice to the bar.
    if (!itemKey.empty())
        ShowPurchasePanel(std::string(itemKey), Redraw::Always);
    else if (!category.IsEmpty())
        ShowCategory(category, shownKeys, Redraw::Always);
}

void Shop3Panel::ClearView()
{
    if (emergence) {
        emergence->Clear();
        emergence->RemoveFromParent();
    }
    // At most one of the pages has a parent, as each is added only after this method has run.
    if (categoryPanel->HasParent()) {
        categoryPanel->Clear();
        categoryPanel->RemoveFromParent();
    } else if (purchasePanel->HasParent()) {
        purchasePanel->Clear();
        purchasePanel->RemoveFromParent();
        // Callers that still need the key must have copied it.
        itemKey.clear();
    }
}

std::vector<ShopItemDef*> Shop3Panel::ItemsToShow(const ShopCategoryDef* def) const
{
    const UserShopHandler& shop = UserData::Instance().ShopHandler();
    // A list of keys wins over category and filters and keeps its own order.
    if (shownKeys.empty()) {
        const FilterSortData* const choice = def ? choices.Find(category) : nullptr;
        return !def   ? std::vector<ShopItemDef*>()
            : !choice ? shop.GetItems(def->Name)
                      : shop.GetItems(def->Name, choice->Filters, choice->Sort.Text(), choice->SortAscend);
    }
    std::vector<ShopItemDef*> items;
    for (const std::string& key : shownKeys)
        items.push_back(shop.GetItem(key));
    return items;
}

void Shop3Panel::ShowCategory(Symbol name, std::vector<std::string> keys, Redraw redraw)
{
    // The other kinds of redraw build the page anew even if nothing changed here, as after a load
    // or a filter change.
    if (redraw == Redraw::IfChanged && name == category && keys == shownKeys && categoryPanel->HasParent())
        return;
    ShopCategoryDef* const def = OstvarsGameDataSet::Instance().GetShopCategoryByName(name.Text());
    // Compared before category is overwritten below.
    const bool isNew = name != category;
    ClearView();
    category = name;
    shownKeys = std::move(keys);
    ShowTitle(def);
    filters->RemoveFromParent();
    if (shownKeys.empty() && def) {
        // Not for a redraw of the same category: FilterSortChanged comes here with the filter
        // display already as the player set it.
        if (isNew)
            InitFilters();
        if (def->HasOrdering())
            topPanel->addChild(filters);
    }
    // Reads category and shownKeys, which therefore have to be set by now.
    const std::vector<ShopItemDef*> items = ItemsToShow(def);
    categoryPanel->Init(name.Text(), items);
    content->addChild(categoryPanel);
    if (def && def->ShowEmergenceDisplay) {
        // Made at first use and kept; ClearView only takes it out.
        if (!emergence)
            emergence = New<EmergenceEventDisplay>();
        emergence->Init();
        content->addChild(emergence);
    }
    LayoutView();
    if (engine::IsConsole())
        engine::GamepadManager::Instance().RefreshOwner();
    OnCategoryChanged(def);
    // With Redraw::Return the single item isn't clicked, or going back from its page would open it
    // again at once.
    if (def && def->AutoClickSingleItem && items.size() == 1 && redraw != Redraw::Return)
        categoryPanel->ClickFirstItem();
    // The reload that OfferEnded put off. The flag is taken back first, since the reload can lead
    // here again.
    if (std::exchange(isOutdated, false))
        RefreshShop();
}

void Shop3Panel::ShowTitle(const ShopCategoryDef* def)
{
    if (def)
        title->SetText(def->TitleString, "Zhavarr36", "center");
}

void Shop3Panel::CategorySelected(ShopCategoryDef& selected)
{
    // No keys, so the whole category. With itemKey set it is drawn in any case, so that choosing
    // the same category leaves the item's page.
    ShowCategory(Symbol(selected.Name), {}, itemKey.empty() ? Redraw::IfChanged : Redraw::Always);
}

void Shop3Panel::ItemClicked(ShopItemDef& item)
{
    // Through the bar, so that its mark moves along with the page.
    if (item.Action == "show_chest_store")
        categoryBar->SelectCategory("chest", CategoryBar::Tell::Owner);
    else if (item.Action == "show_sale_store")
        categoryBar->SelectCategory("sale", CategoryBar::Tell::Owner);
    else
        ShowPurchasePanel(item.Key(), Redraw::IfChanged);
}

void Shop3Panel::ShowItem(std::string_view key, Callback<void()> purchased)
{
    // openedKey ties the callback to this item: Purchased calls it only while itemKey is the same.
    openedKey = key;
    openedItemPurchased = std::move(purchased);
    ShowPurchasePanel(openedKey, Redraw::IfChanged);
}

void Shop3Panel::ShowItems(std::vector<std::string> keys)
{
    ShowCategory(category, std::move(keys), Redraw::IfChanged);
}

void Shop3Panel::ShowPurchasePanel(std::string_view key, Redraw redraw)
{
    if (redraw == Redraw::IfChanged && key == itemKey)
        return;
    // Copied, because key could point into itemKey, which ClearView empties below.
    const std::string wanted(key);
    const UserShopHandler& shop = UserData::Instance().ShopHandler();
    ShopItemDef* const item = shop.GetItem(wanted);
    if (item && (!item->IsPurchased || engine::EngineSettings::Instance().IsAdmin)) {
        // Whoever clicks a card twice doesn't mean the button that buys it.
        engine::MouseUpdater::Instance().IgnoreSecondClick();
        engine::GamepadManager::Instance().Input().IgnoreSecondPress();
        filters->RemoveFromParent();
        // Has to precede Init: the same panel may be up with another item, and clearing it later
        // would undo the new Init.
        ClearView();
        ShowTitle(OstvarsGameDataSet::Instance().GetShopCategoryByName(category.Text()));
        purchasePanel->Init(shop.GetItemDisplay(*item, category.Text(), "view"));
        content->addChild(purchasePanel);
        LayoutView();
        if (engine::IsConsole())
            engine::GamepadManager::Instance().RefreshOwner();
        UserData::Instance().AnalyticsHandler().ItemViewed();
    }
    // Set after ClearView, which empties it, and also for an item that isn't offered yet: the next
    // ShopLoaded then tries again through RefreshView.
    itemKey = wanted;
}

void Shop3Panel::BackClicked()
{
    // ClearView empties itemKey only with its page up. The exchange also covers an item that was
    // never shown, and keeps the key for selecting its card.
    const std::string left = std::exchange(itemKey, {});
    ShowCategory(category.IsEmpty() ? usualCategory : category, shownKeys, Redraw::Return);
    categoryPanel->SelectItem(left);
}

void Shop3Panel::Leave()
{
    // On a page without a way back, the whole shop closes instead.
    if (purchasePanel->HasParent() && purchasePanel->IsBackAllowed())
        BackClicked();
    else
        HideParentDialog(false, {});
}

// --- Filters

void Shop3Panel::InitFilters()
{
    // Without an earlier choice the display starts with no filters, no sort and SortAscend false.
    const FilterSortData* const choice = choices.Find(category);
    filters->Clear();
    filters->Init(category, choice ? choice->Filters : std::vector<std::string>(), choice ? choice->Sort : Symbol(),
        choice && choice->SortAscend);
}

void Shop3Panel::FilterSortChanged()
{
    if (category.IsEmpty())
        return;
    // Kept by category, so that ItemsToShow finds it again when the player returns. The redraw has
    // to be forced, as name and keys are the same.
    choices[category] = {filters->Filters(), filters->Sort(), filters->SortAscend()};
    ShowCategory(category, shownKeys, Redraw::Always);
}

// --- What the player gets

void Shop3Panel::Purchased(const ChestLootList& loot)
{
    if (state == State::Idle) // the shop was closed meanwhile
        return UserData::Instance().LootHandler().CreditUnshown(loot);
    if (const Ref<OpenChestDialog> chests = chestDialog.Get())
        chests->UpdateSidebar();
    if (itemKey == openedKey)
        openedItemPurchased();
    // Without loot there is nothing to open, and the shop stays.
    if (loot.empty())
        return;
    lootToOpen = loot;
    OpenChests();
}

void Shop3Panel::Claimed()
{
    if (const Ref<OpenChestDialog> chests = chestDialog.Get())
        chests->UpdateSidebar();
}

void Shop3Panel::UnlockClicked()
{
    // Further clicks do nothing until OpenChestsWhenReady or ChestDialogHidden takes the flag
    // back.
    if (!std::exchange(wantsUnlock, true))
        OpenChests();
}

// Both dialogs move at once: the chests come while the shop goes. Their ends are noted in
// chestsShown and shopHidden, and whichever comes last opens the loot.
void Shop3Panel::OpenChests()
{
    Ref<OpenChestDialog> chests = chestDialog.Get();
    if (chests && (!chests->Active() || chests->IsHiding())) {
        // It has credited its loot and opens no more; a new dialog does.
        chests->OnShowFinish.Remove(Bind<&Shop3Panel::ChestDialogShown>(this));
        // Otherwise the old dialog's end would run ChestDialogHidden, which drops chestDialog and
        // the loot meant for the new one.
        chests->OnHideFinish.Remove(Bind<&Shop3Panel::ChestDialogHidden>(this));
        chests = nullptr;
    }
    if (chests) {
        chests->ClosesWithShop = false;
    } else {
        OpenChestDialog& opened = GameDialogs::Instance().ShowOpenChestDialog(Party().Controller());
        chestsShown = !opened.IsTransitioning(); // the dialog may have been open below the shop
        chestDialog = &opened;
        opened.OnShowFinish.Add(Bind<&Shop3Panel::ChestDialogShown>(this));
        opened.OnHideFinish.Add(Bind<&Shop3Panel::ChestDialogHidden>(this));
    }
    // The dialog gets the loot now, before it is told to open it; lootToOpen stays filled as the
    // mark that something is to be opened.
    if (!lootToOpen.empty())
        chestDialog.Get()->SetInitialLoot(lootToOpen, "return_to_shop", category, itemKey);
    if (wantsUnlock)
        chestDialog.Get()->KeepKeys(true);
    if (HideParentDialog) {
        // Reset before the call, since the callback may come from within it. OpenChestsWhenReady
        // can then run twice, which works because it spends its marks.
        shopHidden = false;
        HideParentDialog(false, Bind(this, [this] {
            shopHidden = true;
            OpenChestsWhenReady();
        }));
    }
    OpenChestsWhenReady();
}

void Shop3Panel::ChestDialogShown()
{
    chestsShown = true;
    OpenChestsWhenReady();
}

void Shop3Panel::ChestDialogHidden()
{
    if (const Ref<OpenChestDialog> hidden = chestDialog.Get())
        hidden->OnShowFinish.Remove(Bind<&Shop3Panel::ChestDialogShown>(this));
    // Dropped before OnChestsClosed, so that chests opened from there get a new dialog.
    chestDialog = nullptr;
    chestsShown = true;
    // If the player left before it was shown, it has credited the loot.
    lootToOpen.clear();
    wantsUnlock = false;
    OnChestsClosed();
}

void Shop3Panel::OpenChestsWhenReady()
{
    const Ref<OpenChestDialog> chests = chestDialog.Get();
    if (!shopHidden || !chestsShown || !chests)
        return;
    // The exchange empties the mark first, so that a second call doesn't open the loot again.
    if (!std::exchange(lootToOpen, {}).empty()) {
        chests->OpenInitialLoot();
        if (engine::IsConsole()) {
            RefreshShop();
            ShowItem(std::string(itemKey));
        }
    }
    if (std::exchange(wantsUnlock, false))
        chests->CodeLockboxClicked();
}

// --- Colours, odds

void Shop3Panel::ToggleColorMode()
{
    // Read before the redraw, which may lose it.
    const std::string selected = categoryPanel->SelectedKey();
    UserOption<bool>& dark = UserOptions::Instance().Shop3DarkMode;
    dark = !dark;
    ShowColorModeText();
    Layout(size.x, size.y, scale);
    if (categoryPanel->HasParent()) // also if the wanted item isn't offered
        ShowCategory(category, shownKeys, Redraw::Return);
    else
        RefreshView();
    categoryPanel->SelectItem(selected);
    ColorModeChanged();
}

void Shop3Panel::ShowColorModeText()
{
    // The button names the mode it leads to, not the current one.
    const std::string text = UserOptions::Instance().Shop3DarkMode ? game::Text("light_mode_button"_sym, "Light Mode")
                                                                   : game::Text("dark_mode_button"_sym, "Dark Mode");
    if (text != modeButton->GetText()->Text())
        modeButton->SetButtonText(text);
}

void Shop3Panel::ShowOdds()
{
    // Built at the first call and kept, so later calls show the texts as they were looked up then.
    if (!odds) {
        const std::string parts[]{
            game::Text("silver_chest_odds_info"_sym,
                "Silver Chests contain three cards of Common to Rare rarity. Silver Chests have a chance of dropping "
                "Rare equipment cards, but do not contain Epic equipment cards. Chance of a Rare equipment card in a "
                "Silver Chest is approximately 3.2%."),
            game::Text("gold_chest_odds_info"_sym,
                "Gold Chests contain five cards of Uncommon to Epic rarity. Gold Chests always contain at least one "
                "Rare equipment card and have a chance of dropping Epic equipment cards. Chance of a Rare equipment "
                "card in a Gold Chest is 100%. Chance of an Epic equipment card in a Gold Chest is approximately 12%. "
                "To mitigate bad luck at least one Epic equipment card is guaranteed within every 10 Gold Chests."),
            game::Text("shiny_equipment_odds_info"_sym,
                "Guaranteed Shiny equipment cards are available as a reward for real money purchases. However, they "
                "also have a small chance of appearing in any Silver Chests or Gold Chests that you purchase for free. "
                "Chance of a Shiny equipment card in a Silver or Gold Chest is approximately 0.1% per chest.")};
        Json text;
        text.Set("type"_sym, "text");
        text.Set("x"_sym, 20);
        text.Set("y"_sym, 35);
        // With x at 20, the text takes 20 to 620 of the 660 that the dialog is wide.
        text.Set("width"_sym, 600);
        text.Set("font_color"_sym, "#FFFFFF");
        text.Set("text"_sym, base::Concat(parts[0], "\n\n", parts[1], "\n\n", parts[2]));
        odds = New<LayoutDef>();
        odds->Title = game::Text("chest_odds"_sym, "Chest Odds");
        odds->Width = 660;
        odds->Height = 440;
        odds->Elements.push_back(New<LayoutElementData>(text));
    }
    GameDialogs::Instance().ShowCustomMessageDialog(Party().Controller(), *odds);
}

}
