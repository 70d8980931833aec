#pragma once

#include "engine/data/data_def.h"
#include "game/names.h"

namespace game
{

class FormationSaveDef : public engine::DataDef
{
public:
    std::vector<std::int32_t> Formation;
};

}
