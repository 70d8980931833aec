#pragma once

#include "engine/display/node/drawable.h"
#include "game/dialogs/shop3/lent.h"
#include "game/names.h"
#include "game/user/forward.h"

namespace game
{

class TypeItem;

// The kinds of things that a chest or pack holds, as a column of icons. Small numbers of equipment and chests don't
// count. Nothing in the game makes one yet.
class TypeDisplay : public engine::Drawable
{
public:
    static constexpr float BaseItemSize = 32;

    TypeDisplay();
    void Init(const ShopDisplayItemDef& shown);
    void Layout(float itemSize, float scale, float greatestHeight); // hides what doesn't fit; 0: no limit
    void HoverPercent(float part);
    void Clear();

private:
    LentList<TypeItem> items;
};

}
