#pragma once

#include "engine/display/text/uniform_scaled_graphic.h"
#include "game/defs/forward.h"
#include "game/names.h"
#include "game/widgets/hover_tip.h"

namespace game
{

class Checkmark;
class SimpleSquare;

// An item that a hero could wear. Its picture and card are seen once the player has found it.
class HeroLootSlot : public engine::Drawable
{
public:
    HeroLootSlot();
    void Init(LootDef* item); // none: an empty slot
    void Layout(float side);
    bool IsOwned() const { return isOwned; }
    float Width() const override;
    float Height() const override { return Width(); }

private:
    void Describe(ToolTipData& toolTip);

    LootDef* item = nullptr;
    Ref<SimpleSquare> frame;
    Ref<engine::UniformScaledGraphic> picture;
    Ref<Checkmark> checkmark;
    HoverTip tip;
    bool isOwned = false;
};

}
