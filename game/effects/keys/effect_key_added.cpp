/*
 * Carries a key through its life on a target. Added sets up listening, ability handlers and
 * changes elsewhere before it marks the key as added; Removed takes these back in guarded steps,
 * mostly through TakeBack. In between, AmountUpdated passes every announced change on to
 * collections, stacks, timed actions and descriptions. A key may also own a matching effect, which
 * is applied when the key is added and destroyed with it. MonsterDamaged can go on working after
 * removal: the controller's lingering list then holds the key until the effects it put on monsters
 * have ended.
 */
#include "base/small_copy.h"
#include "base/text.h"
#include "engine/core/enter_frame_manager.h"
#include "engine/core/simple_timer.h"
#include "engine/foundation/safe_read.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/area.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/effects/effect_def.h"
#include "game/defs/effects/effect_key_def.h"
#include "game/defs/heroes/hero_def.h"
#include "game/effects/collection/effect_key_chains.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/effects/core/active_effect_key_handler.h"
#include "game/effects/core/effect.h"
#include "game/effects/generic/slot_dot_handler.h"
#include "game/effects/generic/slot_heal_or_damage_handler.h"
#include "game/effects/keys/active_effect_key_handler_table.h"
#include "game/effects/keys/effect_key.h"
#include "game/effects/keys/effect_key_handler.h"
#include "game/effects/keys/effect_key_params.h"
#include "game/effects/keys/effect_key_timed_action.h"
#include "game/effects/keys/effect_stacks.h"
#include "game/effects/keys/effect_target_params.h"
#include "game/effects/keys/source_grouped_effect_key_tracker.h"
#include "game/rules/game_rules.h"
#include "game/user/account/user_data.h"
#include "game/user/account/user_event_dispatcher.h"
#include "game/user/features/special_event_handler.h"
#include "game/user/features/user_feat_handler.h"
#include "game/user/features/user_special_events.h"
#include "game/user/stats/user_stat_handler.h"

