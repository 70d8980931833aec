/*
 * Runs one effect: it builds key handlers from a definition, decides whether they may act, applies
 * them and takes them away again. CheckRequirementsAndApply leads through Evaluate to
 * EvaluateInWalk, which asks the requirements, applies or removes the keys, reports a switch and
 * renews the listeners. A shared set holds a running effect until End takes it out, so membership
 * also tells whether it has ended. Keys and listeners may end the effect in the middle of these
 * steps, which is why state is checked again after calls to them.
 */
#include "game/effects/core/effect.h"

#include "base/log.h"
#include "base/scoped.h"
#include "base/singleton.h"
#include "base/small_copy.h"
#include "base/text.h"
#include "engine/core/simple_timer.h"
#include "engine/core/util/utils_collections.h"
#include "engine/foundation/safe_read.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/formation/formation.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/effects/effect_def.h"
#include "game/defs/effects/effect_key_def.h"
#include "game/defs/effects/i_effect_owner.h"
#include "game/defs/effects/i_effect_source.h"
#include "game/defs/effects/level_effect.h"
#include "game/defs/heroes/hero_def.h"
#include "game/defs/heroes/upgrade_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/effects/keys/effect_apply_timer.h"
#include "game/effects/keys/effect_key.h"
#include "game/effects/keys/effect_key_handler.h"
#include "game/effects/keys/effect_key_params.h"
#include "game/effects/keys/effect_requirement.h"
#include "game/effects/keys/effect_stack_info.h"
#include "game/effects/keys/effect_stack_watcher.h"
#include "game/effects/keys/effect_stacks.h"
#include "game/effects/keys/simple_effect_source.h"
#include "game/effects/keys/source_grouped_effect_key_tracker.h"
#include "game/rules/game_rules.h"
#include "game/user/account/user_data.h"
#include "game/user/features/user_hero_handler.h"

#include <typeinfo>

