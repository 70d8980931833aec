#pragma once

#include "game/battle/forward.h"
#include "game/names.h"

namespace game
{

// The points that Pazzu's ultimate collects and his other attacks spend. Each party has its own.
class PazzuKiPoints : public base::Object
{
public:
    static PazzuKiPoints& Of(OstvarsGameController&);

    std::int32_t Count() const { return count; }
    void Add(std::int32_t); // stays between 0 and 60
    void Reset() { SetCount(0); }
    Event<void()> Changed;

private:
    void SetCount(std::int32_t);

    OstvarsGameController* party = nullptr;
    std::int32_t count = 0;
};

}
