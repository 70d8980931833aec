#pragma once

#include "engine/display/forward.h"
#include "engine/names.h"

namespace engine
{

enum class GamepadButton : std::int32_t;

class GamepadSelectorWheelDetails
{
public:
    GamepadSelectorWheelDetails(Ref<Drawable> centerItem, Ref<Drawable> wheelItem, std::int32_t id, bool enabled,
        bool isDefaultItem = false, std::optional<Color> highlight = {});
    void SetCallbacks(Callback<void(std::int32_t id, GamepadButton)> onActivate,
        Callback<void(bool)> onSelectionChange = {},
        Callback<void(Vector2 direction, float thickness)> onLayoutComplete = {});
};

}
