#pragma once

#include "base/subscriptions.h"
#include "engine/core/path.h"
#include "engine/core/simple_timer.h"
#include "engine/core/simple_tween.h"
#include "engine/core/util/bool_dict.h"
#include "engine/display/node/display_tree.h"
#include "game/app/forward.h"
#include "game/battle/formation/forward.h"
#include "game/battle/forward.h"
#include "game/battle/heroes/crit_handler.h"
#include "game/battle/heroes/forward.h"
#include "game/battle/heroes/queued_damage_helper.h"
#include "game/battle/monsters/do_t_manager.h"
#include "game/battle/monsters/monster_damage.h"
#include "game/defs/battle/overlay_def.h"
#include "game/defs/effects/i_effect_owner.h"
#include "game/defs/effects/i_effect_source.h"
#include "game/defs/forward.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/effects/forward.h"
#include "game/effects/keys/source_grouped_effect_key_tracker.h"
#include "game/hud/forward.h"
#include "game/names.h"
#include "game/visuals/effects/pop_text.h"
#include "game/visuals/forward.h"

namespace game
{

// The slots that a monster attacks, and that know it. A field of the monster.
class AttackTargetsHandler : public base::Object
{
public:
    explicit AttackTargetsHandler(Monster& monster) : monster(monster) { }

    const std::vector<FormationSlot*>& Targets() const { return targets; }
    bool HasTargets() const { return !targets.empty(); }
    std::int32_t NumTargets() const { return static_cast<std::int32_t>(targets.size()); }
    FormationSlot* TargetAtIndex(std::int32_t) const; // wraps around at the end; none without targets
    FormationSlot* FirstTarget() const { return firstTarget; } // the foremost, or none

    void AddTarget(FormationSlot&);
    void Clear();
    void ClearUnattackable();

private:
    Monster& monster;
    std::vector<FormationSlot*> targets;
    FormationSlot* firstTarget = nullptr;
};

// A monster on the battlefield, and the node that shows it: X() and Y() are its place. The area lends it from a pool
// for one life, from Activate to Deactivate, and uses it again for another. So keep it by Weak, or keep its
// TargetReference.
//
// Its sources are split by subject: monster.cpp (life), _activation, _movement, _animation, _overlays, _health,
// _damage, _attack (which, when and whom), _strike (an attack that runs), _hits (what it does to heroes), _specials,
// _status, _death and _death_actions.
class Monster final : public engine::Drawable, public IEffectSource, public IEffectOwner, public IPopTextSource
{
public:
    explicit Monster(OstvarsGameController&);

    MonsterDef& Def() const { return *def; } // its own copy, which play may change
    Area* ParentArea() const { return parentArea; }
    OstvarsGameController& Controller() const { return controller; }
    MonsterTarget& TargetReference() const { return *targetReference; } // stands for this life; keep a Ref to it
    EffectKeyCollection& EffectKeys() override { return effects; } // its own; they see the area's
    SourceGroupedEffectKeyTracker<Symbol>& IncomingTrackedEffects() { return incomingTrackedEffects; } // by name
    CritHandler& GetCritHandler() { return critHandler; }
    MonsterGenerator* GetMonsterGenerator() const { return generator; } // the monster's generator, or none
    std::int32_t ActivatedOnArea() const { return activatedOnArea; } // the area's number

    // State
    bool Active() const { return active; } // between Activate and Deactivate
    MonsterState State() const { return state; }
    bool IsAlive() const { return state == MonsterState::Alive; }
    bool IsDying() const { return state == MonsterState::Dying; }
    bool IsDead() const { return state == MonsterState::Killed; }
    bool IsOnScreen() const { return !transitioning && active && IsAlive(); } // active, alive, and has walked in
    bool Transitioning() const { return transitioning; } // is still walking in
    bool Attackable() const { return !waitingMonsterKilled && !waitingMonsterSpawned; }
    bool AvailableForDamage(MonsterDamageCategory, std::optional<float> xLimit = {},
        std::span<Monster* const> except = {}, bool ignoreQueuedDamage = false) const;
    bool AvailableForEffects() const { return IsAlive() || undeadTimer.Active(); } // alive or undead
    bool AvailableForHeroEffect() const;
    bool CanBeTakenAway() const; // alive: on screen, no boss and nothing that the level needs
    bool Indestructable() const { return indestructible.HasAnyTrue(); }
    bool Invisible() const { return invisible; }
    bool WaitingForEndCinematic() const { return waitingForEndCinematic; }
    bool NoMonsterActiveEffects() const { return noMonsterActiveEffects; }
    float TimeAlive() const { return timeAlive; } // seconds
    float TimeAliveOnScreen() const { return timeAliveOnScreen; }
    float GetTimeSinceLastHit() const { return timeSinceHitByAttack; } // very large before the first
    // These two events lose their listeners at each Activate.
    Event<void(Monster&, const LastHitInfo&, bool shouldDeactivate)> OnKilled;
    Event<void(Monster&)> OnDeactivate;

