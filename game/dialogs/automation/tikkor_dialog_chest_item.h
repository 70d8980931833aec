/*
 * Declares a panel that attaches no click handler itself: its owner reaches the button through
 * BuyMoreButton, and calls Layout to set the size that Width and Height report.
 */
#pragma once

#include "engine/display/forward.h"
#include "engine/display/node/drawable.h"
#include "game/defs/forward.h"
#include "game/names.h"

namespace engine
{
class UniformScaledGraphic;
}

namespace game
{

// Leads to the chests with pieces in the shop.
class TikkorDialogChestItem : public engine::Drawable
{
public:
    TikkorDialogChestItem();
    void Init(ChestTypeDef* chest, bool isSold);
    void Layout(std::int32_t width, std::int32_t height);
    float Width() const override { return size.x; }
    float Height() const override { return size.y; }
    engine::DrawableButton& BuyMoreButton() const { return *button; }

private:
    // Written only by Layout, from whole-number dimensions.
    Vector2 size;
    Ref<engine::Drawable> background;
    // Top left, top right, bottom left, bottom right; Layout works out each corner from the index.
    std::array<Ref<engine::Drawable>, 4> stars; // in the corners
    Ref<engine::UniformScaledGraphic> icon;
    Ref<engine::Drawable> caption;
    Ref<engine::DrawableButton> button;
};

}
