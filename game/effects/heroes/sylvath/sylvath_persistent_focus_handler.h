#pragma once

#include "game/effects/heroes/sylvath/sylvath_countdown.h"

namespace game
{

class SylvathBattleFocusHandler;

// Gathers stacks as long as her battle focus lasts, and some more at its end.
class SylvathPersistentFocusHandler : public SylvathCountdown
{
protected:
    void AddEffect() override;

private:
    void FocusChanged();
    void Wait();
    void AddStacks(std::int32_t);

    Weak<SylvathBattleFocusHandler> focus;
};

}
