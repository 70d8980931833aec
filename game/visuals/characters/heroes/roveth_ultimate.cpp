/*
 * Drops a stone foot between the formation and the right end of the play area and damages all
 * targets shortly after it lands. Control runs through a chain of timers and one tween: Start
 * waits, Drop lets the foot fall, Stomp makes it bounce and schedules Strike, Rest fades it and
 * schedules the end. The tween serves fall, bounce and fade in turn, and its finish handler leads
 * from one phase to the next. Headless parties go through the same phases with the foot, stone and
 * dust left null, so the damage doesn't depend on the pictures.
 */
#include "game/visuals/characters/heroes/roveth_ultimate.h"

#include "engine/display/node/drawable.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/formation/formation.h"
#include "game/battle/game_play_area_rect.h"
#include "game/battle/heroes/hero_attack_instance.h"
#include "game/battle/heroes/monster_target_source.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/battle/ostvars_game_screen.h"
#include "game/defs/heroes/animation_sequences_def.h"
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

// The ground value also serves as depth: the foot gets it as its Z and the particles sort at
// ground + 1.
constexpr float ground = 570, above = -50; // y of the foot
// Used for the bounce and for the rocks' activation, so a change here affects both.
constexpr float bounceTime = 0.6f;

}

void FormationCharacterAnimationRovethUltimate::Start(const AttackRun& run)
{
    using A = FormationCharacterAnimationRovethUltimate;
    FormationCharacterAnimationAttack::Start(run);
    // The end of this sequence only makes the figure idle. The attack itself is completed by the
    // timer in Rest.
    PlayWithManagedCallback(Graphic(), sequencesDef->Ultimate(), WhileRunning([this] { Idle(); }));
    StartTimer(1.7f, Bind<&A::Drop>(this));
}

void FormationCharacterAnimationRovethUltimate::Drop()
{
    if (!character->GameController().GameInstance().IsHeadless())
        ShowFoot();
    const auto fall = [this](float y) {
        // The tween has to run without a foot too, because its end is what calls Stomp.
        if (foot)
            foot->SetY(y);
    };
    footTween.Init(Bind(this, fall), SimpleTween::EaseLinear, above, ground, 0.3f);
    footTween.OnFinish = Bind<&FormationCharacterAnimationRovethUltimate::Stomp>(this);
}

void FormationCharacterAnimationRovethUltimate::Stomp()
{
    using A = FormationCharacterAnimationRovethUltimate;
    ShakeScreen(25, 0.5f);
    if (foot)
        ShowDust(foot->Position());
    StartTimer(0.1f, Bind<&A::Strike>(this));
    const auto bounce = [this](float t) {
        constexpr float pi = std::numbers::pi_v<float>;
        if (!foot)
            return;
        // Half a sine wave: y is 570 at t = 0, 530 at t = 0.5 and 570 again at t = 1, so the foot
        // ends on the ground.
        foot->SetY(ground - 40 * std::sin(pi * t));
        // The trembling is added to the bounce, as the stone lies inside the foot. Sideways it
        // grows from 2 to 7, and both sines are back at zero at t = 1, so the stone ends where it
        // began.
        stone->SetXYUnrounded((5 * t + 2) * std::sin(28 * pi * t), 5 * t * t * std::sin(22 * pi * t));
    };
    footTween.Init(Bind(this, bounce), SimpleTween::EaseLinear, 0, 1, bounceTime);
    footTween.OnFinish = Bind<&A::Rest>(this);
}

void FormationCharacterAnimationRovethUltimate::Strike()
{
    if (!attackInstance || !targetSource)
        return;
    // The targets are looked up at the blow, some two seconds after Start, not when the attack
    // begins.
    targetSource->UpdateTargetList();
    targets.assign(targetSource->Targets().begin(), targetSource->Targets().end());
    DoDamage(targets);
    // The loop goes over a copy, so changes to targets during the hits don't disturb it.
    for (const Ref<TargetInfo>& struck : TargetList(targets))
        if (attackInstance) // what a hit brings about may end the attack
            DealDamage(*struck);
}

