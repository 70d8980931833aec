#pragma once

#include "engine/data/data_def.h"
#include "game/names.h"

namespace game
{

// A named arrangement of a core's pieces, kept by the server.
class TikkorLayoutSaveDef : public engine::DataDef
{
public:
    void ReadData(const Json& record) override;
    void Init(const TikkorLayoutSaveDef&); // copies all

    std::int32_t SaveId = -1;
    std::int32_t CoreId = -1; // −1 when new
    std::string Name;
    std::vector<std::vector<std::int32_t>> Grid; // as TikkorCoreData::GridSave

    bool operator==(const TikkorLayoutSaveDef& other) const // the grid doesn't count
    {
        return SaveId == other.SaveId && CoreId == other.CoreId && Name == other.Name;
    }
};

}
