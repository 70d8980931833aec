#pragma once

#include "engine/data/data_def.h"
#include "game/names.h"

namespace game
{

class FormationSlotDef : public engine::DataDef
{
public:
    void ReadData(const Json& record) override;
    std::int32_t SlotID() const; // its ID, the index in the formation; −1 for one on its own
    Vector2 Location; // whole numbers, y down the column
    Vector2 Position() const;
    std::int32_t Column = 0; // 0 is the front
    std::int32_t Row = 0; // −1 none
    std::vector<std::int32_t> Adjacent;
};

}
