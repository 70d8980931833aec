/*
 * Takes a chest order from the price check to the reported result, and turns a redeemed code into
 * loot on screen. An order is first checked against the gems or tokens known here, then sent to
 * the server, and its answer is settled by ChestsBought or ChestsBoughtForTokens, depending on the
 * currency. A refusal made here reports through the same callback as an answer does, so the caller
 * has one place to wait on. Codes skip the price check: their answer's actions are applied first,
 * and the loot then goes to an open chest dialog or a new one.
 */
#include "base/log.h"
#include "base/text.h"
#include "engine/core/sound_player.h"
#include "engine/foundation/safe_read.h"
#include "game/app/game.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/cost.h"
#include "game/defs/items/chest_type_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/dialogs/chests/open_chest_dialog.h"
#include "game/dialogs/game_dialogs.h"
#include "game/game_text.h"
#include "game/server/server_requests.h"
#include "game/tutorial/tutorial_events.h"
#include "game/user/account/server_message.h"
#include "game/user/account/user_analytics_handler.h"
#include "game/user/account/user_data.h"
#include "game/user/account/user_event_dispatcher.h"
#include "game/user/account/user_save_handler.h"
#include "game/user/features/chest_loot_details.h"
#include "game/user/features/special_event_handler.h"
#include "game/user/features/special_event_token_info.h"
#include "game/user/features/user_chest_handler.h"
#include "game/user/features/user_loot_handler.h"
#include "game/user/features/user_special_events.h"
#include "game/user/party/user_instance_analytics_handler.h"

