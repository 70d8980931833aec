/*
 * Leads her through a wind-up tween, a charge across the field that damages as it goes, and a
 * quick return from the other side. Each phase starts the next from its finish callback. Both runs
 * use the same jump code, and the flag charges decides whether a step of it hits monsters and
 * moves the light. The light effect also serves as the sign that the party is drawn: beam, spot
 * and light are made together and removed together, and the code for looks does nothing without
 * it.
 */
#include "game/visuals/characters/heroes/quinnavel_ultimate.h"

#include "engine/core/util/utils_geometry.h"
#include "engine/foundation/safe_read.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/area.h"
#include "game/battle/game_play_area_rect.h"
#include "game/battle/heroes/hero_attack_instance.h"
#include "game/battle/heroes/monster_target.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/battle/ostvars_game_screen.h"
#include "game/defs/heroes/attack_animation_info.h"
#include "game/defs/heroes/attack_def.h"
#include "game/visuals/characters/attack_run.h"
#include "game/visuals/characters/formation_character.h"
#include "game/visuals/effects/lightning_effect.h"
#include "game/visuals/effects/particle_system.h"

#include <numbers>

namespace game
{

namespace
{

// Added outside both edges, so that she is out of the field when she is moved from one side to the
// other.
constexpr float beyond = 100; // the edges of the field
constexpr Vector2 sun = {-300, -1100}; // from her

}

FormationCharacterAnimationQuinnavelUltimate::FormationCharacterAnimationQuinnavelUltimate(
    FormationCharacter& character)
    : FormationCharacterAnimationAttack(character)
{
    windUp.PlayCondition = Bind<&OstvarsGameController::ShouldGameTimersRun>(&character.GameController());
}

void FormationCharacterAnimationQuinnavelUltimate::Start(const AttackRun& run)
{
    constexpr float framerate = 45;
    FormationCharacterAnimationAttack::Start(run);
    charges = false;
    // Cleared only here. Without it, monsters hit in an earlier run would be spared in this one.
    hit.Clear();
    OstvarsGameController& party = character->GameController();
    if (!party.GameInstance().IsHeadless()) {
        sunBeam = New<engine::Drawable>(11867);
        sunSpot = New<engine::Drawable>("Shop2BubbleBack");
        for (const Ref<engine::Drawable>& node : {sunBeam, sunSpot}) {
            node->SetMouseEnabled(false);
            node->SetTint(Color::FromHex(0xFFF0CF));
            party.GameScreen().CharacterLayer().addChild(node);
        }
        sunBeam->SetScale(3);
        // Tilts the beam to match the offset: atan2(-1100, 300) is about -74.7 degrees, plus 90
        // gives 15.3.
        sunBeam->SetRotation(std::atan2(sun.y, -sun.x) * 180 / std::numbers::pi_v<float> + 90);
        sunSpot->SetScaleX(3);
        sunSpot->SetScaleY(2);
        light = New<LightningEffect>();
        party.GameScreen().GameWorldLayer().AddLiveEffect(light);
        // Puts the new nodes in place and makes them invisible until the wind-up brings them up.
        Shine(0);
    }
    const std::int32_t sequence = SafeRead::Int(attackDef->AnimationInfo()->AllData, "seq_chargestart"_sym, 5);
    Graphic().ClearFrameEvents();
    Graphic().SetSequence(sequence);
    // The tween lasts as long as the sequence would at 45 frames per second; 90 frames take 2 s.
    windUp.Init(Bind<&FormationCharacterAnimationQuinnavelUltimate::WindUp>(this), engine::SimpleTween::EaseLinear, 0,
        1, static_cast<float>(Graphic().GetSequenceLength(sequence)) / framerate);
    windUp.OnFinish = WhileRunning([this] { Charge(); });
}

void FormationCharacterAnimationQuinnavelUltimate::WindUp(float part)
{
    // The tween alone picks the frame, and the stop keeps the graphic from running on by itself.
    // Pose and light thus stay in step, also when the play condition holds the tween.
    Graphic().SetFrameByPercentOfSequence(part);
    Graphic().stop();
    Shine(part);
}

void FormationCharacterAnimationQuinnavelUltimate::Charge()
{
    constexpr float speed = 1750;
    character->GameController().ActiveCampaign().EventDispatcher().FireQuinnavelUltPowerup();
    RaiseDust();
    Graphic().SetSequence(SafeRead::Int(attackDef->AnimationInfo()->AllData, "seq_chargeloop"_sym, 6));
    // Set before the jump, so that its very first step already hits.
    charges = true;
    const float end = character->GameController().PlayAreaRect().PlayArea().Right() + beyond;
    JumpTo({end, character->Y()}, speed, 0,
        {.ShowBlur = true, .OnArrived = WhileRunning([this] { ComeBack(); }), .PlaySound = false});
}

void FormationCharacterAnimationQuinnavelUltimate::ComeBack()
{
    // Must be off before the next jump, or the way home from the left edge would strike monsters
    // too.
    charges = false;
    // Later steps no longer touch the light, so it is put out here for good.
    Shine(0);
    character->SetHeroPos({character->GameController().PlayAreaRect().PlayArea().x - beyond, character->Y()}, true);
    // The time is given instead of a speed: she is home after 0.25 s from however far.
    JumpTo(character->DefaultPosition, 0, 0,
        {.OnArrived = WhileRunning([this] { Complete(); }), .ShowDust = false, .Seconds = 0.25f, .PlaySound = false});
}

void FormationCharacterAnimationQuinnavelUltimate::JumpUpdate(Vector2 start, Vector2 end, float height, float percent)
{
    constexpr float stride = 175 * 3, fullUntil = 0.8f; // of the way
    // Taken before the base class moves her. The two positions bound the stretch covered in this
    // step, so a long step, about 58 units at 1750 per second and 30 steps a second, skips nobody.
    const Vector2 before = character->Position();
    FormationCharacterAnimationAttack::JumpUpdate(start, end, height, percent);
    // The length of way for one run of the animation, at 525 units per 30 frames: 20 frames make
    // 350. A graphic without frames gives 0 and keeps its pose.
    const float loop = static_cast<float>(Graphic().TotalFrames()) / 30 * stride;
    if (loop > 0)
        Graphic().SetFrameByPercentOfSequence(
            engine::Utils::LoopSequencePercentByStrideAndDistance(percent, loop, (end - start).Length()));
    Graphic().stop();
    if (!charges)
        return;
    HitAllBetween(before, character->Position());
    // Full for the first 80 percent of the way, then fading: at 0.9 the strength is 0.1 / 0.2 =
    // 0.5, at the end 0.
    Shine(std::clamp((1 - percent) / (1 - fullUntil), 0.f, 1.f));
}

void FormationCharacterAnimationQuinnavelUltimate::HitAllBetween(Vector2 from, Vector2 to)
{
    const Json& data = attackDef->AnimationInfo()->AllData;
    const float reach = SafeRead::Float(data, "damage_radius"_sym, 150);
    // Gathered first and struck afterwards, because stun, push and damage may change the list of
    // active monsters while it is being walked.
    MonsterList reached;
    for (const Ref<Monster>& monster : character->GetArea()->ActiveMonsters())
        if (!hit.Contains(monster.Get()) && monster->AvailableForDamage(MonsterDamageCategory::DPS)
            && engine::Utils::DistanceToLine(from, to, monster->Position(), true) <= reach)
            reached.push_back(monster);
    for (Monster* const monster : reached) {
        // Asked anew for each monster, as the damage to one may end the attack.
        if (!attackInstance)
            return;
        // Each monster is hit once per run, though she stays within reach of it for several steps.
        hit.Add(monster);
        monster->Stun(SafeRead::Float(data, "stun_duration"_sym, 5), SafeRead::NullableInt(data, "stun_graphic"_sym),
            true, nullptr, true);
        monster->PushBack(SafeRead::Float(data, "knockback_amount"_sym, 50), true, {}, "hit"_sym);
        DealDamage(*New<TargetInfo>(&monster->TargetReference()));
    }
}

void FormationCharacterAnimationQuinnavelUltimate::Deactivate(bool finished)
{
    // Comes first, so that a wind-up broken off cannot go on to the charge.
    windUp.Stop();
    charges = false;
    Graphic().ClearFrameEvents();
    // Only the source is shut off here. Dust in the air may settle after the attack, and
    // OnFinished then removes the layer and the system.
    if (const Ref<ParticleSystem> settling = std::exchange(dust, nullptr))
        settling->Deactivate();
    if (light) {
        std::exchange(sunBeam, nullptr)->RemoveFromParent();
        std::exchange(sunSpot, nullptr)->RemoveFromParent();
        character->GameController().GameScreen().GameWorldLayer().RemoveLiveEffect(light);
        light = nullptr;
    }
    EndBlur();
    ReturnToNormalGraphicState();
    FormationCharacterAnimationAttack::Deactivate(finished);
}

// --- Appearance

void FormationCharacterAnimationQuinnavelUltimate::Shine(float strength) const
{
    if (!light)
        return;
    sunBeam->SetPosition(character->Position() + sun);
    sunBeam->SetZ(9999);
    sunBeam->SetAlpha(0.5f * strength);
    sunSpot->SetPosition(character->Position());
    sunSpot->SetZ(-9999);
    sunSpot->SetAlpha(0.75f * strength);
    light->ApplyPercent = 0.05f * strength;
}

void FormationCharacterAnimationQuinnavelUltimate::RaiseDust()
{
    if (!light)
        return;
    dust = New<ParticleSystem>();
    dust->SpawnShape = ParticleSystem::GetRadiusSpawnShape(10);
    dust->SpawnRate = 250;
    dust->SetTimeToLive(0.5f);
    dust->VelocityDamp = 0.01f;
    dust->InitialVelocity = {-150, -50};
    dust->VelocityJitter = {100, 50};
    dust->ScaleLerp.Add({1, 1}, 0);
    dust->ScaleLerp.Add({3, 3}, 1);
    dust->AlphaLerp.Add(0, 0);
    dust->AlphaLerp.Add(0.5f, 0.1f);
    dust->AlphaLerp.Add(0, 1);
    dust->TintLerp.Add(Color::FromHex(0xC19A6B), 0);
    // Bound to the system itself and not to this animation, which may have let go of it by then.
    dust->OnFinished = Bind(dust, [](ParticleSystem& settled) {
        settled.ParticleLayer().RemoveFromParent();
        settled.RemoveFromParent();
    });
    // The source hangs on her graphic while the particles lie in the character layer, so the dust
    // stays behind as she runs.
    character->CharacterLayer()->addChild(&dust->ParticleLayer());
    Graphic().addChild(dust);
    dust->Activate(&character->GameController().GameInstance());
}

}
