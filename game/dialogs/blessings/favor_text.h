/*
 * Chooses the icon for a favor, the outlined one if it has an ID above 0, and writes amounts with
 * an "x" in front.
 */
#pragma once

#include "base/text.h"
#include "engine/foundation/utils_number.h"
#include "game/defs/progress/reset_currency_def.h"

// How the blessings store shows a favor.
namespace game
{

inline std::int32_t FavorIcon(const ResetCurrencyDef& favor)
{
    return favor.OutlinedGraphicID > 0 ? favor.OutlinedGraphicID : favor.GraphicID;
}

inline std::string FavorAmount(double amount)
{
    return base::Concat("x", engine::Utils::FormatBigNumber(amount, true));
}

}
