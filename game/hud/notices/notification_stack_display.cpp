/*
 * Stacks notices upwards from y = -60: above a picture 50 high, the next goes to -60 - (50 + 5) =
 * -115.
 */
#include "game/hud/notices/notification_stack_display.h"

#include "game/hud/notices/notice.h"

namespace game
{

namespace
{

constexpr float spacing = 5, lowest = -60;

}

void NotificationStackDisplay::Place()
{
    float y = lowest;
    for (Notice* const notice : notices) {
        notice->SetParentStack(this, true);
        notice->SetY(y);
        y -= notice->Picture().Height() + spacing;
    }
}

}
