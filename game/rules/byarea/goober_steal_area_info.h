#pragma once

#include "game/names.h"
#include "game/rules/change_by_area.h"

namespace game
{

class GooberStealAreaInfo : public MinAreaChange
{
public:
    explicit GooberStealAreaInfo(const Json&);

    bool ByEscorts = false; // nobody else takes any
    bool GoldSteal = false;
    // The first Numer of every Denom drops for the quest are taken.
    std::int32_t QuestFractionNumer = 0;
    std::int32_t QuestFractionDenom = 1;
};

}
