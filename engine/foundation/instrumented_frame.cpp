/*
 * Sets up the record of one frame and measures its timing blocks. The constructor enters the
 * expected names with zeros, and a depth per name then tells outer blocks from nested ones. The
 * caller passes in the times, which must all come from the same clock.
 */
#include "engine/foundation/instrumented_frame.h"

namespace engine
{

InstrumentedFrame::InstrumentedFrame(std::int64_t start, std::int64_t timeBetween)
    : starttime(start),
      timeBetweenFrame(timeBetween)
{
    // The server expects these in every frame.
    FunctionCalls.Add("DrawableUpdateInternal"_sym, 0);
    for (const Symbol name : {"DoQueuedFrameEvents"_sym, "EnterFrame"_sym, "DrawableUpdateInternal"_sym,
             "Drawable.UpdateAnimation"_sym, "Drawable.MatchToSprite"_sym, "PostFrame"_sym, "MouseUpdaterUpdate"_sym,
             "GamepadManager"_sym, "globalLiveEffectList"_sym, "Drawable.MatchPositionWithDepth"_sym,
             "Drawable.MatchFrame"_sym, "Drawable.MatchColor"_sym, "Drawable.MatchMask"_sym,
             "Drawable.MatchFrameSkel"_sym, "Drawable.MatchFrameDraw"_sym, "DrawableUpdate"_sym})
        TimingBlocks.Add(name, {});
}

void InstrumentedFrame::StartTimingBlock(Symbol name, std::int64_t now)
{
    TimingBlock& block = TimingBlocks[name];
    if (block.depth++ == 0)
        block.start = now;
}

void InstrumentedFrame::EndTimingBlock(Symbol name, std::int64_t now)
{
    TimingBlock& block = TimingBlocks[name];
    // Starts at 100 and 120 with ends at 150 and 180 add one call and 80 ticks, at the second end.
    // An end without a start, as when the block began in an earlier frame, is ignored so that the
    // depth can't become negative.
    if (block.depth == 0 || --block.depth > 0)
        return;
    block.timeSpent += now - block.start;
    ++block.calls;
}

}
