#pragma once

#include "engine/display/node/drawable.h"
#include "game/names.h"

namespace game
{

// For developers, above everything else: frames a second, where the pointer is and how fast, and the part of the screen
// that every television shows.
class ScreenFacts : public engine::Drawable
{
public:
    ScreenFacts();
    void Toggle();

private:
    void Update(float elapsed);

    const Ref<engine::Drawable> safeSpace, framesPerSecond, pointer;
    float frames = 60; // a second, smoothed
};

}
