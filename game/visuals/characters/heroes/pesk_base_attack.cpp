/*
 * Runs an attack in two parts: a dash to a random target with a stab, then a dash home and a beam
 * at the monster with the least health. Start, GoToMonster, Return and Cast follow one another
 * through callbacks, while frame events call Hit and Shoot in the middle of the two attack
 * sequences. Both parts share the member target, which Cast replaces. The waiter counts the figure
 * and the beam, and calls Complete when both are done.
 */
#include "game/visuals/characters/heroes/pesk_base_attack.h"

#include "base/number.h"
#include "engine/core/util/utils_random.h"
#include "engine/foundation/safe_read.h"
#include "game/app/game_settings.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/area.h"
#include "game/battle/heroes/damage_result.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/heroes/hero_attack_instance.h"
#include "game/battle/heroes/monster_target.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/battle/ostvars_game_screen.h"
#include "game/defs/heroes/attack_animation_info.h"
#include "game/defs/heroes/attack_def.h"
#include "game/effects/heroes/pesk/pesk_selvhara_handler.h"
#include "game/visuals/characters/attack_run.h"
#include "game/visuals/characters/formation_character.h"
#include "game/visuals/effects/particle_system.h"
#include "game/visuals/projectiles/lines/beam_spline_lines.h"

namespace game
{

namespace
{

// In seconds. GoToMonster uses dashTime twice: for the jump itself and to foresee how far the
// monster walks meanwhile.
constexpr float dashTime = 0.15f, beamTime = 0.45f;

}

FormationCharacterAnimationPeskBaseAttack::FormationCharacterAnimationPeskBaseAttack(FormationCharacter& character)
    : FormationCharacterAnimationAttack(character),
      running(engine::CountWaiterMode::WaitForGo)
{
}

const Json& FormationCharacterAnimationPeskBaseAttack::Data() const
{
    // Needs attackDef and its animation info to be set.
    return attackDef->AnimationInfo()->AllData;
}

void FormationCharacterAnimationPeskBaseAttack::Start(const AttackRun& run)
{
    FormationCharacterAnimationAttack::Start(run);
    // No chosen entry, or one without a monster, leaves target null. The attack still runs: he
    // dashes to his own place, the stab hits nothing, and Cast looks for a target of its own.
    const Ref<TargetInfo> chosen = engine::Utils::GetRandomElement(targets);
    target = chosen && chosen->Target ? chosen->Target->GetMonster() : nullptr;
    running.Init(Bind(this, [this] { Complete(); }));
    // The figure's count, held until Cast finds no monster or its sequence ends. It is taken
    // before Go, so that the waiter is not empty when it is let go.
    running.Wait();
    // Events left from an earlier attack would otherwise fire in these sequences too.
    Graphic().ClearFrameEvents();
    Graphic().SetFrameEvent(SafeRead::Int(Data(), "seq_meleestab"_sym, 3),
        SafeRead::Int(Data(), "dmg_frame_meleestab"_sym, 17), WhileRunning([this] { Hit("melee"_sym); }));
    Graphic().SetFrameEvent(SafeRead::Int(Data(), "seq_knockback"_sym, 4),
        SafeRead::Int(Data(), "dmg_frame_knockback"_sym, 19), WhileRunning([this] { Shoot(); }));
    GoToMonster();
    running.Go();
}

void FormationCharacterAnimationPeskBaseAttack::Dash(Vector2 to, Callback<void()> then)
{
    // The charge sequence has to go round until the jump arrives: the arrival, not the end of the
    // sequence, calls the next step.
    Graphic().SetStopAtEnd(false);
    Graphic().SetSequence(SafeRead::Int(Data(), "seq_chargeloop"_sym, 6));
    Graphic().gotoAndPlay(0);
    AddDustPuff(to.x < character->X());
    JumpTo(to, 0, 0,
        {.ShowBlur = true, .OnArrived = std::move(then), .ShowDust = false, .Seconds = dashTime, .PlaySound = false});
}

void FormationCharacterAnimationPeskBaseAttack::GoToMonster()
{
    Vector2 to = character->DefaultPosition;
    // The lead is taken off x: a monster with speed 100 is met 0.15 * 100 = 15 units to the left
    // of where it stands now.
    if (target) // where it will be
        to = target->Position() + SafeRead::Vector2(Data(), "target_offset"_sym)
            - Vector2{dashTime * target->GetCurrentSpeed(), 0};
    Dash(to, WhileRunning([this] {
        PlayWithManagedCallback(
            Graphic(), SafeRead::Int(Data(), "seq_meleestab"_sym, 3), WhileRunning([this] { Return(); }));
    }));
}

void FormationCharacterAnimationPeskBaseAttack::Return()
{
    // Mirrors him while he runs back to the left. If he is at home already, or left of it, he
    // keeps his direction. Cast sets the scale back to 1.
    character->SetBaseScale(character->X() > character->DefaultPosition.x ? -1.f : 1.f, {});
    Dash(character->DefaultPosition, WhileRunning([this] { Cast(); }));
}

void FormationCharacterAnimationPeskBaseAttack::Cast()
{
    // Sets no limit on where the monster stands. It has to be lowest(), since min() of a float is
    // the smallest positive number.
    constexpr float anywhere = std::numeric_limits<float>::lowest();
    const MonsterList weakest = character->GetArea()->GetMonstersForTarget(
        AttackTarget::LEAST_HEALTH, MonsterDamageCategory::DPS, anywhere, 1);
    character->SetBaseScale(1, {});
    // With nothing to shoot at, the figure's count must still be given back, or the attack would
    // not complete.
    if (weakest.empty())
        return running.WaitDone();
    // From here on Shoot and Hit work on this monster instead of the stabbed one.
    target = weakest.front();
    PlayWithManagedCallback(
        Graphic(), SafeRead::Int(Data(), "seq_knockback"_sym, 4), WhileRunning([this] { running.WaitDone(); }));
}

// --- The beam

void FormationCharacterAnimationPeskBaseAttack::Shoot()
{
    constexpr float frames = 30; // a second
    // The monster may be gone by the shoot frame. Leaving before Wait keeps the counts even, and
    // the attack then ends with the figure alone.
    if (!target)
        return;
    if (!character->GameController().GameInstance().IsHeadless())
        ShowBeam(character->Position() + SafeRead::Vector2(Data(), "eb_shoot_offset"_sym, {85, -75}),
            target->Position() + SafeRead::Vector2(Data(), "eb_impact_offset"_sym, {0, -50}));
    // The beam's count, given back by beamEnd. The figure still holds its own here, so the attack
    // lasts until the later of the two.
    running.Wait();
    // Frame 7 gives 7 / 30 = 0.23 seconds. From frame 14 on (0.47) the hit would come after the
    // beam's end at 0.45, so it is limited to that below.
    const float hit = static_cast<float>(SafeRead::Int(Data(), "eb_dmg_frame"_sym, 7)) / frames;
    beamHit.Start(std::min(hit, beamTime), Bind(this, [this] { Hit("eb"_sym); }));
    beamEnd.Start(beamTime, Bind(this, [this] {
        HideBeam();
        running.WaitDone();
    }));
}

void FormationCharacterAnimationPeskBaseAttack::ShowBeam(Vector2 from, Vector2 to)
{
    OstvarsGameController& party = character->GameController();
    engine::Drawable& layer = party.GameScreen().CharacterLayer();
    const Vector2 way = to - from;
    // In degrees, with y turned round: a way of (300, -100) gives atan(100 / 300), about 18. The
    // result stays between -90 and 90, so a beam to the left gets the angle of the same line drawn
    // to the right. A vertical way would divide by zero and gets 0.
    const float rotation = way.x != 0 ? std::atan(-way.y / way.x) * 180 / std::numbers::pi_v<float> : 0;
    beam = New<BeamLine>(std::vector{13484, 13485, 13486});
    beam->SetPosition(from);
    beam->SetZ(character->Z() - 0.15f);
    beam->SetLine(way);
    layer.addChild(beam);
    beamFade.Init(Bind<&FormationCharacterAnimationPeskBaseAttack::FadeBeam>(this), engine::SimpleTween::CircEaseOut, 0,
        1, beamTime);

    impact = New<engine::Drawable>(21698);
    impact->SetMouseEnabled(false);
    impact->SetPosition(to);
    impact->SetZ(target->Y() + 1);
    impact->SetRotation(rotation);
    impact->gotoAndPlay(0);
    layer.addChild(impact);

    const auto poison = New<ParticleSystem>();
    poison->SetParticleGraphics(std::vector<std::string>{
        "Effect_PoisonBreath_Particle2", "Effect_PoisonBreath_Particle3", "Effect_PoisonBreath_Particle4"});
    poison->InitialVelocity = {};
    poison->VelocityJitter = {50, 50};
    poison->VelocityDamp = -0.05f;
    poison->InitialRotation = rotation;
    poison->RotationJitter = 360;
    poison->SetTimeToLive(0.75f);
    poison->TintLerp.Add({0, 0, 0, 1}, 0);
    poison->ScaleLerp.Add({0, 0}, 0);
    poison->ScaleLerp.Add({0.5f, 0.5f}, 0.1f);
    poison->ScaleLerp.Add({0, 0}, 1);
    poison->AlphaLerp.Add(1, 0);
    poison->AlphaLerp.Add(0, 1);
    poison->SpawnShape = ParticleSystem::GetLineSpawnShape(from, to, 5);
    poison->ParticleLayer().SetZ(character->Z() - 0.25f);
    layer.addChild(poison);
    layer.addChild(&poison->ParticleLayer());
    // At 100 percent there is one particle for every two units of the beam. A beam of 600 units at
    // 50 percent gets 600 / 2 * 0.5 = 150.
    const float share = static_cast<float>(GameSettings::Instance().PercentOfParticlesSpawned) / 100;
    poison->BurstEmit(&party.GameInstance(), base::ToInt32(base::RoundEven(way.Length() / 2 * share)));
}

void FormationCharacterAnimationPeskBaseAttack::FadeBeam(float part)
{
    // Fully visible for the first two thirds, then fading: a part of 5/6 gives 3 - 2.5 = 0.5, and
    // 1 gives 0.
    beam->SetAlpha(std::clamp(3 - 3 * part, 0.f, 1.f));
    beam->SetFrameByPercentOfSequence(part);
}

void FormationCharacterAnimationPeskBaseAttack::HideBeam()
{
    // Nothing is shown in headless parties, before the shot, or when beamEnd has already hidden
    // the beam and Deactivate calls again.
    if (!beam)
        return;
    beamFade.Stop();
    beam->Clear();
    std::exchange(beam, nullptr)->RemoveFromParent();
    std::exchange(impact, nullptr)->RemoveFromParent();
}

// --- The hits

void FormationCharacterAnimationPeskBaseAttack::Hit(Symbol sound)
{
    if (!attackInstance || !target || !target->IsAlive())
        return;
    target->FlashMonster();
    PlaySound(SafeRead::Int(Data()["attack_sounds"_sym], sound));
    if (sound == "eb"_sym)
        target->PushBack(static_cast<float>(SafeRead::Int(Data(), "pushback_amount"_sym, 50)), true, {}, "hit"_sym);
    // The weakest monster need not be among the attack's targets, so it gets a TargetInfo of its
    // own.
    DealDamage(*New<TargetInfo>(&target->TargetReference()));
    // The damage can cost the monster its life or end the attack, so both are looked at again
    // before the bonus.
    if (!attackInstance || !target || !PeskSelvharaHandler::IsSelvharaActive(attackInstance->GetHero()))
        return;
    // The party's ultimate damage per second times a number of seconds: 2000 with 1.5 seconds adds
    // 3000.
    const Quad bonus = character->GameController().ActiveCampaign().UltimateDamageDPS()
        * SafeRead::Float(Data(), "seconds_worth_of_bud"_sym, 1);
    target->DamageMonster(bonus, MonsterDamageCategory::Other, nullptr, {.PopDamage = true, .IgnoreDebuffs = true});
}

void FormationCharacterAnimationPeskBaseAttack::Deactivate(bool finished)
{
    // Comes first, so that nothing stopped below can still lead to Complete.
    running.Clear();
    // The two timers are bound without WhileRunning, so they must be stopped by hand, or the beam
    // could still hit after the attack.
    beamHit.Stop();
    beamEnd.Stop();
    HideBeam();
    Graphic().ClearFrameEvents();
    EndBlur();
    ReturnToNormalGraphicState();
    FormationCharacterAnimationAttack::Deactivate(finished);
}

}
