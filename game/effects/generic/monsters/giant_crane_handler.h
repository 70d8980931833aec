#pragma once

#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

// The party rides on a giant crane: the heroes stand, the land passes, and they stay where they are from area to area.
class GiantCraneHandler : public BaseActiveEffectKeyHandler
{
protected:
    void AddEffect() override;
    void RemoveEffect() override;

private:
    void SetBackgroundSpeed();
    void StayInTransition(Callback<void()> done);
    void StayVisible();

    Ref<engine::Drawable> crane;
};

}
