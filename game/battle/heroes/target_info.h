#pragma once

#include "game/battle/heroes/forward.h"
#include "game/names.h"

namespace game
{

struct HitStun {
    float Length = 0; // seconds
    std::int32_t GraphicID = 0;
};

// One target of an attack. The attack's MonsterTargetSource and its animation own it together.
class TargetInfo : public base::Object
{
public:
    explicit TargetInfo(MonsterTarget*, Quad damageModifier = 1, std::optional<HitStun> = {}, HitType = HitType::Direct,
        float normalizedInverseAOEDistance = 1);
    Ref<MonsterTarget> Target; // or none
    Ref<QueuedDamageToken> QueuedDamage; // announced, not yet dealt
    Quad DamageModifier = 1; // a factor
    std::optional<HitStun> Stun;
    HitType Hit{};
    float NormalizedInverseAOEDistance = 1; // 1 in the middle of an area attack, 0 at its edge
    bool Unqueue(); // takes QueuedDamage back
};

// Shared by reference: the frames of an animation keep it, and so hit what is added later.
class TargetList : public base::Object, public std::vector<Ref<TargetInfo>>
{
};

}
