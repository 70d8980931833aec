#pragma once

#include "engine/core/simple_timer.h"
#include "engine/foundation/key_sources.h"
#include "engine/foundation/source_stack.h"
#include "game/app/forward.h"
#include "game/battle/formation/forward.h"
#include "game/battle/forward.h"
#include "game/battle/heroes/crit_handler.h"
#include "game/battle/heroes/forward.h"
#include "game/battle/heroes/hero_health_handler.h"
#include "game/battle/heroes/hero_scale_handler.h"
#include "game/battle/heroes/hero_trials_effect_source.h"
#include "game/defs/battle/overlay_def.h"
#include "game/defs/effects/i_effect_owner.h"
#include "game/defs/effects/i_effect_source.h"
#include "game/defs/forward.h"
#include "game/defs/heroes/animation_sequences_def.h"
#include "game/effects/forward.h"
#include "game/effects/keys/source_grouped_effect_key_tracker.h"
#include "game/names.h"
#include "game/rules/forward.h"
#include "game/user/forward.h"
#include "game/visuals/forward.h"

namespace game
{

// Makes a hero wait longer before base attacks. The hero and its maker hold it by Ref.
class AdditionalAttackDelay : public base::Object
{
public:
    AdditionalAttackDelay(float delay, bool nextAttackOnly);
    float Delay = 0; // seconds
    bool NextAttackOnly = false;
    Callback<void(AdditionalAttackDelay&)> OnRemoved; // once, when an attack has used it up
};

// Options for the health that a hero has at a level.
struct HPOptions {
    bool HealthOverrides = true;
    bool AsIfUnbenched = true;
    bool RecursiveBonuses = true; // bonuses that depend on the health of others
    bool Buffs = true;
};

struct TakeDamageInfo {
    double Damage = 0;
    DamageReductionReason ReductionReason{};
};

struct CooldownChange {
    double Reduction = 0; // seconds
    double Mult = 1;
    std::optional<double> Override;
    std::optional<double> MaxOverride;
};

// A hero of the account: one for each definition, made by the account's hero handler, and there for the whole run. It
// is in one party at a time or in none; without a party it has no controller, slot or attacks, and its figures are 0.
//
// An escort is a hero too, but its slot owns it and drops it with the area: hold it by Weak.
//
// Its sources are split by subject: hero.cpp (set-up and saving), _party (party, slot, coming into play), _levels,
// _upgrades, _damage (how much it deals), _attacks (when and with what), _health, _return_damage, _effects (keys and
// formation abilities), _tags (with affiliations, ability scores and equipment), _looks and _features (what rules,
// monsters and effects forbid).
class Hero : public base::Object, public IEffectOwner, public IEffectSource
{
public:
    explicit Hero(HeroDef&);

    HeroDef& Def() const { return def; }
    HeroType Type() const { return type; }
    bool IsEscort() const { return type != HeroType::Hero; }
    bool Owned = false; // by the account
    bool Inited() const { return inited; } // in play
    std::int32_t Level() const; // 0: not bought in this party
    void SetLevel(std::int32_t);
    void SetOverrideHeroName(std::string_view); // empty: its own name again

    // Party and place
    OstvarsGameController* Controller() const { return controller; } // or none
    ActiveCampaignData* ActiveCampaign() const; // or none
    const EffectKeyQueryParams* ControllerQueryParams() const; // or none
    FormationSlot* Slot() const; // none when benched
    bool Benched() const { return benched; }
    std::int32_t SlotID() const; // −1 for none
    std::int32_t SlotColumn() const; // −1 for none
    const std::vector<FormationSlot*>& AdjSlots() const;
    std::int32_t ActiveGameInstanceId = 0; // the party's id; below 1 for none
    Event<void(Hero&)> OnStatusChanged; // died, revived, was blocked or freed …

    // Effects
    EffectKeyCollection& EffectKeys() override { return *effects; } // its own; they see its slot's and the campaign's
    bool CheckHasEffect(Symbol key, bool includeParents) const;
    const Set<Effect*>& ActiveFormationAbilities() const; // its own
    const Set<Effect*>& ActivePositionalFormationAbilities() const; // abilities that reach this hero
    bool IsActiveFormationAbility(const Effect&) const;
    Event<void(Effect&)> OnFormationAbilityAdded;
    Event<void(Effect&)> OnFormationAbilityRemoved;
    SourceGroupedEffectKeyTracker<Effect*>& IncomingFormationAbilities();
    SourceGroupedEffectKeyTracker<Symbol>& IncomingTrackedEffects(); // by tracking name
    SourceGroupedEffectKeyTracker<UpgradeDef*>& IncomingUpgrades(); // other heroes' upgrades
    static void RetargetAllFormationEffects(OstvarsGameController&); // once after this pass, however often it is called

