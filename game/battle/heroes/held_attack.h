#pragma once

#include "game/battle/heroes/forward.h"
#include "game/names.h"

namespace game
{

// Keeps an attack in use while its damage goes on after the figure's run: a field or a captured value, no Object. A
// copy holds it too.
class HeldAttack
{
public:
    explicit HeldAttack(HeroAttackInstance* = nullptr);
    HeroAttackInstance* Get() const; // none when it was let go
    void LetGo();
};

}
