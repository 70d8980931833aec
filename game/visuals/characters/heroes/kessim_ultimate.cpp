/*
 * Plays the attack on two tracks, the figure with its flask and the falling fist, joined by timers
 * and tween ends. From Start, the flask is put down at 1.6 s, the fist drops at 2.6 s, lands at
 * 2.9 s, strikes at 3.0 s and fades from 3.5 s, and the flask closes at 5.1 s. Headless parties
 * skip the drawables and particles but run the same timers, so the damage falls at the same
 * moment. One pair of particle systems, fire and smoke, serves the flask, the fall and the impact
 * in turn: Burn replaces it and SetSpawnRate thins it out.
 */
#include "game/visuals/characters/heroes/kessim_ultimate.h"

#include "engine/display/node/drawable.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/formation/formation.h"
#include "game/battle/game_play_area_rect.h"
#include "game/battle/heroes/damage_result.h"
#include "game/battle/heroes/hero_attack_instance.h"
#include "game/battle/heroes/monster_target.h"
#include "game/battle/heroes/monster_target_source.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/heroes/animation_sequences_def.h"
#include "game/defs/heroes/attack_animation_info.h"
#include "game/defs/heroes/attack_def.h"
#include "game/visuals/characters/attack_run.h"
#include "game/visuals/characters/formation_character.h"
#include "game/visuals/effects/particle_system.h"

#include <numbers>