    // Damage and health
    DamageResult DamageMonster(Quad amount, MonsterDamageCategory, IEffectSource*, const MonsterHit& = {});
    void AddDot(DamageOverTimeData&, IEffectSource*, Quad damage);
    void HealMonster(Quad amount, bool popText, bool force);
    void HealMonsterPercent(double percent, bool popText, bool force); // 100 is all
    void KillMonster(const MonsterKill& = {});
    Quad Health() const { return health; } // of the current range: points, hits or segments of armor
    Quad MaxHealth() const { return maxHealth; }
    bool HasHealth() const { return health > Quad(); }
    void ReduceMaxHealth(double factor, std::optional<Quad> minHealth = {});
    const HealthRange& CurrentHealthRange() const;
    std::int32_t CurrentHealthRangeIndex() const { return currentHealthRange; }
    void AddHealthRange(Symbol position, const HealthRange&);
    Quad GetArmorSegmentHealth() const;
    Quad ArmorChunkSize() const; // how much damage breaks a segment
    std::int32_t ArmorTotal() const { return armorTotal; }
    std::int32_t ArmorLeft() const { return armorLeft; }
    MonsterHealthBar* HealthBar() const { return healthBar; } // or none
    // A factor on damage, 1 without effects.
    Quad GetTakeDamageMod(
        AttackDef* sourceAttack = nullptr, AttackDef* chainedAttack = nullptr, bool onlyNegative = false) const;
    void GetDoTAttackSources(Set<std::int32_t>& attackIDs) const; // adds the attacks whose damage over time it has
    Event<void(IEffectSource*)> OnMonsterHit;
    // Each of these states is on while any key has switched it on.
    void SetIndestructable(Symbol key, bool on) { indestructible.Set(key, on); }
    void SetHealthBarInvisible(Symbol key, bool on) { healthBarHidden.Set(key, on); }

    // Clicks
    bool CanBeClicked() const;
    bool ClickDamageOnly() const { return clickDamageOnly; }
    bool ClickImmune() const { return clickImmune; }
    bool IsMouseOn() const { return isMouseOn; }
    void MonsterClicked();
    Callback<void(Monster&)> OnClicked;
    bool OnGamepadSelectionChanged(bool selected);

    // Stun, taunt, power, tags
    bool Stunned() const { return stunned; }
    bool Stun(float seconds, std::optional<std::int32_t> stunGraphic, bool allowExtendStun, IEffectSource*,
        bool fireStunnedChangedEvent); // false if that changed nothing
    std::int32_t StunStacks() const { return static_cast<std::int32_t>(stunTimes.size()); }
    float StunTimeLeft() const;
    std::int32_t SlowStacks() const { return slowStacks; }
    bool IsTaunted() const { return !taunters.empty(); }
    void Taunt(std::int32_t heroID); // makes that hero the next target
    bool IsPowerBoosting() const { return isPowerBoosting; }
    void StartPowerBoosting();
    void IncreasePower();
    double GetPowerBoostMult() const;
    std::int32_t BossPowerBoostStacks() const { return powerBoostStacks; }
    void SetBossPowerBoostStacks(std::int32_t to) { powerBoostStacks = to; }
    engine::SimpleTimer& PowerBoostTimer() { return powerBoostTimer; }
    void AddDynamicTag(Symbol tag, base::Object& source); // the tag stays while any source has it
    void RemoveDynamicTag(Symbol tag, base::Object& source);
    bool IsFavoredFoe() const;
    bool IsHeroFavoredFoeSource(const Hero*) const;
    std::vector<EffectKey*> GetFavoredFoeSources() const;

    // Movement
    bool IsMoving() const;
    bool MovePathComplete() const { return path.Complete; }
    void WalkTo(Vector2, Callback<void(Monster&)> onComplete, std::optional<float> speed, Symbol animation);
    void SetTarget(Vector2, std::optional<float> speed, Symbol animation);
    void SetDefaultWalkTarget();
    void PushBack(float xAmount, bool forceMovement = false, std::optional<float> yAmount = {},
        Symbol animation = "walk"_sym); // without yAmount it is random
    void StopPushBack(bool setWalkTarget);
    bool InPushBack() const { return pushBack != PushBackMode::None; }
    void ForceMove(Vector2 target, Symbol animation);
    void StopForceMove(bool setWalkTarget);
    void JumpForward(float distance, float seconds, Callback<void()> onFinish);
    void ChargeToFront(float seconds); // the caller ends the movement by hand
    // While any key is on, it doesn't walk by itself.
    void SetManuallyMovingMonster(Symbol key, bool on) { movedByOthers.Set(key, on); }
    bool ManuallyMovingMonster() const { return movedByOthers.HasAnyTrue(); }
    void Pause(); // needs as many calls of Resume
    void Resume();
    bool Paused() const { return pauseCount > 0; }
    float GetCurrentSpeed() const; // a second
    void UpdateBaseMoveSpeed();
    Vector2 EstimatePositionIn(float seconds) const;
    float PercentDistanceToFormationEdge() const; // 1 when it is there
    float PercentDistanceFromFormationEdge() const { return 1 - PercentDistanceToFormationEdge(); }
    double GetAreaTravelledPercent() const; // 0 to 1
    bool IsFarthestMonster() const { return isFarthestMonster; }
    void SetIsFarthestMonster(bool); // by the area: the last that can be attacked
    void UpdateSpawnPosition(Vector2);
    float SpawnY() const { return spawn.y; } // its lane
    void SetSpawnY(float to) { spawn.y = to; } // before it walks
    bool HasSpecialSpawn() const { return specialSpawn.handler.Get(); } // false once the monster has arrived
    Rect Footprint() const;
    void SetFootprint(const Rect&);
    float ZOffset() const; // the sum of all keys
    void SetZOffset(Symbol key, float);
    void DoneTransitioning(); // the monster has walked in
    Callback<void(Monster&)> OnDoneTransitioning; // for the area

