#pragma once

#include "engine/display/node/drawable.h"
#include "game/battle/forward.h"
#include "game/battle/heroes/forward.h"
#include "game/dialogs/forward.h"
#include "game/dialogs/hero/forward.h"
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
    void Close();
    engine::Drawable& Background() const { return *background; }

private:
    void ClearCards();
    void SwapButtonPressed(Hero&);

    Ref<engine::Drawable> blocker;
    Ref<engine::Drawable> background;
    Ref<FlairContainer> flair;
    std::vector<Ref<HeroDialogSwapSeatItem2>> cards;
    OstvarsGameController* controller = nullptr;
};

}
