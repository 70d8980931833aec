#pragma once

#include "engine/display/node/display_tree.h"
#include "game/battle/forward.h"
#include "game/battle/heroes/forward.h"
#include "game/names.h"

namespace game
{

// Lets the player choose another hero for a seat. A press beside it closes it.
class HeroDialogSwapSeatPanel2 : public engine::Drawable
{
public:
    HeroDialogSwapSeatPanel2();
    void Init(std::span<Hero* const> candidates, OstvarsGameController* controller, Hero& seated);
    void Layout();
    void PositionBlocker(); // after the panel was placed
    engine::Drawable& Background() const;
};

}
