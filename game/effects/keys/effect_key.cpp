/*
 * Represents an effect's key on one target: its bonuses, its time limit and the ability handlers
 * that belong to it alone. Data and source come from the parent handler and effect, while the
 * target, the controller and the collections are set from outside; the controller must be there
 * before a time limit or timed action. Changes to bonuses are passed on to the matching effect and
 * the key's own handlers. When the time is up, the key asks the campaign to remove it. Stacking
 * either lengthens the running timer or leaves it alone.
 */
#include "game/effects/keys/effect_key.h"

#include "engine/core/simple_timer.h"
#include "engine/foundation/safe_read.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/formation/formation.h"
#include "game/battle/formation/formation_timed_action_handler.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/effects/effect_def.h"
#include "game/defs/effects/effect_key_def.h"
#include "game/defs/effects/i_effect_source.h"
#include "game/defs/heroes/attack_def.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/effects/core/active_effect_key_handler.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/effect_key_handler.h"
#include "game/effects/keys/effect_key_params.h"
#include "game/effects/keys/effect_key_timed_action.h"

#include <cmath>

namespace game
{

EffectKey::EffectKey(EffectKeyHandler& parent)
    : TimeStackType(parent.Def().TimeStackType),
      handler(&parent),
      effect(&parent.Parent()),
      name(parent.Key()),
      isFromFormationAbility(IsOutgoingFormationAbility(effect->Def(), effect->Source())),
      isPositionalAbility(effect->Def().IsPositionalFormationAbility())
{
    SetKeptByHandler(false);
}

// While the handler keeps the key, the key gives up its own hold on handler and effect, so that
// they don't keep each other alive. A new key starts out holding both.
void EffectKey::SetKeptByHandler(bool kept)
{
    keptHandler = kept ? nullptr : handler;
    keptEffect = kept ? nullptr : effect;
}

// The override, if set, beats IsFormationAbility in both directions, but without an upgrade as its
// source the effect never counts.
bool EffectKey::IsOutgoingFormationAbility(const EffectDef& def, IEffectSource* source)
{
    return def.UseOutgoingMultiplierOverride.value_or(def.IsFormationAbility)
        && OstvarsObjects::IsThis<UpgradeDef>(source);
}

IEffectSource* EffectKey::Source() const
{
    return effect->Source();
}

const Json& EffectKey::Data() const
{
    return handler->EffectData();
}

void EffectKey::SetController(OstvarsGameController* value)
{
    controller = value;
}

void EffectKey::SetTarget(IEffectOwner* value)
{
    target = value;
}

void EffectKey::AddCollection(IEffectOwner& owner)
{
    collections.emplace_back(&owner);
}

IEffectOwner* EffectKey::FirstCollection() const
{
    return collections.empty() ? nullptr : collections.front().Get();
}

bool EffectKey::Owned() const
{
    return owned;
}

void EffectKey::SetOwned(bool value)
{
    owned = value;
    EffectKeyCollection::ValuesChanged(Key());
}

bool EffectKey::BlockedByCondition() const
{
    return blockedByCondition;
}

void EffectKey::UpdateBlockedByCondition(bool blocked)
{
    blockedByCondition = blocked;
    EffectKeyCollection::ValuesChanged(Key());
}

bool EffectKey::IsEffectKeyAdded() const
{
    return isAdded;
}

void EffectKey::FireCustomEvent(Symbol event, const Json& data)
{
    // Goes over a copy, since a listener may change the collections. Owners that no longer exist
    // are skipped.
    for (const Weak<IEffectOwner>& owner : std::vector(collections))
        if (owner)
            owner->EffectKeys().FireEffectKeyCustomEvent(*this, event, data);
}

// --- Bonuses

Quad EffectKey::BonusMult() const
{
    return bonusMult;
}

Quad EffectKey::BonusAdditive() const
{
    return bonusAdditive;
}

void EffectKey::SetBonusMult(Quad value)
{
    SetBonus(value, bonusAdditive);
}

void EffectKey::SetBonusAdditive(Quad value)
{
    SetBonus(bonusMult, value);
}

// Both values are stored before anyone is told, so handlers compute from the new ones. Setting the
// two together here saves a second round of updates. The handlers are updated even if nothing
// changed; AmountUpdated is called only for a real change.
void EffectKey::SetBonus(Quad mult, Quad additive)
{
    const bool same = mult == bonusMult && additive == bonusAdditive;
    bonusMult = mult;
    bonusAdditive = additive;
    if (matchingEffect) {
        matchingEffect->SetStaticBonusMult(mult);
        matchingEffect->SetStaticBonusAdditive(additive);
    }
    // The copy holds a Ref to each handler, so one that is removed during the loop stays alive
    // until it ends.
    for (const Ref<ActiveEffectKeyHandler>& active : std::vector(activeHandlers))
        active->UpdateEffectAmount(GetDefaultComputedAmount());
    if (!same)
        AmountUpdated();
    RefreshIncomingFormationAbilities();
}

void EffectKey::AddAdditionalCalculation(AmountFunction calculation)
{
    additionalCalculations.push_back(std::move(calculation));
    EffectKeyCollection::ValuesChanged(Key());
}

// Takes out one match only, so a calculation added twice must be removed twice.
void EffectKey::RemoveAdditionalCalculation(const AmountFunction& calculation)
{
    const auto found = std::ranges::find(additionalCalculations, calculation);
    if (found != additionalCalculations.end())
        additionalCalculations.erase(found);
    EffectKeyCollection::ValuesChanged(Key());
}

// --- Time

double EffectKey::GetTimeLimit() const
{
    const Json& data = Data();
    if (SafeRead::Bool(data, "use_hero_base_attack_cooldown"_sym)) {
        const Hero* const hero = OstvarsObjects::GetThisAs<Hero>(Target());
        // A cooldown of 5 seconds with a multiplier of 2 gives 10, without the effect's time
        // bonuses. If the target is no hero or has no base attack, "for_time" counts instead.
        if (const AttackDef* const attack = hero ? hero->BaseAttack() : nullptr)
            return attack->CooldownTime() * SafeRead::Double(data, "base_attack_cooldown_multiplier"_sym, 1);
    }
    return data.Has("for_time"_sym) ? effect->GetBuffedEffectTime(SafeRead::Double(data, "for_time"_sym)) : 0;
}

void EffectKey::SetTimeLimit(double seconds)
{
    if (!timeLimit) {
        timeLimit = New<engine::SimpleTimer>();
        timeLimit->PlayCondition = Bind<&OstvarsGameController::ShouldGameTimersRun>(controller);
        if (effect->Def().IndividualTargetTimersDesc)
            timeLimit->OnSecondsChanged = Bind<&EffectKey::TimerSecondsChanged>(this);
    }
    // A running timer only gets the new time and keeps its callback; one that isn't active has to
    // be started with it.
    if (timeLimit->Active())
        timeLimit->SetTime(seconds);
    else
        timeLimit->Start(static_cast<float>(seconds), Bind<&EffectKey::TimeUp>(this));
}

void EffectKey::TimeUp()
{
    ActiveCampaignData& campaign = controller->ActiveCampaign();
    campaign.RemoveEffectKey(*this);
    // Comes after the removal, so that the values shown no longer count this key.
    campaign.DisplayValuesUpdated(handler->Def().IsDPSEffect ? AnimateDPSMode::Animate : AnimateDPSMode::Default);
}

void EffectKey::TimerSecondsChanged()
{
    effect->FireDescriptionUpdated();
}

bool EffectKey::HasTimer() const
{
    return timeLimit && timeLimit->Active();
}

// Rounds up, so 2.1 seconds left are shown as 3. Without a running timer it is 0.
std::int32_t EffectKey::TimeRemaining() const
{
    return HasTimer() ? static_cast<std::int32_t>(std::ceil(timeLimit->TimeLeft())) : 0;
}

void EffectKey::AddTimeLimitTime(float seconds)
{
    if (HasTimer())
        timeLimit->AddTime(seconds);
}

// Never shortens: with 4 seconds left, 10 raises it to 10, but 12 left stay 12.
void EffectKey::RaiseTimeTo(double seconds)
{
    if (HasTimer() && timeLimit->TimeLeft() < seconds)
        timeLimit->SetTime(seconds);
}

// More than a question: if the other key's stacking resets others, this key's timer is raised here
// and the answer is false, as there is nothing left to add. Otherwise both need "for_time" and the
// same kind of stacking.
bool EffectKey::CanAddStackTime(const EffectKey& other)
{
    if (AllowedStacking == EffectKeyAllowedStacking::SameEffectOnly
        && !Effect::KeysAreMatching(*handler, *other.handler))
        return false;
    if (EffectKeyDef::StackingResetsOthers(other.TimeStackType)) {
        RaiseTimeTo(other.GetTimeLimit());
        return false;
    }
    return Data().Has("for_time"_sym) && other.Data().Has("for_time"_sym)
        && other.TimeStackType != EffectKeyTimeStacking::None && other.TimeStackType == TimeStackType;
}

// The same test for a handler instead of a key. The time comes from its "for_time" alone, so a
// hero's base attack cooldown plays no part.
bool EffectKey::CanAddStackTime(const EffectKeyHandler& other)
{
    const std::optional<EffectKeyTimeStacking> stacking = other.GetEffectKeyParams().TimeStacking;
    if (!stacking || !other.EffectData().Has("for_time"_sym)
        || (AllowedStacking == EffectKeyAllowedStacking::SameEffectOnly && !Effect::KeysAreMatching(*handler, other)))
        return false;
    if (EffectKeyDef::StackingResetsOthers(*stacking)) {
        RaiseTimeTo(other.Parent().GetBuffedEffectTime(SafeRead::Double(other.EffectData(), "for_time"_sym)));
        return false;
    }
    return Data().Has("for_time"_sym) && *stacking != EffectKeyTimeStacking::None && *stacking == TimeStackType;
}

void EffectKey::AddStackingTime(const EffectKey& other)
{
    if (!timeLimit || TimeStackType != other.TimeStackType)
        return;
    // The key's own limit is used, not the other's. With a limit of 15 and 4 seconds left,
    // TimeReset gives 15 and TimeAdd 19.
    if (TimeStackType == EffectKeyTimeStacking::TimeReset)
        timeLimit->SetTime(GetTimeLimit());
    else if (TimeStackType == EffectKeyTimeStacking::TimeAdd)
        timeLimit->AddTime(static_cast<float>(GetTimeLimit()));
}

void EffectKey::AddTimerAction(float period, Ref<EffectKeyTimedAction> action)
{
    // The key keeps a reference of its own; the formation's list gets the other one and runs the
    // action.
    timerActions.push_back(action);
    controller->GetFormation().TimedActions().AddAction(period, std::move(action));
}

// --- Ability handlers

const std::vector<Ref<ActiveEffectKeyHandler>>& EffectKey::ActiveEffectHandlers(Keeper keeper) const
{
    return keeper == Keeper::Handler ? handler->ActiveEffectHandlers() : activeHandlers;
}

void EffectKey::AddActiveEffectKeyHandler(Ref<ActiveEffectKeyHandler> active, Keeper keeper)
{
    if (keeper == Keeper::Handler) {
        handler->AddActiveEffectKeyHandler(std::move(active));
        return;
    }
    // Set up before it is listed, so that SetBonus doesn't reach a handler that isn't ready.
    active->Setup(ParentEffect());
    activeHandlers.push_back(std::move(active));
}

void EffectKey::RemoveActiveEffectKeyHandler(ActiveEffectKeyHandler& active)
{
    // The list may hold the last reference, so this one keeps the handler alive until Remove has
    // run. A handler that isn't in the key's list is left to the parent handler.
    const Ref<ActiveEffectKeyHandler> kept = &active;
    if (std::erase(activeHandlers, kept) > 0)
        active.Remove();
    else
        handler->RemoveActiveEffectKeyHandler(active);
}

}
