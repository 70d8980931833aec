#include "engine/core/enter_frame_manager.h"

namespace engine
{

void EnterFrameManager::Registration::Keep(const Receivers& receivers)
{
    for (std::size_t i = 0; i < receivers.size(); ++i)
        worksFor[i] = receivers[i] ? receivers[i]->Hold() : nullptr;
}

void EnterFrameManager::CallbackQueue::Add(
    base::Object& owner, EnterFrameUpdate update, FrameTime time, const Receivers& worksFor)
{
    const auto key = ReceiverOf(owner);
    if (Registration* known = callbacks.Find(key)) {
        known->time = time;
        known->Keep(worksFor);
        if (known->ends) {
            known->ends = false;
            // Search from the end: a timer that restarts when it finishes was added last.
            toRemove.erase(std::prev(std::find(toRemove.rbegin(), toRemove.rend(), key).base()));
        } else {
            toAdd.Add(key, {}); // adds and removes nothing, but keeps the order of callbacks
        }
        return;
    }
    if (Registration* waiting = toAdd.Find(key)) {
        waiting->time = time;
        waiting->Keep(worksFor);
        return;
    }
    Registration added{std::move(update), time, false, owner.Hold()};
    added.Keep(worksFor);
    toAdd.Add(key, std::move(added));
}

void EnterFrameManager::Keep(const base::Object& owner, KeptFor what, base::Object* receiver)
{
    const auto key = ReceiverOf(owner);
    Registration* registration = enterFrameQueue.callbacks.Find(key);
    if (!registration)
        registration = enterFrameQueue.toAdd.Find(key);
    if (registration && !registration->ends)
        registration->worksFor[static_cast<std::size_t>(what)] = receiver ? receiver->Hold() : nullptr;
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
        if (!key.Find()) {
            if (!std::exchange(registration.ends, true))
                queue.toRemove.push_back(key);
            continue;
        }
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
