/*
 * Builds the wedges of a menu wheel, each with a title, an icon and a callback that opens a
 * dialog. GetWheelDetails sorts the fixed table from Items by translated name, then appends the
 * starter packs, if there are any, and the active events. All of them pass through Add, which
 * numbers them and wraps their callbacks. Nothing is kept between calls, so packs and events are
 * as they stood when the wheel was asked for.
 */
#include "game/console/menu_wheel_handler.h"

#include "base/sort_key.h"
#include "base/text.h"
#include "engine/core/gamepad_button.h"
#include "engine/ui/dialogs/dialog_manager.h"
#include "engine/ui/gamepad/console_button.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/items/premium_item_def.h"
#include "game/dialogs/game_dialogs.h"
#include "game/game_text.h"
#include "game/user/account/user_data.h"
#include "game/user/features/special_event_handler.h"
#include "game/user/features/user_package_deals_handler.h"
#include "game/user/features/user_special_events.h"
#include "game/user/party/user_instance_reset_handler.h"

namespace game
{

namespace
{

constexpr float iconSize = 64;
constexpr std::int32_t starterPackIcon = 1145;

}

// One fixed entry of the wheel. Open is a plain function pointer, so its lambda can capture
// nothing and gets the controller as an argument.
struct MenuWheelHandler::Item {
    Symbol key;
    std::string_view english;
    std::string_view icon;
    void (*open)(OstvarsGameController&);
};

std::span<const MenuWheelHandler::Item> MenuWheelHandler::Items()
{
    using Party = OstvarsGameController;
    // A static reference to the function itself, not to its result: lambdas without captures can
    // use it, and the instance is fetched only when an entry is opened.
    static const auto& dialogs = GameDialogs::Instance;
    // Static, because the returned span and the pointers taken from it in GetWheelDetails outlive
    // this call. The order here doesn't show, as the entries get sorted.
    static const std::array items{
        Item{"shop_dialog_default_title"_sym, "Shop", "Icon_Store",
            [](Party& party) {
                dialogs().ShowShopDialog("menu_wheel_shop_wedge", &party, {.category = "recommend"_sym});
            }},
        Item{"achievement_dialog_title"_sym, "Achievements", "Icon_Achieve",
            [](Party& party) { dialogs().ShowAchievementsDialog(&party); }},
        Item{"EQUIPMENTCOLLECTIONDIALOG_COLLECTIONS_TEXT"_sym, "Collections", "Icon_Collection",
            [](Party& party) { dialogs().ShowHeroEquipment(&party); }},
        Item{"chests"_sym, "Chests", "Icon_Chests", [](Party& party) { dialogs().ShowOpenChestDialog(&party); }},
        Item{"BLESSINGS_TEXT"_sym, "Blessings", "Icon_Divine",
            [](Party& party) { dialogs().ShowBlessingsDialog(&party); }},
        Item{"playhistory_text"_sym, "Play History", "Icon_Book",
            [](Party& party) { dialogs().ShowJournalDialog(&party); }},
        Item{"news"_sym, "News", "Icon_Social_News", [](Party&) { dialogs().ShowNewsDialog(UserData::Instance()); }},
        Item{"change_log_dialog_title"_sym, "Change Log", "Icon_Social_Forums",
            [](Party&) { dialogs().ShowChangelogDialog(UserData::Instance()); }},
        Item{"complete_adventure"_sym, "Complete Adventure", "Icon_Prestige",
            [](Party& party) { party.GameInstance().ResetHandler().ShowSoftResetWarningDialog(false); }},
        Item{
            "INVENTORY_TEXT"_sym, "Inventory", "Icon_Pen", [](Party& party) { dialogs().ShowInventoryDialog(&party); }},
        Item{"adventure_details"_sym, "Adventure Details", "Icon_Pen",
            [](Party& party) { dialogs().ShowAdventureDetailsDialog(&party); }},
    };
    return items;
}

void MenuWheelHandler::Add(Wedges& to, std::string_view name, Ref<engine::Drawable> icon, Callback<void()> open)
{
    const Line title{std::string(name), "Zhavarr36"};
    const engine::ConsoleButtonData prompt(
        engine::GamepadButton::A, "$ " + game::Text("open"_sym, "Open"), "Zhavarr26", 48);
    // The size before the insertion serves as the wedge's index, so the first gets 0 and the order
    // of the Add calls is the order on the wheel.
    to.emplace_back(MakeCenter({&title, 1}, {&prompt, 1}), std::move(icon), std::int32_t(to.size()), true);
    to.back().SetCallbacks(Bind(this, [this, open] {
        // With a dialog already on top the press does nothing, and the wheel stays active.
        // Otherwise the wheel is switched off before the new dialog opens.
        if (engine::DialogManager::Instance().GetTopDialog())
            return;
        Active = false;
        open();
    }));
}

// The permanent entries are listed by name.
MenuWheelHandler::Wedges MenuWheelHandler::GetWheelDetails()
{
    std::vector<std::pair<std::string, const Item*>> sorted;
    for (const Item& item : Items())
        sorted.emplace_back(game::Text(item.key, item.english), &item);
    // The key is made from the translated name, so the order changes with the language. The
    // pointers beside the names stay valid, as they lead into the static table.
    std::ranges::sort(sorted, {}, [](const auto& entry) { return base::SortKey(entry.first); });
    Wedges wedges;
    for (const auto& [name, item] : sorted)
        Add(wedges, name, MakeIcon(0, item->icon, iconSize),
            Bind(this, [this, open = item->open] { open(controller); }));

    const UserData& user = UserData::Instance();
    std::vector<PremiumItemDef*> packs;
    for (const auto& [id, pack] : user.PackageDealsHandler().PackageDealsByID())
        packs.push_back(pack);
    // Without packs there is no wedge at all. The callback holds its own copy of the list, since
    // the local one is gone by the time it runs.
    if (!packs.empty())
        Add(wedges, game::Text("starter_packs"_sym, "Starter Packs"), MakeIcon(starterPackIcon, "", iconSize),
            Bind(this, [this, packs] {
                GameDialogs::Instance().ShowPacksInShopDialog("menu_wheel_starter_wedge", &controller, packs);
            }));
    // Each active event gets its own wedge, so two of them can stand side by side under the same
    // title.
    for (const Ref<SpecialEventHandler>& event : user.SpecialEvents().Events()) {
        if (!event->Active)
            continue;
        const bool isPromo = event->IsMiniEvent;
        Add(wedges, isPromo ? game::Text("promo"_sym, "Promo") : game::Text("event"_sym, "Event"),
            MakeIcon(event->ConsoleTabGraphic, "Icon_Achieve", iconSize),
            Bind<&SpecialEventHandler::OpenDialog>(event.Get()));
    }
    return wedges;
}

}
