#pragma once

#include "game/defs/forward.h"
#include "game/names.h"
#include "game/user/forward.h"

namespace game
{

class SeasonBuffHandler : public base::Object
{
public:
    // Empties the groups first, keys stay.
    static void GetGroupedBuffAmounts(
        std::span<const std::int32_t> buffIDs, Dictionary<Symbol, GroupedBuffAmounts>& toFill);
};

struct GroupedBuffAmounts {
    SeasonBuffDef* BaseBuffDef = nullptr;
    std::vector<Quad> Amounts;
};

}
