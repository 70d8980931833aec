/*
 * Reads typed values out of JSON dictionaries. Find looks up a key and gives null where it is
 * missing. Read builds on it: a missing key quietly returns the fallback, a value that can't be
 * converted does so with a warning. Readers with their own rules for null, text or rounding call
 * Find and Convert themselves or work on Read's result. Ranges, vectors, colours and rectangles
 * are put together from these and from the list readers. Nothing is kept between calls.
 */
#include "engine/foundation/safe_read.h"

#include "base/json_find.h"
#include "base/number.h"
#include "engine/foundation/json_conversion.h"

namespace engine
{

using base::Json;
using base::Symbol;
using detail::Convert;
using detail::WarnNotRead;
using namespace base::literals;

namespace
{

const Json* Find(JsonSource data, Symbol key)
{
    return data.Fields() ? base::Find(*data.Fields(), key) : nullptr;
}
const Json* Find(const JsonsByInt& data, std::int32_t key)
{
    // The dictionary holds pointers, so this is a pointer to a pointer. A null pointer stored
    // under a key counts as missing too.
    const Json* const* value = data.Find(key);
    return value ? *value : nullptr;
}

// A fallback may be what T converts to: none, where the value may be absent.
template <class T, class Data, class Key, class Result = T>
Result Read(const Data& data, Key key, Result fallback)
{
    const Json* value = Find(data, key);
    if (!value)
        return fallback;
    // Where the Result is an optional, the plain T turns into one here; that is how NullableInt
    // tells a missing key from a 0.
    if (auto converted = Convert<T>(*value))
        return std::move(*converted);
    WarnNotRead(base::Concat(key));
    return fallback;
}

// "3,7"
template <class T>
std::optional<std::pair<T, T>> TwoNumbers(std::string_view text)
{
    const auto parts = base::Split(text, ",");
    if (parts.size() != 2)
        return {};
    if constexpr (std::is_same_v<T, double>) {
        const auto first = base::ParseReal(parts[0]), second = base::ParseReal(parts[1]);
        return first && second ? std::optional(std::pair(*first, *second)) : std::nullopt;
    } else {
        const auto first = base::ParseInteger(parts[0]), second = base::ParseInteger(parts[1]);
        // The parsed integers may be wider than T: "1,3000000000" gives nothing for 32 bits rather
        // than a wrapped number.
        return first && second && std::in_range<T>(*first) && std::in_range<T>(*second)
            ? std::optional(std::pair(static_cast<T>(*first), static_cast<T>(*second)))
            : std::nullopt;
    }
}

template <class T>
std::pair<T, T> Range(JsonSource data, Symbol key, T fallback)
{
    const Json* value = Find(data, key);
    if (!value)
        return {fallback, fallback};
    // A text has to hold two numbers: "7" as a text gives the fallback for both ends, while the
    // number 7 gives 7 and 7.
    if (const auto text = value->AsText())
        return TwoNumbers<T>(*text).value_or(std::pair(fallback, fallback));
    const T single = Read<T>(data, key, fallback);
    return {single, single};
}

// The numbers under these names, when all are there and every member is a number.
template <std::size_t N>
std::optional<std::array<float, N>> NamedNumbers(JsonSource data, Symbol key, const std::array<Symbol, N>& names)
{
    // The result is empty as soon as one value is invalid, so an unreadable extra member fails the
    // whole as well. Extra members that are numbers are ignored.
    const auto members = SafeRead::DictStrDouble(data, key);
    std::array<float, N> numbers;
    for (std::size_t i = 0; i < N; ++i) {
        const double* number = members.Find(names[i]);
        if (!number)
            return {};
        numbers[i] = static_cast<float>(*number);
    }
    return numbers;
}

}

namespace SafeRead
{

std::int32_t Int(JsonSource data, Symbol key, std::int32_t fallback)
{
    return Read<std::int32_t>(data, key, fallback);
}

std::int32_t Int(const JsonsByInt& data, std::int32_t key, std::int32_t fallback)
{
    return Read<std::int32_t>(data, key, fallback);
}

std::int32_t Count(JsonSource data, Symbol key, std::int32_t fallback)
{
    // The limit holds for the fallback too: 5000 gives 1000. There is no lower limit, so a
    // negative number passes.
    return std::min(Int(data, key, fallback), mostAtOnce);
}

std::optional<std::int32_t> NullableInt(JsonSource data, Symbol key, std::optional<std::int32_t> fallback)
{
    return Read<std::int32_t>(data, key, fallback);
}

std::optional<std::int32_t> NullableInt(const JsonsByInt& data, std::int32_t key, std::optional<std::int32_t> fallback)
{
    return Read<std::int32_t>(data, key, fallback);
}

std::uint32_t UInt(JsonSource data, Symbol key, std::uint32_t fallback)
{
    return Read<std::uint32_t>(data, key, fallback);
}

std::uint32_t UInt(const JsonsByInt& data, std::int32_t key, std::uint32_t fallback)
{
    return Read<std::uint32_t>(data, key, fallback);
}

std::int64_t Long(JsonSource data, Symbol key, std::int64_t fallback)
{
    return Read<std::int64_t>(data, key, fallback);
}

std::uint64_t ULong(JsonSource data, Symbol key, std::uint64_t fallback)
{
    return Read<std::uint64_t>(data, key, fallback);
}

double Double(JsonSource data, Symbol key, double fallback)
{
    return Read<double>(data, key, fallback);
}

float Float(JsonSource data, Symbol key, float fallback)
{
    return static_cast<float>(Read<double>(data, key, double(fallback)));
}

std::int32_t DoubleRounded(JsonSource data, Symbol key, std::int32_t fallback)
{
    const double value = Read<double>(data, key, double(fallback));
    // Compared before the rounding, so 2147483647.2 gives 0 too. Halves go to the even neighbour:
    // 2.5 gives 2, 3.5 gives 4.
    return value > std::numeric_limits<std::int32_t>::max() ? 0 : base::ToInt32(base::RoundEven(value));
}

std::uint32_t DoubleRoundedUInt(JsonSource data, Symbol key, std::uint32_t fallback)
{
    const double value = Read<double>(data, key, double(fallback));
    if (value > std::numeric_limits<std::uint32_t>::max())
        return 0;
    // Positive values may exceed the signed range and are cast directly. The others go through a
    // signed number, since casting a negative double to an unsigned type is undefined.
    const double rounded = base::RoundEven(value);
    // Below zero it wraps around: -1 is the greatest value.
    return rounded > 0 ? static_cast<std::uint32_t>(rounded) : static_cast<std::uint32_t>(base::ToInt32(rounded));
}

bool Bool(JsonSource data, Symbol key, bool fallback)
{
    return Read<bool>(data, key, fallback);
}

bool IsBool(JsonSource data, Symbol key)
{
    const Json* value = Find(data, key);
    return value && value->GetType() == Json::Type::Bool;
}

engine::Quad Quad(JsonSource data, Symbol key, engine::Quad fallback)
{
    // Doesn't use Read, because bools and null are refused here with a warning, though
    // Quad::ConvertTo would accept them. The type needs its engine:: as this function hides the
    // name.
    const Json* value = Find(data, key);
    if (!value)
        return fallback;
    if (value->GetType() != Json::Type::Bool && !value->IsNothing())
        if (const auto converted = Convert<engine::Quad>(*value))
            return *converted;
    WarnNotRead(key.Text());
    return fallback;
}

std::string GetString(JsonSource data, Symbol key, std::string_view fallback)
{
    // Read would take string_view as its Result and return a view of a converted text that is
    // already gone, so its steps are written out here.
    const Json* value = Find(data, key);
    if (!value)
        return std::string(fallback);
    if (auto converted = Convert<std::string>(*value))
        return std::move(*converted);
    WarnNotRead(key.Text());
    return std::string(fallback);
}

std::optional<std::string> FindString(JsonSource data, Symbol key)
{
    const Json* value = Find(data, key);
    // Null counts as absent and gives no warning, unlike a value that can't be converted.
    if (!value || value->IsNothing())
        return {};
    auto converted = Convert<std::string>(*value);
    if (!converted)
        WarnNotRead(key.Text());
    return converted;
}

Symbol GetSymbol(JsonSource data, Symbol key, Symbol fallback)
{
    return Read<Symbol>(data, key, fallback);
}

std::pair<std::int32_t, std::int32_t> IntRangeNoTag(JsonSource data, Symbol key, std::int32_t fallback)
{
    // Range takes its number type from the fallback: 32-bit integers here, doubles in
    // DoubleRangeNoTag.
    return Range(data, key, fallback);
}

std::pair<double, double> DoubleRangeNoTag(JsonSource data, Symbol key, double fallback)
{
    return Range(data, key, fallback);
}

std::pair<double, double> DoubleRange(JsonSource data, Symbol prefix, double fallback)
{
    return DoubleRangeRef(data, prefix).value_or(std::pair(fallback, fallback));
}

std::pair<float, float> FloatRange(JsonSource data, Symbol prefix, float fallback)
{
    const auto [first, second] = DoubleRange(data, prefix, fallback);
    return {static_cast<float>(first), static_cast<float>(second)};
}

std::optional<std::pair<double, double>> DoubleRangeRef(JsonSource data, Symbol prefix)
{
    // For the prefix "damage" this looks at "damage_range" first. A text there decides alone: if
    // it isn't two numbers the result is nothing, even where "damage" holds a number.
    const Json* range = data.Find(std::string_view(base::Concat(prefix, "_range")));
    if (const auto text = range ? range->AsText() : std::nullopt)
        return TwoNumbers<double>(*text);
    // The empty optional keeps a missing key apart from a 0, so that DoubleRange can put in its
    // own fallback.
    const auto single = Read<double>(data, prefix, std::optional<double>());
    return single ? std::optional(std::pair(*single, *single)) : std::nullopt;
}

base::Vector2 Vector2(JsonSource data, Symbol key, base::Vector2 fallback)
{
    // The vector is filled completely or is the fallback. A list needs two numbers, and further
    // ones are ignored; a dictionary needs both x and y.
    const Json* value = Find(data, key);
    if (value && value->AsList()) {
        if (const auto numbers = ListFloat(data, key); numbers.size() >= 2)
            return {numbers[0], numbers[1]};
    } else if (value && value->AsDictionary()) {
        if (const auto numbers = NamedNumbers<2>(data, key, {"x"_sym, "y"_sym}))
            return {(*numbers)[0], (*numbers)[1]};
    }
    return fallback;
}

base::Vector3 Vector3(JsonSource data, Symbol key, base::Vector3 fallback)
{
    // As in Vector2 nothing is filled up: [1, 2] gives the fallback, not a vector with a zero z.
    const Json* value = Find(data, key);
    if (value && value->AsList()) {
        if (const auto numbers = ListFloat(data, key); numbers.size() >= 3)
            return {numbers[0], numbers[1], numbers[2]};
    } else if (value && value->AsDictionary()) {
        if (const auto numbers = NamedNumbers<3>(data, key, {"x"_sym, "y"_sym, "z"_sym}))
            return {(*numbers)[0], (*numbers)[1], (*numbers)[2]};
    }
    return fallback;
}

std::pair<float, float> PairFloat(JsonSource data, Symbol key, std::pair<float, float> fallback)
{
    const auto numbers = ListFloat(data, key);
    return numbers.size() >= 2 ? std::pair(numbers[0], numbers[1]) : fallback;
}

base::Color Color(JsonSource data, Symbol key, base::Color fallback)
{
    const Json* value = Find(data, key);
    if (!value)
        return fallback;
    if (const auto text = value->AsText())
        return base::Color::Parse(*text).value_or(fallback);
    if (value->AsList()) {
        // Alpha comes from a list of exactly four numbers; with three, or more than four, it is 1.
        const auto numbers = ListFloat(data, key);
        if (numbers.size() >= 3)
            return {numbers[0], numbers[1], numbers[2], numbers.size() == 4 ? numbers[3] : 1};
    } else if (value->AsDictionary()) {
        // Alpha isn't among the required names, as it is 1 when missing. An unreadable one already
        // fails NamedNumbers, which wants a number in every member.
        if (const auto numbers = NamedNumbers<3>(data, key, {"r"_sym, "g"_sym, "b"_sym}))
            return {(*numbers)[0], (*numbers)[1], (*numbers)[2], Float(*value, "a"_sym, 1)};
    }
    return fallback;
}

base::Rect GetRect(JsonSource data, Symbol key, base::Rect fallback)
{
    const Json* value = Find(data, key);
    if (!value)
        return fallback;
    // The fallback is for a missing key alone. Missing members are 0: {"x": 1, "width": 3} gives
    // 1, 0, 3, 0, and a value that isn't a dictionary gives zeroes throughout.
    return {Float(*value, "x"_sym), Float(*value, "y"_sym), Float(*value, "width"_sym), Float(*value, "height"_sym)};
}

base::Rect RectInt(JsonSource data, Symbol key, base::Rect fallback)
{
    const Json* value = Find(data, key);
    if (!value)
        return fallback;
    // Each member becomes an integer before it becomes a float, so no fraction reaches the
    // rectangle. Missing members are 0 here too.
    return {float(Int(*value, "x"_sym)), float(Int(*value, "y"_sym)), float(Int(*value, "width"_sym)),
        float(Int(*value, "height"_sym))};
}

}

}
