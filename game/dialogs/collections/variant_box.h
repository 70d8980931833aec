#pragma once

#include "engine/display/text/uniform_scaled_graphic.h"
#include "game/defs/forward.h"
#include "game/names.h"
#include "game/widgets/hover_tip.h"

namespace game
{

class Checkmark;
class SimpleSquare;

// The framed picture of an adventure, which tells its name. Some show that there is nothing, or nothing to see yet.
class VariantBox : public engine::Drawable
{
public:
    VariantBox();
    void Init(const AdventureDef& adventure);
    void Init(std::int32_t graphicID); // 0: an empty frame
    void ShowNothing();
    void ShowHidden(std::string_view why);
    void MarkComplete();
    void Layout(std::int32_t width, std::int32_t height);
    float Width() const override { return size.x; }
    float Height() const override { return size.y; }

private:
    void Show(std::int32_t graphicID, std::string_view description, float part);

    Ref<SimpleSquare> frame;
    Ref<engine::UniformScaledGraphic> picture;
    Ref<Checkmark> checkmark;
    HoverTip tip;
    float pictureSize = 1; // as part of the box
    Vector2 size;
};

}
