#pragma once

#include "game/names.h"

namespace game
{

// Which heroes and effects count for a hero's damage. Write {.OnlyAlive = true}, or begin with one of the functions
// below.
class HeroStatParams
{
public:
    bool OnlyFielded = false;
    bool OnlyAlive = false;
    bool Offline = false;
    bool IncludeBuffs = false;
    bool WithStatus = false;
    bool LocalOnly = false;
    bool StaticDPSOnly = false;
    static HeroStatParams Default(); // OnlyFielded, OnlyAlive, IncludeBuffs, WithStatus
    static HeroStatParams LocalBenched(); // IncludeBuffs, LocalOnly
};

}
