/*
 * Holds a list of effects, two flags and an optional list of monster ids.
 */
#pragma once

#include "game/defs/forward.h"
#include "game/names.h"

namespace game
{

struct EffectsWhenMonsterKilledInfo {
    bool NeedsHero = false;
    bool Random = false;
    std::vector<Ref<EffectDef>> Effects;
    std::optional<std::vector<std::int32_t>> MonsterIds; // none: all
};

}
