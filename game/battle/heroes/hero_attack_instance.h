#pragma once

#include "game/battle/forward.h"
#include "game/battle/heroes/forward.h"
#include "game/battle/heroes/target_info.h"
#include "game/defs/forward.h"
#include "game/effects/forward.h"
#include "game/names.h"
#include "game/visuals/forward.h"

namespace game
{

using AttackCallback = Callback<void(bool finished, HeroAttackInstance&)>;

using TargetsCallback = Callback<void(MonsterTargetSource&)>;

// Crit: one roll for several hits.
struct HitOptions {
    Ref<QueuedDamageToken> DamageToken;
    Projectile* Shot = nullptr;
    std::optional<HitStun> Stun;
    HitType Hit{};
    std::optional<CritInstance>* Crit = nullptr;
};

struct ChanceBuff {
    double Mult = 1;
    double Add = 0;
};

struct AttackEffectOptions {
    HeroAttackInstance* Attack = nullptr;
    std::optional<Quad> Amount;
    Callback<Quad(Quad)> ApplyBonus;
    Hero* SetOwner = nullptr;
    IEffectOwner* Bonuses = nullptr;
    std::optional<double> Seconds;
};

// One attack, its chained ones included, and all that it did. The party's pool lends it; start one with
// FormationCharacter::Attack. Whoever needs it after its animation calls KeepInUse.
class HeroAttackInstance : public base::Object
{
public:
    static HeroAttackInstance& GetNewAttack(
        OstvarsGameController&, FormationCharacter&, Hero&, AttackDef&, bool isRegularHeroAttack, TargetsCallback = {});
    bool Start(AttackCallback, std::optional<Quad> damage = {}); // false: the callback was told, all over
    void KeepInUse();
    void FinishedUse(bool clearAllRefs = false);
    bool HasRefs() const;
    OstvarsGameController& Controller() const;
    FormationCharacter* Character() const;
    Hero* GetHero() const; // none once returned
    AttackDef* GetAttackDef() const; // running
    AttackDef* OriginalAttackDef() const; // first of the chain
    MonsterTargetSource* TargetSource() const;
    const AnimationSequencesDef& GetAnimationSequences() const;
    bool IsRegularHeroAttack() const; // the hero's own cycle
    bool IsUltimate() const;
    bool IsBaseAttack() const; // no ultimate
    bool CountsForBUD() const;
    bool IsAsyncAttack = false;
    AttackSource* Source() const;
    Ref<AttackSource> GetSourcePostAttack() const; // for damage after its end
    Quad OriginalBaseAttackDamage() const; // before modifiers
    Quad CalculatedDamage(); // at the start, after them
    Quad TotalDamage() const;
    std::int32_t TotalHits() const;
    std::optional<Quad> OverrideAttackDamage;
    const Set<Ref<MonsterTarget>>& CritMonsters() const;
    const Set<Ref<MonsterTarget>>& StunnedMonsters() const;
    const Set<Ref<MonsterTarget>>& KilledMonsters() const;
    // (also NoAlloc_HitMonsters), in order of the first hits.
    const Dictionary<Ref<MonsterTarget>, HitType>& HitMonsters() const;
    std::vector<Monster*> GetHitMonsters() const; // without the gone
    std::int32_t HitMonsterCount() const;
    std::int32_t CritMonsterCount() const;
    std::int32_t KilledMonsterCount() const;
    bool HasAttackHit(MonsterTarget&) const;
    bool HasAnyCrits() const;
    bool WasMonsterCrit(Monster&) const;
    std::optional<HitType> GetHitType(MonsterTarget&) const;
    void AddCritMonsterTarget(MonsterTarget&);
    ArmorHitStatus GetArmorHitStatus(MonsterTarget&) const;
    bool BrokeAtLeastOneArmor() const;
    bool FailedToBreakAtLeastOneArmor() const;
    bool HadAnyMisses = false;
    bool Legacy_HadAnyCrits = false;
    // Without an amount a hit that deals none; uses up the info's queued damage.
    DamageResult DamageMonsterTarget(
        TargetInfo*, std::optional<Quad> amount, std::int32_t numUniqueHits, Projectile* = nullptr);
    void ShowMonsterHit(TargetInfo*, std::int32_t numUniqueHits); // the same without amount
    DamageResult DamageMonsterTarget(
        MonsterTarget*, std::optional<Quad> amount, std::int32_t numUniqueHits, const HitOptions& = {});
    // None when it comes to nothing; keep it in info->QueuedDamage.
    Ref<QueuedDamageToken> QueueDamage(
        TargetInfo&, Quad amount, std::int32_t numUniqueHits, Target* source, std::optional<double> seconds = {});
    Ref<QueuedDamageToken> QueueDamage(
        MonsterTarget*, Quad amount, std::int32_t numUniqueHits, Target* source, std::optional<double> seconds = {});
    Quad BonusDamageWithPopup(
        bool separatePopup, MonsterTarget&, Quad, const PopTextInfo&, float delay, Projectile* = nullptr);
    static Quad GetBonusDamage(OstvarsGameController*, Hero*, AttackDef&, Quad damage, const Json* data = nullptr);
    void OverrideStun(float seconds, std::int32_t graphicID); // 0 seconds: none; graphic below 1: its own
    // How often the key acts (0: not); rolled once for each attack.
    std::int32_t CheckShouldApplyEffect(
        EffectKey&, Monster* = nullptr, Symbol chanceKey = "chance"_sym, ChanceBuff = {});
    void ResetCheckedEffects(); // roll anew, between parts of an attack
    static bool CheckShouldApplyEffectInDescription(EffectKey&, Hero*, AttackDef&, Symbol chanceKey);
    // Limits for each hero.
    static bool ShouldApplyAttackEffect(OstvarsGameController&, HeroAttackInstance*, IEffectSource*, EffectDef&,
        Monster&, std::int32_t* existing = nullptr);
    // None when refused.
    static Effect* AddAttackBasedEffectToTarget(OstvarsGameController&, EffectDef&, Monster*, IEffectSource*,
        IEffectOwner& target, const AttackEffectOptions& = {});
    void AnimationSequenceFinished(AttackFrameSequence&); // for animations
    // Raised by AnimationSequenceFinished.
    Event<void(HeroAttackInstance&, AttackFrameSequence&)> OnAnimationSequenceFinished;
    void AttackAnimationFinished(bool); // the Done of its AttackRun, exactly once for each start
};

// Listeners may change it.
struct StartParams {
    Quad Dmg;
};

}
