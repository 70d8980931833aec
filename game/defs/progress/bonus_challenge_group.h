#pragma once

#include "game/defs/forward.h"
#include "game/names.h"

namespace game
{

class BonusChallengeGroup : public base::Object
{
public:
    std::string Name;
    std::int32_t GraphicID = 0;
    Color GetColor() const;
    std::vector<ChallengeDef*> Challenges;
    bool IsActive() const;
    std::int32_t TimeToEndSeconds() const; // (0). Nobody uses ChallengeVote and ChallengeSetRewardDef
};

}
