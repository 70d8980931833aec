#pragma once

#include "engine/core/simple_tween.h"
#include "engine/display/node/drawable.h"
#include "game/names.h"

namespace game
{

// An exclamation mark that grows and shrinks round its place, in step with all others.
class StreamNotification : public engine::Drawable
{
public:
    StreamNotification();
    void Pulse(float minScale, float maxScale, float seconds);
    void StopPulse() { tween.Stop(); }
    float MaxWidth() const { return largest * mark->OriginalWidth(); }
    float MaxHeight() const { return largest * mark->OriginalHeight(); }

private:
    void Begin();
    void Show(float angle); // from 0 to half a turn

    Ref<engine::Drawable> mark;
    engine::SimpleTween tween;
    float smallest = 1;
    float largest = 1;
    float period = 1;
};

}
