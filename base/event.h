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
        reinterpret_cast<void (*)(Target, A...)>(action->call)(target, std::forward<A>(arguments)...);
    }
};

// The listeners of an Event: 8 bytes. While a call runs its list stays as it is, and changes go to a copy.
class ListenerList
{
public:
    ListenerList() = default;
    ListenerList(ListenerList&& other) noexcept : block(std::exchange(other.block, nullptr)) { }
    ListenerList& operator=(ListenerList&& other) noexcept
    {
        std::swap(block, other.block);
        return *this;
    }
    ~ListenerList();

    void Add(Listener listener);
    bool RemoveLast(Listener listener);
    void Clear();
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

    Block* block = nullptr;
};

// The listeners of an ActionList: changes wait until the outermost call ends.
class WaitingList
{
public:
    WaitingList() = default;
    WaitingList(WaitingList&& other) noexcept : state(std::exchange(other.state, nullptr)) { }
    WaitingList& operator=(WaitingList&& other) noexcept
    {
        std::swap(state, other.state);
        return *this;
    }
    ~WaitingList();

    void Add(Listener listener);
    void RemoveFirst(Listener listener);
    void Clear();
    bool IsEmpty() const;

    struct State;
    class Walk
    {
    public:
        explicit Walk(const WaitingList& list);
        Walk(const Walk&) = delete;
        ~Walk();
        std::size_t Count() const;
        Listener At(std::size_t index) const;

    private:
        State* state;
    };

private:
    State& Ensure();

    State* state = nullptr;
};

}

// Calls whoever has subscribed, in the order of subscribing. A call reaches the list as it was when it began: who was
// removed meanwhile is still called, who was added is not. Subscribing twice means being called twice; removing takes
// the last equal one. Receivers that are gone are skipped.
template <class... A>
class Event<void(A...)>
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
        return listeners.RemoveLast(ListenerFor(bound));
    }
    void Clear() { listeners.Clear(); }
    bool IsEmpty() const { return listeners.IsEmpty(); }

    void operator()(A... arguments) const
    {
        if (listeners.Unused())
            return;
        for (const detail::Listener& listener : detail::ListenerList::Walk(listeners))
            listener.Call<A...>(arguments...);
    }

private:
    template <auto Method>
    static detail::Listener ListenerFor(BoundMethod<Method> bound)
    {
        return {bound.receiver, &detail::MethodCall<Method, void(A...)>::action};
    }

    detail::ListenerList listeners;
};

// The same for lists whose listeners change them from within: what is added or removed during a call counts once the
// outermost call has ended. Adding cancels a removal that waits, and the other way round. Removing takes the first
// equal one.
template <class... A>
class ActionList<void(A...)>
{
public:
    template <auto Method>
    void Add(BoundMethod<Method> bound)
    {
        listeners.Add(ListenerFor(bound));
    }
    template <auto Method>
    void Remove(BoundMethod<Method> bound)
    {
        listeners.RemoveFirst(ListenerFor(bound));
    }
    void Clear() { listeners.Clear(); }
    bool IsEmpty() const { return listeners.IsEmpty(); }

    void operator()(A... arguments) const
    {
        const detail::WaitingList::Walk walk(listeners);
        for (std::size_t i = 0, count = walk.Count(); i < count; ++i)
            walk.At(i).template Call<A...>(arguments...);
    }

private:
    template <auto Method>
    static detail::Listener ListenerFor(BoundMethod<Method> bound)
    {
        return {bound.receiver, &detail::MethodCall<Method, void(A...)>::action};
    }

    detail::WaitingList listeners;
};

}
