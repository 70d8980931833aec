/*
 * Spreads one ultimate over two uses: a run that finds no waiting bird creates one and completes
 * when it arrives, while a run that finds one sends it into a dive and explodes at its goal. The
 * bird is an aftermath with a clock of its own, so it outlives the run that called it, and the
 * animation holds it only weakly. Its Update moves it along a path while it flies; while it waits,
 * Squawk picks a monster and Shoot fires a moment later. It answers the animation through a single
 * callback, which Come and DiveTo replace.
 */
#include "game/visuals/characters/heroes/rexa_ultimate.h"

#include "engine/core/util/looks_random.h"
#include "engine/core/util/utils_time.h"
#include "engine/foundation/safe_read.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/area.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/game_play_area_rect.h"
#include "game/battle/heroes/damage_result.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/heroes/hero_attack_instance.h"
#include "game/battle/heroes/monster_target.h"
#include "game/battle/heroes/monster_target_source.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/battle/ostvars_game_screen.h"
#include "game/defs/heroes/animation_sequences_def.h"
#include "game/defs/heroes/attack_animation_info.h"
#include "game/defs/heroes/attack_def.h"
#include "game/user/account/user_data.h"
#include "game/user/account/user_event_dispatcher.h"
#include "game/user/party/user_instance_stat_handler.h"
#include "game/visuals/characters/attack_run.h"
#include "game/visuals/characters/formation_character.h"
#include "game/visuals/projectiles/projectile_manager.h"

