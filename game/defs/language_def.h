#pragma once

#include "engine/data/data_def.h"
#include "game/names.h"

namespace game
{

// Its id is one of GameLanguage.
class LanguageDef : public engine::DataDef
{
public:
    void ReadData(const Json& record) override;

    std::string Name;
};

}
