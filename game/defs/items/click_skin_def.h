/*
 * Declares a click skin as both a data definition and a source of a loot card; the account's
 * copies use the same class and add whether the skin is owned and active.
 */
#pragma once

#include "engine/data/data_def.h"
#include "game/defs/cost.h"
#include "game/defs/forward.h"
#include "game/defs/items/i_chest_card_source.h"
#include "game/names.h"

namespace game
{

class ClickSkinDef : public engine::DataDef, public IChestCardSource
{
public:
    ChestCardDef* GetChestCardDef() const override;
    ChestLootDetails* GetChestLootDetails() const override;
    base::Object& AsObject() override { return *this; }
    void ReadData(const Json& record) override;
    std::string Name;
    std::string Description;
    std::int32_t GraphicID = 0;
    std::int32_t IconID = 0;
    std::int32_t ConsoleIconID = 0;
    std::int32_t ParticleGraphicID = 0;
    Symbol ParticleEffect = "none"_sym; // "none", "splash", "burst"
    Cost& GetCost() { return cost; }
    Json Properties;
    Json ShopData;
    Ref<ClickSkinDef> Copy() const;

    // The account's copy:
    bool Owned = false;
    bool Active = false;

private:
    Cost cost;
    // Null until the const getters first fill them, hence mutable. The definition holds both, and
    // the getters give out plain pointers.
    mutable Ref<ChestCardDef> chestCard;
    mutable Ref<ChestLootDetails> chestLoot;
};

}
