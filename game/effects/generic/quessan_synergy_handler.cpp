/*
 * Fits a stack maximum to the highest available area and shrinks the count when the area level
 * changes. Events of played and of skipped time lead to the same few virtual methods, which say
 * where the stacks lie, how many may exist and how many go. OwnQuessanSynergyHandler keeps this
 * flow and puts in its own key's stacks and its own formulas.
 */
#include "game/effects/generic/quessan_synergy_handler.h"

#include "engine/foundation/safe_read.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/area_level.h"
#include "game/effects/keys/effect_stack_info.h"
#include "game/effects/keys/effect_stacks.h"

namespace game
{

void QuessanSynergyHandler::AddEffect()
{
    using H = QuessanSynergyHandler;
    listen(campaignEvents->AreaCompleted, Bind<&H::UpdateMaximum>(this));
    listen(campaignEvents->BonusHighestAreaLevels, Bind<&H::UpdateMaximum>(this));
    listen(campaignEvents->AreaChanged, Bind<&H::AreaChanged>(this));
    listen(campaignEvents->OfflineAreaSeconds, Bind<&H::AreaSeconds>(this));
    listen(campaignEvents->OfflineAreasCompleted, Bind<&H::AreasCompleted>(this));
    UpdateMaximum();
}

void QuessanSynergyHandler::AddStacks(std::int64_t count)
{
    // Comes first, so that the new count is set under the present maximum.
    UpdateMaximum();
    if (EffectStacks* const stacks = SynergyStacks())
        stacks->SetStackCount(static_cast<double>(stacks->StackCount() + count));
}

void QuessanSynergyHandler::UpdateMaximum()
{
    EffectStacks* const stacks = SynergyStacks();
    if (const std::int64_t maximum = Maximum(); stacks && stacks->Info().BaseMaxStacks != maximum)
        stacks->SetBaseMaxStacks(maximum);
}

void QuessanSynergyHandler::AreaChanged(ActiveCampaignData&, AreaLevel& from, AreaLevel& to)
{
    EffectStacks* const stacks = SynergyStacks();
    // Going to an area of the same level costs no stacks.
    if (stacks && from.Level() != to.Level())
        stacks->SetStackCount(LeftInNewArea(stacks->StackCount()));
}

void QuessanSynergyHandler::AreaSeconds(ActiveCampaignData&, std::int32_t, std::int32_t seconds)
{
    AddStacks(StacksInTime(seconds));
}

// Areas of a catch-up each take the same number of stacks; played ones take a part of what is left.
void QuessanSynergyHandler::AreasCompleted(ActiveCampaignData&, std::int32_t, std::int32_t, std::int32_t count)
{
    // With 100 stacks, a multiplier of 0.25 and 3 areas, Lost(300) takes 75 at once; played areas
    // would leave 75, 57 and 43.
    if (EffectStacks* const stacks = SynergyStacks())
        stacks->RemoveStacks(Lost(count * stacks->StackCount()));
}

// --- What the data say

EffectStacks* QuessanSynergyHandler::SynergyStacks() const
{
    return StacksAt("synergy_index"_sym);
}

std::int64_t QuessanSynergyHandler::Maximum() const
{
    const std::int32_t areasForOne = SafeRead::Int(Data(), "max_stacks_divide"_sym);
    // Counts completed steps: with a divisor of 50, area 50 adds nothing and area 51 adds 1. A
    // divisor of 0 means no growth.
    const std::int32_t more = areasForOne != 0 ? (activeCampaign->HighestAvailableAreaLevel() - 1) / areasForOne : 0;
    return std::int64_t(SafeRead::Int(Data(), "max_stacks_initial"_sym)) + more;
}

std::int64_t QuessanSynergyHandler::Lost(std::int64_t count) const
{
    return static_cast<std::int64_t>(SafeRead::Float(Data(), "area_change_stack_mult"_sym) * static_cast<float>(count));
}

double QuessanSynergyHandler::LeftInNewArea(std::int64_t count) const
{
    // A multiplier above 1 would lose more than there is, so the result stops at 0.
    return static_cast<double>(std::max<std::int64_t>(0, count - Lost(count)));
}

std::int64_t OwnQuessanSynergyHandler::Maximum() const
{
    // Area 123 gives 200 + 24 = 224 by default; unlike in the base class, area 5 already adds one.
    return std::int64_t(SafeRead::Int(Data(), "base_max_stacks"_sym, 200))
        + activeCampaign->HighestAvailableAreaLevel() / 5;
}

std::int32_t OwnQuessanSynergyHandler::PercentKept() const
{
    // The formulas below use this number as the part that stays: 30 leaves 30 of 100 stacks.
    return SafeRead::Int(Data(), "percent_of_stacks_to_remove_on_area_change"_sym, 50);
}

std::int64_t OwnQuessanSynergyHandler::Lost(std::int64_t count) const
{
    return count * (100 - PercentKept()) / 100;
}

double OwnQuessanSynergyHandler::LeftInNewArea(std::int64_t count) const
{
    // Rounds down by itself instead of subtracting Lost: 5 stacks at 50 percent leave 2, and Lost
    // also gives 2.
    return static_cast<double>(count * PercentKept() / 100);
}

}
