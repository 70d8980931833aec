#pragma once

#include "engine/core/simple_timer.h"
#include "engine/core/simple_tween.h"
#include "engine/display/node/drawable.h"
#include "game/names.h"

namespace engine
{
class UniformScaledGraphic;
}

namespace game
{

// A bright line that sweeps over the frame and the picture of fine loot cards, every few seconds.
class HighTierCardShine : public engine::Drawable
{
public:
    HighTierCardShine();
    void Show(bool onBorder, std::optional<std::int32_t> lootGraphic); // starts it, if there is anything to shine on
    void Stop();
    void SetShineMaskLayer(std::int32_t layer);

private:
    void Start();
    void Resume(); // when its card is on the screen again
    void StartShine();
    void MoveLine(float part);
    void Shone();

    Ref<Drawable> holder;
    Ref<Drawable> mask;
    Ref<Drawable> borderShine;
    Ref<engine::UniformScaledGraphic> lootShine;
    Ref<Drawable> brightLine;
    engine::SimpleTween movement;
    engine::SimpleTimer pause;
    float delay = 1;
};

}
