#pragma once

#include "game/battle/formation/forward.h"
#include "game/names.h"
#include "game/visuals/projectiles/lines/striking_ray.h"
#include "game/visuals/projectiles/projectile.h"

namespace game
{

// A monster's hook on a chain. It flies over the attacked hero and up to two columns behind him, waits there, and hits
// all heroes on its line when it is back. The monster's figure may hold still meanwhile.
class ThrowHook : public Projectile
{
public:
    void SetDetails(const Json&) override;
    void Go(OstvarsGameController&, Target&, engine::Drawable& parent, Callback<void()> = {}) override;

protected:
    float ComputeTimeToTarget(Vector2 start, Vector2 end) override;
    void Show() override;
    void Hide() override;
    void UpdateMove(float val) override;
    void MoveComplete() override;
    void ImpactComplete() override { }
    void Finished() override;

private:
    void FindTargets(Vector2 direction, const FormationSlot& first);
    void Throw(float part);
    void Freeze(engine::Drawable& thrower) { thrower.stop(); }
    void Release(std::int32_t& frame);

    Ref<MonsterTarget> thrower; // the thrower's life at the time of the throw
    std::vector<Ref<CharacterTarget>> caught;
    Vector2 landing;
    float tossTime = 0.6f; // parts of the time
    float pullTime = 0.8f;
    std::int32_t throwSequence = 0; // of the monster's figure
    std::int32_t waitFrame = -1; // there it stops until the hook comes back
    std::int32_t holdFrame = -1; // there until the end
    RayLook chainLook;
    Vector2 hookChainOffset; // on the hook
    Vector2 startPosChainOffset;
    Ref<StrikingRay> chain; // of this flight; none in headless parties
};

}
