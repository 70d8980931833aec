#pragma once

#include "engine/core/simple_tween.h"
#include "engine/display/node/drawable.h"

namespace engine
{

// The bar that fills while a button is held.
class DrawableButtonHold : public Drawable
{
public:
    DrawableButtonHold();

    bool IsActive() const { return pressTween.Active(); }
    bool IsFinished = false; // until Reset
    void Start(float buttonWidth, float buttonHeight, base::Callback<void()> callback);
    void Stop(); // empties it, unless it is full
    void Reset();

private:
    void Show(float part);

    static constexpr float pressTime = 1; // in seconds of real time

    base::Ref<Drawable> pressBox;
    SimpleTween pressTween;
    float width = 0;
    float height = 0;
};

}
