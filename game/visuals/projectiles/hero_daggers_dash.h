#pragma once

#include "game/names.h"
#include "game/visuals/projectiles/projectile.h"

namespace game
{

class ShirvainArrow : public Projectile
{
public:
    bool IsInitialArrow() const;
    bool WillFireAnotherArrow() const;
    bool HasFiredAnotherArrow() const;
    ShirvainArrow* NextArrow() const;
    Event<void(ShirvainArrow&)> OnFiredNextArrow;
};

}
