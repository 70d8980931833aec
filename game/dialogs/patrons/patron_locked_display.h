#pragma once

#include "engine/display/node/display_tree.h"
#include "game/app/forward.h"
#include "game/defs/forward.h"
#include "game/names.h"

namespace engine
{
enum class GamepadButton : std::int32_t;
enum class GamepadButtonMode : std::int32_t;
}

namespace game
{

class PatronLockedDisplay : public engine::Drawable
{
public:
    void Init(QuellaneGameInstance&, PatronDef&, Callback<void()> onUnlock);
    void Layout(std::int32_t width, std::int32_t height);
    bool OnGamepadButton(engine::GamepadButton button, engine::GamepadButtonMode mode);
};

}
