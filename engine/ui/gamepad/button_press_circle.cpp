#include "engine/ui/gamepad/button_press_circle.h"

#include "engine/display/shape_drawer.h"

namespace engine
{

ButtonPressCircle::ButtonPressCircle() : pressCircle(New<Drawable>())
{
    addChild(pressCircle);
}

void ButtonPressCircle::Start(float buttonWidth, Callback<void()> full)
{
    if (IsActive() || IsFinished)
        return;
    radius = buttonWidth * 0.6f; // a little larger than the icon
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
