#pragma once

#include "engine/display/forward.h"
#include "game/names.h"

namespace game
{

// A window whose buttons a chat may press. A field of its owner.
class TwitchPlaysInstrumentedWindow : public base::Object
{
public:
    void Open(std::vector<Ref<engine::Drawable>> buttons); // does nothing unless a chat plays; again with other buttons
    void Close() { OnClose(); }

    std::vector<Ref<engine::Drawable>> TwitchButtons; // in the order of their numbers
    bool DeregisterOnClick = false; // the first click is the last
    Callback<void()> OnClose; // set while it is registered
};

}
