#pragma once

#include "game/battle/forward.h"
#include "game/battle/heroes/forward.h"
#include "game/battle/heroes/target_info.h"
#include "game/defs/forward.h"
#include "game/names.h"

namespace game
{

using Monsters = std::span<Monster* const>;

// Chooses and keeps the targets of an attack, which owns it.
class MonsterTargetSource : public base::Object
{
public:
    MonsterTargetSource(AttackDef&, Area&, HeroAttackInstance&);
    std::vector<Ref<TargetInfo>> Targets() const; // a copy
    std::vector<Monster*> GetMonsters() const; // in order, without the gone
    std::int32_t AliveTargetCount() const;
    std::int32_t TotalGenerated() const;
    // Adds targets as far as its number allows.
    void UpdateTargetList(Monsters except = {}, bool includeExceptIfNone = false);
    std::vector<Ref<TargetInfo>> GetNewTargets(Monsters except = {}) const; // the same, gives those added
    void Reset(); // empties and chooses anew next time
    void ClearTargets(); // only empties, so no new base targets come
    void AddManualBaseTarget(Monster&, double share); // at once, counts as chosen (1: full damage)
    // First at the next update, if alive.
    void AddSpecificTarget(Monster*, double share, std::optional<HitStun> = {});
    std::optional<AttackTarget> OverrideAttackTarget;
    AttackTarget GetAttackTarget() const;
    AttackTarget DefaultAttackTarget() const;
    // Offers each monster around `centre` that isn't a target yet. `put` says whether it took it.
    void GetAOETargets(
        Vector2 centre, float radius, const std::function<bool(MonsterTarget&, float distance)>& put) const;
    std::vector<MonsterTarget*> GetLineTargets(Vector2 start, Vector2 end, float distance, bool stopAtTarget) const;
    std::vector<MonsterTarget*> GetRectTargets(Vector2 start, Rect) const;
    // Nothing is added to its targets.
    std::vector<MonsterTarget*> GetConeTargets(
        Vector2 origin, Vector2 target, float degrees, float distance, float padding) const;
    void GetLineTargets(std::vector<MonsterTarget*>& found, Monsters candidates, Vector2 start, Vector2 end,
        float distance, bool stopAtTarget);
    void GetRectTargets(std::vector<MonsterTarget*>& found, Monsters candidates, Vector2 start, Rect);
    void GetConeTargets(std::vector<MonsterTarget*>& found, Monsters candidates, Vector2 origin, Vector2 target,
        float degrees, float distance, float padding);
    // The same among the candidates, added to found.
    void GetBeamTargets(std::vector<MonsterTarget*>& found, Monsters candidates, Vector2 characterOrigin,
        Vector2 beamOrigin, Vector2 target, float distance, bool stopAtTarget);
};

}
