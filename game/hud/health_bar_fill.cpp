/*
 * Draws a bar's fill as up to three quads cut from one graphic: a left end, a stretched middle and
 * a right end. SetFill picks the graphic, and Read takes the texture and rectangles from its first
 * frame. While there is no texture, each Draw tries Read again. Otherwise Draw builds new quads
 * only when one of its three widths has changed.
 */
#include "game/hud/health_bar_fill.h"

#include "engine/display/graphic_def.h"
#include "engine/display/graphic_factory.h"
#include "engine/display/sprite/simple_sprite.h"

namespace game
{

HealthBarFill::HealthBarFill()
{
    SetMouseEnabled(false);
}

void HealthBarFill::SetFill(std::string_view graphic)
{
    if (name == graphic)
        return;
    name = graphic;
    texture = 0;
    SetVisible(false);
    Read();
}

void HealthBarFill::Read()
{
    const engine::GraphicDef* const graphic = engine::GraphicFactory::Instance().GetGraphicDefByName(name);
    if (!graphic || graphic->Sequences.empty() || graphic->Sequences.front()->Length == 0)
        return;
    const engine::SpriteSequenceDef& frames = *graphic->Sequences.front();
    texture = frames.TextureIDs.front();
    region = frames.Rects.front();
    pixels = frames.PixelRects.front();
    // No bar is -1 wide, so the next Draw can't take the new graphic for one already drawn.
    drawn = {-1};
}

void HealthBarFill::Draw(float fullWidth, float width, float endWidth)
{
    if (texture == 0)
        Read();
    const std::array wanted{fullWidth, width, endWidth};
    if (texture == 0 || drawn == wanted)
        return;
    drawn = wanted;
    SetVisible(width > 0);
    if (width <= 0)
        return;
    endWidth = std::min(endWidth, 0.4f * pixels.width); // what lies between is stretched
    const float perPixel = region.width / pixels.width, height = pixels.height;
    std::array<Rect, 3> boxes, parts;
    std::size_t count = 0;
    const auto add = [&](float x, float boxWidth, float from, float regionWidth) {
        boxes[count] = {x, 0, boxWidth, height};
        parts[count++] = {region.x + from, region.y, regionWidth, region.height};
    };
    // With a full width of 100, ends of 8 and a width of 95, the left end takes 8, the middle 84
    // and the right end the last 3.
    const float left = std::min(width, endWidth);
    add(0, left, 0, left * perPixel);
    if (width > endWidth)
        add(endWidth, std::min(width - endWidth, fullWidth - 2 * endWidth), 0.4f * region.width, 0.2f * region.width);
    if (const float right = width - (fullWidth - endWidth); right > 0)
        add(fullWidth - endWidth, right, region.width - endWidth * perPixel, right * perPixel);
    Sprite().SetQuads({boxes.data(), count}, {parts.data(), count}, texture);
}

}
