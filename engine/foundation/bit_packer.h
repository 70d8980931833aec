/*
 * Turns sets of flags into 64-bit masks and back, using a table given at construction that assigns
 * each flag its bit. Adding, removing and testing go through BitOf, which yields no bit for an
 * unlisted flag, so such flags are silently skipped. The masks stay with the caller and keep their
 * meaning only with a table in the same order.
 */
#pragma once

#include <bit>
#include <cstdint>
#include <vector>

namespace engine
{

// Packs flags into a number: the flag at index i of the table is bit i.
template <class Flag>
class BitPacker
{
public:
    static constexpr std::size_t MAX_FLAG_TYPES = 64;

    explicit BitPacker(std::vector<Flag> flagTypeTable) : table(std::move(flagTypeTable))
    {
        // A mask has bits 0 to 63, and shifting by 64 or more is undefined. Entries past the 64th
        // are dropped and then count as unknown flags.
        if (table.size() > MAX_FLAG_TYPES) // definitions may list any number
            table.resize(MAX_FLAG_TYPES);
    }

    std::int32_t NumFlagTypes() const { return static_cast<std::int32_t>(table.size()); }
    bool IsValidFlag(const Flag& flag) const { return BitOf(flag) != 0; }
    bool HasFlag(std::uint64_t pack, const Flag& flag) const { return pack & BitOf(flag); }
    std::uint64_t AddFlagToPack(std::uint64_t pack, const Flag& flag) const { return pack | BitOf(flag); }
    std::uint64_t RemoveFlagFromPack(std::uint64_t pack, const Flag& flag) const { return pack & ~BitOf(flag); }

    template <class Flags>
    std::uint64_t PackFlags(const Flags& flags) const
    {
        return AddFlagsToPack(0, flags);
    }
    template <class Flags>
    std::uint64_t AddFlagsToPack(std::uint64_t pack, const Flags& flags) const
    {
        for (const Flag& flag : flags)
            pack |= BitOf(flag);
        return pack;
    }
    template <class Flags>
    std::uint64_t RemoveFlagsFromPack(std::uint64_t pack, const Flags& flags) const
    {
        // For a table of A, B, C, removing A and C builds the mask 101 in binary, which turns a
        // pack of 111 into 010.
        return pack & ~AddFlagsToPack(0, flags);
    }

    std::vector<Flag> UnpackFlags(std::uint64_t pack) const
    {
        std::vector<Flag> flags;
        for (std::size_t i = 0; i < table.size(); ++i)
            if (pack >> i & 1)
                flags.push_back(table[i]);
        return flags;
    }
    static std::int32_t CountFlagsInPack(std::uint64_t pack) { return std::popcount(pack); }

private:
    std::uint64_t BitOf(const Flag& flag) const
    {
        // The first match wins, so a flag listed twice is packed under its lower index.
        for (std::size_t i = 0; i < table.size(); ++i)
            if (table[i] == flag)
                return 1ull << i;
        return 0;
    }

    std::vector<Flag> table;
};

}
