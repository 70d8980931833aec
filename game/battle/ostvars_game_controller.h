#pragma once

#include "game/app/forward.h"
#include "game/battle/formation/forward.h"
#include "game/battle/forward.h"
#include "game/defs/forward.h"
#include "game/defs/items/chest_loot_list.h"
#include "game/effects/collection/effect_key_query_params.h"
#include "game/effects/forward.h"
#include "game/hud/forward.h"
#include "game/names.h"
#include "game/rules/forward.h"
#include "game/tutorial/forward.h"
#include "game/user/forward.h"
#include "game/visuals/forward.h"

#include <map>
#include <typeindex>

namespace engine
{
class IClearable;
class SimpleTimer;
}

namespace game
{

// A party's battle: who belongs to it, whether it runs, and its way from area to area. The party owns it for the whole
// run. Battle, effects and visuals reach everything of their party through it, never through the Game.
class OstvarsGameController : public base::Object
{
public:
    explicit OstvarsGameController(QuellaneGameInstance&);

    // Always there once the party is initialised
    ActiveCampaignData& ActiveCampaign() const { return campaign; }
    Area& GetArea() const { return *area; }
    Formation& GetFormation() const { return *formation; }
    OstvarsGameScreen& GameScreen() const;
    GamePlayAreaRect& PlayAreaRect() const { return *playAreaRect; } // without a screen too
    QuellaneGameInstance& GameInstance() const { return gameInstance; }
    Game& GetGame() const;
    UserData& GetUserData() const;
    GooberManager& GetGooberManager() const;
    FamiliarDisplay& GetFamiliarDisplay() const;
    AreaSkipHandler& GetAreaSkipHandler() const;
    TutorialEvents& GetTutorialEvents() const { return *tutorialEvents; }
    DebugDPSDisplay& DebugDPS() const;
    // May be none
    GameRules* CurrentRules() const; // the adventure's
    HotKeyManager* GetHotKeyManager() const;
    TutorialController* GetTutorialController() const;
    TutorialBlocker* GetTutorialBlocker() const;

    // The usual queries for effect keys. The first leaves out dead and benched heroes.
    const EffectKeyQueryParams& ControllerQueryParams() const { return query; }
    const EffectKeyQueryParams& ControllerQueryParamsIncludeDeadHeroes() const { return queryWithDead; }
    const EffectKeyQueryParams& ControllerIncludeBenchedQueryParams() const;
    const EffectKeyQueryParams& ControllerIncludeBenchedAndDeadHeroesQueryParams() const;
    const EffectKeyQueryParams& ControllerUserActionQueryParams() const;
    const EffectKeyQueryParams& ControllerQueryParamsUseUsurpObserveEffectBonusShim() const;

    // Whether it runs
    bool Inited() const { return inited; }
    // The play condition of timers and tweens in the battle: false while the party stands still, is paused, changes the
    // area, shows a cinematic or waits for a boss chest.
    bool ShouldGameTimersRun() const;
    bool GameInstanceRunning() const; // the party takes part in this pass
    bool Transitioning() const; // between two areas
    bool Paused() const { return paused; }
    void Pause(bool force = false); // ends by itself after 300 seconds
    void Resume(bool force = false); // only a forced one ends a forced pause
    void EnablePauseTimer(bool); // false: a pause lasts until Resume
    Event<void()> OnPause;
    Event<void()> OnResume;

    SimContext& GetSimContext() { return *simContext; } // the party's caches and guards
    Set<Ref<base::Object>>& Lingering(); // keeps objects that nobody else owns until their work is done
    void RegisterClearable(engine::IClearable&); // cleared once, when the game starts anew
    void ClearClearables();

    // Areas
    bool SetActiveAreaByID(std::int32_t level, bool isUserAction); // may skip areas or reset; false: nothing happened
    bool SetActiveArea(AreaLevel&, bool isUserAction, bool instant); // exactly there
    void SetNewArea(AreaLevel&, bool wasUserAction); // the transition has arrived
    void AreaCompleted(AreaLevel&); // called by the level and the area
    void AreaFailed(AreaLevel&); // called by the level and the area
    void TryUseAutoBuff(std::int32_t nextArea, bool consumeBuff);
    void TryUseAutoBuffRange(std::int32_t startArea, std::int32_t endArea, bool consumeBuff);
    void ChestFound(std::int32_t typeID, std::int32_t amount); // announces a chest that the account already has
    void CollectLateBossChest(); // of a boss who was beaten while the server was away
    void CollectBossLoot(bool force);
    void StopCollectBossLootTimer(std::int32_t gameInstanceID);

    // Weather. The newest request shows; a new area drops all.
    WeatherType GetWeatherType() const;
    Ref<WeatherKey> SetWeather(WeatherType, const Json& details, WeatherChangeSource);
    void RemoveWeatherByKey(WeatherKey&, WeatherChangeSource);

