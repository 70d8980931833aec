#include "base/event.h"

namespace base::detail
{

struct ListenerList::Block {
    std::uint32_t count;
    std::uint32_t capacity;
    std::uint32_t walks; // calls that run over it
    bool left; // its list has another block or is gone; the last walk frees it

    Listener* Listeners() { return reinterpret_cast<Listener*>(this + 1); }

    static Block* Make(std::uint32_t capacity)
    {
        return new (::operator new(sizeof(Block) + capacity * sizeof(Listener))) Block{0, capacity, 0, false};
    }
    static void Leave(Block* block)
    {
        if (!block)
            return;
        if (block->walks > 0)
            block->left = true;
        else
            ::operator delete(block);
    }
};

ListenerList::~ListenerList()
{
    Block::Leave(block);
}

// Makes sure that the block may be changed and has room. The dead are left out when it moves.
void ListenerList::Reserve(std::uint32_t more)
{
    if (block && block->walks == 0 && block->count + more <= block->capacity)
        return;
    std::uint32_t living = 0;
    if (block)
        for (std::uint32_t i = 0; i < block->count; ++i)
            living += block->Listeners()[i].receiver.Find() != nullptr;
    if (block && block->walks == 0 && living + more <= block->capacity / 2 + 1) {
        Listener* const end = std::remove_if(block->Listeners(), block->Listeners() + block->count,
            [](const Listener& listener) { return !listener.receiver.Find(); });
        block->count = static_cast<std::uint32_t>(end - block->Listeners());
        return;
    }
    Block* next = Block::Make(std::max(2u, living + more > 2 ? (living + more) * 2 : 0));
    if (block)
        for (std::uint32_t i = 0; i < block->count; ++i)
            if (block->Listeners()[i].receiver.Find())
                next->Listeners()[next->count++] = block->Listeners()[i];
    Block::Leave(block);
    block = next;
}

void ListenerList::Add(Listener listener)
{
    Reserve(1);
    block->Listeners()[block->count++] = listener;
}

bool ListenerList::RemoveLast(Listener listener)
{
    if (!block)
        return false;
    std::uint32_t at = block->count;
    while (at > 0 && block->Listeners()[at - 1] != listener)
        --at;
    if (at == 0)
        return false;
    if (block->walks > 0) {
        Reserve(0);
        at = block->count;
        while (at > 0 && block->Listeners()[at - 1] != listener)
            --at;
        if (at == 0)
            return false; // its receiver is gone, and so it was left out
    }
    std::copy(block->Listeners() + at, block->Listeners() + block->count, block->Listeners() + at - 1);
    --block->count;
    return true;
}

void ListenerList::Clear()
{
    Block::Leave(std::exchange(block, nullptr));
}

bool ListenerList::IsEmpty() const
{
    if (block)
        for (std::uint32_t i = 0; i < block->count; ++i)
            if (block->Listeners()[i].receiver.Find())
                return false;
    return true;
}

ListenerList::Walk::Walk(const ListenerList& list)
    : block(list.block),
      first(block->Listeners()),
      last(first + block->count)
{
    ++block->walks;
}

ListenerList::Walk::~Walk()
{
    if (--block->walks == 0 && block->left)
        ::operator delete(block);
}

struct WaitingList::State {
    std::vector<Listener> listeners;
    std::vector<Listener> toAdd;
    std::vector<Listener> toRemove;
    std::uint32_t calls = 0;

    static bool TakeFirst(std::vector<Listener>& from, const Listener& listener)
    {
        const auto found = std::find(from.begin(), from.end(), listener);
        if (found == from.end())
            return false;
        from.erase(found);
        return true;
    }

    void RemoveLater(const Listener& listener)
    {
        if (!TakeFirst(toAdd, listener))
            toRemove.push_back(listener);
    }
};

WaitingList::~WaitingList()
{
    assert((!state || state->calls == 0) && "the list ended during its own call");
    delete state;
}

WaitingList::State& WaitingList::Ensure()
{
    if (!state)
        state = new State;
    return *state;
}

void WaitingList::Add(Listener listener)
{
    State& s = Ensure();
    if (s.calls > 0) {
        if (!State::TakeFirst(s.toRemove, listener))
            s.toAdd.push_back(listener);
        return;
    }
    if (s.listeners.size() == s.listeners.capacity())
        std::erase_if(s.listeners, [](const Listener& old) { return !old.receiver.Find(); });
    s.listeners.push_back(listener);
}

void WaitingList::RemoveFirst(Listener listener)
{
    if (!state)
        return;
    if (state->calls > 0)
        state->RemoveLater(listener);
    else
        State::TakeFirst(state->listeners, listener);
}

void WaitingList::Clear()
{
    if (!state)
        return;
    if (state->calls > 0)
        for (const Listener& listener : state->listeners)
            state->RemoveLater(listener);
    else
        state->listeners.clear();
}

bool WaitingList::IsEmpty() const
{
    return !state || std::none_of(state->listeners.begin(), state->listeners.end(), [](const Listener& listener) {
        return listener.receiver.Find() != nullptr;
    });
}

WaitingList::Walk::Walk(const WaitingList& list) : state(list.state)
{
    if (state)
        ++state->calls;
}

WaitingList::Walk::~Walk()
{
    if (!state || --state->calls > 0)
        return;
    for (const Listener& listener : state->toAdd)
        state->listeners.push_back(listener);
    for (const Listener& listener : state->toRemove)
        State::TakeFirst(state->listeners, listener);
    state->toAdd.clear();
    state->toRemove.clear();
}

std::size_t WaitingList::Walk::Count() const
{
    return state ? state->listeners.size() : 0;
}

Listener WaitingList::Walk::At(std::size_t index) const
{
    return state->listeners[index];
}

}
