#pragma once

#include "game/names.h"

// Where drops fly: points on the screen in the interface of the party that is shown, whichever party they belong to.
// The upper left corner while there is no interface.
namespace game::DropTargets
{

Vector2 Gold();
Vector2 Gems();
Vector2 Chests();
Vector2 QuestItems();
Vector2 TimeGatePieces();
Vector2 EventTokens(std::int32_t eventID);
Vector2 CorruptedGems(std::int32_t eventID);
Vector2 EffectBuffs();

}
