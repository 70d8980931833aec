#pragma once

#include "game/battle/forward.h"
#include "game/defs/campaigns/play_history_def.h"
#include "game/names.h"

namespace game
{

// What the journal tells of something that happened.
struct JournalEntry {
    std::string Title;
    bool IsCentered = false;
    bool HasBand = true; // behind the title
    std::vector<PlayHistoryIconInfo> Icons; // amounts that were gained, or have changed
    ChestLootList Loot;
};

// The controller's party decides what gold looks like; it may be none.
JournalEntry DescribeEntry(const PlayHistoryDef& entry, OstvarsGameController* controller);

// "3", "+3" as a gain, and of a change "x3", "x5" and "(+2)".
std::string GainText(const PlayHistoryIconInfo& icon);
struct ChangeTexts {
    std::string Before;
    std::string After;
    std::string Difference;
};
ChangeTexts TextsOfChange(const PlayHistoryIconInfo& icon);

}
