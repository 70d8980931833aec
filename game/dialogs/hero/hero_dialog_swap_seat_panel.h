#pragma once

#include "base/subscriptions.h"
#include "engine/display/node/drawable.h"
#include "engine/ui/forward.h"
#include "game/battle/forward.h"
#include "game/battle/heroes/forward.h"
#include "game/dialogs/forward.h"
#include "game/names.h"

namespace game
{

class HeroSwapSeatListItem;

// A list of the heroes that could take another one's seat, over a dimmed screen. A press beside it closes it.
// Nothing in the game makes one yet.
class HeroDialogSwapSeatPanel : public engine::Drawable
{
public:
    HeroDialogSwapSeatPanel();
    void Show(
        OstvarsGameController& controller, Hero& seated, std::span<Hero* const> candidates); // once it has its place
    void Hide() { RemoveFromParent(); }

private:
    using List = engine::ScrollWindow<Hero*, HeroSwapSeatListItem>;

    void FillRow(HeroSwapSeatListItem& row, Hero* const& hero);
    void Layout();
    void Swap(Hero& hero);
    void OptionAdded(Symbol option);
    void OptionRemoved(Symbol option);

    Ref<engine::Drawable> blocker;
    Ref<engine::Drawable> background;
    Ref<List> list;
    Ref<FlairContainer> flair;
    OstvarsGameController* controller = nullptr;
    base::Subscriptions listen; // to the party's tutorial
};

}
