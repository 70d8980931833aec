#pragma once

#include "game/battle/forward.h"
#include "game/effects/core/active_effect_key_handler.h"
#include "game/names.h"

namespace game
{

// Blocks its key while its "active_condition" doesn't hold.
class ActiveConditionHandler : public ActiveEffectKeyHandler
{
public:
    bool CheckCondition(Monster* target = nullptr); // asked at each hit; may spend points
};

}
