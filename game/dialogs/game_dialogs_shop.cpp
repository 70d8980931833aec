/*
 * Opens the shop and the dialogs around it. The methods that lead to a chest, a pack, several
 * packs or the flash sale each fill in a ShopRequest and pass it to ShowShopDialog, which alone
 * decides between the console menu and the desktop shop. Once the shop is up, CountVisit reports
 * the opening and arranges for the closing to be reported. The remaining dialogs go straight to
 * OpenDialog.
 */
#include "engine/foundation/engine_settings.h"
#include "engine/ui/dialogs/dialog_manager.h"
#include "game/console/menu/console_modal_menu_dialog.h"
#include "game/console/menu/i_console_shop_panel.h"
#include "game/defs/items/chest_type_def.h"
#include "game/defs/items/premium_item_def.h"
#include "game/dialogs/chests/open_chest_dialog.h"
#include "game/dialogs/coderedemption/code_redemption_lockbox.h"
#include "game/dialogs/game_dialogs.h"
#include "game/dialogs/open_dialog.h"
#include "game/dialogs/shop/shop3_dialog.h"
#include "game/dialogs/shop3/available_packs_dialog.h"
#include "game/dialogs/shop3/hero_filter_dialog.h"
#include "game/dialogs/shop3/shop3_panel.h"
#include "game/dialogs/shop3/shop_spotlight_dialog.h"
#include "game/user/account/user_analytics_handler.h"
#include "game/user/account/user_data.h"

namespace game
{

namespace
{

// Until the dialog closes.
void CountVisit(engine::Dialog& shop, std::string_view type, std::string_view source)
{
    UserAnalyticsHandler& analytics = UserData::Instance().AnalyticsHandler();
    analytics.ShopOpened(type, source);
    // The type is copied into a string because the callback runs after this call, when the text
    // behind the view may be gone.
    shop.OnHideFinish.Add(Bind(&analytics, [&analytics, type = std::string(type)] { analytics.ShopClosed(type); }));
}

}

// The shop stands over the chest dialog, where purchases are opened. An open shop is reused.
engine::Dialog& GameDialogs::ShowShopDialog(
    std::string_view source, OstvarsGameController* controller, const ShopRequest& request)
{
    if (engine::IsConsole()) {
        ConsoleModalMenuDialog& menu = ShowConsoleModalMenuDialog(controller, ConsoleMenuMode::Shop);
        // If the menu did not come to the Shop page, the request is dropped and no visit is
        // counted.
        if (menu.CurrentMode() != ConsoleMenuMode::Shop)
            return menu;
        if (!request.category.IsEmpty())
            menu.ShopPanel().SetShopCategory(request.category);
        // ShowItem opens the item's own view and takes the purchase callback; SelectItem gets only
        // the key, so purchased is not passed on there.
        if (request.itemView && !request.itemKey.empty())
            menu.ShopPanel().ShowItem(request.itemKey, request.purchased);
        else
            menu.ShopPanel().SelectItem(request.itemKey);
        CountVisit(menu, "console_shop_3", source);
        return menu;
    }
    engine::DialogManager& dialogs = engine::DialogManager::Instance();
    auto* const open = dialogs.GetActiveDialog<Shop3Dialog>();
    // A shop that is hiding is not reused, as its closing is already under way.
    Shop3Dialog& shop = open && !open->IsHiding() ? *open : dialogs.GetDialog<Shop3Dialog>();
    OpenChestDialog* chests = OpenChestDialog::FindOpen();
    // The chest dialog is opened before shop.Show, so that the shop comes up above it. Only one
    // opened here is marked to close with the shop; one that was already open keeps its setting.
    // If the shop is active without a chest dialog, none is added and chests stays null.
    if (!chests && !shop.Active()) {
        chests = &ShowOpenChestDialog(controller);
        chests->ClosesWithShop = true;
    }
    shop.Show(chests, request.category, request.itemKey);
    // Must follow Show, which sets the category. A key without itemView is only handed to Show.
    if (request.itemView && !request.itemKey.empty())
        shop.Panel().ShowItem(request.itemKey, request.purchased);
    // A list of keys is separate from the single key: both can be handled in one request.
    if (!request.itemKeys.empty())
        shop.Panel().ShowItems(request.itemKeys);
    CountVisit(shop, "shop_3", source);
    return shop;
}

engine::Dialog& GameDialogs::ShowChestInShopDialog(
    std::string_view source, OstvarsGameController* controller, ChestTypeDef* chest)
{
    // The fields must stay in the order in which ShopRequest declares them, as C++ demands of
    // designated initializers.
    return ShowShopDialog(source, controller,
        {.category = "chest"_sym, .itemKey = chest ? chest->GetShopItemKey() : "", .itemView = true});
}

// The callback travels inside the request, so it reaches the shop only together with the item's
// view.
engine::Dialog& GameDialogs::ShowPackInShopDialog(
    std::string_view source, OstvarsGameController* controller, PremiumItemDef* pack, Callback<void()> purchased)
{
    return ShowShopDialog(source, controller,
        {.category = "premium"_sym,
            .itemKey = pack ? pack->GetShopItemKey() : "",
            .purchased = std::move(purchased),
            .itemView = true});
}

engine::Dialog& GameDialogs::ShowPacksInShopDialog(
    std::string_view source, OstvarsGameController* controller, std::span<PremiumItemDef* const> packs)
{
    ShopRequest request{.category = "premium"_sym, .itemView = true};
    // Null entries are skipped. Of three packs with the second null, two keys are sent, in their
    // order; if all are null, ShowItems is not called.
    for (const PremiumItemDef* const pack : packs)
        if (pack)
            request.itemKeys.push_back(pack->GetShopItemKey());
    return ShowShopDialog(source, controller, request);
}

engine::Dialog& GameDialogs::ShowCurrentFlashSaleInShopDialog(
    std::string_view source, OstvarsGameController* controller, Callback<void()> purchased)
{
    // The sale is found by a fixed key, so no item has to be passed in.
    return ShowShopDialog(source, controller,
        {.category = "recommend"_sym, .itemKey = "flash_sale_1", .purchased = std::move(purchased), .itemView = true});
}

AvailablePacksDialog& GameDialogs::ShowAvailablePacksDialog(
    std::span<std::int32_t const> packIDs, Callback<void(std::int32_t)> chosen)
{
    return OpenDialog<AvailablePacksDialog>(engine::UseLayer::Dialogs, packIDs, std::move(chosen));
}

HeroFilterDialog& GameDialogs::ShowHeroFilterDialog(
    std::span<std::int32_t const> heroIDs, Callback<void(std::int32_t)> chosen)
{
    return OpenDialog<HeroFilterDialog>(engine::UseLayer::Dialogs, heroIDs, std::move(chosen));
}

ShopSpotlightDialog& GameDialogs::ShowShopSpotlightDialog(OstvarsGameController* controller, const Json& promotion)
{
    return OpenDialog<ShopSpotlightDialog>(engine::UseLayer::Dialogs, controller, promotion);
}

// chests is passed on unchecked.
engine::Dialog& GameDialogs::ShowCodeRedemptionLockbox(OstvarsGameController* controller, OpenChestDialog* chests)
{
    return OpenDialog<CodeRedemptionLockbox>(engine::UseLayer::Dialogs, controller, chests);
}

}
