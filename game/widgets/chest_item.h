#pragma once

#include "engine/core/count_waiter.h"
#include "engine/core/simple_tween.h"
#include "engine/display/node/drawable.h"
#include "game/names.h"

namespace game
{

// An item that flies out of an opened chest, and then floats. X() and Y() are its resting place, its centre; floating
// doesn't change them.
class ChestItem : public engine::Drawable
{
public:
    void Appear(Vector2 to, Vector2 from, Callback<void(ChestItem&)> appeared, float seconds);
    // The item stops floating until it has arrived.
    virtual void MoveTo(float toX, float toY, Callback<void()> done, float seconds);
    void PutAt(Vector2 place); // ends a movement there
    virtual void StartFloat(float intensity); // faster if higher; 1 is normal
    void EndFloat(); // also after a movement
    void ScaleTo(float start, float end, float seconds, Callback<void()> done);
    void RotateTo(float degrees, Callback<void()> done, float seconds);
    virtual void Dismiss() { }
    virtual void ItemAppeared() { }
    virtual engine::Drawable* ClickDrawable() const { return nullptr; } // takes its clicks
    virtual std::int32_t GetWidth() const { return 0; }
    virtual std::int32_t GetHeight() const { return 0; }

    float X() const override { return rest.x; }
    void SetX(float to) override;
    float Y() const override { return rest.y; }
    void SetY(float to) override;

    Callback<void(ChestItem&)> OnDismiss;
    Callback<void()> ReturnToPool;
    bool CanShow = false; // the item may be turned over

protected:
    static constexpr std::int32_t appearSound = 64;
    void StopScaling() { scaleTween.Stop(); }
    float floatScale = 1;

private:
    void Moved();
    void AppearComplete();
    void StopFloat();
    void Float(float elapsed);
    void PlaceFloating();

    Vector2 rest;
    engine::SimpleTween xTween;
    engine::SimpleTween yTween;
    engine::SimpleTween rotateTween;
    engine::SimpleTween scaleTween;
    engine::CountWaiter movement;
    Callback<void()> whenMoved;
    Callback<void(ChestItem&)> whenAppeared;

    bool floating = false;
    bool floatsLater = false; // after the movement
    float floatTime = 0;
    Vector2 frequency; // per second
};

}
