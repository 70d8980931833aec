#pragma once

#include "base/hash.h"

namespace base
{

namespace detail
{

struct SlotHeader {
    std::uint32_t hash; // the top bit is set while the slot is in use
    std::uint32_t next; // the next slot of its chain, or the next free one
};

// Storage of a Dictionary or Set. Entries lie in chunks of doubling size, so they never move. The code doesn't depend
// on the entry type and is compiled once. The first chunk shares its allocation with the table, so small maps need one
// allocation.
struct SlotTable {
    static constexpr std::uint32_t none = ~0u;
    static constexpr std::uint32_t inUse = 1u << 31;

    std::uint32_t count; // entries
    std::uint32_t used; // slots that were ever used
    std::uint32_t free; // the slot freed last
    std::uint32_t capacity; // slots
    std::uint32_t mask; // mask for the hash: number of chains minus one
    std::uint32_t first; // slots of the first chunk
    std::uint32_t skipped; // difference between a slot's highest bit and the number of its chunk
    std::uint32_t* chains;
    std::uintptr_t chunks[1]; // addresses of the chunks, as many as the capacity needs; each is where slot 0 would be
                              // if the chunk began with it

    SlotHeader* At(std::uint32_t slot, std::size_t entrySize) const
    {
        const std::uint32_t chunk = slot < first ? 0 : (31u ^ static_cast<unsigned>(__builtin_clz(slot))) - skipped;
        return reinterpret_cast<SlotHeader*>(chunks[chunk] + slot * entrySize);
    }
    std::uint32_t First(std::uint32_t hash) const { return chains[hash & mask]; }

    // An empty table with room for this many entries.
    static SlotTable* Make(std::uint32_t capacity, std::size_t entrySize);
    // Returns a slot for a new entry: the one freed last, otherwise a new one at the end. May reallocate the table.
    static SlotHeader* Take(SlotTable*& table, std::uint32_t hash, std::size_t entrySize);
    void GiveBack(std::uint32_t slot, std::size_t entrySize);
    void Forget(); // forgets the order of freed slots once all are free
    static void Free(SlotTable* table, std::size_t entrySize);
};

// Base of Dictionary and Set. Entry is {SlotHeader, Item}; Entry::Key(item) is its key. Entry::beginsAnew tells whether
// the order of freed slots is forgotten each time the last entry leaves.
template <class Entry, class K>
class SlotMap
{
public:
    using Item = decltype(Entry::item);

    SlotMap() = default;
    SlotMap(const SlotMap& other) { CopyFrom(other); }
    SlotMap(SlotMap&& other) noexcept : table(std::exchange(other.table, nullptr)) { }
    ~SlotMap()
    {
        SlotTable* const ended = std::exchange(table, nullptr); // destructors of the entries may still use this map
        if constexpr (!std::is_trivially_destructible_v<Item>)
            for (std::uint32_t slot = 0; ended && slot < ended->used; ++slot)
                if (Entry* entry = At(ended, slot); entry->header.hash & SlotTable::inUse)
                    entry->item.~Item();
        SlotTable::Free(ended, sizeof(Entry));
    }
    SlotMap& operator=(const SlotMap& other)
    {
        if (this != &other) {
            Clear();
            CopyFrom(other);
        }
        return *this;
    }
    // `other` ends empty, but keeps its memory.
    SlotMap& operator=(SlotMap&& other) noexcept
    {
        if (this != &other) {
            Clear();
            std::swap(table, other.table);
        }
        return *this;
    }

    std::size_t Count() const { return table ? table->count : 0; }
    bool IsEmpty() const { return Count() == 0; }
    template <class Q>
    bool Contains(const Q& key) const
    {
        return FindEntry(key, HashOf(key)) != nullptr;
    }

    // Reserves room for this many entries. Does nothing if the map isn't empty.
    void Reserve(std::size_t entries)
    {
        if (!table && entries > 0)
            table = SlotTable::Make(static_cast<std::uint32_t>(entries), sizeof(Entry));
    }

    template <class Q>
    bool Remove(const Q& key)
    {
        if (!table)
            return false;
        const std::uint32_t hash = HashOf(key);
        for (std::uint32_t slot = table->First(hash); slot != SlotTable::none;) {
            Entry* entry = At(slot);
            if (entry->header.hash == hash && KeyTraits<K>::Equal(Entry::Key(entry->item), key)) {
                Release(slot);
                return true;
            }
            slot = entry->header.next;
        }
        return false;
    }

    void Clear()
    {
        if (!table)
            return;
        for (std::uint32_t slot = 0; slot < table->used; ++slot)
            if (At(slot)->header.hash & SlotTable::inUse)
                Release(slot);
        if (table->count == 0)
            table->Forget();
    }

    // Iterates in slot order. Entries, including the current one, may be added and removed meanwhile. Works with the
    // standard algorithms: std::ranges::any_of(heroes, &Hero::IsAlive).
    template <class Value>
    class Walker
    {
    public:
        using value_type = std::remove_const_t<Value>;
        using difference_type = std::ptrdiff_t;

        Walker() = default;
        explicit Walker(const SlotMap& map) : map(&map) { SkipFree(); }
        Value& operator*() const { return entry->item; }
        Value* operator->() const { return &entry->item; }
        Walker& operator++()
        {
            ++slot;
            SkipFree();
            return *this;
        }
        Walker operator++(int)
        {
            const Walker before = *this;
            ++*this;
            return before;
        }
        bool operator==(const Walker& other) const { return slot == other.slot; }
        bool operator==(std::nullptr_t) const { return !map->table || slot >= map->table->used; }

