#pragma once

#include "game/battle/forward.h"
#include "game/defs/campaigns/play_history_def.h"
#include "game/names.h"

namespace game
{

// An event in the journal.
struct JournalEntry {
    std::string Title;
    bool IsCentered = true;
    bool HasBand = true; // behind the title
    std::vector<PlayHistoryIconInfo> Icons; // amounts that were gained, or have changed
    ChestLootList Loot;
};

// The controller's party decides what gold looks like; it may be none.
JournalEntry DescribeEntry(const PlayHistoryDef& entry, OstvarsGameController* controller);

std::string GainText(const PlayHistoryIconInfo& icon); // "+3"
struct ChangeTexts {
    std::string Before; // "x3"
    std::string After; // "x5"
    std::string Difference; // "(+2)"
};
ChangeTexts TextsOfChange(const PlayHistoryIconInfo& icon);

}
