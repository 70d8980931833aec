/*
 * Shows the checkmark graphic in a square whose side is a whole number.
 */
#include "game/dialogs/collections/checkmark.h"

namespace game
{

Checkmark::Checkmark(std::int32_t size) : UniformScaledGraphic("Collections_Checkmark", float(size), float(size)) { }

void Checkmark::SetSize(std::int32_t size)
{
    SetSize(float(size), float(size));
}

}
