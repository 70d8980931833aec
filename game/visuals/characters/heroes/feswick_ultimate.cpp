/*
 * Lets the hero ride a barrel towards the first target, jump off and go home, while the barrel
 * rolls on, strikes those on its way and explodes. The two halves run side by side after Ride: the
 * hero through Land and JumpHome, the barrel in its own Update. Both work out the end of the ride
 * with RideEnd, which keeps them together while the target moves. figureAndBarrel joins them
 * again, and the run completes when both have reported.
 */
#include "game/visuals/characters/heroes/feswick_ultimate.h"

#include "base/text.h"
#include "engine/core/util/looks_random.h"
#include "engine/display/drawable_animator.h"
#include "engine/display/node/drawable.h"
#include "engine/foundation/safe_read.h"
#include "game/battle/area.h"
#include "game/battle/heroes/attack_source.h"
#include "game/battle/heroes/damage_result.h"
#include "game/battle/heroes/hero_attack_instance.h"
#include "game/battle/heroes/monster_target.h"
#include "game/battle/heroes/monster_target_source.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/battle/ostvars_game_screen.h"
#include "game/defs/effects/effect_def.h"
#include "game/defs/heroes/animation_sequences_def.h"
#include "game/defs/heroes/attack_animation_info.h"
#include "game/defs/heroes/attack_def.h"
#include "game/effects/core/effect.h"
#include "game/visuals/characters/attack_run.h"
#include "game/visuals/characters/formation_character.h"

#include <numbers>

