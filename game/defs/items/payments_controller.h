#pragma once

#include "game/defs/forward.h"
#include "game/names.h"

namespace game
{

// How stores write prices in real money. Currencies are known by their codes of three letters.
namespace PaymentsController
{

enum class SymbolSide : std::uint8_t { Left, Right };

std::string_view GetCurrencySymbol(std::string_view code); // empty for unknown ones
SymbolSide GetCurrencyOrder(std::string_view code);
std::int32_t GetCentsDivisorForCurrencyCode(std::string_view code); // digits of the smallest unit: 0, 2 or 3
void ReadPrice(std::string_view text, Cost& price); // "$4.99"; the price keeps the text

}

}
