#pragma once

#include "game/battle/forward.h"
#include "game/battle/heroes/forward.h"
#include "game/defs/forward.h"
#include "game/names.h"
#include "game/rules/byarea/added_property_by_id_flags.h"
#include "game/rules/byarea/added_property_flags.h"
#include "game/rules/byarea/effects_when_monster_killed_info.h"
#include "game/rules/byarea/escort_info.h"
#include "game/rules/byarea/global_effects_info.h"
#include "game/rules/byarea/hero_changes_by_area.h"
#include "game/rules/byarea/locked_slot_info.h"
#include "game/rules/byarea/monster_changes_by_area.h"
#include "game/rules/byarea/presentation_changes_by_area.h"
#include "game/rules/byarea/random_monster_wave_info.h"
#include "game/rules/byarea/static_monsters_info.h"
#include "game/rules/change_by_area.h"
#include "game/rules/forward.h"

namespace game
{

// The rules of an adventure. AdventureDef::GetGameRules makes one for each party, and its campaign data owns it;
// summaries hold a Ref to one of their own. Play may write into the fields.
//
// Its sources are split by subject: game_rules.cpp (game changes and areas), _heroes (who may play) and _monsters
// (random ones, health).
class GameRules : public base::Object
{
public:
    GameRules(); // the rules of a plain adventure

    // The rule of that class which acts during play, or none.
    template <class T>
    T* GetActiveGameChange() const
    {
        for (const Ref<IActiveGameChange>& change : ActiveGameChanges())
            if (T* const found = dynamic_cast<T*>(change.Get()))
                return found;
        return nullptr;
    }
    template <class T>
    std::vector<T*> GetActiveGameChanges() const
    {
        std::vector<T*> all;
        for (const Ref<IActiveGameChange>& change : ActiveGameChanges())
            if (T* const found = dynamic_cast<T*>(change.Get()))
                all.push_back(found);
        return all;
    }
    const std::vector<Ref<IActiveGameChange>>& ActiveGameChanges() const { return activeGameChanges; }
    void AddActiveGameChange(Ref<IActiveGameChange>); // one read for an area ends with it

    // Heroes that can be used
    bool IsHeroBlockedByStatRestrictionRules(const Hero*) const;
    std::vector<Hero*> GetHeroesUnblockedByOtherRules(std::span<const Symbol> ruleNames) const;
    bool ContainsBlockingRule(Symbol ruleName) const;
    bool HasAllowedOrBlockedHeroes() const;
    bool CanSwapDisallowedOstvars() const;
    bool CanFieldBlockedOstvars() const;
    static std::vector<Ref<AllowedHeroesInfo>> GetAllowInfo(const Json& rule, AllowedHeroesFlag);

    // By level
    Quad GetHealthAtLevel(std::int32_t level) const; // of monsters
    std::int32_t GetQuestRequirementMultByArea(std::int32_t level) const;
    std::optional<std::string> GetQuestTextOverrideByArea(std::int32_t level) const;
    AreaDef& GetRulesArea(std::int32_t level, std::int32_t place, AreaDef&) const; // places count from 1
    RandomMonsterInfoBase* GetRandomMonster(OstvarsGameController&) const; // mostly none
    const Json* GetSpecialAttackHandlerOverride(Symbol attackHandler, Symbol valueName) const; // or none

    // For the adventure and the campaign data
    void ReadGameChanges(std::span<const Json> ruleChanges, std::string_view sourceName);
    static std::vector<Symbol> ChangeTypes(); // all types that it knows
    void InitActive(OstvarsGameController&);
    void AreaChanged(std::int32_t level, OstvarsGameController&);
    void Clear(); // ends all rules that act
    void AddAllowInfo(const Json& rule, AllowedHeroesFlag);
    void AddRandomMonsters(const Json& rule);
    void AddSpecialAttackHandlerOverride(const Json& rule);

    // The rules' fields are open to all. A Ref that isn't a schedule by area is none unless a rule sets it.

    // --- Gold and drops

