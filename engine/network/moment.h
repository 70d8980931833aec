#pragma once

#include "engine/names.h"

namespace engine
{

// Tells whether an answer is too old. It counts as old as the first sending of its call, since the server may repeat an
// answer that was lost. What has changed after that stays: its owner notes each change, lastChange = Moment::Now(), and
// asks in the callback:
//     if (Moment::OfAnswer > lastChange)
//         ReadData(answer);
class Moment
{
public:
    Moment() = default; // before all others
    static Moment Now(); // after all others
    static Moment OfAnswer; // that is being handled: only the callback itself may ask

    auto operator<=>(const Moment&) const = default;

private:
    std::uint64_t number = 0;
};

}
