#pragma once

#include "game/battle/forward.h"
#include "game/battle/heroes/forward.h"
#include "game/hud/bottombar/console_hints.h"
#include "game/names.h"

namespace game
{

// The gamepad's buttons for the hero that is selected in the formation, on consoles.
// Nothing in the game makes one yet.
class HeroControlsPanel : public ConsoleHints
{
public:
    explicit HeroControlsPanel(OstvarsGameController* controller);
    void Init(Hero*, bool dragging);

private:
    engine::ConsoleButtonData LevelHint(const Hero&) const;

    OstvarsGameController* controller;
};

}
