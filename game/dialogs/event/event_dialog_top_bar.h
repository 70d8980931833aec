#pragma once

#include "base/subscriptions.h"
#include "engine/display/drawable_button.h"
#include "game/dialogs/event/event_timer_display.h"
#include "game/names.h"
#include "game/user/forward.h"

namespace game
{

class CurrencyBox;

// Above an event's dialog: its title, how long it lasts, what the player has for it, and help.
class EventDialogTopBar : public engine::Drawable
{
public:
    static constexpr Vector2 FixedSize{810, 60};

    EventDialogTopBar();
    void Init(SpecialEventHandler& event); // listens until Close
    void Close() { listenWhileShown.Clear(); }
    void Update(float elapsed);
    void ShowFAQ();
    Callback<void()> OnClose;

private:
    void Layout();
    void TokensChanged();
    void CloseClicked() { OnClose(); }

    Ref<engine::UniformScaledGraphic> title;
    Ref<EventTimerDisplay> timeLeft;
    Ref<CurrencyBox> tokens;
    Ref<CurrencyBox> favor;
    Ref<engine::UniformScaledGraphic> infoIcon;
    Ref<engine::DrawableButton> infoButton;
    Ref<engine::DrawableButton> closeButton;
    SpecialEventHandler* event = nullptr;
    base::Subscriptions listenWhileShown;
};

}
