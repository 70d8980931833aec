/*
 * Counts the stacks of an effect, either by its own triggers or as a copy of another upgrade's
 * count. Hits, removals, resets and copies end in SetStackCount, which limits the number, runs the
 * actions for reaching the maximum, tells listeners, saves and starts the timer. Activate connects
 * either the triggers or the copied stacks, and Deactivate disconnects them. The count is a
 * double, so fractions survive between changes, while StackCount gives the rounded number.
 */
#include "game/effects/keys/effect_stacks.h"

#include "base/text.h"
#include "engine/core/simple_timer.h"
#include "engine/core/util/utils_random.h"
#include "engine/foundation/safe_read.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/effects/effect_def.h"
#include "game/defs/heroes/upgrade_def.h"
#include "game/effects/actions/effect_action_parser.h"
#include "game/effects/actions/game_action.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/effect_key.h"
#include "game/effects/keys/effect_key_handler.h"
#include "game/effects/keys/effect_requirement.h"
#include "game/effects/keys/effect_stack_info.h"
#include "game/effects/keys/effect_trigger_handler.h"
#include "game/user/account/user_data.h"
#include "game/user/features/user_hero_handler.h"
#include "game/user/party/user_instance_hero_handler.h"
#include "game/user/party/user_instance_objective_handler.h"

namespace game
{

namespace
{

// "monster_killed,5" as a name and its parameters.
struct TriggerText {
    explicit TriggerText(std::string_view text)
    {
        // "monster_killed,5" gives the name "monster_killed" and one parameter, "5". At least one
        // part is needed, since the first is taken without a check.
        const std::vector<std::string_view> parts = base::Split(text, ",");
        name = Symbol(parts.front());
        // Copied into strings, because the parts are only views into `text`.
        parameters.assign(parts.begin() + 1, parts.end());
    }
    Symbol name;
    std::vector<std::string> parameters;
};

}

// Another trigger, with what it does to the count.
class EffectStacks::AdditionalTrigger : public base::Object
{
public:
    AdditionalTrigger(EffectStacks& stacks, const EffectStackInfo::AdditionalTrigger& from)
        : stacks(stacks),
          from(from),
          Handler(New<EffectTriggerHandler>(stacks.controller, stacks.GetEffect(), stacks.effectHandler))
    {
        Handler->OnTrigger.Add(Bind<&AdditionalTrigger::Hit>(this));
    }

    void Activate()
    {
        const TriggerText trigger(from.Event.Trigger.value_or(""));
        Handler->Activate(trigger.name, trigger.parameters, from.Event.Data);
    }

private:
    // Only the adding actions use `count`; the others take their size from the action's data.
    // Nothing changes while the stacks are held at the maximum.
    void Hit(std::int32_t count)
    {
        if (stacks.IsHeldAtMax())
            return;
        const Json& action = from.Action;
        const auto type = SafeRead::GetSymbol(action, "type"_sym);
        const bool user = EffectTriggerHandler::IsUserActionTrigger(Symbol(from.Event.Trigger.value_or("")));
        const double before = stacks.stackCount;
        if (type == "add_stack"_sym || type == "add_stacks"_sym)
            stacks.AddStackCount(count);
        else if (type == "reduce"_sym
            || (type == "reduce_chance"_sym && SafeRead::Double(action, "chance"_sym) >= engine::Utils::RandomDouble()))
            stacks.SetStackCount(std::max(0.0, before - SafeRead::Int(action, "stacks"_sym)), Tell::Listeners, user);
        else if (type == "reduce_percent"_sym)
            stacks.SetStackCount(before * (1 - SafeRead::Double(action, "percent"_sym) / 100), Tell::Listeners, user);
        else if (type == "reset"_sym || type == "reset_stacks"_sym)
            stacks.SetStackCount(0, Tell::Listeners, user);
        else if (type == "reset_timer"_sym && stacks.triggerHandler)
            stacks.triggerHandler->ResetStackOnTimerTime();
    }

