#include "game/effects/heroes/zwikka/zwikka_quessan_synergy_handler.h"

#include "engine/foundation/safe_read.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/area_level.h"
#include "game/effects/keys/effect_stack_info.h"
#include "game/effects/keys/effect_stacks.h"

namespace game
{

void ZwikkaQuessanSynergyHandler::AddEffect()
{
    using H = ZwikkaQuessanSynergyHandler;
    if (!effectStacks)
        return;
    UpdateMaximum();
    listen(campaignEvents->AreaChanged, Bind<&H::AreaChanged>(this));
    listen(campaignEvents->AreaCompleted, Bind<&H::UpdateMaximum>(this));
    listen(campaignEvents->BonusHighestAreaLevels, Bind<&H::UpdateMaximum>(this));
    listen(campaignEvents->OfflineAreaSeconds, Bind<&H::OfflineSeconds>(this));
    listen(campaignEvents->OfflineAreasCompleted, Bind<&H::OfflineAreas>(this));
    StartTimer(ticker, 1, Bind(this, [this] { SecondsPassed(1); }), engine::Repeat::Loop);
}

void ZwikkaQuessanSynergyHandler::UpdateMaximum()
{
    const std::int64_t most
        = SafeRead::Int(Data(), "base_max_stacks"_sym, 200) + activeCampaign->HighestAvailableAreaLevel() / 5;
    if (effectStacks->Info().BaseMaxStacks != most)
        effectStacks->SetBaseMaxStacks(most);
}

void ZwikkaQuessanSynergyHandler::SecondsPassed(std::int32_t seconds)
{
    UpdateMaximum();
    const std::int64_t gained = std::int64_t(seconds) * SafeRead::Int(Data(), "base_stacks"_sym, 1);
    effectStacks->SetStackCount(static_cast<double>(effectStacks->StackCount() + gained));
}

void ZwikkaQuessanSynergyHandler::OfflineSeconds(ActiveCampaignData&, std::int32_t, std::int32_t seconds)
{
    SecondsPassed(seconds);
}

float ZwikkaQuessanSynergyHandler::PartKept() const
{
    return static_cast<float>(SafeRead::Int(Data(), "percent_of_stacks_to_remove_on_area_change"_sym, 50)) / 100;
}

void ZwikkaQuessanSynergyHandler::AreaChanged(ActiveCampaignData&, AreaLevel& from, AreaLevel& to)
{
    if (from.Level() != to.Level())
        effectStacks->SetStackCount(std::floor(PartKept() * static_cast<float>(effectStacks->StackCount())));
}

// Each area takes the same number, unlike those that are played.
void ZwikkaQuessanSynergyHandler::OfflineAreas(ActiveCampaignData&, std::int32_t, std::int32_t, std::int32_t count)
{
    const auto now = static_cast<float>(effectStacks->StackCount());
    effectStacks->SetStackCount(std::max(0.f, now - std::trunc((1 - PartKept()) * now * static_cast<float>(count))));
}

}
