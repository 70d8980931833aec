/*
 * Reads a labelled number from JSON and joins both parts for display, as in "Kills: 12".
 */
#include "game/defs/stat.h"

#include "base/text.h"
#include "engine/foundation/safe_read.h"

namespace game
{

Stat::Stat(const Json& data) : Label(SafeRead::GetString(data, "label"_sym)), Value(SafeRead::Double(data, "value"_sym))
{
}

std::string Stat::String() const
{
    return base::Concat(Label, ": ", Value);
}

}
