/*
 * Sends a code to the server and passes on what the answer holds. A refusal shows a message and
 * hands over nothing; otherwise the loot is processed, the event is sent, and the caller gets the
 * list last.
 */
#include "game/dialogs/coderedemption/redeem_code.h"

#include "engine/foundation/safe_read.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/server/server_requests.h"
#include "game/user/account/server_message.h"
#include "game/user/account/user_analytics_handler.h"
#include "game/user/account/user_data.h"
#include "game/user/features/chest_loot_details.h"
#include "game/user/features/user_loot_handler.h"

namespace game
{

void RedeemCode(std::string_view code, OstvarsGameController* controller,
    Callback<void(const std::optional<ChestLootList>& loot)> done)
{
    UserData& user = UserData::Instance();
    const Weak<OstvarsGameController> party(controller); // the game may restart before a late answer
    ServerRequests::Instance().RedeemCode(code, Bind(&user, [&user, party, done](const Json& answer) {
        // An answer without "okay" counts as accepted; an empty one is refused.
        if (answer.IsNothing() || !SafeRead::Bool(answer, "okay"_sym, true)) {
            ShowDenial(answer, "CODEREDEMPTIONLOCKBOX_SOMETHING_WENT_TEXT");
            return done(std::nullopt);
        }
        // If the game is gone by now, the loot is processed without an instance.
        const ChestLootList loot = user.LootHandler().ProcessChestLoot(
            party ? &party->GameInstance() : nullptr, answer, false, LootSourceType::Promotion);
        user.AnalyticsHandler().SendRedeemCouponEvent();
        done(loot);
    }));
}

}
