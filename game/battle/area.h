#pragma once

#include "engine/core/simple_timer.h"
#include "engine/core/timer_group.h"
#include "engine/display/forward.h"
#include "game/battle/area_types.h"
#include "game/battle/forward.h"
#include "game/battle/heroes/forward.h"
#include "game/defs/effects/i_effect_owner.h"
#include "game/defs/forward.h"
#include "game/defs/items/chest_loot_list.h"
#include "game/effects/forward.h"
#include "game/hud/forward.h"
#include "game/names.h"
#include "game/rules/forward.h"
#include "game/visuals/forward.h"

#include <deque>

namespace engine
{
template <class T, class... Arguments>
class ObjectPool;
}

namespace game
{

// The place of the battle, with its monsters and scenery. The party's controller owns it for the whole run and binds it
// to one AreaLevel after the other.
class Area : public base::Object, public IEffectOwner
{
public:
    explicit Area(OstvarsGameController&);

    AreaLevel* GetAreaLevel() const { return areaLevel; } // none before the first
    OstvarsGameController& GameController() const;
    EffectKeyCollection& EffectKeys() override; // every monster sees them
    bool Active() const { return active; } // monsters come and fight

    // Monsters in play, in the order in which they came. If the walk may kill, add or remove any, hold an
    // ActiveMonstersLoop meanwhile.
    const std::vector<Ref<Monster>>& ActiveMonsters() const { return activeMonsters; }
    MonsterList GetActiveMonstersWhere(Callback<bool(Monster&)>) const;
    MonsterList GetTargetableMonsters() const; // alive and walked in
    MonsterList GetAllMonstersAvailableForDamage(MonsterDamageCategory, std::optional<float> xLimit = {},
        std::span<Monster* const> except = {}, bool ignoreQueuedDamage = false) const;
    MonsterList GetActiveMonstersInArea(Vector2 center, float radius) const; // targetable, by their target point
    MonsterList GetActiveMonstersInArea(const Rect&) const;
    MonsterList GetActiveMonstersInArea(Vector2 center, float radius, Vector2 scale) const; // an ellipse; dead ones too
    MonsterList GetMonstersInRange(Vector2 center, float radius) const; // alive, by their place
    bool IsMonsterWithIDActive(std::int32_t monsterID) const;
    std::int32_t NumMonstersOnScreen() const;
    MonsterSpatialHash& GetMonsterSpatialHash();

    // Searches for one or some of the monsters; none if nobody suits.
    Monster* GetFrontMonster(const MonsterSearch& = {}) const;
    Monster* GetNearestMonster(const MonsterSearch&) const; // to the party
    Monster* GetNearestMonster(Vector2 point, const MonsterSearch&) const;
    Monster* GetBestMonster(
        FindMonsterSearch, MonsterDamageCategory, float xLimit, bool includeStatic = true, bool forDamage = true) const;
    Monster* GetRandomActiveMonster(Callback<bool(Monster&)> filter = {}) const; // no filter: a targetable one
    MonsterList GetRandomActiveMonsters(std::int32_t count) const; // repeats when there are fewer
    // The best first. Priorities are ids of monsters.
    MonsterList GetMonstersForTarget(AttackTarget, MonsterDamageCategory, float xLimit, std::int32_t count,
        std::span<Monster* const> except = {}, const std::vector<std::int32_t>* highPriority = nullptr,
        const std::vector<std::int32_t>* lowPriority = nullptr) const;
    // "area_center", "formation_front" …
    static Vector2 GetAreaTargetPosition(OstvarsGameController&, std::span<const Symbol> words);

    bool IsMonsterFavoredFoe(const Monster&) const;
    bool IsMonsterDefFavoredFoe(const MonsterDef&) const;
    std::vector<EffectKey*> GetMonsterFavoredFoeSources(const MonsterDef&) const;
    Set<Symbol> GetHeroesFavoredFoeTags(const Hero&) const;

    // Bringing more monsters. AreaLevel::CreateMonsterDef makes the definitions.
    void SpawnMonster(Ref<MonsterDef>, Callback<void(Monster&)> onSpawned = {}); // walks in from the right
    void SpawnMonsterStagger(Ref<MonsterDef>, float staggerTime);
    void SpawnLater(float seconds, Callback<void()> spawn); // not after the level has ended
    Monster* ActivateMonster(
        Ref<MonsterDef>, MonsterGenerator*, Vector2 place, bool force); // none if there are too many
    Monster* ActivateStaticMonster(Symbol name, const Json& monsterData = {}); // without data: the area's
    void AdminSpawnMonster(MonsterDef&, std::int32_t level);
    std::int32_t CountWaitingToSpawnByMonsterId(std::int32_t monsterID) const;

