#include "game/effects/generic/quessan_synergy_handler.h"

#include "engine/foundation/safe_read.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/area_level.h"
#include "game/effects/keys/effect_stacks.h"

namespace game
{

void QuessanSynergyHandler::AddEffect()
{
    using H = QuessanSynergyHandler;
    listen(campaignEvents->AreaCompleted, Bind<&H::UpdateMaximum>(this));
    listen(campaignEvents->AreaChanged, Bind<&H::AreaChanged>(this));
    listen(campaignEvents->OfflineAreaSeconds, Bind<&H::AreaSeconds>(this));
    listen(campaignEvents->OfflineAreasCompleted, Bind<&H::AreasCompleted>(this));
    UpdateMaximum();
}

EffectStacks* QuessanSynergyHandler::SynergyStacks() const
{
    return StacksAt("synergy_index"_sym);
}

void QuessanSynergyHandler::AddStacks(std::int32_t count)
{
    if (EffectStacks* const stacks = SynergyStacks())
        stacks->AddStackCount(count);
}

void QuessanSynergyHandler::UpdateMaximum()
{
    const std::int32_t areasForOne = SafeRead::Int(Data(), "max_stacks_divide"_sym);
    std::int64_t maximum = SafeRead::Int(Data(), "max_stacks_initial"_sym);
    if (areasForOne != 0)
        maximum += (activeCampaign->HighestAvailableAreaLevel() - 1) / areasForOne;
    EffectStacks* const stacks = SynergyStacks();
    if (!stacks || stacks->MaxStacks() == maximum)
        return;
    stacks->SetBaseMaxStacks(maximum);
    stacks->MaxStacksUpdated();
}

void QuessanSynergyHandler::AreaChanged(ActiveCampaignData&, AreaLevel& from, AreaLevel& to)
{
    if (from.Level() != to.Level())
        LoseStacks(1);
}

void QuessanSynergyHandler::AreaSeconds(ActiveCampaignData&, std::int32_t, std::int32_t seconds)
{
    AddStacks(StacksInTime(seconds));
}

void QuessanSynergyHandler::AreasCompleted(ActiveCampaignData&, std::int32_t, std::int32_t, std::int32_t count)
{
    LoseStacks(count);
}

void QuessanSynergyHandler::LoseStacks(std::int32_t areas)
{
    EffectStacks* const stacks = SynergyStacks();
    const double part = SafeRead::Double(Data(), "area_change_stack_mult"_sym);
    if (stacks)
        stacks->RemoveStacks(
            static_cast<std::int64_t>(std::min(1., part * areas) * static_cast<double>(stacks->StackCount())));
}

}
