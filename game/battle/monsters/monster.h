#pragma once

#include "base/object.h"
#include "engine/display/node/display_tree.h"
#include "game/battle/formation/forward.h"
#include "game/battle/forward.h"
#include "game/battle/heroes/forward.h"
#include "game/battle/monsters/monster_damage.h"
#include "game/defs/effects/i_effect_owner.h"
#include "game/defs/effects/i_effect_source.h"
#include "game/defs/forward.h"
#include "game/effects/forward.h"
#include "game/effects/keys/source_grouped_effect_key_tracker.h"
#include "game/hud/forward.h"
#include "game/names.h"
#include "game/visuals/effects/pop_text.h"

namespace engine
{
class SimpleTimer;
}

namespace game
{

// The area's pool owns it and lends it for one appearance. Its place is the node's (X(), Y(), Z().
class Monster : public engine::Drawable, public IEffectSource, public IEffectOwner, public IPopTextSource
{
public:
    // --- What it is

    MonsterDef& Def() const; // its own copy
    MonsterTarget& TargetReference(); // a new one at each appearance; hold it by Ref to mean "this very monster"
    EffectKeyCollection& EffectKeys();
    SourceGroupedEffectKeyTracker<Symbol>& IncomingTrackedEffects();
    CritHandler& GetCritHandler();
    OstvarsGameController& Controller() const;
    Area* ParentArea() const;
    MonsterGenerator* GetMonsterGenerator() const;
    std::int32_t ActivatedOnArea() const;
    bool Active() const; // in play
    MonsterState State() const;
    bool IsAlive() const;
    bool IsDying() const;
    bool IsDead() const;
    bool Transitioning() const; // still walking in
    bool IsOnScreen() const; // active, alive, walked in
    bool HasHealth() const;
    bool Attackable() const;
    bool AvailableForEffects() const; // alive or undead
    bool AvailableForHeroEffect() const;
    bool Indestructable() const;
    bool ClickDamageOnly() const;
    bool ClickImmune() const;
    bool CanBeClicked() const;
    bool IsMouseOn() const;
    bool InPushBack() const;
    bool IsMoving() const;
    bool MovePathComplete() const;
    bool Stunned() const;
    bool IsTaunted() const;
    bool IsPowerBoosting() const;
    bool HasAttacked() const;
    bool IsFavoredFoe() const;
    bool IsHeroFavoredFoeSource(Hero*) const;
    bool IsFarthestMonster() const;
    bool NoMonsterActiveEffects() const;
    bool WaitingForEndCinematic() const;
    bool Invisible() const;
    bool AvailableForDamage(MonsterDamageCategory, std::optional<float> xLimit = {},
        std::span<Monster* const> except = {}, bool ignoreQueuedDamage = false);
    std::vector<EffectKey*> GetFavoredFoeSources() const;
    void GetDoTAttackSources(Set<std::int32_t>& attackIDs); // adds to it
    float TimeAlive() const;
    float TimeAliveOnScreen() const;
    float GetTimeSinceLastHit() const; // seconds; huge before any
    bool IsStaticMonster() const;
    void SetIsStaticMonster(bool to);
    bool CurrentlyStatic() const;
    void SetCurrentlyStatic(bool to);
    bool BlockGold() const;
    void SetBlockGold(bool to);
    bool BlockQuestProgress() const;
    void SetBlockQuestProgress(bool to);
    bool HadAreaKillPass() const;
    void SetHadAreaKillPass(bool to);
    bool ActivatedDuringQueue() const;
    void SetActivatedDuringQueue(bool to);
    bool PauseAttacks() const;
    void SetPauseAttacks(bool to);
    std::optional<Vector2> StaticPosition;
    static constexpr std::int32_t MONSTER_TRANSITION_THRESHOLD = 50;
    static constexpr std::int32_t MONSTER_SPAWN_X_OFFSCREEN = 157;
    static constexpr std::int32_t BaseSpawnSpeed = 200;
    static constexpr std::int32_t ATTACK_DISTANCE = 100;
    static constexpr std::int32_t ATTACK_THRESHOLD = 250;
    static constexpr std::int32_t MIN_RANGED_DISTANCE = 400;
    static constexpr std::int32_t MAX_MELEE_DISTANCE = 128;
    static inline double AdminMonsterTakeDamageModifier = 0;
    static inline double AdminTrashMonsterTakeDamageModifier = 0;
    static inline float ADMIN_SPEED_OVERRIDE = 0;
    static inline bool ReducePushbackWhenPowerboosting = false;
    Event<void(Monster&, const LastHitInfo&, bool shouldDeactivate)> OnKilled;
    Event<void(Monster&)> OnDeactivate; // both emptied at each appearance
    Event<void(IEffectSource*)> OnMonsterHit;
    Event<void()> OnSequenceChanged;
    Callback<void(Monster&)> OnClicked;
    Callback<void(Monster&)> OnDoneTransitioning; // the area's

