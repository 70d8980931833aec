#pragma once

#include "game/names.h"

namespace game
{

// The account's statistic that counts the completed adventures of a campaign; empty if none does.
inline Symbol AdventuresCompletedStat(std::int32_t campaignID)
{
    switch (campaignID) {
    case 2:
        return "QuovAdventuresCompleted"_sym;
    case 15:
        return "SkarrowmereAdventuresCompleted"_sym;
    case 22:
        return "DraskhalAdventuresCompleted"_sym;
    case 24:
        return "SkallverneAdventuresCompleted"_sym;
    case 27:
        return "HarvaloomAdventuresCompleted"_sym;
    case 28:
        return "QuorathisAdventuresCompleted"_sym;
    default:
        return {};
    }
}

}
