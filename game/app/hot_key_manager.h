#pragma once

#include "game/battle/forward.h"
#include "game/names.h"

namespace game
{

class HotKeyManager : public base::Object
{
public:
    bool Enabled = false; // clear it while the player types, set it again
    void Init(OstvarsGameController&);
    void Update(float elapsed);
    bool CheckForCloseDialog() const;
};

}
