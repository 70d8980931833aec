/*
 * Sorts monsters into grid cells by position.
 */
#include "game/battle/monsters/monster_spatial_hash.h"

#include "tests/support/unbuilt/unbuilt.h"

namespace game
{

UNBUILT MonsterSpatialHash::MonsterSpatialHash(OstvarsGameController&) : SimpleSpatialHash({64, 64}) { }
UNBUILT MonsterSpatialHash::Cell MonsterSpatialHash::TransformPositionToIndex(Vector2 position) const
{
    // The cast drops the fraction: {250, 90} gives cell {2, 0}, and -50 also gives 0.
    return {std::int32_t(position.x / 100), std::int32_t(position.y / 100)};
}

}
