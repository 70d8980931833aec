/*
 * Collects timings and counts for each engine frame, plus totals for the whole run, and hands them
 * over as JSON. StartFrame opens the current frame, the calls within it add to that frame, and
 * EndFrame moves it to the recorded list. SaveData turns that list into tables and empties it,
 * while the run totals are kept and go out in full each time. Listener changes arrive through a
 * hook that is installed only while measuring is on.
 */
#include "engine/foundation/instrumentation_handler.h"

#include "base/codec.h"
#include "base/listener_count.h"
#include "base/log.h"
#include "base/text.h"
#include "platform/app/time.h"

namespace engine
{

InstrumentationHandler::InstrumentationHandler() : sessionID(base::NewGuid()) { }

// Battles add and remove listeners all the time, so events call nobody while nothing is measured.
void InstrumentationHandler::SetInstrumented(bool to)
{
    // Changes made while this is off are not counted, so the number of active listeners is the net
    // change during measuring and not an absolute count.
    IsInstrumented = to;
    base::listenersChanged = to ? &ListenersChanged : nullptr;
}

// The lists have no names of their own.
void InstrumentationHandler::ListenersChanged(std::int32_t by, bool isNewList)
{
    // Listeners can change while no handler exists; such changes are not counted.
    InstrumentationHandler* const handler = Existing();
    if (!handler)
        return;
    const Symbol name = "Event"_sym;
    if (isNewList)
        handler->ActionListenerCreated(name);
    // The count is passed on as a positive number and negated again by ActionListenerRemoved: -3
    // becomes 3 here and lowers the total by 3.
    if (by > 0)
        handler->ActionListenerAdded(name);
    else
        handler->ActionListenerRemoved(name, -by);
}

std::int64_t InstrumentationHandler::Now()
{
    // A tick is 100 ns, so 0.016 seconds become 160,000 ticks.
    constexpr double ticksPerSecond = 1e7;
    return static_cast<std::int64_t>(platform::Time::Now() * ticksPerSecond);
}

void InstrumentationHandler::Count(Counts& counts, Symbol name, std::int32_t by)
{
    if (IsInstrumented)
        counts[name] += by;
}

// --- Frames

void InstrumentationHandler::StartFrame()
{
    if (!IsInstrumented)
        return;
    // The open frame is kept and goes on collecting, so the next EndFrame records both as one.
    if (currentFrame)
        return base::Log::Error("new Frame starting without ending the last one");
    const std::int64_t now = Now();
    // The first frame has no predecessor, so its gap is 0. Later gaps run from the end of the last
    // recorded frame.
    currentFrame.emplace(now, lastFrameEndedTick ? now - *lastFrameEndedTick : 0);
}

void InstrumentationHandler::EndFrame()
{
    if (!IsInstrumented)
        return;
    if (!currentFrame)
        return base::Log::Error("Calling frame end without a current frame to record");
    // One clock reading serves as the end of this frame and as the start of the gap to the next,
    // so no time is lost between the two.
    lastFrameEndedTick = Now();
    currentFrame->timeTaken = *lastFrameEndedTick - currentFrame->starttime;
    recordedFrames.push_back(std::move(*currentFrame));
    // Moving out of an optional leaves it engaged. Without the reset the next StartFrame would
    // report an unfinished frame.
    currentFrame.reset();
}

void InstrumentationHandler::StartTimingBlock(Symbol name)
{
    // Blocks outside a frame are ignored, since there is no record to hold them.
    if (IsInstrumented && currentFrame)
        currentFrame->StartTimingBlock(name, Now());
}

void InstrumentationHandler::EndTimingBlock(Symbol name)
{
    if (IsInstrumented && currentFrame)
        currentFrame->EndTimingBlock(name, Now());
}

void InstrumentationHandler::FunctionCalled(Symbol name)
{
    // Count checks only IsInstrumented, so the frame must be checked here before it is
    // dereferenced.
    if (currentFrame)
        Count(currentFrame->FunctionCalls, name);
}

void InstrumentationHandler::ObjectCreated(Symbol name)
{
    if (currentFrame)
        Count(currentFrame->ObjectsCreated, name);
}

void InstrumentationHandler::ObjectDestroyed(Symbol name)
{
    if (currentFrame)
        Count(currentFrame->ObjectsDestroyed, name);
}

// --- The whole run

void InstrumentationHandler::ActionListenerCreated(Symbol name)
{
    Count(actionlistenersCreated, name);
}

void InstrumentationHandler::ActionListenerAdded(Symbol name)
{
    Count(actionlistenersActive, name);
}

void InstrumentationHandler::ActionListenerRemoved(Symbol name, std::int32_t count)
{
    Count(actionlistenersActive, name, -count);
}

void InstrumentationHandler::ObjectPoolCreated(Symbol name)
{
    Count(objectPoolsCreated, name);
}

void InstrumentationHandler::ObjectPoolObjectCreated(Symbol name)
{
    Count(objectPoolObjectsCreated, name);
}

// --- What the server gets

void InstrumentationHandler::SaveData()
{
    // Building the data empties the recorded frames, so it happens only when there is a callback
    // to take them. Until then they pile up.
    if (IsInstrumented && SaveDataCallback)
        SaveDataCallback(GetRecordedData());
}

Json InstrumentationHandler::GetRecordedData()
{
    Json::List timeTaken, timeBetween;
    Json calls = Json::Dictionary(), created = calls, destroyed = calls, blockCalls = calls, blockTimes = calls;
    // Tables are keyed by name and then by frame number: a function called twice in frame 5 adds 2
    // under "5" in its row. Frames without an entry for a name are left out of its row.
    const auto add = [](Json& table, Symbol name, std::string_view frame, std::int64_t value) {
        Json& row = (*table.AsDictionary())[name];
        row.Set(frame, value);
    };
    for (std::size_t i = 0; i < recordedFrames.size(); ++i) {
        const InstrumentedFrame& frame = recordedFrames[i];
        // Numbers run on across calls. With an offset of 1 and 300 recorded frames these are 1 to
        // 300, and the next batch starts at 301.
        const std::string number = base::Concat(i + static_cast<std::size_t>(currentFrameOffset));
        timeTaken.push_back(frame.timeTaken);
        timeBetween.push_back(frame.timeBetweenFrame);
        for (const auto& [table, counts] : {std::pair(&calls, &frame.FunctionCalls), {&created, &frame.ObjectsCreated},
                 {&destroyed, &frame.ObjectsDestroyed}})
            for (const auto& [name, count] : *counts)
                add(*table, name, number, count);
        for (const auto& [name, block] : frame.TimingBlocks) {
            add(blockCalls, name, number, block.calls);
            add(blockTimes, name, number, block.timeSpent);
        }
    }
    Json data;
    data.Set("session_id"_sym, sessionID);
    data.Set("first_frame_num"_sym, currentFrameOffset);
    data.Set("time_taken"_sym, std::move(timeTaken));
    data.Set("time_taken_between"_sym, std::move(timeBetween));
    data.Set("functions_called"_sym, std::move(calls));
    data.Set("objects_created"_sym, std::move(created));
    data.Set("objects_destroyed"_sym, std::move(destroyed));
    data.Set("timing_block_calls"_sym, std::move(blockCalls));
    data.Set("timing_black_time_taken"_sym, std::move(blockTimes)); // the server spells it so
    for (const auto& [key, counts] : {std::pair("action_listeners_active"_sym, &actionlistenersActive),
             {"action_listeners_created"_sym, &actionlistenersCreated},
             {"object_pools_created"_sym, &objectPoolsCreated},
             {"object_pool_objects_created"_sym, &objectPoolObjectsCreated}}) {
        Json table = Json::Dictionary();
        for (const auto& [name, count] : *counts)
            table.Set(name, count);
        data.Set(key, std::move(table));
    }
    // This must follow the tables and first_frame_num, which need the old offset, and precede the
    // clearing, which loses the size.
    currentFrameOffset += static_cast<std::int32_t>(recordedFrames.size());
    recordedFrames.clear();
    return data;
}

}
