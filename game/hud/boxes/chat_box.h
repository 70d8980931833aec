#pragma once

#include "engine/display/node/drawable.h"
#include "game/battle/forward.h"
#include "game/names.h"
#include "game/server/forward.h"

namespace game
{

class ChatAvoidRegion : public base::Object
{
public:
    Rect Rectangle;
};

class ChatBox : public engine::Drawable
{
public:
    explicit ChatBox(OstvarsGameController&);
    void Layout(std::int32_t width, std::int32_t height);
    void AddChatAvoidRegion(ChatAvoidRegion&);
    void RemoveChatAvoidRegion(ChatAvoidRegion&);
    void CheckAvoidRegions(); // after moving one
    void PopIn();
    void PopOut();
    bool IsPoppedOut() const;
    Callbacks<void()> PoppedOut;
    void Connect();
    void Disconnect();
    ChatHandler& GetChatHandler();
};

}
