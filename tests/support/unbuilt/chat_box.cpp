/*
 * Gives the chat box empty bodies: it connects to nothing, lays out nothing and reports that it is
 * not popped out.
 */
#include "game/hud/boxes/chat_box.h"

#include "tests/support/unbuilt/unbuilt.h"

namespace game
{

UNBUILT ChatBox::ChatBox(OstvarsGameController&) { }
UNBUILT void ChatBox::Layout(std::int32_t, std::int32_t) { }
UNBUILT bool ChatBox::IsPoppedOut() const
{
    return false;
}
UNBUILT void ChatBox::PopIn() { }
UNBUILT void ChatBox::Connect() { }
UNBUILT void ChatBox::Disconnect() { }

}