namespace game
{

namespace
{

// Keeps every effect from its first application to its end, so that a maker may forget it.
struct RunningEffects : base::Object, base::Singleton<RunningEffects> {
    Set<Ref<Effect>> all;
};

// Derives a pool name from the source: level effects are unwrapped to what they came from, a named
// source gives its name, and others give their class name without the namespace.
Symbol PoolNameOf(IEffectSource* source)
{
    while (const LevelEffect* const perk = OstvarsObjects::GetThisAs<LevelEffect>(source))
        source = perk->Source;
    if (const SimpleEffectSource* const named = OstvarsObjects::GetThisAs<SimpleEffectSource>(source))
        return Symbol(named->Name());
    if (!source)
        return {};
    static Dictionary<const std::type_info*, Symbol> names; // hits make effects, and class names take time
    const base::Object& object = source->AsObject();
    Symbol& known = names[&typeid(object)];
    if (known.IsEmpty()) {
        const std::string name = object.ClassName();
        known = Symbol(std::string_view(name).substr(name.rfind(':') + 1));
    }
    return known;
}

}

// The definition must not be null, as the initializers already read it. Nothing is applied here,
// which leaves room to set owner, amount or time before CheckRequirementsAndApply.
Effect::Effect(OstvarsGameController* controller, IEffectSource* from, EffectDef* definition, IEffectOwner* target,
    bool isUserActionEffect)
    : IsUserActionEffect(isUserActionEffect),
      def(definition),
      controller(controller),
      defaultTarget(target),
      overrideOwnerName(definition->OwnerName)
{
    SetSource(from);
    if (!def->Name.empty())
        SetName(def->Name);
    std::int32_t index = 0;
    // The running index gives each handler its place in the definition, starting at 0, by which
    // keys of different effects can be matched.
    for (const Ref<EffectKeyParams>& params : def->KeyParams())
        handlers.push_back(New<EffectKeyHandler>(*this, *params, index++, isUserActionEffect));
    if (def->GlobalStackInfo)
        effectStacks = New<EffectStacks>(*this, *def->GlobalStackInfo);
}

void Effect::SetSource(IEffectSource* value)
{
    source = value;
    // A source that owns effects outlives this one. Others, such as a name or an attack, may have been made for it, so
    // it keeps them.
    IEffectOwner* const holder = OstvarsObjects::GetThisAs<IEffectOwner>(value);
    keptSource = value && !holder ? value->AsObject().Hold() : nullptr;
    // Bonuses come from the keys of the source. With a controller its campaign chooses the
    // collection, without one the holder's own is taken, and a source that owns no effects has
    // none.
    EffectKeyCollection* const keys = !holder ? nullptr
        : controller                          ? &controller->ActiveCampaign().KeysHere(*holder)
                                              : &holder->EffectKeys();
    BindBonuses(keys);
}

void Effect::UpdateSource(IEffectSource* value)
{
    // The source is fixed while handlers are applied. ApplyEffects therefore calls this before it
    // applies them.
    if (handlersApplied)
        throw std::logic_error("Don't change the effect Source while the effect is active, please!");
    PoolName(); // remains that of the first source
    SetSource(value);
}

bool Effect::IsEffectFromUpgrade() const
{
    const UpgradeDef* const upgrade = OstvarsObjects::GetThisAs<UpgradeDef>(Source());
    return upgrade && engine::Utils::Contains(upgrade->EffectDefs, def);
}

ActiveCampaignData* Effect::ActiveCampaign() const
{
    return controller ? &controller->ActiveCampaign() : nullptr;
}

Formation* Effect::GetFormation() const
{
    return controller ? &controller->GetFormation() : nullptr;
}

// Takes the definition's name, then one derived from the source, then "NONE". The answer is
// cached, and an empty symbol means "not yet known", so the last fallback can't be empty.
Symbol Effect::PoolName() const
{
    if (poolName.IsEmpty())
        poolName = !def->PoolName.IsEmpty() ? def->PoolName : PoolNameOf(Source());
    if (poolName.IsEmpty())
        poolName = "NONE"_sym;
    return poolName;
}

void Effect::SetOwner(Hero* hero)
{
    owner = hero;
}

FormationSlot* Effect::GetOwnerFormationSlot() const
{
    // An owner without a slot counts like no owner: the default target serves if it is a slot
    // itself, otherwise the result is null, and EvaluateInWalk treats an effect with formation
    // components as lost.
    FormationSlot* const slot = owner ? owner->Slot() : nullptr;
    if (!slot)
        return OstvarsObjects::GetThisAs<FormationSlot>(DefaultTarget());
    FormationSlot* const other = SafeRead::Bool(def->Properties, "use_owner_override"_sym) ? OverridingSlot() : nullptr;
    return other ? other : slot;
}

// One ability (1757) acts from the place of the most dexterous hero.
FormationSlot* Effect::OverridingSlot() const
{
    constexpr std::int32_t definition = 1757;
    if (def->ID != definition || !controller)
        return nullptr;
    const auto seats = static_cast<float>(controller->GetUserData().HeroHandler().MaxSeat());
    const std::vector<Hero*> heroes = controller->GetFormation().GetHeroes();
    // The seat breaks ties: with a highest seat of 12, dexterity 18 scores 18.25 on seat 3 and
    // 18.5 on seat 6. Dexterity still decides first, as 19 on seat 1 scores about 19.08 and 18 on
    // seat 12 just 19.
    Hero* const best = engine::Utils::MaxValue(heroes, [seats](const Hero* hero) {
        return float(hero->StatFromString("dex"_sym)) + float(hero->Def().SeatID) / seats;
    });
    return best ? best->Slot() : nullptr;
}

std::string Effect::OwnerName() const
{
    return !overrideOwnerName.empty() ? overrideOwnerName : owner ? owner->Def().Name() : std::string();
}

void Effect::OverrideOwnerName(std::string_view value)
{
    overrideOwnerName = value;
}

std::string Effect::Name() const
{
    return name;
}

void Effect::SetName(std::string_view value)
{
    name = value;
    // What follows the first '$' is handed over for replacement, and the text before it is kept.
    // Without a controller or a replacement the raw name stays, '$' included.
    const std::size_t key = value.find('$');
    if (key == std::string_view::npos || !controller)
        return;
    if (const auto text = UpgradeDef::DoStaticReplacement(controller->GameInstance(), value.substr(key + 1)))
        name = base::Concat(value.substr(0, key), *text);
}

void Effect::SetCount(std::int32_t value)
{
    if (std::exchange(count, value) == value)
        return;
    EffectKeyCollection::ValuesChanged();
    OnCountChanged();
}

// --- Applying

bool Effect::MeetsRequirements() const
{
    return meetsRequirements;
}

void Effect::CheckRequirementsAndApply()
{
    if (CheckCanApply())
        Evaluate(ApplyReason::New);
}

// Refuses the whole effect if the rules disable it or its target wards off a stun, meaning a
// "disable_hero_properties" key with an attacks_flag of 1. Evaluate doesn't repeat these checks
// when it runs again later.
bool Effect::CheckCanApply()
{
    if (IsDisabledByRules())
        return false;
    const EffectKeyHandler* const stun = GetEffectKeyByKey("disable_hero_properties"_sym);
    IEffectOwner* const target = DefaultTarget();
    if (!stun || !target || SafeRead::Int(stun->EffectData(), "attacks_flag"_sym) != 1)
        return true;
    // ReflectsStun has a side effect and comes first, so a target that both reflects and is immune
    // still stuns the source.
    if (!ReflectsStun(*target) && !target->EffectKeys().HasEffect("hero_stun_immunity"_sym, ParentMode::IncludeParents))
        return true;
    if (handlers.size() > 1)
        base::Log::Error("No EffectKeys in Effect are being applied because at least one effectkey contains a stun.");
    return false;
}

bool Effect::IsDisabledByRules() const
{
    const GameRules* const rules = controller ? controller->CurrentRules() : nullptr;
    const Hero* const hero = OstvarsObjects::GetThisAs<Hero>(Source());
    return rules && rules->AreNonPositionalFormationAbilitiesDisabled && def->IsNonPositionalFormationAbility() && hero
        && !rules->NonPositionalFormationAbilityDisabledHeroExclusions.Contains(hero->Def().ID);
}

bool Effect::ReflectsStun(IEffectOwner& target) const
{
    bool reflects = false;
    float seconds = 0;
    for (const EffectKey* const key :
        target.EffectKeys().GetEffectsByKey("hero_stun_reflection"_sym, ParentMode::IncludeParents)) {
        reflects = true;
        // The longest reflection counts: keys of 2 and 5 seconds stun the monster for 5. A key
        // worth 0 still wards off the stun but strikes nobody back.
        seconds = std::max(seconds, static_cast<float>(key->GetDefaultComputedAmount("amount"_sym)));
    }
    if (Monster* const monster = OstvarsObjects::GetThisAs<Monster>(Source());
        monster && monster->IsAlive() && seconds > 0)
        monster->Stun(seconds, {}, true, nullptr, true);
    return reflects;
}

void Effect::Evaluate(ApplyReason reason)
{
    // If a key ends the effect during its own evaluation, the set drops its reference; this one
    // keeps the object alive until the end of the method.
    const Ref<Effect> kept = this;
    {
        const base::Scoped inWork(evaluating, true);
        AddBonusListeners();
        RunningEffects::Instance().all.Add(this);
        WhileWalkingKeys([&] { EvaluateInWalk(reason); });
    }
    // The list is moved out first, so callbacks can't disturb the loop. If the effect isn't
    // active, they stay queued for a later evaluation.
    if (effectActive && !evaluating) // a nested evaluation leaves the callbacks to the outer one
        for (const Callback<void()>& callback : std::exchange(afterApply, {}))
            callback();
}

void Effect::EvaluateInWalk(ApplyReason reason)
{
    const bool wasActive = effectActive;
    const bool isLost = def->HasFormationComponents && !GetOwnerFormationSlot();
    std::int32_t checkAgainSeconds = 0;
    meetsRequirements = !isLost && AskRequirements(checkAgainSeconds);
    // Unmet requirements take the keys away at once. Met ones wait for an inited controller; until
    // then the method returns without applying or listening.
    if (!meetsRequirements) {
        ShowAsDisabled(true);
        RemoveEffects(UnapplyReason::Removed);
    } else if (!controller || !controller->Inited())
        return;
    else
        ApplyEffects(reason);
    // Compared with the state at entry, so a repeated evaluation with the same outcome isn't
    // reported.
    if (effectActive != wasActive)
        TellOfSwitch();
    // Going on would give an ended effect new listeners and a timer, although End, which clears
    // both, has already run.
    const bool hasEnded = !RunningEffects::Instance().all.Contains(this); // by its keys or by a listener
    if (hasEnded || !controller || !controller->Inited())
        return;
    if (checkAgainSeconds > 0) { // also without a switch: the time may have been prolonged
        if (!recheckTimer)
            recheckTimer = New<engine::SimpleTimer>();
        recheckTimer->Start(
            float(checkAgainSeconds), Bind<&Effect::AskAgain>(this), engine::Repeat::Once, engine::FrameTime::Real);
    }
    // Without a slot to act from, the usual listeners are dropped, and an effect with an owner
    // waits for a hero to leave the bench.
    if (isLost) {
        RemoveListeners();
        if (owner)
            listeners(ActiveCampaign()->EventDispatcher().HeroUnbenched, Bind<&Effect::OwnerBenchedChanged>(this));
        return;
    }
    AddListeners();
    if (owner && def->HasFormationComponents)
        AddRetargetListeners();
}

// Combines the answers from left to right without precedence, starting with true, so an empty list
// is met. And false, Or true, And false gives false, true, false. The loop doesn't stop early,
// because later requirements may want an earlier check: of 30, 0 and 10 seconds, 10 is kept.
bool Effect::AskRequirements(std::int32_t& checkAgainSeconds)
{
    if (OverrideRequirementChecks)
        return true;
    bool met = true;
    for (const Ref<EffectRequirement>& requirement : def->Requirements) {
        const bool answer = requirement->IsRequirementMet(controller, this);
        met = requirement->Op() == RequirementOp::And ? met && answer : met || answer;
        const std::int32_t seconds = requirement->CheckAgainSeconds().value_or(0);
        if (seconds > 0 && (checkAgainSeconds == 0 || seconds < checkAgainSeconds))
            checkAgainSeconds = seconds;
    }
    return met;
}

void Effect::TellOfSwitch()
{
    ActiveCampaignEventDispatcher* const events = controller ? &ActiveCampaign()->EventDispatcher() : nullptr;
    // Cleans up before the events go out. This also tells the owner, as the last step here does
    // for an activation.
    if (!effectActive)
        RemoveActiveEffects();
    if (events && def->IsFormationAbility)
        effectActive ? events->FireFormationAbilityActivated(*this) : events->FireFormationAbilityDeactivated(*this);
    if (events && !def->TrackingName.IsEmpty())
        effectActive ? events->FireTrackedEffectActivated(*this) : events->FireTrackedEffectDeactivated(*this);
    if (effectActive && owner)
        owner->OutgoingEffectActivated(*this);
}

void Effect::ApplyEffects(ApplyReason reason)
{
    ShowAsDisabled(false);
    // An active effect stays as it is, so evaluating it again doesn't apply its keys twice.
    if (std::exchange(effectActive, true))
        return;
    if (def->Properties.Has("source_upgrade_id"_sym))
        UpdateSource(
            OstvarsGameDataSet::Instance().GetUpgradeDefByID(SafeRead::Int(def->Properties, "source_upgrade_id"_sym)));
    if (effectStacks) {
        effectStacks->RecalculateTimer();
        effectStacks->Activate();
    }
    // With a global timer the keys are applied by GlobalTimerHit and not here. The timer is made
    // once and started again at later activations.
    if (def->GlobalTimerInfo) {
        if (!globalTimer) {
            globalTimer = New<EffectApplyTimer>(*this, *def->GlobalTimerInfo);
            globalTimer->OnApplyEffects = Bind<&Effect::GlobalTimerHit>(this);
        }
        globalTimer->Go();
    } else
        ApplyHandlers(reason);
    if (!effectActive)
        return; // a key has ended it
    UpdateCap();
    CalculateBonus(true);
    UpdateAdditionalEffects();
    UpdateDisplay(IsUserActionEffect);
}

void Effect::ApplyHandlers(ApplyReason reason)
{
    // Set before the loop, so that a key which ends the effect gets the earlier ones unapplied and
    // stops the rest. The local reference keeps the current handler alive meanwhile.
    handlersApplied = true;
    for (std::size_t i = 0; i < handlers.size() && handlersApplied; ++i) {
        const Ref<EffectKeyHandler> handler = handlers[i];
        if (!handler->GetEffectKeyParams().ApplyManually)
            handler->ApplyEffect(reason);
    }
}

void Effect::UnapplyHandlers(UnapplyReason reason)
{
    if (!std::exchange(handlersApplied, false))
        return;
    for (const Ref<EffectKeyHandler>& handler : base::SmallCopy(handlers))
        handler->UnapplyEffect(reason);
}

// Takes all keys away and applies them anew at every tick.
void Effect::GlobalTimerHit()
{
    UnapplyHandlers(UnapplyReason::MayReturn);
    ApplyHandlers(ApplyReason::New);
    UpdateDisplay(false);
}

void Effect::UpdateDisplay(bool userAction)
{
    if (controller)
        ActiveCampaign()->DisplayValuesUpdated(
            def->HasDPSEffects ? AnimateDPSMode::Animate : AnimateDPSMode::Default, false, userAction);
}

void Effect::CallbackOnApplyEffects(Callback<void()> callback)
{
    // Runs at once if the effect is active and settled. Otherwise it is queued for the end of an
    // outermost Evaluate that leaves the effect active.
    if (effectActive && !evaluating)
        callback();
    else if (callback)
        afterApply.push_back(std::move(callback));
}

// --- Ending

// Some abilities stay visible on their owner while they don't act.
void Effect::ShowAsDisabled(bool shown)
{
    if (shown == shownAsDisabled || !owner || !def->IconWhenDisabled)
        return;
    shownAsDisabled = shown;
    if (shown)
        owner->IncomingFormationAbilities().AddExtraSource(this);
    else
        owner->IncomingFormationAbilities().RemoveExtraSource(this);
}

void Effect::RemoveEffects(UnapplyReason reason)
{
    // Cleared before the work, so that a nested call made while keys are being removed returns
    // here.
    if (!std::exchange(effectActive, false))
        return;
    if (effectStacks)
        effectStacks->Deactivate(reason);
    UnapplyHandlers(reason);
    if (globalTimer)
        globalTimer->Stop();
    for (const auto& [key, effects] : std::exchange(additionalEffects, {}))
        for (const Ref<Effect>& additional : effects)
            additional->UnApplyDestroy();
    UpdateDisplay(IsUserActionEffect);
}

void Effect::RemoveActiveEffects()
{
    for (const Ref<EffectKeyHandler>& handler : base::SmallCopy(handlers))
        handler->RemoveActiveEffectHandlers();
    if (owner)
        owner->OutgoingEffectDeactivated(*this);
}

void Effect::UnApply(UnapplyReason reason)
{
    End(reason, false);
}

void Effect::UnApplyDestroy()
{
    End(UnapplyReason::Removed, true);
}

void Effect::End(UnapplyReason reason, bool forGood)
{
    const Ref<Effect> kept = this;
    // Leaving the set first matters: keys that go quiet below reach EndIfFinished, which finds the
    // effect missing and doesn't end it a second time.
    RunningEffects::Instance().all.Remove(kept);
    ShowAsDisabled(!forGood);
    RemoveEffects(reason);
    RemoveListeners();
    if (recheckTimer)
        recheckTimer->Stop();
    // With RetainOnSlotChange the active handlers stay through an unapply for another reason than
    // Removed. UnApplyDestroy passes Removed, so it takes them in any case.
    if (reason == UnapplyReason::Removed || !def->RetainOnSlotChange)
        RemoveActiveEffects();
    for (const Ref<EffectKeyHandler>& handler : base::SmallCopy(handlers))
        handler->Clear();
    // RemoveEffects clears the active flag without sending these events, as TellOfSwitch belongs
    // to an evaluation, so they are sent here.
    if (controller) {
        ActiveCampaignEventDispatcher& events = ActiveCampaign()->EventDispatcher();
        if (def->IsFormationAbility)
            events.FireFormationAbilityDeactivated(*this);
        if (!def->TrackingName.IsEmpty())
            events.FireTrackedEffectDeactivated(*this);
    }
    // A plain UnApply keeps these, so they are still in place if the effect is applied again.
    if (forGood) {
        bonusListeners.Clear();
        OnDescriptionUpdated.Clear();
    }
    OnUnapplied(*this);
}

void Effect::RemoveOnFinish()
{
    removeOnFinish = true;
    // An active effect without live keys has no deactivation to wait for, so it ends now.
    if (effectActive && liveKeys == 0)
        UnApplyDestroy();
}

bool Effect::IsRemoveOnFinish() const
{
    return removeOnFinish;
}

void Effect::EndWalk()
{
    --openWalks;
    EndIfFinished();
}

// Ends the effect when no key is left. It may have ended earlier: keys that stick to their targets outlive it.
void Effect::EndIfFinished()
{
    // While a walk is open, no live keys may just mean that one has finished before the next was
    // applied. EndWalk asks again when it closes the walk.
    if (openWalks == 0 && liveKeys == 0 && removeOnFinish && RunningEffects::Instance().all.Contains(this))
        UnApplyDestroy();
}

void Effect::ChildEffectKeyActivated()
{
    ++liveKeys;
}

void Effect::ChildEffectKeyDeactivated()
{
    if (liveKeys > 0 && --liveKeys == 0)
        EndIfFinished();
}

std::int32_t Effect::NumActiveEffects()
{
    const RunningEffects* const running = RunningEffects::Existing();
    return running ? static_cast<std::int32_t>(running->all.Count()) : 0;
}

std::int32_t Effect::EnsureAllEffectsRemoved()
{
    // Moved out before the loop, since End removes effects from the shared set and would disturb
    // the iteration. The count returned is of those that were still running.
    const Set<Ref<Effect>> left = std::exchange(RunningEffects::Instance().all, {});
    for (const Ref<Effect>& effect : left) {
        base::Log::Info(base::Concat(
            "left over: effect ", effect->def->ID, " \"", effect->name, "\" of a ", effect->PoolName().Text()));
        effect->UnApplyDestroy();
    }
    return static_cast<std::int32_t>(left.Count());
}

// --- Its keys

base::SlabVector<Ref<EffectKeyHandler>>& Effect::EffectKeyHandlers()
{
    return handlers;
}

EffectKeyHandler& Effect::BaseEffectKey() const
{
    return *handlers.at(0);
}

EffectKeyHandler* Effect::GetEffectKeyAtIndex(std::int32_t index) const
{
    return index >= 0 && index < std::ssize(handlers) ? handlers[index].Get() : nullptr;
}

EffectKeyHandler* Effect::GetEffectKeyByKey(Symbol key) const
{
    const auto found = std::ranges::find(handlers, key, &EffectKeyHandler::Key);
    return found == handlers.end() ? nullptr : found->Get();
}

bool Effect::KeysAreMatching(const EffectKeyHandler& a, const EffectKeyHandler& b)
{
    // Compares definitions and places, not objects: the second keys of two effects made from the
    // same definition match.
    return a.Parent().Def().ID == b.Parent().Def().ID && a.EffectHandlerIndex() == b.EffectHandlerIndex();
}

const base::SlabVector<EffectKey*>& Effect::AllOwnedEffectKeys() const
{
    return ownedKeys;
}

void Effect::AddOwnedEffectKey(EffectKey& key)
{
    ownedKeys.push_back(&key);
    // Gives a new key the calculations added before it; AddAdditionalCalculation serves the keys
    // that exist already.
    for (const AmountFunction& calculation : additionalCalculations)
        key.AddAdditionalCalculation(calculation);
}

void Effect::RemoveOwnedEffectKey(EffectKey& key)
{
    const auto found = std::ranges::find(ownedKeys, &key);
    if (found == ownedKeys.end())
        return;
    ownedKeys.erase(found);
    for (const AmountFunction& calculation : additionalCalculations)
        key.RemoveAdditionalCalculation(calculation);
}

void Effect::AddAdditionalCalculation(AmountFunction calculation)
{
    additionalCalculations.push_back(calculation);
    for (EffectKey* const key : ownedKeys)
        key->AddAdditionalCalculation(calculation);
}

void Effect::RemoveAdditionalCalculation(const AmountFunction& calculation)
{
    const auto found = std::ranges::find(additionalCalculations, calculation);
    if (found == additionalCalculations.end())
        return;
    const AmountFunction removed = *found; // the argument may be this very one
    additionalCalculations.erase(found);
    for (EffectKey* const key : ownedKeys)
        key->RemoveAdditionalCalculation(removed);
}

void Effect::RefreshKeyValues()
{
    for (std::size_t i = 0; i < ownedKeys.size(); ++i) // an update may add or remove keys
        ownedKeys[i]->AmountUpdated();
}

std::vector<IEffectOwner*> Effect::GetAllTargets() const
{
    std::vector<IEffectOwner*> targets;
    // A target reached by several keys is listed once, at its first appearance.
    for (const Ref<EffectKeyHandler>& handler : handlers)
        for (IEffectOwner* const target : handler->GetAllCachedTargets())
            if (!engine::Utils::Contains(targets, target))
                targets.push_back(target);
    return targets;
}

void Effect::ReceiveAllFormationAbilitiesRequestsRetarget()
{
    for (const Ref<EffectKeyHandler>& handler : base::SmallCopy(handlers))
        if (handler->ReceiveAllFormationAbilitiesCanBeApplied())
            handler->RetargetEffects();
}

bool Effect::HasArrows() const
{
    return def->IsFormationAbility;
}

void Effect::FireRetargeted()
{
    OnRetargeted();
}

Set<Weak<EffectKey>>& Effect::InversionSources()
{
    return inversionSources;
}

bool Effect::IsTargetingInverted() const
{
    // Two inversions cancel each other: 1 source inverts, 2 don't, 3 do.
    return inversionSources.Count() % 2 == 1;
}

}
