#pragma once

#include "game/battle/offline/offline_progress_handler_v2.h"
#include "game/battle/offline/offline_progression_details.h"

namespace game
{

// The older way to catch up: from boss to boss, however strong the party is, and areas that took too long stay
// expensive. Only for comparison.
class OfflineProgressHandlerOLD : public OfflineProgressHandlerV2
{
public:
    static inline bool IsChosen = false;
    static Ref<OfflineProgressHandlerV2> MakeChosen(QuellaneGameInstance&); // the usual one if this isn't

    using OfflineProgressHandlerV2::OfflineProgressHandlerV2;
    bool Start() override;
    const OfflineProgressionDetails& Details() const { return details; }

private:
    std::int32_t SkipGoal() override;
    void CoolDown() override { }
    void Credited(StopReason) override;

    OfflineProgressionDetails details;
    Quad goldAtStart; // gained by then
};

}
