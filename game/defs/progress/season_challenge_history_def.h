#pragma once

#include "base/date.h"
#include "engine/data/data_def.h"
#include "game/defs/forward.h"
#include "game/names.h"

namespace game
{

// A challenge that the user completed.
class SeasonChallengeHistoryDef : public engine::DataDef
{
public:
    void ReadData(const Json& record) override;
    std::int32_t SeasonID = 0;
    std::int32_t ChallengeID = 0;
    base::Date LocalCompletedDate;
    std::string CompletedDateForDisplay;
    void ReadChallengeDef(ChallengeDef&); // one that was completed just now
    static void SetServerDateOffset(std::string_view serverDate); // the server's date now

private:
    void SetCompleted(base::Date local);
};

}
