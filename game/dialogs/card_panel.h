#pragma once

#include "engine/display/node/drawable.h"
#include "engine/ui/forward.h"
#include "game/dialogs/forward.h"
#include "game/names.h"

namespace engine
{
class ScrollEntry;
class ScrollWindowBase;
}

namespace game
{

// Cards to choose from, in up to three rows. More than fit on the screen scroll. A press beside the panel closes it.
//
// Whoever opens a panel owns it and adds it to the tree. The cards know heroes of a party, so the owner also closes it
// before the party goes.
class CardPanel : public engine::Drawable
{
public:
    void PositionBlocker(); // after the panel was placed
    void Close();
    engine::Drawable& Background() const { return *background; }

protected:
    explicit CardPanel(engine::ScrollWindowBase& cards);
    void Arrange(std::span<engine::ScrollEntry* const> entries, Vector2 cardSize); // all of the list's

private:
    Ref<engine::Drawable> blocker;
    Ref<engine::Drawable> background;
    Ref<FlairContainer> flair;
    Ref<engine::ScrollWindowBase> cards;
};

}
