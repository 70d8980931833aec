/*
 * Works out what the player has reached with a single patron: adventure variants, perk levels and
 * one-time shop purchases. ReadData rebuilds it all from the campaign records and the shop data
 * handed in by its caller, while perk levels come from the user's data. The results go out as
 * progress stats, and in more detail through Campaigns() and ShopItems(). The page is made at its
 * first opening and filled and laid out afterwards, so PopulateStatPanel has to come before the
 * other two page methods.
 */
#include "game/dialogs/collections/summaries/patron_summary_handler.h"

#include "base/number.h"
#include "base/text.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/defs/progress/patron_def.h"
#include "game/defs/progress/patron_perk_def.h"
#include "game/defs/progress/patron_shop_item_def.h"
#include "game/dialogs/collections/collection_patron_panel.h"
#include "game/dialogs/collections/stat_panel.h"
#include "game/dialogs/collections/summary_box_item.h"
#include "game/game_text.h"
#include "game/user/account/user_data.h"
#include "game/user/completion/patron_shop_data_container.h"
#include "game/user/features/user_patron_handler.h"

namespace game
{

namespace
{

// Counts the patron's adventures in {"9001": [1, 2]}, which lists patrons by adventure.
std::int32_t CountOf(std::int32_t patronID, const Json& byAdventure)
{
    // In {"9001": [1, 2], "9002": [2]} patron 1 counts 1 and patron 2 counts 2. An adventure
    // counts once even if it lists the patron twice, and anything but a dictionary gives 0.
    std::int32_t count = 0;
    if (const auto* const adventures = byAdventure.AsDictionary())
        for (const auto& [adventure, patrons] : *adventures)
            count += std::ranges::count(patrons.Items(), Json(patronID)) > 0;
    return count;
}

}

Symbol PatronSummaryHandler::ReferenceName() const
{
    return Symbol(base::Concat(patron.ID));
}

std::string PatronSummaryHandler::PanelName() const
{
    return Text("collections_patron_panel_name"_sym, "$patronName Completion", {{"$patronName", patron.Name}});
}

std::string PatronSummaryHandler::ShortName() const
{
    return patron.Name;
}

SummaryBoxLook PatronSummaryHandler::BoxLook() const
{
    return {.PortraitGraphicID = patron.PortraitGraphicID, .ShowsProgress = false};
}

// --- What he has

void PatronSummaryHandler::ReadData(const Json& campaignRecords, const PatronShopDataContainer& shops)
{
    Clear();
    // Availability comes from the shop data, not from the patron's definition. The overview counts
    // its unlocked patrons by this flag.
    SetDisabled(!shops.GetIsPatronAvailable(patron.ID));
    ReadCampaigns(campaignRecords);
    std::int32_t owned = 0, all = 0;
    // Levels are added up, not perks: one at 2 of 5 and another at 0 of 3 make 2/8.
    for (const PatronPerkDef* const perk : UserData::Instance().PatronHandler().GetPatronPerks(patron.ID)) {
        owned += perk->Level;
        all += perk->Levels;
    }
    AddProgressStat("perk_levels"_sym, {}, owned, all, false);
    ReadShop(shops);
}

void PatronSummaryHandler::ReadCampaigns(const Json& records)
{
    campaigns.Clear();
    CompletionSummaryData sum;
    if (const auto* const all = records.AsDictionary())
        for (const auto& [key, record] : *all) {
            const auto id = std::int32_t(base::ParseInteger(key.Text()).value_or(0));
            const auto* const variants = record["pa"_sym].AsDictionary(); // of all patrons
            // Campaigns without any variants or without a definition are left out. One that has
            // variants, but none for this patron, stays in the list with a total of 0.
            if (!variants || variants->IsEmpty() || !OstvarsGameDataSet::Instance().GetCampaignDefByID(id))
                continue;
            const CompletionSummaryData own{
                {}, CountOf(patron.ID, record["pc"_sym]), CountOf(patron.ID, record["pa"_sym])};
            campaigns[id] = own;
            sum.Completed += own.Completed;
            sum.Total += own.Total;
        }
    AddProgressStat("variant_progress"_sym, {}, sum.Completed, sum.Total, false);
}

void PatronSummaryHandler::ReadShop(const PatronShopDataContainer& shops)
{
    shopItems.clear();
    CompletionSummaryData standard, all;
    for (const Ref<PatronShopItemDef>& item : OstvarsGameDataSet::Instance().PatronShopItemDefines()) {
        // Only items that can be bought exactly once count as unique, so for these "sold out"
        // means bought.
        if (item->PatronID != patron.ID || item->MaxPurchases != 1)
            continue;
        const bool isBought = shops.GetIsPatronShopItemSoldOut(patron.ID, item->ID);
        shopItems.emplace_back(item, isBought);
        // A standard item counts in both sums, a premium one only in the second; the null pointer
        // stands for the sum to skip. One bought and one unbought standard item plus a bought
        // premium one give 1/2 and 2/3.
        for (CompletionSummaryData* const counted : {&all, item->GetCost().IsPremium() ? nullptr : &standard})
            if (counted) {
                counted->Completed += isBought;
                ++counted->Total;
            }
    }
    // Items of equal Order stay in the order of their definitions.
    std::ranges::stable_sort(shopItems, {}, [](const auto& each) { return each.first->Order; });
    // The same stat is filed twice, told apart by the premium flag: first without the premium
    // items, then with them.
    AddProgressStat("purchased_shop_items"_sym, {}, standard.Completed, standard.Total, false);
    AddProgressStat("purchased_shop_items"_sym, {}, all.Completed, all.Total, true);
}

// --- Its page

void PatronSummaryHandler::PopulateStatPanel(StatPanel& panel)
{
    if (!page)
        page = New<CollectionPatronPanel>(*this);
    panel.addChild(page);
}

void PatronSummaryHandler::InitStatPanel(StatPanel&, bool)
{
    page->ShowProgress();
}

void PatronSummaryHandler::LayoutStatPanel(StatPanel&, std::int32_t width, std::int32_t height)
{
    page->Layout(width, height);
}

}
