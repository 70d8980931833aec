#pragma once

#include "game/names.h"
#include "game/visuals/forward.h"

namespace game
{

using ProjectileMaker = Ref<Projectile> (*)();

// The classes of projectiles by the names that attacks give them. A new class needs a row here.
class ProjectileTable
{
public:
    static ProjectileMaker Find(Symbol name); // or none
    static const Dictionary<Symbol, ProjectileMaker>& All();
};

}
