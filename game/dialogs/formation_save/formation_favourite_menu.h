/*
 * Declares a popup that puts a question above numbered choices and hands the picked number to the
 * callback given with that showing. It is both a drawable and a gamepad owner, so the same buttons
 * can serve pointer and gamepad.
 */
#pragma once

#include "base/subscriptions.h"
#include "engine/display/drawable_button.h"
#include "engine/display/node/drawable.h"
#include "engine/ui/gamepad/i_gamepad_element_owner.h"
#include "game/names.h"

namespace game
{

// Asks above a save's star which favourite it becomes. A press elsewhere closes it, and a pointer that goes away.
class FormationFavouriteMenu : public engine::Drawable, public engine::IGamepadElementOwner
{
public:
    FormationFavouriteMenu();
    base::Object& AsObject() override { return *this; }
    void Show(const Rect& source, Callback<void(std::int32_t number)> chosen);
    void Close();

    engine::GamepadElements GetAllGamepadElements() const override;
    // The vector must hold a button before a gamepad asks for the default, since front() of an
    // empty one is undefined.
    engine::IGamepadElement* GetDefaultGamepadElement() const override { return buttons.front(); }
    bool OnGamepadOwnerButton(engine::GamepadButton button, engine::GamepadButtonMode mode) override;

private:
    void Choose(std::int32_t number);
    void PressedAnywhere(Vector2 place);
    void PointerMoved(Vector2 place);

    Ref<engine::Drawable> panel;
    Ref<engine::Drawable> question;
    std::vector<Ref<engine::DrawableButton>> buttons;
    Callback<void(std::int32_t)> onChosen;
    base::Subscriptions pointer;
};

}
