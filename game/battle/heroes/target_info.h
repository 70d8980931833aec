#pragma once

#include "game/battle/heroes/forward.h"
#include "game/names.h"

namespace game
{

struct HitStun {
    float Length = 0;
    std::int32_t GraphicID = 0;
};

// A target of one attack. Target source and animation hold it together.
class TargetInfo : public base::Object
{
public:
    explicit TargetInfo(MonsterTarget*, Quad damageModifier = 1, std::optional<HitStun> = {}, HitType = HitType::Direct,
        float normalizedInverseAOEDistance = 1);
    Ref<MonsterTarget> Target; // may be none
    Ref<QueuedDamageToken> QueuedDamage;
    Quad DamageModifier;
    std::optional<HitStun> Stun;
    HitType Hit{};
    float NormalizedInverseAOEDistance = 0; // 1 in the middle, 0 at the edge
    bool Unqueue() const; // takes the announced damage back
};

// A list with an identity: frame events keep it, so what is added later is hit too.
class TargetList : public base::Object, public std::vector<Ref<TargetInfo>>
{
public:
};

}
