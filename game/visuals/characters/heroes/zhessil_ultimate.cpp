/*
 * Plays one animation in three pieces around a leap: up to the take-off, through the air, where
 * JumpUpdate picks the frame from the progress of the jump, and from the landing on. Shortly after
 * the landing a frame event calls Strike, which hurts and stuns the monsters around the middle of
 * the field. Then the figure dashes home. The waiter holds a share for the figure and one for the
 * shockwave, and the attack completes when both are given back. Trail, light and shockwave are
 * mere looks, left out in headless parties, and Deactivate removes what an interruption leaves of
 * them.
 */
#include "game/visuals/characters/heroes/zhessil_ultimate.h"

#include "engine/core/util/looks_random.h"
#include "engine/display/drawable_animator.h"
#include "engine/foundation/safe_read.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/area.h"
#include "game/battle/formation/formation.h"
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
#include "game/user/account/user_options.h"
#include "game/visuals/characters/attack_run.h"
#include "game/visuals/characters/formation_character.h"
#include "game/visuals/effects/lightning_effect.h"
#include "game/visuals/effects/particle_system.h"
#include "game/visuals/effects/shockwave.h"

#include <numbers>

namespace game
{

using engine::LooksPart;
using engine::SimpleTween;

namespace
{

// Frames of the same sequence, in rising order. The strike must not come before the landing frame,
// because the frames of the flight are set one by one and the rest is played from landFrame on.
constexpr std::int32_t leapFrame = 14, landFrame = 33, strikeFrame = 35;
constexpr float leapTime = 0.5f, dashTime = 0.1f, waveTime = 1; // seconds
// A quarter circle in radians. Over it the sine rises from 0 to 1 and the cosine falls from 1 to
// 0, which shapes the fades below.
constexpr float quarter = std::numbers::pi_v<float> / 2;

}

FormationCharacterAnimationZhessilUltimate::FormationCharacterAnimationZhessilUltimate(FormationCharacter& character)
    : FormationCharacterAnimationAttack(character),
      running(engine::CountWaiterMode::WaitForGo)
{
}

void FormationCharacterAnimationZhessilUltimate::Start(const AttackRun& run)
{
    FormationCharacterAnimationAttack::Start(run);
    const OstvarsGameController& party = character->GameController();
    const Rect field = party.PlayAreaRect().PlayArea();
    // Halfway between the formation's left edge and the field's right one: with 100 and 1300 it is
    // 700.
    middle = {(party.GetFormation().FormationBounds().x + field.Right()) / 2, field.Center().y};
    running.Init(WhileRunning([this] { Complete(); }));
    // The figure's share, given back when it has arrived home.
    running.Wait();
    if (!party.GameInstance().IsHeadless())
        ShowTrail();
    AddDustPuff(false);
    Graphic().ClearFrameEvents();
    Graphic().SetFrameEvent(sequencesDef->Ultimate(), strikeFrame, WhileRunning([this] { Strike(); }));
    // Stops at the take-off frame, well before the strike's frame, so the event waits for the
    // piece that Land plays.
    PlayWithManagedCallback(Graphic(), sequencesDef->Ultimate(), Bind(this, [this](bool) { Leap(); }),
        engine::Drawable::PlayMode::Forwards, 0, leapFrame);
    running.Go();
}

void FormationCharacterAnimationZhessilUltimate::Leap()
{
    const Vector2 to = middle + SafeRead::Vector2(attackDef->AnimationInfo()->AllData, "melee_leap_offset"_sym);
    // Tells JumpUpdate that this is the leap; the dash home passes through there too and must not
    // touch frames or trail.
    leaps = true;
    // The height grows with the way: 600 across gives 90 up.
    JumpTo(to, 0, 0.15f * (to - character->Position()).Length(),
        {.OnArrived = WhileRunning([this] { Land(); }), .ShowDust = false, .Seconds = leapTime, .PlaySound = false});
}

void FormationCharacterAnimationZhessilUltimate::JumpUpdate(Vector2 start, Vector2 end, float height, float percent)
{
    // Read before the base class moves the figure, since the difference gives the direction of
    // flight.
    const Vector2 before = character->Position();
    FormationCharacterAnimationAttack::JumpUpdate(start, end, height, percent);
    if (!leaps)
        return;
    // At 0.4 of the way this is 14 + 0.4 * 19 = 21.6, so frame 22.
    Graphic().gotoAndStop(static_cast<std::int32_t>(std::nearbyint(std::lerp(leapFrame, landFrame, percent))));
    if (!trail)
        return;
    const Vector2 way = character->Position() - before;
    // Grows quickly at first: a third of the way gives 0.5, thus a spawn rate of 50.
    const float strength = std::sin(quarter * percent);
    trail->SpawnRate = 100 * strength;
    trail->SetPosition(character->Position() - Vector2{0, 50});
    // The y is negated because it grows downwards on the screen, and 90 / quarter turns radians
    // into degrees. A move straight up gives 90.
    trail->InitialRotation = std::atan2(-way.y, way.x) * 90 / quarter;
    Flicker(strength);
}

void FormationCharacterAnimationZhessilUltimate::Land()
{
    leaps = false;
    AddDustPuff(false);
    ShakeScreen(10, 0.25f);
    // Deactivated, not removed, so that the last particles can fade; OnFinished then takes the
    // nodes away.
    if (trail)
        trail->Deactivate();
    PlayWithManagedCallback(Graphic(), sequencesDef->Ultimate(), Bind(this, [this](bool) { GoHome(); }),
        engine::Drawable::PlayMode::Forwards, landFrame);
}

void FormationCharacterAnimationZhessilUltimate::Strike()
{
    if (!attackInstance)
        return;
    const Json& data = attackDef->AnimationInfo()->AllData;
    PlaySound(57);
    if (!character->GameController().GameInstance().IsHeadless())
        ShowShockwave();
    // The shockwave's share, given back by the timer. It is taken in headless parties too, so the
    // attack lasts equally long there.
    running.Wait();
    StartTimer(waveTime, Bind<&engine::CountWaiter::WaitDone>(&running));
    // Measured from the middle itself, not from the figure, which stands off it by the leap
    // offset.
    for (Monster* const monster :
        character->GetArea()->GetActiveMonstersInArea(middle, SafeRead::Float(data, "melee_aoe_radius"_sym), {1, 1})) {
        // Checked anew for each monster, as an earlier hit may have ended the attack or killed
        // others in the list.
        if (!attackInstance || !monster->IsAlive())
            continue;
        const DamageResult result
            = attackInstance->DamageMonsterTarget(&monster->TargetReference(), dmg, 1, {.Hit = HitType::AOE});
        // The hit just dealt can end the attack, whose source the stun needs.
        if (!result.Killed && attackInstance)
            monster->Stun(SafeRead::Float(data, "stun_duration"_sym), SafeRead::NullableInt(data, "stun_graphic"_sym),
                true, attackInstance->Source(), true);
    }
}

void FormationCharacterAnimationZhessilUltimate::GoHome()
{
    JumpTo(character->DefaultPosition, 0, 0,
        {.ShowBlur = true,
            .OnArrived = WhileRunning([this] {
                EndBlur();
                ReturnToNormalGraphicState();
                // Last, because it may complete the attack at once if the shockwave is already
                // over.
                running.WaitDone();
            }),
            .Seconds = dashTime,
            .PlaySound = false});
}

void FormationCharacterAnimationZhessilUltimate::Deactivate(bool finished)
{
    // Emptied first, so that no share still open can complete a run that is ending.
    running.Clear();
    leaps = false;
    flickering.Stop();
    // Each of the three may be missing, depending on options and on how far the attack got. The
    // exchange empties the member before the object is let go.
    if (const Ref<LightningEffect> ended = std::exchange(light, nullptr))
        character->GameController().GameScreen().GameWorldLayer().RemoveLiveEffect(ended);
    if (const Ref<ParticleSystem> ended = std::exchange(trail, nullptr))
        ended->Deactivate();
    if (const Ref<Shockwave> ended = std::exchange(wave, nullptr))
        ended->RemoveFromParent();
    Graphic().ClearFrameEvents();
    EndBlur();
    ReturnToNormalGraphicState();
    FormationCharacterAnimationAttack::Deactivate(finished);
}

// --- Appearance

void FormationCharacterAnimationZhessilUltimate::Flicker(float strength) const
{
    // A new random factor at each call makes the flicker; the light never exceeds 0.05. There is
    // none if flashing effects are switched off.
    if (light)
        light->ApplyPercent = 0.05f * strength * LooksPart();
}

void FormationCharacterAnimationZhessilUltimate::ShowTrail()
{
    if (!UserOptions::Instance().DisableFlashingEffects) {
        light = New<LightningEffect>();
        light->ApplyPercent = 0;
        character->GameController().GameScreen().GameWorldLayer().AddLiveEffect(light);
    }
    trail = New<ParticleSystem>();
    trail->SetParticleGraphics(std::vector<std::string>{"Effect_Zhavarr_BlueHead_LighteningBreath_Segment1",
        "Effect_Zhavarr_BlueHead_LighteningBreath_Segment2", "Effect_Zhavarr_BlueHead_LighteningBreath_Segment3"});
    trail->SpawnShape = ParticleSystem::GetRadiusSpawnShape(50);
    trail->VelocityJitter = {500, 500};
    trail->VelocityDamp = 0.1f;
    trail->SetTimeToLive(0.25f);
    // Nothing appears until JumpUpdate raises the rate.
    trail->SpawnRate = 0;
    // Five keys along the cosine: alpha falls from 0.5 and scale from 2 to 0. At half the age they
    // are about 0.35 and 1.41.
    for (int i = 0; i <= 4; ++i) {
        const float age = static_cast<float>(i) / 4, left = std::cos(age * quarter);
        trail->AlphaLerp.Add(0.5f * left, age);
        trail->ScaleLerp.Add({2 * left, 2 * left}, age);
    }
    // The system and its particle layer are added as two separate nodes, so both have to go.
    trail->OnFinished = Bind(trail, [](ParticleSystem& ended) {
        ended.ParticleLayer().RemoveFromParent();
        ended.RemoveFromParent();
    });
    character->CharacterLayer()->addChild(trail);
    character->CharacterLayer()->addChild(&trail->ParticleLayer());
    trail->Activate(&character->GameController().GameInstance());
}

void FormationCharacterAnimationZhessilUltimate::ShowShockwave()
{
    const Json& data = attackDef->AnimationInfo()->AllData;
    const Vector2 place = character->Position() + SafeRead::Vector2(data, "melee_aoe_offset"_sym);
    wave = New<Shockwave>(
        Shockwave::Look{SafeRead::Float(data, "melee_aoe_radius"_sym), 0.75f, 1, waveTime, SimpleTween::CircEaseOut});
    wave->SetPosition(place);
    wave->SetZ(place.y + 1);
    character->CharacterLayer()->addChild(wave);
    // Shockwave and flicker both follow the game's timers, like the wait in Strike, and so stop
    // with them.
    wave->Spread(Bind<&OstvarsGameController::ShouldGameTimersRun>(&character->GameController()));
    flickering.PlayCondition = Bind<&OstvarsGameController::ShouldGameTimersRun>(&character->GameController());
    // Takes over at the full strength with which the leap ended and fades: 1 at the start, about
    // 0.71 at half the spread, 0 at the end.
    flickering.Init(Bind(this, [this](float spread) { Flicker(std::sin(quarter * (1 + spread))); }),
        SimpleTween::CircEaseOut, 0, 1, waveTime);
    const std::int32_t pieces = engine::LooksRandom().Next(5, 10);
    for (int i = 0; i < pieces; ++i) {
        // No member holds the debris, so Deactivate doesn't remove it.
        const auto debris = New<engine::DrawableAnimator>();
        debris->AppendActionLoadGraphic(19050);
        debris->AppendActionSetScale(0.75f + 1.75f * LooksPart());
        debris->AppendActionSetPosition(place, true);
        debris->AppendActionSetRotation(360 * LooksPart());
        debris->AppendActionSetParent(character->CharacterLayer());
        debris->AppendActionPlayAnimationSeq(0, engine::DrawableAnimator::PlayMode::Once);
        debris->StartAnimation();
    }
}

}
