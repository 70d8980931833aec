/*
 * Runs a figure, a ship and the ship's shots side by side and completes when all of them are done.
 * The figure's animation launches the ship at a given frame, and the ship's path is queued as a
 * whole on one animator, with a frame event that fires the shots. The rules for aiming, damage and
 * throwing monsters off sit in a volley object shared by the shots of a run. Their callbacks hold
 * it, so it can outlive the run, while the waiter is told only of landings during the run.
 */
#include "game/visuals/characters/heroes/quorance_ultimate.h"

#include "engine/core/util/looks_random.h"
#include "engine/core/util/utils_random.h"
#include "engine/display/utils_drawable.h"
#include "engine/foundation/safe_read.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/area.h"
#include "game/battle/game_play_area_rect.h"
#include "game/battle/heroes/damage_result.h"
#include "game/battle/heroes/held_attack.h"
#include "game/battle/heroes/hero_attack_instance.h"
#include "game/battle/heroes/monster_target.h"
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
using engine::DrawableAnimator;
using engine::SimpleTween;

namespace
{

constexpr std::int32_t launchFrame = 12; // of the figure's ultimate
constexpr std::int32_t shipGraphic = 20924;
constexpr std::int32_t flyingBack = 0, flyingOut = 1, unfolding = 2; // the ship's sequences
constexpr std::int32_t shotFrame = 8; // of flying out
// Given in the ship's own coordinates and transformed to the layer for each shot, so that it
// follows the ship's position, scale and rotation.
constexpr Vector2 muzzle{50, 160}; // on the ship

// With a whole number of half waves the result is 0 at t = 0 and t = 1, so paths start and end
// where they should. Halfway, one half wave gives 1 and three give -1.
float Wave(float t, float halfWaves)
{
    return std::sin(halfWaves * std::numbers::pi_v<float> * t);
}

}

// The shots of one run. Those that land after its end count as well.
class FormationCharacterAnimationQuoranceUltimate::Volley : public base::Object
{
public:
    Volley(HeroAttackInstance&, const AttackAnimationInfo&, Quad damage);
    Ref<MonsterTarget> Aim(Vector2 from);
    void Explode(Vector2 center, Projectile&);

private:
    // True if the monster was taken off the field; the caller then neither damages nor pushes it.
    bool ThrowOff(Monster&);
    void ShowFlight(const Monster&);
    bool IsDrawn() const { return !party.GameInstance().IsHeadless(); }
    Drawable& Layer() const { return party.GameScreen().CharacterLayer(); }

    OstvarsGameController& party;
    // May no longer hold an attack when a late shot lands, so Get is tested before damage is
    // dealt.
    const HeldAttack attack;
    const Quad damage;
    const std::int32_t uniqueHits; // of each blow
    // Counts down by damaged monsters, not by explosions. Without a maximum in the attack it
    // starts at the largest integer.
    std::int32_t uniqueBlowsLeft;
    const float radius;
    std::int32_t throwsLeft;
    Set<Ref<MonsterTarget>> aimedAt; // or hurt
    // Spans all shots of the volley: a monster caught in several explosions is damaged by the
    // first alone.
    Set<Ref<MonsterTarget>> hit;
};

FormationCharacterAnimationQuoranceUltimate::FormationCharacterAnimationQuoranceUltimate(FormationCharacter& character)
    : FormationCharacterAnimationAttack(character),
      running(engine::CountWaiterMode::WaitForGo)
{
}

void FormationCharacterAnimationQuoranceUltimate::Start(const AttackRun& run)
{
    FormationCharacterAnimationAttack::Start(run);
    volley = New<Volley>(*attackInstance, *attackDef->AnimationInfo(), dmg);
    running.Init(WhileRunning([this] { Complete(); }));
    // Stands for the figure and is paired with the WaitDone at the end of its animation. The ship
    // and each shot add their own pairs.
    running.Wait();
    Graphic().SetFrameEvent(sequencesDef->Ultimate(), launchFrame, WhileRunning([this] { LaunchShip(); }));
    PlayWithManagedCallback(Graphic(), sequencesDef->Ultimate(), Bind(this, [this](bool) {
        ReturnToNormalGraphicState();
        running.WaitDone();
    }));
    // Comes last, so the run cannot complete before the figure's animation and its launch event
    // are set up.
    running.Go();
}

