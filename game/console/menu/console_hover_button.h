#pragma once

#include "engine/display/node/drawable.h"
#include "engine/ui/gamepad/i_gamepad_element.h"
#include "game/names.h"

namespace game
{

// A text that becomes larger, between two arrows, while it is selected.
class ConsoleHoverButton : public engine::Drawable, public engine::IGamepadElement
{
public:
    base::Object& AsObject() override { return *this; }
    void SetText(std::string_view text, std::string_view unselectedFont, std::string_view selectedFont);
    void Layout(float scale);
    float ActualWidth() const; // the same for both states
    float ActualHeight() const;
    Callback<void()> OnClick;
    bool OnGamepadSelectionChanged(bool selected) override;
};

}
