#pragma once

#include "engine/core/simple_tween.h"
#include "engine/display/node/drawable.h"
#include "game/names.h"

namespace game
{

// A scene that fills the screen's width. What doesn't fit stands above the screen, until the view pans up to it: what
// is near moves faster. Its fires flicker.
class ResetBackground : public engine::Drawable
{
public:
    ResetBackground();
    void Cover(std::int32_t width, std::int32_t height);
    void ShowStart();
    void StopFire(); // while nobody sees it
    void PanUp(float seconds);
    void FinishPan(); // at once

private:
    struct Part {
        engine::Drawable* node; // the scene's
        float y;
        float speed;
        bool burns;
    };

    void Loaded();
    void Move(float share); // of the way up
    void Flicker(float phase);

    Ref<engine::Drawable> scene;
    std::vector<Part> parts;
    std::int32_t screenWidth = 0;
    std::int32_t screenHeight = 0;
    float panned = 0; // the share of the way up
    float wayUp = 0; // in the scene's pixels
    engine::SimpleTween pan;
    engine::SimpleTween fire;
};

}