// Buying chests, and redeeming codes.
namespace game
{

namespace
{

constexpr std::int32_t purchaseSoundID = 16;

void ShowTooPoor(Symbol key, std::string_view english)
{
    GameDialogs::Instance().ShowPrettyMessageBox(Text(key, english), "Aww", "Shucks");
}

// Null when no party is active, so the result must be checked before use.
OstvarsGameController* ActiveController()
{
    QuellaneGameInstance* const party = Game::Instance().ActiveValdrunsInstance();
    return party ? party->Controller() : nullptr;
}

}

void UserChestHandler::BuyChests(ChestTypeDef& chest, std::int32_t amount, Bought done)
{
    if (OstvarsGameController* const controller = ActiveController())
        controller->GetTutorialEvents().FireBuyChestsSelected(amount, false);
    // The controller is looked up again when the answer comes, since the party active at the time
    // of the order may have changed by then. A failed purchase skips the tutorial event but still
    // reaches the caller.
    const Bought bought = Bind(this, [done](bool success, const ChestLootList& loot) {
        if (OstvarsGameController* const controller = success ? ActiveController() : nullptr)
            controller->GetTutorialEvents().FireBoughtChests();
        done(success, loot);
    });
    UserAnalyticsHandler& analytics = ParentUser().AnalyticsHandler();
    // The price covers the whole order: at 50 each, 10 chests come to 500, and a balance of
    // exactly 500 passes the checks below.
    const Quad price = chest.GetCost().Amount * amount;
    if (chest.GetCost().Type == CostType::Gems) {
        if (price <= ParentUser().RedRubies()) {
            engine::SoundPlayer::Instance().PlaySound(purchaseSoundID);
            BuyJeweledChest(chest.ID, amount, bought);
            // Reported as soon as the order is sent. ItemPurchased, in the answer handlers, waits
            // for the server's okay.
            analytics.MakeGemPurchase(base::Concat("chest_type_", chest.ID));
            return;
        }
        ShowTooPoor("not_enough_gems"_sym, "Not Enough Gems.");
    } else if (chest.GetCost().Type == CostType::EventCurrency) {
        const SpecialEventHandler* const event = ParentUser().SpecialEvents().GetEventByChestType(chest.ID);
        if (event && event->EventToken && price <= event->EventToken->UserCount) {
            engine::SoundPlayer::Instance().PlaySound(purchaseSoundID);
            BuyForTokens(chest, amount, bought);
            analytics.MakeGemPurchase("event_chest");
            return;
        }
        // Without an event or its token there is no balance to compare with, so the order fails
        // without a message.
        if (event && event->EventToken)
            ShowTooPoor("not_enough_tokens"_sym, "Not Enough Tokens.");
    }
    // Reached by each refusal, including a cost type that neither branch handles. The branches
    // that sent an order have returned, so the callback isn't also told of a failure.
    bought(false, {});
}

void UserChestHandler::BuyJeweledChest(std::int32_t typeID, std::int32_t count, Bought done)
{
    ServerRequests::Instance().BuySoftCurrencyChest(
        typeID, count, Bind(this, [this, typeID, done](const Json& answer) { ChestsBought(typeID, answer, done); }));
}

void UserChestHandler::ChestsBought(std::int32_t typeID, const Json& answer, const Bought& done)
{
    const bool success = SafeRead::Bool(answer, "okay"_sym);
    ChestLootList promoted;
    if (success) {
        UserData& user = ParentUser();
        // Must be read before the actions run, because they may change the count themselves. With
        // 4 chests before and a chest_count of 14, the purchase event below reports 10.
        const std::int32_t before = GetChestCount(typeID);
        user.ReadActions(Game::Instance().ActiveValdrunsInstance(), answer);
        // If the answer has no chest_count, the count left by the actions stands. The gem balance
        // below falls back in the same way.
        SetChestCount(typeID, SafeRead::Int(answer, "chest_count"_sym, GetChestCount(typeID)), true);
        user.SetRedRubies(SafeRead::Int(answer, "currency_remaining"_sym, user.RedRubies()));
        UserEventDispatcher& events = user.EventDispatcher();
        events.FireRareChestsUpdated();
        events.FireBoughtNewChest();
        if (ChestTypeDef* const type = OstvarsGameDataSet::Instance().GetChestTypeDefByID(typeID))
            events.FireChestsPurchased(*type, GetChestCount(typeID) - before);
        events.FireGemsSpent(SafeRead::Int(answer, "currency_spent"_sym));
        user.AnalyticsHandler().ItemPurchased("chest", typeID);
        // The list holds just the rewards that get a card, and those aren't credited yet. The ones
        // without a card have been credited inside ProcessChestLoot.
        promoted = user.LootHandler().ProcessChestLoot(Game::Instance().ActiveValdrunsInstance(),
            SafeRead::ListObject(answer, "loot_details"_sym), false, LootSourceType::Premium);
    }
    done(success, promoted);
}

// The server must know of all collected tokens first.
void UserChestHandler::BuyForTokens(ChestTypeDef& chest, std::int32_t count, Bought done)
{
    const Callback<void()> buy = Bind(this, [this, typeID = chest.ID, count, done] {
        ServerRequests::Instance().BuySoftCurrencyChest(typeID, count,
            Bind(this, [this, typeID, done](const Json& answer) { ChestsBoughtForTokens(typeID, answer, done); }));
    });
    // With unsaved tokens the order is sent from the save's callback, so it can't overtake the
    // save. Otherwise it goes out at once.
    const SpecialEventHandler* const active = ParentUser().SpecialEvents().GetActiveEvent();
    if (!active || !active->TokensWaitingForSave)
        buy();
    else
        ParentUser().SaveAccount({.Done = Bind(this, [buy](bool) { buy(); }), .Source = "buy_jeweled_chest"});
}

// The answer's actions bring the chests.
void UserChestHandler::ChestsBoughtForTokens(std::int32_t typeID, const Json& answer, const Bought& done)
{
    if (!answer.IsNothing()) {
        UserData& user = ParentUser();
        const SpecialEventHandler* const event = user.SpecialEvents().GetEventByChestType(typeID);
        // Fired before the actions are read, so listeners still see the account without their
        // changes.
        if (answer.Has("currency_spent"_sym) && event && event->EventToken)
            user.EventDispatcher().FireSpendEventTokens(
                *event->EventToken, SafeRead::Int(answer, "currency_spent"_sym));
        user.ReadActions(Game::Instance().ActiveValdrunsInstance(), answer);
        if (SafeRead::Bool(answer, "okay"_sym)) {
            user.EventDispatcher().FireBoughtNewChest();
            user.AnalyticsHandler().ItemPurchased("chest", typeID);
        }
    }
    // Runs for an empty answer too, so the caller isn't left waiting.
    done(SafeRead::Bool(answer, "okay"_sym), {});
}

// Credits nothing: it adds up the chests among the claimed rewards and reports the sum for the
// active party. Without a party no report is sent.
void UserChestHandler::PremiumItemsClaimed(const ChestLootList& loot)
{
    std::int32_t chests = 0;
    for (const Ref<ChestLootDetails>& one : loot)
        chests += one->AddChestAmount;
    if (QuellaneGameInstance* const party = Game::Instance().ActiveValdrunsInstance())
        party->AnalyticsHandler().SendNormalJeweledChestBought(0, chests, "main_store", true);
}

// --- Codes

void UserChestHandler::RedeemCodeAndOpen(std::string_view code)
{
    ServerRequests::Instance().RedeemCode(code, Bind<&UserChestHandler::CodeRedeemed>(this));
}

void UserChestHandler::CodeRedeemed(const Json& answer)
{
    if (answer.IsNothing())
        return;
    QuellaneGameInstance* const party = Game::Instance().ActiveValdrunsInstance();
    ParentUser().ReadActions(party, answer);
    // A missing okay counts as success here, unlike in the purchase handlers. The actions have
    // been applied by now, even when the answer is a refusal.
    if (!SafeRead::Bool(answer, "okay"_sym, true))
        return;
    if (answer["loot_details"_sym].Items().empty()) {
        base::Log::Error("ERROR: NO LOOT!!!");
        return;
    }
    ShowCodeLoot(ParentUser().LootHandler().ProcessChestLoot(
        party, answer["loot_details"_sym], true, LootSourceType::GenericChest));
}

void UserChestHandler::ShowCodeLoot(const ChestLootList& loot)
{
    // An open chest dialog is reused, so that a second one isn't stacked on top of it. A new
    // dialog may get a null controller, when no party is active.
    if (OpenChestDialog* const open = OpenChestDialog::FindOpen()) {
        open->SetInitialLoot(loot, {}, {}, {});
        open->OpenInitialLoot();
    } else
        GameDialogs::Instance().ShowOpenChestDialog(ActiveController(), loot);
}

}
