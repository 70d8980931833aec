/*
 * Sends spirits over the field, one for each monster that was active at the start and still lives
 * when its turn comes. Start hands the damage to a MurrabuSpirits object, which from then on runs
 * apart from the character's animation. Its Update launches from the waiting list and moves the
 * flying spirits with Fly, where the stage decides between carrying and dropping. The object ends
 * itself once nobody waits or flies, and Ended lets go of monsters still held if it stops earlier.
 */
#include "game/visuals/characters/heroes/murrabu_ultimate.h"

#include "engine/core/util/utils_random.h"
#include "engine/display/node/drawable.h"
#include "engine/display/play_with_callback.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/area.h"
#include "game/battle/game_play_area_rect.h"
#include "game/battle/heroes/damage_result.h"
#include "game/battle/heroes/hero_attack_instance.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/heroes/animation_sequences_def.h"
#include "game/visuals/characters/attack_run.h"
#include "game/visuals/characters/formation_character.h"

#include <numbers>

namespace game
{

using engine::Drawable;
using engine::Utils::RandomFloatInRange;

namespace
{

constexpr std::int32_t spiritGraphics[] = {13256, 13257, 13258};
constexpr float flightTime = 2; // seconds

}

// Complete follows the end of the sequence, not the spirits, which may still be flying then.
void FormationCharacterAnimationMurrabuUltimate::Start(const AttackRun& run)
{
    FormationCharacterAnimationAttack::Start(run);
    New<MurrabuSpirits>(*attackInstance, dmg)->Begin(0);
    PlayWithManagedCallback(Graphic(), sequencesDef->Ultimate(), Bind(this, [this](bool) { Complete(); }));
}

MurrabuSpirits::MurrabuSpirits(HeroAttackInstance& attack, Quad damage) : Aftermath(attack), damage(damage)
{
    const std::vector<Ref<Monster>>& monsters = Party().GetArea().ActiveMonsters();
    // Reversed, so that pop_back in Update takes the monsters in the order of the area's list.
    waiting.assign(monsters.rbegin(), monsters.rend());
}

// The faster the game, the more leave together.
void MurrabuSpirits::Update(float elapsed)
{
    untilNext -= elapsed;
    const auto together = std::max(1, static_cast<std::int32_t>(Party().GameInstance().CurrentTimeScaleMultiplier()));
    // A long frame catches up: with untilNext at -0.12 and draws of 0.05 and 0.08, two groups
    // leave. A dead monster still uses up its place in a group.
    for (; !waiting.empty() && untilNext <= 0; untilNext += RandomFloatInRange(0, 0.1f))
        for (std::int32_t i = 0; i < together && !waiting.empty(); ++i) {
            Monster* const next = waiting.back();
            waiting.pop_back();
            if (next && next->IsAlive())
                Launch(*next);
        }
    // Running is asked before each spirit, since the damage done by the one before may have ended
    // the aftermath. Erasing waits until after the loop, so the indexes hold.
    for (std::size_t i = 0; i < flying.size() && Running(); ++i)
        Fly(flying[i], elapsed);
    std::erase_if(flying, [](const Spirit& one) { return one.passed >= flightTime; });
    if (waiting.empty() && flying.empty())
        End();
}

void MurrabuSpirits::Launch(Monster& monster)
{
    const Rect& area = Party().PlayAreaRect().PlayArea();
    const float before = RandomFloatInRange(100, 200), startAbove = RandomFloatInRange(200, 400);
    const float behind = RandomFloatInRange(100, 200), endAbove = RandomFloatInRange(200, 400);
    // The carry stops at the right edge: in a field from 0 to 1000 a monster at 600 is carried
    // 250, one at 900 only 100.
    Spirit spirit{.monster = &monster,
        .start = {area.x - before, monster.Y() - startAbove},
        .end = {area.Right() + behind, monster.Y() - endAbove},
        .carry = std::min(area.width / 4, area.Right() - monster.X())};
    const std::int32_t graphic = spiritGraphics[launched++ % std::size(spiritGraphics)];
    if (IsDrawn() && monster.Parent()) {
        spirit.node = New<Drawable>(graphic);
        spirit.node->SetMouseEnabled(false);
        spirit.node->SetFlattenedAlpha(true);
        spirit.node->gotoAndPlay(0);
        Show(*spirit.node, *monster.Parent());
    }
    flying.push_back(std::move(spirit));
}

void MurrabuSpirits::Fly(Spirit& spirit, float elapsed)
{
    spirit.passed += elapsed;
    Monster* const monster = spirit.monster;
    const bool lives = monster && monster->IsAlive();
    // The pickup follows a living monster until the spirit reaches it and then stays fixed, as
    // Carry measures from it.
    if (lives && spirit.stage == Stage::Approaches) {
        spirit.pickup = monster->Position();
        spirit.depth = monster->Z();
    }
    Vector2 at = Lerp(spirit.start, spirit.end, std::min(spirit.passed / flightTime, 1.f));
    // The spirit dips down to the monster.
    const float away = (spirit.pickup - at).Length();
    // Pulls harder the steeper the way down: 300 beside and 400 above the monster, the distance is
    // 500 and the weight 0.4, so the spirit sinks by 160. Straight above, it sinks the whole way.
    at.y
        += (spirit.pickup.y - at.y) * std::clamp(1 - std::abs(spirit.pickup.x - at.x) / std::max(away, 0.1f), 0.f, 1.f);
    if (spirit.node)
        ShowAt(spirit, at);
    if (spirit.stage == Stage::Approaches && at.x >= spirit.pickup.x) {
        spirit.stage = Stage::Carries;
        if (spirit.node)
            engine::PlayWithCallback::Play(*spirit.node, 1, Bind(spirit.node, [node = Weak<Drawable>(spirit.node)] {
                node->SetStopAtEnd(false);
                node->SetSequence(0);
                node->gotoAndPlay(0);
            }));
    }
    // Drops set by Carry is read here only in the next frame, after the monster is back at its old
    // height.
    if (lives && spirit.stage == Stage::Drops)
        Drop(spirit);
    else if (lives && spirit.stage == Stage::Carries)
        Carry(spirit, at);
    if (spirit.passed < flightTime)
        return;
    // A single frame of 2 seconds goes from start to end and leaves no later one to drop in.
    // FliesOn keeps a monster from being hurt twice.
    if (lives && spirit.stage != Stage::FliesOn) // in long passes
        Drop(spirit);
    if (spirit.node)
        spirit.node->RemoveFromParent();
    if (monster)
        monster->StopForceMove(true);
}

void MurrabuSpirits::Carry(Spirit& spirit, Vector2 at)
{
    const float part = (at.x - spirit.pickup.x) / std::max(spirit.carry, 0.1f);
    if (part > 1)
        spirit.stage = Stage::Drops;
    // Zero at both ends and 1 halfway, where the monster hangs at the spirit's height. The clamp
    // catches a sine just below zero at the end.
    const float lift = std::clamp(std::sin(std::min(part, 1.f) * std::numbers::pi_v<float>), 0.f, 1.f);
    spirit.monster->ForceMove({at.x, spirit.pickup.y + (at.y - spirit.pickup.y) * lift}, "idle"_sym);
}

void MurrabuSpirits::Drop(Spirit& spirit)
{
    spirit.stage = Stage::FliesOn;
    const Ref<Monster> monster = spirit.monster.Get();
    monster->FlashMonster();
    monster->DamageMonster(damage, MonsterDamageCategory::Other, nullptr, {.PopDamage = true});
}

void MurrabuSpirits::ShowAt(const Spirit& spirit, Vector2 at) const
{
    spirit.node->SetXYUnrounded(at.x, at.y - 50);
    spirit.node->SetZ(spirit.depth + 1);
    spirit.node->SetAlpha(0.55f + 0.25f * std::cos(spirit.passed * 3 + spirit.start.y)); // each in its own time
}

void MurrabuSpirits::Ended()
{
    // Those whose time is up were already released in Fly.
    for (const Spirit& spirit : flying)
        if (spirit.monster && spirit.passed < flightTime)
            spirit.monster->StopForceMove(true);
}

}