    // Effects over the whole screen, one of each class. Add starts it unless it runs.
    template <class T>
    T& AddFullScreenEffect(const Json& details = {}, bool* wasActive = nullptr)
    {
        Ref<FullScreenEffect>& effect = fullScreenEffects[typeid(T)];
        if (!effect)
            effect = New<T>();
        const bool started = StartFullScreenEffect(*effect, details);
        if (wasActive)
            *wasActive = !started;
        return static_cast<T&>(*effect);
    }
    template <class T>
    T* GetFullScreenEffect() const // none unless it runs
    {
        return static_cast<T*>(RunningFullScreenEffect(typeid(T)));
    }
    template <class T>
    void RemoveFullScreenEffect()
    {
        StopFullScreenEffect(typeid(T));
    }

    // Heroes that were bought while monsters kept them from every open slot. They are placed as soon as a slot is free.
    const std::vector<Weak<Hero>>& HeldUpHeroes() const { return heldUpHeroes; }

    // Tutorial
    bool TutorialActive() const;
    void RunOnTutorialDone(Callback<void()>); // at once if none runs
    void CancelOnTutorialDone(const Callback<void()>&);
    void CheckTutorialShouldStart();
    void AllowRealTutorialStart();

    // Account and dialogs
    bool HasNoResets() const; // the account has never reset an adventure
    bool HasOpenedAChest() const;
    bool HasHadAChest() const; // in any party; the fifth area's boss brings the first
    void CheckForOnLoadDialogs();
    void ShowChestOpenDialog(const ChestLootList&);
    void ProcessTwitchBenefitCallback(const Json& answer);
    void ShowEngagementScreen();

    // For the party
    void Init(); // first, once
    void Init(UserData&); // whenever the account was read
    void Start();
    void Update(float elapsed);
    void Clear();
    void Resize(std::int32_t width, std::int32_t height);
    void ScaleChanged();
    Event<void(std::int32_t width, std::int32_t height)> OnResize;

private:
    // The party (ostvars_game_controller.cpp)
    bool PassesBonusShim(EffectKey&);
    bool LetPauseRunOut(float elapsed);
    void RunOffBuffs();
    void NewHeroPurchased(Hero&);
    void PlaceNewHero(Hero&);
    void LetInHeldUpHeroes();
    void NewAvailableHeroes();
    Ref<AreaLevel> GetFirstLevel() const; // of this session
    void ShowOnLoadDialogs();
    void ShowWaitingRewards();
    void ClaimStreamRewards(bool ok);
    bool TutorialDone() const; // or there is none
    void TutorialFinished();

    // Areas (ostvars_game_controller_areas.cpp)
    Ref<AreaLevel> GetLevel(std::int32_t) const; // at least the first
    bool CanAutoReset(std::int32_t level) const;
    void AutoReset();
    void NoteAutoBuffs(std::int32_t fromLevel, std::int32_t toLevel);
    void SavedForBossLoot(bool success);

    // Weather and effects (ostvars_game_controller_weather.cpp)
    void ClearWeather();
    void ApplyWeather();
    void UnapplyWeather();
    void StopAllFullScreenEffects();
    void FullScreenEffectDone(FullScreenEffect&);
    void ResizeFullScreenEffect(FullScreenEffect&) const;
    bool StartFullScreenEffect(FullScreenEffect&, const Json& details); // false if it runs already
    FullScreenEffect* RunningFullScreenEffect(std::type_index) const;
    void StopFullScreenEffect(std::type_index);

    QuellaneGameInstance& gameInstance;
    ActiveCampaignData& campaign; // the party's
    const Ref<SimContext> simContext;
    Set<Ref<base::Object>> lingering;
    Set<Weak<engine::IClearable>> clearables;

    EffectKeyQueryParams query, queryWithDead, queryWithBenched, queryWithBenchedAndDead, queryOfUserActions,
        queryOfBonusShim;
    std::optional<Set<std::int32_t>> effectsWithSharedBonus; // ids of effects, for queryOfBonusShim

    const Ref<GamePlayAreaRect> playAreaRect;
    Ref<Area> area;
    Ref<Formation> formation;
    const Ref<AreaTransitioner> transitioner;
    const Ref<GooberManager> gooberManager;
    const Ref<FamiliarDisplay> familiarDisplay;
    const Ref<AreaSkipHandler> areaSkipHandler;
    const Ref<TutorialEvents> tutorialEvents;
    Ref<TutorialController> tutorialController;
    Callbacks<void()> onTutorialDone;
    Ref<TutorialBlocker> tutorialBlocker;
    Ref<DebugDPSDisplay> debugDPS;

    std::vector<Weak<Hero>> heldUpHeroes;

    bool inited = false;
    bool checkedForTutorial = false;
    bool paused = false;
    bool pauseForced = false;
    bool pauseTimerEnabled = true;
    float pauseTimeRemaining = 0;

    Dictionary<std::int32_t, Ref<engine::SimpleTimer>> bossLootTimers; // by party
    bool bossChestIsLate = false;
    std::int32_t postponedBossLoot = 0; // collections since the last save

    std::vector<Ref<WeatherKey>> weathers; // the last one shows
    Dictionary<WeatherType, std::vector<Ref<Effect>>> weatherEffects; // of the rules
    std::map<std::type_index, Ref<FullScreenEffect>> fullScreenEffects;
};

}
