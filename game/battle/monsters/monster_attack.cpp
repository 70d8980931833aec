/*
 * Runs the cycle of a monster's attacks. TryPickNewAttack or, after an attack, ChooseNextAttack
 * sets currentAttack; UpdateAttackTarget finds slots for it and sends the monster there;
 * UpdateAttackInRange notes the arrival, and CheckTargetsLost sends the monster on when its
 * targets are gone. TakePossibleTargets lowers the range flag whenever it replaces the targets, so
 * that the distance is measured anew. AttackTargetsHandler holds the slots under attack and tells
 * a slot when the monster gives it up.
 */
#include "base/small_copy.h"
#include "base/small_list.h"
#include "engine/core/util/utils_random.h"
#include "engine/foundation/safe_read.h"
#include "game/battle/area.h"
#include "game/battle/formation/formation.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/heroes/monster_target.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/battle/monster_def.h"
#include "game/defs/heroes/attack_animation_info.h"
#include "game/defs/heroes/attack_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/effect_key.h"

// Which attack comes next, when, and at whom.
namespace game
{

namespace
{

constexpr std::int32_t imprisoningAttack = 381; // only for heroes who aren't imprisoned yet
constexpr float screenReach = 1600;
constexpr float meleeReachY = 60;

// An empty slot doesn't count. Only the hero's own effects are looked at, not those of its
// parents.
bool CanBeImprisoned(const FormationSlot& slot)
{
    Hero* hero = slot.GetHero();
    return hero && !hero->EffectKeys().HasEffect("kruv_imprisonment"_sym, ParentMode::DontIncludeParents);
}

bool IsForOneSlot(AttackTarget target)
{
    return target == AttackTarget::FRONT || target == AttackTarget::RANDOM;
}

// The largest x is the front, as monsters come from the right. The result is null for an empty
// list, and the first of equals wins.
FormationSlot* Frontmost(const std::vector<FormationSlot*>& slots)
{
    const auto front
        = std::ranges::max_element(slots, {}, [](const FormationSlot* slot) { return slot->SlotBasePosition().x; });
    return front == slots.end() ? nullptr : *front;
}

}

// --- Target slots

FormationSlot* AttackTargetsHandler::TargetAtIndex(std::int32_t index) const
{
    // An index past the end wraps round: with 3 targets, index 4 gives the second one.
    return targets.empty() ? nullptr : targets[static_cast<std::size_t>(index) % targets.size()];
}

void AttackTargetsHandler::AddTarget(FormationSlot& slot)
{
    targets.push_back(&slot);
    // firstTarget is worked out again after each change of the list, so it stays the frontmost
    // target, whatever the order of adding.
    firstTarget = Frontmost(targets);
}

void AttackTargetsHandler::Clear()
{
    firstTarget = nullptr;
    // The slots are told from a copy and after the list is empty, so a RemoveAttacker that leads
    // back to this handler can't disturb the loop.
    const base::SmallCopy<FormationSlot*> cleared(targets);
    targets.clear(); // keeps its memory
    for (FormationSlot* slot : cleared)
        slot->RemoveAttacker(monster);
}

void AttackTargetsHandler::ClearUnattackable()
{
    std::vector<FormationSlot*> left;
    std::ranges::copy_if(targets, std::back_inserter(left), &FormationSlot::Attackable);
    // The shortened list is in place before the dropped slots are told; the loop runs over the old
    // one.
    for (FormationSlot* slot : std::exchange(targets, std::move(left)))
        if (std::ranges::find(targets, slot) == targets.end())
            slot->RemoveAttacker(monster);
    firstTarget = Frontmost(targets);
}

// --- What the definition of an attack says

bool Monster::IsRanged(const AttackDef* attack)
{
    return attack && attack->AnimationInfo() && attack->AnimationInfo()->Type == AttackType::RANGED;
}

const Json& Monster::AnimationData(const AttackDef* attack)
{
    // An empty value stands in for missing data, so callers can read keys with their defaults and
    // needn't check the attack first.
    static const Json none;
    return attack && attack->AnimationInfo() ? attack->AnimationInfo()->AllData : none;
}

const Json& Monster::SequenceData(const AttackDef* attack)
{
    static const Json none;
    // An attack with animation info must have at least one frame sequence, since the first is
    // taken without a check.
    return attack && attack->AnimationInfo() ? attack->AnimationInfo()->AttackFrameSequences.front()->AllData : none;
}

EffectDef* Monster::FrameEffect(const AttackDef* attack, Symbol frame)
{
    if (!attack || !attack->AnimationInfo())
        return nullptr;
    return attack->AnimationInfo()->AttackFrameSequences.front()->EffectFrames.Get(frame);
}

bool Monster::CurrentAttackRanged() const
{
    return IsRanged(currentAttack);
}

// --- Choice

void Monster::TryPickNewAttack()
{
    // An override skips the choice and leaves the cooldown values as they are. Targets survive
    // only if the override is a melee attack.
    if (overrideAttack) {
        currentAttack = overrideAttack;
        if (CurrentAttackRanged())
            attackTargets.Clear();
        return;
    }
    // `available` only decides which list is used: a disabled attack in it can be picked all the same.
    const auto available = [](const Attacks& attacks) { return std::ranges::any_of(attacks, &MonsterAttack::Enabled); };
    base::SmallList<MonsterAttack*, 8> candidates;
    const auto consider = [this, &candidates](const auto& attacks) {
        for (MonsterAttack* attack : attacks)
            if (CanUseAttack(*attack))
                candidates.Add(attack);
    };
    // Cycling draws from the definition's own list. Otherwise a static monster uses both lists,
    // one at the minimum distance prefers melee, and one further away prefers ranged and falls
    // back to melee.
    if (def->CycleAvailableAttacks)
        consider(def->AvailableAttacks());
    else if (currentlyStatic) {
        consider(meleeAttacks);
        consider(rangedAttacks);
    } else if (atMinRangedDistance && available(meleeAttacks)) {
        consider(meleeAttacks);
        if (def->AllowRangedAttacksInMelee && available(rangedAttacks))
            consider(rangedAttacks);
    } else
        consider(available(rangedAttacks) ? rangedAttacks : meleeAttacks);
    // Both working lists being empty means no attack even when cycling, although the candidates
    // then come from the definition.
    if (candidates.IsEmpty() || (meleeAttacks.empty() && rangedAttacks.empty())) {
        currentAttack = nullptr;
        attackTargets.Clear();
        return;
    }

    // The only candidate is the attack in hand, so it is kept along with its targets unless it
    // asks for new ones. The ids are compared because currentAttack may be a copy made in
    // ChooseNextAttack.
    if (candidates.Count() == 1 && currentAttack && candidates[0]->AttackID == currentAttack->ID) {
        if (currentAttack->ResetTargetsAfterEachAttack())
            attackTargets.Clear();
    } else {
        const AttackTarget oldTarget = currentAttack ? currentAttack->Target : AttackTarget::RANDOM;
        const bool wasRanged = CurrentAttackRanged();
        const MonsterAttack* picked = candidates[0];
        if (def->CycleAvailableAttacks) {
            // With three candidates and the second picked last, the third comes next, and after
            // that the first. The first also comes if the last pick is no longer a candidate.
            const auto last = std::ranges::find(candidates, pickedAttack.Get());
            if (last != candidates.end() && last + 1 != candidates.end())
                picked = *(last + 1);
            pickedAttack = const_cast<MonsterAttack*>(picked);
        } else {
            // Each attack is picked in proportion to its weight. For weights 1 and 3 and a random
            // 0.5, `left` starts at 2, falls to 1 and then to -2, so the second is picked. If
            // rounding left a rest above 0 at the end, the first candidate would stand.
            double left = 0;
            for (const MonsterAttack* attack : candidates)
                left += attack->Weight;
            left *= engine::Utils::RandomDouble();
            for (const MonsterAttack* attack : candidates) {
                left -= attack->Weight;
                if (left <= 0) {
                    picked = attack;
                    break;
                }
            }
        }
        currentAttack = &picked->GetAttackDef();
        // Old targets are kept only if the attack before was melee and both follow the same rule,
        // other than RANDOM.
        if (currentAttack->Target == AttackTarget::RANDOM || currentAttack->Target != oldTarget || wasRanged)
            attackTargets.Clear();
    }
    attackCooldownTime = currentAttack->CooldownTime();
    // The modifier changes only the running timer: a cooldown of 2 with a modifier of -0.5 starts
    // at 1.5, while attackCooldownTime stays 2.
    attackCooldownTimer = attackCooldownTime + attackTimerMod;
}

void Monster::SetOverrideAttack(AttackDef* attack)
{
    overrideAttack = attack;
}

void Monster::ReevaluateAttacks()
{
    // Without a current attack the old rule counts as RANDOM, so the targets are dropped whatever
    // is picked. Only a melee override keeps them.
    currentAttack = nullptr;
    TryPickNewAttack();
}

void Monster::EnableAttack(std::int32_t attackID, bool enable)
{
    // An attack may stand in both lists, so both are searched to the end.
    for (const Attacks* attacks : {&meleeAttacks, &rangedAttacks})
        for (MonsterAttack* attack : *attacks)
            if (attack->AttackID == attackID)
                attack->Enabled = enable;
}

bool Monster::CanUseAttack(const MonsterAttack& attack) const
{
    return attack.AttackID != imprisoningAttack
        || std::ranges::any_of(
            controller.GetFormation().Slots(), [](const FormationSlot* slot) { return CanBeImprisoned(*slot); });
}

void Monster::UpdateAttackTimerMult()
{
    const Symbol chain = "monster_attack_speed_mod"_sym;
    // The monster has the area's effects too, so these count twice.
    attackTimerMultiplier = static_cast<double>(effects.GetEffectChainValue(chain, 1, Query())
        * parentArea->EffectKeys().GetEffectChainValue(chain, 1, Query()));
}

void Monster::UpdateAttackTimer()
{
    // The chain starts from 0, as the result is added to the cooldown. It takes effect at the next
    // pick; a running timer isn't changed.
    attackTimerMod = static_cast<float>(effects.GetEffectChainValue("monster_attack_timer_mod"_sym, 0, Query()));
}

// --- After an attack

void Monster::ChooseNextAttack(AttackDef& ended)
{
    if (const Json& removal = SequenceData(&ended)["remove_from_available"_sym]; removal.AsDictionary())
        RemoveFromAvailable(ended, removal);

    const OstvarsGameDataSet& definitions = OstvarsGameDataSet::Instance();
    const AttackDef* next = nullptr;
    bool chained = false;
    // The sources are asked in order of rank: this key, then the chain key for the attack that
    // ended, then that attack's own chained attack. If several keys of a kind fit, the last one
    // decides. An effect marked only_once is used up even if a later key replaces its attack.
    for (const EffectKey* key : effects.GetEffectsByKey("override_attack"_sym, ParentMode::DontIncludeParents)) {
        next = definitions.GetAttackDefByID(SafeRead::Int(key->Data(), "attack_id"_sym));
        if (SafeRead::Bool(key->Data(), "only_once"_sym))
            key->ParentEffect().UnApplyDestroy();
    }
    if (!next)
        for (const EffectKey* key :
            effects.GetEffectsByKey("override_attack_chain_attack"_sym, ParentMode::DontIncludeParents))
            if (SafeRead::Int(key->Data(), "attack_id"_sym) == ended.ID) {
                next = definitions.GetAttackDefByID(SafeRead::Int(key->Data(), "chain_attack_id"_sym));
                chained = next;
            }
    if (!next)
        next = ended.GetChainedAttackDef();

    // A melee attack can follow only if the monster is at the minimum distance or static.
    // Otherwise the follow-up is dropped and a new attack is picked as usual.
    if (next && (IsRanged(next) || atMinRangedDistance || isStatic)) {
        // Only the chain key raises this flag, with which CheckDoChainedAttack starts the attack
        // as soon as the monster is ready. An earlier request that is still waiting is kept.
        waitingForChainedAttack = waitingForChainedAttack || chained;
        attackTargets.ClearUnattackable();
        // Targets carry over only from one melee attack to another, and only those that can still
        // be attacked.
        if (IsRanged(&ended) || IsRanged(next) || !attackTargets.HasTargets())
            attackTargets.Clear();
        currentAttack = next->Copy();
        return;
    }
    TryPickNewAttack();
    if (!IsAlive())
        return; // its last projectile arrived after its death
    if (def->InstaWipeAfterAttack)
        parentArea->AreaFailed();
    if (def->InstaWipeAfterAttack || def->DieAfterDamageHeroImmediate)
        CheckDieAfterDamageHero();
}

// Entries are matched by the address of their definition, not by id, so a copy of an attack
// removes nothing. Without for_time the removal is final. With it, the attack returns to the end
// of the lists it was taken from.
void Monster::RemoveFromAvailable(const AttackDef& attack, const Json& details)
{
    Ref<MonsterAttack> removed;
    const auto removeFrom = [&](Attacks& attacks) {
        const auto found = std::ranges::find_if(
            attacks, [&attack](const MonsterAttack* entry) { return &entry->GetAttackDef() == &attack; });
        if (found == attacks.end())
            return false;
        removed = *found;
        attacks.erase(found);
        return true;
    };
    const bool melee = removeFrom(meleeAttacks);
    const bool ranged = removeFrom(rangedAttacks);
    if (!removed || !details.Has("for_time"_sym))
        return;
    const auto restore = [this, removed, melee, ranged, life = Weak<MonsterTarget>(targetReference)] {
        // The attack returns only if the monster still has the targetReference it had at the
        // removal, so a new one doesn't inherit it.
        if (life.Get() != targetReference.Get())
            return;
        if (melee)
            meleeAttacks.push_back(removed);
        if (ranged)
            rangedAttacks.push_back(removed);
    };
    New<engine::SimpleTimer>(static_cast<float>(SafeRead::Int(details, "for_time"_sym)), Bind(this, restore));
}

bool Monster::CheckDoChainedAttack()
{
    // If a condition fails, the flag stays up and the next call tries again. It is lowered before
    // the attack starts, so one request gives one attack.
    if (!waitingForChainedAttack || InAttackingAnimation() || !isInRangeOfAttackTarget || !IsAlive() || !active
        || controller.Transitioning() || !attackTargets.HasTargets())
        return false;
    waitingForChainedAttack = false;
    ActivateCurrentAttack();
    return true;
}

// --- Targets

void Monster::UpdateAttackTarget()
{
    if (!currentAttack) // there was none that it could use
        TryPickNewAttack();
    // Targets don't change in the middle of an attack or a push.
    if (InPushBack() || InAttackingAnimation())
        return;
    if (currentAttack) {
        FindPossibleTargets();
        // Only the frontmost slot has to be in reach; if it is, the whole set is taken.
        if (FormationSlot* best = Frontmost(possibleTargets); best && IsInRangeToAttackTarget(*best))
            TakePossibleTargets(*best);
    }
    if (path.Complete && !attackTargets.HasTargets() && animation != "hit"_sym)
        SetDefaultWalkTarget();
}

void Monster::FindPossibleTargets()
{
    // Targets it already has are kept, so a new search needs them to be cleared first.
    // currentAttack must be set here.
    possibleTargets = attackTargets.Targets();
    if (!possibleTargets.empty())
        return;
    const AttackTarget rule = currentAttack->Target;
    const Formation& formation = controller.GetFormation();
    const auto take = [&](const auto& found) { possibleTargets.assign(found.begin(), found.end()); };
    // Only heroes who can still be imprisoned are offered. If that yields no target, the general
    // rule below is used.
    if (currentAttack->ID == imprisoningAttack) {
        std::vector<FormationSlot*> free;
        std::ranges::copy_if(formation.Slots(), std::back_inserter(free),
            [](const FormationSlot* slot) { return CanBeImprisoned(*slot); });
        take(formation.GetAttackTargets(*currentAttack, rule, {}, free));
    }
    if (!possibleTargets.empty())
        return;
    if (AttackDef::IsMultiSlotTarget(rule))
        take(formation.GetAttackTargets(*currentAttack, rule));
    else if (FormationSlot* slot = formation.GetAttackTarget(rule))
        possibleTargets.push_back(slot);
}

void Monster::TakePossibleTargets(FormationSlot& best)
{
    const AttackTarget rule = currentAttack->Target;
    const bool several = AttackDef::IsMultiSlotTarget(rule);
    // Taunts redirect only attacks meant for one slot; one that hits several keeps its whole set.
    if (possibleTargets.size() == 1 && IsForOneSlot(rule)) {
        if (X() < 0)
            MoveMonsterToMeleePosition(best);
        if (FormationSlot* slot = ReverseTauntTarget(rule))
            possibleTargets = {slot};
        if (FormationSlot* slot = TauntTarget(rule)) // a taunt counts for more than a reverse taunt
            possibleTargets = {slot};
    }
    // Equal lists mean that nothing has changed. Going on would lower the range flag and send a
    // monster that has arrived on its way again.
    if (possibleTargets == attackTargets.Targets())
        return;
    attackTargets.Clear();
    for (FormationSlot* slot : possibleTargets)
        attackTargets.AddTarget(*slot);
    if (!several)
        for (std::int32_t more = currentAttack->NumTargetsBase - 1; more > 0; --more)
            if (FormationSlot* slot = controller.GetFormation().GetAttackTarget(rule, attackTargets.Targets()))
                attackTargets.AddTarget(*slot);
    isInRangeOfAttackTarget = false;
    UpdateAtMinRangedDistance();
    GotoAttackTarget();
}

void Monster::RemoveCurrentAttackTarget()
{
    if (!attackTargets.HasTargets())
        return;
    attackTargets.Clear();
    isInRangeOfAttackTarget = false;
}

bool Monster::HasTargetableTarget() const
{
    return std::ranges::any_of(attackTargets.Targets(), &FormationSlot::ContainsTargetableHero);
}

void Monster::CheckTargetsLost()
{
    if (attackTargets.HasTargets() && !HasTargetableTarget() && !InAttackingAnimation()
        && !moveAfterTargetKilledDelay.Active() && !pauseAttacks)
        moveAfterTargetKilledDelay.Start(
            engine::Utils::RandomFloatInRange(0.1f, 3), Bind<&Monster::MoveOnToNewTarget>(this));
}

void Monster::MoveOnToNewTarget()
{
    atMinRangedDistance = false;
    // Things may have changed during the delay: the monster can have died or a hero can be
    // targetable again, and then it stays.
    if (!IsAlive() || !attackTargets.HasTargets() || HasTargetableTarget())
        return;
    // The old targets have to go, as FindPossibleTargets would keep returning them. The monster
    // then walks towards the left at its own height and can find new ones on the way.
    RemoveCurrentAttackTarget();
    SetTarget({-100, std::trunc(Y())}, {}, "walk"_sym);
}

// --- Place and range

float Monster::GetTargetX(const FormationSlot* slot) const
{
    // Without a slot the right edge of the formation serves as the target.
    if (!slot)
        return controller.GetFormation().FormationBounds().Right();
    return def->AttackAtCenter ? slot->SlotBasePosition().x : static_cast<float>(slot->AttackX());
}

float Monster::GetTargetY(const FormationSlot* slot) const
{
    if (!slot)
        return Y();
    return def->AttackAtCenter ? slot->SlotBasePosition().y : static_cast<float>(slot->AttackY());
}

float Monster::GetAttackOffsetX(const AttackDef* attack) const
{
    // The animation's own offset comes before the definition's. An offset of 40 at scale 1.5
    // becomes 60, and a random part of 5 then makes 65; the random part isn't scaled. The absolute
    // value is needed because the x scale is negative for an unflipped figure.
    float offset = static_cast<float>(
        SafeRead::Int(AnimationData(attack), "target_offset_x"_sym, static_cast<std::int32_t>(def->AttackOffset.x)));
    if (def->AttackOffsetIncludeScale)
        offset *= std::abs(graphic->ScaleX());
    if (!attack || def->StaticAttackOffset)
        return offset;
    return offset + (IsRanged(attack) ? randomRangedOffset : randomMeleeOffset.x);
}

float Monster::AttackOffsetY() const
{
    float offset = static_cast<float>(SafeRead::Int(
        AnimationData(currentAttack), "target_offset_y"_sym, static_cast<std::int32_t>(def->AttackOffset.y)));
    if (def->AttackOffsetIncludeScale)
        offset *= std::abs(graphic->ScaleY());
    // Only melee attackers are spread in height.
    const bool random = currentAttack && !def->StaticAttackOffset && !CurrentAttackRanged();
    return random ? offset + randomMeleeOffset.y : offset;
}

float Monster::MaxMeleeAttackDistance() const
{
    return std::max(static_cast<float>(MAX_MELEE_DISTANCE), GetAttackOffsetX(currentAttack));
}

bool Monster::IsInRangeToAttackTarget(const FormationSlot& slot) const
{
    // With a reach of 100 and a target at x 400, a melee monster can take the target from x 500
    // on. One that has passed the target has a negative distance and is in range too.
    return currentlyStatic || CurrentAttackRanged() || def->GoToTargetImmediately
        || MaxMeleeAttackDistance() >= X() - GetTargetX(&slot);
}

void Monster::UpdateAttackInRange()
{
    // This only raises the flag; it is lowered when the targets are replaced or removed.
    if (isInRangeOfAttackTarget)
        return;
    const bool ranged = CurrentAttackRanged();
    const float reachX = ranged && !def->RangedUsesAttackOffset ? screenReach : GetAttackOffsetX(currentAttack);
    const float reachY = ranged ? screenReach : meleeReachY;
    const FormationSlot* first = attackTargets.FirstTarget();
    // The x distance has no absolute value, so a monster left of its target is in range as well. A
    // static melee monster counts as in range even without a target, while a static ranged one
    // needs a target within reach.
    if ((first && std::abs(Y() - (GetTargetY(first) + AttackOffsetY())) <= reachY && X() - GetTargetX(first) <= reachX)
        || (currentlyStatic && !ranged))
        isInRangeOfAttackTarget = true;
}

std::int32_t Monster::GetMinRangedX() const
{
    float distance = MIN_RANGED_DISTANCE;
    if (def->RangedUsesAttackOffset)
        distance = def->AttackOffset.x;
    else if (!meleeAttacks.empty())
        distance = std::max(distance, GetAttackOffsetX(&meleeAttacks.front()->GetAttackDef()));
    // The place is never left of the formation's right edge, which alone counts when there is no
    // target. With a distance of 200, a target at 300, the edge at 450 and a random offset of 12.7
    // the result is 500 + 12 = 512; both parts are cut to whole numbers before they are added.
    const float x = attackTargets.HasTargets() ? distance + GetTargetX(attackTargets.FirstTarget()) : 0;
    return static_cast<std::int32_t>(randomRangedOffset)
        + static_cast<std::int32_t>(std::max(x, controller.GetFormation().FormationBounds().Right()));
}

}
