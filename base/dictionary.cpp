#include "base/dictionary.h"

#include <bit>

namespace base::detail
{

namespace
{

std::uint32_t ChunksFor(std::uint32_t capacity)
{
    return static_cast<std::uint32_t>(std::bit_width(capacity)) - 2;
}

// The head, the chunks' addresses and the chains in one allocation.
SlotTable* Make(std::uint32_t capacity)
{
    const std::size_t head = offsetof(SlotTable, chunks) + ChunksFor(capacity) * sizeof(char*);
    auto* table = static_cast<SlotTable*>(::operator new(head + capacity * sizeof(std::uint32_t)));
    table->count = table->used = 0;
    table->free = SlotTable::none;
    table->capacity = capacity;
    table->chains = reinterpret_cast<std::uint32_t*>(reinterpret_cast<char*>(table) + head);
    std::fill_n(table->chains, capacity, SlotTable::none);
    return table;
}

void Grow(SlotTable*& table, std::size_t entrySize)
{
    const std::uint32_t capacity = table ? table->capacity * 2 : 4;
    SlotTable* larger = Make(capacity);
    if (table) {
        larger->count = table->count;
        larger->used = table->used;
        std::copy_n(table->chunks, ChunksFor(table->capacity), larger->chunks);
    }
    const std::uint32_t size = capacity == 4 ? 4 : capacity / 2;
    larger->chunks[ChunksFor(capacity) - 1] = static_cast<char*>(::operator new(size* entrySize));
    // Only a full table grows, so every slot is in use.
    for (std::uint32_t slot = 0; slot < larger->used; ++slot) {
        SlotHeader* header = larger->At(slot, entrySize);
        std::uint32_t& chain = larger->chains[header->hash & (capacity - 1)];
        header->next = chain;
        chain = slot;
    }
    ::operator delete(table);
    table = larger;
}

}

SlotHeader* SlotTable::Take(SlotTable*& table, std::uint32_t hash, std::size_t entrySize)
{
    if (!table || (table->free == none && table->used == table->capacity))
        Grow(table, entrySize);
    std::uint32_t slot = table->free;
    if (slot != none)
        table->free = table->At(slot, entrySize)->next;
    else
        slot = table->used++;
    SlotHeader* header = table->At(slot, entrySize);
    std::uint32_t& chain = table->chains[hash & (table->capacity - 1)];
    header->hash = hash;
    header->next = chain;
    chain = slot;
    ++table->count;
    return header;
}

void SlotTable::GiveBack(std::uint32_t slot, std::size_t entrySize)
{
    SlotHeader* header = At(slot, entrySize);
    std::uint32_t* link = &chains[header->hash & (capacity - 1)];
    while (*link != slot)
        link = &At(*link, entrySize)->next;
    *link = header->next;
    header->hash = 0;
    header->next = free;
    free = slot;
    --count;
}

void SlotTable::Forget()
{
    used = 0;
    free = none;
}

void SlotTable::Free(SlotTable* table)
{
    if (!table)
        return;
    for (std::uint32_t i = 0; i < ChunksFor(table->capacity); ++i)
        ::operator delete(table->chunks[i]);
    ::operator delete(table);
}

}
