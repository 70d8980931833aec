#include "engine/core/enter_frame_manager.h"

namespace engine
{

void EnterFrameManager::CallbackQueue::Add(
    base::Object& owner, EnterFrameUpdate update, FrameTime time, base::Object* worksFor)
{
    const auto key = ReceiverOf(owner);
    if (Registration* known = callbacks.Find(key)) {
        known->time = time;
        known->worksFor = worksFor ? worksFor->Hold() : nullptr;
        if (known->ends) {
            known->ends = false;
            // From the end: a timer that starts anew as it runs out was the last to leave.
            toRemove.erase(std::prev(std::find(toRemove.rbegin(), toRemove.rend(), key).base()));
        } else {
            toAdd.Add(key, {}); // comes to nothing, but a place that it takes and leaves decides who follows whom
        }
        return;
    }
    if (Registration* waiting = toAdd.Find(key)) {
        waiting->time = time;
        waiting->worksFor = worksFor ? worksFor->Hold() : nullptr;
        return;
    }
    toAdd.Add(key, {std::move(update), time, false, owner.Hold(), worksFor ? worksFor->Hold() : nullptr});
}

void EnterFrameManager::CallbackQueue::Remove(base::Object& owner)
{
    const auto key = ReceiverOf(owner);
    toAdd.Remove(key);
    Registration* known = callbacks.Find(key);
    if (!known || known->ends)
        return;
    known->ends = true;
    known->time = FrameTime::Game;
    toRemove.push_back(key);
}

void EnterFrameManager::CallbackQueue::ApplyChanges()
{
    for (const auto& key : toRemove)
        callbacks.Remove(key);
    toRemove.clear();
    for (auto& [key, registration] : toAdd)
        callbacks.Add(key, std::move(registration));
    toAdd.Clear();
}

void EnterFrameManager::Run(CallbackQueue& queue, float timeElapsed, float realTimeElapsed)
{
    queue.ApplyChanges();
    for (auto& [key, registration] : queue.callbacks) {
        const float step = registration.time == FrameTime::Real ? realTimeElapsed : timeElapsed;
        Guarded([&] { registration.update(step); });
    }
}

void EnterFrameManager::EnterFrame(float timeElapsed, float realTimeElapsed)
{
    CurrentFrameTimeElapsed = timeElapsed;
    CurrentFrameRealTimeElapsed = realTimeElapsed;
    Run(enterFrameQueue, timeElapsed, realTimeElapsed);
}

}
