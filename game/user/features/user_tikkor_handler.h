#pragma once

#include "game/app/forward.h"
#include "game/battle/forward.h"
#include "game/defs/forward.h"
#include "game/effects/forward.h"
#include "game/names.h"
#include "game/user/account/user_data_handler.h"
#include "game/user/features/tikkor_core_data.h"
#include "game/user/forward.h"

namespace game
{

struct TikkorFlow;

// The account's automation cores, their pieces, and what these do for the party that a core serves.
//
// Its sources are split: user_tikkor_handler.cpp (cores, pieces, saved layouts), tikkor_effects.cpp (flow and effects)
// and tikkor_crafting.cpp.
class UserTikkorHandler : public UserDataHandler
{
public:
    using UserDataHandler::UserDataHandler;

    // While parties play: of cores that are owned already only experience is read. Their settings change only here, and
    // the answer may have been written before the last change arrived.
    void ReadInPlay(const Json& answer);

    // --- Cores

    const std::vector<Ref<TikkorCoreData>>& TikkorSaves() const { return cores; } // owned cores
    TikkorCoreData* GetTikkorCoreData(std::int32_t coreID) const;
    TikkorCoreData* GetTikkorCoreDataByInstance(std::int32_t partyID) const;
    const std::vector<std::vector<std::int32_t>>& GetTikkorSaveGrid(std::int32_t coreID) const;
    std::int32_t GetTikkorSaveLevel(std::int32_t coreID) const;
    std::int32_t GetNumOfInactiveTikkorCores() const;
    FormationSaveV2Def* GetFormationSaveFromCoreSave(std::int32_t campaignID, QuellaneGameInstance& party) const;
    // Ids of the buffs to use in these areas; with endArea −1 in the first one only. Empty when the task is off.
    std::vector<std::int32_t> GetAutoBuffsForAreaRange(
        std::int32_t partyID, std::int32_t startArea, std::int32_t endArea) const;
    void SaveTikkorCoreData(std::int32_t coreID, std::vector<std::vector<std::int32_t>> grid); // also sends it
    void MakeSaveTikkorCall(TikkorCoreData&);
    void CheckInOnCore(std::int32_t coreID);
    void SwapCoreToInstance(std::int32_t partyID, std::int32_t coreID); // switches the tasks of both cores off
    // True if the request was sent. TikkorCorePurchased follows.
    bool PurchaseTikkorCore(std::int32_t coreID, TikkorCostType, std::int32_t amount);
    void UnlockCore(std::int32_t coreID);
    void AddTikkorExpToCore(std::int32_t coreID, std::int32_t exp);
    void AddTikkorExpToInstance(
        std::int32_t partyID, std::int32_t exp, Callback<void(TikkorCoreData&, std::int32_t exp)> added = {});
    void TikkorForceExpGainToInstance(std::int32_t partyID, std::int32_t exp); // offline, no event

    // --- Pieces

    const Dictionary<std::int32_t, Ref<TikkorPieceData>>& PieceInventory() const { return pieces; }
    void UpdateTileCount(std::int32_t pieceID, std::int32_t count);
    void UnlockTile(TikkorPieceDef&);
    std::int32_t TikkorComponentPieces = 0; // add to it freely
    TikkorPieceDef* LookUpNextUpgrade(const TikkorPieceDef&) const; // of the next rarity, with the same ports
    static std::int32_t GetCraftingCostByRarity(Rarity); // 2147483647: never
    static constexpr std::array<std::int32_t, 4> ComponentYields{1, 5, 25, 125}; // by rarity − 1

    // --- Flow

    // The tiles that the flow reaches, the input first. Empty without core, grid or input.
    std::vector<Ref<SimulatedTile>> SimulateFlow(TikkorCoreData*, bool applyEffects);
    bool OverheatedLastBFS() const { return overheated; }
    std::span<const TikkorEffect> TrackedEffects(std::int32_t coreID) const; // what its pieces grant
    void ResetEffectsOnCore(std::int32_t coreID);
    void ClearAndReapplyEffectsOnCore(std::int32_t coreID);
    static Color GetPipeColor(float flow);
    static float GetSuperchargePercentBonus(float flow);
    static float GetNextSuperchargeBonus(float flow); // flow of the next step, −1

    // --- Saved layouts. `done` always comes.

    void LayoutManagerCreateSave(const TikkorLayoutSaveDef&, Callback<void(bool success)> done);
    void LayoutManagerUpdateSave(
        const TikkorLayoutSaveDef& layout, const TikkorLayoutSaveDef& target, Callback<void(bool success)> done);
    void LayoutManagerDeleteSave(const TikkorLayoutSaveDef& target, Callback<void(bool success)> done);
    void LayoutManagerGetSavesByCoreId(std::int32_t coreID,
        Callback<void(const std::vector<Ref<TikkorLayoutSaveDef>>* saves)> done); // null if the call has failed

    void ReadData(const Json& answer) override;
    void Setup() override;
    void AddSaveData(Json& save, bool includeAll) override;
    void ResetData(bool gameWasActive) override;
    void InstanceActivated(QuellaneGameInstance&) override;
    void InstanceDeactivated(QuellaneGameInstance&) override;

private:
    enum class OwnedCores : std::uint8_t { Keep, Overwrite };

    // user_tikkor_handler.cpp
    void Read(const Json& answer, OwnedCores);
    void ReadCore(const Json& record, OwnedCores);
    TikkorPieceData& EnsurePiece(TikkorPieceDef&);
    void FormationSaveChanged(FormationSaveV2Def*);
    void AreaCompleted(ActiveCampaignData&);
    void Attach(TikkorCoreData&, std::int32_t partyID);
    void SendSettings(TikkorCoreData&);
    void SettingsAnswered(std::int32_t coreID, bool arrived);
    void TakePayment(TikkorCostType, std::int32_t amount) const; // a negative one is given back

    // tikkor_effects.cpp
    void ApplyEffect(const TikkorCoreData&, const SimulatedTile&);
    void RemoveEffect(std::int32_t coreID, std::int32_t x, std::int32_t y);
    void UpdateStats(const TikkorFlow&) const;

    std::vector<Ref<TikkorCoreData>> cores;
    Dictionary<std::int32_t, Ref<TikkorPieceData>> pieces;
    Dictionary<std::int32_t, std::vector<TikkorEffect>> effects; // by core id
    bool overheated = false;
    Set<std::int32_t> buying; // cores that the server hasn't answered for
    Set<std::int32_t> unsaved; // cores whose last settings aren't on their way to the server
    Dictionary<std::int32_t, std::int32_t> underWay; // by core id: calls with its settings
};

}