    // --- Health and damage

    Quad Health() const;
    Quad MaxHealth() const;
    Quad GetArmorSegmentHealth() const;
    std::int32_t ArmorTotal() const;
    std::int32_t ArmorLeft() const;
    std::int32_t CurrentHealthRangeIndex() const;
    const HealthRange& CurrentHealthRange() const; // its HealthType
    MonsterHealthBar* HealthBar() const;
    // Category Other for damage of effects.
    DamageResult DamageMonster(Quad amount, MonsterDamageCategory, IEffectSource* source, const MonsterHit& = {});
    // 1: as it comes.
    Quad GetTakeDamageMod(
        AttackDef* sourceAttack = nullptr, AttackDef* chainedAttack = nullptr, bool onlyNegative = false) const;
    void HealMonster(Quad amount, bool popText, bool force);
    void HealMonsterPercent(double percent, bool popText, bool force); // 100 is all
    void ReduceMaxHealth(double factor, std::optional<Quad> minHealth = {});
    void AddHealthRange(Symbol position, const HealthRange&);
    void AddDot(DamageOverTimeData&, IEffectSource*, Quad damage);
    void KillMonster(bool popDamage, bool allHealthRanges, bool forceKillNow); // use this
    // The door into death, for the area.
    void Killed(const LastHitInfo& blow, std::optional<std::int32_t> specialDeathGraphic = {});
    std::optional<LastHitInfo> KillingBlow() const;
    Vector2 GoldPosition() const;
    void SetAliveInfo(); // alive again, with full health
    std::int32_t TimesRespawned = 0;
    Callbacks<void()> ManualDeath; // replaces dying
    bool StartDeathProcess();
    void ClearEffectKeys();
    void DoAtDeathActions(bool hide);
    void DoDeathFinishedActions(bool shouldDeactivate);
    void SetIndestructable(Symbol key, bool);
    void SetHealthBarInvisible(Symbol key, bool);
    void SetManuallyMovingMonster(Symbol key, bool); // it doesn't walk by itself
    bool ManuallyMovingMonster() const;

    // --- Stun, taunt, power

    // True: stunned or extended by it.
    bool Stun(float seconds, std::optional<std::int32_t> stunGraphic, bool allowExtendStun, IEffectSource* source,
        bool fireStunnedChangedEvent);
    std::int32_t StunStacks() const;
    float StunTimeLeft() const;
    std::int32_t SlowStacks() const;
    void Taunt(std::int32_t heroID);
    std::int32_t BossPowerBoostStacks() const;
    void SetBossPowerBoostStacks(std::int32_t to);
    void IncreasePower();
    void StartPowerBoosting();
    double GetPowerBoostMult() const;
    engine::SimpleTimer& PowerBoostTimer();
    void AddDynamicTag(Symbol tag, base::Object& source);
    void RemoveDynamicTag(Symbol tag, base::Object& source); // there while any source has it

    // --- Movement

