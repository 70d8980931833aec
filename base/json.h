#pragma once

#include "base/dictionary.h"
#include "base/symbol.h"

namespace base
{

// A key of a JSON dictionary. Names are stored as symbols; ids, times and other changing texts as text, so that they
// don't fill the table of symbols.
class JsonKey
{
public:
    JsonKey(Symbol symbol) : bits(symbol.IsName() ? BitsOf(symbol) : BitsOf(symbol.Text())) { }
    explicit JsonKey(std::string_view text) : bits(BitsOf(text)) { }
    JsonKey(const JsonKey& other) : bits(other.IsSymbol() ? other.bits : BitsOf(other.Text())) { }
    JsonKey(JsonKey&& other) noexcept : bits(std::exchange(other.bits, nothing)) { }
    ~JsonKey()
    {
        if (!IsSymbol())
            Release();
    }
    JsonKey& operator=(JsonKey other) noexcept
    {
        std::swap(bits, other.bits);
        return *this;
    }

    std::string_view Text() const;
    Symbol AsSymbol() const; // creates a symbol if the key is a text

    std::size_t Hash() const;
    bool Equals(Symbol symbol) const;
    bool Equals(std::string_view text) const { return Text() == text; }
    friend bool operator==(const JsonKey& a, const JsonKey& b)
    {
        return a.bits == b.bits || (!a.IsSymbol() && !b.IsSymbol() && a.Text() == b.Text());
    }

private:
    static std::uintptr_t BitsOf(Symbol symbol) { return static_cast<std::uintptr_t>(symbol.value) << 1 | 1; }
    static std::uintptr_t BitsOf(std::string_view text);
    bool IsSymbol() const { return bits & 1; }
    void Release();
    static constexpr std::uintptr_t nothing = 1; // the empty text's symbol

    std::uintptr_t bits; // a symbol's value and a 1, or the address of a text
};

template <>
struct KeyTraits<JsonKey> {
    static std::size_t Hash(const JsonKey& key) { return key.Hash(); }
    static std::size_t Hash(Symbol key) { return key.IsName() ? key.Hash() : Hash(key.Text()); }
    static std::size_t Hash(std::string_view key);
    static bool Equal(const JsonKey& a, const JsonKey& b) { return a == b; }
    static bool Equal(const JsonKey& a, Symbol b) { return a.Equals(b); }
    static bool Equal(const JsonKey& a, std::string_view b) { return a.Equals(b); }
};

// A JSON value. Copies share their contents until one of them is changed, so copying is cheap. It isn't an Object: a
// worker may build one and hand it over, as long as the worker keeps no part of it. Destroying a very large value takes
// time: let a worker do it.
class Json
{
public:
    using List = std::vector<Json>;
    using Dictionary = base::Dictionary<JsonKey, Json>;
    enum class Type : std::uint8_t { Nothing, Bool, Integer, Real, Text, List, Dictionary };

    Json() = default;
    Json(std::nullptr_t) { }
    template <class T>
    requires std::is_integral_v<T>
    Json(T value)
    {
        data.type = std::is_same_v<T, bool> ? Type::Bool : Type::Integer;
        assert(std::is_signed_v<T> || std::int64_t(value) >= 0);
        data.integer = static_cast<std::int64_t>(value);
    }
    Json(double value)
    {
        data.type = Type::Real;
        data.real = value;
    }
    Json(std::string_view value);
    Json(const std::string& value) : Json(std::string_view(value)) { }
    Json(const char* value) : Json(std::string_view(value)) { }
    Json(Symbol value) : Json(value.Text()) { }
    Json(List value);
    Json(Dictionary value);
    Json(const Json& other);
    Json(Json&& other) noexcept : data(std::exchange(other.data, {})) { }
    ~Json()
    {
        if (data.size == elsewhere)
            Release();
    }
    Json& operator=(Json other) noexcept
    {
        std::swap(data, other.data);
        return *this;
    }

    // Limits for texts from outside. Symbols are never freed, so a text that needs a new one is refused once this many
    // exist.
    struct Limits {
        int nested = 200;
        std::uint32_t symbols = 8'000'000; // half of the table
    };

    // Parses a text. Numbers that fit neither int64 nor double are kept as text; invalid UTF-8 is repaired. On failure
    // returns nothing, and `error` says what is wrong and where.
    static std::optional<Json> Parse(std::string_view text, std::string* error = nullptr);
    static std::optional<Json> Parse(std::string_view text, std::string* error, const Limits& limits);

