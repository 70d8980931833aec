/*
 * Spreads queued actions over frames: Work runs them in order until the queue is empty or the time
 * window is used up. Pausing means leaving the EnterFrameManager. An empty queue pauses itself,
 * and QueueAction resumes it, even after a pause made by hand.
 */
#include "engine/core/deferred_action_queue.h"

#include <chrono>

namespace engine
{

DeferredActionQueue::DeferredActionQueue(std::int64_t workWindowInMS)
{
    SetExecutionTimeStep(workWindowInMS);
    Resume();
}

void DeferredActionQueue::SetExecutionTimeStep(std::int64_t milliseconds)
{
    // With a window of 0, Work would find its time over before the first action and never run one.
    batchTimeStep = std::max<std::int64_t>(1, milliseconds);
    isInstant = milliseconds < 0;
}

void DeferredActionQueue::QueueAction(Action action, bool executeInstantly)
{
    if (!action)
        return;
    if (executeInstantly || isInstant) {
        action();
        return;
    }
    actionQueue.push_back(std::move(action));
    Resume();
}

void DeferredActionQueue::Pause()
{
    if (!std::exchange(isPaused, true))
        EnterFrameManager::Instance().Remove(this);
}

void DeferredActionQueue::Resume()
{
    if (std::exchange(isPaused, false))
        EnterFrameManager::Instance().Add(this, base::Bind<&DeferredActionQueue::Work>(this), FrameTime::Real);
}

void DeferredActionQueue::Work()
{
    if (actionQueue.empty()) {
        Pause();
        return;
    }
    using Clock = std::chrono::steady_clock;
    const Clock::time_point end = Clock::now() + std::chrono::milliseconds(batchTimeStep);
    while (!actionQueue.empty() && Clock::now() < end) {
        // Taken off the queue before the call, since the action may itself queue or clear actions.
        const Action next = std::move(actionQueue.front());
        actionQueue.pop_front();
        next();
    }
}

void DeferredActionQueue::ExecuteAllRemainingActions()
{
    while (!actionQueue.empty()) {
        // Actions added by these actions run here too.
        const Action next = std::move(actionQueue.front());
        actionQueue.pop_front();
        next();
    }
}

void DeferredActionQueue::Clear()
{
    Pause();
    actionQueue.clear();
}

}
