/*
 * Plays the ultimate's clip, fires the immunity event and sends out a growing wave that strikes
 * and pushes back monsters. A counter joins the two parts: the figure takes one wait in Start,
 * SendWave takes another for the wave, and the run completes when both are given back. The wave
 * then keeps its own time in Update, which draws it if it has nodes, strikes within the grown
 * radius while the ring spreads, and ends after two seconds. The strikes don't depend on the
 * nodes, so they also come when nothing is drawn.
 */
#include "game/visuals/characters/heroes/velthorna_ultimate.h"

#include "engine/core/simple_tween.h"
#include "engine/core/util/looks_random.h"
#include "engine/foundation/safe_read.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/area.h"
#include "game/battle/heroes/hero_attack_instance.h"
#include "game/battle/heroes/monster_target.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/battle/ostvars_game_screen.h"
#include "game/defs/heroes/animation_sequences_def.h"
#include "game/defs/heroes/attack_animation_info.h"
#include "game/defs/heroes/attack_def.h"
#include "game/visuals/characters/attack_run.h"
#include "game/visuals/characters/drawable_circle.h"
#include "game/visuals/characters/formation_character.h"
#include "game/visuals/effects/particle_system.h"

namespace game
{

FormationCharacterAnimationVelthornaUltimate::FormationCharacterAnimationVelthornaUltimate(
    FormationCharacter& character)
    : FormationCharacterAnimationAttack(character),
      running(engine::CountWaiterMode::WaitForGo)
{
}

void FormationCharacterAnimationVelthornaUltimate::Start(const AttackRun& run)
{
    constexpr std::int32_t waveFrame = 23;
    FormationCharacterAnimationAttack::Start(run);
    // The counter is set up before the clip starts and Go comes last, so a callback that comes
    // early finds it ready.
    running.Init(WhileRunning([this] { Complete(); }));
    running.Wait();
    Graphic().ClearFrameEvents();
    Graphic().SetFrameEvent(sequencesDef->Ultimate(), waveFrame, WhileRunning([this] { SendWave(); }));
    PlayWithManagedCallback(Graphic(), sequencesDef->Ultimate(), Bind(this, [this](bool) {
        ReturnToNormalGraphicState();
        running.WaitDone();
    }));
    running.Go();
}

void FormationCharacterAnimationVelthornaUltimate::SendWave()
{
    // If the attack is gone by this frame, no second wait is taken and the run completes with the
    // clip alone.
    if (!attackInstance)
        return;
    character->GameController().ActiveCampaign().EventDispatcher().FireVelthornaUltImmunity();
    running.Wait();
    const auto sent = New<VelthornaWave>(
        *attackInstance, character->Position() + Vector2{90, -230}, dmg, WhileRunning([this] { running.WaitDone(); }));
    sent->Begin(0);
    wave = sent;
}

void FormationCharacterAnimationVelthornaUltimate::Deactivate(bool finished)
{
    // Cleared first: the end of the wave reports back to this counter, and a run that is already
    // stopping must not complete through it.
    running.Clear();
    if (wave)
        wave->End();
    Graphic().ClearFrameEvents();
    ReturnToNormalGraphicState();
    FormationCharacterAnimationAttack::Deactivate(finished);
}

// --- The wave

namespace
{

constexpr float ringTime = 0.5f, pulseTime = 1, bubbleTime = 2; // seconds
constexpr float reach = 2000;

}

VelthornaWave::VelthornaWave(HeroAttackInstance& attack, Vector2 origin, Quad damage, Callback<void()> ended)
    : Aftermath(attack),
      origin(origin),
      damage(damage),
      ended(std::move(ended))
{
    if (IsDrawn())
        MakeNodes();
}

void VelthornaWave::Update(float elapsed)
{
    // Read before the time is added, so that the update which crosses ringTime still strikes at
    // full reach. From 0.48 with 0.05 elapsed, passed becomes 0.53 and the radius 2000; a test
    // made afterwards would miss the monsters beyond 1920.
    const bool spreads = passed < ringTime;
    passed += elapsed;
    if (ring)
        Draw();
    if (spreads)
        StrikeWithin(reach * std::min(1.f, passed / ringTime));
    if (passed >= bubbleTime)
        End();
}

void VelthornaWave::StrikeWithin(float radius)
{
    const float push = SafeRead::Float(Attack().GetAttackDef()->AnimationInfo()->AllData, "push_back_amount"_sym, 100);
    for (Monster* const monster : Party().GetArea().GetActiveMonstersInArea(origin, radius, {1, 1})) {
        const Ref<MonsterTarget> target = &monster->TargetReference();
        // A strike can end the wave in the middle of the loop, so this is asked again for each
        // monster. Add fails for a target that is already in the set, which keeps the next, larger
        // circle from striking it again.
        if (!Running() || !reached.Add(target))
            continue;
        hits.Strike(Attack(), *target, damage);
        if (target->IsAlive())
            monster->PushBack(push, true);
    }
}

void VelthornaWave::Ended()
{
    if (sparks)
        sparks->Deactivate();
    ended();
}

// --- Appearance

void VelthornaWave::MakeNodes()
{
    constexpr std::int32_t texture = 35;
    engine::Drawable& layer = Party().GameScreen().CharacterLayer();
    const auto add = [&]<class T>(Ref<T> node) {
        node->SetMouseEnabled(false);
        node->SetPosition(origin);
        Show(*node, layer);
        return node;
    };
    const auto addCircle = [&](float rotation) {
        const Ref<DrawableCircle> circle = add(New<DrawableCircle>(texture));
        circle->TextureBaker().gotoAndStop(0);
        circle->TextureBaker().SetRotation(rotation);
        circle->SetTint({0.1f, 0.1f, 0.1f, 1});
        return circle;
    };
    ring = addCircle(-90);
    ring->SetZ(origin.y);
    shine = New<engine::Drawable>(21570);
    shine->SetRotation(360 * engine::LooksPart());
    ring->addChild(shine);
    pulse = addCircle(90);
    bubble = add(New<engine::Drawable>("Shop2BubbleBack"));
    bubble->SetTint(Color::Black);

    sparks = New<ParticleSystem>();
    sparks->RemoveDrawablesWhenDone = false;
    sparks->TintLerp.Add({1, 0.9777778f, 0.57254905f, 1}, 0);
    sparks->TintLerp.Add(Color::Black, 1);
    sparks->ScaleLerp.Add({0, 0}, 0);
    sparks->ScaleLerp.Add({1, 1}, 0.25f);
    sparks->ScaleLerp.Add({0, 0}, 1);
    sparks->AlphaLerp.Add(0.75f, 0);
    sparks->AlphaLerp.Add(0, 1);
    pulse->addChild(sparks);
    // The particles' layer hangs beside the pulse and not under it, so the pulse's scale and
    // fading leave it alone.
    Show(sparks->ParticleLayer(), layer);
    sparks->Activate(&Party().GameInstance());
    // Gives the nodes their look for time zero, before the first update.
    Draw();
}

void VelthornaWave::Draw()
{
    const auto part = [this](float seconds) { return std::min(1.f, passed / seconds); };
    const auto slowing = [&](float seconds) { return engine::SimpleTween::CircEaseOut(part(seconds), 0, 1, 1); };
    if (const float t = part(ringTime); t < 1) {
        const float radius = reach * t;
        // The last argument stays 0 until the radius passes 500: at t = 0.2 the two are 400 and 0,
        // at t = 0.5 they are 1000 and 500.
        ring->SetCircle(32, radius, std::max(0.f, radius - 500));
        ring->SetAlpha(std::min(1.f, 5 * t));
        shine->SetScale(15.625f * t);
        Party().GameScreen().ShakeScreen(5, 0.1f);
    } else {
        ring->SetVisible(false);
    }

    const float t = slowing(pulseTime), fading = 1 - t, radius = 100 * t;
    // Radius and scale both grow with t, so the size on screen grows with its square: at t = 0.5,
    // 50 times 2.5 gives 125, a quarter of the final 500.
    pulse->SetCircle(8, radius, std::sqrt(radius));
    pulse->SetAlpha(fading);
    pulse->SetScale(5 * t);
    sparks->SpawnShape = ParticleSystem::GetRadiusSpawnShape(radius);
    sparks->VelocityJitter = Vector2{500, 500} * fading;
    // This reaches 0 after pulseTime, so the last second spawns no sparks while the bubble still
    // grows.
    sparks->SpawnRate = 150 * fading;

    bubble->SetScale(3 * slowing(bubbleTime));
    bubble->SetAlpha(1 - slowing(bubbleTime));
}

}
