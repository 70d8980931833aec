#pragma once

#include "base/object.h"
#include "engine/data/data_def.h"
#include "game/battle/forward.h"
#include "game/battle/heroes/forward.h"
#include "game/defs/battle/overlay_def.h"
#include "game/defs/forward.h"
#include "game/defs/heroes/animation_sequences_def.h"
#include "game/names.h"

namespace game
{

enum class MonsterHealthType { Normal, HitsBased, ArmorBased, Favor };

enum class HealthRangeBar { Default, Normal, Favor };

enum class DeathAreaTransitionMode { Normal, AfterTransition, AfterTransitionAnimateFirst };

struct HealthRange {
    explicit HealthRange(const Json&);
    MonsterHealthType HealthType{};
    std::optional<Quad> MaxHealth;
    bool DontOverrideMaxHealth = false;
    std::optional<std::int32_t> ArmorChunks;
    HealthRangeBar Bar{};
};

struct AdditionalLayer {
    std::int32_t GraphicID = 0;
    float XOffset = 0;
    float YOffset = 0;
    float ZOffset = 0;
    bool StaticPosition = false;
    bool FlipGraphic = false;
    bool UseScale = false;
};

struct DeathDoodad {
    std::int32_t GraphicId = 0;
    std::int32_t Sequence = 0;
};

struct SpecialGooberData {
    std::string Name;
    std::int32_t GraphicId = 0;
    std::int32_t Odds = 0;
    Symbol FlyLocation;
    Json CompleteEffect;
};

// The registry's to read; a monster's own is a Copy().
class MonsterDef : public engine::DataDef
{
public:
    void ReadData(const Json& record) override;
    Ref<MonsterDef> Copy() const;
    Json Properties;
    void StartModifyProperties();
    void ProcessProperties(); // write between the two; the second reads the fields anew
    const Set<Symbol>& Tags() const; // with dynamic ones
    Set<Symbol> DefaultTags;
    bool HasTag(Symbol) const;
    bool ParseTagExpression(std::string_view, bool fallback = false);
    bool AddDynamicTag(Symbol, base::Object& source);
    bool RemoveDynamicTag(Symbol, base::Object& source); // whether the tag came or went
    const std::vector<Ref<MonsterAttack>>& AvailableAttacks() const;
    std::vector<HealthRange> HealthRanges; // never empty
    std::int32_t DefaultHealthRangeIndex = 0;
    HealthRange& DefaultHealthRange();
    std::string Name;
    std::int32_t Graphic = 0;
    std::int32_t BaseAttackID = 0;
    std::int32_t Level = 0;
    bool Boss = false;
    bool TreasureMonster = false;
    bool PowerBoosts = false;
    bool StaticMonster = false;
    bool IsScreenStatic = false;
    bool IsObjectiveGeneratedMonster = false;
    bool IsQuestCollectMonster = false;
    AnimationSequencesDef AnimationFrames;
    Json Sounds;
    std::vector<std::int32_t> Adventures;
    double HealthMultiplier = 0;
    double GoldMultiplier = 0;
    double SpeedMultiplier = 0;
    double DamageMod = 0;
    double Scale = 0;
    double BaseSpeed = 0;
    double Speed = 0;
    double BaseAttackDPS = 0;
    double AttackDPS = 0;
    double AdditionalHealthMultiplier = 0;
    double AdditionalGoldMultiplier = 0;
    double AdditionalDamageMultiplier = 0;
    double AdditionalSpeedMultiplier = 0;
    double StartingHealthPercent = 0; // 1 is full
    Quad Gold;
    std::optional<double> OverrideHealth;
    std::optional<double> OverrideHealthMultiplier;
    std::optional<double> HealsAllMonstersPercent;
    std::optional<double> RemoveIndestructibleTimer;
    std::optional<double> RemoveInvisibleTimer;
    std::optional<double> UndeadRespawnTime;
    std::optional<double> UndeadRespawnChance;
    std::optional<double> KillsDecreaseFavor;
    bool AllowStun = false;
    bool HitStuns = false;
    bool BlocksSpawns = false;
    bool Indestructible = false;
    bool StartIndestructible = false;
    bool OneShotDamage = false;
    bool InstaWipe = false;
    bool InstaWipeAfterAttack = false;
    bool DieAfterDamageHeroImmediate = false;
    bool DieAfterDamageHero = false;
    bool DiesAtFormation = false;
    bool GoToTargetImmediately = false;
    bool ClickDamageOnly = false;
    bool StartClickDamageOnly = false;
    bool ClickImmune = false;
    bool StartInvisible = false;
    bool StartTranslucent = false;
    bool UseWobble = false;
    bool AllowRangedAttacksInMelee = false;
    bool AttackAtCenter = false;
    bool WaitForAttackTimer = false;
    bool NoMonsterActiveEffects = false;
    bool AttackOffsetIncludeScale = false;
    bool StaticAttackOffset = false;
    bool RangedUsesAttackOffset = false;
    bool MeleeWhileStatic = false;
    bool DeathAnimationReplacesHit = false;
    bool CountsForQuests = false;
    bool Passable = false;
    bool WalkAround = false;
    bool CycleAvailableAttacks = false;
    bool KillWhenAreaChanges = false;
    bool IgnoreScaleLimit = false;
    bool UnlockHealthBarWhenStatic = false;
    bool DropCorruptedGemOnDeath() const;
    void SetDropCorruptedGemOnDeath(bool);
    float ZOffset = 0;
    float HealthBarOffsetX = 0;
    float HealthBarOffsetY = 0;
    float HealthBarOffsetZ = 0;
    float HealthBarRangeY = 0;
    float GoldDropOffsetY = 0;
    float StartingAlpha = 0;
    float ReappearTime = 0;
    float FrontmostOffset = 0;
    float BackmostOffset = 0;
    float WalkAroundSpeed = 0;
    std::optional<float> HealthBarBottomOffsetY;
    std::optional<float> ForceSpawnY;
    Vector2 TargetOffset;
    Vector2 AttackOffset;
    std::optional<Vector2> StaticPosition;
    Rect Footprint;
    std::int32_t SpawnOffsetX = -1;
    std::int32_t AlternateWalkEvery = -1;
    std::int32_t RespawnCount = -1;
    std::int32_t RespawnIncreasesEvery = -1;
    std::int32_t KillQuestMultiplier = 0;
    std::optional<std::int32_t> DieAfterDamageGraphicID;
    std::optional<std::int32_t> GooberCountMax;
    std::vector<std::int32_t> DieAfterAttackIDs;
    std::vector<std::int32_t> PassableBy;
    Symbol InstaKill; // "hero", "col"
    Symbol AlternateWalkSequence;
    Symbol DeathAnimation;
    Symbol UndeadRespawnAnimation;
    DeathAreaTransitionMode DieAfterAreaTransition{};
    Json OnlyDamageFrom;
    Json BecomeStaticAt;
    Json WaitForMonsterDeath;
    Json WaitForMonsterSpawn;
    Json SpawnsOnDeath;
    Json KillsOnDeath;
    Json SpecialSpawn;
    Json SpecialAbility;
    Json DeathAnimationDetails;
    Json UndeadRespawnExceptions;
    Json ProjectileDetails;
    Json::List VisualEffects;
    Json::List EffectsOnDeath;
    Json::List EffectsOnAttack;
    Json::List SpawnAttachedMonsters;
    std::vector<Ref<EffectDef>> MonsterEffects;
    std::vector<Ref<EffectDef>> PreAliveMonsterEffects;
    std::vector<Ref<EffectDef>> EffectsOnHit;
    std::vector<Ref<EffectDef>> EffectsWhenHit;
    std::vector<Ref<EffectDef>> EffectsWhenDamaged;
    std::vector<Ref<AdditionalMonsterEffects>> OtherMonsterEffects;
    std::vector<OverlayDef> DefaultOverlays;
    std::vector<AdditionalLayer> AdditionalLayers;
    std::optional<DeathDoodad> SpawnDoodadOnDeath;
    std::optional<SpecialGooberData> SpecialGoober;
};

class MonsterAttack : public base::Object
{
public:
    std::int32_t AttackID = 0;
    AttackDef& GetAttackDef() const; // its own copy
    double Weight = 0;
    bool AllowInMelee = false;
    bool IsBaseAttack = false;
    bool Enabled = false;
    Symbol Sequence;
    std::int32_t ShootOffsetX = 0;
    std::int32_t ShootOffsetY = 0;
    std::int32_t DamageFrame = 0;
    std::int32_t ShootFrame = 0;
    std::int32_t JumpFrame = 0;
    float JumpDistance = 0;
    float JumpTime = 0;
    Json InfoData;
    std::vector<std::int32_t> ExtraDamageFrames;
    double GetAttackDamage(AttackDef&, Hero* target) const;
};

}
