/*
 * Moves a small glint along a pipe in an endless cycle: a random pause, Run, the tween through
 * Move, Arrived, and the next pause. Start sets the way and Stop ends the cycle at whichever stage
 * it is.
 */
#include "game/dialogs/automation/pipe_bubble.h"

#include "engine/core/util/looks_random.h"

namespace game
{

namespace
{

constexpr float size = 6, swaysPerSecond = 10; // in radians

float Between(float from, float to)
{
    return from + (to - from) * engine::LooksPart();
}

}

PipeBubble::PipeBubble() : Drawable("Shop2PageButton")
{
    SetAdditive(true);
}

void PipeBubble::Start(engine::Drawable& in, const BubbleWay& along)
{
    piece = &in;
    pipe = along.above;
    way = along;
    // The raw pointer is dropped because the pipe may go before the bubble does; the weak one
    // replaces it.
    way.above = nullptr;
    const Vector2 straight = way.to - way.from;
    sway = way.curved ? Vector2{0.5f, 0.5f} : straight.x != 0 ? Vector2{0, 2} : Vector2{2, 0};
    SetScale(Between(0.3f, 1) * size / std::max(1.0f, OriginalWidth()));
    pause.Start(Between(0.05f, 2), Bind<&PipeBubble::Run>(this));
}

void PipeBubble::Stop()
{
    pause.Stop();
    running.Stop();
    RemoveFromParent();
}

void PipeBubble::Run()
{
    // If the piece is gone, no new timer starts and the cycle ends here.
    if (!piece)
        return;
    piece->addChild(this);
    // The index is valid only while the pipe is still a child of this piece.
    if (pipe && pipe->Parent() == piece.Get())
        piece->setChildIndex(this, piece->getChildIndex(pipe.Get()) + 1);
    SetAlpha(Between(0.2f, 0.9f));
    phase = Between(-2, 2);
    // Puts the glint at the start of the way before the tween's first step, not where the last run
    // ended.
    Move(0);
    running.Init(Bind<&PipeBubble::Move>(this), engine::SimpleTween::EaseLinear, 0, 1, way.seconds);
    running.OnFinish = Bind<&PipeBubble::Arrived>(this);
}

void PipeBubble::Move(float passed)
{
    const float left = 1 - passed;
    // The curve bends towards the piece's origin: from 10, 0 to 0, 10 its middle is 2.5, 2.5,
    // where a straight line would pass 5, 5.
    const Vector2 at
        = way.curved ? way.from * (left * left) + way.to * (passed * passed) : way.from * left + way.to * passed;
    SetXYUnrounded(at + sway * std::sin(phase + passed * way.seconds * swaysPerSecond));
}

void PipeBubble::Arrived()
{
    RemoveFromParent();
    pause.Start(Between(0.05f, 1), Bind<&PipeBubble::Run>(this));
}

}
