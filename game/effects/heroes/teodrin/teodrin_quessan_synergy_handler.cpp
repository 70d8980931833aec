#include "game/effects/heroes/teodrin/teodrin_quessan_synergy_handler.h"

#include "engine/foundation/safe_read.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/area_level.h"
#include "game/battle/monsters/monster.h"
#include "game/defs/battle/monster_def.h"
#include "game/effects/core/effect.h"
#include "game/effects/heroes/teodrin/teodrin_elemental_adept_handler.h"
#include "game/effects/keys/effect_stacks.h"

namespace game
{

void TeodrinQuessanSynergyHandler::AddEffect()
{
    using H = TeodrinQuessanSynergyHandler;
    if (!effectStacks)
        return;
    listen(TeodrinElementalAdeptHandler::ElementalAdeptTriggered(), Bind<&H::MonsterWillExplode>(this));
    listen(campaignEvents->AreaChanged, Bind<&H::AreaChanged>(this));
    listen(campaignEvents->AreaCompleted, Bind<&H::UpdateMaximum>(this));
    listen(campaignEvents->BonusHighestAreaLevels, Bind<&H::UpdateMaximum>(this));
    listen(campaignEvents->OfflineAreaSeconds, Bind<&H::AreaSeconds>(this));
    listen(campaignEvents->OfflineAreasCompleted, Bind<&H::AreasCompleted>(this));
    UpdateMaximum();
}

void TeodrinQuessanSynergyHandler::MonsterWillExplode(Hero& by, Monster& monster)
{
    if (&by != hero)
        return;
    UpdateMaximum();
    effectStacks->AddStackCount(SafeRead::Int(Data(), "base_stacks"_sym, 1)
        + (monster.Def().Boss ? SafeRead::Int(Data(), "bonus_boss_stacks"_sym, 5) : 0));
}

void TeodrinQuessanSynergyHandler::UpdateMaximum()
{
    constexpr std::int32_t areasForOne = 5;
    const std::int64_t maximum
        = SafeRead::Int(Data(), "base_max_stacks"_sym, 200) + activeCampaign->HighestAvailableAreaLevel() / areasForOne;
    if (effectStacks->MaxStacks() == maximum)
        return;
    effectStacks->SetBaseMaxStacks(maximum);
    effectStacks->MaxStacksUpdated();
}

// --- Areas

double TeodrinQuessanSynergyHandler::PartThatStays() const
{
    return SafeRead::Int(Data(), "percent_of_stacks_to_remove_on_area_change"_sym, 50) / 100.;
}

void TeodrinQuessanSynergyHandler::AreaChanged(ActiveCampaignData&, AreaLevel& from, AreaLevel& to)
{
    if (from.Level() != to.Level())
        effectStacks->SetStackCount(std::floor(PartThatStays() * static_cast<double>(effectStacks->StackCount())));
}

// A monster every six seconds.
void TeodrinQuessanSynergyHandler::AreaSeconds(ActiveCampaignData&, std::int32_t, std::int32_t seconds)
{
    effectStacks->AddStackCount(seconds / 6);
}

void TeodrinQuessanSynergyHandler::AreasCompleted(ActiveCampaignData&, std::int32_t, std::int32_t, std::int32_t count)
{
    effectStacks->RemoveStacks(static_cast<std::int64_t>(
        std::min(1., (1 - PartThatStays()) * count) * static_cast<double>(effectStacks->StackCount())));
}

}
