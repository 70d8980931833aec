#pragma once

#include "game/effects/keys/base_active_effect_key_handler.h"
#include "game/hud/forward.h"

namespace game
{

// Shows a key with "buff_box" in its data as a box above the battle. Several may share one.
class EffectKeyBuffBoxHandler : public BaseActiveEffectKeyHandler
{
protected:
    void AddEffect() override;
    void RemoveEffect() override;

private:
    void AddBox();
    void UpdateBox();
    Symbol BoxName() const;
    bool IsShared() const;

    Weak<ActiveBuffBox> box;
    bool isWanted = false;
    // Whether this handler counts as a user of the shared box, even if the bar has removed the box.
    bool isCounted = false;
};

}
