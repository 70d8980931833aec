/*
 * Darkens the screen around a square hole. The constructor makes four corner pictures under one
 * window node and four covers; Layout then moves and scales the window over the target and
 * stretches the black covers from the hole to beyond the screen's edges.
 */
#include "game/tutorial/tutorial_highlight.h"

#include "engine/display/sprite/simple_sprite.h"
#include "engine/foundation/engine_settings.h"

namespace game
{

namespace
{

constexpr float beyondScreen = 10; // hides the cover's edges while it moves

void Cover(engine::Drawable& whole, engine::Drawable& box, const Rect& area, float alpha)
{
    // A hole near or past the screen's edge leaves no room on that side, and the size may even be
    // negative.
    if (area.width < 1 || area.height < 1) {
        box.RemoveFromParent();
        return;
    }
    whole.addChild(&box);
    box.SetPosition({area.x, area.y});
    box.Sprite().SetAsBox(std::int32_t(area.width), std::int32_t(area.height), Color::Black);
    box.SetAlpha(alpha);
}

}

TutorialHighlight::TutorialHighlight() : window(New<engine::Drawable>())
{
    addChild(window);
    for (std::size_t i = 0; i < corners.size(); ++i) {
        corners[i] = New<engine::Drawable>("TutorialHighlightCorner");
        // One picture serves all four corners: 1 and 3 are mirrored sideways, 2 and 3 upside down.
        corners[i]->SetScaleX(i % 2 ? -1 : 1);
        corners[i]->SetScaleY(i < 2 ? 1 : -1);
        window->addChild(corners[i]);
    }
    for (Ref<engine::Drawable>& cover : covers)
        cover = New<engine::Drawable>();
    SetMouseEnabled(false);
    SetMouseChildren(false);
}

void TutorialHighlight::Layout(Vector2 middle, float radius, float alpha)
{
    // Edges between two pixels of the screen, whatever the interface's scale: else a bright line stays between the
    // parts.
    constexpr float step = 4;
    const Vector2 at = {step * std::round(middle.x / step), step * std::round(middle.y / step)};
    // Rounded up, so the hole is never smaller than asked: a radius of 50 gives 52.
    const float size = step * std::ceil(radius / step);
    window->SetPosition(at);
    // Without a width there is nothing to divide by, so the window keeps its scale.
    if (const float cornerSize = corners[0]->OriginalWidth(); cornerSize > 0)
        window->SetScale(size / cornerSize);
    for (const Ref<engine::Drawable>& corner : corners)
        corner->SetAlpha(alpha);

    const Vector2 screen = engine::EngineSettings::Instance().ScreenSize();
    const float left = -beyondScreen, top = -beyondScreen;
    const float right = screen.x + beyondScreen, bottom = screen.y + beyondScreen;
    const std::array<Rect, 4> areas{{
        {left, top, right - left, at.y - size - top},
        {left, at.y - size, at.x - size - left, 2 * size},
        {left, at.y + size, right - left, bottom - at.y - size},
        {at.x + size, at.y - size, right - at.x - size, 2 * size},
    }};
    for (std::size_t i = 0; i < covers.size(); ++i)
        Cover(*this, *covers[i], areas[i], alpha);
}

}
