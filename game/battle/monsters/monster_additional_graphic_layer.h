#pragma once

#include "base/subscriptions.h"
#include "engine/display/node/display_tree.h"
#include "game/battle/forward.h"
#include "game/defs/battle/monster_def.h"
#include "game/names.h"

namespace game
{

// A further picture of a monster, in its own depth. It shows the same sequence and frame as the monster's graphic and
// moves with it. The monster has it from a pool.
class MonsterAdditionalGraphicLayer : public engine::Drawable
{
public:
    void Init(const AdditionalLayer&, Monster&);
    void UpdateFrame(bool force);
    void HoldInPlace(bool); // false: it follows the monster
    void Clear();

private:
    void MonsterGraphicLoaded() { UpdateFrame(true); }
    void SequenceChanged() { UpdateFrame(false); }

    Weak<Monster> monster;
    AdditionalLayer def;
    base::Subscriptions listen;
};

}