    private:
        void SkipFree()
        {
            for (; map->table && slot < map->table->used; ++slot) {
                entry = map->At(slot);
                if (entry->header.hash & SlotTable::inUse)
                    return;
            }
        }
        const SlotMap* map = nullptr;
        Entry* entry = nullptr;
        std::uint32_t slot = 0;
    };
    auto begin() { return Walker<Item>(*this); }
    auto begin() const { return Walker<const Item>(*this); }
    std::nullptr_t end() const { return nullptr; }

protected:
    template <class Q>
    static std::uint32_t HashOf(const Q& key)
    {
        return static_cast<std::uint32_t>(KeyTraits<K>::Hash(key)) | SlotTable::inUse;
    }
    static Entry* At(const SlotTable* table, std::uint32_t slot)
    {
        return reinterpret_cast<Entry*>(table->At(slot, sizeof(Entry)));
    }
    Entry* At(std::uint32_t slot) const { return At(table, slot); }

    template <class Q>
    Entry* FindEntry(const Q& key, std::uint32_t hash) const
    {
        if (!table)
            return nullptr;
        for (std::uint32_t slot = table->First(hash); slot != SlotTable::none;) {
            Entry* entry = At(slot);
            if (entry->header.hash == hash && KeyTraits<K>::Equal(Entry::Key(entry->item), key))
                return entry;
            slot = entry->header.next;
        }
        return nullptr;
    }

    template <class... A>
    Item& Insert(std::uint32_t hash, A&&... parts)
    {
        Item made{std::forward<A>(parts)...}; // before a slot is taken: the constructor may throw or use this map
        auto* entry = reinterpret_cast<Entry*>(SlotTable::Take(table, hash, sizeof(Entry)));
        return *::new (&entry->item) Item(std::move(made));
    }

private:
    // Frees the slot before the item is destroyed, since its destructor may change this map.
    void Release(std::uint32_t slot)
    {
        Item& item = At(slot)->item;
        [[maybe_unused]] const Item ended = std::move(item);
        item.~Item();
        table->GiveBack(slot, sizeof(Entry));
        if (Entry::beginsAnew && table->count == 0)
            table->Forget();
    }

    void CopyFrom(const SlotMap& other)
    {
        Reserve(other.Count());
        for (const Item& item : other)
            Insert(HashOf(Entry::Key(item)), item);
    }

    SlotTable* table = nullptr;
};

template <class K, class V>
struct KeyAndValue {
    K key; // never change it: its hash decides the place
    V value;
};

template <class K, class V>
struct DictionaryEntry {
    static constexpr bool beginsAnew = false;
    SlotHeader header;
    KeyAndValue<K, V> item;
    static const K& Key(const KeyAndValue<K, V>& item) { return item.key; }
};

template <class K>
struct SetEntry {
    static constexpr bool beginsAnew = true;
    SlotHeader header;
    K item;
    static const K& Key(const K& item) { return item; }
};

}

// A hash table with a fixed order: insertion order, where the slot freed last is filled first. Use it wherever the
// order can be seen. Entries never move in memory.
template <class K, class V>
class Dictionary : public detail::SlotMap<detail::DictionaryEntry<K, V>, K>
{
    using Map = detail::SlotMap<detail::DictionaryEntry<K, V>, K>;

public:
    Dictionary() = default;
    Dictionary(std::initializer_list<std::pair<K, V>> entries)
    {
        for (const auto& [key, value] : entries)
            Add(key, value);
    }

    template <class Q>
    V* Find(const Q& key)
    {
        auto* entry = Map::FindEntry(key, Map::HashOf(key));
        return entry ? &entry->item.value : nullptr;
    }
    template <class Q>
    const V* Find(const Q& key) const
    {
        return const_cast<Dictionary*>(this)->Find(key);
    }

    // The value of the key, or the fallback if the key is missing.
    template <class Q>
    V Get(const Q& key, std::type_identity_t<V> fallback = V()) const
    {
        const V* value = Find(key);
        return value ? *value : std::move(fallback);
    }

    // Inserts a default value if the key is missing.
    V& operator[](const K& key)
    {
        const std::uint32_t hash = Map::HashOf(key);
        if (auto* entry = Map::FindEntry(key, hash))
            return entry->item.value;
        return Map::Insert(hash, key, V()).value;
    }
    V& operator[](K&& key)
    {
        const std::uint32_t hash = Map::HashOf(key);
        if (auto* entry = Map::FindEntry(key, hash))
            return entry->item.value;
        return Map::Insert(hash, std::move(key), V()).value;
    }

    // Returns false and changes nothing if the key exists.
    bool Add(K key, V value)
    {
        const std::uint32_t hash = Map::HashOf(key);
        if (Map::FindEntry(key, hash))
            return false;
        Map::Insert(hash, std::move(key), std::move(value));
        return true;
    }
};

// A hash table of keys with the order of a Dictionary. When it becomes empty, its order begins anew.
template <class K>
class Set : public detail::SlotMap<detail::SetEntry<K>, K>
{
    using Map = detail::SlotMap<detail::SetEntry<K>, K>;

public:
    Set() = default;
    Set(std::initializer_list<K> keys)
    {
        for (const K& key : keys)
            Add(key);
    }

    bool Add(K key)
    {
        const std::uint32_t hash = Map::HashOf(key);
        if (Map::FindEntry(key, hash))
            return false;
        Map::Insert(hash, std::move(key));
        return true;
    }
};

}
