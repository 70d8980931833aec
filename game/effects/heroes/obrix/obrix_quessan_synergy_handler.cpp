/*
 * Turns monster arrivals into synergy stacks, on top of what the base handler sets up.
 * MonsterSpawned adds one for each arrival and, for a boss, starts a looping timer that adds
 * further ones. MonsterLeaves, reached by a kill as well as a deactivation, stops that timer when
 * the remembered boss goes.
 */
#include "game/effects/heroes/obrix/obrix_quessan_synergy_handler.h"

#include "engine/foundation/safe_read.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/monsters/monster.h"
#include "game/defs/battle/monster_def.h"
#include "game/effects/keys/effect_stacks.h"

namespace game
{

void ObrixQuessanSynergyHandler::AddEffect()
{
    using H = ObrixQuessanSynergyHandler;
    QuessanSynergyHandler::AddEffect();
    listen(campaignEvents->MonsterSpawned, Bind<&H::MonsterSpawned>(this));
    listen(campaignEvents->MonsterKilled, Bind<&H::MonsterLeaves>(this));
    listen(campaignEvents->MonsterDeactivated, Bind<&H::MonsterLeaves>(this));
}

void ObrixQuessanSynergyHandler::RemoveEffect()
{
    boss = nullptr;
    if (EffectStacks* const stacks = SynergyStacks())
        stacks->SetStackCount(0);
}

// Monsters come every 2.4 seconds.
std::int64_t ObrixQuessanSynergyHandler::StacksInTime(std::int32_t seconds) const
{
    // The fraction is dropped: 30 seconds make 12.5 arrivals and so 12 stacks.
    return static_cast<std::int64_t>(static_cast<float>(seconds) * 0.41666666f);
}

// Hers is computed in double precision, the others' in single: 0.29 of 100 stacks are 28 or 29.
std::int64_t ObrixQuessanSynergyHandler::Lost(std::int64_t count) const
{
    return static_cast<std::int64_t>(
        SafeRead::Double(Data(), "area_change_stack_mult"_sym) * static_cast<double>(count));
}

void ObrixQuessanSynergyHandler::MonsterSpawned(ActiveCampaignData&, Monster& monster)
{
    AddStacks(1);
    if (!monster.Def().Boss)
        return;
    boss = &monster;
    StartTimer(bossTimer, SafeRead::Float(Data(), "boss_stack_time"_sym), Bind(this, [this] { AddStacks(1); }),
        engine::Repeat::Loop);
}

void ObrixQuessanSynergyHandler::MonsterLeaves(ActiveCampaignData&, Monster& monster)
{
    // If a newer boss has come meanwhile, the end of the former one leaves the timer running. A
    // second event for the same boss does nothing.
    if (boss != &monster)
        return;
    boss = nullptr;
    bossTimer.Stop();
}

}
