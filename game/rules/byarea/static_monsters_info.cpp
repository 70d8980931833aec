/*
 * Copies the monsters of one area entry into a dictionary by name; without monster_data it stays
 * empty.
 */
#include "game/rules/byarea/static_monsters_info.h"

namespace game
{

StaticMonstersInfo::StaticMonstersInfo(const Json& details) : MinAreaChange(details)
{
    if (const Json::Dictionary* const monsters = details["monster_data"_sym].AsDictionary())
        for (const auto& [name, data] : *monsters)
            MonsterDataByName[name.AsSymbol()] = data;
}

}