    // Health
    double Health() const; // below 0: so many seconds until it is back
    double MaxHealth() const;
    double HealthPercent() const; // 0 to 1
    double GetMaxHealthIfAlive() const; // also when it is dead
    double TemporaryHP() const;
    bool Alive() const { return health > 0 || type == HeroType::InvincibleEscort; }
    bool IsInvincible() const;
    bool ShouldAppearDead() const;
    double HPAtLevel(std::int32_t level, HPOptions = {}) const;
    double HPAtCurrentLevel(HPOptions = {}) const;
    // An attack on it. Attacks of monsters go through FormationSlot::DamageHero.
    TakeDamageInfo TakeDamage(double, IEffectSource*, HeroDamageType, Projectile* = nullptr, bool popDamage = true);
    double HealHealth(double); // the results say how much it was after modifiers, what was too much included
    double HealHealthFromSource(double, Effect* from);
    double HealHealthFromSource(double, Hero* from);
    void PerformedHeal(Hero& target, double amount, double counted); // tell the healer
    // Without resistances and modifiers; a negative change hurts.
    void ChangeHealthBy(double, bool canReviveIfDead, IEffectSource*, bool popDamageText, bool ignoreTempHP = false);
    void SetHealth(double); // 0 is dead, but no death is announced
    void RestoreHealth(bool areaTransitionHeal); // full health; revives
    void KillHero(bool canReviveIfDead, IEffectSource* = nullptr); // listeners of HeroPreKilled may save it
    void Injure(double seconds); // dead for that long
    // False if it has more already.
    bool ActivateTemporaryHP(double, IEffectSource*, Callback<void()> whenRemoved = {}, bool playDefaultGraphic = true);
    void RemoveTempHP(double);
    void AddDot(DamageOverTimeData&, Monster* source, double damage);
    void AddInvincibilitySource(base::Object&);
    void RemoveInvincibilitySource(base::Object&);
    void AppearDead(); // counted: as many CancelAppearDead end it
    void CancelAppearDead();
    std::int32_t GetValdrunsHealedSince() const; // how many heroes it has healed lately
    Event<void(Hero&, double change)> HealthChanged;
    Event<void(Hero&, double now, double max, IEffectSource*)> TempHPChanged;
    Event<void(Hero&)> OnHeroAliveStatusChanged;
    Event<void(Hero&)> OnMaxHealthUpdated;
    Event<void(Hero& target, double amount, double counted)> OnPerformedHeal;

    // Attacks
    AttackDef* BaseAttack() const { return baseAttack; }
    AttackDef* UltimateAttack() const { return ultimateAttack; }
    AttackDef* OwnAttack(std::int32_t id); // a copy, which play may change; none for an unknown id
    AttackDef* ReadyAttack() const; // a queued ultimate before the base attack, or none
    bool AttackReady() const;
    bool Attacking() const { return attacking; }
    HeroAttackInstance* CurrentAttack() const { return currentAttack; } // or none
    std::int32_t CurrentAttackId() const { return currentAttackId; }
    const Set<Symbol>& BaseAttackDamageTypes() const; // of its chained attacks too
    bool HasAttackDamageType(Symbol tag, Symbol attack) const; // `attack`: "ult", else the base attack
    std::uint32_t PauseAttacks(AttacksPausedFlags); // the result ends the pause
    void ResumeAttacks(std::uint32_t token);
    bool BaseAttacksPaused() const { return !baseAttackPauseTokens.IsEmpty(); }
    bool UltAttacksPaused() const { return !ultAttackPauseTokens.IsEmpty(); }
    bool AttacksEnabled() const { return attacksEnabled; }
    bool ForceAttackNext = false; // attacks before all others, once
    Event<void(HeroAttackInstance&, StartParams&)> OnAttackStarted;
    Event<void(HeroAttackInstance&)> OnAttackEnded;
    Event<void(HeroAttackInstance&, MonsterTarget&, const DamageResult&, Quad damage)> OnAttackLanded;
    Event<void(Hero&, AttackDef*)> AttackChanged; // after a change of the base attack

