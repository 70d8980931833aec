#pragma once

#include "engine/display/node/drawable.h"
#include "engine/ui/gamepad/i_gamepad_element.h"
#include "game/defs/forward.h"
#include "game/names.h"

namespace game
{

class AchievementBox;
class AchievementHeader;

// Base of what stands in the list of achievements: boxes, and headers of their categories.
class AchievementRow : public engine::Drawable, public engine::IGamepadElement
{
public:
    base::Object& AsObject() override { return *this; }

    // All lists share their rows.
    static Ref<AchievementBox> LendBox(AchievementDef& achievement, Vector2 size);
    static Ref<AchievementHeader> LendHeader(); // to be filled and laid out by the list
    static void Return(AchievementRow* row);
};

}
