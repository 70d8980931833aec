#pragma once

#include "game/names.h"
#include "game/user/completion/data_summary_handler.h"

namespace game
{

// The collection of guide quests, with the account's progress in each.
class GuideQuestHandler : public DataSummaryHandler
{
public:
    static GuideQuestHandler* Existing(); // none before the collections are made
    // By the quest's id; false and 0 for unknown ones.
    static bool GetHasUserCompletedQuest(std::int32_t id);
    static std::int32_t GetQuestRawProgress(std::int32_t id);
};

}
