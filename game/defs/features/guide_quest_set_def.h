#pragma once

#include "engine/data/data_def.h"
#include "game/names.h"

namespace game
{

class GuideQuestSetDef : public engine::DataDef
{
public:
    std::string Name;
};

}
