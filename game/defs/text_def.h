#pragma once

#include "engine/data/data_def.h"
#include "game/names.h"

namespace game
{

// A text that the player sees, in his language.
class TextDef : public engine::DataDef
{
public:
    void ReadData(const Json& record) override;

    Symbol Key;
    std::string Contents;
};

}
