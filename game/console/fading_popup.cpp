#include "game/console/fading_popup.h"

#include "engine/foundation/engine_settings.h"

namespace game
{

namespace
{

constexpr float fadeTime = 0.25f; // from nothing to all

}

void FadingPopup::Show()
{
    Fade(1);
}

void FadingPopup::Hide()
{
    Fade(0);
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
