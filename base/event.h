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

// Which of several equal listeners a removal takes.
enum class Removal : std::uint8_t { First, Last };

// Finds a list again as long as it exists, also after it was moved.
struct ListHandle {
    std::uint32_t entry = 0;
    std::uint32_t life = 0;
};

// The listeners of an Event: 8 bytes. While a call runs its list stays as it is, and changes go to a copy.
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

    ListHandle Handle(); // of a list that has listeners; Clear ends it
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

// What Event and ActionList have in common.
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

// Calls whoever has subscribed, in the order of subscribing. A call reaches the list as it was when it began: who was
// removed meanwhile is still called, who was added is not. Subscribing twice means being called twice; removing takes
// the last equal one. Receivers that are gone are skipped.
template <class... A>
class Event<void(A...)> : public detail::Listeners<detail::Removal::Last, A...>
{
};

// The same, but removing takes the first equal one.
template <class... A>
class ActionList<void(A...)> : public detail::Listeners<detail::Removal::First, A...>
{
};

}
