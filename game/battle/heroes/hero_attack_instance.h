#pragma once

#include "game/battle/area_types.h"
#include "game/battle/forward.h"
#include "game/battle/heroes/forward.h"
#include "game/battle/heroes/target_info.h"
#include "game/defs/forward.h"
#include "game/effects/forward.h"
#include "game/names.h"
#include "game/visuals/characters/attack_animation_table.h"
#include "game/visuals/forward.h"

namespace game
{

using Monsters = std::span<Monster* const>;

using AttackCallback = Callback<void(bool finished, HeroAttackInstance&)>;

using TargetsCallback = Callback<void(MonsterTargetSource&)>;

// The parameters of a starting attack. Listeners of Hero::OnAttackStarted may change them.
struct StartParams {
    Quad Dmg;
};

struct HitOptions {
    Ref<QueuedDamageToken> DamageToken; // damage that was announced for this hit; the hit takes it back
    Projectile* Shot = nullptr;
    std::optional<HitStun> Stun;
    HitType Hit{};
    std::optional<CritInstance>* Crit = nullptr; // hits that are given the same one share its roll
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
    IEffectOwner* Bonuses = nullptr; // owner of the keys that strengthen the effect
    std::optional<double> Seconds;
};

// One attack of a hero with the attacks chained to it, and a record of all that it hit. FormationCharacter::Attack
// starts one. The party lends it from a pool until its animation has finished: call KeepInUse to have it longer, and
// hold it by Weak.
class HeroAttackInstance : public base::Object
{
public:
    explicit HeroAttackInstance(OstvarsGameController&); // for the pool; call GetNewAttack

    Hero* GetHero() const { return hero; } // none once it is back in the pool
    AttackDef* GetAttackDef() const { return attackDef; } // the one that runs
    AttackDef* OriginalAttackDef() const; // the first of the chain
    base::Identity Turn() const { return turn; } // the later an attack was chosen the greater
    AttackSource* Source() const { return source; } // what its damage and effects come from
    Ref<AttackSource> GetSourcePostAttack() const; // the same for damage that is dealt after its end
    FormationCharacter* Character() const { return character; }
    OstvarsGameController& Controller() const { return controller; }
    const AnimationSequencesDef& GetAnimationSequences() const;

    bool IsRegularHeroAttack() const { return isRegularHeroAttack; } // the hero's turn has come, no ability started it
    bool IsUltimate() const;
    bool IsBaseAttack() const;
    bool CountsForBUD() const { return countsForBUD; }
    bool IsAsyncAttack = false; // beside the hero's current attack

    // Its targets
    MonsterTargetSource* TargetSource() const;

    // Deals damage to one of them. Without an amount it is a hit that deals none.
    DamageResult DamageMonsterTarget(
        TargetInfo*, std::optional<Quad> amount, std::int32_t numUniqueHits, Projectile* = nullptr);
    DamageResult DamageMonsterTarget(
        MonsterTarget*, std::optional<Quad> amount, std::int32_t numUniqueHits, const HitOptions& = {});
    void ShowMonsterHit(TargetInfo*, std::int32_t numUniqueHits);
    Quad BonusDamageWithPopup(
        bool separatePopup, MonsterTarget&, Quad, const PopTextInfo&, float delay, Projectile* = nullptr);
    // Announces damage, so that others leave a doomed monster alone. Keep the result in TargetInfo::QueuedDamage; none
    // if there is nothing to announce.
    Ref<QueuedDamageToken> QueueDamage(
        TargetInfo&, Quad amount, std::int32_t numUniqueHits, Target* source, std::optional<double> seconds = {});
    Ref<QueuedDamageToken> QueueDamage(
        MonsterTarget*, Quad amount, std::int32_t numUniqueHits, Target* source, std::optional<double> seconds = {});

