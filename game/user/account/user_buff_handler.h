#pragma once

#include "game/battle/forward.h"
#include "game/defs/forward.h"
#include "game/names.h"
#include "game/user/account/user_data_handler.h"

namespace game
{

// The potions that the account holds, each a BuffDef of its own with InventoryAmount. They are made anew whenever the
// account is read.
class UserBuffHandler : public UserDataHandler
{
public:
    using UserDataHandler::UserDataHandler;

    BuffDef* GetInventoryBuff(std::int32_t id, bool createIfNotFound = false);
    std::int32_t GetInventoryAmount(std::int32_t id) const;
    std::int32_t GetNumInventoryBuffs() const; // sum

    // Copies with lower amounts while background parties reserve some: change amounts through the handler.
    std::vector<Ref<BuffDef>> InventoryBuffs() const;
    std::vector<Ref<BuffDef>> BuffsForInventory() const; // in the order shown
    std::vector<Ref<BuffDef>> BuffsForTikkor() const; // what may be used automatically; ignores reservations
    Dictionary<std::int32_t, Ref<BuffDef>> InventoryBuffsByID() const;
    BuffDef* GetPigmentBuffByID(std::uint32_t pigmentID) const; // the definition

    // Both raise the events if the amount has changed. The first takes the server's count, from which it subtracts the
    // uses that the server hasn't booked yet. `booked` may name the last ones it has: "last_buff_saved" and
    // "last_run_numbers". Otherwise they are those of the last save that was answered.
    void SetBuffInventoryCount(std::int32_t id, std::int32_t count, const Json& booked = {});
    void AddBuffInventory(std::int32_t id, std::int32_t amount);

    // Uses `amount` potions, one after the other; false when one can't be used.
    bool UserActivateBuff(OstvarsGameController&, std::int32_t id, bool consume, std::int32_t amount, bool applyEffect,
        bool byPlayer = true);
    // Takes one, for a party or for none; false when none is there.
    bool UseBuffWithoutActivating(std::int32_t id, const QuellaneGameInstance* party = nullptr);
    std::int32_t LastBuffUsedID() const { return lastBuffUsedID; } // -1 before the first use

    // Party id → buff id → uses of a party that plays without the player. They are reserved until its progress is
    // saved: the server takes them with it, and nothing of progress that gets lost.
    Dictionary<std::int32_t, Dictionary<std::int32_t, std::int32_t>> BackgroundProgressPotionCache;
    void TakeReserved(std::int32_t partyID); // the server has done so
    std::int32_t GetUnreservedAmount(std::int32_t id) const;

    void ReadData(const Json& details) override;
    void InitActive() override;
    void AddSaveData(Json& save, bool includeAll) override;
    void SaveFinished(const Json& answer) override;
    void ResetData(bool gameWasActive) override;

private:
    struct BuffUse {
        std::int32_t buffID = 0;
        std::int32_t number = 0;
        bool isBooked = false; // with a party's progress, by servers that know its "account_part"
    };

    BuffDef* Find(std::int32_t id) const;
    std::int32_t WithoutUnsavedUses(const BuffDef&, std::int32_t serverCount, std::int32_t lastBooked) const;
    std::int32_t ReservedButBooked(std::int32_t id, const Json& runNumbers) const;
    // Returns the change of the inventory: none during a catch-up, whose potions are taken once it is saved.
    std::int32_t Take(BuffDef&, const QuellaneGameInstance* party);
    void ActivateInOtherParties(const QuellaneGameInstance& user, BuffDef&, std::int32_t amount);
    void TellChange(BuffDef&, std::int32_t change); // 0: only what is reserved has changed
    void BuffChanged(); // amount or stacks of a buff that the account was read with

    std::vector<Ref<BuffDef>> buffs;
    // The server remembers the last number that it has booked, so each save repeats all uses.
    std::vector<BuffUse> uses;
    std::int32_t lastUseNumber = -1;
    std::int32_t lastBuffUsedID = -1;
    std::int32_t lastUseInSave = -1; // the last save may still be on its way
    std::int32_t lastUseSaved = -1;
};

}
