/*
 * Widens a box from a tenth of the button's width to the full width over one second of real time,
 * then sets IsFinished and runs the callback. From then on Start and Stop do nothing until Reset
 * clears the flag.
 */
#include "engine/display/drawable_button_hold.h"

#include "engine/display/sprite/simple_sprite.h"

namespace engine
{

DrawableButtonHold::DrawableButtonHold() : pressBox(base::New<Drawable>())
{
    pressTween.UseRealTime = true;
    pressTween.MaxTime = 0.3f; // the button may have been released in a slow frame
    addChild(pressBox);
}

void DrawableButtonHold::Start(float buttonWidth, float buttonHeight, base::Callback<void()> callback)
{
    if (IsActive() || IsFinished)
        return;
    width = buttonWidth;
    height = buttonHeight;
    pressTween.Init(base::Bind<&DrawableButtonHold::Show>(this), SimpleTween::EaseLinear, 0.1f, 1, pressTime);
    pressTween.OnFinish = base::Bind(this, [this, callback = std::move(callback)] {
        IsFinished = true;
        callback();
    });
}

void DrawableButtonHold::Show(float part)
{
    pressBox->Sprite().SetAsBox(std::int32_t(width * part), std::int32_t(height));
}

void DrawableButtonHold::Stop()
{
    if (IsFinished)
        return;
    pressTween.Stop();
    Show(0);
}

void DrawableButtonHold::Reset()
{
    // The flag must be cleared first, because Stop returns early while it is set and would leave
    // the bar full.
    IsFinished = false;
    Stop();
}

}
