#pragma once

#include "game/console/fading_popup.h"

namespace engine
{
class ConsoleButton;
}

namespace game
{

// Tells which button shows the saved formations. UIController adds and places it.
class ConsoleFormationPrompt : public FadingPopup
{
public:
    ConsoleFormationPrompt();
    void Layout();
    float Width() const override;
    float Height() const override;

private:
    const Ref<engine::ConsoleButton> hint;
};

}
