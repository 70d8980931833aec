#pragma once

#include "game/app/forward.h"
#include "game/defs/forward.h"
#include "game/defs/items/chest_loot_list.h"
#include "game/names.h"
#include "game/user/account/user_data_handler.h"

namespace game
{

// The owned familiars, copies with their assignment: assign with FamiliarDef::SetAssignment.
class UserFamiliarHandler : public UserDataHandler
{
public:
    using UserDataHandler::UserDataHandler;

    const Dictionary<std::int32_t, Ref<FamiliarDef>>& FamiliarsByID() const { return familiars; }
    FamiliarDef* GetFamiliarByID(std::int32_t) const; // none when not owned
    bool Discovered() const; // the player has one, or was told of them
    std::vector<FamiliarDef*> FamiliarsAvailable(const QuellaneGameInstance&) const; // unassigned or assigned there
    std::vector<FamiliarDef*> FamiliarsInInstance(const QuellaneGameInstance&) const;
    bool HasFamiliarInSlot(const QuellaneGameInstance&, AssignmentType, std::int32_t slot) const;
    std::int32_t UnaassignedCount() const;
    FamiliarDef* GetUnassignedFamiliar() const;
    std::vector<FamiliarSkinDef*> GetAvailableSkins(std::int32_t familiarID) const; // unlocked ones
    void BuyFamiliar(std::int32_t familiarID, LootCallback done);
    void BuyFamiliarSkin(std::int32_t skinID, LootCallback done);
    void AddFamiliar(std::int32_t familiarID);
    void AddFamiliarSkin(std::int32_t skinID);
    void HandleOfflineResetFamiliars(std::span<const std::int32_t> familiarIDs);

    void ReadData(const Json& details) override;
    void AddSaveData(Json& save, bool includeAll) override;
    void SaveFinished(const Json& answer) override;

private:
    Dictionary<std::int32_t, Ref<FamiliarDef>> familiars;
    std::vector<FamiliarSkinDef*> unlockedSkins;
    std::vector<std::int32_t> unknownWornSkins; // without a definition of skin or familiar; saved again
    Set<std::int32_t> unconfirmed; // moved; sent with a save that the server hasn't accepted yet
};

}
