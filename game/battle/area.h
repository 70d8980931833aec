#pragma once

#include "engine/display/forward.h"
#include "game/battle/area_types.h"
#include "game/battle/forward.h"
#include "game/battle/heroes/forward.h"
#include "game/defs/effects/i_effect_owner.h"
#include "game/defs/forward.h"
#include "game/defs/items/chest_loot_list.h"
#include "game/effects/forward.h"
#include "game/names.h"
#include "game/visuals/forward.h"

namespace game
{

// Where the party fights, with the monsters and the scenery. The party's controller owns it for the whole run and binds
// it to one AreaLevel after the other.
class Area : public base::Object, public IEffectOwner
{
public:
    explicit Area(OstvarsGameController&);

    AreaLevel* GetAreaLevel() const; // none before the first
    OstvarsGameController& GameController() const;
    EffectKeyCollection& EffectKeys() override; // every monster sees them
    bool Active() const; // monsters come and fight

    // Monsters in play, in the order in which they came. If the walk may kill, add or remove any, hold an
    // ActiveMonstersLoop meanwhile.
    const std::vector<Ref<Monster>>& ActiveMonsters() const;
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

    // One or some of them; none if nobody suits.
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
    std::vector<EffectKey*> GetMonsterFavoredFoeSources(const Monster&) const;
    Set<Symbol> GetHeroesFavoredFoeTags(const Hero&) const;

    // More monsters. AreaLevel::CreateMonsterDef makes the definitions.
    void SpawnMonster(Ref<MonsterDef>, Callback<void(Monster&)> onSpawned = {}); // walks in from the right
    void SpawnMonsterStagger(Ref<MonsterDef>, float staggerTime);
    Monster* ActivateMonster(
        Ref<MonsterDef>, MonsterGenerator*, Vector2 place, bool force); // none if there are too many
    Monster* ActivateStaticMonster(Symbol name, const Json& monsterData = {}); // without data: the area's
    void AdminSpawnMonster(MonsterDef&, std::int32_t level);
    std::int32_t CountWaitingToSpawnByMonsterId(std::int32_t monsterID) const;

    // All monsters
    void DeactivateMonster(Monster&, bool clearEffectKeys, bool performKillPass, bool checkNewSpawns); // doesn't kill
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
    bool GotoNextArea(bool isUserAction); // false while a boss chest is pending
    void GotoPrevArea(bool isUserAction);
    void AreaFailed();
    std::uint32_t StartTime() const; // wall clock, seconds
    double TimeSinceLastClickOrAreaStart() const;
    std::int32_t MonstersKilledThisArea() const;
    std::int32_t MonstersKilledThisAreaOrBoss() const; // a killed boss wave begins it anew
    std::int32_t MonsterWavesSpawnedThisArea() const;
    std::int32_t BasicMonstersSpawnedThisArea() const;
    BossChestStates BossChestState() const;
    Event<void(Goober&, const ChestLootList&)> OnBossSackOpened;
    bool NeedsToCheckForAutoBuffs = false;

    // Gold
    Quad CreateGoldFromMonster(Monster&, Hero* killer); // drops it; the result is the amount
    Quad CreateGoldFromMonster(Monster&, MonsterDef&, Hero* killer);
    Quad GetMonsterDefBaseGoldValue(MonsterDef&) const;

    // Cinematics
    bool InCinematic() const;
    bool OpeningCinematicPlayed() const;
    void CheckCinematic(CinematicSequenceType, Callback<void()> next); // plays it, if there is one, and calls next
    bool WillAutoPlayBossCinematic() const;
    void ClearPreCinematicMonsters();
    void FinishPostCinematicMonsters();
    void ShowQuestPopUp(Callback<void()> onFinish);
    void QuestPopupDone();

    // Scenery
    ParalaxBackground& GetParalaxBackground();
    engine::Drawable& MonsterLayer() const;
    engine::Drawable& AreaClickRegion() const;
    DistractionController& GetDistractionController() const;
    DoodadInfo& AddDoodad(
        std::int32_t graphicID, Vector2 base, float zOffset, DoodadPositionType, std::int32_t sequence, bool flip);
    void AddBloodSplatter(Vector2, Vector2 scale, std::string_view graphicName);
    float ScrollSpeed() const;
    bool IsScrolling() const;
    double AreaSizeSpeedScale() const;
    float MonsterTransitionCompleteX() const; // there monsters have walked in
    float GetMaxAttackableXPosition() const;
    bool AllowAreaToPauseBackground = true;
    bool ScrollBackgroundWhenInactive = false;
    std::int32_t BloodSpeedOverride = -1; // −1: as fast as the background
    void ShowHelperBuffToolTip();
    void HideHelperBuffTooltip();

    // For monsters, generators and spawners
    void MonsterKilled(Monster&, const LastHitInfo&, bool shouldDeactivate);
    Monster* TrackInitialMonsterKilled() const; // whose death caused the others, or none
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
    void StartActiveMonstersLoop();
    void EndActiveMonstersLoop();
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
