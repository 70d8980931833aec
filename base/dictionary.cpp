#include "base/dictionary.h"

#include "base/slabs_for_all.h"

#include <bit>
#ifdef OSTVARS_SANITIZE
#include <sanitizer/lsan_interface.h>
#endif

namespace base::detail
{

namespace
{

std::uint32_t TopBit(std::uint32_t value)
{
    return static_cast<std::uint32_t>(std::bit_width(value)) - 1;
}

// The number of chunks for this many slots, if the first chunk holds `first`.
std::uint32_t ChunksFor(std::uint32_t capacity, std::uint32_t first)
{
    return capacity == first ? 1 : TopBit(capacity - 1) - TopBit(first) + 2;
}

// More chains than slots: most questions are for keys that aren't there, and an empty chain answers them at once.
std::uint32_t ChainsFor(std::uint32_t capacity)
{
    return std::bit_ceil(capacity) * 2;
}

// Size of the table, its chunk addresses and its hash chains, which precede the entries in the first block.
std::size_t SizeBeforeEntries(std::uint32_t capacity, std::uint32_t first)
{
    const std::size_t size = offsetof(SlotTable, chunks) + ChunksFor(capacity, first) * sizeof(std::uintptr_t)
        + ChainsFor(capacity) * sizeof(std::uint32_t);
    return (size + 15) / 16 * 16;
}

SlotTable* MakeTable(void* block, std::uint32_t capacity, std::uint32_t first)
{
    auto* table = static_cast<SlotTable*>(block);
    table->count = table->used = 0;
    table->free = SlotTable::none;
    table->capacity = capacity;
    table->mask = ChainsFor(capacity) - 1;
    table->first = first;
    table->skipped = TopBit(first) - 1;
    table->chains = reinterpret_cast<std::uint32_t*>(table->chunks + ChunksFor(capacity, first));
    std::fill_n(table->chains, table->mask + 1, SlotTable::none);
    return table;
}

// The block with the first chunk; it stays allocated when the table grows out of it.
void* FirstBlock(const SlotTable* table)
{
    return reinterpret_cast<void*>(table->chunks[0] - SizeBeforeEntries(table->first, table->first));
}

void FreeTable(SlotTable* table)
{
    if (table != FirstBlock(table))
        FreeForAll(table, SizeBeforeEntries(table->capacity, table->first));
}

void Grow(SlotTable*& table, std::size_t entrySize)
{
    const std::uint32_t first = table->first;
    const std::uint32_t capacity = std::bit_ceil(table->capacity + 1);
    SlotTable* larger = MakeTable(AllocateForAll(SizeBeforeEntries(capacity, first)), capacity, first);
    larger->count = table->count;
    larger->used = table->used;
    const std::uint32_t chunks = ChunksFor(table->capacity, first);
    std::copy_n(table->chunks, chunks, larger->chunks);
    // If the first chunk ended within a doubling, the beginning of this chunk is unused.
    const std::size_t before = (capacity / 2) * entrySize;
    void* const chunk = AllocateForAll(before);
    larger->chunks[chunks] = reinterpret_cast<std::uintptr_t>(chunk) - before;
#ifdef OSTVARS_SANITIZE
    __lsan_ignore_object(chunk); // the leak checker finds no pointer to its beginning
#endif
    // The table grows only when it is full, so every slot is in use.
    for (std::uint32_t slot = 0; slot < larger->used; ++slot) {
        SlotHeader* header = larger->At(slot, entrySize);
        std::uint32_t& chain = larger->chains[header->hash & larger->mask];
        header->next = chain;
        chain = slot;
    }
    FreeTable(table);
    table = larger;
}

}

SlotTable* SlotTable::Make(std::uint32_t capacity, std::size_t entrySize)
{
    const std::size_t before = SizeBeforeEntries(capacity, capacity);
    SlotTable* table = MakeTable(AllocateForAll(before + capacity * entrySize), capacity, capacity);
    table->chunks[0] = reinterpret_cast<std::uintptr_t>(table) + before;
    return table;
}

SlotHeader* SlotTable::Take(SlotTable*& table, std::uint32_t hash, std::size_t entrySize)
{
    if (!table)
        table = Make(4, entrySize);
    else if (table->free == none && table->used == table->capacity)
        Grow(table, entrySize);
    std::uint32_t slot = table->free;
    if (slot != none)
        table->free = table->At(slot, entrySize)->next;
    else
        slot = table->used++;
    SlotHeader* header = table->At(slot, entrySize);
    std::uint32_t& chain = table->chains[hash & table->mask];
    header->hash = hash;
    header->next = chain;
    chain = slot;
    ++table->count;
    return header;
}

void SlotTable::GiveBack(std::uint32_t slot, std::size_t entrySize)
{
    SlotHeader* header = At(slot, entrySize);
    std::uint32_t* link = &chains[header->hash & mask];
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

void SlotTable::Free(SlotTable* table, std::size_t entrySize)
{
    if (!table)
        return;
    for (std::uint32_t end = table->capacity; end > table->first; end /= 2)
        FreeForAll(reinterpret_cast<void*>(table->chunks[TopBit(end / 2) - table->skipped] + end / 2 * entrySize),
            end / 2 * entrySize);
    void* const first = FirstBlock(table);
    const std::size_t size = SizeBeforeEntries(table->first, table->first) + table->first * entrySize;
    FreeTable(table);
    FreeForAll(first, size);
}

}