    // All monsters
    void DeactivateMonster(Monster&, const MonsterRemoval& = {}); // doesn't kill
    void KillAllMonsters();
    void HealAllMonstersPercent(double fraction);
    void PushBackMonsters(double screenPercent, std::optional<std::int32_t> graphicID = {});
    void AddAdditionalMonsterEffects(IEffectSource*, Ref<AdditionalMonsterEffects>); // on those to come too
    void RemoveAdditionalMonsterEffects(IEffectSource*, AdditionalMonsterEffects&);
    void UpdateMonsterOverlayCounts();
    void ShowMonsterTags();
    void HideMonsterTags();
    Event<void()> OnMonsterOnscreen;
    Event<void()> OnMonsterOffscreen;

    // Clicks
    void MonsterClicked(Monster&, bool clickedByFamiliar);
    void MonsterClickedDirect(Monster&); // within the click rate
    void QueueClicks(std::int32_t count);
    void CheckAreaClicked(Vector2 screenPoint);
    float ClickRate() const; // a second
    bool DisableClickAttack = false;

    // The run of the level
    bool GotoNextArea(bool isUserAction); // whether the party sets off; never while a boss chest is pending
    void GotoPrevArea(bool isUserAction);
    void AreaFailed();
    std::uint32_t StartTime() const; // wall clock, seconds
    double TimeSinceLastClickOrAreaStart() const;
    std::int32_t MonstersKilledThisArea() const;
    std::int32_t MonstersKilledThisAreaOrBoss() const; // a killed boss wave begins it anew
    std::int32_t MonsterWavesSpawnedThisArea() const;
    std::int32_t BasicMonstersSpawnedThisArea() const;
    BossChestStates BossChestState() const { return bossChestState; }
    Event<void(Goober&, const ChestLootList&)> OnBossSackOpened;
    bool NeedsToCheckForAutoBuffs = false;

    // Gold
    Quad CreateGoldFromMonster(Monster&, Hero* killer); // drops it; the result is the amount
    Quad CreateGoldFromMonster(Monster&, MonsterDef&, Hero* killer);
    Quad GetMonsterDefBaseGoldValue(MonsterDef&) const;

    // Cinematics
    bool InCinematic() const { return inCinematic; }
    bool OpeningCinematicPlayed() const;
    void CheckCinematic(CinematicSequenceType, Callback<void()> next); // plays it, if there is one, and calls next
    bool WillAutoPlayBossCinematic() const;
    void ClearPreCinematicMonsters();
    void FinishPostCinematicMonsters();
    void ShowQuestPopUp(Callback<void()> onFinish);
    void QuestPopupDone();

    // Scenery
    ParalaxBackground& GetParalaxBackground() { return *background; }
    engine::Drawable& MonsterLayer() const;
    engine::Drawable& AreaClickRegion() const;
    DistractionController& GetDistractionController() const;
    DoodadInfo& AddDoodad(
        std::int32_t graphicID, Vector2 base, float zOffset, DoodadPositionType, std::int32_t sequence, bool flip);
    void AddBloodSplatter(Vector2, Vector2 scale, std::string_view graphicName);
    float ScrollSpeed() const;
    bool IsScrolling() const;
    double AreaSizeSpeedScale() const;
    float MonsterTransitionCompleteX() const; // the x at which monsters have walked in
    float GetMaxAttackableXPosition() const;
    bool AllowAreaToPauseBackground = true;
    bool ScrollBackgroundWhenInactive = false;
    std::int32_t BloodSpeedOverride = -1; // −1: as fast as the background
    void ShowHelperBuffToolTip();
    void HideHelperBuffTooltip();

    // For monsters, generators and spawners
    void MonsterKilled(Monster&, const LastHitInfo&, bool shouldDeactivate);
    Monster* TrackInitialMonsterKilled() const; // the monster whose death caused the others, or none
    void SetTrackInitialMonsterKilled(Monster*);
    StandardMonsterGenerator& StandardMonsterWaves();
    void BasicMonsterSpawned();
    void MonsterWaveSpawned();
    bool CheckShouldForceNextWave() const;
    void RemoveMonsterSpawner(MonsterSpawner&);
    Vector2 ChestSpawnLoc;

    // For the controller: Setup once, then Init and Activate for each level
    void Setup();
    void Init(AreaLevel&, bool wasUserAction);
    void Activate();
    void Deactivate();
    void Clear(bool clearingController);
    void Teardown();
    void Update(float elapsed);
    void PostUpdate();
    void PlayAreaSizeChanged();

