#pragma once

#include "game/battle/forward.h"
#include "game/battle/heroes/forward.h"
#include "game/defs/forward.h"
#include "game/effects/forward.h"
#include "game/names.h"

namespace game
{

struct AdditionalTargetsInfo {
    double Amount = 0;
    Json Details;
};

class AttackAnimationInfo : public base::Object
{
public:
    AttackType Type{};
    Symbol Animation;
    Json AllData; // for keys of a single animation
    Ref<AnimationSequencesDef> CustomSequences;
    AttackCharacter Character{};
    std::int32_t CompanionIndex = 0;
    std::vector<Ref<AttackFrameSequence>> AttackFrameSequences; // one at least
    bool UniqueFinalSequence = false;
    AttackFrameSequence& GetAttackFrameSequence(std::int32_t index, bool lastTarget); // wraps
    Ref<AttackFrameSequence> PowerUpSequence;
    Ref<AttackFrameSequence> CooldownSequence;
    Ref<AttackFrameSequence> JumpOutSequence;
    Ref<AttackFrameSequence> JumpBackSequence;
    std::int32_t TargetOffsetX() const;
    std::int32_t TargetOffsetY() const;
    std::int32_t DamageFrame() const;
    std::int32_t TeleportToFrame() const;
    std::int32_t TeleportFromFrame() const;
    std::int32_t ShootFrame() const;
    std::int32_t JumpFrame() const;
    std::int32_t ShootOffsetX() const;
    std::int32_t ShootOffsetY() const;
    float JumpDistance() const;
    float JumpTime() const;
    const std::vector<std::int32_t>& HitFrames() const;
    const std::vector<std::int32_t>& ExtraDamageFrames() const;
    Symbol ProjectileName() const;
    Symbol SequenceName() const;
    bool IgnoreDefaultShootOffset() const;
    bool UsePerProjectileShootOffset() const;
    bool ResetTargetsAfterEachAttack() const;
    std::int32_t HitSound = 0;
    std::int32_t JumpSound = 0;
    std::int32_t ShootSound = 0;
    float ShootSoundVolume = 0;
    float ShakeOnHit = 0; // seconds
    std::int32_t GetAttackProjectileCount(HeroAttackInstance*) const;
    std::int32_t GetProjectileCount(AttackDef&, OstvarsGameController* = nullptr, EffectKeyCollection* = nullptr,
        HeroAttackInstance* = nullptr) const;
    Vector2 GetShootOffsetByProjectile(std::int32_t) const;
    float ProjectileDelay = 0;
    bool SingleProjectile = false;
    bool ProjectileMultiHits = false;
    bool HoldShootFrame = false;
    std::optional<std::int32_t> HoldForProjectilesFrame;
    std::int32_t LineDamageDistance = 0;
    std::int32_t ConeDamageAngle = 0;
    std::int32_t ConeDamageDistance = 0;
    std::int32_t ConeDamagePadding = 0;
    bool LineDamageStopAtTarget = false;
    bool AOEAll = false;
    bool DamageTankedMonsters = false;
    bool TargetFormationBack = false;
    Rect AOERect;
    std::vector<AdditionalTargetsInfo> AdditionalTargets; // , each monster on screen
    std::int32_t ChainAttackID = -1;
    bool ChainAttackCanTargetSame = false;
    bool JumpToTarget = false;
    bool JumpFromTarget = false;
    bool ReturnToFormation = false;
    bool HasManualCooldownTimer = false;
    MeleeJumpPoint JumpPoint{};
    Ref<EffectDef> CompleteEffect;
    float StunOnHit = 0; // seconds, −1
    std::optional<double> StunChance; // percent; none: always
    std::int32_t StunGraphicID = 0;
    double MissChance = 0; // percent
    Ref<DamageOverTimeData> DoT;
    std::int32_t UniqueHitMultiplier = 0;
    std::optional<std::int32_t> MaxTargetUniqueHits;
    std::optional<std::int32_t> MaxUniqueHits;
    std::optional<std::int64_t> UniqueHitCooldownTime; // ms
    bool UniqueHitOnDamageOnly = false;
};

struct HitEffect {
    std::int32_t Index = 0;
    Ref<EffectDef> Def;
    float ApplyChance = 0;
};

class AttackFrameSequence : public base::Object
{
public:
    std::int32_t Sequence = -1; // −1: the attacker's usual
    Symbol SequenceName;
    std::int32_t StartFrame = -1;
    std::int32_t EndFrame = -1;
    std::int32_t DamageFrame = -1;
    std::int32_t ShootFrame = -1;
    std::int32_t JumpFrame = -1;
    std::int32_t TeleportToFrame = 0;
    std::int32_t TeleportFromFrame = 0;
    std::int32_t TargetOffsetX = 0;
    std::int32_t TargetOffsetY = 0;
    std::int32_t ShootOffsetX = 0;
    std::int32_t ShootOffsetY = 0;
    std::int32_t AOERadius = 0;
    float JumpDistance = 0;
    float JumpTime = 0;
    float ScaleX = 0;
    float ScaleY = 0;
    std::optional<float> PauseAtStart;
    std::optional<float> PauseAtEnd;
    bool Repeat = false;
    bool ResetTargetsAfterEachAttack = false;
    bool IgnoreDefaultShootOffset = false;
    bool UsePerProjectileShootOffset = false;
    Symbol ProjectileName;
    Json AllData;
    std::vector<std::int32_t> HitFrames;
    std::vector<std::int32_t> ExtraDamageFrames;
    std::vector<Vector2> PerProjectileShootOffsets;
    Dictionary<std::int32_t, std::int32_t> SoundFrames;
    Dictionary<Symbol, Ref<EffectDef>> EffectFrames;
    Dictionary<Symbol, Json> VisualEffectFrames; // keys are frame numbers or "hit", "projectile", "self"
    std::vector<HitEffect> EffectsOnMonstersBeforeDamage;
    std::vector<HitEffect> EffectsOnMonstersAfterDamage;
    bool ChooseRandomMonsterEffect = false;
    bool HitEffectsOnlyOnDirectHit = false;
    EffectDef* GetMonsterEffectByIndex(std::int32_t) const;
    std::int32_t NumFrames() const;
    std::int32_t FrameAtPercent(float); // A number that is found at the first shot belongs to the run, not here
};

}
