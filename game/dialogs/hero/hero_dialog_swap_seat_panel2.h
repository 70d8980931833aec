/*
 * Declares the card panel for choosing a seat's new hero; the controller given to Init must stay
 * alive while cards can be filled or pressed.
 */
#pragma once

#include "engine/ui/forward.h"
#include "game/battle/forward.h"
#include "game/battle/heroes/forward.h"
#include "game/dialogs/card_panel.h"
#include "game/dialogs/hero/forward.h"

namespace game
{

// Lets the player choose another hero for a seat.
class HeroDialogSwapSeatPanel2 : public CardPanel
{
public:
    HeroDialogSwapSeatPanel2();
    void Init(std::vector<Hero*> candidates, OstvarsGameController* controller, Hero& seated);

private:
    using List = engine::ScrollWindow<Hero*, HeroDialogSwapSeatItem2>;

    // The public constructor passes a fresh list here.
    explicit HeroDialogSwapSeatPanel2(List& list);
    void FillCard(HeroDialogSwapSeatItem2& card, Hero* const& hero);
    void SwapButtonPressed(Hero&);

    List& list; // the base owns it
    OstvarsGameController* controller = nullptr;
};

}
