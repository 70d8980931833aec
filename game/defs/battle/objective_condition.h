#pragma once

#include "base/object.h"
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

// One of the conditions of an adventure's objective. Its adventure owns it.
class ObjectiveCondition : public base::Object
{
public:
    explicit ObjectiveCondition(const Json& record = {});

    ConditionType Condition{};
    std::int32_t AreaLevel = -1; // −1 unless its kind has them
    std::int32_t Time = -1;
    std::int32_t HeroId = -1;
    std::int32_t SeatId = -1;
    std::int32_t Level = -1;
    std::int32_t TargetDistractionCount = -1;

    bool ConditionMet(QuellaneGameInstance&) const;
    bool HasFailed(QuellaneGameInstance&) const;
    std::string GetString(QuellaneGameInstance&) const; // empty for most
    std::optional<std::int32_t> TimeRemaining(QuellaneGameInstance&) const; // seconds
    std::optional<std::int32_t> DistractionsClicked(QuellaneGameInstance&) const;
    std::int32_t GetValue() const; // the area of CompleteArea, else −1
    void SetArea(std::int32_t to) { AreaLevel = to; }
};

}
