/*
 * Remembers how to undo each subscription and undoes them all in Clear, looking up every source
 * first because it may be gone.
 */
#include "base/subscriptions.h"

#include "base/ending_subscriptions.h"
#include "base/scoped.h"

namespace base
{

void Subscriptions::Keep(const Entry& entry)
{
    // Drops entries of vanished sources only when the vector is full, so that it often needn't
    // grow.
    if (entries.size() == entries.capacity())
        std::erase_if(entries,
            [](const Entry& old) { return old.end ? !old.source.Find() : !detail::ListenerList::Find(old.list); });
    entries.push_back(entry);
}

void Subscriptions::Clear()
{
    if (entries.empty())
        return;
    // Detached first, so the loop is undisturbed if ending a subscription changes this list.
    auto ended = std::exchange(entries, {});
    const Scoped ending(detail::endingSubscriptions, true);
    for (const Entry& entry : ended) {
        if (!entry.end) {
            if (detail::ListenerList* list = detail::ListenerList::Find(entry.list))
                list->Remove(entry.listener, entry.removal);
        } else if (Object* source = entry.source.Find()) {
            entry.end(*source, entry);
        }
    }
    // Keeps the memory for the next life of a pooled object.
    if (entries.capacity() == 0) {
        // Reached only if nothing was subscribed meanwhile; otherwise the new entries stay.
        ended.clear();
        entries = std::move(ended);
    }
}

}