    void SetNewUltimateAttack(std::int32_t attackID, bool useSameCooldown);
    void SetUltimateAttackReady(); // unless something forbids it
    void CatchUpUltimateTimers(float seconds);
    void UpdateBaseAttack(); // after a change of the effects that choose it
    void AddAdditionalBaseAttackDelay(Ref<AdditionalAttackDelay>);
    void RemoveAdditionalBaseAttackDelay(AdditionalAttackDelay&);
    void UpdateAttackCooldown(); // after a change of a delay
    void CalculateUltimateCooldownReduction();
    float GetBaseAttackCooldownTime(bool includeFizzetOverride) const;
    CooldownChange GetGenericAttackCooldownReduction(AttackDef*, const EffectKeyQueryParams* = nullptr,
        bool includeTempEffects = true, std::optional<bool> isUltimate = {}, bool includeFizzetOverride = true) const;
    const Set<EffectKey*>& AttackAnimationChangers() const { return attackAnimationChangers; }
    CritInstance CreateCritInstance(IEffectOwner* target, std::optional<std::int32_t> attackID = {});
    Quad CritChancePercent() const;
    Quad CritDamagePercent() const;
    std::int32_t GetBuffedNumUniqueHits(std::int32_t) const;
    bool UltimateAttackEnabled = true;
    bool AnimationsLocked = false;
    float DefaultAlpha = 1;
    static inline float AdminBaseAttackCooldownMultiplier = 1;
    static inline float AdminUltimateAttackCooldownMultiplier = 1;
    static inline float AdminHeroTakeDamageModifier = 1;

    // Damage
    Quad DPS() const; // kept until SetNeedsDPSUpdate
    Quad ClickDamage() const;
    Quad BaseAttackDPS() const;
    Quad ModifiedBaseAttackDPS() const; // times the measured factor
    Quad StaticBaseAttackDPS() const;
    Quad UpdateStaticBaseAttackDPS();
    std::optional<Quad> InstrumentedAverageDPS() const; // measured; none before the controller is set up
    // One use of the attack, as it is now or as it would be at a level.
    Quad AttackDamage(AttackDef&, DamageDPSMode = DamageDPSMode::UseFieldedStatus,
        TargetsMode = TargetsMode::ForSingleTarget, ChainedAttacksMode = ChainedAttacksMode::ThisAttackOnly) const;
    Quad AttackDamage(AttackDef&, std::int32_t level, HeroStatParams, TargetsMode, ChainedAttacksMode) const;
    Quad GetDPSAtLevel(std::int32_t, HeroStatParams) const;
    Quad GetClickDamageAtLevel(std::int32_t, HeroStatParams) const;
    EffectKeyQueryParams GetQueryParamsFromHeroStatParams(HeroStatParams) const;
    std::vector<Quad> GetAttackTooltipDamage(AttackDef&, bool includeChained) const; // empty for none
    void SetNeedsDPSUpdate();
    Event<void()> OnDPSChanged;
    void InstrumentDamage(Quad attempted, HeroAttackInstance*); // told of each blow that it deals
    Quad GetAndClearTotalRunningDamage();
    std::int32_t GetTargetPriority() const;

    // Stats and tags
    const Set<Symbol>& Tags() const;
    bool HasTag(Symbol) const;
    bool ParseTagExpression(std::string_view, bool fallback = false, bool includeDefs = false) const;
    void ClearTags(); // the next question collects tags and affiliations anew
    std::int32_t StatFromString(Symbol) const; // "str", "dex" … "age", "total_ability_score"; −1 for an unknown one
    std::vector<std::int32_t> StatsFromString(Symbol, DefQueryType, bool isAllowHeroCheck = false) const;
    std::string StatStringFromString(Symbol, DefQueryType) const;
    std::string StatBonusStringFromString(Symbol) const;
    void OverrideAbilityScores(const std::array<std::optional<std::int32_t>, 6>&); // str, dex, con, int, wis, cha
    void ClearAbilityScoreOverrides();
    std::int32_t Overwhelm() const; // how many attackers it holds off
    std::vector<Symbol> GetAllRaces() const;
    static const Set<Symbol>& AllRaceTags();
    Symbol AlignmentTag() const; // "lawful_good"
    std::string Alignment() const; // for players
    Symbol GetAlignmentString() const;
    std::int32_t RoleCount() const;
    std::string RoleString(std::string_view separator, std::string_view none) const;
    const std::vector<AffiliationDef*>& Affiliations() const;
    void AddAffiliation(base::Object& source, AffiliationDef&);
    void ClearAffiliationsFromSource(base::Object& source);

