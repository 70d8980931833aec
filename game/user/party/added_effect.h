#pragma once

#include "game/effects/forward.h"
#include "game/names.h"

namespace game
{

// Why a hero has an effect that the adventure's rules gave it.
enum class AddedEffectType {
    SeatOrHeroAdditionalEffect = 0, // its seat or the hero itself is named for the area
    BlockedHeroEffect = 1 // the hero is blocked
};

struct AddedEffect {
    Ref<game::Effect> Effect;
    AddedEffectType Type{};
};

}
