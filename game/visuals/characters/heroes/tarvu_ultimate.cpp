/*
 * Plays the ultimate up to a held frame, sends out a swarm that hurts the monsters it passes, and
 * plays the rest once the swarm is back. The swarm runs on its own updates: each moves the things
 * along their loops, finds how far the foremost has reached and how near the start the returning
 * ones have come, and strikes by those two x positions. A monster goes from the outward list to
 * the homeward list and then off it. When no thing is left the swarm ends, and OnGone lets the
 * animation go on.
 */
#include "game/visuals/characters/heroes/tarvu_ultimate.h"

#include "engine/core/simple_tween.h"
#include "engine/core/util/utils_random.h"
#include "engine/display/node/drawable.h"
#include "engine/foundation/safe_read.h"
#include "game/battle/area.h"
#include "game/battle/formation/formation.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/game_play_area_rect.h"
#include "game/battle/heroes/attack_source.h"
#include "game/battle/heroes/damage_result.h"
#include "game/battle/heroes/hero_attack_instance.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/battle/ostvars_game_screen.h"
#include "game/defs/heroes/animation_sequences_def.h"
#include "game/defs/heroes/attack_animation_info.h"
#include "game/defs/heroes/attack_def.h"
#include "game/visuals/characters/attack_run.h"
#include "game/visuals/characters/formation_character.h"
#include "game/visuals/movement/float_movement.h"

#include <numbers>

