#pragma once

#include "engine/display/node/display_tree.h"
#include "game/console/forward.h"
#include "game/names.h"

namespace game
{

class ConsoleUltimateDisplay;

// The ultimate attacks and the menu above the cards.
class ConsoleCardTopPanel : public engine::Drawable
{
public:
    ConsoleUltimateDisplay& UltimateDisplay();
    ConsoleMenuDisplay& MenuDisplay();
    void ShiftItem(std::int32_t direction);
};

}