    // Its damage
    Quad OriginalBaseAttackDamage() const; // before modifiers
    Quad CalculatedDamage() const; // after them, when it started
    std::optional<Quad> OverrideAttackDamage;
    Quad TotalDamage() const { return totalDamage; } // dealt so far
    std::int32_t TotalHits() const;
    void OverrideStun(float seconds, std::int32_t graphicID); // 0 seconds: none; graphic below 1: the usual one
    static Quad GetBonusDamage(OstvarsGameController*, Hero*, AttackDef&, Quad damage, const Json* data = nullptr);

    // Its results
    const Dictionary<Ref<MonsterTarget>, HitType>& HitMonsters() const; // in the order of the first hits
    MonsterList GetHitMonsters() const; // the monsters that are still there
    const Set<Ref<MonsterTarget>>& CritMonsters() const;
    const Set<Ref<MonsterTarget>>& StunnedMonsters() const;
    const Set<Ref<MonsterTarget>>& KilledMonsters() const;
    std::int32_t HitMonsterCount() const;
    std::int32_t CritMonsterCount() const;
    std::int32_t KilledMonsterCount() const;
    bool HasAttackHit(const MonsterTarget&) const;
    std::optional<HitType> GetHitType(const MonsterTarget&) const; // none if it wasn't hit
    bool HasAnyCrits() const;
    bool WasMonsterCrit(const Monster&) const;
    void AddCritMonsterTarget(MonsterTarget&);
    ArmorHitStatus GetArmorHitStatus(const MonsterTarget&) const;
    bool BrokeAtLeastOneArmor() const;
    bool FailedToBreakAtLeastOneArmor() const;
    bool HadAnyMisses = false;
    bool Legacy_HadAnyCrits = false;

    // How often a key with a chance acts in this attack, 0 for not at all. Rolled once for each attack;
    // ResetCheckedEffects makes it roll again, between parts of an attack.
    std::int32_t CheckShouldApplyEffect(
        EffectKey&, Monster* = nullptr, Symbol chanceKey = "chance"_sym, ChanceBuff = {});
    void ResetCheckedEffects();
    static bool CheckShouldApplyEffectInDescription(EffectKey&, Hero*, AttackDef&, Symbol chanceKey);
    // Whether the limits of the effect allow one more on the monster. `existing` gets the number that it has.
    static bool ShouldApplyAttackEffect(OstvarsGameController&, HeroAttackInstance*, IEffectSource*, EffectDef&,
        Monster&, std::int32_t* existing = nullptr);
    // Makes and applies the effect; none if it was refused.
    static Effect* AddAttackBasedEffectToTarget(OstvarsGameController&, EffectDef&, Monster*, IEffectSource*,
        IEffectOwner& target, const AttackEffectOptions& = {});

    void KeepInUse(); // each call needs one of FinishedUse
    void FinishedUse(bool clearAllRefs = false);
    bool HasRefs() const;

    // For the character and its animation. After Start the callback comes exactly once; false: it has come already.
    static HeroAttackInstance& GetNewAttack(
        OstvarsGameController&, FormationCharacter&, Hero&, AttackDef&, bool isRegularHeroAttack, TargetsCallback = {});
    bool Start(AttackCallback, std::optional<Quad> damage = {});
    void AnimationSequenceFinished(AttackFrameSequence&);
    Event<void(HeroAttackInstance&, AttackFrameSequence&)> OnAnimationSequenceFinished;
    void AttackAnimationFinished(bool finished); // exactly once for each start

private:
    struct Hit;
    class Pool;
    // Something that happens to a monster once in an attack: an effect key, a frame sequence's effect, the stun.
    using Feature = std::pair<base::Identity, std::int32_t>;

