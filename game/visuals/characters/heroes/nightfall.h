#pragma once

#include "engine/core/simple_tween.h"
#include "engine/display/forward.h"
#include "game/battle/forward.h"
#include "game/names.h"

namespace game
{

// Turns the field into a foggy night and back again, each in half a second. It only shows.
class Nightfall : public base::Object
{
public:
    enum class Clouds { Fluffy, Smoke };
    // The hues of the sky, from 0 to 1.
    Nightfall(OstvarsGameController&, float topHue, float bottomHue, float saturation, Clouds);
    void Fall();
    void Lift(); // nothing without Fall

private:
    void CoverScreen(); // its size may have changed since the last time
    void Fade(float to, Callback<void()> then);
    void Darken(float part);

    OstvarsGameController& party;
    const Clouds clouds;
    const Color top, bottom; // of the sky
    const Ref<engine::Drawable> sky;
    engine::SimpleTween fade;
    float night = 0; // of the scenery, before
    float darkness = 0;
    bool hasFog = false; // nobody else has brought it
};

}
