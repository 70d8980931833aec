#pragma once

#include "engine/data/data_def.h"
#include "game/battle/forward.h"
#include "game/battle/heroes/forward.h"
#include "game/defs/effects/i_effect_source.h"
#include "game/defs/forward.h"
#include "game/effects/forward.h"
#include "game/names.h"

namespace game
{

enum class AttackTarget {
    FRONT,
    BACK,
    RANDOM,
    CHAINSOURCE,
    GROUND,
    NONE,
    FRONT_COL,
    FRONT_2_COL,
    BACK_COL,
    ALL,
    FORMATION_SLOTS,
    LEAST_HEALTH,
    RANDOM_PAINTED_OR_FRONT,
    RANDOM_NO_ACID,
    HIGHEST_HEALTH,
    HIGHEST_HEALTH_EXCLUDE_BLOCKERS,
    UNTAUNTED_FRONT_OR_RANDOM,
    FAVORED_OR_RANDOM,
    DAMAGED_RANDOM,
    RANDOM_ROW,
    RANDOM_NONBOSS_NONSTATIC_NORMAL_HP,
    ROW_RADIUS,
    LOWEST_SLOT_ID,
    TRABASKIN_RANDOM_PREF_NON_FAVORED,
    OLVARD_RANDOM_PREFER_NON_DEBUFFED,
    GHARVO_FRONT_PREF_NON_MARKED
};

enum class AttackType {
    MELEE,
    RANGED,
    OMBREL_ULT,
    PAZZU_ULT,
    DORITHE_ULT,
    FESWICK_ULT,
    KESSIM_ULT,
    ROVETH_ULT,
    DASKU_ULT,
    KESPERAH_ULT,
    VOSTRAG_ULT,
    BELIZZRA_ULT,
    BRATHE_ULT,
    OSKAVA_ULT,
    VOSMARI_ULT,
    THESSOP_BASE,
    THESSOP_ULT,
    DREVASKEL_BASE,
    DREVASKEL_ULT,
    MARVETH_ULT,
    YSVEL_ULT,
    ZWIKKA_ULT,
    HAZZLEBY_ULT,
    TORVIKA_ULT,
    POBBIN_ULT,
    POBBIN_ULT_V2,
    SABRAEL_ULT,
    HOBBELGRUND_ULT,
    TOLVEK_BASE,
    TOLVEK_ULT,
    OBRIX_ULT,
    VODDEK_ULT,
    SEVRITH_ULT,
    QUISSELMAR_ULT,
    TAZRANI_ULT_SUMMON,
    TAZRANI_ULT_SACRIFICE,
    OMBRISCA_ULT,
    TARVU_ULT,
    OSSEL_ULT_SUMMON,
    BELVAN_ULT,
    SYLVATH_ULT,
    ZELKA_ULT,
    LINDROW_ULT,
    MIRRICK_ULT,
    WEFFEL_ULT,
    RUSKEL_ULT,
    RUSKEL_ULT_V2,
    SEMPARRA_ULT_SHIELD_GUARDIAN,
    SEMPARRA_ULT_URCHIN_PRANKS,
    FEZZORK_ULT,
    VASHKUL_ULT,
    VASSILORA_ULT,
    TAMSIVALE_ULT,
    THYVARN_ULT,
    SKOVVAL_ULT,
    VYNDRA_ULT,
    VELMIRA_ULT,
    LIOMA_ULT,
    BASIMEL_ULT,
    SODREK_ULT,
    BAZZOON_ULT,
    ULTIMATE
};

enum class AttackCharacter { Hero, Companion };

enum class MeleeJumpPoint { Normal, FromOffScreen };

// One way to attack. The registry's is only to read: fighters have a Copy(), a hero by OwnAttack(id), a monster in
// its MonsterDef. Compare ids, never pointers.
class AttackDef : public engine::DataDef
{
public:
    void ReadData(const Json& record) override;
    Ref<AttackDef> Copy() const; // ready to fight, nothing of its state is taken over

    std::string Name = "Attack Type J";
    std::string Description() const { return OverrideDescription.empty() ? BaseDescription : OverrideDescription; }
    std::string BaseDescription;
    std::string OverrideDescription;
    std::string LongDescription;
    std::int32_t AttackIconId = 1;
    bool ShowCooldown = true;
    Ref<AttackDefSource> GetDescriptionSource(Hero*);

