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

// Where the party fights; one for each party, bound anew to each level.
class Area : public base::Object, public IEffectOwner
{
public:
    bool Active() const; // monsters come and move
    AreaLevel* GetAreaLevel() const; // none before the first
    OstvarsGameController& GameController() const;
    EffectKeyCollection& EffectKeys(); // parent of every monster's
    std::uint32_t StartTime();
    double TimeSinceLastClickOrAreaStart() const;
    float ClickRate() const; // a second
    ParalaxBackground& GetParalaxBackground();
    engine::Drawable& MonsterLayer() const;
    engine::Drawable& AreaClickRegion() const;
    MonsterSpatialHash& GetMonsterSpatialHash();
    StandardMonsterGenerator& StandardMonsterWaves();
    DistractionController& GetDistractionController() const;
    float ScrollSpeed() const;
    bool IsScrolling() const;
    double AreaSizeSpeedScale() const;
    float MonsterTransitionCompleteX() const;
    float GetMaxAttackableXPosition() const;
    BossChestStates BossChestState() const;
    bool InCinematic() const;
    bool OpeningCinematicPlayed() const;
    std::int32_t MonstersKilledThisArea() const;
    std::int32_t MonstersKilledThisAreaOrBoss() const;
    std::int32_t MonsterWavesSpawnedThisArea() const;
    std::int32_t BasicMonstersSpawnedThisArea() const;
    std::int32_t NumMonstersOnScreen() const;
    bool AllowAreaToPauseBackground = false;
    bool ScrollBackgroundWhenInactive = false;
    bool DisableClickAttack = false;
    bool NeedsToCheckForAutoBuffs = false;
    std::int32_t BloodSpeedOverride = -1; // −1: the background's
    Event<void()> OnMonsterOnscreen;
    Event<void()> OnMonsterOffscreen;
    Event<void(Goober&, const ChestLootList&)> OnBossSackOpened;

    // --- Monsters in play

    // In order of coming. Whoever may kill, add or remove while walking it holds const ActiveMonstersLoop loop(area);
    // meanwhile: changes then wait for the outermost one's end.
    const std::vector<Ref<Monster>>& ActiveMonsters() const;
    MonsterList GetActiveMonstersWhere(Callback<bool(Monster&)>) const;
    MonsterList GetTargetableMonsters() const; // alive, walked in
    bool IsMonsterWithIDActive(std::int32_t monsterID) const;
    MonsterList GetMonstersInRange(Vector2 center, float radius) const; // alive, by their place, edge included
    MonsterList GetActiveMonstersInArea(Vector2 center, float radius) const;
    MonsterList GetActiveMonstersInArea(const Rect&) const; // alive, walked in, by their target point
    // In an ellipse, by the spatial hash, dead ones too.
    MonsterList GetActiveMonstersInArea(Vector2 center, float radius, Vector2 scale) const;
    // Without filter alive and walked in.
    Monster* GetRandomActiveMonster(Callback<bool(Monster&)> filter = {}) const;
    MonsterList GetRandomActiveMonsters(std::int32_t count) const; // repeats once all were drawn
    // Not left of the limit (…Iter too).
    MonsterList GetAllMonstersAvailableForDamage(MonsterDamageCategory, std::optional<float> xLimit = {},
        std::span<Monster* const> except = {}, bool ignoreQueuedDamage = false) const;
    // Best first; priorities are monster ids.
    MonsterList GetMonstersForTarget(AttackTarget, MonsterDamageCategory, float xLimit, std::int32_t count,
        std::span<Monster* const> except = {}, const std::vector<std::int32_t>* highPriority = nullptr,
        const std::vector<std::int32_t>* lowPriority = nullptr) const;
    Monster* GetFrontMonster(const MonsterSearch& = {}) const;
    Monster* GetNearestMonster(const MonsterSearch&) const; // least x
    Monster* GetNearestMonster(Vector2 point, const MonsterSearch&) const;
    Monster* GetBestMonster(
        FindMonsterSearch, MonsterDamageCategory, float xLimit, bool includeStatic = true, bool forDamage = true) const;
    bool IsMonsterFavoredFoe(Monster&) const;
    bool IsMonsterDefFavoredFoe(MonsterDef&) const;
    std::vector<EffectKey*> GetMonsterFavoredFoeSources(Monster&) const;
    Set<Symbol> GetHeroesFavoredFoeTags(Hero&) const;
    // "area_center", "formation_front" ….
    static Vector2 GetAreaTargetPosition(OstvarsGameController&, std::span<const Symbol> words);