    // Attacks
    AttackDef* CurrentAttack() const { return currentAttack; } // or none
    AttackDef* OverrideAttack() const { return overrideAttack; } // used instead, or none
    void SetOverrideAttack(AttackDef*);
    std::int32_t CurrentAttackID() const { return currentAttackId; } // how many it has begun
    bool CurrentAttackRanged() const;
    AttackTargetsHandler& CurrentAttackTargets() { return attackTargets; }
    void RemoveCurrentAttackTarget();
    void ReevaluateAttacks();
    void EnableAttack(std::int32_t attackID, bool);
    void EndAttack();
    bool PauseAttacks() const { return pauseAttacks; }
    void SetPauseAttacks(bool to) { pauseAttacks = to; }
    bool HasAttacked() const { return hasAttacked; }
    bool IsInRangeOfAttackTarget() const { return isInRangeOfAttackTarget; }
    bool AtMinRangedDistance() const { return atMinRangedDistance; }
    float AttackCooldownTime() const { return attackCooldownTime; }
    float AttackCooldownTimer() const { return attackCooldownTimer; }
    double GetAttackDamageMod() const;
    double AttackDamageTo(Hero*) const; // of one hit of its current attack
    float DoMeleeDamage(bool isAdditionalHit);
    double DamageHeroByMonsterDamagePercent(Hero*, double multiplier, bool applyEffectsOnHit);
    float GetTargetX(const FormationSlot*) const; // the x from which it attacks the slot
    float GetTargetY(const FormationSlot*) const;
    MonsterSpecialAbilityHandler* AddSpecialAbility(Symbol type); // none for an unknown type
    Monster* SpawnMonster(std::int32_t monsterID, const Json& properties, bool randomizePosition, bool useAreaSpawner,
        float staggerTime); // none if it comes later or not at all
    IEffectOwner* GetEffectsTarget(Symbol); // "random_hero", "all" …, else itself

    // Looks
    AnimationSequencesDef& AnimationFrames() const;
    void SetAnimation(Symbol name, bool overrideAnimationHandling = false, Symbol specificSequence = {});
    Symbol CurrentAnimationName() const { return animation; }
    void LockAnimation(bool to) { lockAnimation = to; }
    void StopAnimation();
    void ResumeAnimation();
    Event<void()> OnSequenceChanged;
    engine::Drawable& MonsterGraphic() const { return *graphic; }
    engine::Drawable* FirstLayer() const; // an additional graphic over it, or none
    float MonsterGraphicOffsetY() const;
    void UpdateMonsterGraphicOffset(Vector2);
    Rect ClickRect() const; // on the screen
    void SetFlipped(bool);
    float AdditionalMonsterScale() const { return additionalScale; }
    void SetAdditionalMonsterScale(float);
    void PopMonsterText(const PopTextInfo&, float delay = 0);
    void DoMonsterHitEffect(Quad damage, bool doHitAnimation);
    void DoFakeHitEffect(bool hitAnimation, bool flash);
    void FlashMonster();
    void ShowDust(bool); // below it
    // Overlays are counted: one goes when it was removed as often as it was added.
    Overlay& AddOverlay(const OverlayDef&, EffectStacks* = nullptr);
    void RemoveOverlay(const OverlayDef&, bool removeAll);
    Overlay* GetOverlay(const OverlayDef&, bool createIfMissing); // or none
    void UpdateOverlayCounts();

    // Static monsters belong to the area and move with the background.
    bool IsStaticMonster() const { return isStatic; }
    void SetIsStaticMonster(bool to) { isStatic = to; }
    bool CurrentlyStatic() const { return currentlyStatic; }
    void SetCurrentlyStatic(bool to) { currentlyStatic = to; }
    void EndStaticForScipting();
    std::optional<Vector2> StaticPosition;

