/*
 * Releases monsters from a carrier in bursts: those that arrive within gatherTime of the burst's
 * start are queued and dropped together, later ones drop at once. Spawn starts a burst once the
 * previous one began longer ago than `pause`; Update advances that clock each frame while active
 * and empties the queue when gatherTime is reached. Requests that can't be served go to Decline.
 */
#include "game/battle/monsters/burst_monster_spawner.h"

#include "engine/core/enter_frame_manager.h"
#include "engine/core/simple_tween.h"
#include "engine/foundation/safe_read.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/monsters/monster_generator.h"

namespace game
{

namespace
{

constexpr float longAgo = 9999999;

}

BurstMonsterSpawner::BurstMonsterSpawner(const Json& data, float gatherTime)
    : offsetX(SafeRead::Float(data, "offset_x"_sym)),
      offsetY(SafeRead::Float(data, "offset_y"_sym)),
      gatherTime(gatherTime)
{
}

void BurstMonsterSpawner::ActivateInternal()
{
    // Lets the first spawn after activation start a burst at once, as long as `pause` is shorter
    // than this.
    timeSinceBurst = longAgo;
    engine::EnterFrameManager::Instance().Add(this, Bind<&BurstMonsterSpawner::Update>(this));
}

void BurstMonsterSpawner::DeactivateInternal()
{
    engine::EnterFrameManager::Instance().Remove(this);
    queuedMonsters.clear();
    spawnAnimations.Clear();
}

void BurstMonsterSpawner::Spawn(const MonsterSpawnInfo& info)
{
    Monster* const carrier = Carrier();
    if (!carrier || CarrierIsBusy(*carrier))
        return Decline(info);
    // With a gatherTime of 1 and a pause of 5, a spawn at 0 starts a burst, one at 0.5 is queued,
    // one at 2 drops at once and one at 6 starts the next burst.
    if (timeSinceBurst > pause) {
        timeSinceBurst = 0;
        BurstStarts(*carrier);
    }
    if (timeSinceBurst < gatherTime)
        queuedMonsters.push_back(info);
    else
        Drop(*carrier, info);
}

void BurstMonsterSpawner::Update(float elapsed)
{
    // The clock stands still meanwhile, so queued monsters wait until there is a carrier again.
    if (Paused() || !Carrier())
        return;
    const bool gathers = timeSinceBurst < gatherTime;
    timeSinceBurst += elapsed;
    // Passes only in the frame that crosses gatherTime, such as from 0.98 to 1.01 with a
    // gatherTime of 1.
    if (!gathers || timeSinceBurst < gatherTime)
        return;
    // The queue is emptied first, so a spawn set off by Drop can't alter the list being walked.
    // The carrier is fetched anew for each monster because it may be gone after a drop.
    for (const MonsterSpawnInfo& info : std::exchange(queuedMonsters, {}))
        if (Monster* const carrier = Carrier())
            Drop(*carrier, info);
        else
            Decline(info);
}

void BurstMonsterSpawner::DeclineQueued()
{
    for (const MonsterSpawnInfo& info : std::exchange(queuedMonsters, {}))
        Decline(info);
}

void BurstMonsterSpawner::GrowFrom(Monster& monster, float scale)
{
    // Set right away, so the monster doesn't appear at full size before the animation's first
    // step.
    monster.SetAdditionalMonsterScale(scale);
    spawnAnimations.AddNew(Bind(this,
                               [grown = Weak<Monster>(&monster)](float to) {
                                   if (grown)
                                       grown->SetAdditionalMonsterScale(to);
                               }),
        {}, engine::SimpleTween::EaseLinear, scale, 1, 0.3f);
}

// The height runs from offsetY to 0, while `distance` sets just the duration: 250 gives 0.5.
// `landed` isn't tied to the weak reference, so it must cope with a monster that is gone.
void BurstMonsterSpawner::Fall(Monster& monster, float distance, Callback<void()> landed)
{
    monster.UpdateMonsterGraphicOffset({0, offsetY});
    spawnAnimations.AddNew(Bind(this,
                               [falling = Weak<Monster>(&monster)](float height) {
                                   if (falling)
                                       falling->UpdateMonsterGraphicOffset({0, height});
                               }),
        std::move(landed), engine::SimpleTween::QuadEaseIn, offsetY, 0, distance / 500);
}

}
