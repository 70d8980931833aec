#pragma once

#include "base/singleton.h"
#include "engine/display/forward.h"
#include "engine/foundation/object_pool.h"
#include "game/battle/forward.h"
#include "game/battle/heroes/forward.h"
#include "game/names.h"
#include "game/visuals/forward.h"
#include "game/visuals/projectiles/projectile.h"
#include "game/visuals/projectiles/projectile_shot.h"

namespace game
{

// Fires projectiles by their names, and uses each again after its flight.
class ProjectileManager : public base::Object, public base::Singleton<ProjectileManager>
{
public:
    // An unknown name flies as "empty", which nobody sees: it arrives and calls back as well. It starts at a whole
    // unit.
    Projectile& FireProjectile(OstvarsGameController&, Symbol name, Vector2 from, engine::Drawable& layer, Target&,
        const ProjectileShot& = {});
    std::int32_t GetGraphicIDForProjectile(Symbol name) const; // of the last one fired; 0 for none

private:
    struct Kind : base::Object {
        explicit Kind(Ref<Projectile> (*make)()) : pool(make) { }
        engine::ObjectPool<Projectile> pool;
        Ref<Projectile> lastFired;
    };
    Dictionary<Symbol, Ref<Kind>> kinds;
};

}
