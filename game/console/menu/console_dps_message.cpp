/*
 * Tells the player's changes of the damage per second from others. UserActionEvent marks the next
 * DPSChanged as the player's; the rest are kept out of the message. Init must come first, as the
 * campaign is used unchecked.
 */
#include "game/console/menu/console_dps_message.h"

#include "game/battle/active_campaign_data.h"
#include "game/game_text.h"

namespace game
{

ConsoleDPSMessage::ConsoleDPSMessage()
    : ConsoleDamageMessage({game::Text("dps_increased_by"_sym, "DPS Increased by"),
          game::Text("dps_decreased_by"_sym, "DPS Decreased by")})
{
}

void ConsoleDPSMessage::Init(ActiveCampaignData& of)
{
    campaign = &of;
    Faded();
}

void ConsoleDPSMessage::UserActionEvent()
{
    if (Enabled)
        isUserAction = true;
}

void ConsoleDPSMessage::DPSChanged()
{
    if (std::exchange(isUserAction, false)) {
        // From 100, the player reaches 150: it tells 100 to 150. Something else makes it 180, so
        // others is 30. The player then reaches 200: it tells 100 to 170.
        told = campaign->BaseDPS() - others;
        Tell(before, told);
    } else if (Active())
        others = campaign->BaseDPS() - told;
    else
        Faded();
}

void ConsoleDPSMessage::Faded()
{
    before = campaign->BaseDPS();
    others = 0;
}

}
