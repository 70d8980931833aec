#pragma once

#include "engine/data/data_def.h"
#include "game/defs/forward.h"
#include "game/names.h"
#include "game/user/forward.h"

namespace game
{

// Several things under one title, offered to this user.
class UserOfferDef : public engine::DataDef
{
public:
    void ReadData(const Json& record) override;
    std::string Name = "Unnamed Offer";
    std::string Description;
    bool IsPreviouslyPurchased = false;
    std::vector<ChestTypeDef*> Chests() const { return chests; }
    std::vector<HeroDef*> Heroes;
    std::vector<PremiumItemDef*> PremiumItems;
    std::vector<std::int32_t> HeroIDs;
    std::vector<std::int32_t> PremiumItemIDs;
    std::vector<std::int32_t> GraphicIDs; // of the chests in the shop
    Ref<ChestLootDetails> Loot;
    std::vector<Symbol> Tags;
    Weak<SpecialEventHandler> SaleEvent;
    BuffDef* Buff = nullptr; // its own, or that of its event
    std::vector<Ref<ChestPackData>>& GetChestPackData(); // one for each premium item

private:
    std::vector<ChestTypeDef*> chests;
    std::vector<Ref<ChestPackData>> packs;
};

}
