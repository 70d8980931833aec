#pragma once

#include "game/app/forward.h"
#include "game/names.h"

namespace game
{

enum class ConditionType {
    None,
    NoWipe,
    ReachArea,
    CompleteArea,
    TimeLimit,
    SeatLevel,
    AllHeroesLevel,
    HeroLevel,
    NoEscortDeaths,
    DistractionsClicked
};

class ObjectiveCondition : public base::Object
{
public:
    ConditionType Condition{};
    std::int32_t AreaLevel = 0;
    std::int32_t Time = 0;
    std::int32_t HeroId = 0;
    std::int32_t SeatId = 0;
    std::int32_t Level = 0;
    std::int32_t TargetDistractionCount = 0; // −1 unless its kind has them
    bool ConditionMet(QuellaneGameInstance&);
    bool HasFailed(QuellaneGameInstance&) const;
    std::string GetString(QuellaneGameInstance&) const; // empty for most
    std::optional<std::int32_t> TimeRemaining(QuellaneGameInstance&); // seconds
    std::optional<std::int32_t> DistractionsClicked(QuellaneGameInstance&);
    std::int32_t GetValue() const; // the area of CompleteArea, else −1
    void SetArea(std::int32_t);
};

}
