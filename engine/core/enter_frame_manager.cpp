/*
 * Calls registered callbacks in the order they were added and lets them add or remove
 * registrations during the pass. `running` keeps its size meanwhile: Add appends to `added`,
 * Remove marks entries, and ApplyChanges merges both when the next pass begins. Ended entries stay
 * as blanks, so recorded places remain valid, until CloseGaps compacts the list.
 */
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
    // Unknown cells fall back to place 0, where the key comparison below rejects another owner's
    // entry. Places run on into `added`: with 10 running, place 12 is added[2].
    const std::size_t place = key.cell < places.size() ? places[key.cell] : 0;
    Registration* const found = place < running.size() ? &running[place]
        : place < running.size() + added.size()        ? &added[place - running.size()]
                                                       : nullptr;
    return found && found->key == key ? found : nullptr;
}

void EnterFrameManager::CallbackQueue::SetPlace(base::detail::Receiver key, std::size_t place)
{
    if (key.cell >= places.size())
        places.resize(std::max<std::size_t>(key.cell + 1, 2 * places.size()));
    places[key.cell] = static_cast<std::uint32_t>(place);
}

void EnterFrameManager::CallbackQueue::Add(
    base::Object& owner, EnterFrameUpdate update, FrameTime time, const Receivers& worksFor)
{
    const auto key = ReceiverOf(owner);
    if (Registration* const known = Find(key)) {
        known->time = time;
        // Revokes a removal made earlier in this pass. The index stays in `toRemove`, where
        // ApplyChanges passes over it.
        known->ends = false;
        known->Keep(worksFor);
        return;
    }
    SetPlace(key, running.size() + added.size());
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
    Registration* const known = Find(ReceiverOf(owner));
    if (!known)
        return;
    const std::size_t place = places[known->key.cell];
    if (place >= running.size()) { // added in this pass, and never called yet
        *known = {};
    } else if (!std::exchange(known->ends, true)) {
        // Run doesn't check `ends`, so a callback that this pass hasn't reached yet is still
        // called once, with game time.
        known->time = FrameTime::Game;
        toRemove.push_back(static_cast<std::uint32_t>(place));
    }
}

void EnterFrameManager::CallbackQueue::ApplyChanges()
{
    for (const std::uint32_t place : toRemove)
        if (running[place].ends) { // a callback that was added again stays
            // Blanking also resets `ends`, so a place listed twice, after being removed, added
            // again and removed, counts as one gap.
            running[place] = {};
            ++ended;
        }
    toRemove.clear();
    for (Registration& registration : added) {
        // Entries removed before their first pass move over as blanks, because dropping them would
        // shift the places of those behind.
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
    for (std::size_t place = 0; place < running.size(); ++place)
        SetPlace(running[place].key, place);
    ended = 0;
}

void EnterFrameManager::Run(CallbackQueue& queue, float timeElapsed, float realTimeElapsed)
{
    queue.ApplyChanges();
    for (Registration& registration : queue.running) {
        // An owner that isn't kept alive may have ended without Remove. Its entry is then marked
        // here and blanked in the next pass.
        if (registration.key.Find()) {
            const float step = registration.time == FrameTime::Real ? realTimeElapsed : timeElapsed;
            Guarded([&] { registration.update(step); });
        } else if (registration.key != base::detail::Receiver() && !std::exchange(registration.ends, true))
            queue.toRemove.push_back(static_cast<std::uint32_t>(&registration - queue.running.data()));
    }
}

void EnterFrameManager::EnterFrame(float timeElapsed, float realTimeElapsed)
{
    CurrentFrameTimeElapsed = timeElapsed;
    CurrentFrameRealTimeElapsed = realTimeElapsed;
    Run(enterFrameQueue, timeElapsed, realTimeElapsed);
}

}
