#pragma once

#include "engine/data/data_def.h"
#include "game/app/forward.h"
#include "game/battle/forward.h"
#include "game/defs/forward.h"
#include "game/names.h"
#include "game/rules/forward.h"
#include "game/user/forward.h"

namespace game
{

enum class AdventureDifficulty { Easy, Fair, Challenging, Deadly };

// "party" is QuellaneGameInstance&; its active patron counts where the adventure admits patrons.
class AdventureDef : public engine::DataDef
{
public:
    void ReadData(const Json& record) override;
    static Color DifficultyColor(AdventureDifficulty);
    static std::string DifficultyString(AdventureDifficulty);
    static Color FreePlayColor();
    static std::string NoRestrictionsString();
    std::string Name;
    std::string Description;
    std::string RequirementsText;
    std::string BaseObjectivesText;
    std::int32_t CampaignID = 0;
    std::int32_t LocationID = 0;
    std::int32_t AreaSetID = 0;
    std::int32_t GraphicID = 0;
    std::int32_t VariantAdventureID = 0;
    std::int32_t Repeatable = 0;
    std::int32_t EventID = 0;
    std::int32_t EventTokenCost = 0; // 0 none
    bool AllowOfflineProgress = false;
    bool IsTimeGate = false;
    bool ServerPreviouslyCompleted = false;
    Json::List Requirements;
    Json::List GameChanges;
    bool IsVariant() const;
    bool IsRepeatable() const;
    bool IsEvent() const;
    bool IsTrials() const;
    bool IsTrialsUnlock() const;
    bool IsPatronEligible() const;
    std::int32_t BaseNumAreas() const;
    std::string BaseName() const;
    std::string RestrictionsText() const;
    AdventureDifficulty Difficulty() const;
    CampaignDef* GetCampaignDef() const;
    std::vector<AdventureDef*> Variants() const;
    std::vector<AdventureDef*> Series() const;
    std::string DisplayName(QuellaneGameInstance& party);
    std::string DisplayName(UserInstanceData*);
    bool Locked(QuellaneGameInstance& party);
    bool Completed(QuellaneGameInstance& party);
    bool LocalComplete(QuellaneGameInstance& party);
    bool UserHasFailed(QuellaneGameInstance& party);
    bool IsQAOnly(QuellaneGameInstance& party) const;
    void UpdateObjectiveCompleted(QuellaneGameInstance& party);
    std::vector<ObjectiveCondition*> ObjectiveConditions(QuellaneGameInstance& party);
    bool HasCondition(ConditionType, QuellaneGameInstance& party) const;
    std::int32_t GetAreaGoal(PatronDef*, std::int32_t tier) const;
    std::string ObjectivesText(QuellaneGameInstance& party);
    std::vector<std::string> GetObjectiveStrings(QuellaneGameInstance& party) const;
    Color GetTextColour(QuellaneGameInstance& party, std::string_view) const;
    bool IsConditionComplete(QuellaneGameInstance& party, std::string_view) const;
    std::string GetRestrictionsText(QuellaneGameInstance*) const;
    std::string PatronRestrictionsText(QuellaneGameInstance& party);
    Dictionary<std::string, bool> GetRequirements(QuellaneGameInstance& party) const;
    const std::vector<Ref<AdventureRewardData>>& Rewards(QuellaneGameInstance*);
    const std::vector<Ref<AdventureRewardData>>& RepeatRewards(QuellaneGameInstance& party);
    std::vector<AdventureRewardData*> GetHighValueRewards(
        QuellaneGameInstance*, std::span<const RewardType> only = {}) const;
    Quad GetResetCurrencyBonus() const;
    bool UserSatisfiesCost() const;
    bool UserSatisfiesCostForAutoRestart(std::int32_t currentArea);
    Ref<GameRules> GetGameRules(QuellaneGameInstance*) const;
    Ref<GameRules> GetGameRules(PatronDef*, std::int32_t tier) const; // new ones
    std::int32_t GetFormationSavesCampaignId() const;
    // None below 1 or without areas; the campaign data keeps it.
    Ref<AreaLevel> GetAreaByLevel(ActiveCampaignData&, std::int32_t level) const;
    void ResetAreas(ActiveCampaignData&); // that party's only
    void ReadForInstance(const Json&, std::int32_t party);
    AdventureDef& GetInstanceSpecificVersion(std::int32_t party) const; // time gates
    Ref<AdventureDef> Copy() const;
};

}
