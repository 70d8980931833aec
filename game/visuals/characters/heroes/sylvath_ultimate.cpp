/*
 * Sends out a swarm that flies to a zone in front of the party and damages the monsters inside it
 * at a steady beat. The figure only plays its sequence and creates the SylvathSwarm at the shoot
 * frame; the swarm then keeps its own time in Update and outlasts the figure's run. Its creatures
 * are mere decoration, so the strikes come at the same times when none are drawn.
 */
#include "game/visuals/characters/heroes/sylvath_ultimate.h"

#include "engine/core/util/looks_random.h"
#include "engine/foundation/safe_read.h"
#include "game/battle/area.h"
#include "game/battle/formation/formation.h"
#include "game/battle/game_play_area_rect.h"
#include "game/battle/heroes/damage_result.h"
#include "game/battle/heroes/hero_attack_instance.h"
#include "game/battle/heroes/monster_target.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/battle/ostvars_game_screen.h"
#include "game/defs/heroes/animation_sequences_def.h"
#include "game/defs/heroes/attack_animation_info.h"
#include "game/defs/heroes/attack_def.h"
#include "game/visuals/characters/attack_run.h"
#include "game/visuals/characters/formation_character.h"

namespace game
{

using engine::LooksPart;

namespace
{

constexpr float flightSpeed = 4000, shortest = 0.5f, jitter = 0.3f; // of the flight, in seconds
constexpr float interval = 0.5f, fadeTime = 1;
constexpr float height = 20; // above the figures at the same place

}

void FormationCharacterAnimationSylvathUltimate::Start(const AttackRun& run)
{
    // A swarm from an earlier run may still be active, and two would overlap.
    if (swarm)
        swarm->End();
    FormationCharacterAnimationAttack::Start(run);
    Graphic().ClearFrameEvents();
    Graphic().SetFrameEvent(
        sequencesDef->Ultimate(), attackDef->AnimationInfo()->ShootFrame(), WhileRunning([this] { Shoot(); }));
    PlayWithManagedCallback(Graphic(), sequencesDef->Ultimate(), Bind(this, [this](bool) { Complete(); }));
}

void FormationCharacterAnimationSylvathUltimate::Shoot()
{
    if (!attackInstance)
        return;
    const OstvarsGameController& party = character->GameController();
    const Json& data = attackDef->AnimationInfo()->AllData;
    const Rect field = party.PlayAreaRect().PlayArea();
    const float left = party.GetFormation().FormationBounds().Right();
    // Reaches from the party's right edge to three quarters of the field's right edge: 300 and
    // 1000 give a width of 450. A party beyond that point gets a width of 0, not a negative one.
    const Rect zone{left, field.y, std::max(0.f, 0.75f * field.Right() - left), field.height};
    // At least 1, because the damage is divided by it: 600 in 20 strokes makes 30 each.
    const std::int32_t count = std::max(1, SafeRead::Count(data, "damage_ticks"_sym, 60));
    const Vector2 start = character->Position()
        + Vector2{SafeRead::Float(data, "shoot_offset_x"_sym), SafeRead::Float(data, "shoot_offset_y"_sym)};
    const auto sent = New<SylvathSwarm>(*attackInstance, start, SylvathSwarm::Strokes{zone, count, dmg / count},
        SafeRead::ListInt(data, "projectile_ids"_sym));
    sent->Begin(0);
    swarm = sent;
}

void FormationCharacterAnimationSylvathUltimate::Deactivate(bool finished)
{
    // Leaves the swarm alone, so it goes on after the figure has finished.
    Graphic().ClearFrameEvents();
    FormationCharacterAnimationAttack::Deactivate(finished);
}

// --- The swarm

SylvathSwarm::Creature::Creature(std::int32_t graphic, Vector2 start, Vector2 end)
    : Drawable(graphic),
      start(start),
      goal(end),
      flight((end - start).Length() / flightSpeed + shortest + jitter * LooksPart())
{
    SetMouseEnabled(false);
    gotoAndPlay(0);
    // Sets place and depth at once, so that the creature does not first appear at the origin.
    Fly(0);
}

void SylvathSwarm::Creature::Fly(float passed)
{
    // Creatures that arrive early wait at their goal, since the part is capped at 1.
    SetXYUnrounded(Lerp(start, goal, std::min(1.f, passed / flight)));
    SetZ(Y() + height);
}

void SylvathSwarm::Creature::Roam(float elapsed, const Rect& zone)
{
    constexpr float speed = 50;
    const Vector2 way = goal - Position();
    const float distance = way.Length(), step = speed * elapsed;
    // A goal within one step is replaced, and the move waits for the next update. Otherwise
    // distance is greater than step, so the division cannot be by zero: 5 of 20 moves it a quarter
    // of the way.
    if (distance <= step)
        goal = {zone.x + zone.width * LooksPart(), zone.y + zone.height * LooksPart()};
    else
        SetXYUnrounded(Position() + way * (step / distance));
    SetZ(Y() + height);
}

SylvathSwarm::SylvathSwarm(
    HeroAttackInstance& attack, Vector2 start, const Strokes& strokes, std::span<const std::int32_t> graphics)
    : Aftermath(attack),
      strokes(strokes),
      arrival((Vector2{strokes.Zone.Right(), strokes.Zone.y} - start).Length() / flightSpeed + shortest + jitter)
{
    // With no graphics the remainder below would divide by zero. The strikes do not need
    // creatures.
    if (!IsDrawn() || graphics.empty())
        return;
    for (std::size_t i = 0; i < 50; ++i) {
        const Rect& zone = strokes.Zone;
        creatures.push_back(New<Creature>(graphics[i % graphics.size()], start,
            Vector2{zone.x + zone.width * LooksPart(), zone.y + zone.height * LooksPart()}));
        Show(*creatures.back(), Party().GameScreen().CharacterLayer());
    }
}

void SylvathSwarm::Update(float elapsed)
{
    passed += elapsed;
    // With an arrival at 1.3 and 4 strokes, they fall at 1.8, 2.3, 2.8 and 3.3; the last is also
    // the end, and the fade runs until 4.3.
    const float end = arrival + interval * static_cast<float>(strokes.Count);
    for (const Ref<Creature>& creature : creatures) {
        if (passed < arrival)
            creature->Fly(passed);
        else
            creature->Roam(elapsed, strokes.Zone);
        creature->SetAlpha(std::clamp((end + fadeTime - passed) / fadeTime, 0.f, 1.f));
    }
    // A loop, because one long update can span several intervals, and each stroke owed must still
    // be dealt.
    while (struck < strokes.Count && passed >= arrival + interval * static_cast<float>(struck + 1))
        Strike();
    if (passed >= end + fadeTime)
        End();
}

void SylvathSwarm::Strike()
{
    // Counted before any damage, so a stroke that finds no monster in the zone is used up all the
    // same.
    ++struck;
    for (Monster* const monster : Party().GetArea().GetTargetableMonsters())
        if (Running() && strokes.Zone.Contains(monster->TargetReference().Position())) // a death may end the area
            monster->DamageMonster(strokes.Damage, MonsterDamageCategory::Other, nullptr, {.PopDamage = true});
}

}
