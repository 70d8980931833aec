/*
 * Shows a value from 0 to 1 as a dot on a bar and lets the pointer change it. Layout fits the
 * parts to a size and must run before a drag, since it sets the width that pointer positions are
 * divided by. A press on either click region subscribes to the mouse's moves; each move goes
 * through SetPercent, and Released unsubscribes.
 */
#include "game/app/scrubber.h"

#include "engine/display/drawable_event_dispatcher.h"
#include "engine/display/mouse_updater.h"
#include "engine/display/sprite/simple_sprite.h"
#include "engine/ui/ui_colors.h"

namespace game
{

using engine::MouseUpdater;

namespace
{

constexpr float reach = 20; // beyond bar and dot the pointer still catches them

// The region sticks out by `reach` on all four sides: a dot 30 wide at x 0 gets a region 70 wide
// at x -20.
void CoverWith(engine::Drawable& region, const engine::Drawable& shown)
{
    region.Sprite().SetAsBox(
        std::int32_t(shown.Width() + 2 * reach), std::int32_t(shown.Height() + 2 * reach), Color::Clear);
    region.SetPosition({shown.X() - reach, shown.Y() - reach});
}

}

Scrubber::Scrubber(std::string_view barGraphic, std::string_view dotGraphic)
    : bar(New<Drawable>(barGraphic)),
      barClickRegion(New<Drawable>()),
      fillBar(New<Drawable>(barGraphic)),
      dot(New<Drawable>(dotGraphic)),
      dotClickRegion(New<Drawable>())
{
    for (Drawable* const part : {bar.Get(), barClickRegion.Get(), fillBar.Get(), dot.Get(), dotClickRegion.Get()})
        addChild(part);
    for (Drawable* const part : {bar.Get(), fillBar.Get()})
        part->SetNineRect(CenterNineRect);
    // The visible parts ignore the mouse, so presses are left to the larger click regions.
    for (Drawable* const part : {bar.Get(), fillBar.Get(), dot.Get()})
        part->SetMouseEnabled(false);
    bar->SetTint(engine::UIConstants::LightGrey);
    fillBar->SetTint(Color{1, 0, 0, 1});
    barClickRegion->Events().MouseDown.Add(Bind<&Scrubber::BarPressed>(this));
    dotClickRegion->Events().MouseDown.Add(Bind<&Scrubber::DotPressed>(this));
}

void Scrubber::Init(float to)
{
    SetPercent(to, false);
}

void Scrubber::SetPercent(float to, bool fire)
{
    percent = std::clamp(to, 0.f, 1.f);
    // Before the first Layout scrollableWidth is 0 and the dot stays at the left. The value is
    // kept, and Layout then puts the dot in its place.
    dot->SetX(percent * scrollableWidth);
    dotClickRegion->SetX(dot->X() - reach);
    fillBar->SetWidth(dot->X() + dot->Width() / 2);
    if (fire)
        OnScrubberSet(percent);
}

void Scrubber::Layout(std::int32_t width, std::int32_t height)
{
    // Back to 1 first, so that the height read below isn't the one scaled by an earlier Layout. A
    // height of 0 would make the division fail, so it is passed over.
    dot->SetScale(1);
    if (dot->Height() > 0)
        dot->SetScale(float(height) / dot->Height());
    CoverWith(*dotClickRegion, *dot);
    // A height of 40 gives an edge of 8 and a bar 24 high.
    const float edge = 0.2f * float(height);
    for (Drawable* const part : {bar.Get(), fillBar.Get()}) {
        part->SetWidth(float(width) - 2 * edge);
        part->SetHeight(float(height) - 2 * edge);
        part->SetPosition({edge, edge});
    }
    CoverWith(*barClickRegion, *bar);
    // At least 1, because Dragged divides by it.
    scrollableWidth = std::max(float(width) - dot->Width(), 1.f);
    // The loop gave fillBar the full width and the dot may have a new range, so both are set
    // again, without an event.
    SetPercent(percent, false);
}

// --- Dragging

void Scrubber::BarPressed()
{
    // The dot jumps to the pointer at once, and the same press then goes on as a drag.
    Dragged(MouseUpdater::Instance().MousePos);
    DotPressed();
}

void Scrubber::DotPressed()
{
    MouseUpdater::Instance().MouseMove.Add(Bind<&Scrubber::Dragged>(this));
    MouseUpdater::Instance().MouseUp.Add(Bind<&Scrubber::Released>(this));
    Events().Deactivated.Add(Bind<&Scrubber::Released>(this)); // a key may close the jukebox
}

void Scrubber::Dragged(Vector2 pointer)
{
    // Half the dot is taken off so that its middle follows the pointer. With a dot 20 wide and a
    // range of 200, x 110 gives 0.5.
    SetPercent((GlobalToLocal(pointer).x - dot->Width() / 2) / scrollableWidth, true);
}

void Scrubber::Released()
{
    // All three go together, whichever of the two ends came first; a move handler left behind
    // would keep dragging.
    MouseUpdater::Instance().MouseMove.Remove(Bind<&Scrubber::Dragged>(this));
    MouseUpdater::Instance().MouseUp.Remove(Bind<&Scrubber::Released>(this));
    Events().Deactivated.Remove(Bind<&Scrubber::Released>(this));
}

}
