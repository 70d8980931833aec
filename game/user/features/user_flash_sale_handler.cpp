/*
 * Turns the server's records of flash sales into objects that rewrite their premium item to the
 * sale's terms, and keeps the running ones on the screen. ReadData replaces the list of sales,
 * while the list of what is shown holds its own references, so an entry outlives a new reading
 * until it is hidden. InstanceActivated builds the entries, as notices or, on consoles, as menu
 * items; Update refreshes their countdowns and takes away those that have run out. A purchase
 * removes the sale from both lists.
 */
#include "game/user/features/user_flash_sale_handler.h"

#include "engine/core/util/utils_time.h"
#include "engine/foundation/engine_settings.h"
#include "engine/foundation/safe_read.h"
#include "game/app/game.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/console/menu/console_menu_display.h"
#include "game/defs/features/stack_display_notification_def.h"
#include "game/defs/heroes/hero_feat_def.h"
#include "game/defs/items/premium_item_def.h"
#include "game/defs/items/rarity.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/dialogs/game_dialogs.h"
#include "game/game_text.h"
#include "game/user/account/user_data.h"
#include "game/user/account/user_event_dispatcher.h"
#include "game/user/features/chest_loot_details.h"

namespace game
{

FlashSale::FlashSale(const Json& record)
    : SaleID(SafeRead::Int(record, "sale_id"_sym)),
      TimeLeft(SafeRead::Int(record, "seconds_remaining"_sym)),
      PremiumItem(OstvarsGameDataSet::Instance().GetPremiumItemDefByID(SafeRead::Int(record, "premium_item"_sym))),
      NotificationDef(
          New<StackDisplayNotificationDef>(StackDisplayNotificationType::FlashSale, -1, -1, std::string_view())),
      ConsoleNotificationBackground(SafeRead::Int(record, "console_notification_background_id"_sym)),
      BonusValue(SafeRead::Int(record, "bonus_value"_sym, -1))
{
    if (PremiumItem) {
        PremiumItem->Name = Text("flash_sale"_sym);
        PremiumItem->SetFlashSale(this);
        PremiumItem->ValueText = Text("only_cost"_sym, "Only $COST");
        PremiumItem->ReadData(record);
        PremiumItem->ReadUserData(record);
        // The first loot entry alone picks the picture: a feat or a hero gives a portrait,
        // anything else its card graphic. A feat without a definition gives hero id 0.
        if (!PremiumItem->Loot.empty()) {
            const ChestLootDetails& loot = *PremiumItem->Loot.front();
            if (loot.Type == LootType::Feat) {
                const HeroFeatDef* const feat = OstvarsGameDataSet::Instance().GetHeroFeatDefByID(loot.AddFeatID);
                NotificationDef->PortraitHeroID = feat ? feat->HeroID : 0;
            } else if (loot.Type == LootType::Hero)
                NotificationDef->PortraitHeroID = loot.AddHeroID;
            else
                IconGraphicID = loot.CardGraphic;
            // The kind becomes part of a text key, so gold loot looks up "ge_flash_description".
            // The item's own description is the fallback, and an empty kind leaves the short
            // description alone.
            std::string kind = loot.TypeString();
            if (loot.Type == LootType::Loot && loot.CardShininess == Shininess::Gold)
                kind = "ge";
            if (!kind.empty())
                PremiumItem->SetShortDescription(Text(Symbol(kind + "_flash_description"), PremiumItem->Description));
        }
    }
    // These stand outside the test for the item, so a sale without one still gets its graphics;
    // its icon id is then 0.
    NotificationDef->BackgroundGraphicID = SafeRead::Int(record, "notification_background_id"_sym);
    NotificationDef->ForegroundGraphicID = SafeRead::Int(record, "notification_foreground_id"_sym);
    NotificationDef->IconGraphicID = IconGraphicID;
}

FlashSale* UserFlashSaleHandler::GetActiveFlashSale() const
{
    // Runs from the back, since the latest sale wins. The test comes before the decrement takes
    // effect, so an empty list ends at once instead of wrapping the unsigned index.
    for (std::size_t i = sales.size(); i-- > 0;)
        if (sales[i]->TimeLeft.Active())
            return sales[i];
    return nullptr;
}

void UserFlashSaleHandler::ReadData(const Json& answer)
{
    sales.clear();
    for (const Json& record : answer["flash_sales"_sym].Items())
        sales.push_back(New<FlashSale>(record));
}

void UserFlashSaleHandler::Setup()
{
    ParentUser().EventDispatcher().PremiumItemPurchased.Add(Bind<&UserFlashSaleHandler::PremiumItemPurchased>(this));
}

// --- On the screen

void UserFlashSaleHandler::InstanceActivated(QuellaneGameInstance& party)
{
    if (!party.FullUI())
        return;
    // Hide erases from the list, so the loop needs a copy, which also keeps each sale alive during
    // the call.
    for (const Shown& old : std::vector(shown))
        Hide(*old.sale);
    const Callback<void()> clicked = Bind<&UserFlashSaleHandler::OpenShop>(this);
    for (const Ref<FlashSale>& sale : sales)
        if (!sale->TimeLeft.Active())
            continue;
        else if (engine::IsConsole())
            shown.push_back({sale, nullptr, &ConsoleMenuOf(party)->AddNotification(*sale, clicked)});
        else
            shown.push_back({sale, &notices.Show(party, *sale->NotificationDef, sale, clicked), {}});
}

void UserFlashSaleHandler::InstanceDeactivated(QuellaneGameInstance& party)
{
    // The notices must let go of the party first, because the next step asks which ones they still
    // hold. Entries with a living menu item stay.
    notices.PartyLeaves(party);
    std::erase_if(shown, [this](const Shown& one) { return !one.menuItem && !notices.Holds(one.notice); });
}

void UserFlashSaleHandler::Hide(const FlashSale& sale)
{
    // By its id: each look at the shop reads the sales anew.
    const auto found = std::ranges::find(shown, sale.SaleID, [](const Shown& one) { return one.sale->SaleID; });
    if (found == shown.end())
        return;
    // Copied before the erase, which would leave the iterator dangling; the notice and the menu
    // item are still needed below.
    const Shown hidden = *found;
    shown.erase(found);
    notices.Remove(hidden.notice);
    QuellaneGameInstance* const party = Game::Instance().ActiveValdrunsInstance();
    if (hidden.menuItem && party)
        ConsoleMenuOf(*party)->RemoveItem(hidden.menuItem);
}

void UserFlashSaleHandler::Update(float elapsed, bool)
{
    untilUpdate -= elapsed;
    if (untilUpdate > 0)
        return;
    // Starts a full second again and drops the overshoot: with 0.2 left and 0.5 elapsed, the next
    // look is still a whole second away.
    untilUpdate = 1;
    for (const Shown& one : std::vector(shown)) {
        const std::int32_t left = one.sale->TimeLeft.TimeRemaining();
        if (one.notice)
            one.notice->SetTimeRemainingText(engine::Utils::FormatCountdown(static_cast<float>(left)));
        if (left < 1)
            Hide(*one.sale);
    }
}

void UserFlashSaleHandler::OpenShop()
{
    GameDialogs::Instance().ShowCurrentFlashSaleInShopDialog(
        "notification_flash_sale", Game::Instance().ActiveValdrunsInstance()->Controller());
}

void UserFlashSaleHandler::PremiumItemPurchased(PremiumItemDef& item)
{
    // A reference of its own keeps the sale alive after it leaves the list, as Hide still reads
    // its id.
    const Ref<FlashSale> sale = item.GetFlashSale();
    if (!sale)
        return;
    std::erase(sales, sale);
    Hide(*sale);
}

}