namespace game
{

using engine::Drawable;
using engine::SimpleTween;

namespace
{

constexpr std::int32_t openFrame = 16, holdFrame = 30;
constexpr float groundY = 570, spawnRate = 20;

}

// The defaults suit the smoke, so most smoke clouds name only their place, motion and lifetime,
// while fire brings its own scale and alpha.
struct FormationCharacterAnimationKessimUltimate::Cloud {
    Vector2 place;
    Callback<Vector2()> shape;
    Vector2 velocity;
    Vector2 jitter;
    float seconds;
    float depth;
    float rotation = 0;
    // PutFlaskDown starts its tween from this same rate, so the flask's clouds thin out without a
    // jump.
    float rate = spawnRate;
    std::vector<std::pair<float, Vector2>> scale = {{0, {2, 2}}, {1.3f, {4, 4}}, {2, {5, 5}}};
    std::vector<std::pair<float, float>> alpha = {{0, 0}, {0.4f, 0.4f}, {1, 0}};
    bool sortsByPlace = false;
    // Particles spawned the moment the cloud is lit, on top of the steady rate.
    std::int32_t atOnce = 0;
};

void FormationCharacterAnimationKessimUltimate::Start(const AttackRun& run)
{
    FormationCharacterAnimationAttack::Start(run);
    Graphic().ClearFrameEvents();
    if (!character->GameController().GameInstance().IsHeadless())
        Graphic().SetFrameEvent(sequencesDef->Ultimate(), openFrame, WhileRunning([this] { OpenFlask(); }));
    // Stops at the hold frame with no callback; the timer below decides when the flask goes down.
    PlayWithManagedCallback(Graphic(), sequencesDef->Ultimate(), {}, Drawable::PlayMode::Forwards, 0, holdFrame);
    StartTimer(1.6f, Bind<&FormationCharacterAnimationKessimUltimate::PutFlaskDown>(this));
}

// --- The flask

void FormationCharacterAnimationKessimUltimate::OpenFlask()
{
    const float depth = character->Z() + 1;
    // Relative to the figure's graphic, which is the parent given to Burn.
    const Vector2 mouth = {90, -107};
    Burn({.place = mouth,
             .shape = ParticleSystem::GetRadiusSpawnShape(3),
             .velocity = {60, -500},
             .jitter = {80, 100},
             .seconds = 1,
             .depth = depth,
             .rotation = -15,
             .scale = {{0, {0.01f, 0.01f}}, {0.3f, {0.4f, 0.4f}}, {1, {0.6f, 0.6f}}},
             .alpha = {{0, 1}, {1, 0}}},
        {.place = mouth,
            .shape = ParticleSystem::GetLineSpawnShape({}, {15, -90}),
            .velocity = {20, -140},
            .jitter = {50, 30},
            .seconds = 2,
            .depth = depth},
        Graphic());
}

void FormationCharacterAnimationKessimUltimate::PutFlaskDown()
{
    // Goes on from the frame where the hold stopped, then idles while the fist does its work.
    PlayWithManagedCallback(Graphic(), sequencesDef->Ultimate(),
        Bind(this, [this](bool) { FormationCharacterAnimation::Idle(); }), Drawable::PlayMode::Forwards,
        Graphic().CurrentFrame());
    // Also runs in headless parties, where SetSpawnRate finds no clouds, because its end is what
    // drops the fist.
    flaskTween.Init(
        Bind<&FormationCharacterAnimationKessimUltimate::SetSpawnRate>(this), SimpleTween::EaseLinear, spawnRate, 0, 1);
    flaskTween.OnFinish = Bind<&FormationCharacterAnimationKessimUltimate::DropFist>(this);
}

void FormationCharacterAnimationKessimUltimate::CloseFlask()
{
    // The attack completes only when this backward play ends, well after the damage.
    ClearManagedCallbacksAndPlay(
        Graphic(), sequencesDef->Ultimate(), Bind(this, [this](bool) { Complete(); }), Drawable::PlayMode::Backwards);
}

// --- The fist

void FormationCharacterAnimationKessimUltimate::DropFist()
{
    const auto fall = [this](float y) {
        // Without a fist the tween still runs, since its end times the landing.
        if (fist)
            fist->SetY(y);
    };
    OstvarsGameController& party = character->GameController();
    if (!party.GameInstance().IsHeadless()) {
        fist = New<Drawable>();
        fist->SetMouseEnabled(false);
        // Midway between the right edges of the formation and of the play area: with edges at 400
        // and 1000, x is 700. The height matches the start of the fall.
        fist->SetPosition(
            {(party.PlayAreaRect().PlayArea().Right() + party.GetFormation().FormationBounds().Right()) / 2, -50});
        // Sorted by where it will land, not by its height, so its depth stays the same during the
        // fall.
        fist->SetZ(groundY);
        // A child of its own, so that Land can shake it while the outer node carries the fall and
        // the bounce.
        shakenFist = New<Drawable>("Effect_KessimFireFist");
        fist->addChild(shakenFist);
        character->CharacterLayer()->addChild(fist);
        const Callback<Vector2()> shape = ParticleSystem::GetBoxSpawnShape({-100, -30, 200, 35});
        // The clouds hang on the fist and so come down with it; lighting them puts out those of
        // the flask.
        Burn({.shape = shape,
                 .velocity = {0, -70},
                 .jitter = {50, 10},
                 .seconds = 0.7f,
                 .depth = groundY + 1,
                 .scale = {{0, {0.3f, 0.1f}}, {1, {0.6f, 0.15f}}},
                 .alpha = {{0, 1}, {1, 0}}},
            {.shape = shape, .velocity = {0, -40}, .jitter = {20, 40}, .seconds = 2, .depth = groundY + 1}, *fist);
    }
    fistTween.Init(Bind(this, fall), SimpleTween::EaseLinear, -50, groundY, 0.3f);
    fistTween.OnFinish = Bind<&FormationCharacterAnimationKessimUltimate::Land>(this);
}

void FormationCharacterAnimationKessimUltimate::Land()
{
    constexpr float pi = std::numbers::pi_v<float>;
    ShakeScreen(25, 0.5f);
    StartTimer(0.1f, Bind<&FormationCharacterAnimationKessimUltimate::Strike>(this));
    const auto bounce = [this](float part) {
        if (!fist)
            return;
        // Rises 40 above the ground at half time, 0.3 s, and is back on it at the end.
        fist->SetY(groundY - 40 * std::sin(part * pi));
        // The sideways swing grows from 2 to 7 and the vertical one from 0 to 5. Both sines cover
        // whole turns, 14 and 11, so the shaking ends at offset zero.
        shakenFist->SetXYUnrounded(
            {(5 * part + 2) * std::sin(28 * part * pi), part * part * 5 * std::sin(22 * part * pi)});
    };
    // The tween that has just finished the fall is used again, with a new end.
    fistTween.Init(Bind(this, bounce), SimpleTween::EaseLinear, 0, 1, 0.6f);
    fistTween.OnFinish = Bind<&FormationCharacterAnimationKessimUltimate::FadeFist>(this);
    // Timer and tween are already set at this point; only particles follow.
    if (!fist)
        return;
    const Vector2 place = fist->Position();
    const Callback<Vector2()> shape = ParticleSystem::GetRadiusSpawnShape(600, 1, 0.4f);
    // Parented to the character layer rather than the fist, so the places are in the layer's
    // coordinates and the impact stays put while the fist bounces.
    Burn({.place = place - Vector2{0, 50},
             .shape = shape,
             .velocity = {0, 70},
             .jitter = {0, 40},
             .seconds = 0.4f,
             .depth = groundY + 1,
             .rotation = 180,
             .rate = 300,
             .scale = {{0, {0.5f, 0.5f}}, {1, {0.8f, 0.8f}}},
             .alpha = {{0, 0}, {0.3f, 1}, {1, 0}},
             .sortsByPlace = true,
             .atOnce = 30},
        {.place = place,
            .shape = shape,
            .velocity = {0, -20},
            .jitter = {0, 5},
            .seconds = 1.3f,
            .depth = groundY + 1,
            .rate = 350,
            .sortsByPlace = true,
            .atOnce = 15},
        *character->CharacterLayer());
}

void FormationCharacterAnimationKessimUltimate::Strike()
{
    if (!attackInstance || !targetSource)
        return;
    // Targets are taken anew at the impact, because about three seconds have passed since Start.
    targetSource->GetNewTargets();
    targets.assign(targetSource->Targets().begin(), targetSource->Targets().end());
    DoDamage(targets);
    // Walks over a copy, since damage may change the target list, and tests attackInstance for
    // each target, since a hit may end the attack.
    for (const Ref<TargetInfo>& struck : TargetList(targets)) {
        // The unique multiplier goes only to monsters that pass this test; for the others it is 0.
        const bool unique = struck->Target && ShouldDoTargetUniqueHit(*struck->Target);
        if (attackInstance)
            attackInstance->DamageMonsterTarget(
                struck, dmg, unique ? attackDef->AnimationInfo()->UniqueHitMultiplier : 0);
    }
}

void FormationCharacterAnimationKessimUltimate::FadeFist()
{
    ShakeScreen(25, 0.5f);
    const auto fade = [this](float part) {
        if (fist)
            fist->SetAlpha(part);
        // Drops the impact's rates of 300 and 350 to 40 at once, then follows the fade down to 0.
        SetSpawnRate(40 * part);
    };
    fistTween.Init(Bind(this, fade), SimpleTween::QuadEaseIn, 1, 0, 1);
    // Land set FadeFist as the end of this tween; left in place, it would start the fade again and
    // again.
    fistTween.OnFinish = nullptr;
    // Leaves 0.6 s after the one-second fade before the flask closes.
    StartTimer(1.6f, Bind<&FormationCharacterAnimationKessimUltimate::CloseFlask>(this));
}

// --- Fire and smoke

void FormationCharacterAnimationKessimUltimate::Burn(const Cloud& ofFire, const Cloud& ofSmoke, Drawable& parent)
{
    // Keeps at most one pair in the members, so SetSpawnRate and StopBurning reach what burns now.
    StopBurning();
    const auto light = [&](const Cloud& cloud, const std::vector<std::string>& graphics) {
        const auto made = New<ParticleSystem>();
        made->SetParticleGraphics(graphics);
        made->SetParticleLayer(character->CharacterLayer());
        made->SpawnShape = cloud.shape;
        made->SpawnRate = cloud.rate;
        made->InitialVelocity = cloud.velocity;
        made->VelocityJitter = cloud.jitter;
        made->InitialRotation = cloud.rotation;
        made->SetTimeToLive(cloud.seconds);
        made->SortDepth = cloud.depth;
        made->SortDepthIncludesYJitter = cloud.sortsByPlace;
        // The pairs hold the point first and the value second; Add takes them the other way round.
        for (const auto& [at, scale] : cloud.scale)
            made->ScaleLerp.Add(scale, at);
        for (const auto& [at, alpha] : cloud.alpha)
            made->AlphaLerp.Add(alpha, at);
        made->SetPosition(cloud.place);
        parent.addChild(made);
        made->Activate(&character->GameController().GameInstance());
        for (std::int32_t i = 0; i < cloud.atOnce; ++i)
            made->SpawnNewParticle();
        return made;
    };
    fire = light(ofFire, {"Effect_FlameStrike_Particle1", "Effect_FlameStrike_Particle2"});
    smoke = light(ofSmoke, {"circle_16"});
}

void FormationCharacterAnimationKessimUltimate::SetSpawnRate(float rate)
{
    for (const Ref<ParticleSystem>& cloud : {fire, smoke})
        if (cloud)
            cloud->SpawnRate = rate;
}

void FormationCharacterAnimationKessimUltimate::StopBurning()
{
    // Empties each member before deactivating its system, so a second call finds nothing to do.
    for (Ref<ParticleSystem>* const cloud : {&fire, &smoke})
        if (const Ref<ParticleSystem> ended = std::exchange(*cloud, nullptr))
            ended->Deactivate();
}

void FormationCharacterAnimationKessimUltimate::Deactivate(bool finished)
{
    // The tweens stop first because their callbacks touch the fist and the clouds released below.
    flaskTween.Stop();
    fistTween.Stop();
    StopBurning();
    if (const Ref<Drawable> shown = std::exchange(fist, nullptr))
        shown->RemoveFromParent();
    shakenFist = nullptr;
    Graphic().ClearFrameEvents();
    FormationCharacterAnimationAttack::Deactivate(finished);
}

}