    // Upgrades. They depend on the party that it is in or might join.
    bool IsUpgradePurchased(std::int32_t id) const;
    const Set<std::int32_t>& PurchasedUpgradeIDs() const;
    std::int32_t NumPurchasedUpgrades() const;
    bool CanPurchaseUpgrade(QuellaneGameInstance&, std::int32_t id) const;
    void UnlockUpgrade(std::int32_t id, QuellaneGameInstance&);
    // The hero's own copy of the upgrade; none for another hero's.
    UpgradeDef* UpgradeById(QuellaneGameInstance&, std::int32_t id) const;
    // Effects of an upgrade that he has. Empty or none when it isn't active.
    std::vector<Effect*> GetEffectsForUpgradeId(std::int32_t id, bool includeInactive = false) const;
    EffectKeyHandler* GetUpgradeEffectKeyHandler(std::int32_t id, std::optional<std::int32_t> index = {}) const;
    EffectStacks* GetUpgradeEffectStacks(std::int32_t id, std::optional<std::int32_t> index = {}) const;
    std::vector<UpgradeDef*> GetAllUpgradesOrdered(QuellaneGameInstance&) const;
    std::vector<UpgradeDef*> GetAvailableUpgrades(QuellaneGameInstance&) const;
    std::vector<UpgradeDef*> GetPurchasedUpgrades(QuellaneGameInstance&) const;
    std::vector<UpgradeDef*> GetNextUpgrades(QuellaneGameInstance&) const; // several if it must choose
    std::vector<UpgradeDef*> GetNextXLockedUpgrades(std::int32_t range) const;
    std::vector<UpgradeDef*> GetUpgradesWithTips(QuellaneGameInstance&) const;
    std::vector<UpgradeDef*> PathUpgrades(QuellaneGameInstance&) const;
    std::vector<UpgradeDef*> GetTooltipUpgradesInRange(
        QuellaneGameInstance&, std::int32_t startingLevel, std::int32_t levels) const;
    // Levels gained since the last upgrade, levels from there to the next.
    std::pair<std::int32_t, std::int32_t> GetProgressToNextUpgrade(QuellaneGameInstance&) const;
    bool IsAnyUpgradePositional() const;
    static bool IsUpgradeReachable(const UpgradeDef&);

    // Specializations
    std::vector<UpgradeDef*> GetChosenSpecializationUpgrades() const;
    void RedoSpecializationChoices();
    void UpgradeSpecializationSelected(UpgradeDef&, const std::vector<UpgradeDef*>& choices, std::int32_t startingLevel,
        std::int32_t levels, bool ignoreAutoChoice);
    bool IsStillAtSpecialization(std::int32_t level) const;
    void SetLastHeroSpecializationId();
    void ClearLastHeroSpecializationId();

    // Levelling up
    void SetLevel(QuellaneGameInstance&, std::int32_t); // a hero of level 0 joins that party first
    // Does nothing when the gold doesn't suffice for all levels.
    void BulkLevelUp(
        QuellaneGameInstance&, std::int32_t levels, bool fireEvents, bool obtainUpgradesToo, bool forceMax);
    // Buys the upgrades of these levels; may open the dialog of specializations.
    bool AddUpgradesInLevelRange(std::int32_t startingLevel, std::int32_t levels, bool ignoreAutoChoice);
    Quad LevelCost(const GameRules&) const; // of the next level
    Quad FutureLevelCost(std::int32_t levels, const GameRules&) const;
    Quad GetLevelCost(QuellaneGameInstance&, std::int32_t levels, const GameRules&) const;
    Quad GetCostOfLevelUpAtLevel(std::int32_t level, const GameRules&) const;
    std::int32_t SoftCapLevel() const;
    Ref<LevelUpProperties> GetLevelUpInformation(
        std::int32_t levels, bool includeAdvancedStats, const GameRules&, std::optional<Quad> gold) const;

    // Equipment. The items belong to the account.
    std::span<LootDef* const> Loot() const;
    LootDef* GetLootBySlotID(std::int32_t) const; // or none
    std::int32_t CountEquipSlotsFull() const;
    bool IsFullyEquipped() const; // in all six slots
    bool IsFullyEquippedWithMinimumRarity(Rarity) const;
    Rarity GetHeroMinLootRarity() const; // Trash unless fully equipped
    double AvgILvl() const; // the mean, rounded
    std::int32_t GetAverageILevels() const; // a sixth of the sum, cut
    bool HasHighestILevelsInSeat() const;
    bool HasLowestILevelsInSeat() const;
    void UpdateAllowEquipment();
    HeroTrialsEffectSource& GetTrialsEffectSource();
    bool HasFamiliar(Symbol location) const; // "ult", else in its seat

    // Restrictions by an adventure or an effect
    bool IsBlocked(const QuellaneGameInstance*) const; // none: in all parties
    bool IsBlocked(std::int32_t partyID) const { return wasBlocked && IsBlockedIn(partyID); }
    void UpdateBlocked(QuellaneGameInstance*, Symbol key, bool blocked, const BlockedSlotInfo*, bool onlyVisual);
    bool ShouldApplyUpgrades() const;
    bool ShouldApplyDPS() const;
    bool ShouldApplyEquipment() const;
    bool ShouldAllowUlts() const;
    bool Frozen() const;
    void RemoveAllAttackBlockingEffects();

