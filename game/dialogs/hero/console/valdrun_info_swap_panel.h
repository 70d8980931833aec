/*
 * Declares a strip with the other heroes of a seat, who can be swapped in by a click or in turn.
 * Init must come before SwapNext, since both ways of swapping use the pointers it stores.
 */
#pragma once

#include "engine/display/node/drawable.h"
#include "engine/ui/forward.h"
#include "game/battle/forward.h"
#include "game/battle/heroes/forward.h"
#include "game/dialogs/hero/forward.h"
#include "game/names.h"

namespace engine
{
class ConsoleButton;
}

namespace game
{

// The other heroes that could have a hero's seat.
class ValdrunInfoSwapPanel : public engine::Drawable
{
public:
    ValdrunInfoSwapPanel();
    void Init(OstvarsGameController& party, Hero& seated);
    void Layout(std::int32_t width, std::int32_t height);
    void SwapNext(); // round the seat's heroes

private:
    using List = engine::ScrollWindow<Hero*, HeroInfoTopSelectorCharacterBox>;

    void FillBox(HeroInfoTopSelectorCharacterBox& box, Hero* const& hero);
    void BoxClicked(HeroInfoTopSelectorCharacterBox& box);
    void SwapIn(Hero& hero);

    const Ref<engine::Drawable> title, frame;
    const Ref<engine::ConsoleButton> prompt;
    const Ref<List> list;
    // Both pointers are borrowed from the caller of Init and must stay valid while swaps can be
    // asked for.
    OstvarsGameController* controller = nullptr;
    Hero* seated = nullptr;
};

}
