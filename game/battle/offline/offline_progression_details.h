#pragma once

#include "game/names.h"

namespace game
{

// The results of a party's catch-up, in one run or in several.
struct OfflineProgressionDetails {
    OfflineProgressionDetails(); // with an id of its own

    std::int32_t ID;
    std::string PrevID;
    std::int32_t InternalID = 0; // counts its runs
    Quad GoldBeforeProgress;
    Quad GoldEarnedOffline;
    Quad GoldRate; // at its end
    std::int64_t OfflineSeconds = 0;
    std::int32_t StartArea = 1;
    std::int32_t EndArea = 1;
    std::int32_t AreasCompleted = 0;
    std::int32_t TikkorResetArea = 0; // 0 without a reset
    std::int32_t IdledSeconds = 0;
    std::int32_t ResetsDoneOffline = 0;
    std::vector<std::string> DebugNotes;
    Json LastOfflineHistory;
    bool Seen = false;

    // A further run before the player has seen this one. The last run alone is told as its "incremental" part.
    void Continue(Quad gold, std::int32_t startArea, std::int64_t seconds);
    Json GetDataForSave() const;

private:
    struct Before {
        Quad Gold;
        std::int32_t Areas;
        std::int32_t Resets;
        std::int32_t StartArea;
        std::int64_t Seconds;
    };
    std::optional<Before> beforeLastRun; // with where it began
};

}
