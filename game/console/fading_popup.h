#pragma once

#include "engine/core/simple_tween.h"
#include "engine/display/node/drawable.h"
#include "game/names.h"

namespace game
{

// Fades in and out. Whoever shows it adds it to the screen; it removes itself. What it shows is measured for a screen
// of 1080 lines.
class FadingPopup : public engine::Drawable
{
public:
    void Show();
    void Hide();

protected:
    explicit FadingPopup(float fadeTime = 0.25f) : fadeTime(fadeTime) { SetAlpha(0); } // from nothing to all
    void FitScreen(); // scales it for the screen's height

private:
    void Fade(float to);

    const float fadeTime;
    engine::SimpleTween fading;
};

}