    // Writes compact JSON, in the order of the dictionaries. Numbers survive a round trip; NaN and infinities are
    // written as text.
    std::string Write() const;

    Type GetType() const { return data.type; }
    bool IsNothing() const { return data.type == Type::Nothing; }
    // Nothing if this isn't a text. Short texts are stored inside the value, so the view is valid only until this value
    // moves.
    std::optional<std::string_view> AsText() const;
    // For changing the list. To read it, use a const value.
    List* AsList()
    {
        if (data.type != Type::List)
            return nullptr;
        Own(Handed::Out);
        return data.list;
    }
    const List* AsList() const { return data.type == Type::List ? data.list : nullptr; }
    // The items of a list; empty for other values.
    std::span<const Json> Items() const [[clang::lifetimebound]]
    {
        return AsList() ? std::span<const Json>(*data.list) : std::span<const Json>();
    }
    Dictionary* AsDictionary()
    {
        if (data.type != Type::Dictionary)
            return nullptr;
        Own(Handed::Out);
        return data.dictionary;
    }
    const Dictionary* AsDictionary() const { return data.type == Type::Dictionary ? data.dictionary : nullptr; }

    // An empty value if the key is missing or this isn't a dictionary.
    const Json& operator[](Symbol key) const [[clang::lifetimebound]];
    const Json& operator[](std::string_view key) const [[clang::lifetimebound]];
    bool Has(Symbol key) const;
    // Turns an empty value into a dictionary.
    void Set(Symbol key, Json value);
    void Set(std::string_view key, Json value);
    // Turns an empty value into a list.
    void Append(Json value);

    // Converts to bool, an integer, float, double or std::string; nothing if that isn't possible. Reals are rounded to
    // the nearest integer (halves to even), and numbers that don't fit the type aren't converted. Texts convert if they
    // hold exactly one number, or "true" or "false".
    template <class T>
    std::optional<T> As() const;
    template <class T>
    T To(T fallback) const
    {
        return As<T>().value_or(std::move(fallback));
    }
    template <class T>
    T Read(Symbol key, T fallback) const
    {
        return (*this)[key].To<T>(std::move(fallback));
    }

    friend bool operator==(const Json& a, const Json& b);

private:
    // Called before a change: makes the contents this value's own. With Handed::Out a reference to them leaves this
    // class, so later copies don't share them.
    enum class Handed : bool { No, Out };
    void Own(Handed handed);
    void Release();
    std::optional<bool> ToBool() const;
    std::optional<std::int64_t> ToInteger() const;
    std::optional<std::uint64_t> ToUnsigned() const;
    std::optional<double> ToReal() const;
    std::optional<std::string> ToText() const;

    // Short texts use the bytes after `size`.
    static constexpr std::uint8_t mostHere = 14, elsewhere = 255;
    struct Data {
        Type type = Type::Nothing;
        std::uint8_t size = 0; // length of a short text; `elsewhere` if the contents are allocated
        std::uint16_t here = 0; // start of a short text
        std::uint32_t length = 0; // length of a long text
        union {
            std::int64_t integer = 0;
            double real;
            char* text;
            List* list;
            Dictionary* dictionary;
        };
    } data;
};

template <class T>
std::optional<T> Json::As() const
{
    // Fast path without a call, for values that have the wanted type already.
    if constexpr (std::is_same_v<T, std::string>)
        return ToText();
    else if constexpr (std::is_same_v<T, bool>)
        return data.type == Type::Bool ? std::optional(data.integer != 0) : ToBool();
    else if constexpr (std::is_floating_point_v<T>) {
        if (data.type == Type::Real)
            return static_cast<T>(data.real);
        const auto value = ToReal();
        return value ? std::optional(static_cast<T>(*value)) : std::nullopt;
    } else if constexpr (std::is_same_v<T, std::uint64_t>)
        return ToUnsigned();
    else {
        static_assert(std::is_integral_v<T>);
        if (data.type == Type::Integer && std::in_range<T>(data.integer))
            return static_cast<T>(data.integer);
        const auto value = ToInteger();
        return value && std::in_range<T>(*value) ? std::optional(static_cast<T>(*value)) : std::nullopt;
    }
}

}