    // Death
    Callbacks<void()> ManualDeath; // called instead of dying
    void Killed(const LastHitInfo& blow, std::optional<std::int32_t> specialDeathGraphic = {}); // call KillMonster
    bool StartDeathProcess();
    // Called by death animations
    void DoAtDeathActions(bool hide);
    void DoDeathFinishedActions(bool shouldDeactivate);
    void HideMonsterAtDeath();

    void ClearEffectKeys();
    void SetAliveInfo(); // alive again, with full health
    std::int32_t TimesRespawned = 0;
    Vector2 GoldPosition() const;
    bool BlockGold() const { return blockGold; }
    void SetBlockGold(bool to) { blockGold = to; }
    bool BlockQuestProgress() const { return blockQuestProgress; }
    void SetBlockQuestProgress(bool to) { blockQuestProgress = to; }

    // For the area
    void Activate(Area&, MonsterGenerator*, Ref<MonsterDef>, Vector2 spawn);
    void Deactivate(bool clearEffectKeys);
    void Update(float elapsed);
    void PostUpdate();
    bool HadAreaKillPass() const { return hadAreaKillPass; }
    void SetHadAreaKillPass(bool to) { hadAreaKillPass = to; }
    bool ActivatedDuringQueue() const { return activatedDuringQueue; }
    void SetActivatedDuringQueue(bool to) { activatedDuringQueue = to; }

    static constexpr std::int32_t MONSTER_TRANSITION_THRESHOLD = 50;
    static constexpr std::int32_t MONSTER_SPAWN_X_OFFSCREEN = 157;
    static constexpr std::int32_t BaseSpawnSpeed = 200; // while it walks in
    static constexpr std::int32_t ATTACK_DISTANCE = 100;
    static constexpr std::int32_t ATTACK_THRESHOLD = 250;
    static constexpr std::int32_t MIN_RANGED_DISTANCE = 400;
    static constexpr std::int32_t MAX_MELEE_DISTANCE = 128;
    static constexpr std::int32_t StunsAllowed = 25; // at most so many hits interrupt a shot or stop the walk

    // For developers
    static inline double AdminMonsterTakeDamageModifier = 1;
    static inline double AdminTrashMonsterTakeDamageModifier = 1;
    static inline float ADMIN_SPEED_OVERRIDE = 1;
    static inline bool ReducePushbackWhenPowerboosting = false;
    std::string Log;
    std::string GetQueuedDamageDebug() const { return queuedDamage.GetDebugInfo(); }

    Vector2 GetPopTextSourcePosition() const override;
    float GetPopTextSourceZDepth() const override;
    engine::Drawable* GetPopTextParentClip() const override;

    base::Object& AsObject() override { return *this; }
    Monster* AsMonster() override { return this; }
    AttackDef* AsAttackDef() override { return CurrentAttack(); }

private:
    friend class QueuedDamageHelper;

    class DamageOverTimes : public DoTManager<std::monostate>
    {
    public:
        explicit DamageOverTimes(Monster& monster) : monster(monster) { }

    protected:
        bool IsAlive() const override { return monster.IsAlive(); }
        void DoDamage(DamageOverTimeData&, Quad amount, IEffectSource*) override;
        void Added(DamageOverTime<std::monostate>&) override;
        void Removed(DamageOverTime<std::monostate>&) override;

    private:
        static OverlayDef OverlayOf(const DamageOverTimeData&);

        Monster& monster;
    };

    // Fields that each pass reads of each monster lie together, in few cache lines.
    OstvarsGameController& controller;
    Ref<MonsterDef> def;
    Ref<MonsterTarget> targetReference;
    Area* parentArea = nullptr;
    MonsterState state{};
    bool active = false;
    bool stunned = false;
    bool transitioning = false;
    bool isStatic = false;
    bool currentlyStatic = false;
    bool waitingMonsterKilled = false; // the monster stands aside until then
    bool waitingMonsterSpawned = false;
    bool isMouseOn = false;
    PushBackMode pushBack{};
    bool pauseAttacks = false;
    bool waitingForChainedAttack = false;
    bool isInRangeOfAttackTarget = false;
    bool atMinRangedDistance = false;
    bool clickDamageOnly = false;
    bool clickImmune = false;
    mutable bool takesDamage = true; // in the pass takesDamageAskedIn
    std::int32_t pauseCount = 0;
    std::int32_t currentHealthRange = 0;
    Quad health;
    Quad maxHealth;
    mutable std::uint64_t takesDamageAskedIn = 0;
    Symbol animation = "walk"_sym;
    float timeSinceHitByAttack = std::numeric_limits<float>::max();
    float clickThroughChunksTimeout = 5; // seconds until a click counts as a hit again
    float timeAlive = 0;
    float timeAliveOnScreen = 0;
    float zOffset = 0;
    float attackCooldownTimer = 0;
    double attackTimerMultiplier = 1;
    std::optional<float> speedCheckPoint; // part of the way to the formation
    Ref<AttackDef> currentAttack;
    AttackTargetsHandler attackTargets;
    Ref<MonsterHealthBar> healthBar;
    std::vector<float> stunTimes; // seconds left of each attempt
    std::vector<Ref<MonsterAdditionalGraphicLayer>> layers;
    engine::Path path;
    std::vector<std::pair<float, std::vector<std::string>>> effectsOnTheWay; // by part of the way
    std::vector<Weak<Monster>> connectedMonsters; // the monsters that follow it
    engine::BoolDict<Symbol> movedByOthers;
    engine::BoolDict<Symbol> indestructible;
    DamageOverTimes damageOverTimes;
    QueuedDamageHelper queuedDamage;
    std::optional<Quad> delayedHealthBarUpdate;

