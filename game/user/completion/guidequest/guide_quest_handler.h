#pragma once

#include "game/defs/forward.h"
#include "game/user/completion/data_summary_handler.h"

namespace game
{

class GuideQuestPage;

// The account's progress in one guide quest.
struct UserGuideQuestData {
    UserGuideQuestData() = default;
    explicit UserGuideQuestData(const Json& record);

    GuideQuestDef* QuestDef = nullptr; // none if the definitions lack it
    bool Completed = false;
    std::int64_t CompleteDate = 0; // unix seconds
    bool Claimed = false;
    std::int64_t ClaimDate = 0;
    std::int32_t RawProgress = 0;

    float Progress() const; // 1 is all
    std::string CompletedString() const;
    std::string ClaimedString() const;
};

// The collection of guide quests. The server counts them, and tells at every login and claim.
class GuideQuestHandler : public DataSummaryHandler
{
public:
    GuideQuestHandler();
    static GuideQuestHandler* Existing(); // the account's; none before there is one

    Symbol ReferenceName() const override { return "guidequest"_sym; }
    std::string PanelName() const override;
    std::string ShortName() const override;
    std::string Description() const override { return {}; }
    SummaryBoxLook BoxLook() const override;
    void ReadData(const Json& all) override;
    Event<void()> QuestsRead;
    const Dictionary<std::int32_t, UserGuideQuestData>& Quests() const { return quests; } // by id

    // The rewards of this quest, or of all completed ones. The answer shows them, wherever the player is by then.
    void Claim(std::int32_t id = -1);

    void ShowRewards(); // the page opens with those that wait

    void PopulateStatPanel(StatPanel& panel) override;
    void InitStatPanel(StatPanel& panel, bool premium) override;
    void LayoutStatPanel(StatPanel& panel, std::int32_t width, std::int32_t height) override;

    // Take the quest's id; false and 0 for unknown quests.
    static bool GetHasUserCompletedQuest(std::int32_t id);
    static bool GetHasUserClaimedQuest(std::int32_t id);
    static float GetQuestProgress(std::int32_t id);
    static std::int32_t GetQuestRawProgress(std::int32_t id);
    static bool UserHasUnclaimedQuests();

private:
    GuideQuestPage& Page();
    static const UserGuideQuestData* Find(std::int32_t id);
    void Claimed(const Json& answer);

    Dictionary<std::int32_t, UserGuideQuestData> quests;
    Ref<GuideQuestPage> page; // from its first opening on
};

}
