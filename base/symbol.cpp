/*
 * Turns texts into small numbers, the same number for the same text, and back. A hash table leads
 * from text to entry, and pages of pointers lead from index to entry. Known texts are found
 * without a lock; new ones are added under a mutex, after a second look. Entries don't change or
 * go away once they are published, so readers may keep using them and the text they hold.
 */
#include "base/symbol.h"

#include "base/hash.h"

#include <atomic>
#include <bit>
#include <mutex>

namespace base
{

namespace
{

struct Entry {
    std::string text;
    std::size_t hash;
    std::uint32_t value;
};

// Reading takes no lock. When the table grows, the old one is kept for threads that still read it.
struct Table {
    std::size_t mask;
    std::unique_ptr<std::atomic<const Entry*>[]> places;
    Table* smaller = nullptr; // the table before it

    // size must be a power of two, so that mask can stand in for a division.
    explicit Table(std::size_t size) : mask(size - 1), places(new std::atomic<const Entry*>[size]()) { }

    const Entry* Find(std::string_view text, std::size_t hash) const
    {
        // Ends at a match or an empty place. There is always an empty one, because the table grows
        // before it is half full, and no entry is removed, so a gap proves that the text isn't in
        // this table.
        for (std::size_t i = hash & mask;; i = (i + 1) & mask) {
            const Entry* entry = places[i].load(std::memory_order_acquire);
            if (!entry || (entry->hash == hash && entry->text == text))
                return entry;
        }
    }
    void Put(const Entry* entry)
    {
        std::size_t i = entry->hash & mask;
        while (places[i].load(std::memory_order_relaxed))
            i = (i + 1) & mask;
        // The release makes the entry's fields visible to a thread that finds it by the acquire in
        // Find.
        places[i].store(entry, std::memory_order_release);
    }
};

constexpr std::uint32_t pageSize = 4096;
constexpr std::uint32_t pages = 4096;

struct Names {
    std::mutex adding;
    std::atomic<Table*> table{new Table(8192)};
    // Starts at 1, so index 0 is never given to a text.
    std::atomic<std::uint32_t> count{1};
    std::atomic<const Entry**> byIndex[pages] = {};
};

// Never destroyed: symbols are used after main.
Names& All()
{
    static Names& names = *new Names;
    return names;
}

}

Symbol::Symbol(std::string_view text)
{
    if (text.empty())
        return;
    Names& names = All();
    const std::size_t hash = HashText(text);
    if (const Entry* known = names.table.load(std::memory_order_acquire)->Find(text, hash)) {
        value = known->value;
        return;
    }
    const std::lock_guard lock(names.adding);
    Table* table = names.table.load(std::memory_order_relaxed);
    // Another thread may have added the text between the first look and the lock; a second entry
    // would give it two values.
    if (const Entry* known = table->Find(text, hash)) {
        value = known->value;
        return;
    }
    const std::uint32_t index = names.count.load(std::memory_order_relaxed);
    if (index >= pageSize * pages)
        std::abort(); // 16 million symbols: something makes them of changing texts
    value = LooksLikeName(text) ? index : index | unusual;
    const Entry* entry = new Entry{std::string(text), hash, value};
    // Index 5000 is place 904 of page 1. A page is allocated when its first index is used and
    // never moves, so Text() needs no lock.
    auto& page = names.byIndex[index / pageSize];
    if (!page.load(std::memory_order_relaxed))
        page.store(new const Entry*[pageSize](), std::memory_order_release);
    page.load(std::memory_order_relaxed)[index % pageSize] = entry;
    // Raised after the entry is in its page, so a reader that sees the new count finds a text for
    // every index from 1 to below it.
    names.count.store(index + 1, std::memory_order_release);
    // The first table has 8192 places, and index 4095 makes it grow, as 4096 * 2 is above 8191.
    // The larger one is filled before it is published.
    if ((index + 1) * 2 > table->mask) {
        auto* larger = new Table((table->mask + 1) * 2);
        for (std::size_t i = 0; i <= table->mask; ++i)
            if (const Entry* old = table->places[i].load(std::memory_order_relaxed))
                larger->Put(old);
        larger->smaller = table;
        names.table.store(larger, std::memory_order_release);
        table = larger;
    }
    table->Put(entry);
}

bool Symbol::LooksLikeName(std::string_view text)
{
    // Setting bit 32 turns an ASCII capital into its small letter: A is 65 and becomes 97.
    return text.empty() || ((text[0] | 32) >= 'a' && (text[0] | 32) <= 'z') || text[0] == '_';
}

// Never adds a text: an unknown one gives no value, while an empty one gives the empty symbol.
std::optional<Symbol> Symbol::Existing(std::string_view text)
{
    Symbol symbol;
    if (text.empty())
        return symbol;
    const Entry* known = All().table.load(std::memory_order_acquire)->Find(text, HashText(text));
    if (!known)
        return {};
    symbol.value = known->value;
    return symbol;
}

std::string_view Symbol::Text() const
{
    if (IsEmpty())
        return {};
    return All().byIndex[Index() / pageSize].load(std::memory_order_acquire)[Index() % pageSize]->text;
}

std::uint32_t Symbol::Total()
{
    return All().count.load(std::memory_order_acquire);
}

}
