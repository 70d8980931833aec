/*
 * Works out a click's damage by adding some seconds of the party's damage to the click's own.
 */
#include "game/battle/party_share_of_clicks.h"

#include "game/app/game_settings.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/effects/collection/effect_key_query_params.h"
#include "game/effects/keys/effect_key.h"

namespace game
{

Quad PartyDamagePerSecond(const ActiveCampaignData& campaign)
{
    return GameSettings::Instance().NewDPS ? campaign.UltimateDamageDPS() : campaign.ModifiedAttackBasedDPS();
}

// Sums the seconds of all matching effects, then multiplies once: 0.5 and 1.5 seconds at 100
// damage a second add 200.
Quad PartyShareOfClicks(ActiveCampaignData& campaign, const EffectKeyQueryParams& query)
{
    Quad seconds;
    for (const EffectKey* key : campaign.EffectKeys().GetEffectsByKey(
             "click_damage_seconds_global_dps"_sym, ParentMode::IncludeParents, &query))
        seconds += key->GetDefaultComputedAmount();
    return seconds * PartyDamagePerSecond(campaign);
}

Quad ClickDamageWithShare(ActiveCampaignData& campaign)
{
    const Quad own = campaign.ClickDamage();
    // A click that deals nothing by itself gets no share either.
    return own > Quad() ? own + PartyShareOfClicks(campaign, campaign.GameController()->ControllerQueryParams()) : own;
}

}
