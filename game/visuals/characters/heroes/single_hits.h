#pragma once

#include "game/battle/heroes/forward.h"
#include "game/names.h"

namespace game
{

// Deals an attack's damage and limits its unique hits, also after its figure's run.
class SingleHits
{
public:
    bool Strike(HeroAttackInstance&, MonsterTarget&, Quad damage); // false: it missed
    std::int32_t Count(const HeroAttackInstance&, MonsterTarget&); // unique hits of a blow that the caller deals

private:
    std::int32_t all = 0;
    Dictionary<Ref<MonsterTarget>, std::int32_t> struck; // how often
};

}
