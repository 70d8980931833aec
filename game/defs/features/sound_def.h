#pragma once

#include "engine/core/i_sound_effect.h"
#include "engine/data/data_def.h"
#include "game/names.h"

namespace game
{

class SoundDef : public engine::DataDef, public engine::ISoundEffect
{
public:
    std::string Name;
    double Volume = 0;
    bool Stream = false;
    std::int32_t PackID = 0;
};

}
