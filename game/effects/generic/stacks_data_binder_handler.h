#pragma once

#include "game/effects/core/active_effect_key_handler.h"

namespace game
{

// Keeps an effect's stacks in a statistic.
class StacksDataBinderHandler : public ActiveEffectKeyHandler
{
public:
    // Writes what a background party has gathered into the account's statistics, before the party is saved.
    static void SaveBGStacksForGameInstance(std::int32_t partyID);
};

}
