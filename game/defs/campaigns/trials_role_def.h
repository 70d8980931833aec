/*
 * Holds one trials role; campaigns tell roles apart by address, so a copy would not match a seat's
 * role.
 */
#pragma once

#include "engine/data/data_def.h"
#include "game/names.h"

namespace game
{

class TrialsRoleDef : public engine::DataDef
{
public:
    void ReadData(const Json& record) override;
    std::string Name;
    std::string Description;
    std::int32_t AdventureID = 0;
    std::int32_t GraphicID = 0;
    std::int32_t LocationPositionX = 0;
    std::int32_t LocationPositionY = 0;
};

}
