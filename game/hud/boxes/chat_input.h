#pragma once

#include "engine/display/forward.h"
#include "engine/display/node/drawable.h"
#include "game/names.h"

namespace game
{

// The input line of the chat. A click begins it, a press anywhere ends it.
class ChatInput : public engine::Drawable
{
public:
    ChatInput();
    void Layout(std::int32_t width, std::int32_t height);
    void Disconnected(); // offers to connect again
    Callback<void(const std::string&)> OnMessage;
    Callback<void()> OnReconnect;

private:
    void Activate();
    void Deactivate();
    void HandleGuiEvent();
    void Reconnect();

    Ref<engine::Drawable> background;
    Ref<engine::Drawable> window; // a long text ends at its edges
    Ref<engine::Drawable> shownText;
    Ref<engine::DrawableButton> reconnectButton;
    std::string typed;
    bool active = false;
};

}
