/*
 * Records in the account's statistics the area levels at which bosses die, by campaign, and uses
 * the sum over the campaigns as the stack count of the effect's first key. A boss kill that counts
 * is passed to the stat handler, and the stacks are then read back from it. GetDescription lists
 * the same records as text.
 */
#include "game/effects/heroes/dulver/dulver_tokens_of_the_departed_handler.h"

#include "base/text.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/area_level.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/monsters/monster.h"
#include "game/defs/battle/monster_def.h"
#include "game/defs/campaigns/adventure_def.h"
#include "game/defs/campaigns/campaign_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/effect_key_handler.h"
#include "game/effects/keys/effect_stacks.h"
#include "game/game_text.h"
#include "game/user/account/user_data.h"
#include "game/user/stats/user_stat_handler.h"

#include <map>

namespace game
{

namespace
{

constexpr std::int32_t eventsAndTimeGates = 999999; // count as one campaign

std::string NameOf(std::int32_t campaignID)
{
    // This ID stands for no single campaign, so it is named here before the lookup among
    // definitions.
    if (campaignID == eventsAndTimeGates)
        return base::Concat(Text("events"_sym, "Events"), " / ", Text("time_gates"_sym, "Time Gates"));
    const CampaignDef* const campaign = OstvarsGameDataSet::Instance().GetCampaignDefByID(campaignID);
    return campaign ? campaign->ShortName : base::Concat("Null def for campaign:", campaignID);
}

}

void DulverTokensOfTheDepartedHandler::AddEffect()
{
    // The account may hold levels from before this effect began, so the stacks can't wait for the
    // next kill.
    UpdateStacks();
    listen(campaignEvents->MonsterKilled, Bind<&DulverTokensOfTheDepartedHandler::MonsterKilled>(this));
}

void DulverTokensOfTheDepartedHandler::UpdateStacks()
{
    const EffectKeyHandler* const buff = effect->GetEffectKeyAtIndex(0);
    if (EffectStacks* const stacks = buff ? buff->Stacks() : nullptr)
        stacks->SetStackCount(StatHandler().DulverSoulTrinketLevelSum());
}

void DulverTokensOfTheDepartedHandler::MonsterKilled(ActiveCampaignData& campaign, Monster& monster)
{
    const AdventureDef* const adventure = campaign.GetAdventureDef();
    if (!monster.Def().Boss || !adventure || !campaign.CurrentArea())
        return;
    // This comes before the ID is chosen, so an event or time gate in a special campaign isn't
    // recorded either.
    if (const CampaignDef* const of = adventure->GetCampaignDef(); !of || of->IsSpecial() || adventure->IsTrials())
        return;
    // Events and time gates share one record whatever their own campaign: a boss killed in an
    // event at level 75 is reported under 999999 with 75.
    StatHandler().DulverSetSoulTrinketLevelForCampaignId(
        adventure->IsEvent() || adventure->IsTimeGate ? eventsAndTimeGates : adventure->CampaignID,
        campaign.CurrentArea()->Level());
    UpdateStacks();
}

std::string DulverTokensOfTheDepartedHandler::GetDescription(Hero* of)
{
    std::string text;
    if (!of || !of->Controller())
        return text;
    // The ordered map sorts the lines by campaign ID, so 999999 follows IDs such as 1 and 2.
    std::map<std::int32_t, std::int32_t> levels;
    for (const auto& [campaign, level] : UserData::Instance().StatHandler().DulverSoulTrinketLevelByCampaignId)
        levels[campaign] = level;
    for (const auto& [campaign, level] : levels)
        text += base::Concat(NameOf(campaign), ": ", level, "\n");
    return text;
}

}
