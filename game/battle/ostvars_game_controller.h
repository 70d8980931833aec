#pragma once

#include "base/object.h"
#include "game/app/forward.h"
#include "game/battle/formation/forward.h"
#include "game/battle/forward.h"
#include "game/defs/forward.h"
#include "game/defs/items/chest_loot_list.h"
#include "game/effects/forward.h"
#include "game/hud/forward.h"
#include "game/names.h"
#include "game/rules/forward.h"
#include "game/tutorial/forward.h"
#include "game/user/forward.h"
#include "game/visuals/forward.h"

namespace engine
{
class IClearable;
}

namespace game
{

// Owned by the party. All of battle, effects and visuals reach their party through it.
class OstvarsGameController : public base::Object
{
public:
    QuellaneGameInstance& GameInstance() const;
    Game& GetGame() const;
    UserData& GetUserData() const;
    ActiveCampaignData& ActiveCampaign() const;
    Area& GetArea() const;
    Formation& GetFormation() const;
    OstvarsGameScreen& GameScreen() const;
    GamePlayAreaRect& PlayAreaRect(); // always there, also headless and without an adventure
    GooberManager& GetGooberManager();
    FamiliarDisplay& GetFamiliarDisplay();
    AreaSkipHandler& GetAreaSkipHandler();
    TutorialEvents& GetTutorialEvents();
    DebugDPSDisplay& DebugDPS();
    HotKeyManager* GetHotKeyManager() const;
    TutorialController* GetTutorialController() const;
    GameRules* CurrentRules() const; // none without an adventure
    SimContext& GetSimContext(); // the party's caches and guards
    Set<Ref<base::Object>>& Lingering(); // keeps loners until their work is done
    bool Inited() const; // set up and not cleared
    bool Transitioning() const; // between two areas
    // The PlayCondition of battle timers and tweens. True: the party runs, no pause, transition, cinematic or open boss
    // chest.
    bool ShouldGameTimersRun() const;
    bool GameInstanceRunning() const; // the party runs in this pass, nothing more
    bool Paused() const;
    void Pause(bool force = false);
    // A forced pause needs a forced resume; else it ends after 300 s, unless its timer is off.
    void Resume(bool force = false);
    void EnablePauseTimer(bool);
    Event<void()> OnPause;
    Event<void()> OnResume;
    Event<void(std::int32_t width, std::int32_t height)> OnResize;
    // The usual query, without keys from dead and benched heroes.
    const EffectKeyQueryParams& ControllerQueryParams() const;
    const EffectKeyQueryParams& ControllerQueryParamsIncludeDeadHeroes() const;
    const EffectKeyQueryParams& ControllerIncludeBenchedQueryParams() const;
    const EffectKeyQueryParams& ControllerIncludeBenchedAndDeadHeroesQueryParams() const;
    const EffectKeyQueryParams& ControllerUserActionQueryParams() const;
    const EffectKeyQueryParams& ControllerQueryParamsUseUsurpObserveEffectBonusShim() const;
    // Cleared once when the game starts anew, then forgotten (ClearClearables()).
    void RegisterClearable(engine::IClearable&);
    // The way to another area, with skips, caps and automatic resets; false: stayed.
    bool SetActiveAreaByID(std::int32_t level, bool isUserAction);
    bool SetActiveArea(AreaLevel&, bool isUserAction, bool instant); // without those
    void SetNewArea(AreaLevel&, bool wasUserAction); // enters it, raises AreaChanged
    void AreaCompleted(AreaLevel&);
    void AreaFailed(AreaLevel&); // from level and area
    void TryUseAutoBuff(std::int32_t nextArea, bool consumeBuff);
    void TryUseAutoBuffRange(std::int32_t startArea, std::int32_t endArea, bool consumeBuff);
    void CollectBossLoot(bool force);
    void StopCollectBossLootTimer(std::int32_t gameInstanceID);
    WeatherType GetWeatherType() const;
    Ref<WeatherKey> SetWeather(WeatherType, const Json& details, WeatherChangeSource); // on top of the others
    void RemoveWeatherByKey(WeatherKey&, WeatherChangeSource); // A new area drops them all
    // The party's one T, started unless it runs.
    template <class T>
    T& AddFullScreenEffect(const Json& details = {}, bool* wasActive = nullptr);
    // Only a running one, makes none.
    template <class T>
    T* GetFullScreenEffect();
    // Stops it.
    template <class T>
    void RemoveFullScreenEffect();
    bool TutorialActive() const;
    void CheckTutorialShouldStart();
    void AllowRealTutorialStart();
    TutorialBlocker* GetTutorialBlocker() const;
    void RunOnTutorialDone(Callback<void()>); // at once without a tutorial
    void CancelOnTutorialDone(Callback<void()>); // the events are in TutorialEvents
    bool HasNoResets() const; // the account
    bool HasOpenedAChest() const;
    void CheckForOnLoadDialogs();
    void ShowChestOpenDialog(const ChestLootList&);
    void ProcessTwitchBenefitCallback(const Json& answer);
    void ShowEngagementScreen();
    void ScaleChanged();
    void Init();
    void Init(UserData&);
    void Start();
    void Update(float elapsed);
    void Resize(std::int32_t width, std::int32_t height);
    void Clear();
};

}
