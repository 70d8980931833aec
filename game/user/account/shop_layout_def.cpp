/*
 * Reads the sizes of a shop page and gives the one for a position, also behind the end of the
 * list.
 */
#include "game/user/account/shop_layout_def.h"

#include "engine/foundation/safe_read.h"

namespace game
{

void ShopLayoutDef::ReadData(const Json& data)
{
    Type = SafeRead::GetString(data, "layout_type"_sym);
    Layout = SafeRead::ListString(data, "layout"_sym);
    Repeat = SafeRead::FindString(data["properties"_sym], "repeat"_sym);
}

std::optional<std::string> ShopLayoutDef::GetIndexSize(std::int32_t position) const
{
    if (position < 0)
        return {};
    const std::size_t place = static_cast<std::size_t>(position);
    if (place < Layout.size())
        return Layout[place];
    // A missing Repeat differs from "layout" too, so the result is then empty.
    if (Repeat != "layout")
        return Repeat;
    // With three entries, position 7 takes entry 7 % 3 = 1.
    return Layout.empty() ? std::nullopt : std::optional(Layout[place % Layout.size()]);
}

}
