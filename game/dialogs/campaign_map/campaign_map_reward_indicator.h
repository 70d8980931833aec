#pragma once

#include "engine/core/simple_timer.h"
#include "engine/core/simple_tween.h"
#include "engine/display/node/drawable.h"
#include "game/defs/forward.h"
#include "game/names.h"

namespace engine
{
class UniformScaledGraphic;
}

namespace game
{

// Points down at a place, with the number of its valuable rewards. While the pointer is over it, it is larger and shows
// them one after the other.
class CampaignMapRewardIndicator : public engine::Drawable
{
public:
    CampaignMapRewardIndicator();
    void Init(std::span<AdventureRewardData* const>); // small again
    bool HasRewards() const { return !pictures.empty(); }
    void ScaleUp();
    void ScaleDown();
    void StopAnimating();

private:
    void ScaleTo(float to);
    void ScaleChanged(float to);
    void ScaledUp();
    void ScaledDown();
    void WaitForNext();
    void ShowNext();
    void Slide(float progress);
    void SlideEnded();
    void Show(std::size_t picture);
    void HidePictures();

    Ref<engine::Drawable> pointer;
    Ref<engine::Drawable> count;
    std::vector<Ref<engine::UniformScaledGraphic>> pictures;
    std::size_t shown = 0; // or sliding in
    std::size_t before = 0; // sliding out
    bool isScaledUp = false;
    engine::SimpleTween scaleTween;
    engine::SimpleTween slideTween;
    engine::SimpleTimer delay;
};

}
