/*
 * Turns the server's list of current sales into Sale objects and shows a notice for those that ask
 * for one. Each reading replaces the whole list, and a sale's remaining seconds become an end
 * time, so TimeLeft counts down without further answers. When a party with the full UI is
 * activated, the notices are built anew from that list, and a click on one opens the shop at its
 * chests.
 */
#include "game/user/features/user_sale_handler.h"

#include "base/text.h"
#include "engine/core/util/utils_time.h"
#include "engine/foundation/safe_read.h"
#include "game/app/game.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/defs/features/stack_display_notification_def.h"
#include "game/defs/items/chest_type_def.h"
#include "game/dialogs/game_dialogs.h"
#include "game/user/account/chest_pack_data.h"

namespace game
{

// With a `time_left` of 3600 at clock 1000, endsAt is 4600; TimeLeft then gives 600 at 4000 and
// −400 at 5000.
Sale::Sale(const Json& record)
    : SaleID(SafeRead::Int(record, "sale_id"_sym)),
      Name(SafeRead::GetString(record, "name"_sym)),
      Properties(record["properties"_sym]),
      endsAt(engine::Utils::NowTime() + SafeRead::Long(record, "time_left"_sym))
{
    // These sit inside `properties`, so they can be read only once the initialiser list has set
    // Properties.
    Description = SafeRead::GetString(Properties, "description"_sym);
    BannerGraphic = SafeRead::Int(Properties, "banner_graphic"_sym, -1);
    TitleGraphic = SafeRead::Int(Properties, "title_graphic"_sym, -1);
    ConsoleTabGraphic = SafeRead::Int(Properties, "console_tab_graphic"_sym, -1);
}

std::int64_t Sale::TimeLeft() const
{
    return endsAt - engine::Utils::NowTime();
}

bool Sale::AppliesToPremiumItem(std::int32_t itemID) const
{
    // The keys are item ids written as text: id 42 is looked up as "42". The entry's presence
    // counts, not its number of chests.
    const Json::Dictionary* const items = Properties["bonus_chests"_sym].AsDictionary();
    return TimeLeft() > 0 && items && items->Contains(std::string_view(base::Concat(itemID)));
}

bool Sale::AppliesToChestTypeDef(const ChestTypeDef& type) const
{
    return std::ranges::any_of(type.PremiumItemIDs, [this](std::int32_t id) { return AppliesToPremiumItem(id); });
}

bool Sale::AppliesToChestPacks(std::span<const Ref<ChestPackData>> packs) const
{
    return std::ranges::any_of(
        packs, [this](const Ref<ChestPackData>& pack) { return AppliesToPremiumItem(pack->ItemID); });
}

std::int32_t Sale::GetBonusChests(std::int32_t premiumItemID) const
{
    // Unlike AppliesToPremiumItem this doesn't ask whether the sale is over.
    return Properties["bonus_chests"_sym][std::string_view(base::Concat(premiumItemID))].To(0);
}

void UserSaleHandler::ReadData(const Json& answer)
{
    sales.clear();
    for (const Json& record : answer["current_sales"_sym].Items())
        sales.push_back(New<Sale>(record));
}

void UserSaleHandler::InstanceActivated(QuellaneGameInstance& party)
{
    if (!party.FullUI())
        return;
    // Otherwise a second activation would show the same sales again beside the earlier notices.
    notices.Clear();
    for (const Ref<Sale>& sale : sales) {
        if (sale->TimeLeft() < 1 || !sale->Properties.Has("notification"_sym))
            continue;
        const auto look = New<StackDisplayNotificationDef>(StackDisplayNotificationType::Sale,
            SafeRead::Int(sale->Properties, "notification"_sym), -1, std::string_view());
        notices.Show(party, *look, sale, Bind<&UserSaleHandler::OpenShop>(this));
    }
}

void UserSaleHandler::InstanceDeactivated(QuellaneGameInstance& party)
{
    notices.PartyLeaves(party);
}

void UserSaleHandler::OpenShop()
{
    GameDialogs::Instance().ShowShopDialog("notification_sale_item",
        Game::Instance().ActiveValdrunsInstance()->Controller(), {.category = "chest"_sym, .itemView = true});
}

}
