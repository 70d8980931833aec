/*
 * Plays a throwing sequence and at its shoot frame launches a fireball, a separate object that
 * flies, bursts and scatters sparks, with a strike at the burst and one at each landing. The
 * animation counts what it waits for: the sequence is one item and a thrown ball another, and the
 * run completes when both have reported. The ball in turn counts its flying sparks and calls back
 * when it ends. Flight and strikes are worked out without any picture, so they go on in a party
 * that isn't drawn.
 */
#include "game/visuals/characters/heroes/ophri_ultimate.h"

#include "engine/core/util/looks_random.h"
#include "engine/core/util/utils_random.h"
#include "engine/display/node/drawable.h"
#include "engine/foundation/safe_read.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/formation/formation.h"
#include "game/battle/game_play_area_rect.h"
#include "game/battle/heroes/attack_source.h"
#include "game/battle/heroes/damage_result.h"
#include "game/battle/heroes/hero_attack_instance.h"
#include "game/battle/heroes/monster_target.h"
#include "game/battle/heroes/monster_target_source.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/battle/ostvars_game_screen.h"
#include "game/defs/heroes/animation_sequences_def.h"
#include "game/defs/heroes/attack_animation_info.h"
#include "game/defs/heroes/attack_def.h"
#include "game/visuals/characters/attack_run.h"
#include "game/visuals/characters/formation_character.h"
#include "game/visuals/effects/one_time_clip.h"
#include "game/visuals/effects/particle_system.h"
#include "game/visuals/projectiles/projectile_manager.h"

#include <numbers>

