#pragma once

#include "engine/display/node/display_tree.h"
#include "engine/ui/gamepad/i_gamepad_element_owner.h"
#include "game/names.h"

namespace game
{

// A page of a dialog, shown by a PanelHolder. Its gamepad elements are all that it shows, unless it says otherwise.
class DialogPanel : public engine::Drawable, public engine::IGamepadElementOwner
{
public:
    base::Object& AsObject() override { return *this; }
    // Fills it anew, before each layout; what begins here (listening, timers) ends in Hide.
    virtual void Show() = 0;
    virtual void Layout(std::int32_t width, std::int32_t height) = 0;
    virtual void Hide() { }
    virtual void Update(float) { } // in each pass while it is shown
    virtual std::string Title() const { return {}; } // for the frame while it is shown; empty: the frame keeps its own

    engine::GamepadElements GetAllGamepadElements() const override;
    engine::IGamepadElement* GetDefaultGamepadElement() const override; // the first
};

}
