#pragma once

#include "game/hud/notices/notice_stack.h"

namespace game
{

// The row of tiles below the top bar, which owns it, from its origin to the left. Those that can't be closed come
// first, by priority; the others share the rest of the room by chance. A tile that finds none waits.
class TopNotificationStackDisplay : public NoticeStack
{
public:
    explicit TopNotificationStackDisplay(OstvarsGameController&);
    void Layout(std::int32_t width); // as many as fit are shown
    void AddNotification(Notice&) override; // not before the first reset

private:
    void Place() override;

    std::size_t room = 4;
};

}
