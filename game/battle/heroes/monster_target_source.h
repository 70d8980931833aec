#pragma once

#include "base/slab_vector.h"
#include "game/battle/area_types.h"
#include "game/battle/forward.h"
#include "game/battle/heroes/forward.h"
#include "game/battle/heroes/hero_attack_instance.h"
#include "game/battle/heroes/target_info.h"
#include "game/defs/forward.h"
#include "game/names.h"

namespace game
{

// Chooses and keeps the targets of an attack, which owns it.
class MonsterTargetSource : public base::Object
{
public:
    MonsterTargetSource(AttackDef&, Area&, HeroAttackInstance&);
    using TargetInfos = base::SlabVector<Ref<TargetInfo>>;
    const TargetInfos& Targets() const { return targets; }
    MonsterList GetMonsters() const; // in order, without the gone
    std::int32_t AliveTargetCount() const;
    std::int32_t TotalGenerated() const;
    // Adds targets as far as its number allows.
    void UpdateTargetList(Monsters except = {}, bool includeExceptIfNone = false);
    std::vector<Ref<TargetInfo>> GetNewTargets(Monsters except = {}); // the same, gives those added
    void Reset(); // empties and chooses anew next time
    void ClearTargets(); // only empties, so no new base targets come
    void AddManualBaseTarget(Monster&, double share); // at once, counts as chosen (1: full damage)
    void AddManualBasePoint(Vector2); // the same, if there is nobody to aim at
    // First at the next update, if alive.
    void AddSpecificTarget(Monster*, double share, std::optional<HitStun> = {});
    std::optional<AttackTarget> OverrideAttackTarget;
    AttackTarget GetAttackTarget() const;
    AttackTarget DefaultAttackTarget() const;

    // The searches below leave out monsters that are targets already, and don't add any.

    // Offers each monster around `centre` to `put`, which says whether it took it.
    void GetAOETargets(Vector2 centre, float radius, const std::function<bool(MonsterTarget&, float distance)>& put);
    std::vector<MonsterTarget*> GetLineTargets(Vector2 start, Vector2 end, float distance, bool stopAtTarget);
    std::vector<MonsterTarget*> GetRectTargets(Vector2 start, Rect);
    std::vector<MonsterTarget*> GetConeTargets(
        Vector2 origin, Vector2 target, float degrees, float distance, float padding);
    // The same among these candidates; appends to `found`.
    void GetLineTargets(std::vector<MonsterTarget*>& found, Monsters candidates, Vector2 start, Vector2 end,
        float distance, bool stopAtTarget);
    void GetRectTargets(std::vector<MonsterTarget*>& found, Monsters candidates, Vector2 start, Rect);
    void GetConeTargets(std::vector<MonsterTarget*>& found, Monsters candidates, Vector2 origin, Vector2 target,
        float degrees, float distance, float padding);
    void GetBeamTargets(std::vector<MonsterTarget*>& found, Monsters candidates, Vector2 characterOrigin,
        Vector2 beamOrigin, Vector2 target, float distance, bool stopAtTarget);

private:
    struct SpecificTarget {
        Ref<MonsterTarget> Target;
        double Share;
        std::optional<HitStun> Stun;
    };
    void AddTarget(MonsterTarget&, double share, std::optional<HitStun> = {});
    void AddBaseTargets(AttackTarget, Monsters except, bool includeExceptIfNone);
    void AddNearbyTargets();
    bool IsTarget(const MonsterTarget&) const;
    float LeftEnd() const;
    MonsterList Candidates() const;
    template <class Inside>
    void Find(std::vector<MonsterTarget*>& found, Monsters candidates, const Inside&);

    AttackDef& attackDef;
    Area& area;
    FormationCharacter* const character;
    const std::int32_t numTargets;
    std::int32_t baseTargetsGenerated = 0;
    std::int32_t totalGenerated = 0;
    TargetInfos targets;
    std::vector<SpecificTarget> specificTargets;
    std::vector<double> nearbyShares; // of the damage, for targets that are still to be found
};

}
