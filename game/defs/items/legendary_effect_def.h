#pragma once

#include "engine/data/data_def.h"
#include "game/battle/forward.h"
#include "game/battle/heroes/forward.h"
#include "game/defs/forward.h"
#include "game/names.h"

namespace game
{

class LegendaryEffectDef : public engine::DataDef
{
public:
    void ReadData(const Json& record) override;
    std::vector<Ref<EffectDef>> EffectDefs;
    // Describes the effect of an item, or without one what the hero could get.
    std::string GetEffectDescription(OstvarsGameController*, LegendaryLootDef* = nullptr, Hero* = nullptr) const;
};

}
