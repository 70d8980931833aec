#include "engine/core/enter_frame_manager.h"

namespace engine
{

namespace
{

// Callbacks run in the order in which they were added, whatever ended meanwhile: so what the interface adds never
// changes a battle. A dictionary would put the next one where one has ended, so the place is kept by a key of nobody.
bool IsNobody(const base::detail::Receiver& key)
{
    return key.cell == 0;
}

template <class Registry>
void Remove(Registry& registry, const base::detail::Receiver& key)
{
    static std::uint32_t nobodies = 0;
    if (registry.Remove(key))
        registry.Add({0, ++nobodies}, {});
}

}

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
        if (std::exchange(known->ends, false))
            // Search from the end: a timer that restarts when it finishes was added last.
            toRemove.erase(std::prev(std::find(toRemove.rbegin(), toRemove.rend(), key).base()));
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
    engine::Remove(toAdd, key);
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
        engine::Remove(callbacks, key);
    toRemove.clear();
    for (auto& [key, registration] : toAdd)
        if (!IsNobody(key))
            callbacks.Add(key, std::move(registration));
    toAdd.Clear();
}

void EnterFrameManager::Run(CallbackQueue& queue, float timeElapsed, float realTimeElapsed)
{
    queue.ApplyChanges();
    std::size_t nobodies = 0;
    for (auto& [key, registration] : queue.callbacks) {
        if (IsNobody(key)) {
            ++nobodies;
            continue;
        }
        if (!key.Find()) {
            if (!std::exchange(registration.ends, true))
                queue.toRemove.push_back(key);
            continue;
        }
        const float step = registration.time == FrameTime::Real ? realTimeElapsed : timeElapsed;
        Guarded([&] { registration.update(step); });
    }
    if (nobodies <= queue.callbacks.Count() / 2)
        return;
    static Registry others; // keeps its memory
    for (auto& [key, registration] : queue.callbacks)
        if (!IsNobody(key))
            others.Add(key, std::move(registration));
    queue.callbacks = std::move(others);
}

void EnterFrameManager::EnterFrame(float timeElapsed, float realTimeElapsed)
{
    CurrentFrameTimeElapsed = timeElapsed;
    CurrentFrameRealTimeElapsed = realTimeElapsed;
    Run(enterFrameQueue, timeElapsed, realTimeElapsed);
}

}
