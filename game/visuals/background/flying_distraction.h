#pragma once

#include "engine/core/lerp_sets.h"
#include "game/visuals/background/moving_distraction.h"

namespace game
{

// A bird. Hit, it loses feathers and vanishes, or tumbles to the ground and drops its reward there.
class FlyingDistraction : public MovingDistraction
{
public:
    FlyingDistraction();
    void Complete() override;

protected:
    Rect TravelArea() override;
    void SetPosition(float part) override;
    void Clicked() override;
    void PlaceClickBox() override;

private:
    void Fall(float part);
    void HitGround();
    void FadeAndDrop();

    engine::SimpleTween fallTween;
    Vector2 fallStart;
    float fallWay = 0; // to the side
    bool hitWall = false;
};

}
