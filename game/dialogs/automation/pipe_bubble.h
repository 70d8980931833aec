#pragma once

#include "engine/core/simple_timer.h"
#include "engine/core/simple_tween.h"
#include "engine/display/node/drawable.h"
#include "engine/foundation/object_pool.h"
#include "game/names.h"

namespace game
{

struct BubbleWay {
    Vector2 from;
    Vector2 to;
    bool curved = false; // round the middle of the piece
    float seconds = 1;
    engine::Drawable* above = nullptr; // the pipe
};

// A glint in a pipe of the automation grid, which runs along it again and again.
class PipeBubble : public engine::Drawable
{
public:
    PipeBubble();
    void Start(engine::Drawable& piece, const BubbleWay& way); // with a pause of its own
    void Stop();

private:
    void Run();
    void Move(float passed);
    void Arrived();

    Weak<engine::Drawable> piece;
    Weak<engine::Drawable> pipe;
    BubbleWay way;
    Vector2 sway; // across the way
    float phase = 0;
    engine::SimpleTimer pause;
    engine::SimpleTween running;
};

}
