/*
 * Reads a three-way flag from JSON and applies it to a candidate.
 */
#include "game/rules/byarea/added_property_control_flag.h"

#include "engine/foundation/safe_read.h"

namespace game
{

AddedPropertyControlFlag ReadControlFlag(const Json& data, Symbol key)
{
    if (SafeRead::IsBool(data, key) && SafeRead::Bool(data, key))
        return AddedPropertyControlFlag::True;
    return data[key].AsText() == "only" ? AddedPropertyControlFlag::Only : AddedPropertyControlFlag::False;
}

bool Admits(AddedPropertyControlFlag flag, bool isSpecial)
{
    // True admits both kinds. Otherwise the flag must match: Only needs a special candidate, False
    // an ordinary one.
    return flag == AddedPropertyControlFlag::True || (flag == AddedPropertyControlFlag::Only) == isSpecial;
}

}
