#pragma once

#include "game/hud/notices/notice_stack.h"

namespace game
{

// Notices in a column at the side of the battle screen, from its origin upwards. Owned by the UIController.
class NotificationStackDisplay : public NoticeStack
{
public:
    explicit NotificationStackDisplay(OstvarsGameController& controller) : NoticeStack(controller) { }

private:
    void Place() override;
};

}
