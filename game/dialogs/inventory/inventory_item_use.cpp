/*
 * Turns a click on an inventory tile into the use of its item. OnClick refuses, opens a selector,
 * asks for an amount or goes straight to Use, which branches on the item's type. Chests continue
 * in OpenChests and buffs in UseBuffFromInventory, which may offer a further round that comes back
 * to Use. Items are handed on as copies, because an answer can arrive after the tile has changed.
 */
#include "base/scoped.h"
#include "engine/ui/dialogs/dialog_manager.h"
#include "game/app/game.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/items/buff_def.h"
#include "game/defs/items/chest_type_def.h"
#include "game/dialogs/chests/open_chest_dialog.h"
#include "game/dialogs/game_dialogs.h"
#include "game/dialogs/inventory/inventory_dialog_shortcut_info.h"
#include "game/dialogs/inventory/inventory_item.h"
#include "game/game_text.h"
#include "game/user/account/user_analytics_handler.h"
#include "game/user/account/user_buff_handler.h"
#include "game/user/account/user_data.h"
#include "game/user/features/user_chest_handler.h"
#include "game/user/features/user_trials_handler.h"
#include "game/visuals/drops/goober_manager.h"

// Using things from the inventory.
namespace game
{

using Type = InventoryItemType;

namespace
{

constexpr std::int32_t mostGoobers = 500; // for all potions that are used together
// A use of exactly this many contracts can be followed by an offer to use the same number again.
constexpr std::int32_t bountiesAtOnce = 50;

}

void InventoryItem::OnClick(std::int32_t sliderMax, std::int32_t sliderInitial)
{
    if (!data || IsUsedElsewhere())
        return;
    if (data->Type == Type::ChestPack) {
        // The count of 0 is ignored for packs, since their own dialog asks for the amount. The
        // copy keeps the item unchanged for Use, which takes a reference, even if the tile is
        // refilled meanwhile.
        Use(InventoryItemData(*data), 0);
        return;
    }
    if (data->Type != Type::Buff) {
        AskHowMany(sliderMax, sliderInitial);
        return;
    }
    BuffDef& buff = *data->BuffDef;
    GameDialogs& dialogs = GameDialogs::Instance();
    std::string refusal;
    // The refusal comes first, so neither the selector nor the slider appears for a buff that
    // can't be used now. A buff without use counts needs no question and is used once.
    if (!buff.ConfirmUserUsageAllowed(*Game::Instance().ActiveValdrunsInstance(), &refusal))
        dialogs.ShowPrettyMessageBox(refusal, game::Text("OK_TEXT"_sym, "OK"));
    else if (buff.RequiresPickerDialogToApply())
        dialogs.ShowHeroSelectorDialog(buff);
    else if (!buff.HasUseCounts)
        Use(InventoryItemData(*data), 1);
    else
        AskHowMany(sliderMax, sliderInitial);
}

// The dialog starts from the centre of the tile: a tile at x 100 with a width of 60 gives 130. The
// empty callback means that nothing is done here on cancel.
void InventoryItem::AskHowMany(std::int32_t sliderMax, std::int32_t sliderInitial)
{
    const Rect tile = box->ScreenBounds();
    GameDialogs::Instance().ShowInventoryItemSelectDialog(controller, *data, std::int32_t(tile.x + tile.width / 2),
        std::int32_t(tile.y + tile.height / 2),
        Bind(this, [this, item = *data](std::int32_t count) { Use(item, count); }), {}, sliderMax, sliderInitial);
}

// The tile may show something else by now.
void InventoryItem::Use(const InventoryItemData& item, std::int32_t count)
{
    GameDialogs& dialogs = GameDialogs::Instance();
    UserAnalyticsHandler& analytics = UserData::Instance().AnalyticsHandler();
    switch (item.Type) {
    case Type::ChestPack:
        // The pack is captured instead of the item, as the reference may have ended when the
        // player answers.
        dialogs.ShowChestPackDialog(
            controller, *item.ChestPack, Bind(this, [this, pack = item.ChestPack](bool open, std::int32_t amount) {
                if (open)
                    OpenChests(*pack->ChestType, pack, amount);
            }));
        break;
    case Type::Chest:
        OpenChests(*item.ChestDef, nullptr, count);
        break;
    case Type::Buff:
        // The last callback leads back into this method with its own copy of the item, so a
        // repeated use takes the same path as the first.
        UseBuffFromInventory(controller->GameInstance(), *item.BuffDef, count, OnUse,
            Bind(this, [this, item](std::int32_t more) { Use(item, more); }));
        break;
    case Type::Gem:
        dialogs.ShowShopDialog("inventory_dialog_gem", controller, {.category = "gem"_sym, .itemView = true});
        OnDialogChange();
        analytics.SendShopOpenEventContext("inventory_gems");
        break;
    case Type::DialogShortcut:
        item.DialogShortcutInfo->OpenDialog();
        break;
    case Type::TimeGatePiece:
        // The console menu is closed before the map opens, if it is active at all.
        if (engine::Dialog* const menu
            = engine::DialogManager::Instance().GetActiveDialog("ConsoleModalMenuDialog"_sym))
            menu->Hide();
        dialogs.ShowCampaignMapDialog(controller, &controller->GameInstance().ObjectiveHandler(), {}, true, true);
        OnDialogChange();
        break;
    case Type::CorruptedGem:
        dialogs.ShowShopDialog(
            "inventory_dialog_corrupted_gem", controller, {.category = "corrupted_gem"_sym, .itemView = true});
        OnDialogChange();
        break;
    // These two return instead of breaking, so that OnUse isn't called for an item that wasn't
    // used.
    case Type::DifficultyTokens:
    case Type::MultiplayerPoints:
        return; // others use them
    }
    OnUse();
}

// The pack is null when the chests come from a plain chest item. OnChestDialogClose is called once
// the chest dialog has finished hiding, while OnDialogChange is called right here.
void InventoryItem::OpenChests(ChestTypeDef& type, ChestPack* pack, std::int32_t count)
{
    OpenChestDialog& chests = GameDialogs::Instance().ShowOpenChestDialog(controller);
    chests.OpenLoot(type, pack, {}, count);
    chests.OnHideFinish.Add(OnChestDialogClose);
    OnDialogChange();
}

void InventoryItem::UseBuffFromInventory(QuellaneGameInstance& party, BuffDef& buff, std::int32_t count,
    Callback<void()> onUse, Callback<void(std::int32_t count)> onConfirm, bool byPlayer)
{
    UserData& user = UserData::Instance();
    user.AnalyticsHandler().BuffActivatedEvent(party, buff, count);
    // Asking for 50 with 30 in stock uses 30. The count can become 0 here, which the division
    // below has to allow for.
    count = std::min(count, user.BuffHandler().GetInventoryAmount(buff.ID));
    // Trial buffs belong to the trials handler, so neither the goober limit nor the bounty
    // question applies to them.
    if (buff.ForTrials) {
        user.TrialsHandler().ActivateBuff(buff, count, Bind(&user, [onUse](bool) { onUse(); }));
        return;
    }
    OstvarsGameController& controller = *party.Controller();
    {
        // The potions share the limit: 5 of them get 100 goobers each. A count of 0 gives 0
        // instead of a division by zero. The inner block keeps the override to the activation
        // alone.
        const base::Scoped fewer(controller.GetGooberManager().OverrideMaxGoobers, count > 0 ? mostGoobers / count : 0);
        user.BuffHandler().UserActivateBuff(controller, buff.ID, true, count, true, byPlayer);
    }
    // The stock is read again after the activation. With 70 contracts left the question is asked,
    // with 20 left it isn't, so the offer can't exceed what is held.
    if (count != bountiesAtOnce || !buff.IsBountyContract() || !onConfirm
        || user.BuffHandler().GetInventoryAmount(buff.ID) < bountiesAtOnce)
        return;
    const std::string question = game::Text(
        "use_additional_buffs"_sym, "Text Not Found", {{"$amount", bountiesAtOnce}, {"$buffName", buff.Name}});
    // The callback keeps its own copy of onConfirm, because the answer may come after this method
    // has returned.
    engine::DialogManager::Instance().ShowMessageBox(
        question, game::Text("use"_sym), game::Text("cancel"_sym), Bind(&user, [onConfirm](bool yes) {
            if (yes)
                onConfirm(bountiesAtOnce);
        }));
}

}
