#pragma once

#include "engine/display/node/drawable.h"
#include "game/defs/forward.h"
#include "game/names.h"
#include "game/user/forward.h"

namespace game
{

class PriceDisplay;

// Gems, tokens of an event, or money as the store writes it.
Ref<Cost> PriceOf(const ChestPackData& pack);

// The price range of some offers: the lowest and the highest price. Gems and tokens count as less than money.
// Nothing in the game makes one yet.
class PriceRange : public engine::Drawable
{
public:
    PriceRange();
    void Init(std::span<const Ref<Cost>> prices); // without any it is empty
    void Layout(float scale);
    float Width() const override { return size.x; }
    float Height() const override { return size.y; }

private:
    Ref<PriceDisplay> lowest;
    Ref<engine::Drawable> dash;
    Ref<PriceDisplay> highest;
    Vector2 size;
};

}