    // Things that it shares with others of its party
    QuellaneGameInstance& Party() const;
    ActiveCampaignEventDispatcher& Events() const;
    const EffectKeyQueryParams& Query() const;
    bool IsHeadless() const;
    const Rect& PlayArea() const;
    Ref<Effect> ApplyEffect(EffectDef&, IEffectOwner* target); // one that ends by itself; its texts name the monster

    // --- Life (monster.cpp, monster_activation.cpp)

    void Act(float elapsed); // what it does in a pass while it is alive
    void StartLive();
    void ClearAliveInfo();
    void ReadFlags();
    void ReadAttacks();
    void ReadSpecials();
    // Properties that a monster hands on to monsters that it brings, also after its own life.
    struct Legacy {
        Vector2 Place;
        Weak<MonsterGenerator> Generator; // or none
        bool IsTracked; // by the generator
        bool Boss;
        bool PowerBoosts;
        std::optional<std::int32_t> PowerStacks; // of one that grows stronger
    };
    struct SpawnOrder {
        std::int32_t MonsterID;
        Json Properties;
        bool RandomizePosition = false;
        bool UseAreaSpawner = false;
        float StaggerTime = 0;
    };
    Legacy GetLegacy() const;
    static Monster* SpawnMonster(Area&, const SpawnOrder&, const Legacy&); // does the work of the public SpawnMonster
    void SpawnAttachedMonsters();
    void StartTimersOfStartProperties();
    void ListenToEffects();
    void AddEffectsOfDefinition();
    void AddVisualEffects();
    void Moved();
    void CheckWaitingMonsterKilled(ActiveCampaignData&, Monster&);
    void CheckWaitingMonsterSpawned(ActiveCampaignData&, Monster&);
    void RemoveInvisibility();
    void RemoveTranslucence();
    void RemoveIndestructibility();
    void CancelAtStartOnlyProperties();
    // Scripted events have an order: one that comes too late doesn't count.
    enum class EventOrder { Ask, Take };
    bool CheckEventOrder(const Json& action, EventOrder);

    Weak<MonsterGenerator> generator;
    base::Subscriptions listen; // for one life
    bool activatedDuringQueue = false;
    bool hadAreaKillPass = false;
    bool blockGold = false;
    bool blockQuestProgress = false;
    bool noMonsterActiveEffects = false;
    bool hasCancelableEffects = false; // the first hit ends them
    std::int32_t activatedOnArea = 0;
    std::int32_t eventOrder = -1;
    engine::SimpleTimer cancelEffectsTimer;
    engine::SimpleTimer removeInvisibleTimer;
    engine::SimpleTimer removeIndestructibleTimer;

    // --- Effects on it and from it

    EffectKeyCollection effects;
    SourceGroupedEffectKeyTracker<Symbol> incomingTrackedEffects;
    CritHandler critHandler;
    std::vector<Ref<Effect>> monsterEffects; // from its definition
    struct RuleEffect {
        std::optional<std::int32_t> persistAfterDeath; // seconds
        Ref<Effect> effect;
    };
    std::vector<RuleEffect> ruleEffects; // from the adventure's rules
    std::vector<Ref<AdditionalMonsterEffects>> otherMonsterEffects; // effects that it spreads

    // --- Movement (monster_movement.cpp)

    void UpdateMovement(float elapsed);
    using Regions = std::vector<BackgroundEffectRegion*>;
    void Walk(float elapsed, const Regions&);
    float AvoidObstacles(float speed, float elapsed, const Regions&); // what is left of the speed
    void Step(float speed, float elapsed, const Regions&, bool whileAttacking);
    void CheckBecomesStatic();
    void AllHeroesKilledForWalk();
    void ApplyEffectsOnTheWay();
    void MoveConnectedMonsters();
    void UpdateSlowStacks();
    void MonsterSpeedEffectCallback();
    void GotoAttackTarget();
    void MoveMonsterToMeleePosition(const FormationSlot&);
    void UpdateAtMinRangedDistance();
    void ShiftPath(float y);
    void AdvancePathTo(float x);
    bool StartForcedWalk(PushBackMode); // false: nothing moves it
    FormationSlot* GetFrontmostTarget() const;
    bool InFootprint(Vector2 point) const;
    bool PassableBy(std::int32_t monsterID) const;
    void UpdateDepth() { SetZ(Y() + zOffset); }

