#include "engine/core/enter_frame_manager.h"

namespace engine
{

void EnterFrameManager::Registration::Keep(const Receivers& receivers)
{
    for (std::size_t i = 0; i < receivers.size(); ++i)
        worksFor[i] = receivers[i] ? receivers[i]->Hold() : nullptr;
}

EnterFrameManager::Registration* EnterFrameManager::CallbackQueue::Find(base::detail::Receiver key)
{
    const std::uint32_t* const place = places.Find(key);
    if (!place)
        return nullptr;
    return *place < running.size() ? &running[*place] : &added[*place - running.size()];
}

void EnterFrameManager::CallbackQueue::Add(
    base::Object& owner, EnterFrameUpdate update, FrameTime time, const Receivers& worksFor)
{
    const auto key = ReceiverOf(owner);
    if (Registration* const known = Find(key)) {
        known->time = time;
        known->ends = false;
        known->Keep(worksFor);
        return;
    }
    places.Add(key, static_cast<std::uint32_t>(running.size() + added.size()));
    added.push_back({key, std::move(update), time, false, owner.Hold()});
    added.back().Keep(worksFor);
}

void EnterFrameManager::Keep(const base::Object& owner, KeptFor what, base::Object* receiver)
{
    Registration* const registration = enterFrameQueue.Find(ReceiverOf(owner));
    if (registration && !registration->ends)
        registration->worksFor[static_cast<std::size_t>(what)] = receiver ? receiver->Hold() : nullptr;
}

void EnterFrameManager::CallbackQueue::Remove(base::Object& owner)
{
    const auto key = ReceiverOf(owner);
    const std::uint32_t* const place = places.Find(key);
    if (!place)
        return;
    if (*place >= running.size()) { // added in this pass, and never called yet
        added[*place - running.size()] = {};
        places.Remove(key);
    } else if (Registration& known = running[*place]; !std::exchange(known.ends, true)) {
        known.time = FrameTime::Game;
        toRemove.push_back(key);
    }
}

void EnterFrameManager::CallbackQueue::ApplyChanges()
{
    for (const auto& key : toRemove)
        if (Registration* const known = Find(key); known && known->ends) { // a callback that was added again stays
            places.Remove(key);
            *known = {};
            ++ended;
        }
    toRemove.clear();
    for (Registration& registration : added) {
        ended += registration.key == base::detail::Receiver();
        running.push_back(std::move(registration));
    }
    added.clear();
    if (ended > running.size() / 2)
        CloseGaps();
}

void EnterFrameManager::CallbackQueue::CloseGaps()
{
    std::erase_if(running, [](const Registration& each) { return each.key == base::detail::Receiver(); });
    for (std::uint32_t place = 0; place < running.size(); ++place)
        *places.Find(running[place].key) = place;
    ended = 0;
}

void EnterFrameManager::Run(CallbackQueue& queue, float timeElapsed, float realTimeElapsed)
{
    queue.ApplyChanges();
    for (Registration& registration : queue.running) {
        if (registration.key.Find()) {
            const float step = registration.time == FrameTime::Real ? realTimeElapsed : timeElapsed;
            Guarded([&] { registration.update(step); });
        } else if (registration.key != base::detail::Receiver() && !std::exchange(registration.ends, true))
            queue.toRemove.push_back(registration.key);
    }
}

void EnterFrameManager::EnterFrame(float timeElapsed, float realTimeElapsed)
{
    CurrentFrameTimeElapsed = timeElapsed;
    CurrentFrameRealTimeElapsed = realTimeElapsed;
    Run(enterFrameQueue, timeElapsed, realTimeElapsed);
}

}
