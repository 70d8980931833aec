/*
 * Fades a box of colour in over the screen, holds it, fades it out and removes it. Go, Middle,
 * FadeOut and Finished follow one another, each called when the tween before it ends.
 */
#include "game/dialogs/flash_screen_to_color.h"

#include "engine/display/sprite/simple_sprite.h"
#include "engine/foundation/engine_settings.h"

namespace game
{

using engine::SimpleTween;

void FlashScreenToColor::Go(
    engine::Drawable& parent, float inTime, float midTime, float outTime, const Color& color, Callback<void()> middle)
{
    const engine::EngineSettings& screen = engine::EngineSettings::Instance();
    const auto flash = New<FlashScreenToColor>();
    flash->midTime = midTime;
    flash->outTime = outTime;
    flash->middle = std::move(middle);
    flash->Sprite().SetAsBox(screen.ScreenWidth, screen.ScreenHeight, color);
    // Starts transparent, as the first fade expects.
    flash->SetAlpha(0);
    parent.addChild(flash);
    flash->fade.Init(Bind<&Drawable::SetAlpha>(flash.Get()), SimpleTween::QuadEaseIn, 0, 1, inTime);
    flash->fade.OnFinish = Bind<&FlashScreenToColor::Middle>(flash.Get());
}

void FlashScreenToColor::Middle()
{
    // Nothing is changed from 1 to 1: the tween only measures the time.
    hold.Init({}, SimpleTween::EaseLinear, 1, 1, midTime);
    hold.OnFinish = Bind<&FlashScreenToColor::FadeOut>(this);
    // Called while the screen is fully covered, with the way out already arranged.
    middle.CallOnce();
}

void FlashScreenToColor::FadeOut()
{
    fade.Init(Bind<&Drawable::SetAlpha>(static_cast<Drawable*>(this)), SimpleTween::QuadEaseOut, 1, 0, outTime);
    fade.OnFinish = Bind<&FlashScreenToColor::Finished>(this);
}

void FlashScreenToColor::Finished()
{
    RemoveFromParent();
}

}
