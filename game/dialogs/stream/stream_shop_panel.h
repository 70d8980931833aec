#pragma once

#include "engine/display/node/drawable.h"
#include "game/defs/forward.h"
#include "game/names.h"

namespace game
{

class StreamShopItem;

// The wares of a week.
class StreamShopPanel : public engine::Drawable
{
public:
    StreamShopPanel();
    void Init(const StreamWeekDef& week);
    void Layout(float width, float height);

private:
    std::vector<Ref<StreamShopItem>> items; // more than are shown, for later weeks
    std::size_t count = 0;
};

}
