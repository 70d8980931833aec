#pragma once

#include "engine/display/node/display_tree.h"
#include "engine/ui/gamepad/gamepad_button.h"
#include "engine/ui/gamepad/i_gamepad_element_owner.h"
#include "game/names.h"

namespace game
{

class CinematicPopup : public engine::Drawable, public engine::IGamepadElementOwner
{
public:
    base::Object& AsObject() override { return *this; }
    bool CinematicShowing() const;
    engine::GamepadPriority GetGamepadPriority() const override { return engine::GamepadPriority::Cinematic; }
};

}
