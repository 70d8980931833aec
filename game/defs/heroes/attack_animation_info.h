#pragma once

#include "base/slab_vector.h"
#include "game/battle/forward.h"
#include "game/battle/heroes/forward.h"
#include "game/defs/forward.h"
#include "game/effects/forward.h"
#include "game/names.h"

namespace game
{

// So many targets and projectiles more for each monster on the screen.
struct AdditionalTargetsInfo {
    double Amount = 0;
    Json Details;
};

// The look of an attack, and its effects besides damage. Owned by its AttackDef.
class AttackAnimationInfo : public base::Object
{
public:
    explicit AttackAnimationInfo(const Json& data) { ReadData(data); }
    void ReadData(const Json& data); // on top of what is there; sequences are added
    Ref<AttackAnimationInfo> Copy() const; // with sequences of its own, which may be changed

    AttackType Type{};
    Symbol Animation = "default"_sym;
    Json AllData; // for keys of a single animation
    std::optional<double> PercentOfPartyDPS; // set if the attack deals a share of the party's damage
    Ref<AnimationSequencesDef> CustomSequences; // or none
    AttackCharacter Character{};
    std::int32_t CompanionIndex = 0;

    base::SlabVector<Ref<AttackFrameSequence>> AttackFrameSequences; // at least one
    bool UniqueFinalSequence = false; // the last one is for the last target
    AttackFrameSequence& GetAttackFrameSequence(std::int32_t index, bool lastTarget) const; // wraps around at the end
    Ref<AttackFrameSequence> PowerUpSequence; // or none
    Ref<AttackFrameSequence> CooldownSequence; // or none
    Ref<AttackFrameSequence> JumpOutSequence; // or none
    Ref<AttackFrameSequence> JumpBackSequence; // or none

    // Values of the first sequence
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
    const base::SlabVector<std::int32_t>& HitFrames() const;
    const std::vector<std::int32_t>& ExtraDamageFrames() const;
    Symbol ProjectileName() const;
    Symbol SequenceName() const;
    bool IgnoreDefaultShootOffset() const;
    bool UsePerProjectileShootOffset() const;
    bool ResetTargetsAfterEachAttack() const;
    Vector2 GetShootOffsetByProjectile(std::int32_t index) const;

    std::int32_t HitSound = 142;
    std::int32_t JumpSound = 30;
    std::int32_t ShootSound = 107; // 0: none
    float ShootSoundVolume = 0.5f;
    float ShakeOnHit = 0; // seconds

    // Projectiles
    std::int32_t GetAttackProjectileCount(HeroAttackInstance*) const;
    std::int32_t GetProjectileCount(const AttackDef&, OstvarsGameController* = nullptr, EffectKeyCollection* = nullptr,
        HeroAttackInstance* = nullptr) const;
    float ProjectileDelay = 0; // seconds between two
    bool SingleProjectile = false; // one for all targets
    bool ProjectileMultiHits = false;
    bool HoldShootFrame = false;
    std::optional<std::int32_t> HoldForProjectilesFrame;

    // Whom it hits besides its targets
    std::vector<AdditionalTargetsInfo> AdditionalTargets;
    std::int32_t CountAdditionalTargets(const OstvarsGameController&) const;
    std::int32_t LineDamageDistance = 0; // 0: no line, no cone
    bool LineDamageStopAtTarget = false;
    std::int32_t ConeDamageAngle = 0; // degrees
    std::int32_t ConeDamageDistance = 0;
    std::int32_t ConeDamagePadding = 0;
    Rect AOERect; // empty: none
    bool AOEAll = false;
    bool DamageTankedMonsters = false;
    bool TargetFormationBack = false; // of monsters
    bool IgnoreHeroReflect = false; // of monsters: heroes don't throw it back
    std::int32_t ChainAttackID = -1; // the attack that follows; −1: none
    bool ChainAttackCanTargetSame = true;

    // Ways
    bool JumpToTarget = false;
    bool JumpFromTarget = false;
    bool ReturnToFormation = true;
    MeleeJumpPoint JumpPoint{};

    // Effects
    Ref<EffectDef> CompleteEffect; // after the animation; or none
    float StunOnHit = -1; // seconds; 0 and below: none
    std::optional<double> StunChance; // percent; none: always
    std::int32_t StunGraphicID = 0;
    double MissChance = 0; // percent
    Ref<DamageOverTimeData> DoT; // or none
    std::int32_t UniqueHitMultiplier = 1;
    std::optional<std::int32_t> MaxTargetUniqueHits;
    std::optional<std::int32_t> MaxUniqueHits;
    std::optional<std::int64_t> UniqueHitCooldownTime; // milliseconds
    bool UniqueHitOnDamageOnly = false;
    bool HasManualCooldownTimer = false; // something else than the hero counts it down

private:
    std::int32_t projectileCount = 1;
};

// An effect that the attack puts on monsters.
struct HitEffect {
    std::int32_t Index = 0; // among all of its sequence
    Ref<EffectDef> Def;
    float ApplyChance = 1;
};

// A stretch of a figure's animation, and what happens at its frames. A number that is found at the first shot belongs
// to the attack that runs, not here.
class AttackFrameSequence : public base::Object
{
public:
    explicit AttackFrameSequence(const Json& data);

    std::int32_t Sequence = -1; // −1: the attacker's usual
    Symbol SequenceName;
    std::int32_t StartFrame = 0;
    std::int32_t EndFrame = 0;
    std::int32_t DamageFrame = 0;
    std::int32_t ShootFrame = 0;
    std::int32_t JumpFrame = -1;
    std::int32_t TeleportToFrame = 0;
    std::int32_t TeleportFromFrame = 0;
    base::SlabVector<std::int32_t> HitFrames; // at least one
    std::vector<std::int32_t> ExtraDamageFrames;
    std::int32_t NumFrames() const { return EndFrame - StartFrame + 1; }
    std::int32_t FrameAtPercent(float percent) const; // 1 is the last

    std::int32_t TargetOffsetX = 0;
    std::int32_t TargetOffsetY = 0;
    std::int32_t ShootOffsetX = 0;
    std::int32_t ShootOffsetY = 0;
    bool IgnoreDefaultShootOffset = false;
    bool UsePerProjectileShootOffset = false;
    std::vector<Vector2> PerProjectileShootOffsets;
    Symbol ProjectileName;
    std::int32_t AOERadius = 0;
    float JumpDistance = 0;
    float JumpTime = 1; // seconds
    float ScaleX = 1;
    float ScaleY = 1;
    std::optional<float> PauseAtStart; // seconds
    std::optional<float> PauseAtEnd;
    bool Repeat = false;
    bool ResetTargetsAfterEachAttack = false;
    Json AllData;

    // By frame numbers, or by "hit", "projectile" and "self"
    Dictionary<std::int32_t, std::int32_t> SoundFrames;
    Dictionary<Symbol, Ref<EffectDef>> EffectFrames;
    Dictionary<Symbol, Json> VisualEffectFrames;

    std::vector<HitEffect> EffectsOnMonstersBeforeDamage;
    std::vector<HitEffect> EffectsOnMonstersAfterDamage;
    bool ChooseRandomMonsterEffect = false; // only one of all
    bool HitEffectsOnlyOnDirectHit = false;
    EffectDef* GetMonsterEffectByIndex(std::int32_t) const; // or none

private:
    void ReadMonsterEffect(const Json& data);
};

}
