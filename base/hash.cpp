/*
 * Hashes text in steps of eight bytes, folding each 128-bit product into 64 bits. The length seeds
 * the hash, and the end of the text is mixed in last.
 */
#include "base/hash.h"

namespace base
{

namespace
{

// Returns 64 bits even for a smaller T, so shifting the result by 32 loses nothing.
template <class T>
std::uint64_t Load(const char* from)
{
    T value;
    std::memcpy(&value, from, sizeof value);
    return value;
}

std::uint64_t Mix(std::uint64_t a, std::uint64_t b)
{
    const unsigned __int128 product = static_cast<unsigned __int128>(a) * b;
    return static_cast<std::uint64_t>(product) ^ static_cast<std::uint64_t>(product >> 64);
}

}

std::size_t HashText(std::string_view text)
{
    constexpr std::uint64_t one = 0xA0761D6478BD642Fu, other = 0xE7037ED1A0B428DBu;
    const char* const letters = text.data();
    const std::size_t size = text.size();
    std::uint64_t hash = size * one, last = 0;
    if (size >= 8) {
        // Leaves the last 1 to 8 bytes: 16 bytes take one step, 17 take two.
        for (std::size_t i = 0; i + 8 < size; i += 8)
            hash = Mix(hash ^ Load<std::uint64_t>(letters + i), one);
        last = Load<std::uint64_t>(letters + size - 8); // may overlap with the bytes read before
    } else if (size >= 4) {
        last = Load<std::uint32_t>(letters) << 32 | Load<std::uint32_t>(letters + size - 4);
    } else if (size > 0) {
        // One letter is read three times, two letters as first, second, second.
        last = Load<std::uint8_t>(letters) << 16 | Load<std::uint8_t>(letters + size / 2) << 8
            | Load<std::uint8_t>(letters + size - 1);
    }
    return Mix(hash ^ last, other);
}

}
