/*
 * Holds the effect and the look of a pigment, which items refer to by the bit of its id.
 */
#pragma once

#include "engine/data/data_def.h"
#include "game/defs/forward.h"
#include "game/names.h"

namespace game
{

class PigmentEffectDef : public engine::DataDef
{
public:
    void ReadData(const Json& record) override;
    std::string Description;
    Json Properties;
    std::string IconGraphic() const;
    std::string SwipeGraphic() const; // names
    Color Tint() const;
    // The effect stays owned here, and another ReadData replaces it.
    EffectDef* GetEffectDef() const { return effect; }

private:
    Ref<EffectDef> effect;
};

}
