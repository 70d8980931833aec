#pragma once

#include "engine/core/i_gamepad_element.h"
#include "engine/display/text/uniform_scaled_graphic.h"
#include "game/names.h"

namespace game
{

// A tab on the left edge of the event's dialog. The chosen one is larger, and grows out of the dialog.
class EventTab : public engine::Drawable, public engine::IGamepadElement
{
public:
    EventTab();
    base::Object& AsObject() override { return *this; }
    void Init(std::int32_t graphicID, std::int32_t glowID, std::string_view title);
    float TitleWidth() const;
    void SetRoom(float forTitle); // the same for all tabs of a dialog
    void SetActive(bool to);
    void SetGround(Color top, Color bottom); // of the chosen tab: the dialog beside it
    Callback<void()> OnClick; // not of the chosen one

    bool OnGamepadButton(engine::GamepadButton button, engine::GamepadButtonMode mode) override;

private:
    void Layout();
    void Clicked();

    Ref<engine::Drawable> ground;
    Ref<engine::Drawable> frame;
    Ref<engine::UniformScaledGraphic> glow;
    Ref<engine::UniformScaledGraphic> icon;
    Ref<engine::Drawable> title;
    float width; // while it is chosen
    bool isActive = false;
    Color top;
    Color bottom;
};

}
