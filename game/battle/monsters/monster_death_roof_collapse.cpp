/*
 * Buries the monster under a shower of rocks taken from a shared pool. Timers drop each rock at a
 * random moment, and tweens take it through falls and ever lower bounces until it fades and goes
 * back to the pool. The death finishes when two things have happened, in either order: the death
 * timer has run the death actions, and the last rock is gone. The screen shakes while rocks are
 * still moving. Deactivate cancels all of it and returns the rocks still out.
 */
#include "game/battle/monsters/monster_death_roof_collapse.h"

#include "engine/core/util/utils_random.h"
#include "engine/display/node/drawable.h"
#include "engine/foundation/object_pool.h"
#include "game/battle/formation/formation.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/game_play_area_rect.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/battle/ostvars_game_screen.h"

namespace game
{

using engine::SimpleTween;
using engine::Utils::RandomFloat;

namespace
{

using RockPool = engine::SharedPool<engine::Drawable, MonsterDeathRoofCollapse>;

constexpr std::int32_t rockGraphic = 3025;
constexpr float fallSpeed = 1000;
constexpr float riseSpeed = 800;

}

void MonsterDeathRoofCollapse::GoInternal()
{
    deathTimerDone = false;
    // Both counters include the rocks still to drop, so neither reaches zero while a drop is
    // pending.
    rocksLeft = rocksInMotion = engine::Utils::GetRandom(14, 22);
    for (std::int32_t i = 0; i < rocksLeft; ++i)
        timers.AddNew(RandomFloat() * 0.5f, Bind<&MonsterDeathRoofCollapse::DropRock>(this));
    timers.AddNew(1.3f, Bind<&MonsterDeathRoofCollapse::DeathTimerDone>(this));
    timers.AddNew(0.6f, Bind(this, [this] { Shake(25); }));
}

void MonsterDeathRoofCollapse::DropRock()
{
    float front = 0, middle = 0;
    const std::vector<FormationSlot*>& slots = controller->GetFormation().Slots();
    for (const FormationSlot* slot : slots) {
        front = std::max(front, slot->SlotBasePosition().x);
        // Each y is divided by the slot count before it is added, so the sum is the average.
        // Without slots it stays 0.
        middle += slot->SlotBasePosition().y / static_cast<float>(slots.size());
    }
    const float left = front - 80;
    const float right = 0.8f * static_cast<float>(controller->PlayAreaRect().PlayAreaRight());

    const Ref<engine::Drawable> rock = RockPool::Instance().GetNextObject();
    // A rock from the pool may already carry its graphic. Its alpha must be set again in any case,
    // because the last use faded it out.
    if (!rock->Graphic())
        rock->LoadFromGraphicID(rockGraphic);
    rock->SetAlpha(1);
    rock->SetScale(RandomFloat() * 0.7f + 0.8f);
    rock->SetRotation(RandomFloat() * 14 - 7);
    rock->SetPosition({left + (right - left) * RandomFloat(), -100});
    controller->GameScreen().CharacterLayer().addChild(rock);
    rocks.push_back(rock);
    // The rock lands at most 150 units above or below the formation's middle height and bounces
    // three times before it fades.
    Fall(rock, 3, middle - 150 + RandomFloat() * 300);
}

void MonsterDeathRoofCollapse::Fall(Ref<engine::Drawable> rock, std::int32_t bouncesLeft, float ground)
{
    const auto move = [rock](float y) {
        rock->SetY(y);
        rock->SetZ(y);
    };
    const auto landed = [this, rock, bouncesLeft, ground] {
        bouncesLeft > 0 ? Bounce(rock, bouncesLeft - 1, ground) : FadeRock(rock);
    };
    // The time is distance over speed: from -100 down to a ground at 400 takes 0.5 seconds.
    tweens.AddNew(Bind(this, move), Bind(this, landed), SimpleTween::QuadEaseIn, rock->Y(), ground,
        std::abs(ground - rock->Y()) / fallSpeed);
}

void MonsterDeathRoofCollapse::Bounce(Ref<engine::Drawable> rock, std::int32_t bouncesLeft, float ground)
{
    // The count was lowered before the call, so the three bounces get 2, 1 and 0. That gives
    // heights of 210 to 260, then 130 to 180, then 50 to 100.
    const float height = RandomFloat() * 50 + static_cast<float>(bouncesLeft) * 80 + 50;
    const auto move = [rock](float y) {
        rock->SetY(y);
        rock->SetZ(y);
    };
    const auto top = [this, rock, bouncesLeft, ground] { Fall(rock, bouncesLeft, ground); };
    tweens.AddNew(
        Bind(this, move), Bind(this, top), SimpleTween::QuadEaseOut, rock->Y(), rock->Y() - height, height / riseSpeed);
}

void MonsterDeathRoofCollapse::FadeRock(Ref<engine::Drawable> rock)
{
    // A fading rock lies still and no longer keeps the screen shaking, but it counts in rocksLeft
    // until it is gone.
    --rocksInMotion;
    const auto gone = [this, rock] {
        GiveBack(*rock);
        if (--rocksLeft == 0 && deathTimerDone)
            DoDeathFinishedActions(true);
    };
    tweens.AddNew(Bind<&engine::Drawable::SetAlpha>(rock.Get()), Bind(this, gone), SimpleTween::QuadEaseIn, 1, 0, 2.4f);
}

void MonsterDeathRoofCollapse::GiveBack(engine::Drawable& rock)
{
    rock.RemoveFromParent();
    RockPool::Instance().ReturnObject(&rock);
    std::erase(rocks, &rock);
}

void MonsterDeathRoofCollapse::DeathTimerDone()
{
    if (!DoAtDeathActions(true))
        return;
    // Set only after the death actions have run. If the last rock vanished earlier, its own check
    // failed, and the one below finishes the death instead.
    deathTimerDone = true;
    if (rocksLeft == 0)
        DoDeathFinishedActions(true);
}

void MonsterDeathRoofCollapse::Shake(float strength)
{
    if (rocksInMotion <= 0)
        return;
    controller->GameScreen().ShakeScreen(strength, 0.3f);
    // Each shake has 80% of the strength before it, so 25, 20, 16 and so on, with 0.2 to 0.5
    // seconds between them.
    timers.AddNew(RandomFloat() * 0.3f + 0.2f, Bind(this, [this, strength] { Shake(strength * 0.8f); }));
}

void MonsterDeathRoofCollapse::Deactivate()
{
    timers.Clear();
    tweens.Clear();
    // Walks over a copy, because GiveBack erases from rocks.
    for (const Ref<engine::Drawable>& rock : std::vector(rocks))
        GiveBack(*rock);
}

}
