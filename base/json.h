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
    JsonKey(Symbol symbol) : JsonKey(symbol.Text(), symbol) { }
    explicit JsonKey(std::string_view text) : JsonKey(text, Symbol()) { }
    JsonKey(const JsonKey& other);
    JsonKey(JsonKey&& other) noexcept : bits(std::exchange(other.bits, nothing)) { }
    ~JsonKey();
    JsonKey& operator=(JsonKey other) noexcept
    {
        std::swap(bits, other.bits);
        return *this;
    }

    std::string_view Text() const;
    Symbol AsSymbol() const; // makes one of a key that isn't

    static bool IsName(std::string_view text);
    std::size_t Hash() const;
    bool Equals(Symbol symbol) const;
    bool Equals(std::string_view text) const;
    friend bool operator==(const JsonKey& a, const JsonKey& b) { return a.bits == b.bits || a.Equals(b.Text()); }

private:
    JsonKey(std::string_view text, Symbol symbol);
    bool IsSymbol() const { return bits & 1; }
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

// A JSON value. Copying one copies all that is in it; moving is cheap. No Object: a worker may build one and hand it
// over, as long as it keeps none of it.
class Json
{
public:
    using List = std::vector<Json>;
    using Dictionary = base::Dictionary<JsonKey, Json>;
    enum class Type : std::uint8_t { Nothing, Bool, Integer, Real, Text, List, Dictionary };

    Json() = default;
    Json(std::nullptr_t) { }
    Json(bool value) : type(Type::Bool) { bits.integer = value; }
    template <class T>
    requires(std::is_integral_v<T> && !std::is_same_v<T, bool>) Json(T value) : type(Type::Integer)
    {
        bits.integer = static_cast<std::int64_t>(value);
    }
    Json(double value) : type(Type::Real) { bits.real = value; }
    Json(std::string value);
    Json(std::string_view value) : Json(std::string(value)) { }
    Json(const char* value) : Json(std::string(value)) { }
    Json(Symbol value) : Json(value.Text()) { }
    Json(List value);
    Json(Dictionary value);
    Json(const Json& other);
    Json(Json&& other) noexcept : type(std::exchange(other.type, Type::Nothing)), bits(other.bits) { }
    ~Json()
    {
        if (type >= Type::Text)
            Release();
    }
    Json& operator=(Json other) noexcept
    {
        std::swap(type, other.type);
        std::swap(bits, other.bits);
        return *this;
    }

    // Reads a text. Numbers that no 64-bit integer or double can hold stay text; broken UTF-8 is repaired. On an error
    // the result is empty, and `error` says what is wrong and where.
    static std::optional<Json> Parse(std::string_view text, std::string* error = nullptr);

    // Without spaces, in the order of the dictionaries. Numbers read back as the same value; what JSON has no number
    // for (NaN, the infinities) is written as text.
    std::string Write() const;

    Type GetType() const { return type; }
    bool IsNothing() const { return type == Type::Nothing; }
    const std::string* AsText() const { return type == Type::Text ? bits.text : nullptr; }
    List* AsList() { return type == Type::List ? bits.list : nullptr; }
    const List* AsList() const { return type == Type::List ? bits.list : nullptr; }
    Dictionary* AsDictionary() { return type == Type::Dictionary ? bits.dictionary : nullptr; }
    const Dictionary* AsDictionary() const { return type == Type::Dictionary ? bits.dictionary : nullptr; }

    // Of a dictionary; nothing where there is no such key or this is none.
    const Json& operator[](Symbol key) const;
    const Json& operator[](std::string_view key) const;
    bool Has(Symbol key) const;
    // Makes this a dictionary if it is nothing yet.
    void Set(Symbol key, Json value);
    void Set(std::string_view key, Json value);
    // Makes this a list if it is nothing yet.
    void Append(Json value);

    // The value as bool, an integer, float, double or std::string: numbers, and texts that hold one, convert into each
    // other. The fallback where they can't.
    template <class T>
    T To(T fallback) const;
    template <class T>
    T Read(Symbol key, T fallback) const
    {
        return (*this)[key].To<T>(std::move(fallback));
    }

    friend bool operator==(const Json& a, const Json& b);

private:
    void Release();
    std::optional<std::int64_t> ToInteger() const;
    std::optional<double> ToReal() const;
    std::optional<std::string> ToText() const;

    Type type = Type::Nothing;
    union {
        std::int64_t integer;
        double real;
        std::string* text;
        List* list;
        Dictionary* dictionary;
    } bits = {0};
};

template <class T>
T Json::To(T fallback) const
{
    if constexpr (std::is_same_v<T, std::string>)
        return ToText().value_or(std::move(fallback));
    else if constexpr (std::is_floating_point_v<T>)
        return static_cast<T>(ToReal().value_or(fallback));
    else if constexpr (std::is_same_v<T, bool>) {
        const auto value = ToInteger();
        return value ? *value != 0 : fallback;
    } else {
        static_assert(std::is_integral_v<T>);
        const auto value = ToInteger();
        return value && std::in_range<T>(*value) ? static_cast<T>(*value) : fallback;
    }
}

}
