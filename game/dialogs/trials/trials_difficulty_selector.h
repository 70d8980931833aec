#pragma once

#include "engine/core/simple_tween.h"
#include "engine/display/forward.h"
#include "engine/display/node/display_tree.h"
#include "game/defs/forward.h"
#include "game/names.h"
#include "game/user/forward.h"

namespace engine
{
class UniformScaledGraphic;
}

namespace game
{

class TrialsSimpleBorder;

// The difficulties' pictures in a row, the chosen one large in the middle. Arrows and the wheel turn it by one.
class TrialsDifficultySelector : public engine::Drawable
{
public:
    TrialsDifficultySelector();
    void Init(UserTrialsHandler& trials); // chooses the highest that is open and can be paid, or else the first
    void Layout(std::int32_t width, std::int32_t height);
    Callback<void(TrialsDifficultyDef&)> OnDifficultySelected;

    void LeftClicked() { Step(-1); }
    void RightClicked() { Step(1); }

private:
    void Step(std::int32_t by);
    void Slide(float part);
    void SlideFinished();
    void Select(std::int32_t index);
    void Place(float middle); // the index, perhaps between two, that stands in the middle
    void WheelTurned();

    Ref<engine::Drawable> mask;
    Ref<engine::Drawable> pictures;
    Ref<TrialsSimpleBorder> border;
    Ref<engine::Drawable> leftOfMiddle; // unseen; a click there is one on the arrow
    Ref<engine::Drawable> rightOfMiddle;
    Ref<engine::DrawableButton> leftArrow;
    Ref<engine::DrawableButton> rightArrow;
    std::vector<Ref<engine::UniformScaledGraphic>> items; // one for each difficulty
    UserTrialsHandler* handler = nullptr;
    engine::SimpleTween slide;
    std::int32_t selected = 0;
    std::int32_t direction = 0; // of the running slide
    std::int32_t queued = 0; // the step after it
    Vector2 size; // of the mask
};

}
