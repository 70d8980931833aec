#pragma once

#include "game/app/forward.h"
#include "game/defs/forward.h"
#include "game/names.h"
#include "game/user/account/user_data_handler.h"
#include "game/user/forward.h"

namespace game
{

class UserTikkorHandler : public UserDataHandler
{
public:
    using UserDataHandler::UserDataHandler;

    const std::vector<Ref<TikkorCoreData>>& TikkorSaves() const; // owned cores
    TikkorCoreData* GetTikkorCoreData(std::int32_t coreID) const;
    TikkorCoreData* GetTikkorCoreDataByInstance(std::int32_t partyID) const;
    const std::vector<std::vector<std::int32_t>>& GetTikkorSaveGrid(std::int32_t coreID) const;
    std::int32_t GetTikkorSaveLevel(std::int32_t coreID) const;
    std::int32_t GetNumOfInactiveTikkorCores() const;
    const Dictionary<std::int32_t, Ref<TikkorPieceData>>& PieceInventory() const;
    void UpdateTileCount(std::int32_t pieceID, std::int32_t count);
    std::int32_t TikkorComponentPieces = 0; // add to it freely
    // Its Formation.
    FormationSaveV2Def* GetFormationSaveFromCoreSave(std::int32_t campaignID, QuellaneGameInstance& party) const;
    // Buff ids; endArea −1: of the first area only. Empty when the task is off.
    std::vector<std::int32_t> GetAutoBuffsForAreaRange(
        std::int32_t partyID, std::int32_t startArea, std::int32_t endArea) const;
    // Tiles reached, the input first; empty: no core, grid or input.
    std::vector<Ref<SimulatedTile>> SimulateFlow(TikkorCoreData*, bool applyEffects);
    bool OverheatedLastBFS() const;
    std::span<const TikkorEffect> TrackedEffects(std::int32_t coreID); // what its pieces grant
    void ResetEffectsOnCore(std::int32_t coreID);
    void ClearAndReapplyEffectsOnCore(std::int32_t coreID);
    void SaveTikkorCoreData(std::int32_t coreID, std::vector<std::vector<std::int32_t>> grid); // also sends it
    void MakeSaveTikkorCall(TikkorCoreData&);
    void CheckInOnCore(std::int32_t coreID);
    void SwapCoreToInstance(std::int32_t partyID, std::int32_t coreID); // switches the tasks of both cores off
    // Whether it was sent; then TikkorCorePurchased.
    bool PurchaseTikkorCore(std::int32_t coreID, TikkorCostType, std::int32_t amount);
    void UnlockCore(std::int32_t coreID);
    void UnlockTile(TikkorPieceDef&);
    void AddTikkorExpToCore(std::int32_t coreID, std::int32_t exp);
    void AddTikkorExpToInstance(
        std::int32_t partyID, std::int32_t exp, Callback<void(TikkorCoreData&, std::int32_t exp)> added = {});
    void TikkorForceExpGainToInstance(std::int32_t partyID, std::int32_t exp); // offline, no event
    void LayoutManagerCreateSave(const TikkorLayoutSaveDef&, Callback<void(bool success)> done);
    void LayoutManagerUpdateSave(
        const TikkorLayoutSaveDef& layout, const TikkorLayoutSaveDef& target, Callback<void(bool success)> done);
    void LayoutManagerDeleteSave(const TikkorLayoutSaveDef& target, Callback<void(bool success)> done);
    void LayoutManagerGetSavesByCoreId(
        std::int32_t coreID, Callback<void(const std::vector<Ref<TikkorLayoutSaveDef>>&)> done);
    TikkorPieceDef* LookUpNextUpgrade(const TikkorPieceDef&);
    static std::int32_t GetCraftingCostByRarity(Rarity); // 2147483647: never
    static inline std::array<std::int32_t, 4> ComponentYields; // by rarity − 1: 1, 5, 25, 125
    static Color GetPipeColor(float);
    static float GetSuperchargePercentBonus(float);
    static float GetNextSuperchargeBonus(float); // flow of the next step, −1
};

}
