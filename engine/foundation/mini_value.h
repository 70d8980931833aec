#pragma once

#include "base/symbol.h"

namespace engine
{

// A value of the expression language: a number, bool or text. It has no type if it was never set or an evaluation
// failed.
class MiniValue
{
public:
    enum class Type : std::uint8_t { None, Number, Bool, Text };

    constexpr MiniValue() { }
    template <class T>
    requires std::is_arithmetic_v<T>
    constexpr MiniValue(T value)
    {
        if constexpr (std::is_same_v<T, bool>) {
            type = Type::Bool;
            truth = value;
        } else {
            type = Type::Number;
            number = static_cast<double>(value);
        }
    }
    constexpr MiniValue(base::Symbol value) : type(Type::Text), text(value) { }

    Type GetType() const { return type; }
    bool IsType(Type other) const { return type == other; }

    // The value if it has exactly this type: double, bool or base::Symbol.
    template <class T>
    std::optional<T> TryCast() const;

    // Converts bools to 1 or 0 and texts that contain a number; nothing otherwise.
    std::optional<double> ConvertToDouble() const
    {
        return type == Type::Number ? std::optional(number) : OtherToDouble();
    }
    // True for all numbers but 0, and for the text "true" in any case.
    std::optional<bool> ConvertToBool() const { return type == Type::Bool ? std::optional(truth) : OtherToBool(); }

    // Like the above, but returns 0 or false on failure. Integers are truncated and limited to their range; infinity
    // without a sign becomes the lowest value.
    template <class T>
    requires std::is_arithmetic_v<T>
    explicit operator T() const
    {
        if constexpr (std::is_same_v<T, bool>)
            return ConvertToBool().value_or(false);
        else if constexpr (std::is_floating_point_v<T>)
            return static_cast<T>(ConvertToDouble().value_or(0));
        else if constexpr (sizeof(T) == 8)
            return static_cast<T>(CutToInt64(ConvertToDouble().value_or(0)));
        else
            return static_cast<T>(CutToInt32(ConvertToDouble().value_or(0)));
    }

    std::string ToString() const;

    // Equal if type and value are equal: 1 differs from true and from "1". NaN equals NaN.
    friend bool operator==(const MiniValue& a, const MiniValue& b);

    static std::int32_t CutToInt32(double value);
    static std::int64_t CutToInt64(double value);

private:
    friend class MiniExpr; // accesses the fields directly

    std::optional<double> OtherToDouble() const;
    std::optional<bool> OtherToBool() const;

    Type type = Type::None;
    union {
        double number = 0;
        bool truth;
        base::Symbol text;
    };
};

template <class T>
std::optional<T> MiniValue::TryCast() const
{
    if constexpr (std::is_same_v<T, double>)
        return type == Type::Number ? std::optional(number) : std::nullopt;
    else if constexpr (std::is_same_v<T, bool>)
        return type == Type::Bool ? std::optional(truth) : std::nullopt;
    else {
        static_assert(std::is_same_v<T, base::Symbol>);
        return type == Type::Text ? std::optional(text) : std::nullopt;
    }
}

}