    std::optional<float> pathSpeed; // instead of its own
    bool isFarthestMonster = false;
    bool hasAlreadySwitchedToStatic = false;
    float pushbackHitAnimationTime = 0;
    float backgroundMoveAccum = 0; // scrolled, not moved yet
    std::int32_t slowStacks = 0;
    double baseSpeedMultiplier = 1;
    Vector2 spawn; // where the usual way begins
    Dictionary<Symbol, float> zOffsets;
    engine::SimpleTween knockBack;
    engine::SimpleTween jumpTweenX;
    engine::SimpleTween jumpTweenY;
    Weak<Monster> mainConnectedMonster; // the monster that it follows
    Vector2 connectionOffset;

    // --- Animation (monster_animation.cpp)

    void SetGraphic(std::int32_t id);
    void ShowSequence(std::int32_t);
    bool HasSequence(std::int32_t) const;
    void PlayOnce(std::int32_t sequence);
    void PlayShot(std::int32_t sequence);
    void CompleteMissingAnimation();
    bool InAttackingAnimation() const { return animation == "attack"_sym || animation == "shoot"_sym; }
    void AnimationCompleted() { CurrentAnimationCompleted(false); }
    void CurrentAnimationCompleted(bool forceRestart);
    void WobbleWalk();
    void CalculateMonsterScale();
    void SetGraphicScale(float);
    void UpdateScale();
    void MonsterScaleEffectCallback();
    void MonsterHitEffectScaleFinished();
    void FlashComplete();
    void Bleed();
    void ActivateParticles();
    void DeactivateParticles();
    void BringToFront(bool entered);
    void PointerEntered() { BringToFront(true); }
    void PointerLeft() { BringToFront(false); }
    void ApplyVisualEffect(const Json& details);

    Ref<engine::Drawable> graphic;
    Weak<engine::Drawable> blood; // while it plays
    Symbol lastWalkAnimation = "walk"_sym;
    bool lockAnimation = false;
    bool invisible = false;
    bool flying = false;
    bool reappearing = false;
    bool killingBlowHit = false;
    bool particlesActive = false;
    std::int32_t alternateWalkCounter = 0;
    std::int32_t hitCount = 0;
    float scale = 1;
    float additionalScale = 1; // by those who made it
    float flipScale = 1;
    engine::SimpleTimer missingAnimationTimer;
    engine::SimpleTween scaleTween;
    engine::SimpleTween updateScaleTween;
    engine::SimpleTween wobbleWalkTween;
    engine::SimpleTween alphaTween;
    engine::SimpleTimer flashTimer;
    Ref<FlashEffect> flash;
    std::vector<std::pair<Weak<MonsterAdditionalGraphicLayer>, Ref<FlashEffect>>> layerFlashes;
    Ref<BlurEffect> blur;
    Ref<engine::Drawable> dust;

    // --- Overlays (monster_overlays.cpp)

    void OverlayDone(Overlay&);
    void ShowSlowedAnimation(bool);
    void ShowEffectOverlay(EffectKey&, bool);
    void UpdateEffectsByDistance();
    void TagInRange(EffectKey&, bool inRange);
    void CheckEffectAddedForOverlay(EffectKeyCollection&, EffectKey&);
    void CheckEffectRemovedForOverlay(EffectKeyCollection&, EffectKey&);
    void UpdateOverlayFrame(Overlay&, EffectKey&);
    void UpdateOverlayCount(Overlay&);
    OverlayDef ReadEffectOverlay(const EffectKey&) const;
    bool SuitsTag(const EffectKey&) const;

    Dictionary<std::string, Ref<Overlay>> overlays; // by name
    Dictionary<Weak<EffectKey>, Weak<Overlay>> effectOverlays;
    Set<Weak<EffectKey>> keysInRange; // keys that act on monsters so near the party
    OverlayDef indestructibleOverlay;
    OverlayDef stunnedOverlay;
    OverlayDef undeadOverlay;

    // --- Health (monster_health.cpp)

    Quad CalculateMaxHealth();
    void ResetHealth();
    std::int32_t NumHealthBars(Quad max, const HealthRange&) const;
    std::int32_t GetArmorTotal(const HealthRange&, Quad max, bool roundEven) const;
    void InitArmor();
    void InitHealthBar(bool fadeOldBar);
    void NextHealthRange();
    void RecalculateMaxHealth();
    void SetHealthDelayed(Quad value, bool tween);
    void PositionHealthBar();
    void FadeHealthBar();
    void RemoveHealthBar();
    void HideHealthBar();
    void ShowHealthBar();
    bool IsInFinalHealthRange() const;
    bool CanHeal() const;
    void ShowHealed(Quad amount);
    void HealOtherMonsters();
    void EffectKeyAmountChanged(EffectKeyCollection&, EffectKey&);
    bool CheckAndSetClickThroughHealthChunks();

