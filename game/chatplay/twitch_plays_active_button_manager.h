#pragma once

#include "engine/display/forward.h"
#include "game/chatplay/forward.h"
#include "game/names.h"

namespace engine
{
class DropShadowText;
}

namespace game
{

// The windows whose buttons a chat may press by number. Each button wears its number; only the newest window hears.
// Owned by the TwitchPlaysHandler.
class TwitchPlaysActiveButtonManager : public base::Object
{
public:
    void RegisterWindow(TwitchPlaysInstrumentedWindow&); // once, until it is removed
    void RemoveWindow(TwitchPlaysInstrumentedWindow&);
    void ForwardClick(std::int32_t index); // from 0

private:
    struct LabeledButton {
        Ref<engine::DropShadowText> Label;
        Ref<engine::Drawable> Button;
    };
    struct Window {
        Ref<TwitchPlaysInstrumentedWindow> Owner;
        std::vector<LabeledButton> Buttons;
    };

    std::vector<Window>::iterator Find(const TwitchPlaysInstrumentedWindow&);

    std::vector<Window> windows; // the newest last
};

}