void FormationCharacterAnimationQuoranceUltimate::Deactivate(bool finished)
{
    // Cleared first, since ending the ship below must not complete a run that is already being
    // ended.
    running.Clear();
    // Gives up only this reference. Shots in the air keep theirs and still explode.
    volley = nullptr;
    // The member is already empty while the animator is finished and taken down.
    if (const Ref<DrawableAnimator> ended = std::exchange(ship, nullptr)) {
        ended->ForceFinish(false);
        ended->ForceClearFrameEvents();
        ended->ForceRemoveFromParent();
    }
    if (const Ref<ParticleSystem> ended = std::exchange(trail, nullptr))
        ended->Deactivate();
    // A launch frame not yet reached must not launch a ship after the end.
    Graphic().ClearFrameEvents();
    ReturnToNormalGraphicState();
    FormationCharacterAnimationAttack::Deactivate(finished);
}

// --- The ship

void FormationCharacterAnimationQuoranceUltimate::LaunchShip()
{
    using PlayMode = DrawableAnimator::PlayMode;
    const OstvarsGameController& party = character->GameController();
    Drawable& layer = party.GameScreen().CharacterLayer();
    const Rect field = party.PlayAreaRect().PlayArea();
    const Vector2 start = engine::Utils::TransformPoint(Graphic(), layer) + Vector2{30, -110};
    const Vector2 top = start - Vector2{0, 230};
    // Both points lie 150 outside the field: for x from 0 to 1000 they are 1150 and -150. The ship
    // is moved from one to the other between its two flights.
    const Vector2 right{field.x + field.width + 150, top.y}, left{field.x - 150, top.y};

    // Must come before the flight is started; the last action of the queue gives it back.
    running.Wait();
    ship = New<DrawableAnimator>();
    Drawable& node = ship->GetDrawable();
    node.LoadFromGraphicID(shipGraphic);
    node.SetPosition(start);
    node.SetZ(9999);
    node.SetScale(0);
    node.SetSequence(unfolding);
    node.gotoAndStop(0);
    // The event belongs to the sequence for flying out, so the ship does not shoot while unfolding
    // or on its way back.
    node.SetFrameEvent(flyingOut, shotFrame, WhileRunning([this] { Shoot(); }));
    layer.addChild(&node);

    // Only queues a step. The queued actions run in this order after StartAnimation, so each one
    // relies on the place and scale in which the one before left the ship.
    const auto fly = [this](float seconds, auto step, SimpleTween::TweenFunction curve = nullptr) {
        ship->AppendActionTween(Bind(this, step), seconds, curve);
    };
    // The frame follows t, so the ship is half unfolded at half its height and half its size.
    fly(0.25f, [=](Drawable& flying, float t) {
        flying.SetScale(t);
        flying.SetXYUnrounded(Lerp(start, top, t));
        flying.gotoAndStopByPercentOfSequence(t);
    });
    // The trail waits until the ship is unfolded, and needs it to be in the layer by then.
    ship->AppendActionDrawableCallback(Bind(this, [this](Drawable& flying) {
        ShipChanges();
        AddTrail(flying);
    }));
    // Holds for the flight out only; the empty value after that flight takes it back.
    ship->AppendActionSetFramerate(180);
    ship->AppendActionPlayAnimationSeq(flyingOut, PlayMode::Repeating);
    fly(
        2,
        [=](Drawable& flying, float t) {
            flying.SetRotation(-25 * t);
            flying.SetXYUnrounded(Lerp(top, right, t) + Vector2{0, 15 * Wave(t, 3)});
        },
        &SimpleTween::QuadEaseIn);
    ship->AppendActionSetFramerate({});
    ship->AppendActionPlayAnimationSeq(flyingBack, PlayMode::Repeating);
    // Begins at the tilt of -25 with which the flight out ended and levels out by the time the
    // ship is over its start again.
    fly(
        1,
        [=](Drawable& flying, float t) {
            flying.SetRotation(-25 * (1 - t));
            flying.SetXYUnrounded(Lerp(left, top, t) + Vector2{0, 15 * Wave(t, 1)});
        },
        &SimpleTween::QuadEaseOut);
    ship->AppendActionPlayAnimationSeq(unfolding, PlayMode::Once_Reverse);
    // There may be no trail, as in headless parties. Stopping it here lets its last particles fade
    // while the ship folds up.
    ship->AppendActionDrawableCallback(Bind(this, [this] {
        if (trail)
            trail->Deactivate();
        ShipChanges();
    }));
    fly(0.25f, [=](Drawable& flying, float t) {
        flying.SetScale(1 - t);
        flying.SetXYUnrounded(Lerp(top, start, t));
    });
    ship->AppendAction(WhileRunning([this] { running.WaitDone(); }), true);
    // The condition ties the flight to the game's timers, so the ship halts when they do.
    ship->StartAnimation(Bind<&OstvarsGameController::ShouldGameTimersRun>(&party));
}

