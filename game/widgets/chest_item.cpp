/*
 * Moves, turns, scales and floats an item. The resting place in rest is kept apart from the drawn
 * position: movements change both through SetX and SetY, while floating draws around rest without
 * touching it. A movement suspends floating, and Moved resumes it on arrival before it calls back.
 */
#include "game/widgets/chest_item.h"

#include "base/random.h"
#include "engine/core/enter_frame_manager.h"
#include "engine/core/sound_player.h"

#include <numbers>

namespace game
{

using engine::SimpleTween;

void ChestItem::SetX(float to)
{
    rest.x = to;
    Drawable::SetX(to);
}

void ChestItem::SetY(float to)
{
    rest.y = to;
    Drawable::SetY(to);
}

// --- Movements

void ChestItem::Appear(Vector2 to, Vector2 from, Callback<void(ChestItem&)> appeared, float seconds)
{
    engine::SoundPlayer::Instance().PlaySound(appearSound);
    whenAppeared = std::move(appeared);
    // Floating is switched on first so that both MoveTo calls note it and the item floats on
    // arrival. The first call jumps to the start at once; the second makes the flight.
    StartFloat(1);
    SetAlpha(1);
    SetScale(1);
    MoveTo(from.x, from.y, nullptr, 0);
    MoveTo(to.x, to.y, Bind<&ChestItem::AppearComplete>(this), seconds);
}

void ChestItem::AppearComplete()
{
    whenAppeared.CallOnce(*this);
    ItemAppeared();
}

void ChestItem::MoveTo(float toX, float toY, Callback<void()> done, float seconds)
{
    // Or-ing keeps the wish to float when a movement interrupts another, as floating is already
    // off by then.
    floatsLater |= floating;
    StopFloat();
    // A callback still waiting from an earlier movement is dropped uncalled.
    whenMoved = std::move(done);
    xTween.Stop();
    yTween.Stop();
    if (seconds <= 0) {
        SetPosition({toX, toY});
        return Moved();
    }
    movement.Init(Bind<&ChestItem::Moved>(this));
    // One wait for each axis, so Moved runs once, after both tweens.
    movement.WaitMany(2);
    xTween.Init(Bind<&ChestItem::SetX>(this), SimpleTween::EaseLinear, X(), toX, seconds, true);
    yTween.Init(Bind<&ChestItem::SetY>(this), SimpleTween::EaseLinear, Y(), toY, seconds, true);
    for (SimpleTween* tween : {&xTween, &yTween})
        tween->OnFinish = Bind<&engine::CountWaiter::WaitDone>(&movement);
}

void ChestItem::PutAt(Vector2 place)
{
    // The waiting callback is taken out and handed back in, or MoveTo would overwrite it. An item
    // put down while appearing thus still completes its appearance.
    MoveTo(place.x, place.y, std::exchange(whenMoved, {}), 0);
}

void ChestItem::Moved()
{
    // Floating resumes before the callback, which can therefore end it.
    if (floatsLater)
        StartFloat(1);
    whenMoved.CallOnce();
}

void ChestItem::RotateTo(float degrees, Callback<void()> done, float seconds)
{
    rotateTween.Init(Bind<&Drawable::SetRotation>(this), SimpleTween::EaseLinear, Rotation(), degrees, seconds, true);
    rotateTween.OnFinish = std::move(done);
}

void ChestItem::ScaleTo(float start, float end, float seconds, Callback<void()> done)
{
    SetScale(start);
    scaleTween.Init(Bind<&Drawable::SetScale>(this), SimpleTween::EaseLinear, start, end, seconds);
    scaleTween.OnFinish = std::move(done);
}

// --- Floating

void ChestItem::StartFloat(float intensity)
{
    // An item that floats already keeps its frequencies, whatever the new intensity. At intensity
    // 1 they lie between 0.2 and 0.6. Random frequencies and start times keep items from swaying
    // in step.
    if (!std::exchange(floating, true)) {
        const float fastest = 0.6f * intensity, slowest = 0.2f;
        const auto any
            = [&] { return (fastest - slowest) * float(base::SharedRandom().NextDouble()) * intensity + slowest; };
        frequency = {any(), any()};
        floatTime = float(base::SharedRandom().NextDouble()) * 100;
        engine::EnterFrameManager::Instance().Add(this, Bind<&ChestItem::Float>(this), engine::FrameTime::Real);
    }
    PlaceFloating();
}

void ChestItem::EndFloat()
{
    floatsLater = false;
    StopFloat();
}

void ChestItem::StopFloat()
{
    if (std::exchange(floating, false))
        engine::EnterFrameManager::Instance().Remove(this);
}

void ChestItem::Float(float elapsed)
{
    if (!AttachedToRoot())
        return EndFloat(); // its dialog was closed
    floatTime += elapsed;
    PlaceFloating();
}

void ChestItem::PlaceFloating()
{
    constexpr float farthest = 3; // pixels
    // The offset is always taken from rest, so it can't add up over frames. With frequencies of
    // 0.5, a time of 1 and a floatScale of 1 the angle is pi: x is at rest and y is 3 less.
    const Vector2 angle = frequency * (2 * std::numbers::pi_v<float> * floatTime * floatScale);
    SetXYUnrounded(rest.x + farthest * std::sin(angle.x), rest.y + farthest * std::cos(angle.y));
}

}
