/*
 * Names the modes of a catch-up, the reasons for its end and the outcome of an area change, which
 * travels as one struct.
 */
#pragma once

#include "game/battle/forward.h"
#include "game/names.h"

namespace game
{

/* A value-initialized mode is OfflineProgress, since None is -1 and not 0. */
enum class OfflineProgressMode { None = -1, OfflineProgress, BGProgress };

enum class StopReason {
    Cancel,
    CancelNoReload,
    Exception,
    NoAutoProgress,
    TooManyDead,
    WentBackwards,
    TooSlow,
    Skip,
    RanFullTime,
    Reset,
    ManualReset
};

enum class PCSkipMode { Button, Keypress };

enum class AreaChangeStatus {
    Normal,
    NoOfflineTimeForInitialChange,
    OfflineSkipAheadLimited,
    OfflineSkipAhead,
    HitOfflineFloor,
    FailedToAreaOne,
    NotAtHighestArea,
    ReachedAreaPreviouslyFailed
};

struct OfflineAreaChangeResult {
    std::int32_t NewArea = 0;
    std::int32_t OldArea = 0;
    std::int32_t AttemptedArea = 0;
    std::int32_t OldHighestAreaComplete = 0;
    std::int32_t NewHighestAreaComplete = 0;
    /* The qualifier is needed because the member hides the enum of the same name. */
    std::optional<game::StopReason> StopReason;
    AreaChangeStatus Status{};
};

}
