#pragma once

#include "engine/core/i_sound_effect.h"
#include "engine/data/data_def.h"
#include "game/names.h"

namespace game
{

class SoundDef : public engine::DataDef, public engine::ISoundEffect
{
public:
    std::int32_t ID() const override;
    const std::string& Name() const override;
    double Volume() const override;
    void ReadData(const Json& record) override;
    bool Stream = false;
    std::int32_t PackID = 0;
};

}
