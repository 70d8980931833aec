/*
 * Joins a button and an icon in one node: Init picks the graphics, Layout sizes them, and clicks
 * come out through one callback.
 */
#pragma once

#include "engine/display/forward.h"
#include "engine/display/node/drawable.h"
#include "engine/names.h"

namespace engine
{

class UniformScaledGraphic;

// A button with a picture in the middle of its face.
class DrawableButtonWithIcon : public Drawable
{
public:
    DrawableButtonWithIcon();
    void Init(std::string_view buttonGraphic, std::string_view iconGraphic);
    void Layout(std::int32_t width, std::int32_t height, std::int32_t iconSize);
    Drawable& Background() const;

    Callback<void()> OnClicked;

private:
    // Reads OnClicked at the click, so it can be set or replaced after construction.
    void Clicked() { OnClicked(); }

    Ref<DrawableButton> button;
    Ref<UniformScaledGraphic> icon;
};

}