    Set<Symbol> Tags;
    Set<Symbol> DamageTypes;
    bool HasTag(Symbol tag) const { return Tags.Contains(tag); }
    bool IsUltimate() const { return HasTag("ultimate"_sym); }

    // Targets
    AttackTarget Target = AttackTarget::FRONT;
    std::vector<std::string> TargetParams; // what stands behind the target's name
    std::int32_t NumTargetsBase = 1;
    std::int32_t AOERadius = 0;
    std::vector<double> NearbyTargets; // how many percent of the damage each of them takes
    bool RequireTargetsToStart = true;
    static bool IsMultiSlotTarget(AttackTarget);
    std::int32_t GetNumTargets(HeroAttackInstance&, bool withAdditionalTargets) const;
    std::int32_t GetNumTargets(OstvarsGameController&, EffectKeyCollection*, bool withAdditionalTargets) const;
    std::int32_t GetNumTargetsForHeroDesc(OstvarsGameController&, Hero&) const;

    // Damage
    float DamageModifier = 1;
    bool BufferHitDamage = false; // told as one sum for each monster
    std::optional<bool> ForceCountForBUD;
    std::optional<std::int32_t> UseDamageFromOtherAttack; // the id of the attack whose damage is used
    std::optional<std::int32_t> DamageUsesCooldownFromHeroBaseAttack; // the hero's id
    // Which keys count for this attack; without one only those that count for all.
    static Callback<bool(EffectKey&)> GetOptionalAttackIdsFilterFunc(const AttackDef*);
    // The amount of an effect on monsters after the hero's effect keys have changed it, in an attack or for its
    // description.
    Quad GetMonsterEffectWithBonusByIndex(
        Quad amount, std::int32_t index, Hero&, OstvarsGameController&, HeroAttackInstance* = nullptr);

    // How it looks, and what follows. Copies share their animation: before MonsterDef changes one it asks for its own.
    const AttackAnimationInfo* AnimationInfo() const { return animationInfo; } // or none
    AttackAnimationInfo* OwnAnimationInfo(); // or none
    bool ResetTargetsAfterEachAttack() const;
    AttackDef* GetChainedAttackDef() const; // the registry's, or none
    std::optional<std::int32_t> UpdateBaseAttackAfter; // the id of the hero's next base attack
    Set<std::int32_t> UpdateBaseAttackAfterRandom; // one of them
    bool HasSpecialAttackOverride = false;

    // Cooldown in seconds. The battle counts the timer down.
    float BaseCooldownTime = 1;
    float CooldownTime() const { return cooldownTime; }
    void SetCooldownTime(float); // at least 0.3 but for monsters
    float CooldownTimer() const { return cooldownTimer; }
    void SetCooldownTimer(float);
    float CooldownPercent() const; // 1: ready
    bool Ready() const { return cooldownTimer <= 0; }
    float GetSimpleBuffedCooldownTime(double reduction, double mult) const;
    float GetBaseCooldownTimeForDamage(ActiveCampaignData&) const;
    // A copy of any party became ready: compare with your hero's.
    static Event<void(AttackDef&)>& AttackCooldownTimerFinished();

    bool Queued = true;
    bool RequiresManualQueue = false;
    bool Active = false;
    std::uint32_t LastQueueTime = 0; // seconds of the machine's clock
    void Queue();
    void Dequeue() { Queued = false; }
    void Activate(float overrideTime = -1);
    void Deactivate() { Active = false; }

private:
    bool IsMeantBy(EffectKey&) const;
    void ReadAnimation(const Json& animation);
    std::int32_t CountTargets(OstvarsGameController&, EffectKeyCollection*, bool withAdditionalTargets,
        const EffectKeyQueryParams&, HeroAttackInstance*) const;

    Ref<AttackAnimationInfo> animationInfo;
    float cooldownTime = 1;
    float cooldownTimer = 1;
};

// Stands for an attack and its hero where effects are described.
class AttackDefSource : public base::Object, public IEffectSource
{
public:
    Ref<AttackDef> Attack;
    Weak<Hero> Owner; // or none

    base::Object& AsObject() override { return *this; }
    AttackDef* AsAttackDef() override { return Attack; }
    Hero* AsHero() override { return Owner; }
};

}
