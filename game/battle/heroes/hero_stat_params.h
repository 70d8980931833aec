#pragma once

#include "game/names.h"

namespace game
{

// Made as {.OnlyAlive = true}.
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
    static HeroStatParams Default(); // the first two, buffs, status
    static HeroStatParams LocalBenched(); // buffs, local
};

}