void FormationCharacterAnimationQuoranceUltimate::ShipChanges()
{
    character->GameController().ActiveCampaign().EventDispatcher().FireThingsTransformed(1);
}

void FormationCharacterAnimationQuoranceUltimate::AddTrail(Drawable& flying)
{
    QuellaneGameInstance& party = character->GameController().GameInstance();
    // The particle layer is hung beside the ship, so without a parent there is no place for it.
    if (party.IsHeadless() || !flying.Parent())
        return;
    trail = New<ParticleSystem>();
    trail->SpawnShape = ParticleSystem::GetRadiusSpawnShape(10);
    trail->InitialVelocity = {-10, -25};
    trail->VelocityJitter = {10, 10};
    trail->SetTimeToLive(0.5f);
    trail->SpawnRate = 150;
    trail->ScaleLerp.Add({1, 1}, 0);
    trail->ScaleLerp.Add({2, 2}, 1);
    trail->AlphaLerp.Add(0.1f, 0);
    trail->AlphaLerp.Add(0, 1);
    // The layer is not a child of the emitter and would stay behind in the battlefield's layer if
    // it were not removed here.
    trail->OnFinished = Bind(trail, [](ParticleSystem& ended) { ended.ParticleLayer().RemoveFromParent(); });
    trail->ParticleLayer().SetZ(character->Z() + 1);
    // The emitter rides on the ship, but its particles live in the ship's parent. They stay where
    // they were let out and so form a trail.
    flying.Parent()->addChild(&trail->ParticleLayer());
    flying.addChild(trail);
    trail->Activate(&party);
}

void FormationCharacterAnimationQuoranceUltimate::Shoot()
{
    Drawable& layer = character->GameController().GameScreen().CharacterLayer();
    const Drawable& node = ship->GetDrawable();
    const Ref<MonsterTarget> target = volley->Aim(node.Position());
    // Keeps the run going until this shot has landed, even if the ship is back before.
    running.Wait();
    // Tied to the run, unlike the explosion, which is bound to the volley. A shot that lands too
    // late still explodes but no longer touches the waiter.
    const Callback<void()> landed = WhileRunning([this] { running.WaitDone(); });
    ProjectileManager::Instance().FireProjectile(character->GameController(), "pd_generic_projectile"_sym,
        engine::Utils::TransformPoint(node, layer, muzzle), layer, *target,
        {.Details = attackDef->AnimationInfo()->AllData["projectile_details"_sym],
            .OnComplete = Bind(volley, [volley = volley, landed](const Target* target, Projectile& shot) {
                // The explosion comes first because reporting the landing may complete the run.
                volley->Explode(target->Position(), shot);
                landed();
            })});
}

// --- Its shots

FormationCharacterAnimationQuoranceUltimate::Volley::Volley(
    HeroAttackInstance& attack, const AttackAnimationInfo& info, Quad damage)
    : party(attack.Controller()),
      attack(&attack),
      damage(damage),
      uniqueHits(info.UniqueHitMultiplier),
      uniqueBlowsLeft(info.MaxUniqueHits.value_or(std::numeric_limits<std::int32_t>::max())),
      radius(SafeRead::Float(info.AllData, "aoe_radius"_sym, 100)),
      throwsLeft(SafeRead::Int(info.AllData, "max_num_knockouts"_sym, 10))
{
}

