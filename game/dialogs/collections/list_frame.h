#pragma once

#include "engine/display/node/drawable.h"
#include "engine/ui/forward.h"
#include "game/names.h"

namespace engine
{
class Arrangement;
class ScrollWindowBase;
}

namespace game
{

// The frame of a category's page, and the list inside it. Its tiles share the width: as many stand side by side as fit.
//
//     tileSize = {frame->Layout(rings->Layout(width, height), 250), 280};
//     list->SetItems(hats, std::int32_t(tileSize.x), std::int32_t(tileSize.y));
class ListFrame : public engine::Drawable
{
public:
    explicit ListFrame(engine::ScrollWindowBase& list); // becomes its child
    // Returns the width of a tile. The least width is that at full size; 0 makes one column. The head is room above the
    // list, at full size, too.
    float Layout(const Rect& area, float leastTileWidth = 0, float headHeight = 0);
    void PlaceInHead(const engine::Arrangement& title) const; // nodes of the same page
    float RowWidth() const { return rowWidth; } // of all tiles that stand side by side, for headers
    void PlaceAbove(const engine::Arrangement& head) const; // filters and buttons of the same page, on the right

private:
    Ref<engine::Drawable> panel;
    Ref<engine::ScrollWindowBase> list;
    float rowWidth = 0;
    Rect head; // on the page
};

}
