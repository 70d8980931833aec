#pragma once

#include "base/event.h"
#include "base/slabs.h"

namespace base
{

// A member that ends all subscriptions it made:
//
//     listen(hero.OnDamaged, Bind<&Shield::Absorb>(this));
//     listen(keys, "taunt"_sym, Bind<&Shield::Taunted>(this));
//     listen.Clear();
//
// Sources that no longer exist are skipped. Frame callbacks keep their receiver alive, so they end only with Clear, not
// with the receiver.
class Subscriptions
{
public:
    Subscriptions() = default;
    Subscriptions(const Subscriptions&) = delete;
    Subscriptions& operator=(const Subscriptions&) = delete;
    ~Subscriptions() { Clear(); }

    // Subscribes to an Event or ActionList.
    template <detail::Removal removal, class... A, auto Method>
    void operator()(detail::Listeners<removal, A...>& event, BoundMethod<Method> bound)
    {
        event.Add(bound);
        Keep({.list = event.listeners.Handle(), .listener = event.ListenerFor(bound), .removal = removal});
    }

    // Subscribes to an object with Add(bound) and Remove(bound).
    template <std::derived_from<Object> Source, auto Method>
    void operator()(Source& source, BoundMethod<Method> bound)
    {
        source.Add(bound);
        Keep({.end = &Remove<Source, Method>, .source = ReceiverOf(source), .bound = bound});
    }

    // Subscribes to one key of an object with AddCallback(key, bound) and RemoveCallback(key, bound).
    template <std::derived_from<Object> Source, class Key, auto Method>
    void operator()(Source& source, Key key, BoundMethod<Method> bound)
    {
        static_assert(std::is_trivially_copyable_v<Key> && sizeof(Key) <= sizeof(std::uint64_t));
        source.AddCallback(key, bound);
        Entry entry{.end = &RemoveCallback<Source, Key, Method>, .source = ReceiverOf(source), .bound = bound};
        std::memcpy(&entry.key, &key, sizeof key);
        Keep(entry);
    }

    void Clear();
    bool IsEmpty() const { return entries.empty(); }

private:
    struct Entry {
        void (*end)(Object& source, const Entry&) = nullptr; // null for an Event or ActionList
        detail::Receiver source = {};
        detail::Bound bound = {};
        std::uint64_t key = 0;

        detail::ListHandle list = {};
        detail::Listener listener = {};
        detail::Removal removal = detail::Removal::Last;
    };

    template <class Source, auto Method>
    static void Remove(Object& source, const Entry& entry)
    {
        static_cast<Source&>(source).Remove(BoundMethod<Method>{entry.bound});
    }
    template <class Source, class Key, auto Method>
    static void RemoveCallback(Object& source, const Entry& entry)
    {
        Key key;
        std::memcpy(static_cast<void*>(&key), &entry.key, sizeof key);
        static_cast<Source&>(source).RemoveCallback(key, BoundMethod<Method>{entry.bound});
    }

    void Keep(const Entry& entry);

    std::vector<Entry, detail::SlabAllocator<Entry>> entries;
};

}
