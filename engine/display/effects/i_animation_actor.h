/*
 * Getter and setter pairs for position, scale and rotation in degrees, so that code which moves
 * something depends on neither its class nor how it is drawn.
 */
#pragma once

#include "base/object.h"

namespace engine
{

// Something that MultiTransformTweener and animations can move.
class IAnimationActor : public base::Interface
{
public:
    virtual float X() const = 0;
    virtual void SetX(float x) = 0;
    virtual float Y() const = 0;
    virtual void SetY(float y) = 0;
    virtual float ScaleX() const = 0;
    virtual void SetScaleX(float scale) = 0;
    virtual float ScaleY() const = 0;
    virtual void SetScaleY(float scale) = 0;
    virtual float Rotation() const = 0;
    virtual void SetRotation(float degrees) = 0;
};

}