    // Its way
    void Init(FormationCharacter&, Hero&, AttackDef&, bool isRegularHeroAttack, TargetsCallback);
    void InitNextInChain(AttackDef&, bool chooseDifferentTargets);
    void MakeTargetSource(Monsters except);
    void MakeSource();
    bool StartInternal(std::optional<Quad> damage);
    void ApplyStartEffects();
    void DecideStun();
    Quad ReplaceAttack(Quad damage);
    AttackDef* FindReplacement(std::int32_t id) const;
    void ReplaceAttackBy(AttackDef&, Monsters except);
    AnimationMaker FindAnimation() const;
    void ReturnToFormation();
    void ReturnedToFormation(bool finished);
    void MakeCallback(bool started, bool finished);
    void Release();
    void MonsterDamaged(ActiveCampaignData&, Quad attempted, Quad actual, Hero*, HeroAttackInstance*);
    void SetupTargetEffect(Effect&, Hero* owner);
    Ref<AttackSource> GetSourceWith(IEffectSource* additional) const;
    bool Acts(EffectKey&);
    bool ActsOnMonster(EffectKey&);

    // Hits
    void TakeSnapshots(Hit&);
    bool Misses(Monster*);
    void Miss(Hit&);
    void RollCrit(Hit&, std::optional<CritInstance>&);
    void IncreaseDamage(Hit&);
    void IncreaseDamageByTarget(Hit&);
    Quad GetDamageFactorAgainst(Monster&, EffectKey&);
    void RemoveKeysUntilAttack(Monster&);
    void Strike(Hit&, std::optional<CritInstance>&);
    void AddDots(Hit&);
    void AfterStrike(Hit&);
    void DecideHitStun(Hit&);
    void ApplyStun(Hit&);
    void DealBonusDamage(Hit&);
    void ApplyCritEffects(Hit&);
    void RecordHit(Hit&);
    Quad DealBonus(MonsterTarget&, Quad, const PopTextInfo&, Projectile*);
    static Quad GetMonsterBonusDamage(OstvarsGameController&, Hero&, Monster&, AttackDef&, Quad damage);
    void DoMonsterHitEffects(MonsterHitMode, Hit&);
    void DoSequenceHitEffects(MonsterHitMode, Hit&);
    bool MeetsRequirements(const std::vector<std::string>&, const Hit&) const;
    void AddHitEffect(EffectKey&, MonsterTarget&);
    bool IsAttackingHero(const MonsterTarget&) const;
    float GetBuffedStunLength(float seconds) const;
    std::int32_t Roll(EffectKey&, Monster*, Symbol chanceKey, ChanceBuff);
    bool SetApplied(Feature, const MonsterTarget&); // false if it was before
    bool HasApplied(Feature, const MonsterTarget&) const;

    OstvarsGameController& controller;
    FormationCharacter* character = nullptr;
    Hero* hero = nullptr;
    AttackDef* attackDef = nullptr;
    AttackDef* originalAttackDef = nullptr;
    base::Identity turn{};
    Ref<AttackSource> source;
    Ref<MonsterTargetSource> targets;
    TargetsCallback chooseTargets;
    AttackCallback callback;
    std::int32_t uses = 0;
    bool isRegularHeroAttack = false;
    bool countsForBUD = false;
    bool appliedStartEffects = false;

    Quad originalBaseAttackDamage;
    Quad calculatedDamage;
    Quad totalDamage;
    Quad damageMultByDistance = 1;
    std::int32_t totalHits = 0;
    bool baseDoesStun = false;
    float stunLength = 0;
    std::int32_t stunGraphicID = 0;
    std::optional<std::int32_t> randomMonsterEffectIndex; // drawn for all hits of the attack

    Dictionary<Ref<MonsterTarget>, HitType> hitMonsters;
    Set<Ref<MonsterTarget>> stunnedMonsters;
    Set<Ref<MonsterTarget>> critMonsters;
    Set<Ref<MonsterTarget>> killedMonsters;
    Dictionary<Ref<MonsterTarget>, Quad> totalledMonsterDamage;
    Dictionary<Ref<MonsterTarget>, ArmorHitStatus> armorHitStatus;
    Dictionary<base::Identity, std::int32_t> rolled; // how often each key acts
    Monster* rollingFor = nullptr;
    Set<std::pair<Feature, base::Identity>> applied; // to whom
    Dictionary<std::pair<std::string, base::Identity>, Ref<Effect>> strongestEffects; // by effect string and owner
};

}