namespace game
{

namespace
{

constexpr float flightTime = 0.5f;

}

void FormationCharacterAnimationRexaUltimate::Start(const AttackRun& run)
{
    FormationCharacterAnimationAttack::Start(run);
    character->SetShouldBeVisible(false); // the bird has a node of its own
    isReadySoon = false;
    // Noted before anything is sent, because Deactivate ends the bird only in the run that sent
    // it. The run that called it must leave it waiting.
    isSent = bird && bird->IsWaiting();
    if (isSent)
        SendBird();
    else
        CallBird();
}

void FormationCharacterAnimationRexaUltimate::CallBird()
{
    const auto called = New<RexaBird>(*attackInstance, *character, dmg);
    bird = called;
    called->Come(WhileRunning([this] { Complete(); }));
    // The gesture plays on the slot's figure with a callback of its own, so it has no say in when
    // the run completes; the bird's arrival decides that.
    if (const FormationSlot* const slot = character->ParentSlot()) {
        FormationCharacter& figure = slot->HeroGraphic();
        engine::PlayWithCallback::Play(figure.HeroGraphic(), figure.AniFrames().Ultimate(),
            Bind<&FormationCharacter::SetNormalGraphicState>(&figure));
    }
}

void FormationCharacterAnimationRexaUltimate::SendBird()
{
    if (bird->LeavesSoon())
        CountLateUse();
    const Vector2 goal = ChooseGoal();
    // The answer can come after this run has stopped, even while a later one is active. The
    // captured run number keeps such an answer from exploding in the wrong run or completing it.
    bird->DiveTo(goal, Bind(this, [this, goal, thisRun = Run()](bool arrived) {
        if (!Active() || Run() != thisRun)
            return;
        if (arrived)
            Explode(goal);
        else
            Complete();
    }));
}

void FormationCharacterAnimationRexaUltimate::CountLateUse()
{
    const Hero* const hero = attackInstance->GetHero();
    // Only with this effect does the late use shorten the wait; Deactivate then turns the flag
    // into a cooldown of 3 seconds.
    isReadySoon = hero && hero->CheckHasEffect("rexa_timing_is_everything"_sym, true);
    QuellaneGameInstance& party = attackInstance->Controller().GameInstance();
    party.StatHandler().CountForAccount("RexaItchyTriggerFinger"_sym);
    UserData::Instance().EventDispatcher().FireSimpleEvent(party, "RexaUltTriggeredWithin5Seconds"_sym);
}

// Takes the first target's position if it lies in the play area, otherwise a random spot around a
// point at three quarters of the width and half the height. In a field of 1000 by 600 at the
// origin that point is (750, 300); with both random parts at 0.5 the angle is pi and the distance
// 15, which gives (735, 300).
Vector2 FormationCharacterAnimationRexaUltimate::ChooseGoal() const
{
    const Rect field = character->GameController().PlayAreaRect().PlayArea();
    if (!targets.empty() && targets.front()->Target && field.Contains(targets.front()->Target->Position()))
        return targets.front()->Target->Position();
    const float angle = 2 * std::numbers::pi_v<float> * engine::LooksPart(), distance = 30 * engine::LooksPart();
    return {field.x + 0.75f * field.width + distance * std::cos(angle),
        field.y + 0.5f * field.height + distance * std::sin(angle)};
}

void FormationCharacterAnimationRexaUltimate::Explode(Vector2 at)
{
    ShakeScreen(10, 0.25f);
    if (targetSource) {
        // The override holds just for this one search and is reset at once, so that later searches
        // of the source follow the attack's own rule again. Without a source the targets from the
        // start of the run are struck.
        targetSource->OverrideAttackTarget = AttackTarget::ALL;
        targetSource->Reset();
        targetSource->GetNewTargets();
        targetSource->OverrideAttackTarget.reset();
        targets.assign(targetSource->Targets().begin(), targetSource->Targets().end());
    }
    // The factor is a percentage, so the default 1000 means tenfold damage. It becomes a Quad
    // before the division, which keeps fractions: 250 gives 2.5.
    dmg *= Quad(SafeRead::Int(attackDef->AnimationInfo()->AllData, "explosion_dmg_mult"_sym, 1000)) / 100;
    DoDamage(targets);
    // Walks a copy, since ending the attack in the middle of the loop may change the list.
    for (const Ref<TargetInfo>& struck : TargetList(targets))
        if (attackInstance) // what a hit brings about may end the attack
            DealDamage(*struck);
    DoDamageFinished();
    // A run that was ended by its own hits has been through Deactivate already, so an explosion
    // added now would have nobody to remove it from the layer.
    if (!Active())
        return;
    explosion = New<engine::Drawable>(5244);
    explosion->SetMouseEnabled(false);
    explosion->SetPosition(at);
    explosion->SetZ(at.y + 1);
    explosion->SetScale(3);
    character->GameController().GameScreen().CharacterLayer().addChild(explosion);
    PlayWithManagedCallback(*explosion, 0, WhileRunning([this] { Complete(); }));
}

void FormationCharacterAnimationRexaUltimate::Deactivate(bool finished)
{
    if (isSent && bird)
        bird->End();
    if (const Ref<engine::Drawable> shown = std::exchange(explosion, nullptr))
        shown->RemoveFromParent();
    // Looked up before the base class deactivates, as the attack instance may be gone afterwards.
    // The cooldown is set last so that it stands over whatever the base class does.
    AttackDef* const ultimate = isReadySoon && attackInstance ? attackInstance->GetHero()->UltimateAttack() : nullptr;
    character->SetShouldBeVisible(character->DefaultVisible);
    FormationCharacterAnimationAttack::Deactivate(finished);
    if (ultimate)
        ultimate->SetCooldownTimer(3);
}

// --- The bird

RexaBird::RexaBird(HeroAttackInstance& attack, FormationCharacter& figure, Quad damage)
    : Aftermath(attack),
      hero(*attack.GetHero()),
      slot(figure.ParentSlot()),
      place(figure.DefaultPosition),
      damage(damage),
      duration(std::max(2, SafeRead::Int(attack.GetAttackDef()->AnimationInfo()->AllData, "timer"_sym, 30)))
{
    // In a headless party node, counter and poses stay null, while flights, squawks and shots go
    // on by the clock. Code that draws has to test node first.
    if (!IsDrawn())
        return;
    poses = &attack.GetAnimationSequences();
    node = New<engine::Drawable>(figure.HeroGraphic().GraphicID());
    node->SetMouseEnabled(false);
    node->SetScaleX(figure.HeroGraphic().ScaleX());
    node->SetScaleY(figure.HeroGraphic().ScaleY());
    node->SetZ(figure.DefaultDepth);
    counter = New<engine::Drawable>(13111);
    counter->SetPosition({10, -50});
    counter->SetZ(5);
    node->addChild(counter);
    Show(*node, Party().GameScreen().CharacterLayer());
}

void RexaBird::Come(Callback<void(bool)> then)
{
    told = std::move(then);
    // Comes down beside the left edge and then crosses to its place, 20 units above it; Arrive
    // sets it down. With the field at x 0 and the place at (400, 500) the points are (-100, -100),
    // (-100, 480) and (400, 480).
    const float left = Party().PlayAreaRect().PlayArea().x - 100, height = place.y - 20;
    Fly(Phase::Comes, {{left, -100}, {left, height}, {place.x, height}}, flightTime);
    // Last, because Update divides by the flight time and follows the path that Fly sets.
    Begin(0, AftermathLimit::Adventure);
}

void RexaBird::DiveTo(Vector2 goal, Callback<void(bool)> then)
{
    told = std::move(then);
    // Loops high over the goal before coming down on it, within one second. The change of phase
    // also stops the squawks.
    Fly(Phase::Dives, {place, {goal.x + 500, 0}, {goal.x, -750}, {goal.x - 500, 0}, goal}, 2 * flightTime);
}

bool RexaBird::LeavesSoon() const
{
    // Squawk n falls at second n - 1 of the wait. With a duration of 30 this holds from squawk 25,
    // at 24 seconds, and the bird leaves at 29.
    return squawks >= duration - 5;
}

void RexaBird::Ended()
{
    // Reaches only a caller that has had no answer yet, as an arrival uses the callback up.
    told.CallOnce(false);
}

void RexaBird::Update(float elapsed)
{
    passed += elapsed;
    if (phase != Phase::Waits) {
        // Capped at 1 so that a long frame can't carry the bird past the end of its path.
        Move(std::min(passed / flight, 1.f));
        if (passed >= flight)
            Arrive();
        return;
    }
    // A due shot goes before the next squawk, which would replace its target if one long frame
    // makes both due.
    if (target && passed >= shotAt)
        Shoot();
    // At most one squawk an update; after a long frame the missed ones follow in the next updates.
    if (passed >= static_cast<float>(squawks))
        Squawk();
}

void RexaBird::Fly(Phase to, std::initializer_list<Vector2> points, float seconds)
{
    phase = to;
    passed = 0;
    flight = seconds;
    // Drops a shot still due, since shotAt counts in the time of the phase that ends here.
    target = nullptr;
    way.Clear();
    for (const Vector2 point : points)
        way.Add(point);
    if (!node)
        return;
    counter->SetVisible(false);
    node->SetXYUnrounded(*points.begin());
    node->SetStopAtEnd(false);
    node->SetSequence(poses->AttackB());
    node->gotoAndPlay(0);
}

void RexaBird::Move(float part)
{
    if (!node)
        return;
    const Vector2 before = node->Position(), now = way.GetPositionAlongPath_Accurate(part);
    node->SetXYUnrounded(now);
    // Screen y grows downwards, so its difference is reversed: a step from (0, 0) to (10, -10)
    // gives 45 degrees.
    node->SetRotation(std::atan2(before.y - now.y, now.x - before.x) * 180 / std::numbers::pi_v<float>);
}

void RexaBird::Arrive()
{
    if (phase == Phase::Comes) {
        phase = Phase::Waits;
        passed = 0;
        if (node) {
            node->SetXYUnrounded(place);
            node->SetRotation(0);
            counter->SetVisible(true);
        }
        // Makes the second use possible, unless she has lost her slot during the flight.
        if (hero.Slot() == slot)
            SetCooldown(0);
        told.CallOnce(true);
    } else {
        // Before End, which would otherwise answer false through Ended. For a bird that leaves,
        // the callback is already used up and nothing is told.
        told.CallOnce(true);
        End();
    }
}

void RexaBird::SetCooldown(float seconds) const
{
    AttackDef* const ultimate = hero.UltimateAttack();
    if (!ultimate)
        return;
    ultimate->LastQueueTime = engine::Utils::NowTime();
    ultimate->SetCooldownTimer(seconds);
}

void RexaBird::Squawk()
{
    constexpr float toShot = 8 / 30.f; // seconds
    // The first squawk skips this test, so the bird appears even if she fell while it was coming.
    if (squawks > 0 && (!hero.Alive() || hero.Slot() != slot))
        return End();
    ++squawks;
    if (squawks >= duration) {
        const Rect field = Party().PlayAreaRect().PlayArea();
        // The second use was missed, so the full cooldown replaces the zero set on arrival.
        if (const AttackDef* const ultimate = hero.UltimateAttack())
            SetCooldown(ultimate->CooldownTime());
        return Fly(Phase::Leaves,
            {place, {field.x + field.width / 2, place.y - 100}, {field.Right() + 100, place.y - 300}}, flightTime);
    }
    Monster* const nearest = Party().GetArea().GetNearestMonster(
        {.DestructibleOnly = true, .IncludePushBackMonsters = true, .ForDamage = true});
    if (nearest) {
        target = &nearest->TargetReference();
        // The shot waits about 0.27 seconds, so a squawk at 3.0 fires at 3.27, during the attack
        // pose.
        shotAt = passed + toShot;
    }
    if (!node)
        return;
    counter->SetSequence(squawks);
    counter->gotoAndStop(0);
    if (nearest)
        engine::PlayWithCallback::Play(*node, poses->Attack(), Bind<&RexaBird::Rest>(this));
}

void RexaBird::Rest()
{
    // The attack pose may end after the bird has taken off, and idling would then replace its
    // flight pose.
    if (phase != Phase::Waits)
        return;
    node->SetStopAtEnd(false);
    node->SetSequence(poses->Idle());
    node->gotoAndPlay(0);
}

void RexaBird::Shoot()
{
    static const Json looks = *Json::Parse(R"({"projectile_graphic_id": 12916, "impact_graphic_id": 1701,
        "projectile_speed": 2400, "has_trail": true, "extend_line": true})");
    // Emptied before firing, so that a squawk yields one shot.
    const Ref<MonsterTarget> at = std::exchange(target, nullptr);
    // The monster may have moved since the squawk chose it.
    at->UpdatePosition();
    // The callback is bound to the hero and carries its own copy of the damage, so a shot that
    // lands after the bird has ended still counts.
    ProjectileManager::Instance().FireProjectile(Party(), "generic"_sym, place + Vector2{65, -65},
        Party().GameScreen().CharacterLayer(), *at,
        {.Source = &hero,
            .Details = looks,
            .DamageCallback = Bind(&hero, [damage = damage](Target& struck, float, Projectile& shot) {
                struck.Damage(damage, 1, nullptr, &shot, true);
            })});
}

}