namespace game
{

void EffectKey::Added()
{
    // Returning here leaves isAdded false, so a later Removed does nothing either.
    if (!controller->Inited())
        return;
    const Json& data = Data();
    const bool isPlain = handler->HasPlainData();
    // With plain data the optional fields are not even looked up, here and in AmountUpdated and
    // BringUpHandlers.
    const bool countsByFunction = !isPlain && data.Has("stacks_from_amount_func"_sym);
    if (countsByFunction)
        RecountStacks();
    // The effect is registered as an extra source if the first hero among the collections isn't
    // the target hero, or if there is none. Example: the target is hero A and only a slot took the
    // key, so A gets the extra source; had A's own collection taken it, nothing would be added.
    // extraSourceFor remembers the hero for TakeBack.
    if (effect->Def().IsFormationAbility) {
        Hero* const hero = OstvarsObjects::GetThisAs<Hero>(Target());
        const auto holder = std::ranges::find_if(
            collections, [](IEffectOwner* owner) { return OstvarsObjects::IsThis<Hero>(owner); });
        if (hero && (holder == collections.end() || (*holder)->AsHero() != hero)) {
            extraSourceFor = hero;
            hero->IncomingFormationAbilities().AddExtraSource(effect);
        }
    }
    const GameRules* const rules = controller->CurrentRules();
    // Assigned afresh each time, so a key that is added again under other rules loses an earlier
    // block.
    blockedByGameChange = rules && rules->CantUseEffects.Contains(Key());
    // A timer that is already there keeps its time; only a key without one starts with the limit
    // from its data.
    if (!isPlain && (data.Has("for_time"_sym) || data.Has("use_hero_base_attack_cooldown"_sym)) && !HasTimer())
        SetTimeLimit(GetTimeLimit());

    ListenForOwnKey();
    // CreateAbsorbEffect and CreateTransferEffect only make the effect. It is applied here, or in
    // TransferSlotChanged when it is made anew later.
    if (matchingEffect)
        matchingEffect->CheckRequirementsAndApply();
    // The function that counts stacks takes the place of the handler's amount function here, so
    // the key listens for one of the two, not both.
    const Symbol amounts
        = countsByFunction ? SafeRead::GetSymbol(data, "stacks_from_amount_func"_sym) : handler->AmountFuncName();
    if (!amounts.IsEmpty())
        ListenForAmountFunction(amounts);
    if (const Symbol stacks = handler->StackFuncName(); !stacks.IsEmpty())
        ListenForStackFunction(stacks);
    BringUpHandlers();
    ChangeOthers(EventCallbackType::Added);

    // Set only after the whole set-up. Until then AmountUpdated announces the change to all
    // collections instead of just the key's own, and TransferSlotChanged makes no new effect.
    isAdded = true;
    effect->ChildEffectKeyActivated();
}

void EffectKey::Removed()
{
    // Clearing the flag first turns a second call into a no-op, also one that comes from within
    // the steps below or after ForceRemove.
    if (!std::exchange(isAdded, false))
        return;
    // The collections and handlers let go of the key below; this reference keeps it alive until
    // the last line.
    const Ref<EffectKey> kept = this;
    // Whatever fails, the rest must happen: nobody would do it later.
    engine::EnterFrameManager& errors = engine::EnterFrameManager::Instance();
    errors.Guarded([this] { TakeBack(); });
    // The key's own handlers end with it. The list is emptied beforehand, so nothing called from
    // Remove finds them there any more.
    for (const Ref<ActiveEffectKeyHandler>& active : std::exchange(activeHandlers, {}))
        errors.Guarded([&] { active->Remove(); });
    // Shared handlers serve other keys too and are only told that this one has left. The loop runs
    // over a copy, because KeyRemoved may change the handler's list.
    for (const Ref<ActiveEffectKeyHandler>& shared : std::vector(handler->ActiveEffectHandlers()))
        errors.Guarded([&] { shared->KeyRemoved(*this); });
    // Comes after TakeBack, so that whoever recalculates because of it no longer finds the key in
    // its collections. The target is still set, and ChangeOthers needs it.
    errors.Guarded([this] { ChangeOthers(EventCallbackType::Removed); });
    effect->ChildEffectKeyDeactivated();
}

// Clears the flag and tells the effect, nothing more: listeners, collections and timers stay as
// they are, and a Removed that follows returns at once.
void EffectKey::ForceRemove()
{
    if (std::exchange(isAdded, false))
        effect->ChildEffectKeyDeactivated();
}

// Listening ends first, so that the events set off by the dismantling don't come back to this key.
// Members are emptied before their former contents are worked through, which lets a nested call
// find nothing left to do.
void EffectKey::TakeBack()
{
    whileAdded.Clear();
    watchedStats.Clear();
    if (Hero* const hero = extraSourceFor)
        hero->IncomingFormationAbilities().RemoveExtraSource(effect);
    extraSourceFor = nullptr;
    for (const Weak<IEffectOwner>& owner : std::exchange(collections, {}))
        if (owner)
            owner->EffectKeys().RemoveEffectKey(*this);
    for (const Ref<EffectKeyTimedAction>& action : std::exchange(timerActions, {}))
        action->Active = false; // the formation drops it
    if (timeLimit)
        std::exchange(timeLimit, nullptr)->Stop();
    // True only if AddTimeScaleMultiplier accepted this key's factor, so a second key of the same
    // source doesn't take away the factor of the first.
    if (std::exchange(scalesTime, false))
        controller->GameInstance().RemoveTimeScaleMultiplier(*Source());
    // This listening isn't part of whileAdded, because it may have to outlast the key's removal.
    // While entries are left in endsOnMonsters it stays, and MonsterDamaged ends it after the last
    // one.
    if (!endsOnMonsters.IsEmpty())
        controller->Lingering().Add(this); // until what it has put on monsters has ended
    else if (Key() == "add_effect_under_health_percent"_sym)
        controller->ActiveCampaign().EventDispatcher().MonsterDamaged.Remove(Bind<&EffectKey::MonsterDamaged>(this));
    RemoveMatchingEffect();
}

// The collections hear of the change first, since later steps compute the amount again. Stacks are
// recounted before the timed actions get their amount, so they see the new count.
void EffectKey::AmountUpdated()
{
    if (isAdded) { // otherwise others may hold it already
        for (const Weak<IEffectOwner>& owner : collections)
            if (owner)
                owner->EffectKeys().ValuesChangedHere(Key());
    } else
        EffectKeyCollection::ValuesChanged(Key());
    // For an inactive effect the notice to the collections is enough: no recount, no timed
    // actions, no events.
    if (!effect->EffectActive())
        return;
    const bool isPlain = handler->HasPlainData();
    if (controller && !isPlain && Data().Has("stacks_from_amount_func"_sym))
        RecountStacks();
    // The amount is computed once for all actions. The loop takes a copy, because an action may
    // change the list while it reacts.
    if (!timerActions.empty()) {
        const Quad amount = GetDefaultComputedAmount();
        for (const Ref<EffectKeyTimedAction>& action : base::SmallCopy(timerActions))
            action->AmountChanged(amount);
    }
    // Also a copy: listeners may add or remove collections of this key.
    for (const Weak<IEffectOwner>& owner : base::SmallCopy(collections))
        if (owner)
            owner->EffectKeys().FireEffectKeyAmountChanged(*this);
    if (effect->DescriptionUpdateOnAmountUpdate || (!isPlain && Data().Has("buff_box"_sym)))
        effect->FireDescriptionUpdated();
    if (controller && Key() == "buff_season_challenge_progress"_sym)
        UserData::Instance().StatHandler().SetCachedSeasonChallengeStat(*this);
}

// "stacks_from_amount_func": a function says how many stacks there are.
void EffectKey::RecountStacks()
{
    EffectStacks* const stacks = handler->Stacks();
    const StackFunction count
        = EffectKeyCollection::GetStackFunctionByName(SafeRead::GetSymbol(Data(), "stacks_from_amount_func"_sym));
    // The result passes through a 32-bit integer, so the stacks get a whole number. Without stacks
    // or without a function of that name, nothing changes.
    if (stacks && count)
        stacks->SetStackCount(static_cast<double>(static_cast<std::int32_t>(
            count(this, controller->ControllerQueryParams(), effect->Owner(), 0, &controller->ActiveCampaign()))));
}

// --- Ability handlers

void EffectKey::BringUpHandlers()
{
    using Table = ActiveEffectKeyHandlerTable;
    // Runs once for each matching table row. A row whose condition fails brings up nothing.
    const auto bringUp = [this](const Table::Row& row) {
        if (row.When && !row.When(*this))
            return;
        // Serves first as a sample whose class is compared with the existing handlers. If one of
        // them matches, this object is dropped unused.
        const Ref<ActiveEffectKeyHandler> made = row.Make();
        // Compares the exact class, unlike FindHandler, whose dynamic_cast also accepts derived
        // ones.
        const auto isSameClass
            = [&fresh = *made](const ActiveEffectKeyHandler* other) { return typeid(*other) == typeid(fresh); };
        Ref<ActiveEffectKeyHandler> active;
        // Shared handlers take precedence. Example: a row wants a handler per key, but the
        // EffectKeyHandler already shares one of that class; then the shared one is used and the
        // key gets none of its own.
        for (const Keeper keeper : {Keeper::Handler, row.Keep}) {
            const auto& known = ActiveEffectHandlers(keeper);
            const auto found = std::ranges::find_if(known, isSameClass);
            if (!active && found != known.end())
                active = *found;
        }
        // Only a new handler is added to a list, but Init and Add below run for a reused one as
        // well, because this key is new to it.
        if (!active) {
            active = made;
            AddActiveEffectKeyHandler(made, row.Keep);
        }
        // A broken ability must not leave a key behind that nobody knows.
        engine::EnterFrameManager::Instance().Guarded([&] {
            active->Init(*this);
            active->Add();
        });
    };
    // One key can match several rows: one for each known field of its data, then one for its own
    // name.
    if (!handler->HasPlainData())
        for (const Table::Row& row : Table::RowsForData())
            if (Data().Has(row.Key))
                bringUp(row);
    if (const Table::Row* const row = Table::Find(Key()))
        bringUp(*row);
}

// --- Slots that are healed or hurt

void EffectKey::SetUpSlotActions()
{
    const Symbol key = Key();
    const Json& data = Data();
    FormationSlot* const slot = OstvarsObjects::GetThisAs<FormationSlot>(Target());
    // Needs no slot and therefore stands before the check. The part comes from the base amount,
    // without bonuses: 25 gives 0.25.
    if (key == "dot_all_ostvars"_sym) {
        const double part = static_cast<double>(GetBaseAmount() / 100);
        AddTimerAction(static_cast<float>(SafeRead::Int(data, "time"_sym, 1)), New<SlotDOTHandler>(false, part));
    }
    // All actions from here on work on one slot; a key whose target yields none gets no further
    // action.
    if (!slot)
        return;
    const auto perSecond = [&](SlotHealthChange change) {
        AddTimerAction(1, New<SlotHealOrDamageHandler>(*this, *slot, std::move(change)));
    };
    // These two ignore the value they are given and compute the amount at each call, so bonuses
    // that change later count at the next tick. For an amount of 25 the second returns 0.25.
    const auto amount = Bind(this, [this](double) { return static_cast<double>(GetDefaultComputedAmount()); });
    const auto percent = Bind(this, [this](double) { return static_cast<double>(GetDefaultComputedAmount() / 100); });
    // Looks up the hero at each check, because the slot may have changed occupants since set-up.
    // Empty slots, dead heroes and heroes at full health don't qualify.
    const auto isHurt = Bind(slot, [slot] {
        const Hero* const hero = slot->GetHero();
        return hero && hero->Alive() && hero->Health() < hero->MaxHealth();
    });
    if (key == "heal"_sym || key == "heal_per_ombrisca_reserve_spore"_sym
        || key == "heal_per_ombrisca_spore_used"_sym) {
        SlotHealthChange heal{.IsPercent = SafeRead::Bool(data, "use_percent"_sym)};
        // Without this field no modifier is set, and the computed amount isn't passed in from
        // here.
        if (SafeRead::Bool(data, "use_computed_heal_value"_sym)) {
            if (heal.IsPercent)
                heal.Modifier = percent;
            else
                heal.Modifier = amount;
        }
        if (SafeRead::Bool(data, "heal_only_when_injured"_sym))
            heal.Condition = isHurt;
        perSecond(std::move(heal));
    } else if (key == "percent_damage_per_second"_sym)
        perSecond({.Hurts = true, .IsPercent = true, .Unblockable = SafeRead::Bool(data, "unblockable"_sym)});
    else if (key == "heal_if_damaged_below"_sym)
        perSecond({.Condition = Bind(slot, [slot, limit = SafeRead::Double(data, "limit"_sym) / 100] {
            // The limit was divided by 100 at set-up, so 40 in the data is compared as 0.4. An
            // empty slot gives false.
            return slot->GetHero() && slot->GetHero()->HealthPercent() < limit;
        })});
    else if (key == "heal_by_distance_from_source"_sym)
        perSecond({.Modifier = amount, .Condition = isHurt});
    else if (key == "self_heal_reduced_by_attackers"_sym)
        perSecond({.IsPercent = true, .Modifier = Bind(this, [this, slot](double part) {
                       // Data and attackers are read at each call. With a reduction of 2 and three
                       // attackers, a part of 0.1 shrinks by 0.06 to 0.04; with five or more it is
                       // held at 0, so that healing never turns negative.
                       const double reduction = SafeRead::Double(Data(), "reduction"_sym) / 100 * slot->NumAttackers();
                       return std::max(0.0, part - reduction);
                   })});
}

// --- Effects that go along with it

void EffectKey::MakeMatchingEffect(std::string_view effectString, IEffectOwner* on)
{
    // A key has at most one matching effect, so the former one is destroyed first. The new one
    // takes over the name and the bonus multiplier as they are now; applying it is left to the
    // caller.
    RemoveMatchingEffect();
    const Ref<EffectDef> def = EffectDef::GetEffectDefFromString(effectString);
    matchingEffect = New<Effect>(controller, Source(), def, on, handler->IsUserActionEffect);
    matchingEffect->SetName(effect->Name());
    matchingEffect->SetStaticBonusMult(bonusMult);
}

void EffectKey::RemoveMatchingEffect()
{
    // The member is cleared before the effect is destroyed, so a nested call finds none.
    if (matchingEffect)
        std::exchange(matchingEffect, nullptr)->UnApplyDestroy();
}

void EffectKey::CreateAbsorbEffect()
{
    // Puts an effect on the same target, built from the "absorb" value and the hero's ID. Without
    // a hero, an owner or that field, none is made.
    const Hero* const hero = OstvarsObjects::GetThisAs<Hero>(Target());
    if (hero && effect->Owner() && Key() == "absorb_and_buff_dps_percent"_sym && Data().Has("absorb"_sym))
        MakeMatchingEffect(
            base::Concat("add_hero_percent_dps,", SafeRead::Double(Data(), "absorb"_sym), ",", hero->Def().ID),
            Target());
}

void EffectKey::CreateTransferEffect()
{
    const Json& data = Data();
    if (Key() != "transfer_dps"_sym || !data.Has("transfer"_sym) || !data.Has("buff"_sym))
        return;
    // The opposite direction of CreateAbsorbEffect: the new effect goes to the owner of this
    // effect, and the target hero is only named in it by ID.
    Hero* const hero = OstvarsObjects::GetThisAs<Hero>(Target());
    if (!hero || !effect->Owner())
        return;
    hero->SetNeedsDPSUpdate();
    MakeMatchingEffect(base::Concat("receive_transfered_dps,", SafeRead::Double(data, "buff"_sym), ",",
                           SafeRead::Double(data, "transfer"_sym), ",", hero->Def().ID),
        effect->Owner());
}

void EffectKey::TransferSlotChanged()
{
    // Made anew rather than adjusted, because the hero's ID is written into the effect string. If
    // no hero is found now, the key stays without a matching effect.
    RemoveMatchingEffect();
    if (!isAdded)
        return; // others that heard of this have ended it
    CreateTransferEffect();
    if (matchingEffect)
        matchingEffect->CheckRequirementsAndApply();
    controller->ActiveCampaign().DisplayValuesUpdated(
        handler->Def().IsDPSEffect ? AnimateDPSMode::Animate : AnimateDPSMode::Default, false,
        handler->IsUserActionEffect);
}

// "add_effect_under_health_percent": the monster gets another effect once it has lost so much health, perhaps until it
// has lost more.
void EffectKey::MonsterDamaged(ActiveCampaignData&, Monster& monster)
{
    // Goes through all keys of this name on the monster, not just this one, but notes the effects
    // it adds in its own endsOnMonsters.
    const Symbol name = "add_effect_under_health_percent"_sym;
    for (EffectKey* const key : monster.EffectKeys().GetEffectsByKey(name, ParentMode::DontIncludeParents)) {
        // Health must be strictly below the threshold: with an amount of 50 and a maximum of 200,
        // nothing happens at 100, but it does at 99.
        if (monster.Health() >= monster.MaxHealth() * (key->GetBaseAmount() / 100))
            continue;
        const Ref<Effect> spent = &key->ParentEffect();
        const Json& data = key->Data()["add_effect_data"_sym];
        const Ref<EffectDef> def
            = EffectDef::GetEffectDefFromString(SafeRead::GetString(key->Data(), "add_effect_string"_sym), data);
        // The monster is both source and target of the added effect, which therefore doesn't
        // depend on the source of the spent one.
        const Ref<Effect> added = New<Effect>(controller, &monster, def, &monster);
        added->RemoveOnFinish();
        added->CheckRequirementsAndApply();
        // Must be noted before the spent effect is destroyed: that may remove this very key, and
        // TakeBack decides by endsOnMonsters whether it goes on listening. Without the field,
        // nothing here ends the added effect.
        if (data.Has("remove_under_percent"_sym))
            endsOnMonsters[&monster] = {added, SafeRead::Double(data, "remove_under_percent"_sym) / 100};
        spent->UnApplyDestroy();
    }
    // Checked in the same call, so one heavy hit can add the effect and end it at once. Example:
    // maximum 200, thresholds 50 and 20 percent, health drops to 30, which is below both 100 and
    // 40.
    if (const EndsBelow* const put = endsOnMonsters.Find(Weak<Monster>(&monster));
        put && monster.Health() < monster.MaxHealth() * put->Part) {
        // Taken out before the entry is removed, since put points into the dictionary.
        const Ref<Effect> ended = put->Put;
        endsOnMonsters.Remove(Weak<Monster>(&monster));
        ended->UnApplyDestroy();
    }
    for (const auto& [gone, put] : endsOnMonsters)
        if (!gone)
            endsOnMonsters.Remove(Weak<Monster>(gone));
    // Completes what TakeBack postponed. Leaving the lingering list comes last, because that list
    // may hold the final reference to the key.
    if (!isAdded && endsOnMonsters.IsEmpty()) {
        controller->ActiveCampaign().EventDispatcher().MonsterDamaged.Remove(Bind<&EffectKey::MonsterDamaged>(this));
        controller->Lingering().Remove(this);
    }
}

// --- What it changes elsewhere when it comes and goes

namespace
{

// Whether ChangeOthers does anything for such a key. Hits add and remove keys all the time, and mostly it doesn't.
bool ChangesOthers(Symbol key)
{
    // Built once, at the first call, and not renewed, so the chains must be complete by then.
    static const EffectKeyNames names = [] {
        EffectKeyNames all;
        for (const Symbol name : {"apply_feats_positionally"_sym, "event_buff"_sym, "time_scale"_sym,
                 "increase_monster_effect_limit_max"_sym, "apply_upgrade_handler_index"_sym, "base_overwhelm"_sym,
                 "buff_incoming_formation_abilities"_sym})
            all.Add(EffectKeyNames::MakeNumber(name));
        for (const Symbol chain :
            {"overwhelm_mod"_sym, "overwhelm_other"_sym, "ability_score_mod"_sym, "base_ability_score_mod"_sym})
            all.AddAll(EffectKeyChains::Instance().Find(chain)->Names);
        return all;
    }();
    return names.Contains(EffectKeyNames::NumberOf(key));
}

}

// New keys also belong into ChangesOthers.
void EffectKey::ChangeOthers(EventCallbackType change)
{
    if (!ChangesOthers(Key()))
        return;
    // "time_scale" acts only on arrival below, because TakeBack removes the factor.
    const bool added = change == EventCallbackType::Added;
    const Symbol key = Key();
    const Json& data = Data();
    QuellaneGameInstance& party = controller->GameInstance();
    const std::span<const Symbol> chains = EffectKeyChains::Instance().ChainsOf(key); // mostly none
    const auto inChain = [chains](Symbol chain) { return std::ranges::find(chains, chain) != chains.end(); };
    Hero* const hero = OstvarsObjects::GetThisAs<Hero>(Target());
    FormationSlot* const slot = OstvarsObjects::GetThisAs<FormationSlot>(Target());

    if (key == "apply_feats_positionally"_sym)
        RetargetFeats();
    else if (key == "event_buff"_sym && data.Has("id"_sym)) {
        if (SpecialEventHandler* const event
            = UserData::Instance().SpecialEvents().GetEvent(SafeRead::Int(data, "id"_sym)))
            added ? event->ActivateEventEffects(party) : event->DeactivateEventEffects(party);
    } else if (key == "time_scale"_sym && added)
        scalesTime = party.AddTimeScaleMultiplier(*Source(), static_cast<float>(GetDefaultComputedAmount("mult"_sym)));
    else if (key == "increase_monster_effect_limit_max"_sym)
        controller->GetArea().UpdateMonsterOverlayCounts();
    else if (key == "apply_upgrade_handler_index"_sym) {
        // The key works as a switch for another handler: the one at this index of the source
        // hero's upgrade applies its effect while the key is there.
        const Hero* const source = OstvarsObjects::GetThisAs<Hero>(Source());
        EffectKeyHandler* const other = source
            ? source->GetUpgradeEffectKeyHandler(
                  SafeRead::Int(data, "upgrade_id"_sym), SafeRead::Int(data, "index"_sym))
            : nullptr;
        if (other)
            added ? other->ApplyEffect() : other->UnapplyEffect(UnapplyReason::MayReturn);
    }
    RefreshIncomingFormationAbilities();
    if (key == "base_overwhelm"_sym || inChain("overwhelm_mod"_sym) || inChain("overwhelm_other"_sym))
        if (added || hero)
            controller->ActiveCampaign().EventDispatcher().FireHeroOverwhelmThresholdChanged(hero);
    // A change of an ability score is announced for heroes with a positive ID, and a slot
    // additionally reports it as a change of its hero.
    if ((Target() == hero || Target() == slot)
        && (inChain("ability_score_mod"_sym) || inChain("base_ability_score_mod"_sym))) {
        if (hero && hero->Def().ID > 0)
            UserData::Instance().EventDispatcher().FireHeroAbilityScoreChanged(
                hero->Def().ID, SafeRead::GetSymbol(data, "stat"_sym));
        if (slot)
            slot->FireSlotHeroChanged();
    }
}

// "buff_incoming_formation_abilities": the abilities that reach the hero have other amounts now.
void EffectKey::RefreshIncomingFormationAbilities() const
{
    Hero* const hero = OstvarsObjects::GetThisAs<Hero>(Target());
    if (!hero || Key() != "buff_incoming_formation_abilities"_sym)
        return;
    for (Effect* const ability : hero->IncomingFormationAbilities().Sources()) {
        const EffectDef& def = ability->Def();
        // Stays null if the definition names no target; such abilities are passed over.
        const EffectTargetParams* const meant
            = def.TargetEffectKeyParams ? def.TargetEffectKeyParams->Target.Get() : nullptr;
        // Leaving out abilities of the same definition also keeps this effect from refreshing
        // itself. Those aimed at all slots, and a hero's abilities on themselves, are passed over
        // too.
        if (!meant || def.ID == effect->Def().ID || !meant->IsFormationTarget()
            || !def.IsBuffIncomingFormationAbilitiesTarget || meant->TargetName() == "all_slots"_sym
            || (meant->IsSelf() && ability->Owner() == hero))
            continue;
        // A copy, because AmountUpdated may change the effect's keys. Only keys that concern this
        // hero are refreshed, be it as their target or as the first owner that took them.
        for (EffectKey* const key : std::vector(ability->AllOwnedEffectKeys()))
            if (OstvarsObjects::GetThisAs<Hero>(key->Target()) == hero || key->FirstCollection() == hero)
                key->AmountUpdated();
    }
}

}
