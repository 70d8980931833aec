/*
 * Holds the potions of an account, spends them and squares the local counts with the server's. A
 * use is either taken at once, which lowers the count and adds a numbered entry to uses, or,
 * during a party's offline progress, set aside in BackgroundProgressPotionCache until
 * TakeReserved. AddSaveData sends the entries, SaveFinished notes the last number sent, and counts
 * from the server are lowered by the uses it does not know yet. Whoever spends a potion has to ask
 * GetUnreservedAmount, since GetInventoryAmount still includes what is set aside.
 */
#include "game/user/account/user_buff_handler.h"

#include "base/log.h"
#include "base/text.h"
#include "engine/foundation/safe_read.h"
#include "game/app/game.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/items/buff_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/server/server_requests.h"
#include "game/user/account/account_reading.h"
#include "game/user/account/user_data.h"
#include "game/user/account/user_event_dispatcher.h"
#include "game/user/party/user_instance_buff_handler.h"
#include "game/user/party/user_instance_data.h"

namespace game
{

namespace
{

constexpr std::int32_t secondsInWeek = 7 * 24 * 60 * 60;

// This buff is shown behind the first potions instead of at its place.
constexpr std::int32_t movedBuffID = 1797;
constexpr std::int32_t lastFirstPotionID = 34;

}

// --- What the account holds

BuffDef* UserBuffHandler::Find(std::int32_t id) const
{
    const auto found = std::ranges::find(buffs, id, [](const Ref<BuffDef>& buff) { return buff->ID; });
    return found == buffs.end() ? nullptr : found->Get();
}

BuffDef* UserBuffHandler::GetInventoryBuff(std::int32_t id, bool createIfNotFound)
{
    if (BuffDef* const buff = Find(id); buff || !createIfNotFound)
        return buff;
    const BuffDef* const def = OstvarsGameDataSet::Instance().GetBuffDefByID(id);
    if (!def)
        return nullptr;
    // The account changes a copy, so that amounts and times do not end up in the shared
    // definition.
    buffs.push_back(def->Copy());
    buffs.back()->SetInventoryAmount(0);
    return buffs.back();
}

std::int32_t UserBuffHandler::GetInventoryAmount(std::int32_t id) const
{
    const BuffDef* const buff = Find(id);
    return buff ? buff->InventoryAmount() : 0;
}

std::int32_t UserBuffHandler::GetUnreservedAmount(std::int32_t id) const
{
    std::int32_t amount = GetInventoryAmount(id);
    // With 10 held and 3 and 4 set aside by two parties, 3 are left to use.
    for (const auto& [party, uses] : BackgroundProgressPotionCache)
        amount -= uses.Get(id);
    // The count can drop below the reservations after they were made, for instance by a new count
    // from the server.
    return std::max(0, amount);
}

std::int32_t UserBuffHandler::GetNumInventoryBuffs() const
{
    std::int32_t sum = 0;
    for (const Ref<BuffDef>& buff : buffs)
        sum += buff->InventoryAmount();
    return sum;
}

std::vector<Ref<BuffDef>> UserBuffHandler::InventoryBuffs() const
{
    // Without reservations the account's own objects are returned, otherwise copies with lowered
    // amounts. Callers should only read them, as a change would reach the account in one case and
    // be lost in the other.
    if (BackgroundProgressPotionCache.IsEmpty())
        return buffs;
    std::vector<Ref<BuffDef>> left;
    for (const Ref<BuffDef>& buff : buffs) {
        left.push_back(buff->Copy());
        left.back()->SetInventoryAmount(GetUnreservedAmount(buff->ID));
    }
    return left;
}

std::vector<Ref<BuffDef>> UserBuffHandler::BuffsForInventory() const
{
    std::vector<Ref<BuffDef>> shown = InventoryBuffs();
    // The amounts are already without reservations here, so a potion that is wholly set aside
    // disappears from the panel.
    std::erase_if(
        shown, [](const Ref<BuffDef>& buff) { return buff->InventoryAmount() == 0 || buff->DontShowOnBuffPanel; });
    const auto id = [](const Ref<BuffDef>& buff) { return buff->ID; };
    if (const auto found = std::ranges::find(shown, movedBuffID, id); found != shown.end()) {
        // Kept in a variable because erasing makes the iterator invalid.
        const Ref<BuffDef> moved = *found;
        shown.erase(found);
        // With ids 3, 34 and 40 in the list, the moved potion is put before 40.
        const auto place = std::ranges::find_if(shown, [](std::int32_t id) { return id > lastFirstPotionID; }, id);
        shown.insert(place == shown.end() ? shown.begin() : place, moved);
    }
    return shown;
}

std::vector<Ref<BuffDef>> UserBuffHandler::BuffsForTikkor() const
{
    std::vector<Ref<BuffDef>> usable;
    // Potions that run for a week or longer are left out unless they last until the reset.
    for (const Ref<BuffDef>& buff : buffs)
        if (buff->InventoryAmount() != 0 && !buff->DontShowOnBuffPanel && !buff->ForTrials
            && (buff->Duration < secondsInWeek || buff->LastsUntilReset()))
            usable.push_back(buff);
    return usable;
}

Dictionary<std::int32_t, Ref<BuffDef>> UserBuffHandler::InventoryBuffsByID() const
{
    Dictionary<std::int32_t, Ref<BuffDef>> byID;
    for (const Ref<BuffDef>& buff : InventoryBuffs())
        byID[buff->ID] = buff;
    return byID;
}

BuffDef* UserBuffHandler::GetPigmentBuffByID(std::uint32_t pigmentID) const
{
    // Searches the definitions and not the inventory, so the result says nothing about ownership
    // and is the shared object. A pigment is recognised by its base effect amount, which holds the
    // pigment's id.
    for (const Ref<BuffDef>& buff : OstvarsGameDataSet::Instance().BuffDefines())
        if (buff->IsPigment() && buff->BaseEffectAmount() == Quad(pigmentID))
            return buff;
    return nullptr;
}

// --- Changes

void UserBuffHandler::BuffChanged()
{
    ParentUser().IsDirty = true;
}

void UserBuffHandler::TellChange(BuffDef& buff, std::int32_t change)
{
    ParentUser().IsDirty = true;
    UserEventDispatcher& events = ParentUser().EventDispatcher();
    // Fired even for a change of 0: a reserved potion leaves the count alone, yet lowers the
    // amount that can be used.
    events.FireBuffInventoryUpdated();
    if (change != 0)
        events.FireBuffInventoryChanged(buff, change);
}

// The server takes a potion for all parties by a call of its own, the others with the next save.
std::int32_t UserBuffHandler::WithoutUnsavedUses(
    const BuffDef& buff, std::int32_t serverCount, std::int32_t lastBooked) const
{
    if (buff.AllInstanceBuff)
        return serverCount;
    // If the server says 10 and has booked up to use 5, the uses 6 and 7 of this potion leave 8.
    // Entries marked isBooked were already taken on the server by a party's report and are not
    // subtracted again.
    const auto unsaved = std::ranges::count_if(
        uses, [&](const BuffUse& use) { return use.buffID == buff.ID && use.number > lastBooked && !use.isBooked; });
    return std::max(0, serverCount - static_cast<std::int32_t>(unsaved));
}

// What parties have reserved although the server has taken it: the answer to their report got lost.
std::int32_t UserBuffHandler::ReservedButBooked(std::int32_t id, const Json& runNumbers) const
{
    std::int32_t amount = 0;
    for (const auto& [partyID, reserved] : BackgroundProgressPotionCache) {
        const UserInstanceData* const party = ParentUser().GetInstanceData(partyID);
        // Kept in a variable so that the search and its end belong to the same range.
        const auto booked = runNumbers.Items();
        // A party's reservation counts as taken when the number of its open report is among those
        // the server has booked.
        if (party && std::ranges::find(booked, Json(party->OpenReport())) != booked.end())
            amount += reserved.Get(id);
    }
    return amount;
}

void UserBuffHandler::SetBuffInventoryCount(std::int32_t id, std::int32_t count, const Json& booked)
{
    const BuffDef* const buff = GetInventoryBuff(id, true);
    if (!buff)
        return;
    // An answer that does not name its last booked use is taken to know those up to lastUseSaved.
    const std::int32_t lastBooked = SafeRead::Int(booked, "last_buff_saved"_sym, lastUseSaved);
    const std::int32_t left = WithoutUnsavedUses(*buff, count, lastBooked);
    // The server's count lacks the booked reservations, but GetUnreservedAmount will subtract them
    // once more, so they are added back. With 8 left, 2 such reservations and 9 held here, the
    // change is 8 + 2 - 9 = 1; of the 10 then held, 8 can be used.
    AddBuffInventory(id, left + ReservedButBooked(id, booked["last_run_numbers"_sym]) - buff->InventoryAmount());
}

void UserBuffHandler::AddBuffInventory(std::int32_t id, std::int32_t amount)
{
    BuffDef* const buff = GetInventoryBuff(id, true);
    // A change of 0 ends here without events and without marking the account as dirty.
    if (!buff || amount == 0)
        return;
    buff->SetInventoryAmount(buff->InventoryAmount() + amount);
    TellChange(*buff, amount);
}

std::int32_t UserBuffHandler::Take(BuffDef& buff, const QuellaneGameInstance* party)
{
    // A potion for all parties is taken by a call of its own.
    if (party && party->InOfflineProgress() && !buff.AllInstanceBuff) {
        // Only noted for the party: the count stays, and the returned 0 tells the caller that it
        // did not change. Otherwise the result is -1.
        ++BackgroundProgressPotionCache[party->GameInstanceId()][buff.ID];
        return 0;
    }
    buff.SetInventoryAmount(buff.InventoryAmount() - 1);
    // Numbers keep rising, so comparing them with the last booked one tells which uses the server
    // still lacks.
    uses.push_back({buff.ID, ++lastUseNumber});
    return -1;
}

void UserBuffHandler::TakeReserved(std::int32_t partyID)
{
    // Copied and removed before the counts change. Listeners told by AddBuffInventory would
    // otherwise see the potions missing twice, once from the count and once as a reservation.
    const Dictionary<std::int32_t, std::int32_t> reservations = BackgroundProgressPotionCache.Get(partyID);
    BackgroundProgressPotionCache.Remove(partyID);
    for (const auto& [id, reserved] : reservations) {
        // Limited to what is held, so the count cannot fall below 0.
        const std::int32_t count = std::min(reserved, GetInventoryAmount(id));
        // Marked as booked, which keeps WithoutUnsavedUses from subtracting these uses and goes
        // into the save as well.
        for (std::int32_t i = 0; i < count; ++i)
            uses.push_back({id, ++lastUseNumber, true});
        AddBuffInventory(id, -count);
    }
}

bool UserBuffHandler::UseBuffWithoutActivating(std::int32_t id, const QuellaneGameInstance* party)
{
    const Ref<BuffDef> buff = Find(id);
    // Checks the unreserved amount, so potions set aside by a party in offline progress cannot be
    // spent a second time.
    if (!buff || GetUnreservedAmount(id) < 1)
        return false;
    const std::int32_t change = Take(*buff, party);
    lastBuffUsedID = id;
    ParentUser().IsDirty = true;
    if (change != 0)
        ParentUser().EventDispatcher().FireBuffInventoryChanged(*buff, change);
    return true;
}

bool UserBuffHandler::UserActivateBuff(OstvarsGameController& controller, std::int32_t id, bool consume,
    std::int32_t amount, bool applyEffect, bool byPlayer)
{
    const Ref<BuffDef> buff = Find(id);
    if (!buff || buff->ForTrials)
        return false;
    base::Log::Info(base::Concat("Activating Buff: ID = ", id, ", Count = ", amount));
    UserInstanceBuffHandler& running = controller.GameInstance().BuffHandler();
    // If the potion waits for its decrement, it takes effect here but its count is left alone.
    const bool takesIt = consume && !buff->WaitForInventoryDecrement;
    for (std::int32_t use = 0; use < amount; ++use) {
        // Checked before each use, because the one before may have taken the last potion or
        // started one that lasts until the reset. At least one potion is needed even when none is
        // consumed.
        if (GetUnreservedAmount(id) < 1 || !buff->CanUse(controller.ActiveCampaign())
            || (buff->LastsUntilReset() && running.GetActiveBuff(id)))
            return false;
        lastBuffUsedID = id;
        const std::int32_t change = takesIt ? Take(*buff, &controller.GameInstance()) : 0;
        if (applyEffect) {
            if (buff->IsInstant())
                running.ActivateInstantBuff(*buff, true);
            else
                running.ActivateUserBuff(*buff);
        }
        // Listeners are told after the effect has started, so they find both the new count and the
        // running potion.
        if (takesIt)
            TellChange(*buff, change);
    }
    if (buff->AllInstanceBuff) {
        // The using party was served by the loop above; the others get the same number of uses.
        // Instant potions are not passed on.
        if (applyEffect && !buff->IsInstant())
            ActivateInOtherParties(controller.GameInstance(), *buff, amount);
        // One call covers the whole amount. If the answer is nothing, the potions taken are given
        // back, but only while the account has not been read anew, as a fresh count would then be
        // raised wrongly. If none were taken, the 0 has no effect.
        ServerRequests::Instance().UseAllInstanceBuff(id, amount,
            Bind(this,
                [this, id, taken = takesIt ? amount : 0, reading = AccountReading()](const Json& answer) {
                    if (answer.IsNothing() && reading.IsLatest())
                        AddBuffInventory(id, taken);
                }),
            byPlayer);
    }
    return true;
}

// Only running parties. The server gives the potion to the others.
void UserBuffHandler::ActivateInOtherParties(const QuellaneGameInstance& user, BuffDef& buff, std::int32_t amount)
{
    for (QuellaneGameInstance* const party : Game::Instance().GameInstances())
        if (party != &user && party->Controller() && party->Controller()->Inited())
            for (std::int32_t use = 0; use < amount; ++use)
                party->BuffHandler().ActivateUserBuff(buff);
}

// --- Reading and saving

void UserBuffHandler::ReadData(const Json& details)
{
    buffs.clear();
    if (!details.Has("buffs"_sym))
        return;
    // Has to be known before the records are read, since WithoutUnsavedUses compares with it.
    // Without a number from the server, all uses so far count as saved.
    lastUseSaved = SafeRead::Int(details, "last_buff_saved"_sym, lastUseNumber);
    for (const Json& record : details["buffs"_sym].Items()) {
        const std::int32_t id = SafeRead::Int(record, "buff_id"_sym, -1);
        if (id < 1)
            continue;
        const BuffDef* const def = OstvarsGameDataSet::Instance().GetBuffDefByID(id);
        if (!def) {
            base::Log::Error(base::Concat("buff Def ", id, " null"));
            continue;
        }
        const Ref<BuffDef> buff = def->Copy();
        buff->ReadData(record); // it may change its definition for this account
        // Set after ReadData, so these values win over whatever it has put into the copy.
        buff->ID = id;
        buff->SetInventoryAmount(
            WithoutUnsavedUses(*buff, SafeRead::Int(record, "inventory_amount"_sym), lastUseSaved));
        buff->RemainingTime = SafeRead::Float(record, "remaining_time"_sym);
        buff->TotalDuration = SafeRead::Int(record, "total_duration"_sym);
        buff->SetCurrentStacks(SafeRead::Int(record, "current_stacks"_sym));
        buff->OnBuffChanged.Add(Bind<&UserBuffHandler::BuffChanged>(this));
        // A potion with none left stays in the list while it still has time remaining.
        if (buff->InventoryAmount() > 0 || buff->RemainingTime > 0)
            buffs.push_back(buff);
    }
    // New uses must get numbers above those the server has booked, or they would be taken for
    // saved ones.
    lastUseNumber = std::max(lastUseNumber, lastUseSaved);
}

void UserBuffHandler::InitActive()
{
    ParentUser().EventDispatcher().FireBuffInventoryUpdated();
}

void UserBuffHandler::AddSaveData(Json& save, bool)
{
    Json amounts;
    for (const Ref<BuffDef>& buff : buffs) {
        Json entry;
        entry.Set("buff_id"_sym, buff->ID);
        entry.Set("inventory_amount"_sym, buff->InventoryAmount());
        amounts.Append(std::move(entry));
    }
    // The Json stays nothing until the first entry is appended, so an empty inventory leaves the
    // field out.
    if (!amounts.IsNothing())
        save.Set("buffs"_sym, std::move(amounts));
    Json used;
    for (const BuffUse& use : uses) {
        Json entry;
        entry.Set("id"_sym, base::Concat(use.number));
        entry.Set("buff_id"_sym, base::Concat(use.buffID));
        if (use.isBooked)
            entry.Set("booked"_sym, true);
        used.Append(std::move(entry));
    }
    if (!used.IsNothing())
        save.Set("used_buffs"_sym, std::move(used));
    save.Set("update_inv_count_for_all_instance_buffs"_sym, false);
    // Uses made while this save is under way get higher numbers and therefore still count as
    // unsaved when SaveFinished comes.
    lastUseInSave = lastUseNumber;
}

void UserBuffHandler::SaveFinished(const Json&)
{
    // The maximum keeps the mark from moving back if the server has meanwhile named a higher
    // number.
    lastUseSaved = std::max(lastUseSaved, lastUseInSave);
}

// Ends the changes that effects of parties have made to potions.
void UserBuffHandler::ResetData(bool)
{
    for (QuellaneGameInstance* const party : Game::Instance().GameInstances())
        for (const Ref<BuffDef>& buff : OstvarsGameDataSet::Instance().BuffDefines())
            party->GetActiveCampaignData().KeysOf(*buff).ClearEffectKeys();
}

}
