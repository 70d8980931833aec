#pragma once

#include "game/names.h"

// The points on the screen to which drops fly. They lie in the interface of the party that is shown, whichever party
// the drops belong to. The upper left corner while there is no interface.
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
