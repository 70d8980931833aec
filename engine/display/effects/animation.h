#pragma once

#include "base/callback.h"
#include "engine/display/effects/i_animation_actor.h"

namespace engine
{

// A temporary offset, rotation or scale that an AnimationController adds to its node. It counts while it is active;
// then the controller removes it.
// Nothing in the game makes one yet.
class Animation : public base::Object, public IAnimationActor
{
public:
    base::Object& AsObject() final { return *this; }

    base::Callback<void()> OnComplete; // not called if it is removed early
    bool Active = false;

    float X() const override { return x; }
    void SetX(float to) override { x = to; }
    float Y() const override { return y; }
    void SetY(float to) override { y = to; }
    float ScaleX() const override { return scaleX; }
    void SetScaleX(float to) override { scaleX = to; }
    float ScaleY() const override { return scaleY; }
    void SetScaleY(float to) override { scaleY = to; }
    float Rotation() const override { return rotation; }
    void SetRotation(float to) override { rotation = to; }

    virtual std::string_view Type() const { return ""; } // the property that it changes
    virtual void Update(float timeElapsed) = 0;
    virtual void Stop()
    {
        Active = false;
        x = y = rotation = 0;
    }

protected:
    void Complete()
    {
        Stop();
        OnComplete();
    }

    float x = 0;
    float y = 0;
    float scaleX = 1;
    float scaleY = 1;
    float rotation = 0;
};

}