    // For developers
    std::string GetAreaLog() const;
    void PauseForMonsterTest();
    void ResumeForMonsterTest();

    base::Object& AsObject() override { return *this; }
    Area* AsArea() override { return this; }

private:
    friend class ActiveMonstersLoop;
    void StartActiveMonstersLoop() { ++monsterLoops; }
    void EndActiveMonstersLoop();

    using MonsterShares = Dictionary<Monster*, double>; // of one click

    // Levels (area.cpp)
    void AdventureReset();
    void HealthEffectsChanged();
    void AreaEffectKeyAdded(EffectKeyCollection& holder, EffectKey&);
    void AreaEffectKeyRemoved(EffectKeyCollection& holder, EffectKey&);
    void HearEffects(bool);
    void CampaignEffectKeyAdded(EffectKeyCollection& holder, EffectKey&);
    void CampaignEffectKeyRemoved(EffectKeyCollection& holder, EffectKey&);
    void ApplyAreaEffects();
    void InitBackgrounds(AreaDef&, GameRules&);
    void InitDoodads(const AreaDef&, GameRules&);
    void InitStaticMonsters(const AreaDef&, GameRules&);
    void CreateSpawners(const AreaDef&);
    void CreateGenerators(const AreaDef&);
    void ClearGeneratorsAndSpawners();
    void SetupClickArea();
    void ShowHelperBox();
    void RemoveHelperBox();
    void Note(std::string_view what);
    void PauseBackgrounds(Symbol key);
    void ResumeBackgrounds(Symbol key);

    // Monsters and doodads (area_monsters.cpp)
    Quad HealthFactorFor(MonsterDef&);
    void SetHealthOf(MonsterDef&);
    void UpdateStaticMonsterPosition(Monster&);
    void StaticMonsterDeactivated(Monster&);
    void RemoveMonsterFromActiveList(Monster&);
    void MonsterDoneTransitioning(Monster&);
    void CheckNewSpawns();
    void SpawnStaggered();
    void UpdateDoodadPosition(DoodadInfo&, float elapsed);
    void RemoveDoodads();
    bool CheckMonstersPastFormation();
    void UpdateFarthestMonster();
    void UpdateFarthestMonsterSpeed();
    void ToggleMonsterTags();
    void CoverMonsterNames();

    // Clicks and pauses (area_clicks.cpp)
    void ClickAreaMonster();
    void MonstersClicked(MonsterShares&, bool direct, bool byFamiliar);
    void ShareClicks(MonsterShares&) const;
    void DoQueuedClick(float elapsed);
    void DoAutoClick();
    void AddSlash(Vector2);
    void GamePaused();
    void GameResumed();

    // Deaths (area_deaths.cpp)
    void ShowKillingBlow(Vector2);
    bool AllMonstersDead() const;
    bool CheckAreaKillAllFlags(const Monster&);
    void ExpectBossChest();
    void AddQuestGoobers(Monster&, const LastHitInfo&);
    std::int32_t QuestRewardMultiplier(Monster&, Hero* killer);
    void SpawnQuestLoot(Monster&, std::int32_t amount, std::optional<std::int32_t> graphicID = {});
    void DropBossBuff(Monster&);
    void CheckBossChest();
    void AddEventGoobers(Monster&);
    void CheckStartBackgroundAfterAttacks();
    void StartBackgroundAfterAttacks();
    void AttackingMonstersChanged(std::int32_t reached);
    void BackgroundRegionsChanged();

    // The pass (area_update.cpp)
    bool FormationHasAliveHeroes() const;
    void HeroKilled();
    void CheckWipe();
    void TransitionAfterWipe();
    void AreaCompleted();

    // Cinematics (area_cinematics.cpp)
    bool SkipsCinematics() const;
    bool ForcesCinematics() const;
    CinematicDef* Cinematic(const AreaLevel*);
    void StartCinematicDone();
    void EndCinematicDone();

    // Boss chest (area_boss_chest.cpp)
    void CheckForBossLoot();
    void SaveForBossLoot(std::string_view reason);
    void SavedForBossLoot(bool success);
    void RetrySaveForBossLoot();
    void CheckWaitingBossLoot();
    void OpenSack();
    void SackOpened();
    void CheckSackGoobersCleared();
    void CheckBossComplete();

    OstvarsGameController& gameController;
    const Ref<EffectKeyCollection> effectKeys;
    const Ref<engine::ObjectPool<Monster, OstvarsGameController&>> monsterPool;
    const Ref<MonsterSpatialHash> spatialHash;
    const Ref<FavoredFoesHandler> favoredFoes;
    const Ref<AreaClickRateController> clickRate;
    const Ref<ParalaxBackground> background;
    const Ref<ParalaxBackground> backgroundOverlay;
    const Ref<DistractionController> distractions;
    const Ref<engine::Drawable> clickRegion;

