#pragma once

#include "game/battle/forward.h"
#include "game/names.h"

namespace game
{

// Developers' tools. Each opens itself once and closes itself; a second call finds it open.
class ProjectileDesigner : public base::Object
{
public:
    static void Show(OstvarsGameController& controller);
};

}
