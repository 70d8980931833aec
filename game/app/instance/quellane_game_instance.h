#pragma once

#include "engine/app/forward.h"
#include "engine/core/simple_timer.h"
#include "game/app/forward.h"
#include "game/battle/forward.h"
#include "game/defs/forward.h"
#include "game/defs/items/chest_loot_list.h"
#include "game/names.h"
#include "game/user/forward.h"

class BattleRunner;

namespace game
{

class TimeScaleData;

enum class GameInstanceMode { Foreground = 0, OfflineProgress, BackgroundProgress };

enum class InstanceState { WaitingForBackgroundProgressToStart = 0, Running, Loading, None, Cleared, WorldMap };

// Global: nothing of the game is drawn. InstanceOnly: only this party isn't.
enum class HeadlessMode { NotHeadless = 0, Global, InstanceOnly };

// A party that runs. Game owns at most two, and uses them again for whichever party record runs.
//
// Its sources are split: quellane_game_instance.cpp (what it has, its record, its state), _setup (how it begins),
// _progress (catch-ups, the next party in the background, reload, end), _saves and _time_scale.
class QuellaneGameInstance : public base::Object
{
public:
    QuellaneGameInstance();

    // --- What it has

    std::int32_t GameInstanceId() const; // -1 while none runs
    UserInstanceData* InstanceUserData() const { return instanceUserData; }
    OstvarsGameController* Controller() const { return controller; } // none until Init
    OstvarsGameScreen* Screen() const { return screen; } // none until Init
    OfflineProgressHandlerV2* OfflineHandler() const { return offlineHandler; } // none until Init
    ActiveCampaignData& GetActiveCampaignData() const { return *campaign; } // always there; idle without an adventure
    ActiveCampaignEventDispatcher& Events();
    UserInstanceHeroHandler& HeroHandler() { return *heroHandler; }
    UserInstanceObjectiveHandler& ObjectiveHandler();
    UserInstanceResetHandler& ResetHandler() const;
    UserInstanceStatHandler& StatHandler() { return *statHandler; }
    UserInstanceAnalyticsHandler& AnalyticsHandler();
    UserInstancePatronHandler& PatronHandler();
    UserInstanceBuffHandler& BuffHandler() { return *buffHandler; }
    UserInstanceFormationSaveHandler& FormationSaveHandler();

    // --- How it runs

    bool IsActiveInstance() const; // the game's first party
    bool IsForgroundInstance() const { return mode == GameInstanceMode::Foreground; }
    bool InOfflineMode() const { return mode != GameInstanceMode::Foreground; }
    bool InOfflineProgress() const; // and time is caught up
    bool FullUI() const; // active, foreground, not on the world map
    bool IsHeadless() const { return headless != HeadlessMode::NotHeadless; } // nothing is drawn
    bool IsActiveForUserActions() const;
    InstanceState State() const { return state; }
    void SetState(InstanceState to);
    Callbacks<void()> OnStateChanged;
    GameInstanceMode InstanceMode() const { return mode; }
    bool Inited() const { return inited; }
    bool IsDirty = false; // set it when the party has something to save
    bool PreventSave = false; // old save path
    bool PreventDataReload = false;
    bool RunsThisFrame = true;
    bool ClearAndReloadOnNextUpdate = false;
    bool AtReadTimeWillBeOnAdventure = false;
    bool FirstLoadOnAdventure = false;
    std::int32_t ClickLevel = 0;
    std::int32_t AnalyticsAreaLevel = 1;
    std::int32_t InstanceStartCount = 0; // raised by set-up and clear
    std::int32_t ResetsSinceLastManual = 0;
    std::int32_t InstanceLoadTimeSinceLastSave = 0; // seconds
    std::int32_t SkippedSaves = 0; // for the save handler
    std::int64_t LastSaveSeconds = 0; // for the save handler
    std::string LastPickInstanceInfo; // for the log: why this party plays in the background
    bool WasHeroInitiallyUnavailable(std::int32_t heroID) const;
    std::int32_t NumInitiallyUnavailableHeroes() const;
    std::int32_t NumInitiallyUnavailableOwnedHeroes() const;

    // --- Its speed: what effects grant, in layers of which only the top one counts

    float CurrentTimeScaleMultiplier() const { return currentTimeScaleMultiplier; }
    float BuffOnlyTimeScaleMultiplier() const { return buffOnlyTimeScaleMultiplier; }
    Event<void(float)> OnTimeScaleChanged;
    void RecalculateTimeScale();
    // To the lowest layer, unless one is given. False: the source has a multiplier already.
    bool AddTimeScaleMultiplier(IEffectSource& source, float mult, TimeScale* layer = nullptr);
    bool RemoveTimeScaleMultiplier(IEffectSource& source);
    Set<IEffectSource*> GetTimeScaleSources() const;
    TimeScale& StartNewTimeScale(); // the game goes on at normal speed until CancelTimeScale
    bool CancelTimeScale(TimeScale*);

    // --- Saves

    std::optional<Json> GetSaveObject(bool includeAll); // none without an adventure
    // The server has taken its save: handlers forget what they had to tell.
    void SaveFinished(const Json& answer);
    // The old path, without UserSaveHandler
    Json GetFullSaveObject(bool showErrorBox, bool includeAll, const Json& extraParams = {}); // or nothing
    // Does nothing during a reset; `done` isn't called then.
    void ForceSave(
        Callback<void(bool success)> done, bool showErrorBox, const Json& extraParams, std::string_view reason);
    void Save(std::string_view reason);

    // --- Rewards

