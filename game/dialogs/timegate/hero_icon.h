/*
 * Joins a drawable and a gamepad element, so that one tooltip serves both the pointer and the
 * gamepad's selection.
 */
#pragma once

#include "engine/display/node/drawable.h"
#include "engine/ui/gamepad/i_gamepad_element.h"
#include "game/battle/heroes/forward.h"
#include "game/defs/forward.h"
#include "game/names.h"
#include "game/widgets/hover_tip.h"

namespace engine
{
class UniformScaledGraphic;
}

namespace game
{

// A hero's portrait in a small box, with his tooltip.
class HeroIcon : public engine::Drawable, public engine::IGamepadElement
{
public:
    HeroIcon();
    void Init(const Hero& hero);
    void Layout(float side);
    bool OnGamepadSelectionChanged(bool selected) override;

private:
    void Describe(ToolTipData& toolTip);

    Ref<engine::Drawable> background;
    Ref<engine::UniformScaledGraphic> portrait;
    HoverTip tip;
    // Null until Init, and Describe reads it unchecked: Init has to come before the tooltip can
    // show.
    HeroDef* hero = nullptr;
};

}
