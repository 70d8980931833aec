#pragma once

#include "engine/data/data_def.h"
#include "game/defs/cost.h"
#include "game/defs/forward.h"
#include "game/defs/items/i_chest_card_source.h"
#include "game/defs/not_copied.h"
#include "game/names.h"

namespace game
{

enum class AssignmentType { None, Ultimates, Clicks, Seat, UltimateSpecific, BuffType, BuffSpecific, AutoProgress };

// The graphic that a familiar has for a while when its trigger fires.
struct AlternateGraphicInfo {
    std::int32_t GraphicID = -1;
    Symbol Trigger;
    std::int32_t Clicks = 3;
    std::int32_t RequiredValdrun = -1; // a hero
    float Time = 30; // seconds
};

class FamiliarDef : public engine::DataDef, public IChestCardSource
{
public:
    void ReadData(const Json& record) override;
    Ref<FamiliarDef> Copy() const; // neither owned nor assigned

    std::string Name;
    std::string Description;
    std::int32_t GraphicID = 0;
    std::int32_t XLGraphicID() const { return graphicXL >= 1 ? graphicXL : GraphicID; }
    Json Properties;
    Json ShopData;
    Vector2 TargetOffset;
    std::optional<AlternateGraphicInfo> AltGraphicInfo;
    std::int32_t HatGraphicID = -1;
    float HatScale = 1;
    Vector2 HatPosition;
    std::int32_t HatRotation = 0;
    bool MoveHat = false; // with the head
    static std::int32_t GetIconFrame(AssignmentType);

    // How it is sold
    Cost& GetCost() const { return *cost; }
    std::int32_t GemCost() const; // −1 for none
    std::int32_t PremiumItemID() const; // −1 for none
    bool IsGemPurchase() const { return GemCost() > 0; }
    bool IsPremiumPurchase() const { return PremiumItemID() != -1; }
    bool IsPatronShopItem() const;
    bool InFlashSales = false;
    bool IsPremium = false;
    bool IsAvailableNow = false;
    bool ShowOnlyIfOwned = false;
    bool IsOwned() const; // by the account
    ChestCardDef* GetChestCardDef() const override;
    ChestLootDetails* GetChestLootDetails() const override;

    // The account's copy: where it sits
    bool Owned = false;
    FamiliarSkinDef* SkinDef = nullptr; // or none
    std::int32_t LooksID() const; // graphic of the skin, or the familiar's own
    AssignmentType Assignment{};
    Dictionary<std::int32_t, std::int32_t> AssignmentSlots; // by party
    bool DidAssignmentChange = false; // since the last save
    bool IsAssigned() const { return Assignment != AssignmentType::None; }
    std::int32_t GetInstanceAssignmentSlot(std::int32_t party) const { return AssignmentSlots.Get(party, -1); }
    std::int32_t GetAssignedInstance() const; // −1: none
    bool SetAssignment(AssignmentType, std::int32_t slot, std::int32_t party, bool fireChanged);
    NotCopied<Event<void(FamiliarDef&)>> AssignmentChanged;
    void CallAssignmentChanged() { AssignmentChanged(*this); }
    void ReadAssignment(const Json&);
    Json GetAssignment() const; // as it is saved: an empty dictionary when it sits nowhere
    void FastReset();

private:
    void ReadProperties();

    std::int32_t graphicXL = 0;
    Ref<Cost> cost = New<Cost>();
    mutable NotCopied<Ref<ChestCardDef>> chestCard;
    mutable NotCopied<Ref<ChestLootDetails>> chestLoot;
};

}
