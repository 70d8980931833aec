#pragma once

#include "engine/data/data_def.h"
#include "game/defs/forward.h"
#include "game/defs/items/i_chest_card_source.h"
#include "game/names.h"

namespace game
{

class ClickSkinDef : public engine::DataDef, public IChestCardSource
{
public:
    ChestCardDef* GetChestCardDef() const override;
    void ReadData(const Json& record) override;
    std::string Name;
    std::string Description;
    std::int32_t GraphicID = 0;
    std::int32_t IconID = 0;
    std::int32_t ConsoleIconID = 0;
    std::int32_t ParticleGraphicID = 0;
    Symbol ParticleEffect; // "none", "splash", "burst"
    Cost& GetCost();
    Json Properties;
    Json ShopData;
    bool Owned = false;
    bool Active = false; // account's copy
    Ref<ClickSkinDef> Copy() const;
};

}
