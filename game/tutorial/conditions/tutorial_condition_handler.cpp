/*
 * Counts waits and calls Listen only when the count leaves or returns to zero; a stop without a
 * wait changes nothing.
 */
#include "game/tutorial/conditions/tutorial_condition_handler.h"

namespace game
{

void TutorialConditionHandler::Init(OstvarsGameController& to, Callback<void()> changed)
{
    party = &to;
    onConditionUpdate = std::move(changed);
}

void TutorialConditionHandler::WaitOnCondition()
{
    if (++waiting == 1)
        Listen(true);
}

void TutorialConditionHandler::StopWaitOnCondition()
{
    if (waiting > 0 && --waiting == 0)
        Listen(false);
}

}
