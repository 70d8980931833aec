/*
 * Holds small types shared by dialogs: two enums and two plain records without behaviour.
 */
#pragma once

#include "game/names.h"

namespace game
{

enum class HeroSelectType {
    // Being first, this is the value of a zero-initialised HeroSelectType.
    Unknown,
    Blacksmith,
    Respec,
    Trials,
    LegendaryPotion,
    PotionOfPolish,
    Pigment,
    GoldenPotionOfPolish
};

enum class HeroSelectorDisplayType { LargeHero, Portrait };

// The size of a dialog whose text scrolls.
struct ScrollingParams {
    // Both sizes are 0 until set.
    std::int32_t Width = 0;
    std::int32_t Height = 0;
};

// By hero.
struct FormationSaveEditData {
    Dictionary<std::int32_t, std::vector<std::int32_t>> Specs;
    Dictionary<std::int32_t, std::vector<std::int32_t>> Feats;
};

}
