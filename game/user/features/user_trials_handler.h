#pragma once

#include "game/app/forward.h"
#include "game/battle/heroes/forward.h"
#include "game/defs/forward.h"
#include "game/effects/forward.h"
#include "game/names.h"
#include "game/user/account/user_data_handler.h"

namespace game
{

enum class TrialsForceResetStatus { NoResetRequired = 0, DayFinished, ZhavarrDefeated };

// Done is Callback<void(bool success)> and always comes; the state is read before it.
class UserTrialsHandler : public UserDataHandler
{
public:
    using UserDataHandler::UserDataHandler;

    static constexpr std::int32_t CampaignID = 25;
    static constexpr std::int32_t UnlockAdventureID = 912;
    static constexpr std::int32_t SendingStoneGraphicID = 11041;
    static constexpr std::int32_t Days = 7;
    TrialsCampaignDef* ActiveCampaign() const;
    TrialsCampaignDef* PendingUnclaimedCampaign() const;
    bool PendingUnclaimedCampaignIsWinner() const;
    bool PendingUnclaimedCampaignAllPlayersCheckedIn() const;
    std::vector<TrialsCampaignDef*> ShowCampaigns() const;
    const std::vector<TrialsRoleDef*>& Roles() const;
    const std::vector<TrialsDifficultyDef*>& Difficulties() const;
    TrialsRoleDef* GetRoleDefByID(std::int32_t) const;
    TrialsDifficultyDef* GetDifficultyByID(std::int32_t) const;
    std::int32_t HighestAvailableDifficultyID = 0;
    const std::vector<Ref<AdventureRewardData>>& GetDifficultyRewards(const TrialsDifficultyDef&) const;
    const std::vector<Ref<AdventureRewardData>>& GetRoleRewards(const TrialsRoleDef&) const;
    Dictionary<Symbol, std::int32_t> DifficultyTokenInventory;
    std::int32_t GetDifficultyTokenCount(Symbol kind) const;
    void AddDifficultyTokens(Symbol kind, std::int32_t amount);
    std::string NormalDifficultyTokenName;
    std::string AnyDifficultyTokenName;
    std::int32_t NormalDifficultyTokenGraphicID = 0;
    std::int32_t AnyDifficultyTokenGraphicID = 0;
    std::string PlayerName;
    std::string SuggestedUsername;
    bool NeedsUsername() const;
    Symbol FaqKey;
    std::vector<std::int32_t> UnavailableAssaultHeroes;
    bool IsAutoStart = false;
    Cost* IsJoinCostSelected = nullptr; // the cost last picked, of the difficulty's options
    bool IsAssaultHero(const Hero&) const;
    bool IsOnTrialsAdventure() const; // any party
    bool UserHasPlayedTrialsToday() const;
    std::vector<BuffDef*> UserBuffDefs() const;
    BuffDef* GetUserBuffByID(std::int32_t) const; // the account's potions, made with amount 0 when missing
    Dictionary<std::int32_t, Dictionary<std::int32_t, Ref<Effect>>> HeroEffects;
    Dictionary<std::int32_t, Dictionary<std::int32_t, Ref<Effect>>> BuffEffects;
    float TimeLeftUserDayEnd() const;
    float TimeLeftNoTrials() const; // seconds
    bool CanStartTrials() const;
    Event<void(std::int32_t seconds)> OnNoTrialsTimerUpdate;
    Event<void()> OnNoTrialsTimerEnd;
    bool RefreshDataOnDialogOpen = true;
    bool CanRefresh() const;
    std::uint32_t ReadTime = 0; // (as Utils::NowTime())
    std::int32_t LastSendingStoneRead = 0;
    void RefreshData(Callback<void(bool success)> done, bool force); // false at once when it is too early
    void SetUsername(Callback<void(bool success)> done);
    void RefreshUsername(Callback<void(bool success)> done);
    void CreateCampaign(const TrialsCampaignDef&, const Cost*, bool autoStart, Callback<void(bool success)> done);
    void JoinCampaign(std::string_view joinKey, Callback<void(bool success)> done);
    // All none gives the role back.
    void PickRoleHero(TrialsCampaignDef*, TrialsRoleDef*, HeroDef*, const Cost*, Callback<void(bool success)> done);
    void KickPlayer(TrialsPlayerDef&, Callback<void(bool success)> done);
    void StartCampaign(TrialsCampaignDef&, Callback<void(bool success)> done);
    void ClaimRewards(TrialsCampaignDef&, Callback<void(bool success)> done);
    void ActivateBuff(BuffDef&, std::int32_t count, Callback<void(bool success)> done);
    void SetLastSendingStoneSeen(TrialsSendingStoneDef&, Callback<void(bool success)> done);
    TrialsForceResetStatus ForceResetRequired(QuellaneGameInstance*);
    void AllowForceResetDialog(); // the controller, once its dialogs at load are done
    void ReadData(const Json& answer) override; // also for the server action
};

}
