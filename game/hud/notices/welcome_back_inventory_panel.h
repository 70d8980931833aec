#pragma once

#include "engine/display/node/drawable.h"
#include "game/names.h"

namespace engine
{
class UniformScaledGraphic;
}

namespace game
{

// A square of the welcome back: what was found, and how many.
class WelcomeBackInventoryPanel : public engine::Drawable
{
public:
    explicit WelcomeBackInventoryPanel(std::string_view amount);
    void Layout(float size);
    engine::UniformScaledGraphic& Icon() const { return *icon; } // the panel's maker sets the graphic

private:
    Ref<engine::Drawable> background;
    Ref<engine::UniformScaledGraphic> icon;
    Ref<engine::Drawable> banner;
    Ref<engine::Drawable> text;
};

}
