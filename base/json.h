#pragma once

#include "base/dictionary.h"
#include "base/symbol.h"

namespace base
{

// A key of a JSON dictionary. Names are symbols; ids, times and other running text stay text, so that a long run
// doesn't fill the table of symbols.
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
    Symbol AsSymbol() const; // makes one of a key that isn't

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

// A JSON value. Copies share their lists and dictionaries until one of them is changed, so copying is cheap. No Object:
// a worker may build one and hand it over, as long as it keeps none of it. The end of a very large one takes a while,
// and is a worker's business too.
class Json
{
public:
    using List = std::vector<Json>;
    using Dictionary = base::Dictionary<JsonKey, Json>;
    enum class Type : std::uint8_t { Nothing, Bool, Integer, Real, Text, List, Dictionary };

    Json() = default;
    Json(std::nullptr_t) { }
    template <class T>
    requires std::is_integral_v<T> Json(T value)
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

    // What a text may hold. Keys that are new names become symbols, which live for the whole run: a text with a new one
    // is refused once there are so many symbols.
    struct Limits {
        int nested = 200;
        std::uint32_t symbols = 8'000'000; // half of the table
    };

    // Reads a text. Numbers that no 64-bit integer or double can hold stay text; broken UTF-8 is repaired. On an error
    // the result is empty, and `error` says what is wrong and where.
    static std::optional<Json> Parse(std::string_view text, std::string* error = nullptr);
    static std::optional<Json> Parse(std::string_view text, std::string* error, const Limits& limits);

    // Without spaces, in the order of the dictionaries. Numbers read back as the same value; what JSON has no number
    // for (NaN, the infinities) is written as text.
    std::string Write() const;

    Type GetType() const { return data.type; }
    bool IsNothing() const { return data.type == Type::Nothing; }
    // None when it is no text. Short ones stand in the value itself: a view ends when this moves.
    std::optional<std::string_view> AsText() const;
    // To change it; ask a const value where it is only read.
    List* AsList()
    {
        if (data.type != Type::List)
            return nullptr;
        Own(Handed::Out);
        return data.list;
    }
    const List* AsList() const { return data.type == Type::List ? data.list : nullptr; }
    // The entries of a list; none when it isn't one.
    std::span<const Json> Items() const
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

    // Of a dictionary; nothing where there is no such key or this is none.
    const Json& operator[](Symbol key) const;
    const Json& operator[](std::string_view key) const;
    bool Has(Symbol key) const;
    // Makes this a dictionary if it is nothing yet.
    void Set(Symbol key, Json value);
    void Set(std::string_view key, Json value);
    // Makes this a list if it is nothing yet.
    void Append(Json value);

    // The value as bool, an integer, float, double or std::string; none where it doesn't convert. Numbers become one
    // another, rounded to the nearest (halves to the even one) and never cut to a type's range. A text is an integer or
    // a real when it holds nothing but one, a bool when it says "true" or "false".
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
    // Before a change: nobody shares the list or dictionary any more, nor later if it can be changed from outside.
    enum class Handed : bool { No, Out };
    void Own(Handed handed);
    void Release();
    std::optional<bool> ToBool() const;
    std::optional<std::int64_t> ToInteger() const;
    std::optional<std::uint64_t> ToUnsigned() const;
    std::optional<double> ToReal() const;
    std::optional<std::string> ToText() const;

    // A short text takes all that is behind `size`.
    static constexpr std::uint8_t mostHere = 14, elsewhere = 255;
    struct Data {
        Type type = Type::Nothing;
        std::uint8_t size = 0; // of a short text; `elsewhere` for what lies in memory of its own
        std::uint16_t here = 0; // a short text begins
        std::uint32_t length = 0; // of a long text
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
    // Most values are of the kind that is wanted: no call for them.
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
