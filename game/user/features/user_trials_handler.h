#pragma once

#include "engine/core/simple_timer.h"
#include "engine/network/moment.h"
#include "engine/network/server_requests_base.h"
#include "game/app/forward.h"
#include "game/battle/forward.h"
#include "game/battle/heroes/forward.h"
#include "game/defs/effects/i_effect_source.h"
#include "game/defs/forward.h"
#include "game/effects/forward.h"
#include "game/hud/forward.h"
#include "game/names.h"
#include "game/user/account/user_data_handler.h"

namespace game
{

class TrialsTooltip;

enum class TrialsForceResetStatus { NoResetRequired = 0, DayFinished, ZhavarrDefeated };

// The trials: campaigns of several players against one boss, which the server runs. It is asked for news by a timer.
//
// `done` of the calls always comes; the state is read before it.
//
// Its sources are split: user_trials_handler.cpp (state and its reading), _calls (server and notices) and _party (what
// happens to the party that plays in the trials).
class UserTrialsHandler : public UserDataHandler
{
public:
    using UserDataHandler::UserDataHandler;

    static constexpr std::int32_t CampaignID = 25;
    static constexpr std::int32_t UnlockAdventureID = 912;
    static constexpr std::int32_t SendingStoneGraphicID = 11041;
    static constexpr std::int32_t Days = 7;

    // --- Campaigns. Their records stay once they are made.

    TrialsCampaignDef* ActiveCampaign() const { return activeCampaign; }
    TrialsCampaignDef* PendingUnclaimedCampaign() const { return pendingCampaign; }
    bool PendingUnclaimedCampaignIsWinner() const;
    bool PendingUnclaimedCampaignAllPlayersCheckedIn() const;
    std::vector<TrialsCampaignDef*> ShowCampaigns() const;
    const std::vector<TrialsRoleDef*>& Roles() const { return roles; }
    const std::vector<TrialsDifficultyDef*>& Difficulties() const { return difficulties; }
    TrialsRoleDef* GetRoleDefByID(std::int32_t) const;
    TrialsDifficultyDef* GetDifficultyByID(std::int32_t) const;
    std::int32_t HighestAvailableDifficultyID = 0;
    const std::vector<Ref<AdventureRewardData>>& GetDifficultyRewards(const TrialsDifficultyDef&) const;
    const std::vector<Ref<AdventureRewardData>>& GetRoleRewards(const TrialsRoleDef&) const;

    // --- What the player has. Tokens are of the kinds "normal" and "any".

    Dictionary<Symbol, std::int32_t> DifficultyTokenInventory;
    std::int32_t GetDifficultyTokenCount(Symbol kind) const { return DifficultyTokenInventory.Get(kind); }
    void AddDifficultyTokens(Symbol kind, std::int32_t amount) { DifficultyTokenInventory[kind] += amount; }
    std::string NormalDifficultyTokenName;
    std::string AnyDifficultyTokenName;
    std::int32_t NormalDifficultyTokenGraphicID = 0;
    std::int32_t AnyDifficultyTokenGraphicID = 0;
    std::string PlayerName;
    std::string SuggestedUsername;
    bool NeedsUsername() const { return PlayerName.empty() && !SuggestedUsername.empty(); }
    Symbol FaqKey;
    std::vector<std::int32_t> UnavailableAssaultHeroes;
    bool IsAssaultHero(const Hero& hero) const { return assaultHero == &hero; }
    bool IsAutoStart = false;
    Cost* IsJoinCostSelected = nullptr; // the cost last picked, of the difficulty's options
    std::vector<BuffDef*> UserBuffDefs() const;
    BuffDef* GetUserBuffByID(std::int32_t) const; // the account's potions, made with amount 0 when missing
    std::int32_t LastSendingStoneRead = 0;

    // --- Time

    float TimeLeftUserDayEnd() const { return userDayEndTimer.TimeLeft(); }
    float TimeLeftNoTrials() const { return noTrialsTimer.TimeLeft(); } // seconds
    bool CanStartTrials() const { return !noTrialsTimer.Active(); }
    Event<void(std::int32_t seconds)> OnNoTrialsTimerUpdate;
    Event<void()> OnNoTrialsTimerEnd;
    bool RefreshDataOnDialogOpen = true;
    bool CanRefresh() const { return !refreshTimer.Active(); }
    std::uint32_t ReadTime = 0; // as Utils::NowTime()

    // --- Calls

