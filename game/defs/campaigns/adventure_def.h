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

// A run of areas with its objective, rewards and rules. A party's active patron counts where the adventure admits
// patrons: he has an objective, rewards and rules of his own.
class AdventureDef : public engine::DataDef
{
public:
    void ReadData(const Json& record) override;
    void AllDataLoaded() override; // finds the areas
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
    bool AllowEmergence = false; // an active emergence event may add its rules
    bool IsTimeGate = false;
    bool ServerPreviouslyCompleted = false; // set from the account
    Json::List Requirements;
    Json::List GameChanges;
    bool IsVariant() const { return VariantAdventureID > 0; }
    bool IsRepeatable() const { return Repeatable > 0; }
    bool IsEvent() const { return EventID > 0; }
    bool CostsTokens() const { return IsEvent() && EventTokenCost > 0; }
    bool IsTrials() const;
    bool IsTrialsUnlock() const;
    bool IsPatronEligible() const;
    std::int32_t BaseNumAreas() const { return static_cast<std::int32_t>(areas.size()); }
    BackgroundDef* FirstScenery() const; // none without areas
    std::string BaseName() const;
    std::string RestrictionsText() const;
    AdventureDifficulty Difficulty(QuellaneGameInstance& party) const;
    CampaignDef* GetCampaignDef() const; // the party's, if this is a campaign's copy
    void SetCampaignDef(CampaignDef&);
    std::vector<AdventureDef*> Variants() const;
    std::vector<AdventureDef*> Series() const;
    std::string DisplayName(QuellaneGameInstance& party) const;
    std::string DisplayName(UserInstanceData*) const;
    bool Locked(QuellaneGameInstance& party) const;
    bool Completed(QuellaneGameInstance& party) const;
    bool BaseCompleted() const; // without a patron
    bool LocalComplete(QuellaneGameInstance& party) const; // in this run
    bool UserHasFailed(QuellaneGameInstance& party) const;
    bool IsQAOnly(QuellaneGameInstance& party) const;
    void UpdateObjectiveCompleted(QuellaneGameInstance& party);
    // The patron's conditions, then the adventure's own of other kinds.
    std::vector<ObjectiveCondition*> ObjectiveConditions(QuellaneGameInstance& party) const;
    bool HasCondition(ConditionType, QuellaneGameInstance& party) const;
    std::int32_t GetAreaGoal(PatronDef*, std::int32_t tier) const;
    std::string ObjectivesText(QuellaneGameInstance& party) const;
    std::vector<std::string> GetObjectiveStrings(QuellaneGameInstance& party) const;
    Color GetTextColour(QuellaneGameInstance& party, std::string_view) const;
    bool IsConditionComplete(QuellaneGameInstance& party, std::string_view) const;
    std::string GetRestrictionsText(QuellaneGameInstance*) const;
    std::string PatronRestrictionsText(QuellaneGameInstance& party) const;
    Dictionary<std::string, bool> GetRequirements(QuellaneGameInstance& party) const;
    const std::vector<Ref<AdventureRewardData>>& Rewards(QuellaneGameInstance*) const;
    const std::vector<Ref<AdventureRewardData>>& RepeatRewards(QuellaneGameInstance& party) const;
    std::vector<AdventureRewardData*> GetHighValueRewards(
        QuellaneGameInstance*, std::span<const RewardType> only = {}) const;
    Quad GetResetCurrencyBonus() const;
    bool UserSatisfiesCost() const;
    bool UserSatisfiesCostForAutoRestart(std::int32_t currentArea) const;
    Ref<GameRules> GetGameRules(QuellaneGameInstance*) const;
    Ref<GameRules> GetGameRules(PatronDef*, std::int32_t tier) const; // new ones
    std::int32_t GetFormationSavesCampaignId() const;
    // None below 1 or without areas; the campaign data keeps it.
    Ref<AreaLevel> GetAreaByLevel(ActiveCampaignData&, std::int32_t level) const;
    void ResetAreas(ActiveCampaignData&); // only the areas of that party
    void ReadForInstance(const Json&, std::int32_t party);
    AdventureDef& GetInstanceSpecificVersion(std::int32_t party) const; // time gates
    Ref<AdventureDef> Copy() const;

private:
    using Objective = std::vector<Ref<ObjectiveCondition>>;
    using RewardList = std::vector<Ref<AdventureRewardData>>;
    template <class T>
    using ByPatronTier = Dictionary<std::int32_t, Dictionary<std::int32_t, T>>; // by the patron's id and tier

    bool PatronApplies(QuellaneGameInstance& party) const;
    const Objective& PatronObjective(std::int32_t patronID, std::int32_t tier) const;
    const Objective& PatronObjective(QuellaneGameInstance& party) const; // empty if no patron applies
    const RewardList& PatronRewards(QuellaneGameInstance& party) const;
    bool IsHighValue(const AdventureRewardData&) const;
    std::optional<std::int32_t> EventTokens() const; // tokens that the user has; nothing without the event
    Dictionary<std::string, bool> GetPatronRequirements(const CampaignDef&) const;
    void FindAreas();

    Json data;
    std::string restrictionsText;
    Objective objective;
    RewardList rewards;
    RewardList repeatRewards;
    ByPatronTier<Objective> patronObjectives;
    ByPatronTier<RewardList> patronRewards;
    Weak<CampaignDef> campaign;
    std::vector<AreaDef*> areas;
    bool allDataLoaded = false;
    Dictionary<std::int32_t, Ref<AdventureDef>> versions; // of a time gate, by party
};

}
