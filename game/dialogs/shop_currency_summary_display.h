#pragma once

#include "engine/display/node/display_tree.h"
#include "game/defs/forward.h"
#include "game/names.h"

namespace game
{

class ShopCurrencySummaryDisplay : public engine::Drawable
{
public:
    void Init(PatronDef&, bool hideItems);
    void Layout(std::int32_t width, std::int32_t height);
    Callback<void()> HideUnavailableItems;
};

}
