/*
 * Draws a shine from three additive boxes side by side, a fade in, an even middle and a fade out,
 * sized by Layout.
 */
#include "game/dialogs/shop/banner_highlight.h"

#include "engine/display/sprite/simple_sprite.h"

namespace game
{

BannerHighlight::BannerHighlight()
{
    SetMouseEnabled(false);
    SetMouseChildren(false);
    for (Ref<engine::Drawable>& part : parts) {
        part = New<engine::Drawable>();
        part->SetAdditive(true);
        addChild(part);
    }
}

void BannerHighlight::Layout(float width, float height)
{
    constexpr Color bright{1, 1, 1, 0.15f}, none{0, 0, 0, 0};
    // The middle takes what rounding leaves, so the boxes meet without a gap: width 128 gives
    // sides of 51 and a middle of 26, placed at 0, 51 and 77.
    const std::int32_t side = std::int32_t(0.4f * width), middle = std::int32_t(width) - 2 * side;
    parts[0]->Sprite().SetAsBox(side, std::int32_t(height), none, bright, true);
    parts[1]->Sprite().SetAsBox(middle, std::int32_t(height), bright);
    parts[2]->Sprite().SetAsBox(side, std::int32_t(height), bright, none, true);
    parts[1]->SetX(float(side));
    parts[2]->SetX(float(side + middle));
}

}
