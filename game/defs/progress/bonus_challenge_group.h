#pragma once

#include "game/defs/forward.h"
#include "game/names.h"

namespace game
{

// Bonus quests under one title. The challenge handler makes and fills it.
class BonusChallengeGroup : public base::Object
{
public:
    std::string Name;
    std::int32_t GraphicID = 0;
    Color GetColor() const { return color; }
    void SetColor(Color to) { color = to; }
    std::vector<ChallengeDef*> Challenges;
    bool IsActive() const;
    std::vector<ChallengeDef*> ActiveChallenges() const;
    std::int32_t TimeToEndSeconds() const; // of the active one that ends first; 0 for none

private:
    Color color;
};

}