// Each monster once; then somewhere ahead.
Ref<MonsterTarget> FormationCharacterAnimationQuoranceUltimate::Volley::Aim(Vector2 from)
{
    // Add succeeds once for each target, so the first monster in the list that was neither aimed
    // at nor damaged is taken.
    for (Monster* const monster : party.GetArea().GetAllMonstersAvailableForDamage(MonsterDamageCategory::DPS, 0.f))
        if (aimedAt.Add(&monster->TargetReference()))
            return &monster->TargetReference();
    // With no monster left the shot goes to a random point up to 500 to the right of the ship, at
    // any height of the field.
    const Rect field = party.PlayAreaRect().PlayArea();
    const auto ground = New<MonsterTarget>();
    ground->SetPosition(engine::Utils::RandomInRect({from.x, field.y, 500, field.height}));
    return ground;
}

void FormationCharacterAnimationQuoranceUltimate::Volley::Explode(Vector2 center, Projectile& shot)
{
    if (IsDrawn()) {
        party.GameScreen().ShakeScreen(5, 1);
        PlayOneTimeClip(683, center, Layer(), {.Scale = 0.5f});
        PlayOneTimeClip(682, center, Layer(), {.Scale = 0.5f});
    }
    for (Monster* const monster : party.GetArea().GetActiveMonstersInArea(center, radius, {1, 1})) {
        const Ref<MonsterTarget> target = &monster->TargetReference();
        // The first explosion to reach a monster throws it off or damages it. Later ones only push
        // it.
        if (hit.Add(target)) {
            if (ThrowOff(*monster))
                continue;
            // With a maximum of 3, the first three damaged monsters get the unique hits and the
            // rest get 0, though their damage is the same.
            const bool isUnique = uniqueBlowsLeft > 0;
            uniqueBlowsLeft -= isUnique;
            if (attack.Get())
                attack->DamageMonsterTarget(New<TargetInfo>(target), damage, isUnique ? uniqueHits : 0, &shot);
            // Spares a later shot: Aim passes over monsters that an explosion has already damaged.
            aimedAt.Add(target);
        }
        monster->PushBack(150, true);
    }
}

bool FormationCharacterAnimationQuoranceUltimate::Volley::ThrowOff(Monster& monster)
{
    // Monsters that cannot be taken away do not use up a throw, so the number left counts real
    // removals.
    if (throwsLeft <= 0 || !monster.CanBeTakenAway())
        return false;
    --throwsLeft;
    // Must precede the deactivation, since the flight is built from the monster's place, scale and
    // graphic.
    if (IsDrawn())
        ShowFlight(monster);
    party.GetArea().DeactivateMonster(monster, {.PerformKillPass = true});
    return true;
}

// The flight is a separate animator with the same graphic, because the monster itself leaves the
// area right after.
void FormationCharacterAnimationQuoranceUltimate::Volley::ShowFlight(const Monster& monster)
{
    constexpr float spread = 100;
    const Rect field = party.PlayAreaRect().PlayArea();
    const Vector2 from = monster.Position(), offset{engine::LooksJitter(2 * spread), 0};
    // The height of a circle of radius 100 at the chosen x: 160 at an offset of 60, and 0 at 100
    // or more, where the root would otherwise be of a negative number.
    const float chord = 2 * std::sqrt(std::max(0.f, spread * spread - offset.x * offset.x));
    const Vector2 to = Vector2{field.x + field.width + 200, from.y} + offset + Vector2{0, engine::LooksJitter(chord)};
    // A short flight rises no higher than it is long: 90 over a distance of 90, but 150 over one
    // of 800.
    const float height = std::min((to - from).Length(), 150.f);
    const Drawable& figure = monster.MonsterGraphic();

    const auto flight = New<DrawableAnimator>();
    flight->AppendActionLoadGraphic(figure.GraphicID());
    flight->AppendActionSetPosition(from, true);
    flight->AppendActionSetScale(Vector2{figure.ScaleX(), figure.ScaleY()});
    flight->AppendActionSetParent(&Layer());
    flight->AppendActionPlayAnimationSeq(monster.AnimationFrames().GetHit(), DrawableAnimator::PlayMode::Repeating);
    flight->AppendActionTween(Bind(flight,
                                  [=](Drawable& node, float t) {
                                      node.SetRotation(-90 * t);
                                      node.SetXYUnrounded(Lerp(from, to, t) - Vector2{0, height * Wave(t, 1)});
                                  }),
        0.5f);
    flight->StartAnimation();
}

}
