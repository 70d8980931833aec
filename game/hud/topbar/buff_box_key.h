/*
 * Pairs a box type with a symbol; Type starts as Unknown, the first enumerator.
 */
#pragma once

#include "game/names.h"

namespace game
{

enum class BuffBoxType { Unknown, Potions, TikkorAuto, Event, Seasons, Buff, Trials, GameRule, Effect, Area };

struct BuffBoxKey {
    BuffBoxType Type{};
    Symbol SubType;
};

}
