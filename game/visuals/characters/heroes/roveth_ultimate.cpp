#include "game/visuals/characters/heroes/roveth_ultimate.h"

#include "engine/display/drawable_animator.h"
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

namespace game
{

namespace
{

constexpr float ground = 570, above = -50; // y of the foot
constexpr float fallTime = 0.3f, bounceTime = 0.6f, fadeTime = 1;

}

void FormationCharacterAnimationRovethUltimate::Start(const AttackRun& run)
{
    using A = FormationCharacterAnimationRovethUltimate;
    FormationCharacterAnimationAttack::Start(run);
    PlayWithManagedCallback(Graphic(), sequencesDef->Ultimate(), WhileRunning([this] { Idle(); }));
    StartTimer(1.7f, Bind<&A::Drop>(this));
}

void FormationCharacterAnimationRovethUltimate::Drop()
{
    if (!character->GameController().GameInstance().IsHeadless())
        ShowFoot();
    StartTimer(fallTime, Bind<&FormationCharacterAnimationRovethUltimate::Stomp>(this));
}

void FormationCharacterAnimationRovethUltimate::Stomp()
{
    using A = FormationCharacterAnimationRovethUltimate;
    ShakeScreen(25, 0.5f);
    if (foot)
        ShowDust(foot->GetDrawable().Position());
    StartTimer(0.1f, Bind<&A::Strike>(this));
    StartTimer(bounceTime, Bind<&A::Rest>(this));
}

void FormationCharacterAnimationRovethUltimate::Strike()
{
    if (!attackInstance || !targetSource)
        return;
    targetSource->UpdateTargetList();
    targets.assign(targetSource->Targets().begin(), targetSource->Targets().end());
    DoDamage(targets);
    for (const Ref<TargetInfo>& struck : TargetList(targets))
        if (attackInstance) // what a hit brings about may end the attack
            DealDamage(*struck);
}

void FormationCharacterAnimationRovethUltimate::Rest()
{
    ShakeScreen(25, 0.5f);
    StartTimer(1.6f, Bind(this, [this] { Complete(); }));
}

void FormationCharacterAnimationRovethUltimate::Deactivate(bool finished)
{
    if (const Ref<engine::DrawableAnimator> shown = std::exchange(foot, nullptr)) {
        shown->ForceFinish();
        shown->ForceRemoveFromParent();
    }
    if (const Ref<ParticleSystem> settling = std::exchange(dust, nullptr))
        settling->Deactivate();
    FormationCharacterAnimationAttack::Deactivate(finished);
}

// --- Appearance

void FormationCharacterAnimationRovethUltimate::ShowFoot()
{
    constexpr float turn = 2 * std::numbers::pi_v<float>;
    const OstvarsGameController& party = character->GameController();
    const float x
        = (party.GetFormation().FormationBounds().Right() + static_cast<float>(party.PlayAreaRect().PlayAreaRight()))
        / 2;
    const auto stone = New<engine::Drawable>("Effect_RovethStoneFoot");
    foot = New<engine::DrawableAnimator>();
    foot->GetDrawable().addChild(stone);
    foot->AppendActionSetPosition({x, above});
    foot->AppendActionSetZ(ground);
    foot->AppendActionSetParent(&party.GameScreen().CharacterLayer());
    foot->AppendActionTween(
        Bind(foot, [](engine::Drawable& node, float t) { node.SetY(std::lerp(above, ground, t)); }), fallTime);
    foot->AppendActionTween(Bind(foot,
                                [stone](engine::Drawable& node, float t) {
                                    node.SetY(ground - 40 * std::sin(turn / 2 * t));
                                    stone->SetXYUnrounded(
                                        (5 * t + 2) * std::sin(14 * turn * t), 5 * t * t * std::sin(11 * turn * t));
                                }),
        bounceTime);
    foot->AppendActionTween(Bind(this,
                                [this](engine::Drawable& node, float t) {
                                    const float left = 1 - t * t;
                                    node.SetAlpha(left);
                                    if (dust)
                                        dust->SpawnRate = 40 * left;
                                }),
        fadeTime);
    const auto runs = Bind<&OstvarsGameController::ShouldGameTimersRun>(&party);
    foot->StartAnimation(runs, runs);
}

void FormationCharacterAnimationRovethUltimate::ShowDust(Vector2 place)
{
    const OstvarsGameController& party = character->GameController();
    const auto begin = [&](std::string_view graphic, float radius, float height) {
        const auto particles = New<ParticleSystem>();
        particles->SetParticleGraphic(graphic);
        particles->SpawnShape = ParticleSystem::GetRadiusSpawnShape(radius, 1, height);
        particles->SortDepth = ground + 1;
        particles->SetPosition(place);
        party.GameScreen().CharacterLayer().addChild(particles);
        party.GameScreen().CharacterLayer().addChild(&particles->ParticleLayer());
        return particles;
    };
    dust = begin("circle_16", 600, 0.4f);
    dust->SpawnRate = 350;
    dust->InitialVelocity = {0, -20};
    dust->VelocityJitter = {0, 5};
    dust->SetTimeToLive(1.3f);
    dust->ScaleLerp.Add({2, 2}, 0);
    dust->ScaleLerp.Add({5, 5}, 1);
    dust->AlphaLerp.Add(0, 0);
    dust->AlphaLerp.Add(0.4f, 0.4f);
    dust->AlphaLerp.Add(0, 1);
    dust->Activate(&party.GameInstance());

    const Ref<ParticleSystem> rocks = begin("Projectile_Rock", 400, 0.6f);
    rocks->SpawnRate = 10;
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