    // A boss was beaten whose chest the server hasn't sent. Each fight has a number, under which it is paid once. Saves
    // name it until the chest is here. A party that is read anew has its chest, or stands before the boss again.
    void OweBossChest(std::int32_t area);
    bool WaitsForBossChest() const { return !unpaidBossFights.empty(); }
    void BossChestsCame(const Json& fights); // as the save named them
    void AddWaitingBossLoot(const ChestLootList&);
    const ChestLootList& GetWaitingBossLoot() const { return waitingBossLoot; }
    void AwardWaitingBossLoot(bool addNow, bool skipChests); // empties it either way
    Quad ComputeGoldGainedOverTime(double seconds, bool includeBuffs, bool isLogin);
    // For a party in the background: its change to a quest counts when its progress is saved, not before.
    void CacheFutureChallengeStatUpdate(std::string_view stat, Quad value, UpdateFunction, std::int32_t patronID);
    Json TakeCommitStats(); // by name: "value", "func", "patron_id"

    // --- For the offline handler and the party's record

    void FinishOfflineProgress(StopReason);
    void CanceledOfflineProgress(bool reload);
    void CancelProgressNow(bool reload);
    void ContinueFinishOfflineProgress(bool reload = true);

    // --- For the game and the controller

    void Init(Game&, engine::ScreenController&);
    void SetUserInstance(UserInstanceData&, bool loadIfNeeded, bool start, bool fireGameStarted);
    void ReadData();
    void SetupInstance(bool fireGameStarted);
    void GameStarted();
    void Update(float elapsed);
    void ReadyToStartAllBackgroundProgress(bool fireGameStarted);
    void ClearAndReload();
    void Clear(bool clearInstance);
    void ResetActive();
    void ResetData(bool gameWasActive);
    void SetHeadlessGameMode(bool fastRender);
    void ClearHeadlessGameMode(bool ignoreBlocker);

private:
    friend BattleRunner; // makes parties catch up without an end

    // A party's part in a challenge, while it can't be told yet.
    struct CommitStat {
        Quad Value;
        UpdateFunction Function;
        std::int32_t PatronID;
    };

    std::array<UserInstanceDataHandler*, 8> DataHandlers() const; // hooks are called in this order
    void ResetScreenClosed();
    bool IsIdle() const; // no record, and not about to get one

    // _setup
    void GoToWorldMap(bool fireGameStarted);
    void ChooseMode();
    void InitActive();
    void UpdateInitiallyUnavailableHeroes();
    void BeginOfflineMode();
    void SetFastRender();
    bool StartMeasuring();
    void ApplyAutomationCore();
    void StartSaving();
    void ShowNews();
    static void ShowLanguages();

    // _progress
    void ExceptionCancelCatchUpMode();
    void SendLoginNotifications();
    void ContinueLoginNotifications(const Json& results);
    void ShowGoldGained(const OfflineResults&);
    void ReloadInstance(Callback<void()> done);
    void ReadReloadedDetails(const Json& answer, const Callback<void()>& done);
    void WaitForReadyParty();
    void StopWaitingForReadyParty();
    void PartyIsReady();
    void PickParty(bool loadIfNeeded, bool fireGameStarted);
    UserInstanceData* ChooseParty();

    // _saves
    void DoInitialSave();
    void AutoSave();
    void MakeSaveCall(const std::string& json, Callback<void(const Json&)> done, std::string_view reason);
    void ContinueSave(const std::string& json, Callback<void(const Json&)> done, std::string_view reason);
    void SaveCallCompleted(const Json& answer, const Callback<void(const Json&)>& done);
    void Saved(const Json& answer, const Callback<void(bool)>& done);
    void SaveFailed();

    UserInstanceData* instanceUserData = nullptr;
    const Ref<ActiveCampaignData> campaign;
    const Ref<UserInstanceHeroHandler> heroHandler;
    const Ref<UserInstanceObjectiveHandler> objectiveHandler;
    const Ref<UserInstanceResetHandler> resetHandler;
    const Ref<UserInstanceStatHandler> statHandler;
    const Ref<UserInstanceAnalyticsHandler> analyticsHandler;
    const Ref<UserInstancePatronHandler> patronHandler;
    const Ref<UserInstanceBuffHandler> buffHandler;
    const Ref<UserInstanceFormationSaveHandler> formationSaveHandler;
    Ref<OstvarsGameScreen> screen;
    Ref<OstvarsGameController> controller;
    Ref<OfflineProgressHandlerV2> offlineHandler;
    Game* parentGame = nullptr;
    InstanceState state{};
    GameInstanceMode mode{};
    HeadlessMode headless{};
    bool inited = false;
    bool hasUnseenOfflineProgress = false;
    std::int32_t loadInstanceGameStartCount = 0;
    engine::SimpleTimer headlessPauseTimer;
    engine::SimpleTimer waitOneFrame;
    Set<std::int32_t> initiallyUnavailableHeroes;
    Set<std::int32_t> initiallyUnavailableOwnedHeroes;
    ChestLootList waitingBossLoot;
    Json::List unpaidBossFights; // {"number": 7, "area": 5}

    std::vector<Ref<TimeScaleData>> timeScales; // the last one is on top
    float currentTimeScaleMultiplier = 1;
    float buffOnlyTimeScaleMultiplier = 1;

    engine::SimpleTimer saveTimer; // old save path
    engine::SimpleTimer initialSaveTimer;
    bool showSaveErrorBox = true;
    bool saveFailedMessageShown = false;
    bool cachedPreventSave = false;
    Dictionary<Symbol, CommitStat> commitStats;
};

}
