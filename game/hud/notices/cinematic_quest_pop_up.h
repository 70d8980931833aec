#pragma once

#include "engine/display/node/drawable.h"
#include "engine/ui/gamepad/gamepad_button.h"
#include "engine/ui/gamepad/i_gamepad_element_owner.h"
#include "game/defs/forward.h"
#include "game/names.h"

namespace game
{

// The band across the screen that announces an area's quest. The owner adds it before Show; it removes itself.
class CinematicQuestPopUp : public engine::Drawable, public engine::IGamepadElementOwner
{
public:
    CinematicQuestPopUp();
    void Show(QuestDef&, Callback<void()> onFinish);
    void Layout(std::int32_t width, std::int32_t height);

    base::Object& AsObject() override { return *this; }
    engine::GamepadPriority GetGamepadPriority() const override { return engine::GamepadPriority::Cinematic; }
};

}
