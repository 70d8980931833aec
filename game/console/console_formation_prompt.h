#pragma once

#include "engine/display/node/drawable.h"
#include "game/names.h"

namespace game
{

// Tells which button shows the formation. UIController adds and places it; it removes itself.
class ConsoleFormationPrompt : public engine::Drawable
{
public:
    ConsoleFormationPrompt();
    void Layout();
    void Show();
    void Hide();
};

}