    // Looks
    AnimationSequencesDef& AnimationFrames() const; // the hero's copy, which play may change
    HeroSkinDef* SkinDef() const; // the newest override, else the chosen skin, else none
    std::int32_t SkinID() const; // −1 for none
    void SetSkinID(std::int32_t);
    bool IsUsingSkin() const;
    bool IsCurrentSkin(const HeroSkinDef&) const;
    void SetHeroSkinDef(HeroSkinDef*); // the choice may be a random one
    void TryPickRandomSkin();
    void OverrideSkinDef(Symbol key, HeroSkinDef*);
    void ClearOverrideSkinDef(Symbol key);
    std::int32_t HeroGraphic() const; // what is shown now
    std::int32_t HeroPortraitGraphic() const;
    std::int32_t GraphicID() const; // the skin's graphic, without overrides
    std::optional<std::int32_t> GraphicOfEffect() const; // replaces it while such an effect is applied
    std::int32_t GraphicLarge() const;
    std::int32_t PortraitGraphic() const;
    std::int32_t SkinGraphic(Symbol property, std::int32_t usual) const; // of what else the skin may change
    void SetOverrideHeroGraphic(std::optional<std::int32_t>);
    void SetOverrideHeroPortraitGraphic(std::optional<std::int32_t>);
    Event<void()> OnHeroGraphicChanged;
    Event<void()> OnHeroPortraitGraphicChanged;
    float GetScaleMod() const { return scaleHandler.GetScaleMod(); } // the product of all keys
    void SetScaleMod(Symbol key, float scale, bool instant = false, float seconds = -1, Callback<void()> done = {});

    // Graphics that effects put on it. Each is counted: it shows until it was removed as often as it was added.
    OverlayGraphic& AddOverlayGraphic(const OverlaySource&, bool sequenceFromCount = false,
        bool sequenceFromManualStacks = false, const OverlayDef& = {});
    void RemoveOverlayGraphic(const OverlaySource&);
    void RemoveOverlayGraphic(OverlayGraphic&);
    bool HasOverlayGraphic(const OverlaySource&) const;
    std::vector<OverlayGraphic*> OverlayGraphics() const; // the visible overlays
    void OverlayUpdated(OverlayGraphic&);
    // The one that an effect key's data describe. `shown` is the caller's note whether it is there.
    OverlaySource ShowGraphicOverlayFromData(
        const Json&, bool hasAmount, bool& shown, EffectKeyHandler* = nullptr, EffectKey* = nullptr);
    void HideGraphicOverlayFromData(
        const Json&, bool hasAmount, bool& shown, EffectKeyHandler* = nullptr, EffectKey* = nullptr);
    void RemoveOverlaysForInstance(UserInstanceData&);
    Event<void(OverlayGraphic&)> OnAddEffectOverlay;
    Event<void(OverlayGraphic&)> OnRemoveEffectOverlay;
    Event<void(OverlayGraphic&)> OnEffectOverlayChanged;

    void PopSlotText(const PopTextInfo&);
    void DisablePopText(Symbol key); // until every key has enabled it again
    void EnablePopText(Symbol key);
    bool IsPopTextEnabled() const;

    // For the account: what is saved
    void ReadUserData(const Json&);
    Json GetSaveData() const;
    void MarkAsDirty(); // includes the hero in the next save
    bool SaveDataDirty = false;
    std::int32_t SaveSlotID() const;
    void SetOverrideSaveSlotID(std::optional<std::int32_t>);

    // For the account, its party and the formation: how it comes into play and leaves it
    void Init(std::optional<std::int64_t> secondsSinceLastSave);
    void InitEscort(std::int32_t health, std::vector<EffectDef*> effects, std::int32_t attackID); // 0: invincible
    std::int32_t EscortHealth = 0;
    void SetGameInstance(QuellaneGameInstance&, bool isInitTime);
    void SetGameInstanceByID(std::int32_t id, bool isInitTime, std::optional<std::int32_t> level = {});
    void SetControllerNotInInstance(OstvarsGameController&, bool isInitTime);
    void InitActive(bool initTimeWillBeInFormation, bool isInitTime);
    void InitInactive(bool initTime, bool clearInstanceId, std::int32_t atLevel);
    void ClearFromActiveInstance(std::int32_t atLevel);
    void Remove(bool fullClearForGameReset);
    bool InitTimeWillBeInFormation() const; // true while the party starts and is about to place the hero
    void ClearInitTimeWillBeInFormationFlag();
    void SlotUpdated(FormationSlot*);
    void HeroBeingBenched();
    void AreaTransitionDone();
    void Update(float elapsed);

