/*
 * Moves a monster from its spawn place toward the left edge, and through what interrupts that way:
 * pushes, forced moves, jumps and stops. UpdateMovement runs one pass: Walk takes a step along
 * path, then the pass handles what the new X has brought about and places the connected monsters.
 * Methods such as PushBack and WalkTo just lay a new path through SetTarget, which later passes
 * follow. The state they share is pushBack, pathSpeed, transitioning and currentlyStatic; it
 * decides whether the path is followed and how fast.
 */
#include "engine/core/util/utils_random.h"
#include "engine/foundation/safe_read.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/area.h"
#include "game/battle/formation/formation.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/game_play_area_rect.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/battle/sim_context.h"
#include "game/defs/battle/monster_def.h"
#include "game/defs/effects/effect_def.h"
#include "game/defs/effects/effect_key_def.h"
#include "game/defs/heroes/attack_def.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/effect_key.h"
#include "game/effects/keys/effect_key_handler.h"
#include "game/rules/game_rules.h"
#include "game/tutorial/tutorial_events.h"
#include "game/visuals/background/background_effect_region.h"
#include "game/visuals/background/paralax_background.h"

namespace game
{

namespace
{

constexpr float wayOut = -100; // beyond the left edge: the end of a monster's way
// This speed and the next are handed to SetTarget as pathSpeed, so GetCurrentSpeed still
// multiplies them by the area's size scale.
constexpr float pushBackSpeed = 800;
constexpr float forceMoveSpeed = 1000;
constexpr float longestPushBackHit = 2; // seconds

Vector2 Whole(Vector2 point)
{
    return {std::trunc(point.x), std::trunc(point.y)};
}

Vector2 ClampTo(const Rect& area, Vector2 point)
{
    // The inner max covers an area of negative width or height, such as PlayArea less its margin
    // in PushBack. std::clamp is undefined when the upper bound lies below the lower one.
    return {std::clamp(point.x, area.x, std::max(area.x, area.x + area.width)),
        std::clamp(point.y, area.y, std::max(area.y, area.y + area.height))};
}

// The few monsters that others can't walk through, in the order in which they came.
struct Obstacles : base::Object {
    // Shared by the monsters of one SimContext and kept up to date by SetFootprint. The references
    // are weak: a monster that is gone reads as null, and AvoidObstacles skips it.
    std::vector<Weak<Monster>> monsters;
};

float FormationRight(const OstvarsGameController& controller)
{
    const Rect bounds = controller.GetFormation().FormationBounds();
    return bounds.x + bounds.width;
}

}

// A monster is moved in one of three ways here: by tweens (manually moving), with the scrolling
// background (static without a StaticPosition), or along its path. The first two return early, but
// still take the connected monsters along.
void Monster::UpdateMovement(float elapsed)
{
    if (ManuallyMovingMonster())
        return MoveConnectedMonsters();
    if (currentlyStatic && !StaticPosition) {
        backgroundMoveAccum += parentArea->ScrollSpeed() * elapsed;
        // Only whole pixels are moved and the rest is kept for later. At 0.4 pixels a pass the sum
        // goes 0.4, 0.8, 1.2: the third pass moves by 1 and keeps 0.2.
        const float whole = std::floor(backgroundMoveAccum);
        if (whole >= 1) {
            SetX(X() - whole);
            backgroundMoveAccum -= whole;
            if (X() < -MONSTER_SPAWN_X_OFFSCREEN)
                parentArea->DeactivateMonster(*this);
        }
        DeactivateParticles();
        return MoveConnectedMonsters();
    }

    const float from = X();
    ParalaxBackground& background = parentArea->GetParalaxBackground();
    if (!path.Complete) {
        if (path.HasPath())
            Walk(elapsed, background.GetRegionsAtLocation(Whole(Position())));
    } else if (InPushBack()) {
        // The push has come to its end, but the monster counts as pushed back while its hit
        // animation plays. The time limit ends this even if the animation doesn't change.
        if (animation == "hit"_sym && pushbackHitAnimationTime <= longestPushBackHit)
            pushbackHitAnimationTime += elapsed;
        else {
            pushBack = PushBackMode::None;
            pushbackHitAnimationTime = 0;
        }
    }
    // Compares with X from before the step, so a region is entered even if a long step jumps right
    // across it. A change of Y alone enters none.
    if (X() != from)
        for (BackgroundEffectRegion* region : background.GetCrossedRegions(from, X()))
            region->Entered(*this);
    if (speedCheckPoint && PercentDistanceToFormationEdge() >= *speedCheckPoint) {
        // Reset first, because UpdateBaseMoveSpeed replaces a point that is set only by a smaller
        // one.
        speedCheckPoint.reset();
        UpdateBaseMoveSpeed();
    }
    if (!effectsOnTheWay.empty())
        ApplyEffectsOnTheWay();
    MoveConnectedMonsters();
}

void Monster::Walk(float elapsed, const Regions& regions)
{
    ActivateParticles();
    // Taken before the step and compared after it below, so that the halfway event fires in the
    // pass that crosses the middle and not in those that follow.
    const double travelled = GetAreaTravelledPercent();
    const float speed = AvoidObstacles(GetCurrentSpeed(), elapsed, regions);

    if (hitCount > StunsAllowed && animation == "hit"_sym) {
        // Hits beyond the allowed number let the monster slide on while it is being hit. With 4
        // stuns allowed, the fifth hit gives 5 / 4 - 1 = 0.25 of the speed, the sixth 0.5, and
        // more hits stay at 0.5.
        const float share = std::min(0.5f, static_cast<float>(hitCount) / StunsAllowed - 1);
        SetPosition(Whole(path.Move(speed * elapsed * share)));
    }
    // A monster that shoots, is being hit or runs a special stands still, unless it is under a
    // forced movement, which carries it along whatever it plays.
    const bool busy = animation == "shoot"_sym || animation == "hit"_sym || specialOverride.handler;
    if (!busy || pushBack == PushBackMode::ForceMovement)
        Step(speed, elapsed, regions, busy);
    // Undoes the idle animation that Step sets when the monster is held up, as soon as it can walk
    // again.
    if (speed > 0 && !path.Complete && animation == "idle"_sym)
        SetAnimation(lastWalkAnimation);

    if (travelled < 0.5 && GetAreaTravelledPercent() >= 0.5)
        controller.GetTutorialEvents().FireMonsterHalfway();
    CheckBecomesStatic();
}

// Returns the speed that is left after regions and other monsters, and shifts the path up or down
// to lead around them. A result of 0 means that the monster is blocked in this pass.
float Monster::AvoidObstacles(float speed, float elapsed, const Regions& regions)
{
    for (const BackgroundEffectRegion* region : regions) {
        if (region->Def->Effect != "walk_around"_sym)
            continue;
        if (InPushBack()) {
            // A push ends at such a region. This also sets pushBack to None, so the check below
            // doesn't return and the code after it runs with speed 0.
            SetDefaultWalkTarget();
            speed = 0;
        } else if (speed > 0 && animation == "walk"_sym) {
            const float way = region->Def->Value * elapsed;
            ShiftPath(Y() < region->GetCenter().y ? -way : way);
        }
    }
    // A monster that is still being pushed passes through obstacles and ignores speed regions.
    if (InPushBack())
        return speed;

    for (Monster* other : controller.GetSimContext().Get<Obstacles>().monsters) {
        if (!other || other == this || !other->active || !other->InFootprint(Position()) || other->PassableBy(def->ID))
            continue;
        // A monster that can't go around, or that is attacking, stops in front of the obstacle.
        // Being blocked is also what starts its power boost.
        if (!other->def->WalkAround || InAttackingAnimation()) {
            speed = 0;
            if (def->PowerBoosts && !isPowerBoosting)
                StartPowerBoosting();
        } else {
            const Rect& footprint = other->def->Footprint;
            const float way = other->def->WalkAroundSpeed * elapsed;
            // The footprint is relative to the obstacle's position, so its middle must be worked
            // out. With the obstacle at Y 300, footprint y -20 and height 60, the middle is 310: a
            // monster at 305 is shifted toward smaller Y, one at 310 toward larger.
            ShiftPath(Y() < other->Y() + footprint.y + footprint.height / 2 ? -way : way);
        }
    }
    // Multipliers of overlapping regions combine: two of 0.5 leave a quarter of the speed. A speed
    // of 0 from above stays 0.
    for (const BackgroundEffectRegion* region : regions)
        if (region->Def->Effect == "speed_multiplier"_sym)
            speed *= region->Def->Value;
    return speed;
}

void Monster::Step(float speed, float elapsed, const Regions& regions, bool whileAttacking)
{
    // The shift grows with the distance walked, which gives a slope: at value 0.5, a step of 100
    // shifts the path by 50. It must come before path.Move, so that the next point already
    // includes it.
    for (const BackgroundEffectRegion* region : regions)
        if (region->Def->Effect == "stairs"_sym)
            ShiftPath(speed * region->Def->Value * elapsed);
    const Vector2 next = path.Move(speed * elapsed);
    const auto right = static_cast<float>(controller.PlayAreaRect().PlayAreaRight());
    // Such a step would leap over the whole play area, from beyond its right edge to the
    // formation. The monster is put 100 inside the right edge instead, with its path and its spawn
    // phase ended.
    if (X() > right && next.x < FormationRight(controller)) { // a long step, in a catch-up
        SetPosition({right - 100, next.y});
        path.Complete = true;
        DoneTransitioning();
    } else
        SetPosition(next);

    if (whileAttacking || (speed != 0 && !path.Complete))
        return;
    if (animation != "idle"_sym && !InAttackingAnimation()) {
        // Remembered so that Walk can bring back the same animation, which may be another than
        // "walk" if SetTarget was given one.
        lastWalkAnimation = animation;
        SetAnimation("idle"_sym);
    }
    DeactivateParticles();
}

// Stops a monster for good or for a time, by the rule in its def. The first stop happens at a set
// distance from the right edge. Later ones need walk_to_wipe and a living hero, and happen
// wherever the monster is then.
void Monster::CheckBecomesStatic()
{
    const Json& rule = def->BecomeStaticAt;
    if (rule.IsNothing() || !IsAlive() || !CheckEventOrder(rule, EventOrder::Ask))
        return;
    const bool walksToWipe = SafeRead::Bool(rule, "walk_to_wipe"_sym);
    float stop = X();
    if (hasAlreadySwitchedToStatic) {
        if (!walksToWipe || controller.GetFormation().NumAliveHeroes() == 0)
            return;
    } else {
        if (!rule.Has("from_right_edge"_sym))
            return;
        // With the right edge at 1200 and from_right_edge at 300, farthest is 900. A monster whose
        // step ended at 880 gets 900 as its static place, so the stop doesn't depend on the step's
        // length.
        const float farthest = static_cast<float>(controller.PlayAreaRect().PlayAreaRight())
            - SafeRead::Float(rule, "from_right_edge"_sym);
        if (X() >= farthest)
            return;
        stop = farthest;
    }
    DoneTransitioning();
    // Asked with Ask at the top, and called with Take only here, once the other conditions have
    // let the monster stop.
    CheckEventOrder(rule, EventOrder::Take);
    currentlyStatic = true;
    // Having a StaticPosition also keeps the monster out of the branch of UpdateMovement that
    // scrolls it with the background.
    StaticPosition = {stop, Y()};
    SetAnimation("idle"_sym);
    path.Clear();
    // The exchange sets the flag and tells whether this is the first stop. Without that test a
    // monster that stops again would listen twice and be sent off twice by one wipe.
    if (!std::exchange(hasAlreadySwitchedToStatic, true) && walksToWipe)
        listen(Events().AllHeroesKilled, Bind<&Monster::AllHeroesKilledForWalk>(this));
}

void Monster::AllHeroesKilledForWalk()
{
    if (!IsAlive())
        return;
    EndStaticForScipting();
    // The stop has cleared the path, so ending the static state alone would leave the monster
    // standing. This lays the path to the left edge again and continues it from the present X.
    UpdateSpawnPosition(spawn);
    SetAnimation("walk"_sym, true);
}

void Monster::ApplyEffectsOnTheWay()
{
    const float way = PercentDistanceToFormationEdge();
    std::vector<std::string> reached;
    // Keys are shares of the way from the right edge to the formation: an entry at 0.25 is due
    // once a quarter is done. The effects are collected here and applied after the loop, so that
    // one that changes effectsOnTheWay can't disturb the erasing.
    std::erase_if(effectsOnTheWay, [&](const auto& entry) {
        if (entry.first > way)
            return false;
        reached.insert(reached.end(), entry.second.begin(), entry.second.end());
        return true;
    });
    for (const std::string& text : reached)
        if (const Ref<EffectDef> effectDef = EffectDef::GetEffectDefFromString(text)) {
            const auto effect = New<Effect>(&controller, this, effectDef, this);
            effect->RemoveOnFinish();
            effect->CheckRequirementsAndApply();
        }
}

void Monster::MoveConnectedMonsters()
{
    for (const Weak<Monster>& weak : connectedMonsters) {
        Monster* const monster = weak;
        if (!monster)
            continue;
        const Vector2 place = Position() + monster->connectionOffset;
        // Done before SetPosition, because AdvancePathTo measures from the present X. A move to
        // the right leaves the path as it is, since paths are advanced by a distance and not wound
        // back.
        if (monster->X() > place.x)
            monster->AdvancePathTo(place.x);
        monster->SetPosition(place);
        monster->UpdateDepth();
    }
}

float Monster::GetCurrentSpeed() const
{
    auto size = static_cast<float>(parentArea->AreaSizeSpeedScale());
    // Among the heroes the area's scale no longer counts, except for monsters that go straight to
    // their target.
    if (X() < GamePlayAreaRect::DEFAULT_FORMATION_WIDTH && !def->GoToTargetImmediately)
        size = 1;
    // A path's own speed replaces both the def's speed and baseSpeedMultiplier, so effects that
    // slow the monster don't slow a push. At scale 1.5 a push runs at 1200.
    float speed = pathSpeed ? size * *pathSpeed : static_cast<float>(def->Speed * size * baseSpeedMultiplier);
    if (transitioning) {
        const Quad factor = parentArea->EffectKeys().GetEffectChainValue("spawn_speed_mod"_sym, 1, Query());
        // While the monster is spawning, this overrides even a path's own speed. The lower limit
        // of 0.1 keeps effects from stopping it before it has arrived.
        speed = std::max(0.1f, static_cast<float>(factor)) * BaseSpawnSpeed * size;
    }
    return speed * ADMIN_SPEED_OVERRIDE;
}

void Monster::UpdateBaseMoveSpeed()
{
    double factor = 1;
    if (isFarthestMonster) {
        const Quad slower = effects.GetEffectKeyValue(
            "farthest_monster_move_speed_reduce"_sym, "amount"_sym, 0, EffectKeyCombineMode::Additive, Query());
        // The amounts are percentages and negative for a slowdown: -20 and -30 add up to -50,
        // which gives 0.5. The result is the starting value for the other speed effects below, but
        // it alone decides on the slowed overlay.
        factor = static_cast<double>(slower) / 100 + 1;
    }
    ShowSlowedAnimation(factor < 1);
    baseSpeedMultiplier = static_cast<double>(effects.GetEffectChainValue("monster_speed_mod"_sym, factor, Query()));
    for (const EffectKey* key :
        effects.GetEffectsByKey("increase_monster_speed_until_percent_to_party"_sym, ParentMode::IncludeParents)) {
        if (!key->Data().Has("if_percent"_sym))
            continue;
        const float point = SafeRead::Float(key->Data(), "if_percent"_sym) / 100;
        // Keeps the smallest share, the one that the monster reaches first. UpdateMovement then
        // computes the speed anew when it gets there.
        if (!speedCheckPoint || *speedCheckPoint > point)
            speedCheckPoint = point;
    }
}

void Monster::SetIsFarthestMonster(bool to)
{
    if (isFarthestMonster == to)
        return;
    isFarthestMonster = to;
    UpdateBaseMoveSpeed();
}

void Monster::MonsterSpeedEffectCallback()
{
    UpdateBaseMoveSpeed();
    UpdateSlowStacks();
}

void Monster::UpdateSlowStacks()
{
    std::int32_t count = 0;
    for (const EffectKey* key : effects.GetEffectsForOutput("monster_speed_mod"_sym, ParentMode::IncludeParents))
        count += key->ParentEffectKeyHandler().Def().Negative;
    if (count == slowStacks)
        return;
    // Stored before the event fires, so that a listener who leads back here finds the count
    // unchanged and the event isn't repeated.
    slowStacks = count;
    Events().FireMonsterSlowStacksChanged(*this, count);
}

bool Monster::IsMoving() const
{
    return path.HasPath() && !path.Complete && animation != "hit"_sym;
}

Vector2 Monster::EstimatePositionIn(float seconds) const
{
    if (path.Complete || !path.HasPath())
        return Position();
    // An estimate from the present speed alone: obstacles, regions and pauses for hits aren't
    // taken into account, as Walk deals with them step by step.
    return path.GetPositionIn(GetCurrentSpeed() * seconds);
}

// Lays a straight path from the present position. Without a speed the monster walks at its usual
// one. A static monster loses its path and gets no new one. pushBack is left alone, so PushBack
// and ForceMove can set their mode before they call this.
void Monster::SetTarget(Vector2 target, std::optional<float> speed, Symbol walk)
{
    path.Clear();
    if (currentlyStatic)
        return;
    path.AddNode(Position());
    path.AddNode(target);
    SetAnimation(walk);
    pathSpeed = speed;
}

void Monster::SetDefaultWalkTarget()
{
    pushBack = PushBackMode::None;
    SetTarget({wayOut, spawn.y}, {}, "walk"_sym);
}

void Monster::WalkTo(Vector2 target, Callback<void(Monster&)> onComplete, std::optional<float> speed, Symbol walk)
{
    pushBack = PushBackMode::None;
    SetTarget(target, speed, walk);
    // Drops what an earlier walk may have left, so that its callback can't run at the end of this
    // one.
    path.OnComplete = nullptr;
    if (onComplete)
        path.OnComplete = Bind(this, [this, onComplete] { onComplete(*this); });
}

void Monster::GotoAttackTarget()
{
    // Without an attack the monster goes on to the left edge at its present height. A melee attack
    // leads to the first target, a ranged one to the X from which it can shoot, or nowhere if that
    // was reached before.
    Vector2 target = {wayOut, Y()};
    if (currentAttack && !CurrentAttackRanged()) {
        const FormationSlot* first = attackTargets.FirstTarget();
        target = {GetTargetX(first) + GetAttackOffsetX(currentAttack), GetTargetY(first) + AttackOffsetY()};
    } else if (currentAttack)
        target.x = atMinRangedDistance ? X() : static_cast<float>(GetMinRangedX());
    SetTarget(target, {}, "walk"_sym);
}

void Monster::MoveMonsterToMeleePosition(const FormationSlot& slot)
{
    SetX(GetTargetX(&slot) + MaxMeleeAttackDistance());
}

void Monster::UpdateAtMinRangedDistance()
{
    // Once reached, the distance counts as reached even if X grows again. PushBack clears the
    // flag, so that a pushed monster walks back into range.
    atMinRangedDistance = atMinRangedDistance || X() <= static_cast<float>(GetMinRangedX());
}

void Monster::UpdateSpawnPosition(Vector2 place)
{
    if (path.Complete || InPushBack())
        return;
    // The share of the way still ahead, measured from the old spawn, so it must be taken before
    // spawn changes. With spawn.x 1100 and X 200 it is 300 / 1200 = 0.25, and the new path starts
    // three quarters along.
    const float way = std::abs((wayOut - X()) / (spawn.x - wayOut));
    spawn = place;
    constexpr float beyondItsEnd = 1e6;
    // A distance this long asks for the end of the path. The exact comparison works because paths
    // to the left edge end at wayOut itself and ShiftPath changes just their Y.
    if (path.HasPath() && path.GetPositionIn(beyondItsEnd).x != wayOut)
        return; // the path leads to a place where something may wait for the monster
    path.Clear();
    path.AddNode(place);
    path.AddNode(wayOut, place.y);
    path.SetPercentAlongPath(1 - std::clamp(way, 0.f, 1.f));
}

// Shifts the whole path and not the monster, so that the detour lasts: the next path.Move gives a
// point on the shifted line.
void Monster::ShiftPath(float y)
{
    path.MovePath({0, y});
}

void Monster::AdvancePathTo(float x)
{
    // Uses the distance in X as the length to advance, which is exact for a level path. The
    // direction is lost: a target to the right advances the path too.
    path.Move(std::abs(X() - x));
}

void Monster::DoneTransitioning()
{
    if (!transitioning)
        return;
    // Cleared first, so that a second call from within the callbacks returns at once.
    transitioning = false;
    OnDoneTransitioning(*this);
    if (def->HealsAllMonstersPercent)
        healTimer.Start(1, Bind<&Monster::HealOtherMonsters>(this), engine::Repeat::Loop);
    StartEffects(false);
    controller.ActiveCampaign().DisplayValuesUpdated();
}

bool Monster::StartForcedWalk(PushBackMode mode)
{
    if (transitioning || isStatic || !HasHealth())
        return false;
    // Set here for the SetTarget that follows in the callers. They can't use WalkTo, which would
    // set the mode back to None.
    pushBack = mode;
    RemoveCurrentAttackTarget();
    knockBack.Stop();
    return true;
}

void Monster::PushBack(float xAmount, bool forceMovement, std::optional<float> yAmount, Symbol walk)
{
    if (transitioning || isStatic || !HasHealth())
        return;
    // MoveConnectedMonsters puts this monster back at its offset from the main one, so a push has
    // to move the main one too.
    if (mainConnectedMonster)
        mainConnectedMonster->PushBack(xAmount, forceMovement, yAmount, walk);
    float share = 1;
    if (ReducePushbackWhenPowerboosting) {
        if (powerBoostStacks > 100)
            return;
        // Power boost weakens the push along a quarter of a cosine: 0 stacks give 1, 50 give about
        // 0.71, 100 give 0. A push of 200 at 50 stacks thus moves 141. The clamp removes a tiny
        // negative result near 100.
        share = std::clamp(
            std::cos(static_cast<float>(powerBoostStacks) / 100 * std::numbers::pi_v<float> / 2), 0.f, 1.f);
    }
    if (!StartForcedWalk(forceMovement ? PushBackMode::ForceMovement : PushBackMode::Normal))
        return;
    const float y = yAmount ? *yAmount * share : engine::Utils::RandomFloatInRange(-30, 30);
    const Rect area = PlayArea();
    // Whole can move a coordinate by nearly 1, so a margin of 1 keeps the rounded target inside
    // the play area.
    const Rect inner{area.x + 1, area.y + 1, area.width - 2, area.height - 2};
    SetTarget(Whole(ClampTo(inner, Position() + Vector2{xAmount * share, y})), pushBackSpeed, walk);
    atMinRangedDistance = false;
    Events().FireMonsterPushedBack(*this);
}

void Monster::StopPushBack(bool setWalkTarget)
{
    if (!InPushBack())
        return;
    pushBack = PushBackMode::None;
    if (setWalkTarget)
        SetDefaultWalkTarget();
}

void Monster::ForceMove(Vector2 target, Symbol walk)
{
    if (transitioning || isStatic || !HasHealth())
        return;
    if (mainConnectedMonster)
        mainConnectedMonster->ForceMove(target, walk);
    // Unlike PushBack, this takes no account of power boost, and its movement goes on during hits
    // and shots.
    if (StartForcedWalk(PushBackMode::ForceMovement))
        SetTarget(Whole(ClampTo(PlayArea(), target)), forceMoveSpeed, walk);
}

void Monster::StopForceMove(bool setWalkTarget)
{
    StopPushBack(setWalkTarget);
}

FormationSlot* Monster::GetFrontmostTarget() const
{
    FormationSlot* front = nullptr;
    // Monsters come from the right, so the slot with the largest X is in front. Null if no slot
    // has a hero that can be targeted.
    for (FormationSlot* slot : controller.GetFormation().Slots())
        if (slot->HasHero() && slot->Targetable && (!front || slot->SlotBasePosition().x > front->SlotBasePosition().x))
            front = slot;
    return front;
}

void Monster::JumpForward(float distance, float seconds, Callback<void()> onFinish)
{
    if (const FormationSlot* front = GetFrontmostTarget())
        distance = std::max(distance, GetTargetX(front) + MAX_MELEE_DISTANCE - X());
    path.Move(std::abs(distance));
    // From here UpdateMovement leaves X to the tween and just moves the connected monsters. The
    // path was advanced above, so that walking resumes near the landing place.
    SetManuallyMovingMonster(Symbol(Name()), true);
    jumpTweenX.Init(
        Bind<&engine::Drawable::SetX>(this), engine::SimpleTween::QuadEaseInOut, X(), X() + distance, seconds);
    jumpTweenX.OnFinish = Bind(this, [this, onFinish] {
        jumpTweenX.Stop();
        SetManuallyMovingMonster(Symbol(Name()), false);
        onFinish();
    });
}

void Monster::ChargeToFront(float seconds)
{
    const FormationSlot* front = GetFrontmostTarget();
    const Vector2 target = {GetTargetX(front) + GetAttackOffsetX(currentAttack), GetTargetY(front) + AttackOffsetY()};
    AdvancePathTo(target.x);
    SetManuallyMovingMonster(Symbol(Name()), true);
    // Both tweens are linear and take the same time, so the monster runs in a straight line.
    // Manual movement isn't switched off here when they end.
    jumpTweenY.Init(Bind<&engine::Drawable::SetY>(this), engine::SimpleTween::EaseLinear, Y(), target.y, seconds);
    jumpTweenX.Init(Bind<&engine::Drawable::SetX>(this), engine::SimpleTween::EaseLinear, X(), target.x, seconds);
}

void Monster::EndStaticForScipting()
{
    if (!currentlyStatic)
        return;
    currentlyStatic = false;
    StaticPosition.reset();
}

Rect Monster::Footprint() const
{
    return def->Footprint;
}

void Monster::SetFootprint(const Rect& to)
{
    def->Footprint = to;
    std::vector<Weak<Monster>>& obstacles = controller.GetSimContext().Get<Obstacles>().monsters;
    const auto known = std::ranges::find(obstacles, this, &Weak<Monster>::Get);
    // A monster that anyone can walk through, or whose footprint has no area, needn't be checked
    // as an obstacle. One with a PassableBy list stays in, as it blocks the monsters that aren't
    // on it.
    const bool isObstacle = to.width > 0 && to.height > 0 && !(def->Passable && def->PassableBy.empty());
    if (isObstacle && known == obstacles.end())
        obstacles.push_back(this);
    else if (!isObstacle && known != obstacles.end())
        obstacles.erase(known);
}

bool Monster::InFootprint(Vector2 point) const
{
    const Vector2 inside = point - Position();
    const Rect& footprint = def->Footprint;
    // The left and top edges belong to the footprint, the right and bottom ones don't.
    return inside.x >= footprint.x && inside.x < footprint.x + footprint.width && inside.y >= footprint.y
        && inside.y < footprint.y + footprint.height;
}

bool Monster::PassableBy(std::int32_t monsterID) const
{
    // A list, if there is one, decides alone, and the Passable flag is ignored.
    return def->PassableBy.empty() ? def->Passable : std::ranges::count(def->PassableBy, monsterID) > 0;
}

float Monster::PercentDistanceToFormationEdge() const
{
    const float left = FormationRight(controller);
    const float width = static_cast<float>(controller.PlayAreaRect().PlayAreaRight()) - left;
    // A share, not a percentage, and not clamped. With the right edge at 1200 and the formation's
    // at 400, X 800 gives 0.5, X 1300 gives -0.125, and a monster inside the formation more than
    // 1.
    return width == 0 ? 1 : 1 - (X() - left) / width;
}

double Monster::GetAreaTravelledPercent() const
{
    const double right = controller.PlayAreaRect().PlayAreaRight();
    // The way ends 30 before the formation here, and the result is clamped, unlike in
    // PercentDistanceToFormationEdge. With the right edge at 1200 and the formation's at 370, the
    // way is 800 long and X 800 is halfway.
    const double width = right - (FormationRight(controller) + 30);
    return width == 0 ? 1 : std::clamp((right - X()) / width, 0.0, 1.0);
}

float Monster::ZOffset() const
{
    return zOffset;
}

void Monster::SetZOffset(Symbol key, float offset)
{
    // Offsets from several sources add up, and a source that sets its key again replaces its own
    // share: 5 and 3 give 8, and changing the 3 to 1 gives 6.
    zOffsets[key] = offset;
    zOffset = 0;
    for (const auto& [name, value] : zOffsets)
        zOffset += value;
}

}
