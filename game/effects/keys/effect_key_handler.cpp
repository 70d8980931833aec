/*
 * Runs one key definition of an effect: it reads the values, places keys on targets when applied,
 * by a timer or by a trigger, and takes them away again. Placing goes from AddEffectToTargets
 * through PlaceOnSlot or PlaceOn to Record, and removal ends in TakeAway. Almost any of these
 * steps can call listeners that end the effect, so isApplied is tested again after them. The
 * values are shared with other effects until EnsureCopiedEffectData makes a copy.
 */
#include "game/effects/keys/effect_key_handler.h"

#include "base/small_copy.h"
#include "base/text.h"
#include "engine/core/enter_frame_manager.h"
#include "engine/core/multi_tween.h"
#include "engine/core/simple_timer.h"
#include "engine/foundation/safe_read.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/heroes/overlay_graphic.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/effects/effect_def.h"
#include "game/defs/effects/effect_key_def.h"
#include "game/effects/actions/effect_action.h"
#include "game/effects/actions/effect_action_parser.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/effects/core/active_effect_key_handler.h"
#include "game/effects/core/amount_expression_handler.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/effect_apply_timer.h"
#include "game/effects/keys/effect_key.h"
#include "game/effects/keys/effect_key_data.h"
#include "game/effects/keys/effect_key_params.h"
#include "game/effects/keys/effect_stack_info.h"
#include "game/effects/keys/effect_stacks.h"
#include "game/effects/keys/effect_string_leveling_param_info.h"
#include "game/effects/keys/effect_target_params.h"
#include "game/effects/keys/effect_trigger_handler.h"
#include "game/effects/keys/i_effect_level_source.h"