    // For its attacks and effects
    void AttackStarted(HeroAttackInstance&, StartParams&);
    void AttackLanded(HeroAttackInstance&, MonsterTarget&, const DamageResult&, Quad damage);
    void AttackDone(HeroAttackInstance*);
    void OutgoingEffectActivated(Effect&);
    void OutgoingEffectDeactivated(Effect&);
    static void RetargetThisFrame(OstvarsGameController&);

    base::Object& AsObject() override { return *this; }
    Hero* AsHero() override { return this; }
    FormationSlot* AsFormationSlot() override { return Slot(); }

private:
    class Blocker;
    struct RemovedKey {
        Ref<EffectKey> Key;
        std::optional<std::int32_t> ManualStacks; // only so many of them
    };
    enum class RemoveWhen { BeforeAttack, AfterAttack };
    struct PartyUpgrades {
        std::vector<UpgradeDef*> Ordered; // by level
        std::vector<UpgradeDef*> Available; // not bought
    };
    struct SkinOverride {
        Symbol Key;
        HeroSkinDef* Skin;
    };

    void Setup(std::optional<std::int64_t> secondsSinceLastSave);
    void InitHealth(std::optional<std::int64_t> secondsSinceLastSave = {});
    Quad WithEffects(Symbol chain, Quad damage, HeroStatParams) const;
    void ReportNoParty(std::string_view operation) const; // logs it, once until the hero is in play again
    bool IsInForeground() const; // what it does may be heard

    // Party and place
    void BindTo(OstvarsGameController*, QuellaneGameInstance* told, bool isInitTime);
    void ApplyOwnEffects();
    void SetActiveSlot(FormationSlot*);
    void UnbenchHero();
    void FireSlotChanged(FormationSlot* from, FormationSlot* to);

    // Keys that act on it
    void WatchEffectKeys(EffectKeyCollection&);
    void UnwatchEffectKeys(EffectKeyCollection&);
    void EffectKeyAdded(EffectKeyCollection&, EffectKey&);
    void EffectKeyRemoved(EffectKeyCollection&, EffectKey&);
    void CheckEffectAmountChanged(EffectKeyCollection&, EffectKey&);
    enum class KeyNews : std::uint8_t { CameOrWent, AmountChanged };
    void FollowKey(EffectKey&, KeyNews);
    void EffectKeyCustomEvent(EffectKeyCollection&, EffectKey&, Symbol event);
    void UpdateOverlayOf(EffectKey&);
    void ChangeGraphicsBy(const Json& keyData, bool added);
    void ReplaceAlignment(EffectKey&, bool added);

    // Attacks
    void UpdateBaseAttackDamageTypes();
    void BaseAttackUpdated(AttackDef* before);
    void SetUltimateAttack(AttackDef*, AttackDef* before, bool useSameCooldown);
    void UpdateUltimateAttack();
    void UpdateUltimateAttackCooldown();
    void CalculateAttackCooldownReduction();
    void AddOtherBaseAttackCooldownListeners();
    void RemoveOtherBaseAttackCooldownListeners();
    void OtherHeroChanged(ActiveCampaignData&, Hero&);
    std::optional<float> FindDynamicCooldown() const;
    void CheckEffectKeyForRemoval(Symbol key, RemoveWhen, bool force);
    static void RemoveKeys(std::vector<RemovedKey>&);
    void ResetCooldownsByChance();
    void EndAsyncAttack(HeroAttackInstance&);
    std::optional<Quad> GetOneAttackTooltipDamage(AttackDef&) const;
    Quad AttackBuffedDamage(
        Quad dps, AttackDef&, double cooldown, TargetsMode, ChainedAttacksMode, const EffectKeyQueryParams&) const;
    Quad GetStaticBaseAttackDPS() const;

    // Health
    void UpdateMaxHealthEffects();
    void MaxHealthKeysChanged();
    void ClampHealth();
    void KillHeroInternal(IEffectSource*, bool canRevive);
    double HealHealthInternal(double amount, std::optional<std::int32_t> fromEffectID, IEffectSource*);
    void RegenHealth();
    void ProcEffect(EffectKey& base, const Json& procEffect, IEffectOwner& target, Hero* setOwner);
    void ValdrunHealed(Hero& target, double amount, double counted);
    void ForgetOldHeals(float elapsed);
    void TellNumberOfHeals();
    void ReportZeroHealth(std::string_view operation) const;
    void ReportStrangeHealth(std::string_view operation, std::string_view shown) const;
    void ReportHealth(std::string_view operation, std::string_view what, Symbol kind, std::int32_t most) const;
    double GetDamageModifier(HeroDamageType) const;
    bool ReturnDamage(Monster&, Projectile*, bool takesHit);
    void ShootBack(Monster&, EffectKey&, Quad amount, Symbol projectile);
    bool DealReturnedDamage(MonsterTarget&, IEffectSource*, Quad amount); // whether it killed
    void ShowReturnedHit(Monster&, const Json& keyData);
    void AddReflectingSourceMonster(Monster&, Projectile*);
    void RemoveReflectingSourceMonster(Monster&);
    void ClearReflectingSourceMonsters();