    // --- What happens to them

    void SpawnMonster(Ref<MonsterDef>, Callback<void(Monster&)> onSpawned = {});
    void SpawnMonsterStagger(Ref<MonsterDef>, float staggerTime);
    // Walk in from the right. Definitions come from AreaLevel::CreateMonsterDef.
    void AdminSpawnMonster(MonsterDef&, std::int32_t level);
    // At once at that place; none: too many and not forced.
    Monster* ActivateMonster(Ref<MonsterDef>, MonsterGenerator*, Vector2 place, bool force);
    Monster* ActivateStaticMonster(Symbol name, const Json& monsterData = {}); // the area's own data unless given
    // Out of play without dying.
    void DeactivateMonster(Monster&, bool clearEffectKeys, bool performKillPass, bool checkNewSpawns);
    void MonsterClicked(Monster&, bool clickedByFamiliar);
    void MonsterClickedDirect(Monster&); // heeds the click rate
    void QueueClicks(std::int32_t count);
    void CheckAreaClicked(Vector2 screenPoint);
    void PushBackMonsters(double screenPercent, std::optional<std::int32_t> graphicID = {});
    void KillAllMonsters();
    void HealAllMonstersPercent(double fraction);
    void AddAdditionalMonsterEffects(IEffectSource*, Ref<AdditionalMonsterEffects>);
    // On all monsters, coming ones too.
    void RemoveAdditionalMonsterEffects(IEffectSource*, AdditionalMonsterEffects&);
    std::int32_t CountWaitingToSpawnByMonsterId(std::int32_t monsterID) const;
    void UpdateMonsterOverlayCounts();
    Quad CreateGoldFromMonster(Monster&, Hero* killer);
    Quad CreateGoldFromMonster(Monster&, MonsterDef&, Hero* killer); // drops it
    Quad GetMonsterDefBaseGoldValue(MonsterDef&) const;
    void MonsterKilled(Monster&, const LastHitInfo&, bool shouldDeactivate);
    Vector2 ChestSpawnLoc;
    Monster* TrackInitialMonsterKilled() const;
    void SetTrackInitialMonsterKilled(Monster* to);
    void BasicMonsterSpawned();
    void MonsterWaveSpawned();
    bool CheckShouldForceNextWave() const;
    void RemoveMonsterSpawner(MonsterSpawner&);

    // --- The area itself

    bool GotoNextArea(bool isUserAction); // false while a boss chest is pending
    void GotoPrevArea(bool isUserAction);
    void AreaFailed(); // lost at once
    DoodadInfo& AddDoodad(
        std::int32_t graphicID, Vector2 base, float zOffset, DoodadPositionType, std::int32_t sequence, bool flip);
    void AddBloodSplatter(Vector2, Vector2 scale, std::string_view graphicName);
    void CheckCinematic(CinematicSequenceType, Callback<void()> next); // always calls on
    void ShowQuestPopUp(Callback<void()> onFinish);
    void QuestPopupDone();
    bool WillAutoPlayBossCinematic() const;
    void ClearPreCinematicMonsters();
    void FinishPostCinematicMonsters();
    void ShowMonsterTags();
    void HideMonsterTags();
    void ShowHelperBuffToolTip();
    void HideHelperBuffTooltip();
    void PauseForMonsterTest();
    void ResumeForMonsterTest();
    std::string GetAreaLog() const;
    void Setup();
    void Init(AreaLevel&, bool wasUserAction);
    void Activate();
    void Deactivate();
    void Clear(bool clearingController);
    void Teardown();
    void Update(float elapsed);
    void PostUpdate();
    void PlayAreaSizeChanged();

    base::Object& AsObject() override { return *this; }
    Area* AsArea() override { return this; }
};

}
