#pragma once

#include "engine/display/node/display_tree.h"
#include "game/names.h"

namespace game
{

class ConsoleCard;

class ConsoleCardDisplay : public engine::Drawable
{
public:
    ConsoleCard& SelectedCard();
    void Init(std::int32_t seatID);
    ConsoleCard* ShiftCard(std::int32_t direction); // the one beside it, or none; it isn't selected by this
    void LevelUp();
    void Drag(bool dragging); // the selected one
};

}
