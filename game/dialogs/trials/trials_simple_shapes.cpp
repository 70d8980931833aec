/*
 * Builds plain backgrounds out of coloured boxes, a small mesh and a stretched panel. The
 * constructors create the parts without a final size, and each Layout then fits them to the size
 * it is given, so it has to run before the shape looks right. It can be called again at any time,
 * as it reuses the same parts.
 */
#include "game/dialogs/trials/trials_simple_shapes.h"

#include "engine/display/sprite/simple_sprite.h"
#include "engine/ui/kit.h"

namespace game
{

namespace
{

constexpr Color frameColor = Color::FromHex(0x8A6A9C), groundColor = Color::FromHex(0x1D142E);
constexpr Color bubbleColor = Color::FromHex(0x4A3A66);
constexpr std::int32_t frameWidth = 2;
constexpr Vector2 arrowSize{12, 16};
constexpr float arrowTop = 16;

}

TrialsSimpleBackground::TrialsSimpleBackground()
    : frame(engine::AddBox(*this, {}, frameColor)),
      ground(engine::AddBox(*this, {}, groundColor))
{
}

void TrialsSimpleBackground::Layout(std::int32_t width, std::int32_t height)
{
    frame->Sprite().SetAsBox(width, height, frameColor);
    // The frame is a full box behind this one, and just its rim of 2 stays visible. A box 320 wide
    // gets a ground of 316, so both sizes have to be above 4.
    ground->Sprite().SetAsBox(width - 2 * frameWidth, height - 2 * frameWidth, groundColor);
    ground->SetPosition({frameWidth, frameWidth});
}

TrialsSimpleBorder::TrialsSimpleBorder()
{
    for (Ref<engine::Drawable>& side : sides)
        side = engine::AddBox(*this, {}, Color::White);
}

// Each corner belongs to one side, so that a translucent outline is even.
void TrialsSimpleBorder::Layout(std::int32_t width, std::int32_t height, std::int32_t thickness)
{
    const std::int32_t across = width - thickness, down = height - thickness;
    // Each side stops short of the next corner. For 100 by 50 and a thickness of 2, the top is 98
    // wide from 0, the right side 48 high at x 98, the bottom 98 wide from x 2, and the left side
    // 48 high from y 2.
    const Rect areas[]{{0, 0, float(across), float(thickness)}, {float(across), 0, float(thickness), float(down)},
        {float(thickness), float(down), float(across), float(thickness)},
        {0, float(thickness), float(thickness), float(down)}};
    for (std::size_t i = 0; i < sides.size(); ++i) {
        sides[i]->Sprite().SetAsBox(std::int32_t(areas[i].width), std::int32_t(areas[i].height));
        sides[i]->SetPosition(areas[i].Position());
    }
}

TrialsSimpleMessageBackground::TrialsSimpleMessageBackground()
    : arrow(New<engine::Drawable>()),
      bubble(engine::AddPanel(*this, "circle_16"))
{
    addChild(arrow);
    arrow->StartCustomMesh(3, 1);
    // The tip points left, at half the arrow's height. Moved down by 16, the triangle reaches from
    // y 0 to 16, with its tip at 8.
    arrow->Vertex({0, -arrowSize.y / 2}, {}, bubbleColor);
    arrow->Vertex({arrowSize.x, 0}, {}, bubbleColor);
    arrow->Vertex({arrowSize.x, -arrowSize.y}, {}, bubbleColor);
    arrow->Triangle(0, 1, 2);
    arrow->DoneCustomMesh();
    arrow->SetPosition({0, arrowTop});
    // Stretches just the middle, so the round corners keep their shape at any size.
    bubble->SetNineRect(CenterNineRect);
    bubble->SetTint(bubbleColor);
    bubble->SetX(arrowSize.x);
}

void TrialsSimpleMessageBackground::Layout(std::int32_t width, std::int32_t height)
{
    // The given width includes the arrow: 200 leaves 188 for the bubble.
    bubble->SetWidth(float(width) - arrowSize.x);
    if (height > 0)
        bubble->SetHeight(float(height));
}

// Together with BackgroundWidth this tells where the bubble itself lies, without the arrow, so
// that content can be placed inside it.
std::int32_t TrialsSimpleMessageBackground::BackgroundX() const
{
    return std::int32_t(bubble->X());
}

std::int32_t TrialsSimpleMessageBackground::BackgroundWidth() const
{
    return std::int32_t(bubble->Width());
}

}
