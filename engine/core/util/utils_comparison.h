#pragma once

#include "engine/foundation/quad.h"

// Comparison operators in data: "at least", ">=", "gte" …
namespace engine::Utils
{

enum class ComparisonOp : std::uint8_t { LT, LTE, GT, GTE, EQ, NEQ };

std::optional<ComparisonOp> GetComparisonOp(std::string_view text);

// Returns false for unknown operators.
bool MakeComparison(Quad left, std::optional<ComparisonOp> op, Quad right);
bool MakeComparison(Quad left, std::string_view op, Quad right);

}
