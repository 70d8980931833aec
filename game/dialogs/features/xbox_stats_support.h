#pragma once

#include "base/singleton.h"

#include <string_view>

namespace game
{

// The interface to a console's own statistics. This platform has none.
// Nothing in the game makes one yet.
class XboxStatsSupport : public base::Object, public base::Singleton<XboxStatsSupport>
{
public:
    void SetUser(std::int32_t) { }
    void RemoveUser() { }
    void FlushData() { }
    void UpdateStat(std::string_view, double) { }
};

}
