#pragma once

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

// The slots that a monster attacks. A field of the monster.
class AttackTargetsHandler : public base::Object
{
public:
    const std::vector<FormationSlot*>& Targets() const;
    std::int32_t NumTargets() const;
};

// A monster on the battlefield, and the node that shows it: X() and Y() are its place. The area lends it from a pool
// for one life, from Activate to Deactivate, and uses it again for another. So keep it by Weak, or keep its
// TargetReference.
class Monster : public engine::Drawable, public IEffectSource, public IEffectOwner, public IPopTextSource
{
public:
    explicit Monster(OstvarsGameController&);

    MonsterDef& Def() const; // its own copy, which play may change
    Area* ParentArea() const;
    OstvarsGameController& Controller() const;
    MonsterTarget& TargetReference() const; // stands for this life; keep a Ref to it
    EffectKeyCollection& EffectKeys() override; // its own; they see the area's
    SourceGroupedEffectKeyTracker<Symbol>& IncomingTrackedEffects(); // by tracking name
    CritHandler& GetCritHandler();
    MonsterGenerator* GetMonsterGenerator() const; // that it came from, or none
    std::int32_t ActivatedOnArea() const; // the area's number

    // State
    bool Active() const; // between Activate and Deactivate
    MonsterState State() const;
    bool IsAlive() const;
    bool IsDying() const;
    bool IsDead() const;
    bool IsOnScreen() const; // active, alive, and has walked in
    bool Transitioning() const; // is still walking in
    bool Attackable() const;
    bool AvailableForDamage(MonsterDamageCategory, std::optional<float> xLimit = {},
        std::span<Monster* const> except = {}, bool ignoreQueuedDamage = false) const;
    bool AvailableForEffects() const; // alive or undead
    bool AvailableForHeroEffect() const;
    bool Indestructable() const;
    bool Invisible() const;
    bool WaitingForEndCinematic() const;
    bool NoMonsterActiveEffects() const;
    float TimeAlive() const; // seconds
    float TimeAliveOnScreen() const;
    float GetTimeSinceLastHit() const; // very large before the first
    Event<void(Monster&, const LastHitInfo&, bool shouldDeactivate)> OnKilled; // this and the next lose their
    Event<void(Monster&)> OnDeactivate; // listeners at each Activate

    // Damage and health
    DamageResult DamageMonster(Quad amount, MonsterDamageCategory, IEffectSource*, const MonsterHit& = {});
    void AddDot(DamageOverTimeData&, IEffectSource*, Quad damage);
    void HealMonster(Quad amount, bool popText, bool force);
    void HealMonsterPercent(double percent, bool popText, bool force); // 100 is all
    void KillMonster(bool popDamage, bool allHealthRanges, bool forceKillNow);
    Quad Health() const; // of the current range: points, hits or segments of armor
    Quad MaxHealth() const;
    bool HasHealth() const;
    void ReduceMaxHealth(double factor, std::optional<Quad> minHealth = {});
    const HealthRange& CurrentHealthRange() const;
    std::int32_t CurrentHealthRangeIndex() const;
    void AddHealthRange(Symbol position, const HealthRange&);
    Quad GetArmorSegmentHealth() const;
    std::int32_t ArmorTotal() const;
    std::int32_t ArmorLeft() const;
    MonsterHealthBar* HealthBar() const; // or none
    // A factor on damage, 1 without effects.
    Quad GetTakeDamageMod(
        AttackDef* sourceAttack = nullptr, AttackDef* chainedAttack = nullptr, bool onlyNegative = false) const;
    void GetDoTAttackSources(Set<std::int32_t>& attackIDs) const; // adds the attacks whose damage over time it has
    Event<void(IEffectSource*)> OnMonsterHit;
    // Each is on while any key is.
    void SetIndestructable(Symbol key, bool);
    void SetHealthBarInvisible(Symbol key, bool);

    // Clicks
    bool CanBeClicked() const;
    bool ClickDamageOnly() const;
    bool ClickImmune() const;
    bool IsMouseOn() const;
    void MonsterClicked();
    Callback<void(Monster&)> OnClicked;
    bool OnGamepadSelectionChanged(bool selected);

