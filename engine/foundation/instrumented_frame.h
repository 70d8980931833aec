#pragma once

#include "engine/names.h"

namespace engine
{

// The profiler's record of one engine frame. Times are in ticks of 100 ns.
class InstrumentedFrame
{
public:
    struct TimingBlock {
        std::int64_t calls = 0; // ended ones; of nested ones of a name only the outermost counts
        std::int64_t timeSpent = 0;
        std::int64_t start = 0;
        std::int32_t depth = 0;
    };

    InstrumentedFrame(std::int64_t start, std::int64_t timeBetween);
    void StartTimingBlock(Symbol name, std::int64_t now);
    void EndTimingBlock(Symbol name, std::int64_t now);

    std::int64_t starttime;
    std::int64_t timeTaken = 0;
    std::int64_t timeBetweenFrame; // since the end of the frame before
    Dictionary<Symbol, std::int32_t> FunctionCalls;
    Dictionary<Symbol, std::int32_t> ObjectsCreated;
    Dictionary<Symbol, std::int32_t> ObjectsDestroyed;
    Dictionary<Symbol, TimingBlock> TimingBlocks;
};

}
