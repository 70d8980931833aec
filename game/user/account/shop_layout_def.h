#pragma once

#include "game/names.h"

namespace game
{

// The sizes of the positions on a category's page.
class ShopLayoutDef
{
public:
    std::string Type;
    std::vector<std::string> Layout; // by position
    std::optional<std::string> Repeat; // the size of all positions behind them, or "layout" to begin again

    void ReadData(const Json&);
    std::optional<std::string> GetIndexSize(std::int32_t position) const;
};

}
