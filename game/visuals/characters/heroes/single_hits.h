#pragma once

#include "game/battle/heroes/forward.h"
#include "game/defs/forward.h"
#include "game/names.h"

namespace game
{

// Limits the unique hits of an attack as its definition says, also after its figure's run.
class SingleHits
{
public:
    void Strike(HeroAttackInstance&, MonsterTarget&, Quad damage);
    std::int32_t Count(const HeroAttackInstance&, MonsterTarget&); // unique hits of a blow that the caller deals
    bool IsUnique(const AttackAnimationInfo&, double playedSeconds, MonsterTarget&); // counts it
    void Clear();

private:
    Dictionary<Ref<MonsterTarget>, std::int32_t> struck; // how often
    Dictionary<Ref<MonsterTarget>, double> lastTime; // Formation::PlayedSeconds
};

}