    // Stun, taunt, power, tags
    bool Stunned() const;
    bool Stun(float seconds, std::optional<std::int32_t> stunGraphic, bool allowExtendStun, IEffectSource*,
        bool fireStunnedChangedEvent); // false if that changed nothing
    std::int32_t StunStacks() const;
    float StunTimeLeft() const;
    std::int32_t SlowStacks() const;
    bool IsTaunted() const;
    void Taunt(std::int32_t heroID); // that hero is its next target
    bool IsPowerBoosting() const;
    void StartPowerBoosting();
    void IncreasePower();
    double GetPowerBoostMult() const;
    std::int32_t BossPowerBoostStacks() const;
    void SetBossPowerBoostStacks(std::int32_t);
    engine::SimpleTimer& PowerBoostTimer();
    void AddDynamicTag(Symbol tag, base::Object& source); // the tag stays while any source has it
    void RemoveDynamicTag(Symbol tag, base::Object& source);
    bool IsFavoredFoe() const;
    bool IsHeroFavoredFoeSource(const Hero*) const;
    std::vector<EffectKey*> GetFavoredFoeSources() const;

    // Movement
    bool IsMoving() const;
    bool MovePathComplete() const;
    void WalkTo(Vector2, Callback<void(Monster&)> onComplete, std::optional<float> speed, Symbol animation);
    void SetTarget(Vector2, std::optional<float> speed, Symbol animation);
    void SetDefaultWalkTarget();
    void PushBack(float xAmount, bool forceMovement = false, std::optional<float> yAmount = {},
        Symbol animation = "walk"_sym); // without yAmount it is random
    void StopPushBack(bool setWalkTarget);
    bool InPushBack() const;
    void ForceMove(Vector2 target, Symbol animation);
    void StopForceMove(bool setWalkTarget);
    void JumpForward(float distance, float seconds, Callback<void()> onFinish);
    void SetManuallyMovingMonster(Symbol key, bool); // while any key is on, it doesn't walk by itself
    bool ManuallyMovingMonster() const;
    void Pause(); // as many Resume end it
    void Resume();
    bool Paused() const;
    float GetCurrentSpeed() const; // a second
    void UpdateBaseMoveSpeed();
    Vector2 EstimatePositionIn(float seconds) const;
    float PercentDistanceToFormationEdge() const; // 1 when it is there
    float PercentDistanceFromFormationEdge() const; // 0 when it is there
    double GetAreaTravelledPercent() const; // 0 to 1
    bool IsFarthestMonster() const;
    void SetIsFarthestMonster(bool); // by the area: the last that can be attacked
    void UpdateSpawnPosition(Vector2);
    Rect Footprint() const;
    void SetFootprint(const Rect&);
    float ZOffset() const; // the sum of all keys
    void SetZOffset(Symbol key, float);
    void DoneTransitioning(); // it has walked in
    Callback<void(Monster&)> OnDoneTransitioning; // for the area

    // Attacks
    AttackDef* CurrentAttack() const; // or none
    AttackDef* OverrideAttack() const; // used instead, or none
    void SetOverrideAttack(AttackDef*);
    std::int32_t CurrentAttackID() const; // how many it has begun
    bool CurrentAttackRanged() const;
    AttackTargetsHandler& CurrentAttackTargets();
    void RemoveCurrentAttackTarget();
    void ReevaluateAttacks();
    void EnableAttack(std::int32_t attackID, bool);
    void EndAttack();
    bool PauseAttacks() const;
    void SetPauseAttacks(bool);
    bool HasAttacked() const;
    bool IsInRangeOfAttackTarget() const;
    bool AtMinRangedDistance() const;
    float AttackCooldownTime() const;
    float AttackCooldownTimer() const;
    double GetAttackDamageMod() const;
    float DoMeleeDamage(bool isAdditionalHit);
    double DamageHeroByMonsterDamagePercent(Hero*, double multiplier, bool applyEffectsOnHit);
    float GetTargetX(const FormationSlot*) const; // where it stands to attack the slot
    float GetTargetY(const FormationSlot*) const;
    MonsterSpecialAbilityHandler* AddSpecialAbility(Symbol type); // none for an unknown type
    Monster* SpawnMonster(std::int32_t monsterID, const Json& properties, bool randomizePosition, bool useAreaSpawner,
        float staggerTime); // none if it comes later or not at all
    IEffectOwner* GetEffectsTarget(Symbol); // "random_hero", "all" …, else itself

