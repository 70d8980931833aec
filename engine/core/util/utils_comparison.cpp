/*
 * Turns the spelling of a comparison operator into an enum value and applies it to two numbers.
 * The overload that takes text does both in one call; code that compares often can look up the
 * operator once and keep it.
 */
#include "engine/core/util/utils_comparison.h"

#include "base/text.h"

namespace engine
{

std::optional<Utils::ComparisonOp> Utils::GetComparisonOp(std::string_view text)
{
    static constexpr std::pair<std::string_view, ComparisonOp> texts[]
        = {{"<", ComparisonOp::LT}, {"lt", ComparisonOp::LT}, {"less_than", ComparisonOp::LT},
            {"<=", ComparisonOp::LTE}, {"lte", ComparisonOp::LTE}, {"less_than_equal", ComparisonOp::LTE},
            {"less_than_or_equal", ComparisonOp::LTE}, {">", ComparisonOp::GT}, {"gt", ComparisonOp::GT},
            {"greater_than", ComparisonOp::GT}, {">=", ComparisonOp::GTE}, {"gte", ComparisonOp::GTE},
            {"greater_than_equal", ComparisonOp::GTE}, {"greater_than_or_equal", ComparisonOp::GTE},
            {"=", ComparisonOp::EQ}, {"==", ComparisonOp::EQ}, {"eq", ComparisonOp::EQ}, {"equal", ComparisonOp::EQ},
            {"equals", ComparisonOp::EQ}, {"equal_to", ComparisonOp::EQ}, {"!=", ComparisonOp::NEQ},
            {"<>", ComparisonOp::NEQ}, {"ne", ComparisonOp::NEQ}, {"neq", ComparisonOp::NEQ},
            {"not_equal", ComparisonOp::NEQ}, {"not_equal_to", ComparisonOp::NEQ}, {"!equal", ComparisonOp::NEQ}};
    // The whole text has to match apart from case, so "GTE" is found but ">= " with a trailing
    // space is not. No spelling occurs twice, so the order of the table does not matter.
    for (const auto& [name, op] : texts)
        if (base::EqualsIgnoringCase(name, text))
            return op;
    return {};
}

bool Utils::MakeComparison(Quad left, std::optional<ComparisonOp> op, Quad right)
{
    // An unknown operator looks like a failed comparison here; call GetComparisonOp to tell them
    // apart.
    if (!op)
        return false;
    switch (*op) {
    case ComparisonOp::LT:
        return left < right;
    case ComparisonOp::LTE:
        return left <= right;
    case ComparisonOp::GT:
        return left > right;
    case ComparisonOp::GTE:
        return left >= right;
    case ComparisonOp::EQ:
        return left == right;
    case ComparisonOp::NEQ:
        return !(left == right);
    }
    // Reached only if the enum holds a value outside its named ones.
    return false;
}

bool Utils::MakeComparison(Quad left, std::string_view op, Quad right)
{
    return MakeComparison(left, GetComparisonOp(op), right);
}

}
