/*
 * Keeps the list of buffs that run in one party, from loading through play to saving. Loading and
 * the activating methods put copies of definitions into the list, and Keep ties each copy's
 * changes to the dirty flags. A buff's time and its effect are separate: the time may run while
 * the effect is absent, because it is forbidden or not yet started. Update and
 * RunOffOfflineBuffSeconds take time away, and Expire then ends the effect and notes the ID for
 * the next save. Effects of loaded buffs start only in InitActive, so ReadData has to come before
 * it.
 */
#include "game/user/party/user_instance_buff_handler.h"

#include "base/log.h"
#include "base/text.h"
#include "engine/core/util/utils_collections.h"
#include "engine/foundation/safe_read.h"
#include "game/app/game_settings.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/offline/offline_progress_handler_v2.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/items/buff_def.h"
#include "game/defs/items/familiar_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/dialogs/features/potion_manager_dialog.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/effect_key.h"
#include "game/user/account/user_buff_handler.h"
#include "game/user/account/user_data.h"
#include "game/user/account/user_event_dispatcher.h"
#include "game/user/features/user_familiar_handler.h"
#include "game/user/party/user_instance_data.h"

namespace game
{

using engine::Utils::Contains;

// --- Read and saved

void UserInstanceBuffHandler::ReadData(const Json& details)
{
    // The running buffs aren't emptied here but in ResetData; reading twice without it would list
    // each buff twice.
    endedBuffs.Clear();
    unknownBuffs.clear();
    for (const Json& record : details["buffs"_sym].Items()) {
        const std::int32_t id = SafeRead::Int(record, "buff_id"_sym);
        if (id < 1)
            continue;
        const BuffDef* const def = OstvarsGameDataSet::Instance().GetBuffDefByID(id);
        if (!def) {
            base::Log::Error(base::Concat("party ", GameInstance().GameInstanceId(), " has the unknown buff ", id));
            // The whole record is kept so that AddSaveData can write it back unchanged.
            unknownBuffs.push_back(record);
            continue;
        }
        const Ref<BuffDef> buff = def->Copy();
        // This comes first, so that the ID and the times set below have the last word over
        // whatever it reads.
        buff->ReadData(record); // it may change its definition for this party
        buff->ID = id;
        buff->RemainingTime = SafeRead::Float(record, "remaining_time"_sym);
        buff->TotalDuration = SafeRead::Int(record, "total_duration"_sym);
        buff->SetCurrentStacks(SafeRead::Int(record, "current_stacks"_sym));
        // A record without time left is dropped, and since endedBuffs was just emptied, it isn't
        // saved again either.
        if (buff->RemainingTime > 0)
            Keep(buff);
    }
}

// Time that waits for pick-up counts: after loading nobody can pick it up any more.
void UserInstanceBuffHandler::AddSaveData(Json& save, bool)
{
    // Three groups are written: the unknown records as they came, the buffs in the list, and zeros
    // for those that ended.
    Json entries;
    for (const Json& record : unknownBuffs) // their time stands still
        entries.Append(record);
    const auto add = [&](const BuffDef& buff, float remaining, std::int32_t total, std::int32_t stacks) {
        Json entry;
        entry.Set("buff_id"_sym, buff.ID);
        if (!buff.AllInstanceBuff) { // the server counts their time
            entry.Set("remaining_time"_sym, remaining);
            entry.Set("total_duration"_sym, total);
        }
        entry.Set("current_stacks"_sym, stacks);
        entries.Append(std::move(entry));
    };
    // A buff with 40 seconds left and 30 waiting for pick-up is saved with 70.
    for (const Ref<BuffDef>& buff : activeBuffs)
        add(*buff, buff->RemainingTime + float(buff->ActiveBuffSavedTime),
            buff->TotalDuration + buff->ActiveBuffSavedTime, buff->CurrentStacks());
    // An ID that runs again is skipped, or its zeros would follow the real record. Only ReadData
    // empties endedBuffs, so the zeros are repeated in each save until then.
    for (const std::int32_t id : endedBuffs)
        if (const BuffDef* const buff = OstvarsGameDataSet::Instance().GetBuffDefByID(id); buff && !GetActiveBuff(id))
            add(*buff, 0, 0, 0);
    if (!entries.IsNothing())
        save.Set("buffs"_sym, std::move(entries));
}

// Also bound to OnBuffChanged of each kept buff, so a change made by the buff itself marks the
// account and the party for saving, too.
void UserInstanceBuffHandler::BuffChanged()
{
    ParentUser().IsDirty = GameInstance().IsDirty = true;
}

// --- Play begins and ends

void UserInstanceBuffHandler::InitActive()
{
    // Goes through a copy, because StartEffect calls listeners that may change the list. The check
    // of ActiveEffect keeps a second call from applying an effect twice.
    for (const Ref<BuffDef>& buff : std::vector(activeBuffs))
        if (buff->RemainingTime > 0 && !buff->ActiveEffect && RunsNow(*buff))
            StartEffect(*buff, Tell::Listeners);
}

// The list is emptied before the first listener is called, so GetActiveBuff finds none of these
// buffs during the events. They aren't noted in endedBuffs: the party stops, the buffs didn't run
// out. A save made after this no longer contains their time.
void UserInstanceBuffHandler::ResetActive()
{
    for (const Ref<BuffDef>& buff : std::exchange(activeBuffs, {}))
        if (buff->ActiveEffect) {
            ParentUser().EventDispatcher().FireBuffDeactivated(GameInstance(), *buff);
            EndEffect(*buff);
        }
}

void UserInstanceBuffHandler::ResetData(bool)
{
    ResetActive(); // some may have come since
}

// The offline handler is asked only in offline mode; the order of the conditions sees to that.
bool UserInstanceBuffHandler::RunsNow(const BuffDef& buff) const
{
    return buff.ApplyOffline || !GameInstance().InOfflineMode() || GameInstance().OfflineHandler()->AllowBuffsOffline();
}

// --- Its effect

Ref<Effect> UserInstanceBuffHandler::ApplyEffect(BuffDef& buff)
{
    // A buff without an effect is valid: it gets no ActiveEffect, but its time runs and its events
    // are fired.
    if (!buff.GetEffectDef())
        return nullptr;
    const Ref<Effect> effect
        = New<Effect>(GameInstance().Controller(), &buff, buff.GetEffectDef(), &GameInstance().GetActiveCampaignData());
    effect->SetName(buff.Name);
    // The count has to be known before the effect is applied below, as the stacks are given to it
    // only here.
    if (buff.CurrentStacks() > 1)
        effect->SetCount(buff.CurrentStacks());
    effect->CheckRequirementsAndApply();
    return effect;
}

// Replaces ActiveEffect without undoing an old one, so callers must have ended that before.
// ReapplyBuff does so with EndEffect.
void UserInstanceBuffHandler::StartEffect(BuffDef& buff, Tell tell)
{
    if (!buff.CanUse(GameInstance().GetActiveCampaignData()))
        return; // the adventure forbids it, but its time runs
    buff.ActiveEffect = ApplyEffect(buff);
    GameInstance().GetActiveCampaignData().DisplayValuesUpdated();
    if (tell == Tell::Listeners)
        ParentUser().EventDispatcher().FireBuffActivated(GameInstance(), buff);
}

void UserInstanceBuffHandler::EndEffect(BuffDef& buff)
{
    // The buff forgets its effect before that is undone, so whatever the undoing calls sees a buff
    // without one, and a second EndEffect does nothing.
    if (const Ref<Effect> effect = std::exchange(buff.ActiveEffect, nullptr))
        effect->UnApplyDestroy();
}

// Undoes the effect and applies it anew with the present stacks. No listener hears of it, since
// for them the buff ran all the while.
void UserInstanceBuffHandler::ReapplyBuff(std::int32_t id)
{
    if (const Ref<BuffDef> buff = GetActiveBuff(id)) {
        EndEffect(*buff);
        StartEffect(*buff, Tell::Nobody);
    }
}

// --- What runs

bool UserInstanceBuffHandler::IsActiveBuff(const BuffDef& buff) const
{
    return Contains(activeBuffs, &buff);
}

BuffDef* UserInstanceBuffHandler::GetActiveBuff(std::int32_t id) const
{
    const auto found = std::ranges::find(activeBuffs, id, [](const Ref<BuffDef>& buff) { return buff->ID; });
    return found == activeBuffs.end() ? nullptr : found->Get();
}

std::int32_t UserInstanceBuffHandler::GetActiveBuffStacks(std::int32_t id) const
{
    const BuffDef* const buff = GetActiveBuff(id);
    return buff ? buff->CurrentStacks() : 0;
}

bool UserInstanceBuffHandler::CheckIfActive(std::span<const std::int32_t> ids, bool requireAll) const
{
    // Buffs that merely wait for pick-up count as active here, as they are in the list. The test
    // for an empty span is needed because all_of is true for no elements.
    const auto isActive = [this](std::int32_t id) { return GetActiveBuff(id) != nullptr; };
    return !ids.empty() && (requireAll ? std::ranges::all_of(ids, isActive) : std::ranges::any_of(ids, isActive));
}

// Gives the party's own buff with this ID, or adds one with no time and no stacks. A caller can
// thus tell a new buff by its zeros. It must give the buff time or let it wait for pick-up, or the
// next ExpireFinishedBuffs takes it out again.
BuffDef& UserInstanceBuffHandler::EnsureActiveBuff(const BuffDef& buff)
{
    if (BuffDef* const running = GetActiveBuff(buff.ID))
        return *running;
    const BuffDef* const def = OstvarsGameDataSet::Instance().GetBuffDefByID(buff.ID);
    const Ref<BuffDef> made = (def ? *def : buff).Copy();
    made->RemainingTime = 0;
    made->TotalDuration = 0;
    made->SetCurrentStacks(0);
    Keep(made);
    return *made;
}

void UserInstanceBuffHandler::Keep(Ref<BuffDef> buff)
{
    buff->OnBuffChanged.Add(Bind<&UserInstanceBuffHandler::BuffChanged>(this));
    activeBuffs.push_back(std::move(buff));
}

// --- Another one, or more time

std::int32_t UserInstanceBuffHandler::GetBuffedDurationTime(const BuffDef& buff) const
{
    OstvarsGameController* const controller = GameInstance().Controller();
    if (buff.IsInstant())
        return 0;
    if (!buff.ShouldBuffDuration || !controller)
        return buff.Duration;
    // Two steps: first the keys that list this buff's ID, then those for all buffs, with the first
    // result as their base. If the first turns 300 seconds into 450, the second multiplies 450.
    // Fractions are dropped only at the end.
    const EffectKeyCollection& keys = GameInstance().GetActiveCampaignData().EffectKeys();
    const EffectKeyQueryParams ofThisBuff{.Controller = controller,
        .FilterFunc
        = Bind(this, [id = buff.ID](EffectKey& key) { return SafeRead::Lists(key.Data(), "ids"_sym, id); })};
    const Quad own = keys.GetEffectKeyValue(
        "buff_duration_mult_by_ids"_sym, "amount"_sym, buff.Duration, EffectKeyCombineMode::Multiplicative, ofThisBuff);
    return std::int32_t(Quad::Floor(keys.GetEffectKeyValue("buff_duration_mult"_sym, "amount"_sym, own,
        EffectKeyCombineMode::Multiplicative, {.Controller = controller})));
}

// An instant buff never enters the list: its effect is applied and undone at once. Listeners are
// called in between, while it is still applied.
void UserInstanceBuffHandler::ActivateInstantBuff(BuffDef& buff, bool fireActivated)
{
    const Ref<Effect> effect = ApplyEffect(buff);
    if (fireActivated)
        ParentUser().EventDispatcher().FireBuffActivated(GameInstance(), buff);
    if (effect)
        effect->UnApplyDestroy();
    GameInstance().GetActiveCampaignData().DisplayValuesUpdated();
}

void UserInstanceBuffHandler::AddTime(BuffDef& buff, std::int32_t seconds)
{
    // Has to be read before the time is added, since it decides between prolonging and starting.
    // With 20 of 60 seconds left, another 60 make 80 of 120, and the effect stays as it is.
    const bool ran = buff.RemainingTime > 0;
    buff.RemainingTime += float(seconds);
    buff.TotalDuration += seconds;
    BuffChanged();
    if (ran)
        ParentUser().EventDispatcher().FireBuffCooldown();
    else
        StartEffect(buff, Tell::Listeners);
}

void UserInstanceBuffHandler::ActivateUserBuff(BuffDef& potion)
{
    // The potion is the account's object and the buff the party's copy, so the amount held is
    // carried over for display. The time comes from the potion.
    BuffDef& buff = EnsureActiveBuff(potion);
    buff.SetInventoryAmount(potion.InventoryAmount());
    const bool ran = buff.RemainingTime > 0;
    AddTime(buff, GetBuffedDurationTime(potion));
    if (ran)
        ParentUser().EventDispatcher().FireBuffCooldownIncreased(GameInstance(), buff);
}

void UserInstanceBuffHandler::AddActiveBuff(std::int32_t id, std::int32_t overrideSeconds)
{
    BuffDef* const def = OstvarsGameDataSet::Instance().GetBuffDefByID(id);
    if (!def)
        return;
    // An override below 1 means the usual duration. A given override is taken as it is, without
    // the effects that lengthen buffs.
    if (def->IsInstant())
        ActivateInstantBuff(*def, true);
    else
        AddTime(EnsureActiveBuff(*def), overrideSeconds >= 1 ? overrideSeconds : GetBuffedDurationTime(*def));
}

void UserInstanceBuffHandler::ActivateNonInventoryBuff(
    BuffDef& def, std::int32_t duration, std::int32_t timeRemaining, bool buffTime, bool stackTime, bool stackEffect)
{
    if (def.IsInstant())
        return ActivateInstantBuff(def, true);
    BuffDef& buff = EnsureActiveBuff(def);
    // Judged by the total, which Expire sets to 0, so a buff that only waits for pick-up counts as
    // new.
    const bool ran = buff.TotalDuration != 0;
    if (buffTime)
        duration = timeRemaining = GetBuffedDurationTime(def);
    // With 40 of 100 seconds left, a duration and remaining time of 60 give 100 of 160 if time
    // stacks, and 60 of 60 if not.
    buff.TotalDuration = duration + (stackTime ? buff.TotalDuration : 0);
    buff.RemainingTime = float(timeRemaining) + (stackTime ? buff.RemainingTime : 0);
    const bool appliesAgain = stackEffect && buff.ActiveEffect; // stronger now
    if (stackEffect)
        buff.SetCurrentStacks(ran ? buff.CurrentStacks() + 1 : 1);
    BuffChanged();
    if (appliesAgain)
        ReapplyBuff(buff.ID);
    else if (!ran)
        StartEffect(buff, Tell::Listeners);
    else {
        ParentUser().EventDispatcher().FireBuffCooldown();
        ParentUser().EventDispatcher().FireBuffCooldownIncreased(GameInstance(), buff);
    }
}

// --- Buffs that lie about

BuffDef& UserInstanceBuffHandler::AddBuffForPickup(BuffDef& def)
{
    if (def.IsInstant())
        return def;
    BuffDef& buff = EnsureActiveBuff(def);
    // Several drops add up here. RemainingTime and TotalDuration stay 0 for a new buff, by which
    // ExpireFinishedBuffs knows that it waits.
    buff.ActiveBuffSavedTime += GetBuffedDurationTime(def);
    BuffChanged();
    return buff;
}

void UserInstanceBuffHandler::BuffPickedUp(BuffDef& def)
{
    if (def.IsInstant())
        return ActivateInstantBuff(def, true);
    BuffDef* const buff = GetActiveBuff(def.ID);
    // The duration may have changed since the drop, so no more is taken than waits. Two drops of
    // 60 leave 120; at a duration of 90 the first pick-up takes 90 and the second the last 30.
    const std::int32_t seconds = buff ? std::min(GetBuffedDurationTime(def), buff->ActiveBuffSavedTime) : 0;
    if (seconds <= 0)
        return;
    buff->ActiveBuffSavedTime -= seconds;
    AddTime(*buff, seconds);
}

// --- Time passes

void UserInstanceBuffHandler::Update(float elapsed, bool paused)
{
    if (elapsed <= 0 || paused || PauseBuffCountdown
        || (GameSettings::Instance().UseNewOfflineBuffRunoff && GameInstance().InOfflineMode()))
        return;
    // The elapsed time is game time, and division by the speed gives real time. At speed 4, 0.5
    // seconds of game time are 0.125 real seconds.
    realTime += elapsed / GameInstance().CurrentTimeScaleMultiplier();
    gameTime += elapsed;
    const float realSeconds = std::floor(realTime), gameSeconds = std::floor(gameTime);
    if (realSeconds < 1 && gameSeconds < 1)
        return;
    // Only whole seconds are taken off, and the fraction stays for the next call: of 1.3 seconds,
    // 0.3 remain.
    realTime -= realSeconds;
    gameTime -= gameSeconds;
    for (const Ref<BuffDef>& buff : activeBuffs)
        if (buff->RemainingTime > 0) {
            // At speed 4 a buff that the speed affects loses four seconds for each real one.
            // Nothing is expired inside this loop, as that would change the list it walks.
            buff->RemainingTime -= buff->AffectedBySpeedPotion ? gameSeconds : realSeconds;
            BuffChanged();
        }
    ExpireFinishedBuffs();
    if (realSeconds >= 1)
        ParentUser().EventDispatcher().FireBuffCooldown();
}

void UserInstanceBuffHandler::ExpireFinishedBuffs()
{
    const auto isFinished = [](const Ref<BuffDef>& buff) {
        // If a buff runs out while more of it waits, its total isn't 0 yet, so it is expired once.
        // Expire clears the total, and from then on the buff counts as waiting, which also lets
        // the loop below end.
        const bool waitsForPickup = buff->ActiveBuffSavedTime > 0 && buff->TotalDuration == 0 && !buff->ActiveEffect;
        return buff->RemainingTime <= 0 && !waitsForPickup;
    };
    for (;;) { // listeners may change the list
        const auto finished = std::ranges::find_if(activeBuffs, isFinished);
        if (finished == activeBuffs.end())
            return;
        Expire(**finished);
    }
}

void UserInstanceBuffHandler::ExpireBuff(std::int32_t id)
{
    if (BuffDef* const buff = GetActiveBuff(id))
        Expire(*buff);
}

void UserInstanceBuffHandler::Expire(BuffDef& expired)
{
    // Holds the buff, since the list may have the last reference to it and the events below still
    // need it.
    const Ref<BuffDef> buff = &expired;
    buff->TotalDuration = 0;
    buff->RemainingTime = 0;
    buff->SetCurrentStacks(0);
    EndEffect(*buff);
    endedBuffs.Add(buff->ID);
    // A buff with time to pick up stays in the list, without effect, until BuffPickedUp gives it
    // time again.
    if (buff->ActiveBuffSavedTime <= 0)
        std::erase(activeBuffs, buff);
    BuffChanged();
    ParentUser().EventDispatcher().FireBuffDeactivated(GameInstance(), *buff);
    GameInstance().GetActiveCampaignData().DisplayValuesUpdated();
}

// --- Time has passed while nobody played

double UserInstanceBuffHandler::GetMinRemainingOfflineBuffSeconds() const
{
    // Zero means none found so far as well as none at all. Of 50, 20 and 80 seconds the result is
    // 20.
    double least = 0;
    for (const Ref<BuffDef>& buff : activeBuffs)
        if (buff->ApplyOffline && buff->RemainingTime > 0 && (least == 0 || buff->RemainingTime < least))
            least = buff->RemainingTime;
    return least;
}

// The server counts the time of buffs for all parties, and an event ends its own.
bool UserInstanceBuffHandler::RunsOffWhileAway(const BuffDef& buff) const
{
    if (buff.RemainingTime <= 0 || buff.AllInstanceBuff || buff.ForEventID != 0)
        return false;
    const UserInstanceData* const record = GameInstance().InstanceUserData();
    const OfflineProgressHandlerV2* const offline = GameInstance().OfflineHandler();
    // Otherwise the party must have reached the present once, as recorded in
    // InstanceCaughtUpRealTime.
    return buff.ApplyOffline || (offline && offline->AllowBuffsOffline())
        || (GameSettings::Instance().UseNewOfflineBuffRunoff && record && record->InstanceCaughtUpRealTime);
}

void UserInstanceBuffHandler::RunOffOfflineBuffSeconds(double seconds)
{
    // Works on a copy, so a potion used in Refill can't upset the loop.
    for (const Ref<BuffDef>& buff : std::vector(activeBuffs)) {
        if (!RunsOffWhileAway(*buff))
            continue;
        // Below zero this is the time without the buff: 100 seconds left and 250 away give -150,
        // so Refill has 150 to cover.
        const double left = buff->RemainingTime - seconds;
        buff->RemainingTime = float(std::max(0.0, left));
        BuffChanged();
        if (left <= 0 && IsRefilledByFamiliar(*buff))
            Refill(*buff, -left);
    }
    // Comes after all refills, so a buff that got new time keeps its effect.
    ExpireFinishedBuffs();
}

bool UserInstanceBuffHandler::IsRefilledByFamiliar(const BuffDef& buff) const
{
    if (!GameSettings::Instance().NewBuffFamiliars)
        return false;
    const UserFamiliarHandler& familiars = ParentUser().FamiliarHandler();
    // A familiar set to this very buff is looked for first, then one set to the buff's group.
    if (familiars.HasFamiliarInSlot(GameInstance(), AssignmentType::BuffSpecific, buff.ID))
        return true;
    const BuffGroupDef* const group = PotionManagerDialog::GetBuffGroupForBuffId(buff.ID);
    return group && familiars.HasFamiliarInSlot(GameInstance(), AssignmentType::BuffType, group->FamiliarAssignment);
}

// As many potions as the familiar would have used meanwhile.
void UserInstanceBuffHandler::Refill(BuffDef& buff, double secondsWithout)
{
    UserBuffHandler& inventory = ParentUser().BuffHandler();
    const BuffDef* const held = inventory.GetInventoryBuff(buff.ID);
    // A duration below 1 would make the division below meaningless.
    if (!held || held->Duration < 1)
        return;
    // For 150 seconds and potions of 60, three are wanted, and 180 - 150 leaves 30 seconds. If
    // only two can be used, they don't cover the gap, the result is 0 and the buff expires.
    const double wanted = std::ceil(secondsWithout / held->Duration);
    std::int32_t used = 0;
    // The count is compared first, so no potion is used beyond those wanted. A refusal by the
    // inventory ends the loop early.
    while (used < wanted && inventory.UseBuffWithoutActivating(buff.ID, &GameInstance()))
        ++used;
    buff.RemainingTime = float(std::max(0.0, double(used) * held->Duration - secondsWithout));
}

}