    // Looks
    AnimationSequencesDef& AnimationFrames() const;
    void SetAnimation(Symbol name, bool overrideAnimationHandling = false, Symbol specificSequence = {});
    Symbol CurrentAnimationName() const;
    void LockAnimation(bool);
    void StopAnimation();
    void ResumeAnimation();
    Event<void()> OnSequenceChanged;
    engine::Drawable& MonsterGraphic() const;
    engine::Drawable* FirstLayer() const; // an additional graphic over it, or none
    float MonsterGraphicOffsetY() const;
    void UpdateMonsterGraphicOffset(Vector2);
    Rect ClickRect() const; // on the screen
    void SetFlipped(bool);
    float AdditionalMonsterScale() const;
    void SetAdditionalMonsterScale(float);
    void PopMonsterText(const PopTextInfo&, float delay = 0);
    void DoMonsterHitEffect(Quad damage, bool doHitAnimation);
    void DoFakeHitEffect(bool hitAnimation, bool flash);
    void FlashMonster();
    // Overlays are counted: one goes when it was removed as often as it was added.
    Overlay& AddOverlay(const OverlayDef&, EffectStacks* = nullptr);
    void RemoveOverlay(const OverlayDef&, bool removeAll);
    Overlay* GetOverlay(const OverlayDef&, bool createIfMissing); // or none
    void UpdateOverlayCounts();

    // Static monsters belong to the area and move with the background.
    bool IsStaticMonster() const;
    void SetIsStaticMonster(bool);
    bool CurrentlyStatic() const;
    void SetCurrentlyStatic(bool);
    std::optional<Vector2> StaticPosition;

    // Death
    std::optional<LastHitInfo> KillingBlow() const; // none while it lives
    Callbacks<void()> ManualDeath; // called instead of dying
    void Killed(const LastHitInfo& blow, std::optional<std::int32_t> specialDeathGraphic = {}); // call KillMonster
    bool StartDeathProcess();
    void DoAtDeathActions(bool hide); // this and the next are for death animations
    void DoDeathFinishedActions(bool shouldDeactivate);
    void ClearEffectKeys();
    void SetAliveInfo(); // alive again, with full health
    std::int32_t TimesRespawned = 0;
    Vector2 GoldPosition() const;
    bool BlockGold() const;
    void SetBlockGold(bool);
    bool BlockQuestProgress() const;
    void SetBlockQuestProgress(bool);

    // For the area
    void Activate(Area&, MonsterGenerator*, Ref<MonsterDef>, Vector2 spawn);
    void Deactivate(bool clearEffectKeys);
    void Update(float elapsed);
    void PostUpdate();
    bool HadAreaKillPass() const;
    void SetHadAreaKillPass(bool);
    bool ActivatedDuringQueue() const;
    void SetActivatedDuringQueue(bool);

    static constexpr std::int32_t MONSTER_TRANSITION_THRESHOLD = 50;
    static constexpr std::int32_t MONSTER_SPAWN_X_OFFSCREEN = 157;
    static constexpr std::int32_t BaseSpawnSpeed = 200; // while it walks in
    static constexpr std::int32_t ATTACK_DISTANCE = 100;
    static constexpr std::int32_t ATTACK_THRESHOLD = 250;
    static constexpr std::int32_t MIN_RANGED_DISTANCE = 400;
    static constexpr std::int32_t MAX_MELEE_DISTANCE = 128;

    // For developers
    static inline double AdminMonsterTakeDamageModifier = 1;
    static inline double AdminTrashMonsterTakeDamageModifier = 1;
    static inline float ADMIN_SPEED_OVERRIDE = 1;
    static inline bool ReducePushbackWhenPowerboosting = false;
    std::string Log;
    std::string LastStunInfo() const;
    std::string GetQueuedDamageDebug() const;

    Vector2 GetPopTextSourcePosition() const override;
    float GetPopTextSourceZDepth() const override;
    engine::Drawable* GetPopTextParentClip() const override;

    base::Object& AsObject() override { return *this; }
    Monster* AsMonster() override { return this; }
    AttackDef* AsAttackDef() override { return CurrentAttack(); }
};

}
