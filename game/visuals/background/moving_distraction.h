#pragma once

#include "engine/core/simple_tween.h"
#include "game/visuals/background/distraction.h"
#include "game/visuals/forward.h"

namespace game
{

// A distraction that crosses the battlefield. Its graphic has a child "main", the body, and may have some whose names
// contain "chunk": what flies about when it is hit.
class MovingDistraction : public Distraction
{
public:
    MovingDistraction();
    bool SimulateClick() override;
    void Init(Area&, DistractionDef&, Callback<void(Distraction&)> completed) override;
    void Complete() override;
    void OnMouseClick() override;

protected:
    virtual Rect TravelArea() = 0; // start, and the way from there; places the graphic and turns it around
    virtual void SetPosition(float part) = 0; // of the crossing
    virtual void Clicked() = 0; // drops the reward and ends it
    virtual void PlaceClickBox() = 0;

    bool GoingForward() const { return speed >= 0; } // from left to right
    void TurnTowardsMovement();
    void Reward();
    void Burst(std::int32_t count); // not while nobody looks

    const Ref<ParticleSystem> particles;
    const Ref<engine::Drawable> clickBox;
    Ref<engine::Drawable> body; // none before the graphic has loaded
    engine::SimpleTween movement;
    engine::SimpleTween alphaTween;
    Rect travel; // sizes may be negative
    Vector2 position;
    Vector2 lastPosition;
    float speed = 0; // units a second
    double luck = 0; // decides speed and reward: the fast ones drop more

private:
    void ChooseSpeed();
    void GraphicReady();
    void StartMoving();

    const Ref<engine::Drawable> source; // loads the graphic; never shown itself
    bool clicked = false;
};

}
