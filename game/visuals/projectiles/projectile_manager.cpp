/*
 * Turns a name into a flying projectile and takes the projectile back after it has landed. Each
 * name has a pool of its own, made at its first shot, so looks made for different names don't mix.
 * A shot is set up in the order SetShot, SetDetails, Go, and the callback given to Go ends the
 * cycle.
 */
#include "game/visuals/projectiles/projectile_manager.h"

#include "base/log.h"
#include "base/text.h"
#include "game/battle/heroes/hero_attack_instance.h"
#include "game/battle/heroes/queued_damage_helper.h"
#include "game/battle/heroes/target.h"
#include "game/visuals/projectiles/projectile_table.h"

namespace game
{

Projectile& ProjectileManager::FireProjectile(OstvarsGameController& controller, Symbol name, Vector2 from,
    engine::Drawable& layer, Target& target, const ProjectileShot& shot)
{
    Ref<Kind>& known = kinds[name];
    if (!known) {
        ProjectileMaker make = ProjectileTable::Find(name);
        if (!make) {
            // Logged once for a name, as the kind made below stays under it.
            base::Log::Warning(base::Concat("no projectile is called \"", name, "\""));
            make = ProjectileTable::Find("empty"_sym);
        }
        known = New<Kind>(make);
    }
    // A reference of its own: a shot fired during Go may change the dictionary that `known` points
    // into.
    const Ref<Kind> kind = known;
    const Ref<Projectile> projectile = kind->pool.GetNextObject();
    kind->lastFired = projectile;
    projectile->SetShot(shot);
    projectile->SetPosition({std::trunc(from.x), std::trunc(from.y)});
    projectile->SetDetails(shot.Details);
    projectile->Go(controller, target, layer,
        Bind(this,
            [kind = Weak<Kind>(kind), flying = projectile.Get(), aim = Ref<Target>(&target), done = shot.OnComplete] {
                const Ref<Projectile> landed = flying;
                done(aim, *landed);
                landed->SetShot({}); // what its callbacks hold is free now
                // Last, so that a shot fired by `done` can't be given this same object.
                if (kind)
                    kind->pool.ReturnObject(landed);
            }));
    return *projectile;
}

std::int32_t ProjectileManager::GetGraphicIDForProjectile(Symbol name) const
{
    const Ref<Kind>* kind = kinds.Find(name);
    return kind && (*kind)->lastFired ? (*kind)->lastFired->ProjectileGraphicID() : 0;
}

}
