#pragma once

#include "base/subscriptions.h"
#include "engine/display/node/drawable.h"
#include "game/dialogs/forward.h"
#include "game/names.h"
#include "game/user/forward.h"

namespace game
{

class CurrencyBox;

// The remaining time of an event, and what the player has for it.
class EventStatusDisplay : public engine::Drawable
{
public:
    EventStatusDisplay();
    void Init(SpecialEventHandler& event); // listens until Close
    void Close() { listenWhileShown.Clear(); }
    void Update(float elapsed);
    void Layout(const Rect& area); // spread over its width

private:
    void TokensChanged();

    Ref<EventTimerDisplay> timeLeft;
    Ref<CurrencyBox> tokens;
    Ref<CurrencyBox> favor;
    SpecialEventHandler* event = nullptr;
    base::Subscriptions listenWhileShown;
};

}