    // Upgrades
    PartyUpgrades& UpdateUpgrades(QuellaneGameInstance&) const;
    PartyUpgrades& UpgradesOf(QuellaneGameInstance&) const;
    std::vector<UpgradeDef*> FindNextUpgrades(QuellaneGameInstance&, std::int32_t& last, std::int32_t& next) const;
    void ValidateUnlockedUpgrades();
    void UnlockUpgradesInLevelRange(std::int32_t startingLevel, std::int32_t levels);
    void BuyUpgrade(UpgradeDef&);
    void AddUpgrade(UpgradeDef&, bool firstTimePurchased);
    bool WaitingOnSpecializationChoice(std::int32_t level) const;
    bool ChooseSpecializationFromSave(
        const std::vector<UpgradeDef*>& choices, std::int32_t startingLevel, std::int32_t levels);
    void ShowSpecDialog(const std::vector<UpgradeDef*>& choices, UpgradeDef* previous, std::int32_t startingLevel,
        bool ignoreAutoChoice);
    void Join(QuellaneGameInstance&);
    void LevelUp(QuellaneGameInstance&, std::int32_t levels, bool fireEvents, bool obtainUpgradesToo, bool forceMax);
    void FireLevelUpEvents(std::int32_t levels, bool isNew);
    void UpdateOutgoingAbilities();
    void ChangeUpgradeBaseAmount();
    void RetargetFormationAbilities();

    // Tags and features
    void HeroTagsEffectAddedRemoved();
    void TagsChanged();
    Set<Symbol> OwnTags() const;
    void ValidateTags() const;
    std::vector<std::int32_t> GetILevelsInSeat() const;
    std::pair<std::int32_t, std::int32_t> AbilityScoreChange(Symbol stat, bool isAllowHeroCheck) const;
    void UpdateAllowedFeatures();
    void UpdateAllowUpgrades();
    bool AnyKeyForbids(Symbol flag) const;
    bool IsBlockedIn(std::int32_t partyID) const;
    void ShowBlocker(const Blocker&);
    void CleanupNonGlobalBlockers();
    void UpdateOverwhelm();

    // Looks
    void SkinChanged();
    OverlayGraphic* FindOverlay(const OverlaySource&) const;
    OverlayGraphic& EnsureOverlay(const OverlaySource&);
    void CountUp(OverlayGraphic&);
    void ShowGreyscalePortrait(bool);
    OverlaySource UpdateOverlayFromData(
        const Json&, bool hasAmount, bool active, bool& shown, EffectKeyHandler*, EffectKey*);

    HeroDef& def;
    const Ref<HeroDef> keptDef; // of an escort nobody else keeps it
    HeroType type{};
    bool inited = false;
    bool inRemoveCall = false;
    mutable bool reportedNoParty = false;
    std::int32_t level = 0;

    OstvarsGameController* controller = nullptr;
    ActiveCampaignData* campaign = nullptr;
    bool benched = true;
    bool initTimeWillBeInFormation = false;
    bool needsSlotChangedEvent = false;
    std::int32_t slotID = -1;
    std::optional<std::int32_t> saveSlotID;
    FormationSlot* activeSlot = nullptr;
    std::vector<FormationSlot*> adjSlots;

    const Ref<EffectKeyCollection> effects;
    Set<Ref<EffectKeyCollection>> watchedEffectKeys;
    std::vector<Ref<EffectDef>> escortEffectDefs;
    std::vector<Ref<Effect>> ownEffects; // permanent ones and those of an escort
    Set<Effect*> activeFormationAbilities;
    Set<Effect*> activePositionalFormationAbilities;
    SourceGroupedEffectKeyTracker<Effect*> incomingFormationAbilities;
    SourceGroupedEffectKeyTracker<Symbol> incomingTrackedEffects;
    SourceGroupedEffectKeyTracker<UpgradeDef*> incomingUpgrades;

