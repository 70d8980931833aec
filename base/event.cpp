#include "base/event.h"

#include "base/ending_subscriptions.h"
#include "base/listener_count.h"
#include "base/slabs.h"

namespace base::detail
{

namespace
{

// The place of each list that Subscriptions refer to.
struct ListEntry {
    ListenerList* list;
    std::uint32_t life; // changes when the list ends
};

// Never destroyed: lists may end after main.
std::vector<ListEntry>& ListEntries()
{
    static auto& entries = *new std::vector<ListEntry>(1); // entry 0 means none
    return entries;
}

std::vector<std::uint32_t>& FreeListEntries()
{
    static auto& list = *new std::vector<std::uint32_t>;
    return list;
}

// Those that running calls still use, though their lists have newer ones.
std::vector<ListenerList::Block*>& LeftBlocks()
{
    static auto& blocks = *new std::vector<ListenerList::Block*>;
    return blocks;
}

}

constexpr std::uint32_t smallest = 3; // listeners: they fill 64 bytes with their block

struct ListenerList::Block {
    std::uint32_t count;
    std::uint32_t capacity;
    std::uint32_t walks : 30; // running calls over this block
    std::uint32_t left : 1; // the list no longer uses this block; the last call frees it
    std::uint32_t skips : 1; // running calls pass over some of its listeners, see Skipped
    std::uint32_t entry; // index into ListEntries, 0 for none

    Listener* Listeners() { return reinterpret_cast<Listener*>(this + 1); }

    static std::size_t Size(std::uint32_t capacity) { return sizeof(Block) + capacity * sizeof(Listener); }
    static Block* Make(std::uint32_t capacity)
    {
        const std::size_t size = Size(capacity);
        return new (Allocate(size, SizeClass(size))) Block{0, capacity, 0, 0, 0, 0};
    }
    static void End(Block* block) { Free(block, SizeClass(Size(block->capacity))); }
    static void Leave(Block* block)
    {
        if (!block)
            return;
        if (block->walks > 0) {
            block->left = 1;
            LeftBlocks().push_back(block);
        } else {
            End(block);
        }
    }
};

ListenerList::ListenerList(ListenerList&& other) noexcept : block(std::exchange(other.block, nullptr))
{
    Moved();
}

ListenerList& ListenerList::operator=(ListenerList&& other) noexcept
{
    std::swap(block, other.block);
    Moved();
    other.Moved();
    return *this;
}

void ListenerList::Moved()
{
    if (block && block->entry)
        ListEntries()[block->entry].list = this;
}

ListHandle ListenerList::Handle()
{
    assert(block);
    auto& entries = ListEntries();
    if (!block->entry) {
        auto& free = FreeListEntries();
        if (free.empty()) {
            block->entry = static_cast<std::uint32_t>(entries.size());
            entries.push_back({this, 1});
        } else {
            block->entry = free.back();
            free.pop_back();
            entries[block->entry].list = this;
        }
    }
    return {block->entry, entries[block->entry].life};
}

ListenerList* ListenerList::Find(ListHandle handle)
{
    const ListEntry& entry = ListEntries()[handle.entry];
    return entry.life == handle.life ? entry.list : nullptr;
}

// Makes the block writable with room for more listeners. Removes listeners without receiver when it reallocates.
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
    if (block && block->walks > 0)
        Handle(); // tells later whose block it was
    Block* next = Block::Make(living + more > smallest ? (living + more) * 2 : smallest);
    if (block)
        next->entry = block->entry;
    if (block)
        for (std::uint32_t i = 0; i < block->count; ++i)
            if (block->Listeners()[i].receiver.Find())
                next->Listeners()[next->count++] = block->Listeners()[i];
    Block::Leave(block);
    block = next;
}

static Listener* FindIn(ListenerList::Block& block, const Listener& listener, Removal which)
{
    Listener* const first = block.Listeners();
    Listener* const last = first + block.count;
    if (which == Removal::First) {
        Listener* const found = std::find(first, last, listener);
        return found != last ? found : nullptr;
    }
    for (Listener* at = last; at != first;)
        if (*--at == listener)
            return at;
    return nullptr;
}

// Stands in the place of a listener that has ended. No object is its receiver; skipped twice it is the listener again.
static Listener Skipped(Listener listener)
{
    listener.receiver.body = ~listener.receiver.body;
    return listener;
}

void ListenerList::Add(Listener listener)
{
    if (listenersChanged) [[unlikely]]
        listenersChanged(1, !block);
    Reserve(1);
    block->Listeners()[block->count++] = listener;
    if (!block->entry)
        return;
    for (Block* const left : LeftBlocks()) // who ends and begins again within an event still hears of it
        if (left->skips && left->entry == block->entry)
            if (Listener* const skipped = FindIn(*left, Skipped(listener), Removal::Last))
                *skipped = listener;
}

Listener* ListenerList::Find(Listener listener, Removal which) const
{
    return FindIn(*block, listener, which);
}

bool ListenerList::Remove(Listener listener, Removal which)
{
    Listener* found = block ? Find(listener, which) : nullptr;
    if (found && block->walks > 0) {
        Reserve(0);
        found = Find(listener, which); // nothing if its receiver is gone and it was removed
    }
    if (!found)
        return false;
    std::copy(found + 1, block->Listeners() + block->count, found);
    --block->count;
    if (endingSubscriptions && block->entry)
        for (Block* const left : LeftBlocks())
            if (left->entry == block->entry)
                if (Listener* const ended = FindIn(*left, listener, which)) {
                    *ended = Skipped(*ended);
                    left->skips = 1;
                }
    if (listenersChanged) [[unlikely]]
        listenersChanged(-1, false);
    return true;
}

void ListenerList::Clear()
{
    if (!block)
        return;
    if (listenersChanged) [[unlikely]]
        listenersChanged(-static_cast<std::int32_t>(block->count), false);
    const std::uint32_t index = block->entry;
    Block::Leave(std::exchange(block, nullptr));
    if (!index)
        return;
    ListEntry& entry = ListEntries()[index];
    entry.list = nullptr;
    ++entry.life;
    FreeListEntries().push_back(index);
    for (Block* const left : LeftBlocks())
        if (left->entry == index)
            left->entry = 0; // it will be another list's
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
    if (--block->walks > 0 || !block->left)
        return;
    std::erase(LeftBlocks(), block);
    Block::End(block);
}

}
