#pragma once

#include "base/forward.h"

namespace base
{

// An interned text: comparing two symbols compares two integers. Create them when data is read, never in a pass; any
// thread may. Symbols are never freed, so don't make them of ids, times or texts that players write.
class Symbol
{
public:
    constexpr Symbol() = default;
    explicit Symbol(std::string_view text);

    // The symbol of this text if it exists; doesn't create one.
    static std::optional<Symbol> Existing(std::string_view text);

    std::string_view Text() const;
    bool IsEmpty() const { return value == 0; }

    // Consecutive numbers from 0 (the empty text), for arrays and bit sets.
    std::uint32_t Index() const { return value & ~unusual; }

    // Whether the text is empty or begins with a letter or "_".
    bool IsName() const { return !(value & unusual); }
    static bool LooksLikeName(std::string_view text);

    // The number of symbols. If it keeps growing in a long run, texts that shouldn't be symbols become some.
    static std::uint32_t Total();

    friend bool operator==(Symbol, Symbol) = default;
    std::size_t Hash() const { return value * 0x9E3779B97F4A7C15u >> 32; }

private:
    friend class JsonKey;
    static constexpr std::uint32_t unusual = 1u << 31;

    std::uint32_t value = 0;
};

namespace detail
{

template <std::size_t N>
struct Letters {
    char text[N] = {};
    consteval Letters(const char (&from)[N]) { std::copy_n(from, N, text); }
};

template <Letters letters>
struct NamedSymbol {
    static inline const Symbol symbol{std::string_view(letters.text, sizeof letters.text - 1)};
};

}

// "taunt"_sym is created once at program start. Don't use it to initialise other global objects.
inline namespace literals
{

template <detail::Letters letters>
const Symbol& operator""_sym()
{
    return detail::NamedSymbol<letters>::symbol;
}

}

}
