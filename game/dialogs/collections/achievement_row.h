#pragma once

#include "engine/display/node/drawable.h"
#include "engine/ui/gamepad/i_gamepad_element.h"
#include "game/names.h"

namespace game
{

// Base of what stands in the list of achievements: boxes, and headers of their categories.
class AchievementRow : public engine::Drawable, public engine::IGamepadElement
{
public:
    base::Object& AsObject() override { return *this; }
};

}