namespace game
{

using engine::EnterFrameManager;

namespace
{

// `data` holds what the text says.
Ref<EffectKeyText> Remember(const EffectStringInfo& info, const Json& data)
{
    const Ref<EffectKeyText> text = New<EffectKeyText>(*info.Def);
    // One comma per given parameter: "hero_dps_mult,100" has one, so only place 0 is remembered.
    // Parameters that the text leaves out aren't written again later.
    const auto given = static_cast<std::int32_t>(std::ranges::count(info.EffectString, ','));
    for (std::int32_t place = 0; place < given; ++place)
        if (const EffectKeyParam* const param = info.Def->EffectParams().Find(place)) {
            text->Values.emplace_back(param->Name, data[param->Name]);
            if (param->IsList) // takes all that follow
                break;
        }
    return text;
}

}

EffectKeyHandler::EffectKeyHandler(
    Effect& parent, EffectKeyParams& definition, std::int32_t index, bool isUserActionEffect)
    : IsUserActionEffect(isUserActionEffect),
      parent(parent),
      params(&definition.OfParty(parent.Controller())),
      data(&params->SharedData()),
      effectHandlerIndex(index)
{
    // Keeps only the key names of the choices, so "hero_dps_mult,100" adds "hero_dps_mult".
    if (params->OriginalEffectKey == "pick_random_effect"_sym)
        for (const Json& choice : EffectData()["random_effects"_sym].Items())
            if (const auto text = choice["effect_string"_sym].AsText())
                randomEffectKeys.Add(Symbol(text->substr(0, text->find(','))));
    // The value that grows with a level begins at 0, unless others that share the data have levels already.
    const Symbol leveled = params->EffectLevelInfo ? params->EffectLevelInfo->Param().Name : Symbol();
    // With a remembered text there is no parsing. The shared values are merely set back to what
    // the text says, as another effect may have changed them.
    if (const EffectKeyText* const text = data->Text()) {
        def = &text->Def;
        data->WriteTextAgain();
    } else {
        // Parsing writes the text's own value over the level already reached, so that value is
        // read before and put back after.
        const Json reached = leveled.IsEmpty() ? Json() : EffectData()[leveled];
        const EffectStringInfo info = EffectKeyDef::ProcessEffectStringAndData(
            params->OriginalEffectString, data->Edit(), {}, params->LevelParamReplacementKey());
        def = info.Def;
        if (!reached.IsNothing())
            data->Set(leveled, reached);
        // Leveled data gets no remembered text. Each new effect therefore parses again and takes
        // this branch, which preserves the level.
        if (leveled.IsEmpty())
            data->SetText(Remember(info, EffectData()));
    }

    // The first part is the trigger's name and the rest are its parameters: "a,b,c" gives the
    // trigger "a" with "b" and "c".
    if (!params->OnTrigger.empty()) {
        const std::vector<std::string_view> parts = base::Split(params->OnTrigger, ",");
        trigger = Symbol(parts.front());
        triggerParameters.assign(parts.begin() + 1, parts.end());
    } else if (EffectData().Has("stack_from_stacks"_sym) && SafeRead::Bool(EffectData(), "stack_as_trigger"_sym)) {
        trigger = "stack_from_stacks"_sym;
        triggerDetails = EffectData()["stack_from_stacks"_sym];
    }
    // Owned keys are placed on applying and taken away on unapplying. With a timer, a trigger or
    // SticksToTarget, keys placed outside slots aren't recorded, so this handler doesn't remove
    // them at the end.
    ownsKeys = !params->TimerInfo && !parent.Def().GlobalTimerInfo && trigger.IsEmpty()
        && !params->SticksToTarget.value_or(false);
    // SticksToTarget must be given as false; leaving it out isn't enough. Keys on slots are then
    // recorded even if a timer or trigger places them.
    keepsOnSlots = params->SticksToTarget == false;
    if (params->StackInfo)
        stacks = New<EffectStacks>(parent, *params->StackInfo, this);
    if (ownsKeys) {
        if (TimesItsKeys()) {
            // The copy has to come first, or the removal would take "for_time" from every effect
            // that shares the data.
            EnsureCopiedEffectData();
            data->Remove("for_time"_sym); // the keys would otherwise time themselves, too
        }
        RecalculateEffectTime();
    }
    // Read last, once the text has been parsed or written again.
    amount = data->GetQuad("amount"_sym);
}

Symbol EffectKeyHandler::Key() const
{
    return def->Key;
}

std::int32_t EffectKeyHandler::EffectHandlerIndex() const
{
    return effectHandlerIndex;
}

const Json& EffectKeyHandler::EffectData() const
{
    return data->Values();
}

bool EffectKeyHandler::HasPlainData() const
{
    return data->IsPlain();
}

// Call this before changing the data for this handler alone. Only the first call copies, so later
// ones don't lose the changes made since.
void EffectKeyHandler::EnsureCopiedEffectData()
{
    if (std::exchange(hasCopiedData, true))
        return;
    data = New<EffectKeyData>(*data);
}

bool EffectKeyHandler::IsApplied() const
{
    return isApplied;
}

EffectTriggerHandler* EffectKeyHandler::TriggerHandler() const
{
    return triggerHandler;
}

// --- Applying

void EffectKeyHandler::ApplyEffect(ApplyReason reason)
{
    // The flag is set before anything is placed. Steps below may end the effect through
    // UnapplyEffect, which clears it, and the later tests then stop the rest.
    if (!parent.EffectActive() || std::exchange(isApplied, true))
        return;
    listensForComputedAmount = !HasPlainData() && SafeRead::Bool(EffectData(), "listen_for_computed_changes"_sym);
    if (params->EffectLevelInfo) {
        UpdateLeveledParam(Tell::Nobody);
        if (IEffectLevelSource* const source = parent.LevelSource)
            whileApplied(source->OnLevelChanged, Bind<&EffectKeyHandler::LevelUpdated>(this));
    }
    if (params->TimerInfo) {
        if (!applyTimer) {
            applyTimer = New<EffectApplyTimer>(parent, *params->TimerInfo);
            applyTimer->OnApplyEffects = Bind<&EffectKeyHandler::ApplyTimerHit>(this);
        }
        applyTimer->Go();
    }
    if (!trigger.IsEmpty()) {
        if (!triggerHandler) {
            EffectKeyCollection* const bonuses = parent.EffectBonuses();
            triggerHandler
                = New<EffectTriggerHandler>(parent.Controller(), parent, this, bonuses ? bonuses->Owner() : nullptr);
            triggerHandler->OnTrigger.Add(Bind<&EffectKeyHandler::TriggerHit>(this));
        }
        triggerHandler->Activate(trigger, triggerParameters, triggerDetails);
    }
    for (EffectStacks* const watched : {stacks.Get(), parent.GetEffectStacks()})
        if (watched) {
            whileApplied(watched->OnStacksUpdated, Bind<&EffectKeyHandler::UpdateStackCount>(this));
            whileApplied(watched->OnStacksTriggered, Bind<&EffectKeyHandler::StacksTriggered>(this));
            // Activated only after both listeners are connected, so that they hear what the
            // activation causes.
            if (watched == stacks)
                stacks->Activate();
        }
    // Timers and triggers place their keys later, through ApplyTimerHit. Without owned keys,
    // placing is done for a new effect only, because keys from an earlier application may still be
    // there.
    if (isApplied && trigger.IsEmpty() && !params->TimerInfo && (ownsKeys || reason == ApplyReason::New)) {
        AddEffectToTargets();
        if (isApplied && ownsKeys) {
            AddTargetChangeListeners();
            if (parent.Def().IsFormationAbility)
                parent.ActiveCampaign()->EventDispatcher().FireFormationAbilityTargetsChanged(parent);
        }
    }
    if (!isApplied)
        return; // stacks or keys have ended the effect
    if (Key() == "store_dps_for_clk_dmg"_sym)
        EnterFrameManager::Instance().Add(this, Bind<&EffectKeyHandler::UpdateBonusDesc>(this));
    else if (Key() == "global_dps_reduce_per_interval"_sym) {
        lastIntervalCount = IntervalCount();
        EnterFrameManager::Instance().Add(this, Bind<&EffectKeyHandler::CheckInterval>(this));
    }
    StartAmountSources();
    UpdateOwnerGraphic(true);
    if (ActiveCampaignData* const campaign = parent.ActiveCampaign())
        campaign->EventDispatcher().FireEffectKeyHandlerApplied(*this);
    UpdateDPS(true);
}

// Clearing the flag first makes a nested call return at once. It also makes Record take away any
// key that a listener places during the removal.
void EffectKeyHandler::UnapplyEffect(UnapplyReason reason)
{
    if (!std::exchange(isApplied, false))
        return;
    RemoveEffectsFromTargets(reason);
    // Disconnects the level and stack listeners, which a later ApplyEffect would otherwise connect
    // a second time.
    whileApplied.Clear();
    if (applyTimer)
        applyTimer->Stop();
    StopAmountSources();
    if (triggerHandler)
        triggerHandler->Deactivate();
    // Must name the same two keys as ApplyEffect, since only those were added to the frame
    // manager.
    if (Key() == "store_dps_for_clk_dmg"_sym || Key() == "global_dps_reduce_per_interval"_sym)
        EnterFrameManager::Instance().Remove(this);
    RemoveTargetChangeListeners();
    UpdateOwnerGraphic(false);
    if (ActiveCampaignData* const campaign = parent.ActiveCampaign())
        campaign->EventDispatcher().FireEffectKeyHandlerUnapplied(*this);
    UpdateDPS(true);
}

// Stops and drops the timers, tweens and amount expressions. Keys and isApplied are left alone;
// they are the business of UnapplyEffect.
void EffectKeyHandler::Clear()
{
    if (applyTimer)
        applyTimer->Clear();
    applyTimer = nullptr;
    if (keyTimer)
        keyTimer->Stop();
    keyTimer = nullptr;
    StopAmountSources();
    if (amountTween)
        amountTween->Stop();
    amountTween = nullptr;
    if (amountTweenResetTimer)
        amountTweenResetTimer->Stop();
    amountTweenResetTimer = nullptr;
    amountExpression = nullptr;
    amountExpressionStacks = nullptr;
    amountExpressionBonus = nullptr;
}

void EffectKeyHandler::UpdateOwnerGraphic(bool show)
{
    // Needs both entries: a graphic, and the mark that it is for the owner only. The overlay is
    // told whether the sample amount is above 0.
    Hero* const owner = parent.Owner();
    if (!owner || HasPlainData() || !EffectData().Has("active_graphic_id"_sym)
        || !SafeRead::Bool(EffectData(), "active_graphic_owner_only"_sym))
        return;
    if (show)
        owner->ShowGraphicOverlayFromData(EffectData(), GetSampleEffectAmount() > 0, graphicShown, this);
    else
        owner->HideGraphicOverlayFromData(EffectData(), true, graphicShown);
}

void EffectKeyHandler::TriggerHit()
{
    // The watched stacks are spent in full before the keys are placed: a stack count of 5 removes
    // 5.
    if (trigger == "stack_from_stacks"_sym)
        for (EffectStacks* const spent : triggerHandler->WatchedStacks())
            spent->RemoveStacks(spent->StackCount());
    ApplyTimerHit();
}

void EffectKeyHandler::ApplyTimerHit()
{
    if (!isApplied)
        return; // another listener of the trigger's event has ended the effect
    AddEffectToTargets();
    UpdateDPS(true);
}

// --- Placing keys

void EffectKeyHandler::AddEffectToTargets()
{
    // Instant actions place no keys, so targets and key timers don't concern them.
    if (def->IsInstantAction) {
        RunInstantAction();
        return;
    }
    if (UpdateEffectKeyTimer())
        return;
    ProcessTargets();
    amountSlots.Clear();
    // Without ForRandomTargets the count starts at 0 and the first decrement takes it to -1, past
    // the test, so all slots are used. With 2 the loop ends after the second slot.
    std::int32_t left = params->ForRandomTargets.value_or(0);
    // A copy, because a key that ends the effect makes TakeAllAway clear slotTargets during the
    // loop.
    for (FormationSlot* const slot : base::SmallCopy(slotTargets)) {
        PlaceOnSlot(*slot);
        if (--left == 0 || !isApplied)
            break;
    }
    // Walks a copy of the list, since this effect may be among those that end.
    for (const Weak<IEffectOwner>& target : base::SmallCopy<Weak<IEffectOwner>>(otherTargets)) {
        if (ownsKeys && !isApplied)
            return; // a key has ended the effect
        if (target && !HasPlainData() && EffectData().Has("apply_unapply_others"_sym))
            EndSameEffectsOn(*target);
        PlaceOn(target);
    }
    if (!isApplied)
        return;
    MatchTimeOfOthers();
    StartKeyTimer();
}

void EffectKeyHandler::RunInstantAction()
{
    const Ref<GameAction> action
        = EffectActionParser(params->OriginalEffectString, this).GetAction(parent.ActiveCampaign());
    if (!action)
        return;
    action->Execute(*parent.Controller(), IsUserActionEffect);
    // Only an EffectAction is kept, so that TakeAllAway can call Finished on it when the effect
    // ends.
    if (auto* const lasting = dynamic_cast<EffectAction*>(action.Get()))
        activeAction = lasting;
}

// Keys that are neither owned nor kept go to the hero in the slot, disowned and unrecorded, and an
// empty slot gets none. All others go on the slot itself and are recorded if the campaign accepts
// them.
void EffectKeyHandler::PlaceOnSlot(FormationSlot& slot)
{
    ActiveCampaignData& campaign = *parent.ActiveCampaign();
    const Ref<EffectKey> key = New<EffectKey>(*this);
    PrepareKey(*key);
    if (!ownsKeys && !keepsOnSlots) {
        key->SetOwned(false);
        if (Hero* const hero = slot.GetHero())
            campaign.AddEffectKey(*key, hero);
        return;
    }
    // The split depends on who stands in the slots, so each change of hero there redoes the
    // amounts. TakeAway removes the calculation again.
    if (params->SplitEffectAmount) {
        key->AddAdditionalCalculation(Bind<&EffectKeyHandler::SplitEffectOverTargets>(this));
        amountSlots(slot.OnSlotHeroChange, Bind<&EffectKeyHandler::RedoEffectAmounts>(this));
    }
    EffectStacks* const counted = OwnOrEffectStacks();
    const double stacksBefore = counted ? counted->StackCount() : 0;
    if (!campaign.AddEffectKey(*key, &slot))
        return;
    Record(*key, &slot);
    if (counted && counted->StackCount() != stacksBefore)
        SetEffectKeyBonus(*key); // its arrival has changed the stacks, and only recorded keys hear of that
    if (isApplied && parent.Def().IsFormationAbility) // its key may have ended the effect
        slot.AddFormationAbilityEffect(*this);
}

// Collects the effects before ending any, since ending one changes the keys being walked. The set
// makes an effect with several keys here end once, and its references keep each alive until its
// turn.
void EffectKeyHandler::EndSameEffectsOn(IEffectOwner& target)
{
    Set<Ref<Effect>> others;
    for (const EffectKey* const key :
        target.EffectKeys().GetEffectKeysFromEffectDef(parent.Def(), ParentMode::DontIncludeParents, true))
        others.Add(&key->ParentEffect());
    for (const Ref<Effect>& other : others)
        other->UnApplyDestroy();
}

void EffectKeyHandler::PlaceOn(IEffectOwner* target)
{
    const Ref<EffectKey> key = New<EffectKey>(*this);
    SetEffectKeyBonus(*key); // what its arrival begins may ask for the amount
    const bool accepted = parent.ActiveCampaign()->AddEffectKey(*key, target);
    // Sets the bonus a second time, since the key's arrival may have changed what it rests on.
    PrepareKey(*key);
    if (accepted && ownsKeys)
        Record(*key, target);
}

// A time stacking set on the handler goes before the one in the params; with neither, the key
// keeps its own default.
void EffectKeyHandler::PrepareKey(EffectKey& key)
{
    SetEffectKeyBonus(key);
    if (timeStacking)
        key.TimeStackType = *timeStacking;
    else if (params->TimeStacking)
        key.TimeStackType = *params->TimeStacking;
    if (params->StackAcrossEffects)
        key.AllowedStacking = EffectKeyAllowedStacking::SameEffectOnly;
    if (!parent.RequiresActiveOwner)
        key.SetOwned(false);
}

// Keeps one key per target. The new key takes the entry and is known to the parent before the old
// one goes, so listeners to that removal already find the new one.
void EffectKeyHandler::Record(EffectKey& key, IEffectOwner* target)
{
    if (!isApplied) { // the key itself has ended the effect
        TakeAway(key);
        return;
    }
    // A trigger may place another one while the first is still there.
    const Ref<EffectKey> before = std::exchange(keys[target], &key);
    key.SetKeptByHandler(true);
    parent.AddOwnedEffectKey(key);
    if (before)
        TakeAway(*before); // last: a listener may end the effect
}

// --- Removing keys

void EffectKeyHandler::RemoveEffectsFromTargets(UnapplyReason reason)
{
    parent.WhileWalkingKeys([&] { TakeAllAway(reason); });
}

void EffectKeyHandler::TakeAllAway(UnapplyReason reason)
{
    // The member is null before Finished runs, so a call that comes back here can't finish the
    // action twice.
    if (activeAction)
        std::exchange(activeAction, nullptr)->Finished();
    if (keyTimer)
        keyTimer->Stop();
    ActiveCampaignData* const campaign = parent.ActiveCampaign();
    const bool tellsCampaign = campaign && parent.Def().IsFormationAbility;
    if (stacks) {
        stacks->Deactivate(reason);
        if (tellsCampaign)
            campaign->EventDispatcher().FireFormationAbilityStacksChanged(*stacks);
    }
    slotTargets.clear();
    otherTargets.Clear();
    candidateSlots.Clear();
    for (const auto& [target, own] : keys) { // listeners may place others meanwhile
        // Holds a reference of its own, since removing the entry may drop the last other one
        // before TakeAway is done.
        const Ref<EffectKey> key = own;
        keys.Remove(Weak<IEffectOwner>(target));
        TakeAway(*key);
    }
    // Sent after the keys are gone, so listeners see the targets without them.
    if (ownsKeys && tellsCampaign)
        campaign->EventDispatcher().FireFormationAbilityTargetsChanged(parent);
    amountSlots.Clear();
}

// Ignores keys of other handlers. The entry is searched by key and not by target, because a newer
// key may already stand under the same target.
void EffectKeyHandler::RemoveEffectKey(EffectKey& key)
{
    if (&key.ParentEffectKeyHandler() != this)
        return;
    const Ref<EffectKey> kept = &key;
    TakeAway(key);
    for (const auto& [target, own] : keys)
        if (own == &key) {
            keys.Remove(Weak<IEffectOwner>(target));
            break;
        }
}

// Undoes what PlaceOnSlot and Record did for one key. It leaves `keys` to the callers, and also
// takes keys that were never recorded, as when Record finds the effect ended.
void EffectKeyHandler::TakeAway(EffectKey& key)
{
    key.SetKeptByHandler(false);
    if (params->SplitEffectAmount)
        key.RemoveAdditionalCalculation(Bind<&EffectKeyHandler::SplitEffectOverTargets>(this));
    parent.ActiveCampaign()->RemoveEffectKey(key);
    FormationSlot* const slot = OstvarsObjects::GetThisAs<FormationSlot>(key.Target());
    if (slot && key.Target() == slot) // the slot itself, not a hero's
        slot->RemoveFormationAbilityEffectBubble(*this);
    parent.RemoveOwnedEffectKey(key);
}

// Returns a list of its own with references, so a caller may remove keys while walking it.
std::vector<Ref<EffectKey>> EffectKeyHandler::AllEffectKeys() const
{
    std::vector<Ref<EffectKey>> all;
    all.reserve(keys.Count());
    for (const auto& [target, key] : keys)
        all.push_back(key);
    return all;
}

EffectKey* EffectKeyHandler::GetEffectKeyByOwner(IEffectOwner* owner) const
{
    const Ref<EffectKey>* const key = keys.Find(Weak<IEffectOwner>(owner));
    return key ? key->Get() : nullptr;
}

// --- Ability handlers

void EffectKeyHandler::AddActiveEffectKeyHandler(Ref<ActiveEffectKeyHandler> handler)
{
    handler->Setup(parent);
    activeHandlers.push_back(std::move(handler));
}

void EffectKeyHandler::RemoveActiveEffectKeyHandler(ActiveEffectKeyHandler& handler)
{
    // Keeps the handler alive through Remove and the erasing, even if the list held the last
    // reference.
    const Ref<ActiveEffectKeyHandler> kept = &handler;
    handler.Remove();
    std::erase(activeHandlers, kept);
}

void EffectKeyHandler::RemoveActiveEffectHandlers()
{
    // Walks a copy, since a handler's removal may lead back to RemoveActiveEffectKeyHandler, which
    // erases from the list.
    for (const Ref<ActiveEffectKeyHandler>& handler : std::vector(activeHandlers))
        EnterFrameManager::Instance().Guarded([&] { handler->Remove(); }); // the others end, too
    activeHandlers.clear();
}

}
