#pragma once

#include "engine/data/data_def.h"
#include "game/names.h"

namespace game
{

// Nothing in the game makes one yet.
class TextDef : public engine::DataDef
{
public:
    Symbol Key;
    std::string Contents;
};

}
