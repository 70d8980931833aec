/*
 * Holds one change log entry as plain data: its texts, date, timestamp and version fields, filled
 * by ReadData().
 */
#pragma once

#include "engine/data/data_def.h"
#include "game/names.h"

namespace game
{

class ChangeLogDef : public engine::DataDef
{
public:
    void ReadData(const Json& record) override;
    std::string Version;
    std::string Title;
    std::string Content;
    std::string Date;
    std::int32_t Timestamp = 0;
    std::int32_t RequiredVersion = 0;
};

}
