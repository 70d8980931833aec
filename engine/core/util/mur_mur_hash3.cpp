/*
 * Hashes the text in blocks of four bytes, then mixes in the remaining bytes and the length.
 */
#include "engine/core/util/mur_mur_hash3.h"

#include <bit>

namespace engine::MurMurHash3
{

std::int32_t Hash(std::string_view text, std::uint32_t seed)
{
    const auto scramble = [](std::uint32_t block) { return std::rotl(block * 0xCC9E2D51u, 15) * 0x1B873593u; };
    std::uint32_t hash = seed;
    // 10 bytes give 8 here: two blocks and a tail of two bytes.
    const std::size_t whole = text.size() / 4 * 4;
    for (std::size_t i = 0; i < whole; i += 4) {
        std::uint32_t block;
        std::memcpy(&block, text.data() + i, 4);
        hash = std::rotl(hash ^ scramble(block), 13) * 5 + 0xE6546B64u;
    }
    std::uint32_t tail = 0;
    // Runs backwards so that the first tail byte ends up lowest.
    for (std::size_t i = text.size(); i > whole; --i)
        tail = tail << 8 | static_cast<std::uint8_t>(text[i - 1]);
    hash ^= scramble(tail) ^ static_cast<std::uint32_t>(text.size());

    hash = (hash ^ hash >> 16) * 0x85EBCA6Bu;
    hash = (hash ^ hash >> 13) * 0xC2B2AE35u;
    return static_cast<std::int32_t>(hash ^ hash >> 16);
}

}