    // No y: random.
    void PushBack(
        float xAmount, bool forceMovement = false, std::optional<float> yAmount = {}, Symbol animation = "walk"_sym);
    void StopPushBack(bool setWalkTarget);
    void ForceMove(Vector2 target, Symbol animation);
    void StopForceMove(bool setWalkTarget);
    void SetTarget(Vector2, std::optional<float> speed, Symbol animation);
    void WalkTo(Vector2, Callback<void(Monster&)> onComplete, std::optional<float> speed, Symbol animation);
    void SetDefaultWalkTarget();
    void DoneTransitioning(); // it has walked in
    void JumpForward(float distance, float seconds, Callback<void()> onFinish);
    void Pause();
    void Resume(); // nests
    bool Paused() const;
    void StopAnimation();
    void ResumeAnimation();
    void UpdateBaseMoveSpeed();
    float GetCurrentSpeed() const; // a second
    Vector2 EstimatePositionIn(float seconds);
    float PercentDistanceToFormationEdge() const; // 1: there
    float PercentDistanceFromFormationEdge() const; // 0: there
    double GetAreaTravelledPercent() const; // a fraction
    void UpdateSpawnPosition(Vector2);
    void SetZOffset(Symbol key, float);
    float ZOffset() const; // the sum
    Rect Footprint() const;
    void SetFootprint(const Rect& to);

    // --- Looks

    engine::Drawable& MonsterGraphic() const;
    engine::Drawable* FirstLayer() const; // a MonsterAdditionalGraphicLayer
    float MonsterGraphicOffsetY() const;
    void UpdateMonsterGraphicOffset(Vector2);
    Rect ClickRect() const; // global
    AnimationSequencesDef& AnimationFrames() const;
    void SetAnimation(Symbol name, bool overrideAnimationHandling = false, Symbol specificSequence = {});
    Symbol CurrentAnimationName() const;
    void LockAnimation(bool);
    void SetFlipped(bool);
    float AdditionalMonsterScale() const;
    void SetAdditionalMonsterScale(float to);
    Overlay& AddOverlay(const OverlayDef&, EffectStacks* = nullptr); // counts its users
    void RemoveOverlay(const OverlayDef&, bool removeAll);
    Overlay* GetOverlay(const OverlayDef&, bool createIfMissing) const;
    void UpdateOverlayCounts();
    void DoMonsterHitEffect(Quad damage, bool doHitAnimation);
    void DoFakeHitEffect(bool hitAnimation, bool flash);
    void FlashMonster(); // without damage
    void PopMonsterText(const PopTextInfo&, float delay = 0);

    // --- Attacks

    AttackDef* CurrentAttack() const;
    AttackDef* OverrideAttack() const;
    void SetOverrideAttack(AttackDef* to);
    std::int32_t CurrentAttackID() const; // their count
    bool CurrentAttackRanged() const;
    bool IsInRangeOfAttackTarget() const;
    bool AtMinRangedDistance() const;
    float AttackCooldownTime() const;
    float AttackCooldownTimer() const;
    AttackTargetsHandler& CurrentAttackTargets();
    void RemoveCurrentAttackTarget();
    void ReevaluateAttacks();
    void EnableAttack(std::int32_t attackID, bool);
    void EndAttack();
    double DamageHeroByMonsterDamagePercent(Hero*, double multiplier, bool applyEffectsOnHit);
    double GetAttackDamageMod() const;
    float DoMeleeDamage(bool isAdditionalHit);
    float GetTargetX(FormationSlot*) const;
    float GetTargetY(FormationSlot*) const;
    MonsterSpecialAbilityHandler* AddSpecialAbility(Symbol type); // none: unknown
    Monster* SpawnMonster(
        std::int32_t monsterID, const Json& properties, bool randomizePosition, bool useAreaSpawner, float staggerTime);
    IEffectOwner* GetEffectsTarget(Symbol) const; // "random_hero", "all", else itself
    bool OnGamepadSelectionChanged(bool selected);
    void MonsterClicked();
    std::string Log;
    std::string LastStunInfo() const;
    std::string GetQueuedDamageDebug() const;
    void Activate(Area&, MonsterGenerator*, Ref<MonsterDef>, Vector2 spawn);
    void Deactivate(bool clearEffectKeys);
    void Update(float elapsed);
    void PostUpdate();

    base::Object& AsObject() override { return *this; }
    Monster* AsMonster() override { return this; }
};

class AttackTargetsHandler : public base::Object
{
public:
    const std::vector<FormationSlot*>& Targets() const;
    std::int32_t NumTargets() const;
};

}