    Quad maxHealthShare = 1; // of what the range gives
    std::int32_t armorTotal = 0;
    std::int32_t armorLeft = 0;
    engine::BoolDict<Symbol> healthBarHidden;
    bool delayedHealthBarUpdateTween = false;
    float healthBarRandomOffset = 0;
    engine::SimpleTimer healTimer;

    // --- Damage (monster_damage.cpp)

    struct Blow; // one call of DamageMonster
    template <class... T>
    void WriteLog(const T&... parts); // only a few monsters have one
    bool TakesDamage() const;
    bool IsAllowed(const Blow&) const;
    void LimitOnce(Blow&);
    void RollCrit(Blow&, const MonsterHit&);
    Quad WithTagBonuses(const Blow&, Quad damage) const;
    Quad PartyDPS() const;
    Quad ExtraDamage(Blow&) const;
    Quad UniqueHits(const Blow&, Quad damage) const;
    std::int32_t CountHeroKeys(const Blow&, Symbol name) const;
    void ApplyEffectsWhenHit(const Blow&);
    void ApplyEffectsWhenClicked();
    void LoseHealth(const Blow&, const MonsterHit&, Quad& applied, Quad extra, Quad scaled);
    void LoseArmor(const Blow&, Quad damage);
    void ShowDamage(const Blow&, Quad applied, Quad extra);
    bool CheckHealthGone(Quad applied); // true: it dies of it
    bool DecreaseFavor(Quad amount); // true: it dies of it
    static float RangeOfIncomingDamage(const EffectKey&); // as a fraction of the way
    void MonsterKilledDecreasesFavor();
    void CheckEffectAmountChanged(EffectKeyCollection&, EffectKey&);
    void UpdateDOTS(float elapsed);

    LastHitInfo lastHit;

    // --- Attacks: which, when and whom (monster_attack.cpp)

    using Attacks = std::vector<Ref<MonsterAttack>>;
    static bool IsRanged(const AttackDef*);
    static const Json& AnimationData(const AttackDef*);
    static const Json& SequenceData(const AttackDef*); // of the first sequence
    static EffectDef* FrameEffect(const AttackDef*, Symbol frame); // of the first sequence, or none
    void TryPickNewAttack();
    bool CanUseAttack(const MonsterAttack&) const;
    void UpdateAttackTimerMult();
    void UpdateAttackTimer();
    void ChooseNextAttack(AttackDef& ended);
    void RemoveFromAvailable(const AttackDef&, const Json& details);
    bool CheckDoChainedAttack();
    void UpdateAttackTarget();
    void FindPossibleTargets();
    void TakePossibleTargets(FormationSlot& best);
    bool IsInRangeToAttackTarget(const FormationSlot&) const;
    void UpdateAttackInRange();
    float GetAttackOffsetX(const AttackDef*) const;
    float AttackOffsetY() const;
    float MaxMeleeAttackDistance() const;
    std::int32_t GetMinRangedX() const;
    bool HasTargetableTarget() const;
    void CheckTargetsLost();
    void MoveOnToNewTarget();

    Attacks meleeAttacks;
    Attacks rangedAttacks;
    Ref<MonsterAttack> pickedAttack;
    Ref<AttackDef> overrideAttack;
    std::vector<FormationSlot*> possibleTargets; // while it looks for some
    std::int32_t currentAttackId = 0;
    float attackTimerMod = 0;
    float attackCooldownTime = 0;
    float randomRangedOffset = 0;
    Vector2 randomMeleeOffset;
    engine::SimpleTimer moveAfterTargetKilledDelay;

    // --- An attack that runs (monster_strike.cpp)

    void UpdateAttack();
    void TryAttack();
    bool MayAttackHere();
    bool ReachTargets(); // false: nothing is left to attack
    void ActivateCurrentAttack();
    bool StartRangedAttack();
    bool StartMeleeAttack(); // these two: whether the figure plays it
    void JumpAtFrame(const AttackDef&);
    void DoAttackDamage(engine::Drawable&);
    void DoExtraAttackDamage(engine::Drawable&);
    void CleanupAttack();
    void OnAttackEffects();
    void CheckDieAfterDamageHero();
    void DieHere(std::optional<std::int32_t> graphicID);
    void AnimationFireFrame(engine::Drawable&);
    Ref<Target> FindProjectileTarget(std::int32_t index);
    void FireProjectile(std::int32_t index);
    void ProjectileDamage(Target&, float share, Projectile&);
    void DoProjectileDamage(FormationSlot&, Projectile&, double multiplier);
    void AttackRangedComplete(Target*, Projectile*);
    void FinishProjectile(bool canCallComplete);

    std::int32_t projectilesLeft = 0;
    std::int32_t projectilesFired = 0;
    bool lastAttackMissed = false;
    bool hasAttacked = false;
    engine::SimpleTimer attackCleanupTimer;

    // --- What its attacks do to heroes (monster_hits.cpp)

