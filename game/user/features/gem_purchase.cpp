/*
 * Settles an approved gem sale: the item is granted first, then the balance is set and the
 * purchase reported.
 */
#include "game/user/features/gem_purchase.h"

#include "engine/foundation/safe_read.h"
#include "game/user/account/user_analytics_handler.h"
#include "game/user/account/user_data.h"
#include "game/user/account/user_event_dispatcher.h"
#include "game/user/features/chest_loot_details.h"

namespace game
{

ChestLootList BookGemPurchase(UserData& user, const Json& answer, Symbol idKey, std::string_view analyticsType,
    const Callback<void(std::int32_t id)>& grant)
{
    if (!SafeRead::Bool(answer, "okay"_sym))
        return {};
    const std::int32_t id = SafeRead::Int(answer, idKey);
    grant(id);
    // Read after the grant, so gems changed by it aren't taken for spending. Going from 500 to 380
    // reports 120; without currency_remaining it reports 0.
    const std::int32_t gemsBefore = user.RedRubies();
    user.SetRedRubies(SafeRead::Int(answer, "currency_remaining"_sym, gemsBefore));
    ChestLootList cards{New<ChestLootDetails>(answer, true)};
    user.AnalyticsHandler().ItemPurchased(analyticsType, id);
    user.EventDispatcher().FireGemsSpent(gemsBefore - user.RedRubies());
    return cards;
}

}
