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

// The registry's is only to read. Whoever fights has a Copy(): a hero OwnAttack(id), a monster those of its MonsterDef.
// Compare ids, never pointers.
class AttackDef : public engine::DataDef
{
public:
    void ReadData(const Json& record) override;
    std::string Name;
    std::string BaseDescription;
    std::string OverrideDescription;
    std::string LongDescription;
    std::string Description() const;
    std::int32_t AttackIconId = 0;
    bool ShowCooldown = false;
    Ref<AttackDefSource> GetDescriptionSource(Hero*) const;
    AttackTarget Target{};
    std::vector<std::string> TargetParams;
    std::int32_t NumTargetsBase = 0;
    std::int32_t AOERadius = 0;
    std::vector<double> NearbyTargets; // (percent each takes), static
    static bool IsMultiSlotTarget(AttackTarget);
    std::int32_t GetNumTargets(HeroAttackInstance&, bool withAdditionalTargets) const;
    std::int32_t GetNumTargets(OstvarsGameController&, EffectKeyCollection*, bool withAdditionalTargets) const;
    std::int32_t GetNumTargetsForHeroDesc(OstvarsGameController&, Hero&) const;
    float DamageModifier = 0;
    Set<Symbol> Tags;
    Set<Symbol> DamageTypes;
    bool HasTag(Symbol) const;
    bool IsUltimate() const;
    AttackAnimationInfo* AnimationInfo() const;
    AttackDef* GetChainedAttackDef() const; // the one that follows, or none
    bool ResetTargetsAfterEachAttack() const;
    std::optional<std::int32_t> UpdateBaseAttackAfter;
    std::optional<std::int32_t> UseDamageFromOtherAttack;
    std::optional<std::int32_t> DamageUsesCooldownFromHeroBaseAttack;
    Set<std::int32_t> UpdateBaseAttackAfterRandom;
    std::optional<bool> ForceCountForBUD;
    bool RequireTargetsToStart = false;
    bool BufferHitDamage = false;
    bool HasSpecialAttackOverride = false;
    static Callback<bool(EffectKey&)> GetOptionalAttackIdsFilterFunc(const AttackDef*);
    static Quad GetMonsterEffectWithBonusByIndex(
        Quad amount, std::int32_t index, Hero&, OstvarsGameController&, HeroAttackInstance* = nullptr);
    float BaseCooldownTime = 0;
    float CooldownTime() const;
    void SetCooldownTime(float); // at least 0.3 but for monsters
    float CooldownTimer() const; // seconds left; also internalCooldownTimer
    void SetCooldownTimer(float);
    float CooldownPercent() const; // 1: ready
    bool Ready() const;
    bool Queued = false;
    bool RequiresManualQueue = false;
    bool Active = false;
    std::uint32_t LastQueueTime = 0;
    void Queue();
    void Dequeue();
    void Activate(float overrideTime = -1);
    void Deactivate();
    // A copy of any party became ready: compare with your hero's.
    static Event<void(AttackDef&)>& AttackCooldownTimerFinished();
    float GetSimpleBuffedCooldownTime(double reduction, double mult) const;
    float GetBaseCooldownTimeForDamage(ActiveCampaignData&) const;
    Ref<AttackDef> Copy() const;
};

class AttackDefSource : public base::Object, public IEffectSource
{
public:
    AttackDef* Attack = nullptr;
    Hero* Owner = nullptr;

    base::Object& AsObject() override { return *this; }
};

}
