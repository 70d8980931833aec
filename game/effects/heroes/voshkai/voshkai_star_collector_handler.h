/*
 * A collector with a type of its own and VoshkaiCollector's behaviour unchanged.
 */
#pragma once

#include "game/effects/heroes/voshkai/voshkai_collector.h"

namespace game
{

class VoshkaiStarCollectorHandler : public VoshkaiCollector
{
};

}