namespace game
{

using engine::Drawable;
using engine::LooksPart;

namespace
{

constexpr float flight = 1; // seconds
constexpr std::int32_t ballGraphic = 19010, explosionGraphic = 682, impactGraphic = 683, smokeGraphic = 446,
                       splashGraphic = 10152;

const Json& ProjectileData(const AttackDef& attack)
{
    return attack.AnimationInfo()->AllData["projectile_data"_sym];
}

// Lies 65% across the field and half way down it: a field at (100, 0), 1000 wide and 600 high,
// gives (750, 300).
Vector2 Goal(const OstvarsGameController& party)
{
    const Rect& field = party.PlayAreaRect().PlayArea();
    return {field.x + 0.65f * field.width, field.y + 0.5f * field.height};
}

}

void FormationCharacterAnimationOphriUltimate::Start(const AttackRun& run)
{
    FormationCharacterAnimationAttack::Start(run);
    running.Init(WhileRunning([this] { Complete(); }));
    running.Wait();
    Graphic().ClearFrameEvents();
    // Frame 19 is the fallback for data that names no shoot frame.
    Graphic().SetFrameEvent(sequencesDef->Ultimate(), SafeRead::Int(ProjectileData(*attackDef), "shoot_frame"_sym, 19),
        WhileRunning([this] { Throw(); }));
    PlayWithManagedCallback(Graphic(), sequencesDef->Ultimate(), WhileRunning([this] { running.WaitDone(); }));
    // The counter is made in WaitForGo mode, so this comes last, when the sequence has both its
    // wait and its callback.
    running.Go();
}

void FormationCharacterAnimationOphriUltimate::Throw()
{
    // With no attack or no targets nothing is thrown and no wait is added, so the run ends with
    // the sequence alone.
    if (!attackInstance || targets.empty())
        return;
    const Json& data = ProjectileData(*attackDef);
    const Vector2 hand = character->Position()
        + Vector2{SafeRead::Float(data, "shoot_offset_x"_sym), SafeRead::Float(data, "shoot_offset_y"_sym)};
    // Taken before the ball exists and given back by its callback. Without it the run would
    // complete with the sequence while the ball is still in the air.
    running.Wait();
    New<OphriFireball>(*attackInstance, hand, dmg, WhileRunning([this] { running.WaitDone(); }))->Begin(0);
}

void FormationCharacterAnimationOphriUltimate::Deactivate(bool finished)
{
    running.Clear();
    Graphic().ClearFrameEvents();
    ReturnToNormalGraphicState();
    FormationCharacterAnimationAttack::Deactivate(finished);
}

// --- The fireball

OphriFireball::OphriFireball(HeroAttackInstance& attack, Vector2 start, Quad damage, Callback<void()> done)
    : Aftermath(attack),
      start(start),
      goal(Goal(attack.Controller())),
      damage(damage),
      done(std::move(done))
{
    // In an undrawn party the ball stays null and the trails empty, and the later steps test for
    // that.
    if (IsDrawn())
        AddNodes();
}

void OphriFireball::AddNodes()
{
    Drawable& layer = Party().GameScreen().CharacterLayer();
    ball = New<Drawable>(ballGraphic);
    ball->SetMouseEnabled(false);
    ball->SetXYUnrounded(start);
    ball->SetZ(Attack().Character()->Y() + 5);
    const Vector2 way = goal - start;
    // The y is negated before the angle is taken, and radians become degrees: a way of (100, -100)
    // gives atan2(100, 100), which is 45.
    ball->SetRotation(std::atan2(-way.y, way.x) * 180 / std::numbers::pi_v<float>);
    Show(*ball, layer);

    const auto flames = New<ParticleSystem>();
    flames->SetParticleGraphic("Effect_MalverexFireOrbHit");
    flames->TintLerp.Add({1, 0.4f, 0.6f, 1}, 0);
    flames->SetBaseScale(0.3f);
    flames->VelocityJitter = {30, 100};
    flames->SetTimeToLive(0.65f);
    flames->SpawnRate = 20;
    const auto smoke = New<ParticleSystem>();
    smoke->SetParticleGraphics(
        std::vector<std::string>{"Effect_TrialsSmokeParticle_1", "Effect_TrialsSmokeParticle_2"});
    smoke->ScaleLerp.Add({0.1f, 0.1f}, 0);
    smoke->ScaleLerp.Add({1, 1}, 1);
    // The smoke stays at alpha 0 until 0.3, climbs to 0.75 at time 0.75 and is back at 0 at time
    // 1.
    for (const auto& [alpha, time] : {std::pair(0.f, 0.f), {0.f, 0.3f}, {0.75f, 0.75f}, {0.f, 1.f}})
        smoke->AlphaLerp.Add(alpha, time);
    smoke->InitialVelocity = {0, -75};
    smoke->VelocityJitter = {100, 100};
    smoke->SetTimeToLive(0.75f);
    smoke->SpawnRate = 50;
    trails = {flames, smoke};
    for (const Ref<ParticleSystem>& trail : trails) {
        trail->SpawnShape = ParticleSystem::GetRadiusSpawnShape(1);
        trail->ExtraVelocityLerp.Add({0, 0}, 0);
        trail->ExtraVelocityLerp.Add({0, -35}, 1);
        trail->RotationJitter = 30;
        ball->addChild(trail);
        // The emitter rides on the ball, but its particles hang in the character layer, so taking
        // the ball away in Burst doesn't take them along.
        layer.addChild(&trail->ParticleLayer());
        trail->Activate(&Party().GameInstance());
    }
}

void OphriFireball::Update(float elapsed)
{
    // The object lives on after the burst while sparks fly, and must not burst again.
    if (hasBurst)
        return;
    passed += elapsed;
    // The cap puts the ball exactly on its goal after a long step and makes the comparison with 1
    // below dependable: 1.3 seconds passed still gives 1.
    const float part = std::min(1.f, passed / flight);
    if (ball) {
        ball->SetXYUnrounded(Lerp(start, goal, part));
        // The sequence runs three times in a flight. At part 0.5, 3 * 0.5 = 1.5 leaves 0.5, the
        // middle of the second round.
        ball->SetFrameByPercentOfSequence(3 * part - std::floor(3 * part));
    }
    if (part == 1)
        Burst();
}

void OphriFireball::Burst()
{
    hasBurst = true;
    Drawable& layer = Party().GameScreen().CharacterLayer();
    if (ball) {
        for (const Ref<ParticleSystem>& trail : trails)
            trail->Deactivate();
        ball->RemoveFromParent();
        PlayOneTimeClip(explosionGraphic, goal, layer, {.Scale = 2});
        PlayOneTimeClip(impactGraphic, goal, layer, {.Scale = 2});
        PlayOneTimeClip(smokeGraphic, goal, layer, {.Scale = 2.5f, .Mirrored = LooksPart() < 0.5f});
    }
    Party().GameScreen().ShakeScreen(25, 0.3f);

    // Sparks deal damage, so headless parties and players who want few particles get as many.
    const Json& data = ProjectileData(*Attack().GetAttackDef());
    const Rect& field = Party().PlayAreaRect().PlayArea();
    // Sparks land between the formation's right edge and the field's: with the formation ending at
    // 400 and the field at 1100, x lies from 400 to 1100, at any height of the field.
    const float left = Party().GetFormation().FormationBounds().Right();
    // The fraction is cut off, so 9.8 means 9 sparks. It counts only where the data fixes no
    // number.
    const auto random = static_cast<std::int32_t>(engine::Utils::RandomFloatInRange(5, 10));
    // The full number is set before the first spark is fired, and the loop counts a copy, so a
    // spark that lands early can't bring it to 0 while others are still to come.
    flyingSparks = std::max(0, SafeRead::Count(data, "fixed_spark_count"_sym, random));
    for (std::int32_t i = flyingSparks; i > 0; --i)
        ProjectileManager::Instance().FireProjectile(Party(), "pd_generic_projectile"_sym, goal, layer,
            *New<Target>(engine::Utils::RandomInRect({left, field.y, field.Right() - left, field.height})),
            {.Details = data["projectile_details"_sym],
                .OnComplete = Bind(this, [this](Target* at) { SparkLands(at->Position()); })});
    Strike();
    // Without sparks no landing will end the ball, so it ends here.
    if (flyingSparks == 0)
        End();
}

void OphriFireball::SparkLands(Vector2 at)
{
    // A spark that lands after the ball has ended neither strikes nor counts.
    if (!Running())
        return;
    Party().GameScreen().ShakeScreen(10, 0.1f);
    if (IsDrawn()) {
        Drawable& layer = Party().GameScreen().CharacterLayer();
        PlayOneTimeClip(smokeGraphic, at, layer, {.Scale = 1.25f, .Mirrored = LooksPart() < 0.5f});
        PlayOneTimeClip(splashGraphic, at, layer, {.Mirrored = LooksPart() < 0.5f});
    }
    // Strikes before counting down, since the last spark ends the object and Strike passes over
    // everyone once it no longer runs.
    Strike();
    if (--flyingSparks == 0)
        End();
}

void OphriFireball::Strike()
{
    // The source is reset and asked afresh for each strike, so newcomers are found, and the set
    // holds back those already hit: if the burst hit A, a spark that finds A and B damages only B.
    // Running is tested before the set is touched, so nobody is marked as struck without being
    // damaged.
    MonsterTargetSource& source = *Attack().TargetSource();
    source.Reset();
    for (const Ref<TargetInfo>& one : source.GetNewTargets())
        if (Monster* const monster = one->Target ? one->Target->GetMonster() : nullptr;
            monster && Running() && struck.Add(monster))
            Attack().DamageMonsterTarget(one, damage, hits.Count(Attack(), *one->Target));
}

void OphriFireball::Ended()
{
    for (const Ref<ParticleSystem>& trail : trails)
        trail->Deactivate();
    // Gives back the wait that Throw took, without which the animation's run would not complete.
    done();
}

}