namespace game
{

using engine::Drawable;
using engine::Utils::RandomFloat;

namespace
{

constexpr float pi = std::numbers::pi_v<float>;

}

void FormationCharacterAnimationTarvuUltimate::Start(const AttackRun& run)
{
    FormationCharacterAnimationAttack::Start(run);
    const Json& data = attackDef->AnimationInfo()->AllData;
    pauseFrame = SafeRead::Int(data, "pause_until_done_frame"_sym);
    const auto shootFrame = static_cast<float>(SafeRead::Int(data, "shoot_frame"_sym));
    // No callback at the end of this part: the sequence waits at pauseFrame until SwarmIsBack
    // plays on from there.
    PlayWithManagedCallback(Graphic(), sequencesDef->Ultimate(), {}, Drawable::PlayMode::Forwards, 0, pauseFrame);
    // Turns a frame into seconds: frame 15 at 30 frames a second is 0.5. The lower limit of 1
    // prevents a division by zero.
    StartTimer(shootFrame / std::max(Graphic().Framerate(), 1.f), Bind(this, [this] { Send(); }));
}

void FormationCharacterAnimationTarvuUltimate::Send()
{
    // The swarm needs the slot for its start. Without one nothing would ever come back, so the
    // attack completes here.
    if (!character->ParentSlot())
        return Complete();
    const auto swarm = New<TarvuSwarm>(*attackInstance, *character->ParentSlot(), dmg);
    // Set before Begin, so that even a swarm that ends at once finds its callback.
    swarm->OnGone = WhileRunning([this] { SwarmIsBack(); });
    swarm->Begin(0);
}

void FormationCharacterAnimationTarvuUltimate::SwarmIsBack()
{
    // The end of the sequence completes the attack, not the return of the swarm.
    ClearManagedCallbacksAndPlay(Graphic(), sequencesDef->Ultimate(), Bind(this, [this](bool) { Complete(); }),
        Drawable::PlayMode::Forwards, pauseFrame);
}

void FormationCharacterAnimationTarvuUltimate::StopInternal()
{
    Graphic().SetSequence(sequencesDef->Idle());
    FormationCharacterAnimationAttack::StopInternal();
}

void FormationCharacterAnimationTarvuUltimate::Deactivate(bool finished)
{
    if (attackDef->AnimationInfo()->ReturnToFormation)
        character->RestoreDefaultPosition();
    FormationCharacterAnimationAttack::Deactivate(finished);
}

// --- The swarm

TarvuSwarm::TarvuSwarm(HeroAttackInstance& attack, const FormationSlot& slot, Quad damage)
    : Aftermath(attack),
      start(slot.SlotBasePosition() + Vector2{20, 0}),
      damage(damage)
{
    const Json& data = attack.GetAttackDef()->AnimationInfo()->AllData;
    // Half-way between the formation and the end of the field.
    const float front = slot.ParentFormation().FormationBounds().Right();
    const float end = static_cast<float>(Party().PlayAreaRect().PlayAreaRight());
    // With the slot at x 100, the formation's edge at 300 and the field's end at 1100, this is 700
    // - 100 = 600. The things then turn round at distances between 480 and 600.
    const float farthest = (front + end) / 2 - slot.SlotBasePosition().x;
    const float longestDelay = SafeRead::Float(data, "projectile_shoot_delay_max"_sym);
    for (std::int32_t left = SafeRead::Count(data, "number_of_projectiles"_sym); left > 0; --left) {
        // A negative age is the delay before it leaves. The flight takes between 2 pi / 6 and 2 pi
        // / 4 seconds, about 1.05 to 1.57. The sign of the amplitude decides on which side it
        // flies out, and the angle tilts the whole loop by up to 10 degrees either way.
        Thing thing{.age = -longestDelay * RandomFloat(),
            .seconds = 2 * pi / (4 + 2 * RandomFloat()),
            .distance = farthest * (1 - 0.2f * RandomFloat()),
            .amplitude = (60 + 100 * RandomFloat()) * (RandomFloat() < 0.5f ? -1.f : 1.f),
            .angle = (20 * RandomFloat() - 10) * pi / 180,
            .above = 60 + 80 * RandomFloat()};
        if (IsDrawn()) {
            thing.node = New<Drawable>(SafeRead::Int(data, "projectile_graphic_id"_sym));
            thing.node->SetMouseEnabled(false);
            thing.wobble = New<FloatMovement>();
            thing.wobble->Start(20, 10, {});
        }
        things.push_back(std::move(thing));
    }
    // The list is filled once, here. Monsters that become active later are not struck by this
    // swarm.
    for (const Ref<Monster>& monster : Party().GetArea().ActiveMonsters())
        if (monster->IsAlive())
            outward.push_back(monster.Get());
}

void TarvuSwarm::Fly(Thing& thing, float elapsed) const
{
    thing.age += elapsed;
    // The clamp keeps a thing at the start during its delay, and puts it back there at the end
    // however long the last step was.
    const float half = thing.seconds / 2, age = std::clamp(thing.age, 0.f, thing.seconds);
    // Slowest where it turns round.
    const float turned = thing.Returns() ? engine::SimpleTween::StrongEaseIn(age - half, 0.5f, 0.5f, half)
                                         : engine::SimpleTween::StrongEaseOut(age, 0, 0.5f, half);
    // Over the flight, turned goes from 0 to 1. At 0.25 the thing is half the distance out and a
    // full amplitude to one side, at 0.5 it is farthest out, and at 0.75 it is half-way again but
    // on the other side.
    const Vector2 arc{2 * thing.distance * std::min(turned, 1 - turned), thing.amplitude * std::sin(2 * pi * turned)};
    const float cosine = std::cos(thing.angle), sine = std::sin(thing.angle);
    const Vector2 before = thing.offset;
    thing.offset = {arc.x * cosine - arc.y * sine, arc.x * sine + arc.y * cosine};
    const Vector2 step = thing.offset - before;
    // A step of no length has no direction to point the picture in.
    if (!thing.node || step.Length() <= 0)
        return;
    // The wobble and the height move only the picture. Pass goes by the offset, so they have no
    // influence on who is hit.
    thing.node->SetXYUnrounded(
        start + thing.offset + Vector2{thing.wobble->X(), thing.wobble->Y()} - Vector2{0, thing.above});
    thing.node->SetZ(start.y + thing.offset.y);
    thing.node->SetRotation(-std::atan2(step.y, step.x) * 180 / pi);
}

void TarvuSwarm::Update(float elapsed)
{
    std::optional<float> front, back;
    for (Thing& thing : things) {
        const bool hadTurned = thing.Returns();
        Fly(thing, elapsed);
        if (thing.age < 0)
            continue;
        if (thing.node && !thing.node->HasParent())
            Show(*thing.node, Party().GameScreen().CharacterLayer());
        const float x = start.x + thing.offset.x;
        const bool turns = thing.Returns() && !hadTurned; // it was farther away in between
        // A thing that turned during this update is already on its way back. If it starts at 100
        // with a distance of 500 and is now at 480, the front is still 600, so monsters near the
        // turning point aren't missed.
        front = std::max(front.value_or(x), turns ? start.x + thing.distance : x);
        if (thing.Returns())
            back = std::min(back.value_or(x), x);
    }
    if (front)
        Pass(*front, back);
    // Only after Pass, so that the last stretch home still counts.
    std::erase_if(things, [](const Thing& thing) {
        const bool home = thing.age >= thing.seconds;
        if (home)
            TakeAway(thing);
        return home;
    });
    if (things.empty())
        End();
}

void TarvuSwarm::TakeAway(const Thing& thing)
{
    if (!thing.node)
        return;
    thing.wobble->Stop();
    thing.node->RemoveFromParent();
}

// Strikes by x alone, whatever the height. Both lists are taken out and rebuilt as they are
// walked. The homeward one comes second, so a long update can pass a monster both ways: with a
// damage of 10 it takes 10 and then 20. A strike may kill the monster or end the swarm, so strike
// checks both beforehand.
void TarvuSwarm::Pass(float front, std::optional<float> back)
{
    const auto strike = [&](Monster& monster, Quad amount) {
        if (monster.IsAlive() && Running())
            monster.DamageMonster(amount, MonsterDamageCategory::DPS, Attack().Source(), {.PopDamage = true});
    };
    for (const Weak<Monster>& one : std::exchange(outward, {}))
        if (Monster* const monster = one; monster && monster->X() < front) {
            homeward.push_back(monster);
            strike(*monster, damage);
        } else {
            outward.push_back(one);
        }
    for (const Weak<Monster>& one : std::exchange(homeward, {}))
        if (Monster* const monster = one; monster && back && monster->X() > *back)
            strike(*monster, damage * 2);
        else
            homeward.push_back(one);
}

void TarvuSwarm::Ended()
{
    // Things are left here only if the swarm ends before all are home. Their pictures have to go
    // too.
    std::ranges::for_each(things, TakeAway);
    OnGone.CallOnce();
}

}