namespace game
{

using engine::Drawable;
using engine::LooksPart;

namespace
{

// The roll covers the last 340 units at the speed of the ride, so the barrel doesn't change pace
// when he jumps off.
constexpr float rollLength = 340, rollTime = rollLength / FeswickBarrel::Speed;
constexpr float wayWidth = 120; // to each side
constexpr float fuse = 0.2f; // seconds from the first explosion to the damage

}

void FormationCharacterAnimationFeswickUltimate::Start(const AttackRun& run)
{
    FormationCharacterAnimationAttack::Start(run);
    target = nullptr;
    figureAndBarrel.Init(Bind(this, [this] { Complete(); }));
    if (targetSource)
        targetSource->ClearTargets();
    if (const Ref<AttackFrameSequence>& powerUp = attackDef->AnimationInfo()->PowerUpSequence)
        DoAnimationSequence(*powerUp, Bind(this, [this] { Ride(); }), false, "powerup_");
    else
        Ride();
}

void FormationCharacterAnimationFeswickUltimate::Ride()
{
    AttackFrameSequence& riding = *attackDef->AnimationInfo()->AttackFrameSequences.front();
    // Without a target there is no barrel: the riding sequence is played on the spot and ends the
    // run.
    if (targets.empty() || !targets.front()->Target) {
        DoAnimationSequence(riding, Bind(this, [this] { Complete(); }));
        return;
    }
    target = targets.front()->Target;
    const Vector2 start = character->Position();
    const auto barrel = New<FeswickBarrel>(*attackInstance, start, *target, dmg);
    barrel->OnStep = WhileRunning([this] { ShakeOnHit(); });
    barrel->OnGone = WhileRunning([this] { figureAndBarrel.WaitDone(); });
    // Two reports are awaited, one from OnGone and one from JumpHome. The count is set before the
    // barrel begins and the jump starts, so that neither can report too early.
    figureAndBarrel.WaitMany(2);
    figureAndBarrel.Go();
    barrel->Begin(0);
    const std::int32_t sequence = DoAnimationSequence(riding, {}, true);
    JumpTo(FeswickBarrel::RideEnd(start, *target), FeswickBarrel::Speed, 0,
        {.ShowBlur = true,
            .OnArrived = WhileRunning([this, sequence] { Land(sequence); }),
            .MatchDirection = true,
            .SpeedIn2D = true});
}

// Replaces the end given to JumpTo with one worked out from the target's present position. Once
// target is cleared, as for the jump home, the given end holds.
void FormationCharacterAnimationFeswickUltimate::JumpUpdate(Vector2 start, Vector2 end, float height, float percent)
{
    FormationCharacterAnimationAttack::JumpUpdate(
        start, target ? FeswickBarrel::RideEnd(start, *target) : end, height, percent);
}

void FormationCharacterAnimationFeswickUltimate::Land(std::int32_t sequence)
{
    // Must be cleared before the jump home, which JumpUpdate would otherwise bend back towards the
    // monster.
    target = nullptr;
    Graphic().ClearFrameEvents();
    const auto rest = [this](bool) {
        Graphic().SetStopAtEnd(false);
        Graphic().SetSequence(character->AniFrames().Idle());
        Graphic().gotoAndPlay(0);
        StartTimer(0.6f, Bind(this, [this] { JumpHome(); }));
    };
    // Plays what is left of the riding sequence: if the last attack sequence ends at frame 30, it
    // goes on from 31. Then he idles for 0.6 s before jumping home.
    PlayWithManagedCallback(Graphic(), sequence, Bind(this, rest), Drawable::PlayMode::Forwards,
        attackDef->AnimationInfo()->AttackFrameSequences.back()->EndFrame + 1);
}

void FormationCharacterAnimationFeswickUltimate::JumpHome()
{
    const auto home = WhileRunning([this] {
        character->SetBaseScale(1, {});
        figureAndBarrel.WaitDone();
    });
    if (attackDef->AnimationInfo()->ReturnToFormation)
        JumpTo(character->DefaultPosition, 2000, 200, {.OnArrived = home, .MatchDirection = true, .SpeedIn2D = true});
    else
        home.code();
}

void FormationCharacterAnimationFeswickUltimate::Deactivate(bool finished)
{
    // Drops the awaited reports, so a barrel that is still rolling can't complete a run that is
    // over. The barrel itself isn't ended here.
    figureAndBarrel.Clear();
    Graphic().AnimationCompleted = nullptr;
    if (attackDef->AnimationInfo()->ReturnToFormation)
        character->RestoreDefaultPosition();
    FormationCharacterAnimationAttack::Deactivate(finished);
}

// --- The barrel

Vector2 FeswickBarrel::RideEnd(Vector2 start, const MonsterTarget& target)
{
    const Vector2 way = target.Position() + Vector2{0, 1} - start;
    const float length = way.Length();
    // For a monster 1000 away the ride covers 660 and leaves 340 for the roll. Within 340 there is
    // no ride at all, which also avoids dividing by a length of zero.
    return length > rollLength ? start + way * ((length - rollLength) / length) : start;
}

FeswickBarrel::FeswickBarrel(HeroAttackInstance& attack, Vector2 start, MonsterTarget& target, Quad damage)
    : Aftermath(attack),
      start(start),
      target(&target),
      damage(damage),
      radius(SafeRead::Float(attack.GetAttackDef()->AnimationInfo()->AllData, "radius"_sym, 400)),
      rideTime((RideEnd(start, target) - start).Length() / Speed),
      place(start)
{
    // The monsters on the way are gathered once, with their distances from the start at that
    // moment; those who step into the way later are not struck by the rolling barrel.
    if (MonsterTargetSource* const source = attack.TargetSource())
        for (MonsterTarget* const monster : source->GetLineTargets(start, target.Position(), wayWidth, false))
            onWay.push_back({(monster->Position() - start).Length(), monster});
    // Farthest first, so that the nearest is at the back, where StrikeUpTo can take it off
    // cheaply.
    std::ranges::stable_sort(onWay, std::greater(), &OnWay::distance);
}

void FeswickBarrel::Update(float elapsed)
{
    passed += elapsed;
    // When the ride has no length, rideTime is 0 and this is false from the first update, so the
    // division below is never by zero.
    if (passed < rideTime) {
        place = Lerp(start, RideEnd(start, *target), passed / rideTime);
    } else if (!hasBurst) {
        // Limited to 1, so a long step that overshoots still puts the barrel exactly on the target
        // before it bursts.
        Roll(std::min((passed - rideTime) / rollTime, 1.f));
    }
    if (!hasBurst) {
        OnStep();
        StrikeUpTo((place - start).Length());
    }
    // Running is asked again after the strikes, since they may have ended the barrel. The
    // explosions are shown here, and the damage follows after the fuse; one very long step can do
    // both.
    if (Running() && !hasBurst && passed >= rideTime + rollTime) {
        hasBurst = true;
        ShowExplosions();
    }
    if (Running() && passed >= rideTime + rollTime + fuse) {
        Explode();
        End();
    }
}

void FeswickBarrel::Roll(float part)
{
    if (!node && IsDrawn()) {
        node = New<Drawable>("Feswick_Barrel");
        node->SetMouseEnabled(false);
        node->gotoAndPlay(0);
        Show(*node, Party().GameScreen().CharacterLayer());
    }
    // Fixed at the first roll, while the other end follows the target, so the barrel doesn't jump
    // if the monster moves. Without drawing there is no node, but place still moves, as strikes
    // and explosion depend on it.
    if (!rollStart)
        rollStart = RideEnd(start, *target);
    place = Lerp(*rollStart, target->Position(), part);
    if (node) {
        node->SetXYUnrounded(place);
        node->SetZ(place.y + 1);
    }
}

void FeswickBarrel::StrikeUpTo(float distance)
{
    while (Running() && !onWay.empty() && onWay.back().distance <= distance) {
        const Ref<MonsterTarget> monster = onWay.back().monster;
        // Taken out before the strike, so that each entry is used up once, whatever the strike
        // sets off.
        onWay.pop_back();
        if (monster->HasRealMonster())
            hits.Strike(Attack(), *monster, damage);
    }
}

void FeswickBarrel::ShowExplosions() const
{
    if (!node)
        return;
    node->RemoveFromParent();
    const Json& graphic = Attack().GetAttackDef()->AnimationInfo()->AllData["explosion_graphic"_sym];
    const engine::DrawableAnimator::Condition runs = Bind<&OstvarsGameController::GameInstanceRunning>(&Party());
    const int count = 5 + static_cast<int>(4 * LooksPart());
    for (int i = 0; i < count; ++i) {
        // The first explosion is at the centre and starts at once; the others are scattered and
        // start within the fuse. With a radius of 400 they lie up to 340 away, and with 60 or less
        // all are at the centre.
        const float away = i > 0 ? LooksPart() * std::max(0.f, radius - 60) : 0;
        const float angle = LooksPart() * 2 * std::numbers::pi_v<float>;
        const auto explosion = New<engine::DrawableAnimator>();
        if (i > 0)
            explosion->AppendActionWaitDelay(fuse * LooksPart());
        // The data may name the graphic by text or by number; if it has none, the default name is
        // used.
        if (graphic.IsNothing() || graphic.AsText())
            explosion->AppendActionLoadGraphic(graphic.AsText().value_or("EffectExplosion"));
        else
            explosion->AppendActionLoadGraphic(graphic.As<std::int32_t>().value_or(0));
        explosion->AppendActionSetScale(2);
        explosion->AppendActionSetPosition(place + Vector2{std::sin(angle), std::cos(angle)} * away, true);
        explosion->AppendActionSetParent(&Party().GameScreen().CharacterLayer());
        explosion->AppendActionPlayAnimationSeq(0, engine::DrawableAnimator::PlayMode::Once);
        explosion->StartAnimation(runs, runs);
    }
}

void FeswickBarrel::Explode()
{
    const Json& data = Attack().GetAttackDef()->AnimationInfo()->AllData;
    Json looks;
    if (data.Has("slow_graphic"_sym)) {
        looks.Set("active_graphic_id"_sym, SafeRead::Int(data, "slow_graphic"_sym));
        looks.Set("active_graphic_y"_sym, -60);
    }
    const Ref<EffectDef> slow = EffectDef::GetEffectDefFromString(
        base::Concat("monster_speed_reduce,", SafeRead::Double(data, "speed_reduce"_sym, 50)), looks);
    // Measured around the place where the barrel burst. A monster already struck on the way can be
    // hurt again here, and only those who survive are slowed.
    for (Monster* const monster : Party().GetArea().GetMonstersInRange(place, radius)) {
        if (!Running() || !monster->IsAlive())
            continue;
        Attack().DamageMonsterTarget(New<TargetInfo>(&monster->TargetReference()), damage, 1);
        if (Running() && monster->IsAlive())
            BegunEffects().Begin(Party(), slow, Attack().Source(), *monster); // the slowness outlasts the ultimate
    }
}

void FeswickBarrel::Ended()
{
    // Gives the barrel's report to the ultimate, which would otherwise go on waiting after he is
    // home.
    OnGone.CallOnce();
}

}
