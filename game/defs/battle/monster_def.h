/*
 * Describes monsters and their attacks as data, mostly public fields with defaults that a JSON
 * record or Properties may replace. A MonsterDef holds its MonsterAttacks by Ref, and an attack
 * points back to its monster for the damage multipliers. Since the fields are open, order matters:
 * after a change to Properties, ProcessProperties has to run, and attacks should be taken from
 * AvailableAttacks(), which ties them to their definitions. The mutable members are caches that
 * const methods fill on request.
 */
#pragma once

#include "base/object.h"
#include "base/slab_vector.h"
#include "engine/data/data_def.h"
#include "engine/foundation/keys_with_source.h"
#include "game/battle/forward.h"
#include "game/battle/heroes/forward.h"
#include "game/defs/battle/overlay_def.h"
#include "game/defs/forward.h"
#include "game/defs/heroes/animation_sequences_def.h"
#include "game/names.h"

namespace game
{

// SetAreaHealth passes over Favor ranges. Armor and hits based kinds also bring a tag when the
// monster's properties choose them.
enum class MonsterHealthType { Normal, HitsBased, ArmorBased, Favor };

enum class HealthRangeBar { Default, Normal, Favor };

// Chosen by die_after_area_transition: true gives AfterTransition, and the word animate_first
// gives the last one.
enum class DeathAreaTransitionMode { Normal, AfterTransition, AfterTransitionAnimateFirst };

struct HealthRange {
    // A range made this way has an amount, Quad(), while one made from JSON has none unless its
    // record names it. SetAreaHealth goes by that difference.
    HealthRange() : MaxHealth(Quad()) { }
    explicit HealthRange(const Json&);
    MonsterHealthType HealthType{};
    std::optional<Quad> MaxHealth; // none: the area's, like the default range's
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

// ReadDeath fills this by position, so the two fields must not change places.
struct DeathDoodad {
    std::int32_t GraphicId = 0;
    std::int32_t Sequence = 0;
};

// Built with designated initializers, which need the fields in this order. A drop that names no
// odds gets 100 from ReadDeath, not the 0 below.
struct SpecialGooberData {
    std::string Name;
    std::int32_t GraphicId = 0;
    std::int32_t Odds = 0;
    Symbol FlyLocation;
    Json CompleteEffect;
};

// One of the attacks that a monster can make.
class MonsterAttack : public base::Object
{
public:
    explicit MonsterAttack(MonsterDef& owner) : owner(&owner) { }
    void ReadData(const Json& record);
    Ref<MonsterAttack> CopyFor(MonsterDef& owner) const;

    std::int32_t AttackID = 0;
    // The pointer is null until FindAttackDef has run, so call this on attacks that came from
    // AvailableAttacks().
    AttackDef& GetAttackDef() const { return *attack; } // its own copy
    double Weight = 100;
    bool AllowInMelee = false;
    // ReadAttacks keeps attacks marked so and makes the others anew at each run.
    bool IsBaseAttack = false;
    bool Enabled = true;
    Symbol Sequence;
    // More than fallbacks: FindAttackDef writes these offsets and the frames below over the
    // definition's values, whether a record named them or not.
    std::int32_t ShootOffsetX = -60;
    std::int32_t ShootOffsetY = -85;
    std::int32_t DamageFrame = 0;
    std::int32_t ShootFrame = 20;
    std::int32_t JumpFrame = -1;
    float JumpDistance = 0;
    float JumpTime = 1;
    Json InfoData; // on top of the attack's animation
    // Empty means that the definition's own frames stay.
    std::vector<std::int32_t> ExtraDamageFrames;
    double GetAttackDamage(AttackDef&, Hero* target) const;

private:
    friend class MonsterDef;
    bool FindAttackDef(); // false: there is none

    // Not owned, so the monster has to outlive the attack. The multipliers are read through it at
    // each damage question, not stored.
    MonsterDef* owner;
    Ref<AttackDef> attack;
};

// One kind of monster, as the tables have it. The registry owns it, and nobody changes it: a monster in the battle owns
// a Copy().
class MonsterDef : public engine::DataDef
{
public:
    void ReadData(const Json& record) override;
    Ref<MonsterDef> Copy() const;

    // Areas, rules and quests add to the properties. After a change call ProcessProperties.
    Json Properties;
    // Can run many times on one monster. Lists such as attacks and health ranges are rebuilt, but
    // many plain fields keep their last value when their key is gone, so taking a key out of
    // Properties doesn't undo it.
    void ProcessProperties();
    void AddProperties(const Json&); // sets and processes them

    Set<Symbol> DefaultTags;
    const Set<Symbol>& Tags() const; // with dynamic ones
    bool HasTag(Symbol tag) const { return Tags().Contains(tag); }
    bool ParseTagExpression(std::string_view, bool fallback = false) const;
    bool AddDynamicTag(Symbol, base::Object& source); // whether the tag came
    bool RemoveDynamicTag(Symbol, base::Object& source); // whether it went

    // ProcessProperties changes this list and has the definitions copied anew, so don't hold on to
    // the list or to a GetAttackDef() reference across it.
    const base::SlabVector<Ref<MonsterAttack>>& AvailableAttacks() const;

