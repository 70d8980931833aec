#pragma once

#include "engine/display/drawable_button.h"
#include "game/names.h"
#include "game/user/forward.h"

namespace game
{

class EventStatusDisplay;

// Above an event's dialog: its title, how long it lasts, what the player has for it, and help.
class EventDialogTopBar : public engine::Drawable
{
public:
    static constexpr Vector2 FixedSize{810, 60};

    EventDialogTopBar();
    void Init(SpecialEventHandler& event); // listens until Close
    void Close();
    void Update(float elapsed);
    void ShowFAQ();
    Callback<void()> OnClose;

private:
    void CloseClicked() { OnClose(); }

    Ref<engine::UniformScaledGraphic> title;
    Ref<EventStatusDisplay> status;
    Ref<engine::UniformScaledGraphic> infoIcon;
    Ref<engine::DrawableButton> infoButton;
    Ref<engine::DrawableButton> closeButton;
    SpecialEventHandler* event = nullptr;
};

}
