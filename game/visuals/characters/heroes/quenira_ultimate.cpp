/*
 * Plays a short staged fight that completes only when two independent parts are done. In one part
 * she idles, slides to the middle of the field, plays her ultimate sequence and slides home; the
 * other is a timer as long as the enemy's scene. Both report to the same waiter, so the attack
 * lasts equally long whether the enemy is drawn or not. The enemy, his sword and the gears are
 * decoration built from chained animator actions, and nothing in the course of the attack waits
 * for them. Deactivate takes down whatever is still on show, at any point of the scene.
 */
#include "game/visuals/characters/heroes/quenira_ultimate.h"

#include "engine/display/node/drawable.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/game_play_area_rect.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/heroes/animation_sequences_def.h"
#include "game/visuals/characters/attack_run.h"
#include "game/visuals/characters/formation_character.h"
#include "game/visuals/characters/heroes/leap.h"
#include "game/visuals/effects/particle_system.h"

#include <numbers>

namespace game
{

using engine::Drawable;
using engine::DrawableAnimator;

namespace
{

// Seconds. The enemy takes as long in headless parties.
constexpr float waitTime = 1.15f, slideTime = 0.1f, comeTime = 1.25f, strikeTime = 0.5f, flyTime = 1.5f;
constexpr std::int32_t walking = 1, struck = 3, flying = 5; // the enemy's sequences

// Rises from 0 to 1 at t = 0.5 and falls back to 0, so a path lifted by it still starts and ends
// exactly at its two end points.
float Arc(float t)
{
    return std::sin(std::numbers::pi_v<float> * t);
}

}

FormationCharacterAnimationQueniraUltimate::FormationCharacterAnimationQueniraUltimate(FormationCharacter& character)
    : FormationCharacterAnimationAttack(character)
{
}

Rect FormationCharacterAnimationQueniraUltimate::Field() const
{
    return character->GameController().PlayAreaRect().PlayArea();
}

void FormationCharacterAnimationQueniraUltimate::Start(const AttackRun& run)
{
    FormationCharacterAnimationAttack::Start(run);
    Graphic().ClearFrameEvents();
    Graphic().SetStopAtEnd(false);
    Graphic().SetSequence(sequencesDef->Idle()); // until she slides
    Graphic().gotoAndPlay(0);
    // Must be read before the first slide: it is both the goal of the way back and the mark by
    // which Slide tells the two ways apart.
    home = character->Position();
    bothParts.Init(Bind(this, [this] { Complete(); }));
    // One count is for the timer below, the other for her return in Fight. Another part added to
    // the scene needs its own count, or Complete comes too early.
    bothParts.WaitMany(2);
    const Rect field = Field();
    const Vector2 middle{field.x + field.width / 2, field.y + field.height / 2};
    // She waits 1.15 s and slides for 0.1 s, so she arrives at 1.25 s, just when the enemy's walk
    // of comeTime ends.
    StartTimer(waitTime,
        Bind(this, [this, middle] { Slide(middle, Bind<&FormationCharacterAnimationQueniraUltimate::Fight>(this)); }));
    // Fires after 1.25 + 0.5 + 1.5 = 3.25 s. It is set in headless parties too, where it stands in
    // for the enemy.
    StartTimer(comeTime + strikeTime + flyTime, Bind<&engine::CountWaiter::WaitDone>(&bothParts));
    if (!character->GameController().GameInstance().IsHeadless())
        ShowEnemy();
}

// Borrows the character's leap animation with height 0, which makes it a slide. The speed follows
// from the horizontal distance: 300 units in 0.1 s give 3000 per second.
void FormationCharacterAnimationQueniraUltimate::Slide(Vector2 to, Callback<void()> then)
{
    // Blur and dust belong to the way out only; on the way back the goal equals home.
    const bool leaves = to != home;
    character->GetAnimation<FormationCharacterAnimationLeap>()->Start(to, std::abs(to.x - character->X()) / slideTime,
        0,
        Bind(this,
            [this, then](bool arrived) {
                // A leap that was broken off, or that ends when this attack is no longer active,
                // must not start the next step.
                if (arrived && Active())
                    then();
            }),
        {.JumpSequence = sequencesDef->Walk(),
            .RepeatAnimation = true,
            .ShowBlur = leaves,
            .ShowDust = leaves,
            .FlipWithDirection = false});
}

void FormationCharacterAnimationQueniraUltimate::Fight()
{
    // The slide home starts when the sequence ends, and the waiter is told only after she has
    // arrived and looks normal again.
    PlayWithManagedCallback(Graphic(), sequencesDef->Ultimate(), Bind(this, [this](bool) {
        Slide(home, Bind(this, [this] {
            ReturnToNormalGraphicState();
            bothParts.WaitDone();
        }));
    }));
}

void FormationCharacterAnimationQueniraUltimate::Deactivate(bool finished)
{
    // Comes first, so that nothing set off by the steps below can still count towards Complete.
    bothParts.Clear();
    if (auto* const leap = character->GetAnimation<FormationCharacterAnimationLeap>(); leap->Active())
        leap->Stop();
    // Each member is emptied before its animator is ended, so code that runs during the ending
    // finds it already gone. Parts that were never made are skipped.
    for (Ref<DrawableAnimator>* const part : {&enemy, &sword})
        if (const Ref<DrawableAnimator> ended = std::exchange(*part, nullptr)) {
            ended->ForceFinish(false);
            ended->ForceRemoveFromParent();
        }
    if (const Ref<ParticleSystem> ended = std::exchange(gears, nullptr)) {
        ended->Deactivate();
        // The particle layer hangs on the character layer and not on the enemy, so removing him
        // does not remove it.
        ended->ParticleLayer().RemoveFromParent();
    }
    // An attack ended halfway may leave her in the middle of the field.
    character->RestoreDefaultPosition();
    ReturnToNormalGraphicState();
    FormationCharacterAnimationAttack::Deactivate(finished);
}

// --- The enemy

void FormationCharacterAnimationQueniraUltimate::ShowEnemy()
{
    // He walks from 75 beyond the right edge to 100 right of the middle, and is thrown back to a
    // point 250 above where he came in.
    const Rect field = Field();
    const float y = field.y + field.height / 2;
    const Vector2 from{field.x + field.width + 75, y}, to{field.x + field.width / 2 + 100, y};
    const Vector2 thrownFrom = to + Vector2{20, -70}, thrownTo = from - Vector2{0, 250};
    // 0.5 / 1.5 = 1/3. The strike covers the first third of the flight and the later tween the
    // rest, at the same pace, so the path has no jump between them.
    constexpr float struckPart = strikeTime / flyTime; // of the flight
    // At t = 1/3 he is about 217 above the straight line and has turned by -120 degrees. The
    // tweens run after this method has returned, so the lambdas hold copies of the points.
    const auto fly = [=](Drawable& node, float t) {
        node.SetXYUnrounded(Lerp(thrownFrom, thrownTo, t) - Vector2{0, 250 * Arc(t)});
        node.SetRotation(-360 * t);
    };
    const auto show = [](Drawable& node, std::int32_t sequence, float part) {
        node.SetSequence(sequence);
        node.gotoAndStopByPercentOfSequence(part);
    };
    enemy = New<DrawableAnimator>();
    enemy->AppendActionLoadGraphic(19243);
    enemy->AppendActionSetPosition(from, true);
    enemy->AppendActionSetScaleX(-1);
    enemy->AppendActionSetParent(character->CharacterLayer());
    enemy->AppendActionTween(Bind(this,
                                 [=](Drawable& node, float t) {
                                     constexpr float stride = 70;
                                     node.SetXYUnrounded(Lerp(from, to, t));
                                     // The pose follows the distance walked, one cycle for 70
                                     // units. On a way of 400, t = 0.5 gives 200 / 70 = 2.86, so
                                     // 0.86 of the sequence.
                                     show(node, walking, std::fmod(t * (from - to).Length() / stride, 1.f));
                                 }),
        comeTime);
    enemy->AppendActionDrawableCallback(
        Bind(this, [this, thrownFrom](Drawable&) { ShowSword(thrownFrom - Vector2{50, 0}); }));
    enemy->AppendActionTween(Bind(this,
                                 [=](Drawable& node, float t) {
                                     fly(node, t * struckPart);
                                     show(node, struck, t);
                                 }),
        strikeTime);
    // Has to stand before the next tween, which uses gears without a check.
    enemy->AppendActionDrawableCallback(Bind<&FormationCharacterAnimationQueniraUltimate::AddGears>(this));
    enemy->AppendActionPlayAnimationSeq(flying, DrawableAnimator::PlayMode::Repeating);
    enemy->AppendActionTween(Bind(this,
                                 [=, this](Drawable& node, float t) {
                                     const float part = std::lerp(struckPart, 1.f, t);
                                     const float turn = 2 * std::numbers::pi_v<float> * part;
                                     fly(node, part);
                                     // The direction of the stream turns once per whole flight,
                                     // while rate and lifetime shrink to 0 at its end. At part 1/3
                                     // the velocity is about (125, -217) and the rate 33.
                                     gears->InitialVelocity = Vector2{std::cos(turn), std::sin(turn)} * -250;
                                     gears->SpawnRate = 50 * (1 - part);
                                     gears->Lifetime = 1 - part;
                                 }),
        flyTime - strikeTime);
    enemy->StartAnimation(Bind<&OstvarsGameController::ShouldGameTimersRun>(&character->GameController()));
}

// Sends the sword off the left side, 75 beyond the edge, with two full turns on the way. It starts
// with the strike and takes flyTime, so it ends together with the enemy's flight of 0.5 + 1 s.
void FormationCharacterAnimationQueniraUltimate::ShowSword(Vector2 from)
{
    const Rect field = Field();
    const Vector2 to{field.x - 75, field.y + field.height / 2 - 250};
    sword = New<DrawableAnimator>();
    sword->AppendActionLoadGraphic(19298);
    sword->AppendActionSetPosition(from, true);
    sword->AppendActionSetScaleX(-1);
    sword->AppendActionSetParent(character->CharacterLayer());
    sword->AppendActionTween(Bind(this,
                                 [=](Drawable& node, float t) {
                                     node.SetXYUnrounded(Lerp(from, to, t) - Vector2{0, 300 * Arc(t)});
                                     node.SetRotation(-720 * t);
                                 }),
        flyTime);
    sword->StartAnimation();
}

void FormationCharacterAnimationQueniraUltimate::AddGears(Drawable& thrown)
{
    gears = New<ParticleSystem>();
    gears->SetParticleGraphic("Projectile_Gear");
    gears->SpawnShape = ParticleSystem::GetRadiusSpawnShape(1);
    gears->VelocityJitter = {50, 50};
    gears->SetTimeToLive(0.75f);
    gears->ScaleJitter = 0.75f;
    gears->RotationJitter = 30;
    gears->RotationLerp.Add(0, 0);
    gears->RotationLerp.Add(360, 1);
    gears->AlphaLerp.Add(1, 0);
    gears->AlphaLerp.Add(0, 1);
    gears->SetPosition({35, -20});
    // The source moves with the enemy, but the particles live in a layer of their own, so gears
    // already thrown do not turn and travel with him.
    thrown.addChild(gears);
    character->CharacterLayer()->addChild(&gears->ParticleLayer());
    gears->Activate(&character->GameController().GameInstance());
}

}
