#pragma once

#include "base/forward.h"

namespace base
{

// An interned text: equal texts are equal numbers. Made of text when data is read, on any thread, never in a pass. It
// lives for the whole run, so never make one of ids, times or what players write.
class Symbol
{
public:
    constexpr Symbol() = default;
    explicit Symbol(std::string_view text);

    // None when nobody has made one of this text yet.
    static std::optional<Symbol> Existing(std::string_view text);

    std::string_view Text() const;
    bool IsEmpty() const { return value == 0; }

    // Dense, from 0 (the empty text) up: for arrays and bit sets.
    std::uint32_t Index() const { return value & ~unusual; }

    // Whether the text is empty or begins with a letter or "_", as names in data do.
    bool IsName() const { return !(value & unusual); }
    static bool LooksLikeName(std::string_view text);

    // How many there are: a number that keeps growing in a long run tells of texts that shouldn't be symbols.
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

// "taunt"_sym is made once, before main begins, and costs a load. Don't use it to initialise other file-scope objects.
inline namespace literals
{

template <detail::Letters letters>
const Symbol& operator""_sym()
{
    return detail::NamedSymbol<letters>::symbol;
}

}

}
