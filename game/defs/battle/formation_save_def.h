#pragma once

#include "engine/data/data_def.h"
#include "game/names.h"

namespace game
{

// Nothing in the game makes one yet.
class FormationSaveDef : public engine::DataDef
{
public:
    void ReadData(const Json& record) override;
    std::vector<std::int32_t> Formation;
};

}
