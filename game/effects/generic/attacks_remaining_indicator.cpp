/*
 * Takes the graphic and its frame from the key's data.
 */
#include "game/effects/generic/attacks_remaining_indicator.h"

#include "engine/foundation/safe_read.h"

namespace game
{

std::int32_t AttacksRemainingIndicator::GraphicID() const
{
    return SafeRead::Int(Data(), "attacks_remaining_graphic_id"_sym);
}

std::optional<std::int32_t> AttacksRemainingIndicator::Frame() const
{
    // Frames count from 0: three attacks left show frame 2.
    return SafeRead::Int(Data(), "attacks_remaining"_sym) - 1;
}

}