    mutable double health = 0; // GetMaxHealthIfAlive asks as if it lived
    double lastHealthPercent = 1;
    mutable bool maxHealthDirty = true;
    mutable double lastMaxHealth = 0;
    mutable std::optional<std::pair<std::int64_t, double>> cachedHPAtLevel; // question and answer
    double temporaryHP = 0;
    double maxTemporaryHP = 0;
    Weak<IEffectSource> lastTempHPSource;
    Callback<void()> tempHPRemoved;
    std::int32_t appearDeadCounter = 0;
    Set<Weak<base::Object>> invincibilitySources;
    Set<Symbol> popTextDisabledKeys;
    engine::SimpleTimer regenTimer;
    Ref<HeroDoTManager> dots; // made for the first one
    Dictionary<std::int32_t, float> recentHeals; // seconds until they don't count any more, by hero
    std::int32_t lastNumHeals = 0;
    Dictionary<Weak<Monster>, std::pair<std::uint32_t, std::int32_t>> reflected; // last projectile and attack

    Dictionary<std::int32_t, Ref<AttackDef>> attacks;
    AttackDef* baseAttack = nullptr;
    AttackDef* ultimateAttack = nullptr;
    bool ultimateAttackIsFromRandom = false;
    Set<Symbol> baseAttackDamageTypes;
    CooldownChange baseCooldown;
    CooldownChange ultimateCooldown;
    Set<Ref<AdditionalAttackDelay>> additionalBaseAttackDelays;
    float lastAdditionalBaseAttackDelay = 0;
    bool hasOtherBaseAttackCooldownListeners = false;
    bool attacking = false;
    std::int32_t currentAttackId = 0;
    Weak<HeroAttackInstance> currentAttack;
    Set<Weak<HeroAttackInstance>> asyncAttacks;
    std::vector<RemovedKey> removeBeforeAttack;
    std::vector<RemovedKey> removeAfterAttack;
    Set<EffectKey*> attackAnimationChangers;
    CritHandler critHandler;

    mutable Quad cachedDPS;
    mutable bool needsDPSUpdate = true;
    mutable bool inDPSCalc = false;
    Quad cachedStaticBaseAttackDPS;
    Quad totalRunningDamage;

    Dictionary<std::int32_t, Ref<UpgradeDef>> allUpgrades; // the hero's copies, which know what is bought
    mutable Dictionary<const QuellaneGameInstance*, PartyUpgrades> upgradesByParty;
    Set<std::int32_t> purchasedUpgradeIDs;
    std::vector<std::int32_t> specializationChoices; // the latest last
    Dictionary<std::int32_t, std::vector<Ref<Effect>>> effectsByUpgradeID;
    bool isAnyUpgradePositional = false;
    bool allowedUpgrades = true;
    bool inUpdateOutgoingAbilities = false;
    bool redoOutgoingAbilities = false;
    std::int32_t lastSpecializationLevelShown = 0;
    std::int32_t lastHeroSpecializationID = -1;
    mutable std::optional<std::int32_t> softCapLevel;

    mutable Set<Symbol> cachedTags;
    mutable bool cachedTagsDirty = true;
    mutable Dictionary<std::pair<std::string, bool>, bool> tagParseCache;
    engine::KeySources<AffiliationDef*> effectAffiliations;
    mutable std::vector<AffiliationDef*> cachedAffiliations;
    engine::SourceStack<Weak<base::Object>, Symbol> lawReplacements;
    engine::SourceStack<Weak<base::Object>, Symbol> goodReplacements;
    std::array<std::optional<std::int32_t>, 6> abilityScoreOverrides;
    std::int32_t overwhelm = 0;

    bool attacksEnabled = true;
    std::uint32_t nextAttackPauseToken = 0;
    Set<std::uint32_t> baseAttackPauseTokens;
    Set<std::uint32_t> ultAttackPauseTokens;
    Dictionary<std::int32_t, Dictionary<Symbol, Ref<Blocker>>> blockers; // by party, −1 for all
    bool wasBlocked = false; // at any time: most never are, and are asked in every pass

    mutable AnimationSequencesDef animationFrames;
    std::int32_t skinID = -1;
    HeroSkinDef* skin = nullptr;
    RandomSkinMode randomSkin{};
    std::vector<SkinOverride> skinOverrides;
    std::optional<std::int32_t> overrideGraphic;
    std::optional<std::int32_t> overridePortraitGraphic;
    std::optional<std::int32_t> graphicOfEffect; // before the skin's own takes its place
    Symbol overrideSkinKey;
    Dictionary<EffectKey*, bool> activeGraphicEffects; // whether their overlay shows
    Dictionary<EffectKey*, Ref<EffectKeyVisual>> effectKeyVisuals;
    std::vector<Ref<OverlayGraphic>> overlays; // hidden ones too
    HeroScaleHandler scaleHandler;
    HeroHealthHandler healthHandler;
    HeroTrialsEffectSource trialsEffectSource;
};

}