    EffectStacks& stacks; // the owner
    // An own copy, because SetAdditionalTriggers passes entries of a temporary list.
    EffectStackInfo::AdditionalTrigger from;

public:
    const Ref<EffectTriggerHandler> Handler;
};

EffectStacks::EffectStacks(Effect& effect, EffectStackInfo& info, EffectKeyHandler* effectHandler)
    : effect(&effect),
      effectHandler(effectHandler),
      controller(effect.Controller()),
      info(&info),
      minStacks(info.MinStacks),
      maxStacks(info.MaxStacks)
{
    // Copied stacks get no triggers of their own; their count follows the other upgrade's.
    if (!info.UseUpgradeStacks) {
        EffectKeyCollection* const bonuses = effect.EffectBonuses();
        triggerHandler
            = New<EffectTriggerHandler>(controller, effect, effectHandler, bonuses ? bonuses->Owner() : nullptr, this);
        triggerHandler->OnTrigger.Add(Bind<&EffectStacks::TriggerFired>(this));
        for (const EffectStackInfo::AdditionalTrigger& trigger : info.AdditionalTriggers)
            additionalTriggers.push_back(New<AdditionalTrigger>(*this, trigger));
    }
    // SetStackCount lifts the number to the minimum: with 0 initial stacks and a minimum of 2,
    // counting begins at 2.
    if (info.InitialStacks > 0 || info.MinStacks.value_or(0) > 0)
        SetStackCount(static_cast<double>(info.InitialStacks));
    // Comes after the initial stacks, so that a saved count replaces them. The maximum has no
    // bonuses yet at this point; Restore remembers a saved count that is too high for it.
    if (info.SaveStacksInAdventureData && controller)
        ReadSavedCount();
    UpdateDescriptionData();
}

// Needs a controller, so SetStackCount, which also runs without one, checks for it before calling
// this.
ActiveCampaignEventDispatcher& EffectStacks::Events() const
{
    return controller->ActiveCampaign().EventDispatcher();
}

void EffectStacks::Activate()
{
    if (active)
        return;
    active = true;
    // A copy takes neither triggers nor maximum updates, so the rest is skipped.
    if (info->UseUpgradeStacks) {
        SetCopyStack();
        UpdateDescriptionData();
        return;
    }
    ActivateTriggers();
    durationPrevented = false;
    if (EffectKeyCollection* const bonuses = effect->EffectBonuses())
        whileActive(*bonuses, "prevent_upgrade_stack_reset"_sym, Bind<&EffectStacks::PreventResetChanged>(this));
    if (info->AreaChangeResetsStacks)
        whileActive(Events().AreaChanged, Bind<&EffectStacks::AreaChanged>(this));
    whileActive(effect->OnMaxStacksUpdated, Bind<&EffectStacks::MaxStacksUpdated>(this));
    // The constructor took the maximum without bonuses and the subscription reports only later
    // changes, so the current value is fetched once by hand.
    MaxStacksUpdated();
    UpdateDescriptionData();
}

void EffectStacks::Deactivate(UnapplyReason reason)
{
    if (!active)
        return;
    active = false;
    // The count survives a deactivation for any other reason. Even when cleared, it doesn't fall
    // below the minimum.
    if (info->ClearStacksOnDeactivate && reason == UnapplyReason::Removed)
        SetStackCount(0);
    Events().FireFormationAbilityStacksChanged(*this);
    ClearCopyStack();
    whileActive.Clear();
    if (triggerHandler)
        triggerHandler->Deactivate();
    for (const Ref<AdditionalTrigger>& trigger : additionalTriggers)
        trigger->Handler->Deactivate();
}

// --- The count

std::int64_t EffectStacks::StackCount() const
{
    // As a double, `most` becomes 2^63, one more than the largest integer. Comparing with >=
    // therefore catches a count that wouldn't fit, for which the cast would be undefined.
    constexpr auto most = std::numeric_limits<std::int64_t>::max();
    const double rounded = std::nearbyint(stackCount);
    return rounded >= static_cast<double>(most) ? most : static_cast<std::int64_t>(rounded);
}

std::optional<std::int64_t> EffectStacks::MaxStacks() const
{
    return maxStacks ? std::optional(static_cast<std::int64_t>(*maxStacks)) : std::nullopt;
}

// `tell` silences only the campaign's stack events: OnStacksUpdated and OnStacksTriggered fire in
// either case. It doesn't ask IsHeldAtMax, which is left to the callers.
void EffectStacks::SetStackCount(double stacks, Tell tell, bool userAction)
{
    // The maximum is applied last and so wins over a higher minimum: with a minimum of 5 and a
    // maximum of 3 the count is 3.
    if (minStacks)
        stacks = std::max(stacks, *minStacks);
    if (maxStacks)
        stacks = std::min(stacks, *maxStacks);
    // An unchanged count brings no events and doesn't refresh the timer; TriggerHit does that
    // itself for hits at the maximum.
    if (stacks == stackCount)
        return;
    // A new count replaces the saved one that was too high; Restore sets `unfitting` again if it
    // is still needed.
    unfitting.reset();
    // Asked before the change, because the timer must know whether the stacks were at the maximum
    // already, not whether they have just reached it.
    const bool wasMaxed = IsMaxed();
    const double before = std::exchange(stackCount, stacks);
    // May itself alter the count, so the change is worked out afterwards: going from 9 to a
    // maximum of 10 with ResetOnMaxStacks gives 0 and a change of -9.
    CheckMaxStacksEffects();
    const double change = stackCount - before; // listeners may change it again

    UpdateDescriptionData();
    OnStacksUpdated(userAction);
    if (tell == Tell::Listeners && controller) {
        Events().FireEffectStacksChanged(*this, change);
        if (effect->Def().IsFormationAbility) {
            Events().FireFormationAbilityStacksChanged(*this);
            if (maxStacks && stackCount == *maxStacks)
                Events().FireFormationAbilityStacksMaxed(*this);
        }
    }
    if (controller) {
        controller->ActiveCampaign().DisplayValuesUpdated();
        if (info->SaveStacksInAdventureData)
            SaveCount();
    }

    if (stackDuration && !durationPrevented && stackCount > 0)
        StartStackTimer(wasMaxed);
    effect->FireDescriptionUpdated();
    OnStacksTriggered();
}

void EffectStacks::AddStackCount(std::int32_t stacks)
{
    // Drops a fraction before adding: 7.5 and 2 more make 9.
    SetStackCount(std::trunc(stackCount) + stacks);
}

void EffectStacks::RemoveStacks(std::int64_t count)
{
    if (!IsHeldAtMax())
        SetStackCount(std::max(0.0, stackCount - static_cast<double>(count)));
}

void EffectStacks::ClearStackCount(Tell tell)
{
    // The minimum still applies, so "cleared" can mean a count above 0.
    if (!IsHeldAtMax())
        SetStackCount(0, tell);
}

void EffectStacks::UpdateDescriptionData()
{
    if (info->SetStackCountForDescription)
        effect->CustomDescriptionData().Set("stack_count"_sym, StackCount());
}

void EffectStacks::AreaChanged()
{
    ClearStackCount();
}

// --- The count in the saved adventure, under the effect's id

void EffectStacks::SaveCount() const
{
    Json& saved = controller->GameInstance().ObjectiveHandler().AdventureSpecificData();
    // Works on a copy that is put back below; the first save finds no dictionary and begins an
    // empty one.
    Json counts = saved["effect_stacks"_sym];
    if (!counts.AsDictionary())
        counts = Json::Dictionary();
    // A saved count above the present maximum is written back in full, so it isn't lost before the
    // bonuses that allow it are there.
    counts.Set(base::Concat(effect->Def().ID), unfitting.value_or(stackCount));
    saved.Set("effect_stacks"_sym, std::move(counts));
    UserData::Instance().IsDirty = true;
}

void EffectStacks::ReadSavedCount()
{
    const Json& counts = controller->GameInstance().ObjectiveHandler().AdventureSpecificData()["effect_stacks"_sym];
    if (const auto count = counts[base::Concat(effect->Def().ID)].As<std::int32_t>())
        Restore(*count);
}

// With 12 saved and a maximum of 10, the count becomes 10 and `unfitting` 12. When
// MaxStacksUpdated later finds a maximum of 15, it calls this again and the count becomes 12.
void EffectStacks::Restore(double saved)
{
    SetStackCount(saved);
    if (!maxStacks || saved <= *maxStacks)
        return;
    unfitting = saved;
    // SetStackCount may have just saved the limited count, so the full one is written over it.
    SaveCount();
}

// --- The maximum

void EffectStacks::CheckMaxStacksEffects()
{
    // Compares the rounded count, so 9.6 reaches a maximum of 10 and is then set to exactly 10.
    if (!maxStacks || *maxStacks != static_cast<double>(StackCount()))
        return;
    stackCount = *maxStacks;
    // Without a controller there are no actions to run, but the reset below still takes place.
    const std::span<const Json> actions = controller ? info->OnMaxStacks.Items() : std::span<const Json>();
    for (std::size_t i = 0; i < actions.size(); ++i) {
        if (const auto text = actions[i]["global_effect"_sym].AsText()) {
            const EffectActionParser parser(*text, nullptr);
            if (const Ref<GameAction> action = parser.GetAction(&controller->ActiveCampaign()))
                action->Execute(*controller, false);
        }
        if (actions[i].Has("add_effect"_sym))
            AddMaxStacksEffect(i, actions[i]["add_effect"_sym]);
    }
    // Written directly, since SetStackCount is what calls this method and tells listeners about
    // the result afterwards.
    if (info->ResetOnMaxStacks)
        stackCount = 0;
}

void EffectStacks::AddMaxStacksEffect(std::size_t index, const Json& action)
{
    // One slot for each entry of the action list, so its definition is made from the text once and
    // used again whenever the maximum is reached. An entry that gave no definition is tried again
    // next time.
    if (index >= maxStacksEffects.size())
        maxStacksEffects.resize(index + 1);
    Ref<EffectDef>& def = maxStacksEffects[index];
    if (!def)
        def = EffectDef::GetEffectDefFromString(action["effect_string"_sym].AsText().value_or(""), action);
    if (!def)
        return;
    Hero* const owner = effect->Owner();
    const Ref<Effect> added = New<Effect>(controller, owner, def, owner);
    added->RemoveOnFinish();
    added->CheckRequirementsAndApply();
}

void EffectStacks::SetBaseMaxStacks(std::int64_t most)
{
    // `info` is shared with other effects of the same definition; only this one recalculates at
    // once, the others when their own MaxStacksUpdated runs.
    info->BaseMaxStacks = info->MaxStacks = most;
    MaxStacksUpdated();
}

void EffectStacks::SetMaxStacks(std::int64_t most)
{
    // Changes this object alone. If the rules have a maximum, the next MaxStacksUpdated replaces
    // this value.
    maxStacks = static_cast<double>(most);
    if (stackCount > *maxStacks)
        SetStackCount(*maxStacks);
}

void EffectStacks::MaxStacksUpdated()
{
    if (info->UseUpgradeStacks || !info->MaxStacks)
        return;
    const std::optional<double> before
        = std::exchange(maxStacks, static_cast<double>(effect->GetBuffedMaxStacks(*info->MaxStacks)));
    // Another try for the saved count that was too high. While held at the maximum, the count
    // follows the new maximum up or down instead.
    if (unfitting && !IsHeldAtMax())
        Restore(*unfitting);
    else
        SetStackCount(IsHeldAtMax() ? *maxStacks : std::min(stackCount, *maxStacks));
    // An empty optional compares as less than any number, so getting a first maximum counts as
    // raising it.
    if (maxStacks > before)
        OnMaxStacksRaised();
}

void EffectStacks::ForceMaxedForSeconds(float seconds)
{
    if (!maxStacks)
        return;
    SetStackCount(*maxStacks);
    if (!maxedTimer) {
        maxedTimer = New<engine::SimpleTimer>();
        maxedTimer->PlayCondition = Bind<&OstvarsGameController::ShouldGameTimersRun>(controller);
    }
    // No callback is needed at the end: IsHeldAtMax turns false once the timer stops, and the
    // stacks count normally again from there.
    maxedTimer->Start(seconds, {});
}

bool EffectStacks::IsHeldAtMax() const
{
    return maxedTimer && maxedTimer->Active();
}

// --- The time that stacks last

void EffectStacks::RecalculateTimer()
{
    // Stays none for copies and for stacks without a duration, and the callers of StartStackTimer
    // then start no timer. A timer already running isn't changed here.
    if (!info->UseUpgradeStacks && info->StackDuration)
        stackDuration = static_cast<float>(effect->GetBuffedEffectTime(*info->StackDuration));
}

bool EffectStacks::HasActiveTimer() const
{
    return stackTimer && stackTimer->Active();
}

float EffectStacks::TimeLeft() const
{
    return HasActiveTimer() ? stackTimer->TimeLeft() : 0;
}

// `stackDuration` has the effect's bonuses already; they count twice here, as the balance of all such effects expects.
void EffectStacks::StartStackTimer(bool atMax, std::optional<float> minimumTime)
{
    if (!stackTimer) {
        stackTimer = New<engine::SimpleTimer>();
        stackTimer->PlayCondition = Bind<&OstvarsGameController::ShouldGameTimersRun>(controller);
        stackTimer->OnSecondsChanged.Add(Bind<&EffectStacks::UpdateTimerSeconds>(this));
    }
    // A minimum time never shortens the remaining time: with a minimum of 5 seconds, 8 left stay 8
    // and 3 left become 5.
    const float time = minimumTime ? std::max(*minimumTime, TimeLeft())
                                   : static_cast<float>(effect->GetBuffedEffectTime(*stackDuration));
    if (!stackTimer->Active())
        stackTimer->Start(time, Bind<&EffectStacks::StackDurationReset>(this));
    else if (!(maxStacks && atMax && !info->DurationResetsAtMax))
        stackTimer->SetTime(time);
}

void EffectStacks::StackDurationReset()
{
    if (effect && !durationPrevented)
        ClearStackCount();
}

void EffectStacks::UpdateTimerSeconds()
{
    if (effect && !info->UseUpgradeStacks)
        effect->FireDescriptionUpdated();
}

void EffectStacks::PreventResetChanged()
{
    const EffectKeyCollection* const bonuses = effect->EffectBonuses();
    durationPrevented = bonuses
        && bonuses
               ->GetEffectsByKey(
                   "prevent_upgrade_stack_reset"_sym, ParentMode::IncludeParents, &controller->ControllerQueryParams())
               .Any();
    // Stopping the timer keeps the stacks for as long as a key prevents the reset. Once none does,
    // the duration begins anew and not from the time that was left.
    if (durationPrevented) {
        if (stackTimer)
            stackTimer->Stop();
    } else if (!HasActiveTimer() && stackDuration)
        StartStackTimer(IsMaxed());
}

// --- Triggers

void EffectStacks::ActivateTriggers()
{
    // Stacks counted by hand have no trigger, and their handler stays inactive. `stackTrigger` is
    // remembered for TriggerHit.
    if (info->StackTrigger.Trigger) {
        const TriggerText trigger(*info->StackTrigger.Trigger);
        stackTrigger = trigger.name;
        triggerHandler->Activate(trigger.name, trigger.parameters, info->StackTrigger.Data);
    }
    for (const Ref<AdditionalTrigger>& trigger : additionalTriggers)
        trigger->Activate();
}

void EffectStacks::TriggerHit(std::int64_t count, std::optional<float> minimumTime)
{
    if (IsHeldAtMax() || info->UseUpgradeStacks)
        return;
    for (const Ref<EffectRequirement>& requirement : info->StackTrigger.Requirements)
        if (!requirement->IsRequirementMet(controller, effect))
            return;
    const bool userAction = EffectTriggerHandler::IsUserActionTrigger(stackTrigger);
    // The hit then counts from 0: with 3 stacks and a hit worth 1, the result is 1, or the minimum
    // if that is higher.
    if (info->AnyStackResets)
        SetStackCount(0, Tell::Listeners, userAction);
    const bool wasMaxed = IsMaxed();
    // At the maximum a hit is worth the other ability's stacks only if it can still refresh a
    // duration; otherwise they aren't spent.
    if (stackTrigger == "stack_from_stacks"_sym && (!wasMaxed || stackDuration))
        triggerHandler->SpendRequiredStacks();
    if (!IsMaxed()) {
        // A base amount of 2, a count of 3 and a factor of 1.5 add 9 stacks. Fractions are
        // dropped: 1 stack with that factor stays 1.
        const double added = ExtraStacksFactor() * static_cast<double>(info->BaseStackAmount * count);
        SetStackCount(stackCount + std::floor(added), Tell::Listeners, userAction);
    }
    // At the maximum the count doesn't change and SetStackCount isn't called, so the timer has to
    // be refreshed here.
    if (stackDuration && !durationPrevented)
        StartStackTimer(wasMaxed, minimumTime);
    effect->FireDescriptionUpdated();
    OnStacksTriggered();
}

// Draws for each "chance_for_extra_stacks" key whether it multiplies the new stacks.
double EffectStacks::ExtraStacksFactor() const
{
    double factor = 1;
    if (const EffectKeyCollection* const bonuses = effect->EffectBonuses())
        for (const EffectKey* const key : bonuses->GetEffectsByKey(
                 "chance_for_extra_stacks"_sym, ParentMode::IncludeParents, &controller->ControllerQueryParams())) {
            const auto chance = static_cast<double>(key->GetDefaultComputedAmount("chance"_sym));
            // Each key draws for itself and the chance is in percent: 25 succeeds on a draw below
            // 0.25. If keys with 2 and 3 both succeed, the factor is 6.
            if (engine::Utils::RandomDouble() < chance / 100)
                factor *= SafeRead::Double(key->Data(), "mult"_sym);
        }
    return factor;
}

void EffectStacks::SetAdditionalTriggers(const Json& data)
{
    // Data without the key leave the present triggers alone, while an empty list removes them.
    if (!data.Has("more_triggers"_sym))
        return;
    // The old handlers are deactivated before they are let go, so that their hits don't go on
    // changing the count.
    for (const Ref<AdditionalTrigger>& trigger : additionalTriggers)
        trigger->Handler->Deactivate();
    additionalTriggers.clear();
    for (const EffectStackInfo::AdditionalTrigger& from :
        EffectStackInfo::ReadAdditionalTriggers(data["more_triggers"_sym])) {
        additionalTriggers.push_back(New<AdditionalTrigger>(*this, from));
        // While inactive they are only stored; Activate starts them later.
        if (active)
            additionalTriggers.back()->Activate();
    }
}

engine::SimpleTimer* EffectStacks::GetAdditionalTriggerTimer() const
{
    for (const Ref<AdditionalTrigger>& trigger : additionalTriggers)
        if (engine::SimpleTimer* const timer = trigger->Handler->GetTimer())
            return timer;
    return nullptr;
}

// --- Copies of another ability's stacks

void EffectStacks::SetCopyStack()
{
    ClearCopyStack();
    std::int32_t upgrade = info->UseUpgradeStacks->UpgradeID;
    // Below 1 means the upgrade that the effect comes from. If the source is no upgrade, the
    // number stays as it is.
    if (upgrade < 1)
        if (const UpgradeDef* const source = OstvarsObjects::GetThisAs<UpgradeDef>(effect->Source()))
            upgrade = source->ID;
    copied = controller->GameInstance().HeroHandler().GetActiveUpgradeEffectStacks(
        upgrade, info->UseUpgradeStacks->EffectIndex);
    // A hero who chooses his specializations anew gets other stacks.
    whileCopying(Events().UpgradePurchased, Bind<&EffectStacks::UpgradePurchased>(this));
    if (copied) {
        whileCopying(copied->OnStacksUpdated, Bind<&EffectStacks::CopyStacks>(this));
        whileCopying(copied->OnStacksTriggered, Bind<&EffectStacks::CopiedStacksTriggered>(this));
        // The subscription brings only later updates, so the present count is copied right away.
        CopyStacks(true);
    } else
        ClearStackCount(Tell::Nobody);
}

void EffectStacks::ClearCopyStack()
{
    whileCopying.Clear();
    copied = nullptr;
}

void EffectStacks::CopyStacks(bool userAction)
{
    // Copies the rounded count, so 7.5 arrives as 8, and doesn't fire the campaign's stack events
    // for the copy.
    if (copied)
        SetStackCount(static_cast<double>(copied->StackCount()), Tell::Nobody, userAction);
}

void EffectStacks::UpgradePurchased(ActiveCampaignData&, UpgradeDef& upgrade)
{
    if (upgrade.ID == info->UseUpgradeStacks->UpgradeID)
        SetCopyStack();
}

// --- Stacks of others

std::optional<std::int64_t> EffectStacks::GetStackCount(
    OstvarsGameController*, UpgradeDef& upgrade, std::optional<std::int32_t> effectIndex)
{
    // The result is none when the user lacks the hero or the hero has no such stacks, which
    // differs from stacks that stand at 0.
    const Hero* const hero
        = upgrade.HeroID != 0 ? UserData::Instance().HeroHandler().GetHeroByID(upgrade.HeroID) : nullptr;
    const EffectStacks* const stacks = hero ? hero->GetUpgradeEffectStacks(upgrade.ID, effectIndex) : nullptr;
    return stacks ? std::optional(stacks->StackCount()) : std::nullopt;
}

std::optional<std::int64_t> EffectStacks::GetGlobalEffectStackCount(OstvarsGameController* controller, Symbol key)
{
    // The first key found whose handler has stacks decides; counts of several keys aren't added
    // up.
    if (controller)
        for (const EffectKey* const found : controller->ActiveCampaign().EffectKeys().GetEffectsByKey(
                 key, ParentMode::DontIncludeParents, &controller->ControllerQueryParams()))
            if (const EffectStacks* const stacks = found->ParentEffectKeyHandler().Stacks())
                return stacks->StackCount();
    return {};
}

}
