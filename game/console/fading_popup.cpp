/*
 * Fades a drawable through its alpha and takes it off its parent once hidden.
 */
#include "game/console/fading_popup.h"

#include "engine/foundation/engine_settings.h"

namespace game
{

void FadingPopup::Show()
{
    Fade(1);
}

void FadingPopup::Hide()
{
    Fade(0);
    // Must follow Fade, which clears OnFinish; that way a Show during the fade-out cancels the
    // removal.
    fading.OnFinish = Bind(this, [this] { RemoveFromParent(); });
}

void FadingPopup::Fade(float to)
{
    fading.OnFinish = nullptr;
    fading.Init(Bind(this, [this](float alpha) { SetAlpha(alpha); }), engine::SimpleTween::EaseLinear, Alpha(), to,
        std::abs(to - Alpha()) * fadeTime);
}

void FadingPopup::FitScreen()
{
    SetScale(float(engine::EngineSettings::Instance().ScreenHeight) / 1080);
}

}
