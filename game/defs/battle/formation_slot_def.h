#pragma once

#include "engine/data/data_def.h"
#include "game/names.h"

namespace game
{

class FormationSlotDef : public engine::DataDef
{
public:
    FormationSlotDef() { ID = -1; }
    void ReadData(const Json& record) override;

    std::int32_t SlotID() const { return ID; } // its index in the formation; −1 for one on its own
    Vector2 Location; // whole numbers, y down the column
    Vector2 Position() const { return Location; }
    std::int32_t Column = -1; // 0 is the front; −1 none
    std::int32_t Row = -1; // 0 has the least y; −1 none
    std::vector<std::int32_t> Adjacent; // ids, one way
};

}
