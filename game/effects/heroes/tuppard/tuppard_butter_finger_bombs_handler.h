#pragma once

#include "engine/core/simple_timer.h"
#include "game/battle/formation/forward.h"
#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

// Now and then each of its targets drops a bomb, which rolls towards another slot and explodes there.
class TuppardButterFingerBombsHandler : public BaseActiveEffectKeyHandler
{
protected:
    void AddEffect() override;

private:
    void Tick();
    void DropBomb(FormationSlot&);

    engine::SimpleTimer timer;
};

}
