#include "playserver/world.h"

#include "base/log.h"

namespace playserver
{

void World::WarnOfContent(std::string line) const
{
    if (contentLimits[line].Admits(line))
        base::Log::Warning(line);
}

}
