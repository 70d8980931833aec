#pragma once

#include "engine/core/simple_tween.h"
#include "engine/display/node/drawable.h"
#include "game/names.h"

namespace game
{

// Covers the screen with a colour and uncovers it again. Between, something else can take its place.
class FlashScreenToColor : public engine::Drawable
{
public:
    // In seconds. It lives as a child of the parent.
    static void Go(engine::Drawable& parent, float inTime, float midTime, float outTime, const Color& color,
        Callback<void()> middle);

private:
    void Middle();
    void FadeOut();
    void Finished();

    engine::SimpleTween fade;
    engine::SimpleTween hold;
    float midTime = 0;
    float outTime = 0;
    Callback<void()> middle;
};

}
