#pragma once

#include "engine/display/node/drawable.h"
#include "game/defs/forward.h"
#include "game/names.h"

namespace game
{

// Further contents of an offer: small cards in a row that rise and sink a little, each at its own pace.
// Nothing in the game makes one yet.
class FloatingItems : public engine::Drawable
{
public:
    void Add(std::int32_t graphicID);
    void Add(ChestCardDef& card); // the tooltip shows the card
    void Layout(float scale);
    void Clear();

private:
    class Item;

    std::vector<Ref<Item>> items;
};

}
