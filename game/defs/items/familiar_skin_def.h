#pragma once

#include "engine/data/data_def.h"
#include "game/defs/forward.h"
#include "game/defs/items/i_chest_card_source.h"
#include "game/names.h"

namespace game
{

class FamiliarSkinDef : public engine::DataDef, public IChestCardSource
{
public:
    ChestCardDef* GetChestCardDef() const override;
    void ReadData(const Json& record) override;
    std::string Name;
    std::string Description;
    std::int32_t FamiliarID = 0;
    std::int32_t GraphicID = 0;
    std::int32_t XLGraphicID() const;
    Cost& GetCost();
    Json Properties;
    Json ShopData;
    void MakeDefault(const FamiliarDef&);
    Ref<FamiliarSkinDef> Copy() const;
};

}
