/*
 * Draws a gradient box under a framed panel and turns the box's mouse events into callbacks. The
 * size, the two colours and the direction are kept as state, and each setter that changes one of
 * them draws the fill anew from all of them, so they may be called in any order. The line's colour
 * and thickness belong to the frame alone.
 */
#include "game/dialogs/collections/simple_square.h"

#include "engine/display/drawable_event_dispatcher.h"
#include "engine/display/mouse_updater.h"
#include "engine/display/sprite/simple_sprite.h"
#include "engine/ui/kit.h"
#include "game/dialogs/collections/collection_colors.h"

namespace game
{

namespace
{

constexpr std::int32_t fillInset = 4; // its corners are hidden below the frame
constexpr float clickTravel = 10;

}

SimpleSquare::SimpleSquare()
    : fill(engine::AddBox(*this, {}, Color::White)),
      border(engine::AddPanel(*this, "RoundedContainerBox")),
      fillStart(CollectionColors::BoxFillTeal),
      fillEnd(CollectionColors::Deep)
{
    fill->Events().MouseClick.Add(Bind<&SimpleSquare::Clicked>(this));
    fill->Events().MouseEnter.Add(Bind<&SimpleSquare::Entered>(this));
    fill->Events().MouseExit.Add(Bind<&SimpleSquare::Left>(this));
    // The frame lies over the fill and would otherwise take the mouse events that the fill's
    // handlers wait for.
    border->SetMouseEnabled(false);
    SetBorderColour(CollectionColors::Line);
}

void SimpleSquare::SetSize(std::int32_t width, std::int32_t height)
{
    size = {float(width), float(height)};
    border->SetWidth(size.x);
    border->SetHeight(size.y);
    fill->SetPosition({fillInset, fillInset});
    DrawFill();
}

void SimpleSquare::SetFillColour(Color start, std::optional<Color> end, bool horizontal)
{
    fillStart = start;
    fillEnd = end.value_or(start);
    fillHorizontal = horizontal;
    DrawFill();
}

void SimpleSquare::DrawFill()
{
    // The inset counts on both sides: a width of 100 gives a fill of 92. Sizes below 8, and the
    // zero before the first SetSize(), give 0 instead of a negative box.
    const std::int32_t width = std::max(std::int32_t(size.x) - 2 * fillInset, 0);
    const std::int32_t height = std::max(std::int32_t(size.y) - 2 * fillInset, 0);
    if (fillHorizontal)
        fill->Sprite().SetAsBox(width, height, fillStart, fillEnd, true);
    else // boxes are coloured from the bottom up
        fill->Sprite().SetAsBox(width, height, fillEnd, fillStart);
}

void SimpleSquare::SetBorderColour(Color color)
{
    border->SetTint(color);
}

void SimpleSquare::SetPadding(std::int32_t to)
{
    // Other values snap to one of the three graphics: 0 and below become 1, 3 and above become 4.
    padding = to <= 1 ? 1 : to == 2 ? 2 : 4;
    border->LoadFromGraphicName(padding == 1 ? "RoundedContainerBoxThin"
            : padding == 2                   ? "RoundedContainerBox"
                                             : "RoundedContainerBoxThick");
}

void SimpleSquare::AddBelowLine(engine::Drawable& picture)
{
    // Taking the frame's own index pushes the frame up by one, so the picture covers the fill but
    // not the line.
    addChildAt(&picture, getChildIndex(border));
}

void SimpleSquare::Clicked()
{
    const engine::MouseUpdater& pointer = engine::MouseUpdater::Instance();
    // Pressed at (100, 100) and released at (106, 108), the pointer has travelled exactly 10,
    // which no longer counts as a click.
    if (Distance(pointer.MousePos, pointer.MouseDownPos()) < clickTravel)
        OnClick();
}

}
