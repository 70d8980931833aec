/*
 * Pays out at once what a stretch of play would bring: gold at the idle rate and, during an event,
 * its tokens. Both fall as goobers, and an event then tells listeners how many seconds were
 * granted.
 */
#include "game/effects/actions/seconds_worth_of_play_action.h"

#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/user/account/user_data.h"
#include "game/user/features/special_event_handler.h"
#include "game/user/features/user_special_events.h"
#include "game/visuals/drops/goober_manager.h"

namespace game
{

SecondsWorthOfPlayAction::SecondsWorthOfPlayAction(
    std::int32_t seconds, bool gold, bool /*xp*/, bool /*cooldown*/, bool eventTokens)
    : seconds(seconds),
      gold(gold),
      eventTokens(eventTokens)
{
}

bool SecondsWorthOfPlayAction::Execute(OstvarsGameController& controller, bool)
{
    constexpr std::int32_t range = 25;
    constexpr float delay = 0.01f;
    // One drop per 300 seconds, held between 20 and 80: 3,000 seconds give 20, 10,800 give 36 and
    // 30,000 give 80. Gold and tokens use the same count.
    const std::int32_t drops = std::clamp(seconds / 300, 20, 80);
    ActiveCampaignData& campaign = controller.ActiveCampaign();
    if (gold) {
        // The amount is checked unrounded and rounded only for the drop.
        const Quad amount = campaign.CalculateIdleGoldRateModified(false) * seconds;
        campaign.SanityCheckGoldRateFromInstrumentedStats(amount, seconds, false);
        controller.GetGooberManager().DropGoldGoobers(Quad::Round(amount), drops, range, delay);
    }
    SpecialEventHandler* const event
        = eventTokens ? controller.GetUserData().SpecialEvents().GetActiveEvent() : nullptr;
    // Tokens need a running event that has a token, and an amount above 0.
    if (event && event->EventToken)
        if (const std::int32_t tokens = event->CalculateSecondsWorthOfTokens(seconds); tokens > 0)
            controller.GetGooberManager().DropEventGoobers(tokens, *event->EventToken, drops, range, delay);
    // Fired whether or not gold or tokens were dropped.
    campaign.EventDispatcher().FireOnSecondsWorthOfPlay(seconds);
    return true;
}

}
