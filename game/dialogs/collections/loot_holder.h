#pragma once

#include "engine/display/node/drawable.h"
#include "game/defs/forward.h"
#include "game/names.h"

namespace game
{

class HeroLootSlot;
class SimpleSquare;

// The items of one slot, from the least to the best, in the colour of the best that the player has found.
class LootHolder : public engine::Drawable
{
public:
    LootHolder();
    void Init(std::vector<LootDef*> items);
    void SetOutline(const Color& color); // instead, until the next Init
    void Layout(float width);
    float Width() const override;
    float Height() const override;

private:
    Ref<SimpleSquare> frame;
    std::array<Ref<HeroLootSlot>, 4> slots;
};

}
