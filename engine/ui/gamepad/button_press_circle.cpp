#include "engine/ui/gamepad/button_press_circle.h"

#include "engine/display/shape_drawer.h"

namespace engine
{

namespace
{

constexpr float reach = 0.6f; // a little larger than the icon

}

ButtonPressCircle::ButtonPressCircle() : pressCircle(New<Drawable>()), ring(New<Drawable>())
{
    addChild(pressCircle);
    addChild(ring);
}

void ButtonPressCircle::ShowRing(float buttonWidth)
{
    constexpr float thickness = 2;
    constexpr std::int32_t sections = 40;
    ShapeDrawer::DrawCircle(*ring, buttonWidth * reach + thickness, thickness, buttonWidth > 0 ? sections : 0);
}

void ButtonPressCircle::Start(float buttonWidth, Callback<void()> full)
{
    if (IsActive() || IsFinished)
        return;
    radius = buttonWidth * reach;
    pressTween.Init(Bind<&ButtonPressCircle::Show>(this), SimpleTween::EaseLinear, 0, 1, 1);
    pressTween.OnFinish = Bind(this, [this, full = std::move(full)] {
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
    pressTween.Stop();
    Show(0);
}

void ButtonPressCircle::Reset()
{
    IsFinished = false;
    Stop();
}

}