    base::SlabVector<HealthRange> HealthRanges{HealthRange()}; // never empty
    std::int32_t DefaultHealthRangeIndex = 0;
    // The reference lasts until ReadHealth next rebuilds HealthRanges.
    HealthRange& DefaultHealthRange() { return HealthRanges[static_cast<std::size_t>(DefaultHealthRangeIndex)]; }
    void SetAreaHealth(Quad); // of the default range, and of others without an amount

    std::string Name;
    std::int32_t Graphic = 0;
    std::int32_t BaseAttackID = 0;
    // Above 0 it sends Copy() the long way and makes ReadHealth hand out the known health again.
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
    base::SlabVector<std::int32_t> Adventures;
    double HealthMultiplier = 1;
    double GoldMultiplier = 1;
    double SpeedMultiplier = 1;
    double DamageMod = 1;
    double Scale = 1;
    double BaseSpeed = 50;
    double Speed = 50;
    double BaseAttackDPS = 0;
    // While this is 0, the product in GetAttackDamage is 0 too, and just the percentage keys can
    // give damage.
    double AttackDPS = 0;
    // These come from keys such as health_multiplier in Properties, while HealthMultiplier and its
    // like come from health_modifier and so on in the record. They are kept apart: GetAttackDamage
    // multiplies by both DamageMod and AdditionalDamageMultiplier.
    double AdditionalHealthMultiplier = 1;
    double AdditionalGoldMultiplier = 1;
    double AdditionalDamageMultiplier = 1;
    double AdditionalSpeedMultiplier = 1;
    double StartingHealthPercent = 1; // 1 is full
    Quad Gold;
    std::optional<double> OverrideHealth;
    std::optional<double> OverrideHealthMultiplier;
    std::optional<double> HealsAllMonstersPercent;
    // Gets a value when the property holds a number of seconds; plain true or false leaves it as
    // it was.
    std::optional<double> RemoveIndestructibleTimer;
    std::optional<double> RemoveInvisibleTimer;
    std::optional<double> UndeadRespawnTime;
    std::optional<double> UndeadRespawnChance;
    std::optional<double> KillsDecreaseFavor;
    bool AllowStun = true;
    bool HitStuns = true;
    bool BlocksSpawns = true;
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
    bool UseWobble = true;
    bool AllowRangedAttacksInMelee = false;
    bool AttackAtCenter = false;
    bool WaitForAttackTimer = true;
    bool NoMonsterActiveEffects = false;
    bool AttackOffsetIncludeScale = true;
    bool StaticAttackOffset = false;
    bool RangedUsesAttackOffset = false;
    bool MeleeWhileStatic = false;
    bool DeathAnimationReplacesHit = false;
    bool CountsForQuests = true;
    bool Passable = true;
    bool WalkAround = false;
    bool CycleAvailableAttacks = false;
    bool KillWhenAreaChanges = false;
    bool IgnoreScaleLimit = false;
    bool UnlockHealthBarWhenStatic = false;
    bool DropCorruptedGemOnDeath() const; // if told, or in an event for monsters like this one
    // Lasts until the next ProcessProperties, which sets the flag again from drop_gem_on_death.
    void SetDropCorruptedGemOnDeath(bool to) { dropsCorruptedGem = to; }
    float ZOffset = 0;
    float HealthBarOffsetX = 0;
    float HealthBarOffsetY = 0;
    float HealthBarOffsetZ = 0;
    float HealthBarRangeY = 0;
    float GoldDropOffsetY = 0;
    float StartingAlpha = 1;
    float ReappearTime = 0.25f;
    float FrontmostOffset = 0;
    float BackmostOffset = 0;
    float WalkAroundSpeed = 160;
    std::optional<float> HealthBarBottomOffsetY;
    std::optional<float> ForceSpawnY;
    Vector2 TargetOffset;
    Vector2 AttackOffset{64, 0};
    std::optional<Vector2> StaticPosition;
    Rect Footprint{-32, -32, 64, 64};
    std::int32_t SpawnOffsetX = 0;
    std::int32_t AlternateWalkEvery = 0;
    std::int32_t RespawnCount = -1;
    std::int32_t RespawnIncreasesEvery = -1;
    std::int32_t KillQuestMultiplier = 1;
    std::optional<std::int32_t> DieAfterDamageGraphicID;
    std::optional<std::int32_t> GooberCountMax;
    std::vector<std::int32_t> DieAfterAttackIDs;
    std::vector<std::int32_t> PassableBy;
    Symbol InstaKill; // "hero", "col"
    Symbol AlternateWalkSequence;
    // Either the plain word of the property or the type named in DeathAnimationDetails.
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

private:
    void ReadHealth();
    void ReadEffects();
    void ReadAttacks();
    void AddAttack(const Json& record);
    void ReadVulnerability();
    void ReadDeath();
    void ReadLooks();
    void ReadMovement();
    void RandomizeGraphic(const Json& rule);
    void TagsChanged();

    mutable base::SlabVector<Ref<MonsterAttack>> attacks;
    mutable bool attacksFound = false; // true once attacks without a definition are removed
    // Tags with the objects that gave them; a tag goes when its last source takes it back.
    engine::KeysWithSource<Symbol, Weak<base::Object>> dynamicTags;
    mutable Set<Symbol> tags;
    mutable bool tagsKnown = false;
    // Keyed by the expression, with a question mark added when the fallback is true. An answer
    // holds for one set of tags, so TagsChanged empties this.
    mutable Dictionary<std::string, bool> answers; // to tag expressions
    bool dropsCorruptedGem = false;
};

}