    // The level
    Ref<AreaLevel> areaLevel;
    bool active = false;
    bool inActivate = false;
    bool isSetUp = false;
    bool hearsLevels = false;
    bool hearsEffects = false;
    bool hearsTagOption = false;
    std::uint32_t startTime = 0;
    float secondsSinceStarted = 0;
    std::int64_t lastClickOrStart = 0; // wall clock, milliseconds
    bool questCompleteFlagSet = false; // of the tutorial
    std::vector<Ref<Effect>> areaLevelEffects;
    std::deque<std::string> log;
    Weak<ActiveBuffBox> helperBox;

    // Monsters
    std::vector<Ref<Monster>> activeMonsters;
    std::int32_t monsterLoops = 0; // walks that run
    std::vector<Ref<Monster>> toActivate; // joins activeMonsters when the walks end
    std::vector<Ref<Monster>> toDeactivate;
    bool owesSpawnCheck = false;
    Weak<Monster> farthestMonster;
    Dictionary<Symbol, Weak<Monster>> staticMonsters;
    Quad monsterHealthFactor = 1;
    std::vector<std::pair<Weak<IEffectSource>, Ref<AdditionalMonsterEffects>>> additionalEffects; // of all monsters
    Dictionary<EffectKey*, Ref<AdditionalMonsterEffects>> effectsOfKeys; // additions of area keys
    const Ref<StandardMonsterGenerator> standardGenerator;
    const Ref<MonsterSpawner> standardSpawner;
    Dictionary<Symbol, Ref<MonsterGenerator>> generators;
    Dictionary<Symbol, Ref<MonsterSpawner>> spawners;
    bool spawnsBlocked = false; // by the monster test
    std::deque<std::pair<Ref<MonsterDef>, float>> staggeredSpawns; // with the time until the next
    engine::SimpleTimer staggerTimer;
    engine::TimerGroup laterSpawns;
    std::vector<Weak<Monster>> taggedMonsters;
    std::int32_t basicMonstersSpawned = 0;
    std::int32_t wavesSpawned = 0;
    std::int32_t monstersKilled = 0;
    std::int32_t monstersKilledOrBoss = 0;

    // Scenery
    std::vector<Ref<DoodadInfo>> doodads;
    Dictionary<Symbol, Ref<DoodadInfo>> doodadsByName;
    std::vector<Ref<engine::Drawable>> bloodSplatters;
    bool hasOverlay = false; // the level has one over its background
    bool pausedForRegion = false;
    bool pausedForAttacks = false;
    engine::SimpleTimer backgroundTimer; // until it scrolls on after an attack

    // Clicks
    std::int64_t queuedClicks = 0;
    float nextQueuedClick = 0; // seconds

    // Deaths
    std::int32_t killsInProgress = 0; // a death may cause others
    Monster* initialMonsterKilled = nullptr; // while they are
    bool wipedInUpdate = false;
    engine::SimpleTimer wipeTimer;

    // Cinematics
    Dictionary<std::int32_t, Ref<CinematicDef>> cinematics; // copies, which know what has played
    Callback<void()> afterCinematic;
    bool inCinematic = false;
    bool openingCinematicPlayed = false;
    bool cinematicsChecked = false;
    std::int32_t highestLevelIntroduced = -1;

    // Boss chest
    BossChestStates bossChestState{};
    bool bossStillHasChest = false;
    std::int32_t failedSaves = 0;
    std::int32_t repeatsWithoutLoot = 0;
    engine::SimpleTimer bossLootTimer;
    engine::SimpleTimer sackTimer;
    engine::SimpleTimer bossCompleteTimer;
    Weak<Goober> sack;
    ChestLootList sackLoot;
    bool waitingForGoobers = false;
    std::int32_t gooberPolls = 0; // left before drops are picked up by force
    bool bossLookedComplete = false;
};

// While one exists, ActiveMonsters stays as it is; what is added or removed waits for the end of the outermost:
//
//     const ActiveMonstersLoop loop(area);
//     for (Monster* monster : area.ActiveMonsters())
class ActiveMonstersLoop
{
public:
    explicit ActiveMonstersLoop(Area& area) : area(area) { area.StartActiveMonstersLoop(); }
    ActiveMonstersLoop(const ActiveMonstersLoop&) = delete;
    ~ActiveMonstersLoop() { area.EndActiveMonstersLoop(); }

private:
    Area& area;
};

}