    double DamageTargetSlot(
        FormationSlot*, HeroDamageType, Projectile*, EffectDef* onHit, double multiplier, bool applyEffectsOnHit);
    double GetTargetAttackDamageMod(const FormationSlot&) const;
    float GetTargetPositionalDamageMod(const FormationSlot&) const;
    double GetAttackDamage(AttackDef&, Hero*) const;
    void AddDotTo(Hero*, const AttackDef&, double damage);
    void DoSplashDamage(const AttackDef&, FormationSlot&, double damage, HeroDamageType, const CritInstance&);
    void ApplyEffectsOnHit(Hero&);
    bool ApplyOwnEffectsOnHit(Hero&);
    void ApplyAddedEffectsOnHit(Hero&);
    bool ApplyCounterEffect(Hero&, EffectKey&);
    bool CheckAllowedPerTarget(const EffectDef&, Hero&) const;
    bool ShouldApplyAttackEffect(Hero&, UpgradeDef*, const EffectDef&, IEffectOwner& target);
    void StartEffects(bool atDeath);

    std::int32_t lastAttackAppliedEffectsOnHit = -1;
    Dictionary<Weak<Hero>, std::int32_t> lastAttackIdEffectOnHero;

    // --- Special behaviour (monster_specials.cpp)

    // The first override that answers decides.
    using Overrides = std::vector<Ref<MonsterSpecialHandlerOverrides>>;
    const Overrides* OverridesOfCurrentAttack() const; // none: as usual
    void TellDetails(const Overrides&) const; // of the current attack
    template <class Handler>
    void AddOverrides(Symbol type, Overrides&);
    MonsterSpecialAttackHandler* StartSpecialAttack(Symbol type, Hero*);
    MonsterOverrideAttackHandler* StartOverrideAttack(Symbol type, Hero*);
    void SpecialSpawnDone();
    bool ReturnSpecialSpawn();
    void OverrideAttackDone();
    void SpecialAttackDone(MonsterSpecialAttackHandler&);
    void RemoveAllSpecialAttackHandlers();
    MonsterSpecialAbilityHandler* TakeSpecialAbility(Symbol type); // or none
    void ReturnSpecialAbility();

    template <class Handler>
    struct Special {
        Symbol type;
        Ref<Handler> handler;
    };
    Special<MonsterSpecialSpawnHandler> specialSpawn;
    Special<MonsterSpecialAbilityHandler> specialAbility;
    Special<MonsterOverrideAttackHandler> specialOverride; // the attack that runs in place of the usual one
    std::vector<Special<MonsterSpecialAttackHandler>> specialAttacks;
    Overrides generalOverrides;
    Dictionary<std::int32_t, Overrides> attackOverrides; // by attack id

    // --- Stun, taunt, power (monster_status.cpp)

    void ShowStunnedAnimation(std::int32_t graphicID);
    void StunDone() { EndStun(true); }
    void EndStun(bool resume);
    FormationSlot* TauntTarget(AttackTarget) const; // or none
    FormationSlot* ReverseTauntTarget(AttackTarget); // or none
    void SetPowerBoostTimer();
    float PowerBoostDuration() const;
    void PowerBoostSpeedChanged();
    void PowerBoostScaleUp(float amount, float seconds);
    void ShowPower(bool reset);
    void HidePower();

    bool isPowerBoosting = false;
    std::vector<std::int32_t> taunters; // ids of heroes, the newest last
    bool tauntWaits = false; // for the end of a blow: then the monster chooses its target anew
    std::int32_t powerBoostStacks = 0;
    float powerScale = 1;
    engine::SimpleTimer stunTimer;
    engine::SimpleTimer powerBoostTimer;
    engine::SimpleTween powerScaleTween;

    // --- Death (monster_death.cpp)

    std::int32_t TotalRespawns() const;
    void Respawn();
    std::optional<double> UndeadRespawnTime() const;
    bool RisesAgain() const;
    void BecomeUndead(double seconds);
    void UndeadRespawn();
    void DoAtDeathEffects();
    void EndDeathAnimation();
    void MakeOnKilledCallback(bool shouldDeactivate);
    void SpreadEffects();
    void RemoveRuleEffects();
    void RemoveLayers();
    void RemoveVisualEffects();

    // --- What else a death brings about (monster_death_actions.cpp)

    void OnDeathChanceMonsterExplodes();
    void ShowExplosion(Vector2, float size);
    void OnDeathSpawnMonsters();
    void OnDeathChanceSpawnMonsters();
    void OnDeathKills();
    void OnDeathEffects();
    void OnDeathDropCorruptedGem();
    void ApplyRuleEffectsWhenKilled();

    std::optional<LastHitInfo> killingBlow;
    std::optional<std::int32_t> specialDeathGraphic;
    Vector2 deathGoldPosition;
    bool waitingForEndCinematic = false;
    bool atDeathEffectsAdded = false;
    bool calledDeathFinishedActions = false;
    bool madeOnKilledCallback = false;
    Ref<MonsterDeathAnimationHandler> deathAnimation;
    engine::SimpleTimer undeadTimer;
    engine::SimpleTimer explosionDelayTimer;
};

}
