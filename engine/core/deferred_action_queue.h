#pragma once

#include "engine/core/enter_frame_manager.h"

#include <deque>

namespace engine
{

// Runs queued actions for a few milliseconds per frame. The time is checked before each action, so a slow action may
// take longer. Nothing in the game makes one yet.
class DeferredActionQueue : public base::Object
{
public:
    using Action = base::Callback<void()>;

    explicit DeferredActionQueue(std::int64_t workWindowInMS);

    // Negative: runs every action at once.
    void SetExecutionTimeStep(std::int64_t milliseconds);
    void QueueAction(Action action, bool executeInstantly = false);
    void Pause();
    void Resume();
    void ExecuteAllRemainingActions();
    void Clear();

private:
    void Work();

    std::deque<Action> actionQueue;
    std::int64_t batchTimeStep = 1;
    bool isPaused = true;
    bool isInstant = false;
};

}
