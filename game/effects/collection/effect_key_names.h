#pragma once

#include "game/names.h"

namespace game
{

// A set of names of effect keys, one bit for each, so that most questions about values end at once: none of the keys
// that would count is there. Names beyond the first 2047 share a bit, so "contains" may mean "perhaps".
class EffectKeyNames
{
public:
    // Each name that a key or a value chain has had; 0 for all others.
    static std::uint32_t NumberOf(Symbol key) { return key.Index() < numbers.size() ? numbers[key.Index()] : 0; }
    static std::uint32_t MakeNumber(Symbol key);

    struct Chain {
        std::uint16_t Number = 0; // stands for "any key of this value chain" in the names that a collection sees
        bool HasValue = true;
    };
    static Chain FindChain(Symbol chain) { return chain.Index() < chains.size() ? chains[chain.Index()] : Chain(); }
    static std::uint32_t AddChain(Symbol chain, bool hasValue); // returns its number

    void Add(std::uint32_t number) { words[number / 64] |= 1ull << number % 64; }
    void Remove(std::uint32_t number) { words[number / 64] &= ~(1ull << number % 64); }
    bool Contains(std::uint32_t number) const { return words[number / 64] >> number % 64 & 1; }
    void Clear() { words = {}; }
    void AddAll(const EffectKeyNames& others)
    {
        for (std::size_t word = 0; word < words.size(); ++word)
            words[word] |= others.words[word];
    }
    static bool IsShared(std::uint32_t number) { return number == size - 1; }

    // The words of this set that aren't empty, for sets that never change: a value chain's names stand close together.
    struct Part {
        std::uint32_t first = 0;
        std::uint32_t last = 0;
    };
    Part UsedPart() const;
    bool MeetsWithin(const EffectKeyNames& other, Part part) const
    {
        std::uint64_t common = 0;
        for (std::uint32_t word = part.first; word < part.last; ++word)
            common |= words[word] & other.words[word];
        return common;
    }

private:
    static constexpr std::uint32_t size = 2048;

    static inline std::vector<std::uint16_t> numbers; // by the symbol's index, like `chains`
    static inline std::vector<Chain> chains;

    std::array<std::uint64_t, size / 64> words{};
};

}
