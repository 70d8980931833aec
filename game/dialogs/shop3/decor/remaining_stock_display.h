#pragma once

#include "engine/display/node/drawable.h"
#include "game/dialogs/shop3/forward.h"
#include "game/names.h"
#include "game/user/forward.h"

namespace engine
{
class ScalingText;
}

namespace game
{

// How many are left, and how long some of them are there.
class RemainingStockDisplay : public engine::Drawable
{
public:
    RemainingStockDisplay();
    void Init(const ShopDisplayItemDef& shown);
    void Layout(float width, float scale);
    void Clear();
    float Height() const override { return height; }

private:
    Ref<engine::ScalingText> text;
    Ref<LimitedTimeDisplay> expiry;
    float height = 0;
};

}
