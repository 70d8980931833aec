#pragma once

#include "game/battle/heroes/forward.h"
#include "game/names.h"

namespace game
{

// Keeps an attack in use while its damage goes on after the figure's run: a field or a captured value, no Object. A
// copy holds it too. When the last one is gone the attack is let go with it.
class HeldAttack
{
public:
    explicit HeldAttack(HeroAttackInstance* = nullptr);
    HeldAttack(const HeldAttack& other) : HeldAttack(other.Get()) { }
    HeldAttack& operator=(HeldAttack other) noexcept
    {
        std::swap(attack, other.attack);
        return *this;
    }
    ~HeldAttack() { LetGo(); }

    HeroAttackInstance* Get() const { return attack; } // none when it was let go, or ended by force
    // Call them only while Get() isn't none.
    HeroAttackInstance& operator*() const { return *attack; }
    HeroAttackInstance* operator->() const { return &*attack; }

    void LetGo();

private:
    Weak<HeroAttackInstance> attack;
};

}