    static constexpr std::int32_t DefaultGoldIcon = 69;
    static constexpr std::int32_t DefaultGoldIconLarge = 70;
    static constexpr std::int32_t DefaultBonusGoldIcon = 189;
    static constexpr std::int32_t DefaultBonusGoldIconLarge = 190;
    std::int32_t GoldIcon = 69;
    std::int32_t GoldIconLarge = 70;
    std::int32_t BonusGoldIcon = 189;
    std::int32_t BonusGoldIconLarge = 190;
    std::int32_t VosmariGoldIcon = 4788;
    std::int32_t VosmariGoldIconLarge = 4790;
    bool ShowOnGoldBanner = false;
    float GoldBannerOffsetX = 0;
    float GoldBannerOffsetY = 0;
    double MonsterGoldMultiplier = 1;
    double IdleGoldRateModifier = 1;
    double IdleGoldRateModifierV2 = 1;
    bool AllowOfflineGold = true;
    float GoldReductionRatio = 1;
    std::int32_t GoldReductionPerAreas = 1;
    ByArea<GoldMultiplierByAreaInfo> GoldMultiplierByArea;
    Ref<GoldBonusAdjustment> GoldBonusAdjustmentChange;
    Ref<BossDropBuffData> BossDropsBuff;
    Ref<MonsterDropBuffData> MonsterDropsBuff;
    Ref<game::ClickDamageData> ClickDamageData;

    // --- Areas

    std::int32_t MaxAreaAllowed = 2001;
    std::int32_t ClickDamageAreaLimit = 9999;
    std::int32_t MaxTikkorAutoResetArea = 1499;
    std::optional<std::int32_t> ForceResetArea;
    std::optional<std::int32_t> BackgroundAreaLevelCap;
    std::optional<std::int32_t> AreaSkipLevelCap;
    std::optional<std::int32_t> OverrideQuestIcon;
    bool ForceResetAreaInstant = false;
    bool AllowEarlyForceReset = false;
    bool NoAbandon = false;
    bool DontShowObjective = false;
    bool SkipCinematics = false;
    std::vector<Ref<ChangeAreaQuest>> ChangeAreaQuests; // the first that applies to an area counts
    std::optional<TimeOfDayType> TimeOfDay;
    Dictionary<Symbol, WeatherType> WeatherByTags;
    Dictionary<WeatherType, std::vector<Ref<EffectDef>>> WeatherEffects;
    ByArea<WeatherInfo> AreaWeather;
    ByArea<DoodadOverrideInfo> DoodadOverrides;
    ByArea<ForceCinematicsInfo> ForceCinematics;
    ByArea<SkipBossLootInfo> SkipBossLoot;
    ByArea<DisableHotkeysInfo> DisableHotkeys;
    ByArea<BlockGamepadInputInfo> BlockGamepadInput;
    ByArea<GlobalEffectsInfo> GlobalEffects;

    // --- Monsters

    double EnemyMultiplier = 1;
    double MonsterMoveSpeedMultiplier = 1;
    double MonsterHealthAdjustment = 1;
    double MonsterDamageModifier = 1;
    double QuestRequirementMultiplier = 1;
    Dictionary<std::int32_t, std::int32_t> QuestRequirementMults; // by level, like the texts
    Dictionary<std::int32_t, std::string> QuestTextOverrides;
    std::int32_t QuestKillGoalBase = 25;
    std::int32_t ActiveMonsterLimit = 100;
    std::int32_t ChangeWipePoint = 0;
    float ClickThroughHealthChunksTime = 5;
    std::optional<float> RegularMonsterSpawnTime;
    std::optional<std::int32_t> ReplaceAllBosses;
    std::vector<std::int32_t> OverrideMonsterIDs;
    std::vector<std::int32_t> OverrideBossIDs;
    std::vector<std::int32_t> OverrideTreasureMonsterIDs;
    double TreasureMonsterOdds = 0.01;
    MonsterBaseStatsData MonsterBaseStats;
    MonsterLevelOffsetsData MonsterLevelOffsets;
    DifficultyAdjustmentData DifficultyAdjustment;
    ByArea<MonsterReplacements> MonsterReplaceMonstersByID;
    ByArea<AdditionalBossInfo> AdditionalBosses;
    ByArea<RandomMonsterWaveInfo> RandomMonsterWaves;
    ByArea<StaticMonstersInfo> StaticMonsters;
    ByArea<MonsterEffectsInfo> MinAreaUniversalMonsterEffects;
    Ref<MonsterDuplicatesInfo> MonsterDuplicates;
    Dictionary<std::int32_t, Ref<MonsterEffectsInfo>> MonsterEffects; // by monster id; −1: every monster
    std::vector<EffectsWhenMonsterKilledInfo> EffectsWhenMonsterKilled;
    Json AddedMonsterProperties;
    Json AddedBossMonsterProperties;
    bool AddMonsterPropertiesToBoss = false;
    std::vector<std::pair<AddedPropertyFlags, Json>> AddedMonsterPropertiesByTag;
    std::vector<std::pair<AddedPropertyByIDFlags, Json>> AddedMonsterPropertiesByID;

