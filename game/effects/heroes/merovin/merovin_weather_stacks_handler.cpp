/*
 * Gives a stack to a kind of weather when the weather changes to it. Live changes come through
 * WeatherChanged and areas passed offline through CatchUp; both end in Count, which alone decides
 * whether a stack is earned. Count then updates the party's statistics, tells the listeners and
 * raises the overall total if it has grown. The last kind and the highest area that counted guard
 * against earning twice for the same thing.
 */
#include "game/effects/heroes/merovin/merovin_weather_stacks_handler.h"

#include "base/text.h"
#include "engine/foundation/safe_read.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/area_level.h"
#include "game/battle/campaign_event_types.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/battle/area_def.h"
#include "game/defs/campaigns/adventure_def.h"
#include "game/game_text.h"
#include "game/user/account/user_event_dispatcher.h"
#include "game/user/party/user_instance_stat_handler.h"
#include "game/user/stats/user_stat_handler.h"

namespace game
{

namespace
{

WeatherType KindOf(WeatherType weather)
{
    // Both kinds of snow share one stack count, and a change between them is no change.
    return weather == WeatherType::Snow ? WeatherType::SnowingOnly : weather;
}

}

void MerovinWeatherStacksHandler::AddEffect()
{
    // The weather and the areas that the party already has when the effect begins earn nothing.
    last = KindOf(controller->GetWeatherType());
    SetHighestArea(activeCampaign->HighestAvailableAreaLevel());
    listen(campaignEvents->AreaWeatherChanged, Bind<&MerovinWeatherStacksHandler::WeatherChanged>(this));
}

// In offline mode the catch-up counts the areas at its end.
void MerovinWeatherStacksHandler::WeatherChanged(
    ActiveCampaignData& campaign, WeatherType weather, WeatherChangeSource source)
{
    // Changes from other sources count in offline mode too.
    if (source != WeatherChangeSource::NewAreaSet || !gameInstance->InOfflineMode())
        Count(weather, source, campaign.CurrentAreaID());
}

void MerovinWeatherStacksHandler::CatchUp(const OfflineSpan& span)
{
    const AdventureDef* const adventure = span.Campaign.CurrentObjective();
    // Both ends are included: a span from 10 to 13 tries four areas, in rising order, as the check
    // of the highest area needs. Without an adventure the loop doesn't run.
    for (std::int32_t area = span.StartArea; adventure && area <= span.EndArea; ++area)
        if (const Ref<AreaLevel> level = adventure->GetAreaByLevel(span.Campaign, area))
            Count(level->Weather(), WeatherChangeSource::NewAreaSet, area);
}

void MerovinWeatherStacksHandler::Count(WeatherType weather, WeatherChangeSource source, std::int32_t area)
{
    UserInstanceStatHandler& stats = StatHandlerInstanced();
    const WeatherType kind = KindOf(weather);
    // The new kind is remembered even if it earns nothing below. After A, an uncounted B and A
    // again, the second A is a change and may count.
    if (std::exchange(last, kind) == kind)
        return;
    // The limit holds for each kind by itself. A full kind returns here, before the highest area
    // is touched.
    if (stats.MerovinWeatherStacks[kind] >= SafeRead::Int(Data(), "max_stacks_per_weather_type"_sym, 500))
        return;
    if (source == WeatherChangeSource::NewAreaSet) {
        // With 50 as the highest area, 50 and below earn nothing; 51 earns a stack and becomes the
        // highest. Changes from other sources skip this check.
        if (stats.MerovinHighestAreaContributedToWeatherStacks >= area)
            return;
        SetHighestArea(area);
    }
    ++stats.MerovinWeatherStacks[kind];
    // Each kind has a statistic of its own, named with the number of its enum value.
    stats.StatChanged(Symbol(base::Concat("MerovinWeatherStacks_", static_cast<std::int32_t>(kind))));
    UserEvents().FireSimpleEvent(*gameInstance, "MerovinWeatherControlStacksGained"_sym);
    // Raised after the stack is stored, so listeners read the new count.
    OnWeatherStacksChanged()(*activeCampaign);
    UpdateTotal();
}

void MerovinWeatherStacksHandler::SetHighestArea(std::int32_t to)
{
    if (std::exchange(StatHandlerInstanced().MerovinHighestAreaContributedToWeatherStacks, to) != to)
        StatHandlerInstanced().StatChanged("MerovinHighestAreaContributedToWeatherStacks"_sym);
}

void MerovinWeatherStacksHandler::UpdateTotal()
{
    std::int32_t total = 0;
    for (const auto& [kind, stacks] : StatHandlerInstanced().MerovinWeatherStacks)
        total += stacks;
    // The stored total is the best ever reached and doesn't fall: with 40 stored, a sum of 35
    // changes nothing and 41 replaces it.
    if (total <= StatHandler().MerovinTotalWeatherStacks)
        return;
    StatHandler().MerovinTotalWeatherStacks = total;
    StatHandler().StatChanged("MerovinTotalWeatherStacks"_sym);
}

std::string MerovinWeatherStacksHandler::GetDescription(Hero* of)
{
    const auto* const handler = GetHandler<MerovinWeatherStacksHandler>(of);
    std::string text;
    if (handler)
        for (const auto& [kind, stacks] : handler->gameInstance->StatHandler().MerovinWeatherStacks)
            if (stacks > 0)
                text += base::Concat(
                    AreaDef::GetWeatherNameFromType(kind), " ", Text("stacks"_sym, "Stacks"), ": ", stacks, "\n");
    return text;
}

}
