#pragma once

#include "engine/display/text/uniform_scaled_graphic.h"
#include "game/defs/forward.h"
#include "game/names.h"

namespace game
{

class Checkmark;
class SimpleSquare;

// A special reward as a small box, with its name and kind below, or just its picture.
class RewardItemBox : public engine::Drawable
{
public:
    RewardItemBox();
    void Init(const AdventureRewardData& reward, bool claimed, bool showText);
    void Layout(float size); // of the box
    float Width() const override { return size.x; }
    float Height() const override { return size.y; }

private:
    Ref<SimpleSquare> frame;
    Ref<engine::UniformScaledGraphic> picture;
    Ref<Checkmark> checkmark;
    Ref<engine::Drawable> name;
    Ref<engine::Drawable> kind;
    Vector2 size;
};

}
