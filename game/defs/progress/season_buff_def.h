/*
 * Ties a buff to a season and to the level it requires, with an effect that is built from text on
 * demand.
 */
#pragma once

#include "engine/data/data_def.h"
#include "game/defs/effects/i_effect_source.h"
#include "game/defs/forward.h"
#include "game/names.h"

namespace game
{

class SeasonBuffDef : public engine::DataDef, public IEffectSource
{
public:
    void ReadData(const Json& record) override;
    std::int32_t SeasonID = 0;
    std::int32_t BuffID = 0;
    std::int32_t RequiredSeasonLevel = 0;
    std::int32_t GraphicID = 0;
    // Change this through ReadData, which also drops the effect made from the old text.
    std::string EffectString;
    EffectDef* GetEffectDef() const;

    base::Object& AsObject() override { return *this; }

private:
    mutable Ref<EffectDef> effect; // made when it is asked for
};

}
