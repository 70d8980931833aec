#pragma once

#include "engine/app/forward.h"
#include "game/app/forward.h"
#include "game/battle/forward.h"
#include "game/defs/forward.h"
#include "game/defs/items/chest_loot_list.h"
#include "game/names.h"
#include "game/user/forward.h"

namespace game
{

enum class GameInstanceMode { Foreground = 0, OfflineProgress, BackgroundProgress };

enum class InstanceState { WaitingForBackgroundProgressToStart = 0, Running, Loading, None, Cleared, WorldMap };

enum class HeadlessMode { NotHeadless = 0, Global, InstanceOnly };

// A party. Game makes at most two and uses them again for whichever party record runs.
class QuellaneGameInstance : public base::Object
{
public:
    QuellaneGameInstance();

    std::int32_t GameInstanceId() const; // -1 while none runs
    UserInstanceData* InstanceUserData() const;
    OstvarsGameController* Controller() const;
    OstvarsGameScreen* Screen() const;
    OfflineProgressHandlerV2* OfflineHandler() const; // none until Init
    ActiveCampaignData& GetActiveCampaignData() const; // always there; idle without an adventure
    ActiveCampaignEventDispatcher& Events();
    UserInstanceHeroHandler& HeroHandler();
    UserInstanceObjectiveHandler& ObjectiveHandler();
    UserInstanceResetHandler& ResetHandler();
    UserInstanceStatHandler& StatHandler();
    UserInstanceAnalyticsHandler& AnalyticsHandler();
    UserInstancePatronHandler& PatronHandler();
    UserInstanceBuffHandler& BuffHandler();
    UserInstanceFormationSaveHandler& FormationSaveHandler();
    bool IsActiveInstance() const; // it is the game's first party
    bool IsForgroundInstance() const; // its mode is Foreground
    bool InOfflineMode() const; // its mode is another
    bool FullUI() const; // active, foreground, not on the world map
    bool IsHeadless() const; // nothing is drawn
    bool IsActiveForUserActions() const;
    InstanceState State() const;
    void SetState(InstanceState to);
    Callbacks<void()> OnStateChanged;
    GameInstanceMode InstanceMode() const;
    bool Inited() const;
    bool IsDirty = false; // set it when the party has something to save
    bool PreventSave = false;
    bool PreventDataReload = false;
    bool RunsThisFrame = true;
    bool ClearAndReloadOnNextUpdate = false;
    bool AtReadTimeWillBeOnAdventure = false;
    bool FirstLoadOnAdventure = false;
    std::int32_t ClickLevel = 0;
    std::int32_t AnalyticsAreaLevel = 1;
    std::int32_t InstanceStartCount = 0; // raised by set-up and clear
    std::int32_t ResetsSinceLastManual = 0;
    std::int32_t InstanceLoadTimeSinceLastSave = 0;
    std::int32_t SkippedSaves = 0;
    std::int64_t LastSaveSeconds = 0;
    std::string LastPickInstanceInfo;
    bool WasHeroInitiallyUnavailable(std::int32_t heroID) const;
    std::int32_t NumInitiallyUnavailableHeroes() const;
    std::int32_t NumInitiallyUnavailableOwnedHeroes() const;
    float CurrentTimeScaleMultiplier() const;
    float BuffOnlyTimeScaleMultiplier() const;
    Event<void(float)> OnTimeScaleChanged;
    void RecalculateTimeScale();
    // False: it has one.
    bool AddTimeScaleMultiplier(IEffectSource& source, float mult, TimeScale* layer = nullptr);
    bool RemoveTimeScaleMultiplier(IEffectSource& source);
    Set<IEffectSource*> GetTimeScaleSources() const;
    TimeScale& StartNewTimeScale();
    bool CancelTimeScale(TimeScale*) const; // while it is on top, the speed below doesn't count
    // Old path; while resetting nothing, not even done.
    void ForceSave(
        Callback<void(bool success)> done, bool showErrorBox, const Json& extraParams, std::string_view reason);
    void Save(std::string_view reason); // old path
    std::optional<Json> GetSaveObject(bool includeAll) const; // none without an adventure
    void AddWaitingBossLoot(const ChestLootList&);
    const ChestLootList& GetWaitingBossLoot() const;
    void AwardWaitingBossLoot(bool addNow, bool skipChests); // empties it either way
    Quad ComputeGoldGainedOverTime(double seconds, bool includeBuffs, bool isLogin);
    void CacheFutureChallengeStatUpdate(std::string_view stat, Quad value, UpdateFunction, std::int32_t patronID);
    void FinishOfflineProgress(StopReason);
    void CanceledOfflineProgress(bool reload);
    void CancelProgressNow(bool reload);
    void ContinueFinishOfflineProgress(bool reload = true);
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
    InstanceState state{};
    GameInstanceMode mode{};
    HeadlessMode headless{};
    bool inited = false;
};

}
