#pragma once

#include "engine/core/lerp_sets.h"
#include "engine/core/simple_timer.h"
#include "game/visuals/background/moving_distraction.h"

namespace game
{

// A creature that walks in from the right, in legs with a rest after each. Hit, it drops its reward and fades.
class GroundDistraction : public MovingDistraction
{
public:
    GroundDistraction();
    void Update(float elapsed) override;
    void Complete() override;

protected:
    Rect TravelArea() override;
    void SetPosition(float part) override;
    void Clicked() override;
    void PlaceClickBox() override;

private:
    void StartLeg(float part);
    void Play(std::int32_t sequence);
    void FadeOut();

    engine::Vector2LerpSet leg;
    engine::SimpleTimer fadeTimer;
    float legStart = 0; // parts of the crossing
    float legEnd = 0;
    float drift = 0; // with the ground, since the leg began or it was hit
    std::optional<Vector2> hitPlace;
};

}
