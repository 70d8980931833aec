/*
 * Draws a disc that fills while a button is held and calls back when it is full. Start runs a
 * tween whose value Show draws as a sector; Stop empties the disc early. Once it is full,
 * IsFinished makes both do nothing until Reset.
 */
#include "engine/ui/gamepad/button_press_circle.h"

#include "engine/display/shape_drawer.h"
#include "engine/display/text/uniform_scaled_graphic.h"
#include "engine/ui/kit.h"

#include <numbers>

namespace engine
{

namespace
{

constexpr float reach = 0.6f, ringReach = 0.7f; // a little larger than the icon
constexpr float swelling = 0.35f, swellTime = 0.4f;

}

ButtonPressCircle::ButtonPressCircle() : pressCircle(New<Drawable>())
{
    pressTween.UseRealTime = ringTween.UseRealTime = true; // the game may run faster than the player's thumb
    pressTween.MaxTime = 0.3f; // the button may have been released in a slow frame
    addChild(pressCircle);
}

void ButtonPressCircle::ShowRing(float buttonWidth)
{
    ringTween.Stop();
    if (ring)
        ring->RemoveFromParent();
    ring = nullptr;
    if (buttonWidth <= 0)
        return;
    // For a button 50 wide the ring is 2 * 0.7 * 50 = 70 wide and the disc 60.
    const float side = 2 * ringReach * buttonWidth;
    ring = AddIcon(*this, "UI_HoldRing", {side, side}, {-side / 2, -side / 2}); // covers the disc's edge
}

void ButtonPressCircle::Start(float buttonWidth, Callback<void()> full)
{
    if (IsActive() || IsFinished)
        return;
    radius = buttonWidth * reach;
    pressTween.Init(Bind<&ButtonPressCircle::Show>(this), SimpleTween::EaseLinear, 0, 1, 1);
    pressTween.OnFinish = Bind(this, [this, full = std::move(full)] {
        // Set before the call, so that a callback that calls Reset has the last word.
        IsFinished = true;
        full();
    });
}

void ButtonPressCircle::Show(float part)
{
    ShapeDrawer::DrawSector(*pressCircle, radius, 0, part * 360, -90);
}

void ButtonPressCircle::Stop()
{
    if (IsFinished)
        return;
    if (IsActive() && ring)
        ringTween.Init(
            Bind<&ButtonPressCircle::Swell>(this), SimpleTween::EaseLinear, 0, std::numbers::pi_v<float>, swellTime);
    pressTween.Stop();
    Show(0);
}

void ButtonPressCircle::Swell(float phase)
{
    // The sine rises to 1 and returns to 0, so the ring grows to 1.35 times its size and back.
    const float scale = 1 + swelling * std::sin(phase), side = scale * ring->MaxWidth();
    ring->SetScale(scale);
    ring->SetPosition({-side / 2, -side / 2});
}

void ButtonPressCircle::Reset()
{
    // Cleared first, or Stop would return at once and leave the disc full.
    IsFinished = false;
    Stop();
}

}