    // --- Heroes and formation

    Ref<FormationDef> Formation; // never none
    std::int32_t MaxHeroLevel = -1; // −1: no limit
    std::optional<std::int32_t> LimitActiveOstvars;
    std::vector<Ref<AllowedHeroesInfo>> AllowedHeroes;
    std::vector<Ref<AllowedHeroesInfo>> BlockedHeroes;
    Set<std::int32_t> ForceAllowedHeroes;
    Set<std::int32_t> NonPositionalFormationAbilityDisabledHeroExclusions;
    std::vector<std::int32_t> EnabledUpgrades;
    std::vector<std::int32_t> DisabledUpgrades;
    std::vector<std::int32_t> UnlockedUpgrades;
    std::vector<std::pair<std::string, std::int32_t>> MaxActiveValdrunsByTag;
    Set<Symbol> UniqueStats;
    std::optional<std::pair<std::string, std::string>> MustMatchTags;
    bool AllowUltimates = true;
    bool BlockHeroRemoval = false;
    bool OnlyHealOnRevive = false;
    bool NoIdolBonuses = false;
    bool NoTalentBonuses = false;
    bool UnknownFormationChanges = false;
    bool AreNonPositionalFormationAbilitiesDisabled = false;
    double OstvarCostAdjustment = 1;
    double OstvarCostPower = 1;
    double OstvarDPSAdjustment = 1;
    float DisableHeroPropertiesMultiplier = 1;
    std::optional<double> MaxHealthPercentLimit; // 1 is all
    std::optional<std::pair<double, double>> RandomAttackDamageMult;
    ByArea<LockedSlotInfo> LockedSlots;
    ByArea<EscortInfo> Escorts;
    Ref<SlotOffsetSet> SlotOffsets;
    ByArea<HeroDeathWipeData> HeroDeathWipes;
    ByArea<FormationRemovalInfo> FormationRemoval;
    Ref<HeroEffectsByArea> AddedHeroEffects;
    Ref<ForceUseHeroes> ForceUseHeroesInfo;
    Ref<AreaHeroesBlocked> HeroesBlockedByArea;
    Ref<TryUseHeroes> TryUseHeroesInfo;
    Ref<RestrictAllowedSlotsInfo> RestrictAllowedSlots;
    Ref<SlotFormationAbilities> AddedSlotFormationAbilities;
    Ref<KeyValdrunInfo> KeyValdrun;
    Ref<SkipAreaChangeHealInfo> SkipAreaChangeHeal;
    Ref<FamiliarHatGameRule> FamiliarHats;

    // --- Effects

    Set<Symbol> CantUseBuffEffect;
    Set<Symbol> CantUseEffects;

private:
    void Start(IActiveGameChange&, OstvarsGameController&);
    void TellOfArea(IActiveGameChange&, std::int32_t level, OstvarsGameController&);
    void FillMonsterHealthTable(std::int32_t levels) const;
    bool TooManyRandomMonsters(const Area&) const;

    OstvarsGameController* controller = nullptr; // from InitActive to Clear
    std::vector<Ref<IActiveGameChange>> activeGameChanges;
    Set<IActiveGameChange*> started; // of them
    std::vector<Ref<IActiveGameChange>> areaOnlyActiveGameChanges; // those of the current area's own rules
    bool readsAreaRules = false;
    Dictionary<Symbol, Dictionary<Symbol, Json>> specialAttackOverrides; // by handler
    std::vector<Ref<RandomMonsterInfoBase>> randomMonsters;
    double randomMonsterChance = 0; // of all together
    std::optional<std::int32_t> maxRandomMonstersAtOnce;
    mutable std::vector<Quad> monsterHealthByLevel; // made when it is first asked for
};

}
