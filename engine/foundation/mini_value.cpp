/*
 * Converts and compares the values of the expression language. Each function switches on the type
 * and reads only the union member that belongs to it. The header answers the exact type inline and
 * calls the conversions here for the rest; a value without a type gives nothing, or an empty text.
 */
#include "engine/foundation/mini_value.h"

#include "base/json.h"
#include "base/number.h"
#include "base/text.h"

namespace engine
{

namespace
{

// As people write numbers: "1,250.5", "-3e2", " 7 ", "Infinity".
std::optional<double> NumberIn(std::string_view text)
{
    text = base::Trim(text);
    // Must come before the filter below, which would reject these letters.
    if (text == "NaN")
        return std::numeric_limits<double>::quiet_NaN();
    if (!text.ends_with("Infinity") && text.find_first_not_of("0123456789.,eE+-") != std::string_view::npos)
        return std::nullopt; // "inf" is a name
    return base::Json(text).As<double>();
}

}

std::optional<double> MiniValue::OtherToDouble() const
{
    switch (type) {
    case Type::Number:
        return number;
    case Type::Bool:
        return truth;
    case Type::Text:
        return NumberIn(text.Text());
    case Type::None:
        break;
    }
    return std::nullopt;
}

std::optional<bool> MiniValue::OtherToBool() const
{
    switch (type) {
    case Type::Number:
        // NaN differs from 0 and so counts as true here, whereas MiniUtils::AsBool makes it false.
        return number != 0;
    case Type::Bool:
        return truth;
    case Type::Text:
        // Other texts convert to nothing, even "1".
        if (const std::string_view word = base::Trim(text.Text()); base::EqualsIgnoringCase(word, "true"))
            return true;
        else if (base::EqualsIgnoringCase(word, "false"))
            return false;
        break;
    case Type::None:
        break;
    }
    return std::nullopt;
}

std::string MiniValue::ToString() const
{
    switch (type) {
    case Type::Number:
        return base::GeneralText(number);
    case Type::Bool:
        return truth ? "True" : "False";
    case Type::Text:
        return std::string(text.Text());
    case Type::None:
        break;
    }
    return {};
}

bool operator==(const MiniValue& a, const MiniValue& b)
{
    if (a.type != b.type)
        return false;
    switch (a.type) {
    case MiniValue::Type::Number:
        // NaN is unequal to itself, so a pair of them needs its own test.
        return a.number == b.number || (std::isnan(a.number) && std::isnan(b.number));
    case MiniValue::Type::Bool:
        return a.truth == b.truth;
    case MiniValue::Type::Text:
        return a.text == b.text;
    case MiniValue::Type::None:
        break;
    }
    return true;
}

std::int32_t MiniValue::CutToInt32(double value)
{
    // Only positive infinity is singled out; other values, NaN included, are left to
    // base::ToInt32.
    return value == HUGE_VAL ? std::numeric_limits<std::int32_t>::min() : base::ToInt32(value);
}

std::int64_t MiniValue::CutToInt64(double value)
{
    return value == HUGE_VAL ? std::numeric_limits<std::int64_t>::min() : base::ToInt64(value);
}

}
