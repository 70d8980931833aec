#pragma once

#include "base/singleton.h"
#include "engine/foundation/instrumented_frame.h"
#include "engine/names.h"

namespace engine
{

// Times the frames and their steps for the server. Nothing is measured until SetInstrumented turns it on; game's class
// of the same name measures a party's battle.
class InstrumentationHandler : public base::Object, public base::Singleton<InstrumentationHandler>
{
public:
    static inline bool IsInstrumented = false; // to read: every node and pool asks
    static void SetInstrumented(bool);

    InstrumentationHandler();

    // Around each engine frame
    void StartFrame();
    void EndFrame();

    // Within a frame. Blocks of one name may nest.
    void StartTimingBlock(Symbol name);
    void EndTimingBlock(Symbol name);
    void FunctionCalled(Symbol name);
    void ObjectCreated(Symbol name);
    void ObjectDestroyed(Symbol name);

    // Counted over the whole run
    void ActionListenerCreated(Symbol name);
    void ActionListenerAdded(Symbol name);
    void ActionListenerRemoved(Symbol name, std::int32_t count);
    void ObjectPoolCreated(Symbol name);
    void ObjectPoolObjectCreated(Symbol name);

    void SaveData(); // hands over the frames since the last time
    Callback<void(const Json&)> SaveDataCallback;

private:
    using Counts = Dictionary<Symbol, std::int32_t>;
    static std::int64_t Now();
    static void ListenersChanged(std::int32_t by, bool isNewList);
    static void Count(Counts& counts, Symbol name, std::int32_t by = 1);
    Json GetRecordedData();

    std::string sessionID;
    std::vector<InstrumentedFrame> recordedFrames;
    std::optional<InstrumentedFrame> currentFrame;
    std::optional<std::int64_t> lastFrameEndedTick;
    std::int32_t currentFrameOffset = 1; // number of the first recorded frame
    Counts actionlistenersCreated, actionlistenersActive, objectPoolsCreated, objectPoolObjectsCreated;
};

// Times the rest of a scope as a block.
class TimingBlock
{
public:
    explicit TimingBlock(Symbol block) : name(block)
    {
        if (InstrumentationHandler::IsInstrumented)
            InstrumentationHandler::Instance().StartTimingBlock(name);
    }
    TimingBlock(const TimingBlock&) = delete;
    TimingBlock& operator=(const TimingBlock&) = delete;
    ~TimingBlock()
    {
        if (InstrumentationHandler::IsInstrumented)
            InstrumentationHandler::Instance().EndTimingBlock(name);
    }

private:
    Symbol name;
};

}