    void RefreshData(Callback<void(bool success)> done, bool force); // false at once when it is too early
    void SetUsername(Callback<void(bool success)> done);
    void RefreshUsername(Callback<void(bool success)> done);
    void CreateCampaign(const TrialsCampaignDef&, const Cost*, bool autoStart, Callback<void(bool success)> done);
    void JoinCampaign(std::string_view joinKey, Callback<void(bool success)> done);
    // Without role, hero and cost it gives the role back.
    void PickRoleHero(TrialsCampaignDef*, TrialsRoleDef*, HeroDef*, const Cost*, Callback<void(bool success)> done);
    void KickPlayer(TrialsPlayerDef&, Callback<void(bool success)> done);
    void StartCampaign(TrialsCampaignDef&, Callback<void(bool success)> done);
    void ClaimRewards(TrialsCampaignDef&, Callback<void(bool success)> done);
    void ActivateBuff(BuffDef&, std::int32_t count, Callback<void(bool success)> done);
    void SetLastSendingStoneSeen(TrialsSendingStoneDef&, Callback<void(bool success)> done);

    // --- The party that plays in the trials

    bool IsOnTrialsAdventure() const; // any party, also one that doesn't run
    bool UserHasPlayedTrialsToday() const { return hasPlayedToday || IsOnTrialsAdventure(); }
    // By party id, then by hero or buff id. Effects stay here while they aren't applied.
    using EffectsByParty = Dictionary<std::int32_t, Dictionary<std::int32_t, Ref<Effect>>>;
    EffectsByParty HeroEffects;
    EffectsByParty BuffEffects;
    TrialsForceResetStatus ForceResetRequired(const QuellaneGameInstance*) const;
    void AllowForceResetDialog() { resetAllowed = true; } // the controller, once its dialogs at load are done

    void ReadData(const Json& answer) override; // also for the server action
    engine::Moment LastStep() const { return lastStep; }
    void Update(float elapsed, bool paused) override;
    void InstanceActivated(QuellaneGameInstance&) override;
    void InstanceDeactivated(QuellaneGameInstance&) override;

private:
    using Rewards = Dictionary<std::int32_t, std::vector<Ref<AdventureRewardData>>>;
    // The active campaign before the last reading, to notice what has changed.
    struct Before {
        std::int32_t campaignID = 0;
        bool started = false;
        bool allReady = false;
    };

    // user_trials_handler.cpp
    void TakeDefinitions();
    void ReadPlayer(const Json& section);
    void ReadCampaigns(const Json& section);
    static Rewards ReadRewards(const Json& section, Symbol key);
    void SetActiveCampaign(TrialsCampaignDef*);
    void UpdateAssaultHero();
    static void Block(Hero&, bool blocked); // as the assault hero
    void UpdatePotions() const;
    void StartTimers(const Json& section);
    void NoTrialsSecondsChanged(std::int32_t seconds) { OnNoTrialsTimerUpdate(seconds); }
    void NoTrialsTimerEnded() { OnNoTrialsTimerEnd(); }

    // user_trials_handler_calls.cpp
    engine::RequestResponse Answered(Callback<void(bool success)> done, bool byPlayer = true);
    engine::RequestResponse Entered(Callback<void(bool success)> done);
    void Refresh(Callback<void(bool success)> done, bool byPlayer);
    void RefreshTimeCame();
    void RefreshUnasked();
    void Refreshed(bool success);
    void ShowTrialsOnMap() const;
    void ZhavarrClientDefeated();
    void ShowChanges() const;

    // user_trials_handler_party.cpp
    void GameStarted(ActiveCampaignData&);
    void PartyStatChanged(ActiveCampaignData&, Symbol stat);
    void TakeDamage(); // of the party, while the day lasts
    void ApplyEffects(QuellaneGameInstance&);
    void UnapplyEffects(QuellaneGameInstance&);
    static Effect& EnsureEffect(Ref<Effect>&, QuellaneGameInstance&, IEffectSource&, EffectDef&);
    void RefreshTooltip(QuellaneGameInstance&);
    void ShowBuffBoxes(QuellaneGameInstance&);

    Dictionary<std::int32_t, Ref<TrialsCampaignDef>> campaigns;
    std::vector<std::int32_t> listedCampaigns; // of the last answer
    TrialsCampaignDef* activeCampaign = nullptr;
    TrialsCampaignDef* pendingCampaign = nullptr;
    Before before;
    std::vector<TrialsRoleDef*> roles;
    std::vector<TrialsDifficultyDef*> difficulties;
    std::vector<std::int32_t> buffIDs; // potions for trials
    Rewards difficultyRewards;
    Rewards roleRewards;
    Hero* assaultHero = nullptr; // fights in the campaign, so that no party can use it
    bool hasPlayedToday = false;

    engine::SimpleTimer userDayEndTimer;
    engine::SimpleTimer noTrialsTimer;
    engine::SimpleTimer refreshTimer;
    engine::SimpleTimer defeatTimer;
    bool refreshing = false;
    engine::Moment lastStep; // of the player: a call of his was answered

    QuellaneGameInstance* trialsParty = nullptr;
    bool damageTaken = false; // once from a party that had played before
    float sinceCheck = 0; // seconds
    bool resetAllowed = false;
    Ref<TrialsTooltip> tooltip;
};

}