void FormationCharacterAnimationRovethUltimate::Rest()
{
    ShakeScreen(25, 0.5f);
    // The dust thins out with the foot: 40 particles a second at first, 20 when half is left, none
    // at the end.
    const auto fade = [this](float left) {
        if (foot)
            foot->SetAlpha(left);
        if (dust)
            dust->SpawnRate = 40 * left;
    };
    footTween.Init(Bind(this, fade), SimpleTween::QuadEaseIn, 1, 0, 1);
    // Cleared so that the handler set for the bounce, which is Rest itself, can't follow the fade
    // as well.
    footTween.OnFinish = nullptr;
    // The fade takes 1 second, which leaves 0.6 for dust already in the air.
    StartTimer(1.6f, Bind(this, [this] { Complete(); }));
}

void FormationCharacterAnimationRovethUltimate::Deactivate(bool finished)
{
    // Stopped first, as its handlers would otherwise go on to the next phase after the attack has
    // ended.
    footTween.Stop();
    if (const Ref<Drawable> shown = std::exchange(foot, nullptr))
        shown->RemoveFromParent();
    stone = nullptr;
    if (const Ref<ParticleSystem> settling = std::exchange(dust, nullptr))
        settling->Deactivate();
    FormationCharacterAnimationAttack::Deactivate(finished);
}

// --- Appearance

void FormationCharacterAnimationRovethUltimate::ShowFoot()
{
    const OstvarsGameController& party = character->GameController();
    // Halfway between the two edges: with the formation ending at 400 and the area at 1200 the
    // foot lands at x = 800.
    const float x
        = (party.GetFormation().FormationBounds().Right() + static_cast<float>(party.PlayAreaRect().PlayAreaRight()))
        / 2;
    stone = New<Drawable>("Effect_RovethStoneFoot");
    foot = New<Drawable>();
    foot->SetMouseEnabled(false);
    foot->addChild(stone);
    foot->SetPosition({x, above});
    foot->SetZ(ground);
    party.GameScreen().CharacterLayer().addChild(foot);
}

void FormationCharacterAnimationRovethUltimate::ShowDust(Vector2 place)
{
    const OstvarsGameController& party = character->GameController();
    Drawable& layer = party.GameScreen().CharacterLayer();
    const auto begin = [&](std::string_view graphic, float radius, float height) {
        const auto particles = New<ParticleSystem>();
        particles->SetParticleGraphic(graphic);
        particles->SetParticleLayer(&layer);
        particles->SpawnShape = ParticleSystem::GetRadiusSpawnShape(radius, 1, height);
        particles->SortDepth = ground + 1;
        particles->SetPosition(place);
        layer.addChild(particles);
        return particles;
    };
    dust = begin("circle_16", 600, 0.4f);
    dust->SpawnRate = 350;
    dust->InitialVelocity = {0, -20};
    dust->VelocityJitter = {0, 5};
    dust->SetTimeToLive(1.3f);
    dust->ScaleLerp.Add({2, 2}, 0);
    dust->ScaleLerp.Add({4, 4}, 1.3f);
    dust->AlphaLerp.Add(0, 0);
    dust->AlphaLerp.Add(0.4f, 0.4f);
    dust->AlphaLerp.Add(0, 1);
    dust->Activate(&party.GameInstance());
    // A first cloud at the moment of impact. At 350 a second these 15 would take about 0.04
    // seconds to appear.
    for (int i = 0; i < 15; ++i)
        dust->SpawnNewParticle();

    // No member keeps the rocks, so Deactivate doesn't stop them. They are activated for the time
    // of the bounce only.
    const Ref<ParticleSystem> rocks = begin("Projectile_Rock", 400, 0.6f);
    rocks->SortDepthIncludesYJitter = false;
    rocks->SpawnRate = 10;
    // Upwards, against the acceleration of 200 below: without jitter a rock rises 25 within half a
    // second and then falls.
    rocks->InitialVelocity = {0, -100};
    rocks->VelocityJitter = {20, 40};
    rocks->AccelerationLerp.DefaultValue = {0, 200};
    rocks->ScaleJitter = 0.4f;
    rocks->AlphaLerp.Add(0, 0);
    rocks->AlphaLerp.Add(1, 0.1f);
    rocks->AlphaLerp.Add(1, 0.5f);
    rocks->AlphaLerp.Add(0, 1);
    rocks->Activate(&party.GameInstance(), bounceTime);
}

}
