#pragma once

#include "base/bind.h"

namespace base
{

namespace detail
{

struct Listener {
    Receiver receiver;
    const Action* action;
    bool operator==(const Listener&) const = default;

    template <class... A>
    void Call(A... arguments) const
    {
        Target target;
        target.receiver = receiver;
        reinterpret_cast<void (*)(Target, const Action&, A...)>(action->call)(
            target, *action, std::forward<A>(arguments)...);
    }
};

// Which one to remove if several listeners are equal.
enum class Removal : std::uint8_t { First, Last };

// Identifies a list while it exists, also after it has moved.
struct ListHandle {
    std::uint32_t entry = 0;
    std::uint32_t life = 0;
};

// The listeners of an Event, in 8 bytes. While listeners are being called, changes are made to a copy.
class ListenerList
{
public:
    ListenerList() = default;
    ListenerList(ListenerList&& other) noexcept;
    ListenerList& operator=(ListenerList&& other) noexcept;
    ~ListenerList() { Clear(); }

    void Add(Listener listener);
    bool Remove(Listener listener, Removal which);
    void Clear();

    ListHandle Handle(); // only for lists with listeners; Clear invalidates it
    static ListenerList* Find(ListHandle handle);
    bool IsEmpty() const;

    struct Block;
    class Walk
    {
    public:
        explicit Walk(const ListenerList& list);
        Walk(const Walk&) = delete;
        ~Walk();
        const Listener* begin() const { return first; }
        const Listener* end() const { return last; }

    private:
        Block* block;
        const Listener* first;
        const Listener* last;
    };
    bool Unused() const { return !block; }

private:
    void Reserve(std::uint32_t more);
    void Moved();
    Listener* Find(Listener listener, Removal which) const;

    Block* block = nullptr;
};

// Shared by Event and ActionList.
template <Removal removal, class... A>
class Listeners
{
public:
    template <auto Method>
    void Add(BoundMethod<Method> bound)
    {
        listeners.Add(ListenerFor(bound));
    }
    template <auto Method>
    bool Remove(BoundMethod<Method> bound)
    {
        return listeners.Remove(ListenerFor(bound), removal);
    }
    void Clear() { listeners.Clear(); }
    bool IsEmpty() const { return listeners.IsEmpty(); }

    void operator()(A... arguments) const
    {
        if (listeners.Unused())
            return;
        for (const Listener& listener : ListenerList::Walk(listeners))
            listener.Call<A...>(arguments...);
    }

private:
    friend class base::Subscriptions;

    template <auto Method>
    static Listener ListenerFor(BoundMethod<Method> bound)
    {
        return {bound.receiver, &MethodCall<Method, void(A...)>::ActionFor(bound)};
    }

    ListenerList listeners;
};

}

// Calls all listeners in the order in which they were added. During a call new listeners aren't called yet, and removed
// ones still are, unless their Subscriptions ended them. A listener that was added twice is called twice; Remove takes
// away the last equal one. Listeners whose receiver is gone are skipped.
template <class... A>
class Event<void(A...)> : public detail::Listeners<detail::Removal::Last, A...>
{
};

// Like Event, but Remove removes the first equal listener.
template <class... A>
class ActionList<void(A...)> : public detail::Listeners<detail::Removal::First, A...>
{
};

}
