#pragma once

#include "engine/data/data_def.h"
#include "game/defs/forward.h"
#include "game/defs/items/i_chest_card_source.h"
#include "game/names.h"

namespace game
{

enum class AssignmentType { None, Ultimates, Clicks, Seat, UltimateSpecific, BuffType, BuffSpecific, AutoProgress };

struct AlternateGraphicInfo {
    std::int32_t GraphicID = 0;
    Symbol Trigger;
    std::int32_t Clicks = 0;
    std::int32_t RequiredValdrun = 0;
    float Time = 0;
};

class FamiliarDef : public engine::DataDef, public IChestCardSource
{
public:
    ChestCardDef* GetChestCardDef() const override;
    void ReadData(const Json& record) override;
    static std::int32_t GetIconFrame(AssignmentType);
    std::string Name;
    std::string Description;
    std::int32_t GraphicID = 0;
    std::int32_t XLGraphicID() const;
    bool ShowOnlyIfOwned = false;
    bool InFlashSales = false;
    bool IsPremium = false;
    bool IsAvailableNow = false;
    Cost& GetCost();
    Json Properties;
    Json ShopData;
    Vector2 TargetOffset;
    std::int32_t HatGraphicID = -1;
    float HatScale = 0;
    Vector2 HatPosition;
    std::int32_t HatRotation = 0;
    bool MoveHat = false;
    std::optional<AlternateGraphicInfo> AltGraphicInfo;
    std::int32_t GemCost() const;
    std::int32_t PremiumItemID() const;
    bool IsGemPurchase() const;
    bool IsPremiumPurchase() const;
    bool IsPatronShopItem() const;
    bool IsOwned() const;
    bool Owned = false;
    bool DidAssignmentChange = false;
    FamiliarSkinDef* SkinDef = nullptr;
    AssignmentType Assignment{};
    Dictionary<std::int32_t, std::int32_t> AssignmentSlots;
    bool IsAssigned() const;
    std::int32_t GetInstanceAssignmentSlot(std::int32_t party) const;
    std::int32_t GetAssignedInstance() const;
    bool SetAssignment(AssignmentType, std::int32_t slot, std::int32_t party, bool fireChanged);
    Event<void(FamiliarDef&)> AssignmentChanged;
    void CallAssignmentChanged();
    void ReadAssignment(const Json&);
    void FastReset();
    Ref<FamiliarDef> Copy() const;
};

}
