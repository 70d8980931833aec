#pragma once

#include "engine/core/simple_timer.h"
#include "engine/core/simple_tween.h"
#include "engine/display/bounce_tween.h"
#include "engine/display/node/drawable.h"
#include "game/battle/forward.h"
#include "game/names.h"
#include "game/visuals/forward.h"

namespace game
{

// One drop, lent by the manager's pool. It comes out, lies on the ground, is picked up, flies to its counter and tells
// the manager, which credits it. Without a screen it is picked up at once.
class Goober : public engine::Drawable
{
public:
    Goober();
    bool Active() const { return active; }
    bool IsGold() const;
    bool IsGems() const;
    bool IsDrop() const; // false for what didn't fall
    GooberData& Data() const { return *data; }
    void OnClick();
    bool Pickup(float delay); // false: the battle is paused, or it is waiting or picked up already

    // For the manager
    void Init(GooberManager&, Ref<GooberData>, Vector2 place, float delay);
    void Clear();
    void Fly(); // at once, instead of all animations before
    void Complete(); // arrives at once
    void Update(float elapsed, float groundSpeed); // moves with the ground, and ends when it has lain too long
    bool OnGround() const { return state == State::Lying; }
    bool ShownOnScreen() const { return shown; }
    void ShowOnScreen(bool); // hidden it goes on living
    FloatText* RunningText() const;

private:
    enum class State : std::uint8_t { Waiting, Spawning, Lying, Collecting };

    bool IsHeadless() const;
    void LoadGraphics();
    void ScaleGraphicToMinimum();
    void ComeOut();
    void PopOut();
    void Land();
    void PointToGoober();
    void HideArrow();
    void PickupNow();
    void ShowText();
    void Flash();
    void PickupGraphicLoaded();
    void Finish();
    void Open();
    void MoveTo(engine::Drawable& layer);
    engine::Drawable& ShownGraphic() const;
    void MoveX(float x) { SetXYUnrounded(x, Y()); }
    void MoveY(float y) { SetXYUnrounded(X(), y); }
    void Fade(float alpha) { SetAlpha(std::min(1.0f, alpha)); }
    void Turn(float angle);

    Ref<GooberData> data;
    GooberManager* manager = nullptr;
    const Ref<engine::Drawable> graphic;
    const Ref<engine::Drawable> pickupGraphic;
    Ref<engine::Drawable> arrow; // made when first needed
    Ref<engine::Drawable> flash;
    const Ref<FloatText> floatText;
    const Ref<engine::BounceTween> bounce;
    engine::SimpleTween tweenX;
    engine::SimpleTween tweenY;
    engine::SimpleTween turnTween;
    engine::SimpleTween scaleTween;
    engine::SimpleTween arrowTween;
    engine::SimpleTween flashTween;
    engine::SimpleTimer delayTimer;
    Weak<engine::Drawable> hiddenFrom; // the layer it comes back to
    State state = State::Waiting;
    bool active = false;
    bool shown = true;
    float popScale = 1;
    float movedGround = 0; // less than a pixel, not yet applied
};

}
