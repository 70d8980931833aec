/*
 * Declares a drawable made of a button and an icon, with one click callback, offsets and a common
 * layout size; the icon can be set by number or by name.
 */
#pragma once

#include "engine/display/forward.h"
#include "engine/display/node/display_tree.h"
#include "game/names.h"

namespace engine
{
/* A declaration is enough here, since Icon only returns a reference. */
class UniformScaledGraphic;
}

namespace game
{

class ButtonWithIcon : public engine::Drawable
{
public:
    Callback<void()> OnClick;
    void SetButtonBG(std::string_view);
    void SetIcon(std::int32_t id, std::int32_t width, std::int32_t height);
    void SetIcon(std::string_view name, std::int32_t width, std::int32_t height);
    void SetXOffset(std::int32_t);
    void SetYOffset(std::int32_t);
    void Layout(std::int32_t width, std::int32_t height);
    engine::DrawableButton& Button();
    engine::UniformScaledGraphic& Icon();
};

}
