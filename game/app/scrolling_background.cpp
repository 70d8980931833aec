/*
 * Slides three copies of one picture to the left and wraps the offset, so that the row seems
 * endless. Init sets the picture shown and PreCache loads another into a drawable that isn't a
 * child; both pass through Keep, which limits how many stay loaded.
 */
#include "game/app/scrolling_background.h"

#include "engine/display/graphic_def.h"
#include "engine/display/graphic_factory.h"
#include "game/battle/ostvars_game_controller.h"

namespace game
{

using engine::GraphicFactory;

namespace
{

constexpr float pixelsPerSecond = 30;
constexpr std::int32_t overlap = 2;
constexpr std::size_t mostRecent = 2;

}

ScrollingBackground::ScrollingBackground(OstvarsGameController& controller)
    : controller(controller),
      tiles{New<Drawable>(), New<Drawable>(), New<Drawable>()},
      precached(New<Drawable>())
{
    SetName("Scrolling Background");
    for (const Ref<Drawable>& tile : tiles)
        addChild(tile);
}

void ScrollingBackground::Init(std::int32_t graphicID)
{
    engine::GraphicDef& graphic = *GraphicFactory::Instance().GetGraphicDefByID(graphicID);
    for (const Ref<Drawable>& tile : tiles)
        tile->SetGraphicDef(&graphic);
    Keep(graphic);
}

void ScrollingBackground::PreCache(std::int32_t graphicID)
{
    engine::GraphicDef& graphic = *GraphicFactory::Instance().GetGraphicDefByID(graphicID);
    precached->SetGraphicDef(&graphic);
    Keep(graphic);
}

std::int32_t ScrollingBackground::GetPrecachedGraphicID() const
{
    return precached->Graphic() ? precached->GraphicID() : 0;
}

// Two pictures stay loaded, the last ones asked for.
void ScrollingBackground::Keep(engine::GraphicDef& graphic)
{
    // A picture asked for again moves to the end instead of counting twice. After A, B, A, C the
    // list is A, C and B has been unloaded.
    std::erase(recent, &graphic);
    recent.push_back(&graphic);
    if (recent.size() <= mostRecent)
        return;
    GraphicFactory::Instance().UnloadGraphicDef(*recent.front());
    recent.erase(recent.begin());
}

void ScrollingBackground::Update(float elapsed)
{
    // Either pause stops the motion, but the tiles are still placed below.
    if (!controller.Paused() && !paused)
        position += pixelsPerSecond * elapsed;
    const float stride = float(std::int32_t(tiles[0]->Width()) - overlap);
    if (stride <= 0)
        return; // not loaded yet
    // With a width of 512 the stride is 510. A position of 515 becomes 5, and the tiles stand at
    // -5, 505 and 1015.
    position = std::fmod(position, stride);
    for (std::size_t i = 0; i < tiles.size(); ++i)
        tiles[i]->SetX(float(i) * stride - position);
}

void ScrollingBackground::Pause()
{
    // The exchange lets the event fire only on a real change, not on a repeated call.
    if (!std::exchange(paused, true))
        OnPause();
}

void ScrollingBackground::Resume()
{
    if (std::exchange(paused, false))
        OnResume();
}

}
