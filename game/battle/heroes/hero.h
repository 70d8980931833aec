#pragma once

#include "base/object.h"
#include "game/app/forward.h"
#include "game/battle/formation/forward.h"
#include "game/battle/forward.h"
#include "game/battle/heroes/forward.h"
#include "game/defs/battle/overlay_def.h"
#include "game/defs/effects/i_effect_owner.h"
#include "game/defs/effects/i_effect_source.h"
#include "game/defs/forward.h"
#include "game/effects/forward.h"
#include "game/effects/keys/source_grouped_effect_key_tracker.h"
#include "game/names.h"
#include "game/rules/forward.h"
#include "game/user/forward.h"
#include "game/visuals/forward.h"

namespace game
{

class AdditionalAttackDelay : public base::Object
{
public:
    AdditionalAttackDelay(float delay, bool nextAttackOnly);
    float Delay = 0; // seconds
    bool NextAttackOnly = false;
    // Once, when an attack used it up. Held by Ref by hero and maker.
    Callback<void(AdditionalAttackDelay&)> OnRemoved;
};

struct HPOptions {
    bool HealthOverrides = true;
    bool AsIfUnbenched = true;
    bool RecursiveBonuses = true;
    bool Buffs = true;
};

// One for each definition, made by the account's hero handler; an escort belongs to its slot and ends with its area. In
// at most one party at a time; without a controller no slot, no attacks, figures of 0. Who and where.
class Hero : public base::Object, public IEffectOwner, public IEffectSource
{
public:
    HeroDef& Def() const;
    HeroType Type() const;
    bool IsEscort() const;
    bool Owned = false;
    bool Inited() const; // in play
    AnimationSequencesDef& AnimationFrames() const; // its own, write overrides there
    void SetOverrideHeroName(std::string_view); // empty: its own name
    std::int32_t ActiveGameInstanceId = 0; // below 1: in no party
    OstvarsGameController* Controller() const;
    ActiveCampaignData* ActiveCampaign() const;
    const EffectKeyQueryParams* ControllerQueryParams() const;
    FormationSlot* Slot() const; // none when benched
    FormationSlot* AsFormationSlot() override;
    std::int32_t SlotID() const;
    std::int32_t SlotColumn() const;
    std::int32_t SaveSlotID() const;
    void SetOverrideSaveSlotID(std::optional<std::int32_t>);
    const std::vector<FormationSlot*>& AdjSlots() const;
    bool Benched() const;
    bool InitTimeWillBeInFormation() const;
    void ClearInitTimeWillBeInFormationFlag();
    Event<void(Hero&)> OnStatusChanged; // blocked or free

    // --- Life; called by the account, its party and the formation only

    explicit Hero(HeroDef&);
    void ReadUserData(const Json&);
    Json GetSaveData() const;
    void MarkAsDirty();
    bool SaveDataDirty = false;
    void Init(std::optional<std::int64_t> secondsSinceLastSave);
    // Health below 1: invincible.
    void InitEscort(std::int32_t health, std::vector<EffectDef*> effects, std::int32_t attackID);
    void SetGameInstance(QuellaneGameInstance&, bool isInitTime);
    void SetGameInstanceByID(std::int32_t id, bool isInitTime, std::optional<std::int32_t> level = {});
    void SetControllerNotInInstance(OstvarsGameController&, bool isInitTime);
    void InitActive(bool initTimeWillBeInFormation, bool isInitTime);
    void InitInactive(bool initTime, bool clearInstanceId, std::int32_t atLevel);
    void ClearFromActiveInstance(std::int32_t atLevel);
    void Remove(bool fullClearForGameReset);
    void Update(float elapsed);
    void SlotUpdated(FormationSlot*);
    void HeroBeingBenched();
    void AreaTransitionDone();
    void RemoveOverlaysForInstance(UserInstanceData&);

    // --- Level and upgrades

    std::int32_t Level() const; // 0: not bought
    void SetLevel(std::int32_t);
    void SetLevel(QuellaneGameInstance&, std::int32_t); // binds and initialises one of level 0 first
    std::int32_t SoftCapLevel() const;
    Quad GetCostOfLevelUpAtLevel(std::int32_t level, const GameRules&) const;
    Quad LevelCost(const GameRules&);
    Quad FutureLevelCost(std::int32_t levels, const GameRules&) const;
    Quad GetLevelCost(QuellaneGameInstance&, std::int32_t levels, const GameRules&) const;
    // Nothing when the gold doesn't cover it all.
    void BulkLevelUp(
        QuellaneGameInstance&, std::int32_t levels, bool fireEvents, bool obtainUpgradesToo, bool forceMax);
    const Set<std::int32_t>& PurchasedUpgradeIDs() const;
    bool IsUpgradePurchased(std::int32_t) const;
    std::int32_t NumPurchasedUpgrades() const;
    bool CanPurchaseUpgrade(QuellaneGameInstance&, std::int32_t id) const;
    UpgradeDef* UpgradeById(QuellaneGameInstance&, std::int32_t id);
    bool IsAnyUpgradePositional() const;
    static bool IsUpgradeReachable(UpgradeDef&);
    // Without a caller, build it last.
    Ref<LevelUpProperties> GetLevelUpInformation(
        std::int32_t levels, bool includeAdvancedStats, const GameRules&, std::optional<Quad> gold) const;
    std::vector<UpgradeDef*> GetAllUpgradesOrdered(QuellaneGameInstance&) const;
    std::vector<UpgradeDef*> GetAvailableUpgrades(QuellaneGameInstance&) const;
    std::vector<UpgradeDef*> GetPurchasedUpgrades(QuellaneGameInstance&) const;
    std::vector<UpgradeDef*> GetNextUpgrades(QuellaneGameInstance&) const; // several: a choice
    std::vector<UpgradeDef*> GetUpgradesWithTips(QuellaneGameInstance&) const;
    std::vector<UpgradeDef*> PathUpgrades(QuellaneGameInstance&);
    std::vector<UpgradeDef*> GetTooltipUpgradesInRange(
        QuellaneGameInstance&, std::int32_t startingLevel, std::int32_t levels) const;
    std::vector<UpgradeDef*> GetNextXLockedUpgrades(std::int32_t range) const;
    // Levels gained, levels from one to the next.
    std::pair<std::int32_t, std::int32_t> GetProgressToNextUpgrade(QuellaneGameInstance&) const;
    // Buys them, may open the dialog.
    bool AddUpgradesInLevelRange(std::int32_t startingLevel, std::int32_t levels, bool ignoreAutoChoice);
    void UnlockUpgrade(std::int32_t id, QuellaneGameInstance&);
    std::vector<UpgradeDef*> GetChosenSpecializationUpgrades() const;
    void RedoSpecializationChoices();
    void UpgradeSpecializationSelected(UpgradeDef&, const std::vector<UpgradeDef*>& choices, std::int32_t startingLevel,
        std::int32_t levels, bool ignoreAutoChoice);
    void SetLastHeroSpecializationId();
    void ClearLastHeroSpecializationId();
    bool IsStillAtSpecialization(std::int32_t level) const;
    // Empty when none is active.
    std::vector<Effect*> GetEffectsForUpgradeId(std::int32_t id, bool includeInactive = false) const;
    EffectKeyHandler* GetUpgradeEffectKeyHandler(std::int32_t id, std::optional<std::int32_t> index = {}) const;
    EffectStacks* GetUpgradeEffectStacks(std::int32_t id, std::optional<std::int32_t> index = {}) const;

    // --- Health

    double Health() const; // below 0: seconds until it is back
    double MaxHealth() const;
    double HealthPercent() const; // 0 to 1
    double GetMaxHealthIfAlive() const;
    double TemporaryHP() const;
    std::int32_t EscortHealth = 0;
    bool Alive() const; // also every invincible escort
    bool IsInvincible() const;
    bool ShouldAppearDead() const;
    double HPAtLevel(std::int32_t level, HPOptions = {});
    double HPAtCurrentLevel(HPOptions = {});
    // An attack;. From monsters use the slot's DamageHero.
    TakeDamageInfo TakeDamage(double, IEffectSource*, HeroDamageType, Projectile* = nullptr, bool popDamage = true);
    // No reductions, negative hurts, 0 kills.
    void ChangeHealthBy(double, bool canReviveIfDead, IEffectSource*, bool popDamageText, bool ignoreTempHP = false);
    void SetHealth(double); // capped by the rules; at 0 dead, but nobody hears of a death
    double HealHealth(double);
    double HealHealthFromSource(double, Effect* from); // the heal after modifiers, also what was too much
    double HealHealthFromSource(double, Hero* from);
    void PerformedHeal(Hero& target, double, double counted); // on the healer
    void RestoreHealth(bool areaTransitionHeal); // full, revives
    void Injure(double seconds);
    void KillHero(bool canReviveIfDead, IEffectSource* = nullptr); // listeners of HeroPreKilled may still save it
    // Only when it is more than now.
    bool ActivateTemporaryHP(double, IEffectSource*, Callback<void()> whenRemoved = {}, bool playDefaultGraphic = true);
    void RemoveTempHP(double);
    void AppearDead();
    void CancelAppearDead(); // counted
    void AddInvincibilitySource(base::Object&);
    void RemoveInvincibilitySource(base::Object&);
    void AddDot(DamageOverTimeData&, Monster* source, double damage);
    void PopSlotText(const PopTextInfo&);
    void DisablePopText(Symbol);
    void EnablePopText(Symbol);
    bool IsPopTextEnabled() const;
    std::int32_t GetValdrunsHealedSince() const; // whom it healed lately
    Event<void(Hero&, double change)> HealthChanged;
    Event<void(Hero&, double now, double max, IEffectSource*)> TempHPChanged;
    Event<void(Hero&)> OnHeroAliveStatusChanged;
    Event<void(Hero&)> OnMaxHealthUpdated;
    Event<void(Hero& target, double, double counted)> OnPerformedHeal;

    // --- Attacks

    AttackDef* BaseAttack() const;
    AttackDef* UltimateAttack() const;
    AttackDef* OwnAttack(std::int32_t id); // its copy, made at the first call; none for an unknown id
    const Set<Symbol>& BaseAttackDamageTypes() const;
    bool HasAttackDamageType(Symbol tag, Symbol attack) const; // "ult", else base
    bool Attacking() const;
    HeroAttackInstance* CurrentAttack() const;
    std::int32_t CurrentAttackId() const;
    AttackDef* ReadyAttack() const; // a queued ultimate first
    bool AttackReady() const;
    bool UltimateAttackEnabled = true;
    bool ForceAttackNext = false; // first in the formation until it attacked
    bool AnimationsLocked = false;
    float DefaultAlpha = 1;
    std::uint32_t PauseAttacks(AttacksPausedFlags);
    void ResumeAttacks(std::uint32_t token);
    bool BaseAttacksPaused() const;
    bool UltAttacksPaused() const;
    bool AttacksEnabled() const;
    void SetNewUltimateAttack(std::int32_t attackID, bool useSameCooldown);
    void SetUltimateAttackReady(); // if allowed
    void CatchUpUltimateTimers(float seconds);
    void UpdateBaseAttack(); // after its effects changed
    void AddAdditionalBaseAttackDelay(Ref<AdditionalAttackDelay>);
    void RemoveAdditionalBaseAttackDelay(AdditionalAttackDelay&);
    void UpdateAttackCooldown(); // after a change of these delays
    void CalculateUltimateCooldownReduction();
    float GetBaseAttackCooldownTime(bool includeFizzetOverride) const;
    CooldownChange GetGenericAttackCooldownReduction(AttackDef*, const EffectKeyQueryParams* = nullptr,
        bool includeTempEffects = true, std::optional<bool> isUltimate = {}, bool includeFizzetOverride = true) const;
    const Set<EffectKey*>& AttackAnimationChangers() const;
    CritInstance CreateCritInstance(IEffectOwner* target, std::optional<std::int32_t> attackID = {});
    Quad CritChancePercent() const;
    Quad CritDamagePercent() const;
    std::int32_t GetBuffedNumUniqueHits(std::int32_t) const;
    void AttackStarted(HeroAttackInstance&, StartParams&);
    void AttackDone(HeroAttackInstance*);
    void AttackLanded(HeroAttackInstance&, MonsterTarget&, const DamageResult&, Quad damage);
    Event<void(HeroAttackInstance&, StartParams&)> OnAttackStarted;
    Event<void(HeroAttackInstance&)> OnAttackEnded;
    // Regular attacks only.
    Event<void(HeroAttackInstance&, MonsterTarget&, const DamageResult&, Quad damage)> OnAttackLanded;
    Event<void(Hero&, AttackDef*)> AttackChanged; // its base attack
    static inline float AdminBaseAttackCooldownMultiplier = 1;
    static inline float AdminUltimateAttackCooldownMultiplier = 1;
    static inline float AdminHeroTakeDamageModifier = 1;

    // --- Damage figures

    // One use, now.
    Quad AttackDamage(AttackDef&, DamageDPSMode = DamageDPSMode::UseFieldedStatus,
        TargetsMode = TargetsMode::ForSingleTarget, ChainedAttacksMode = ChainedAttacksMode::ThisAttackOnly);
    Quad AttackDamage(AttackDef&, std::int32_t level, HeroStatParams, TargetsMode, ChainedAttacksMode);
    Quad DPS() const;
    Quad ClickDamage() const;
    Quad BaseAttackDPS() const;
    Quad ModifiedBaseAttackDPS() const; // × measured factor
    Quad StaticBaseAttackDPS() const;
    Quad UpdateStaticBaseAttackDPS();
    std::optional<Quad> InstrumentedAverageDPS() const; // none before the controller is set up
    Quad GetDPSAtLevel(std::int32_t, HeroStatParams) const;
    Quad GetClickDamageAtLevel(std::int32_t, HeroStatParams) const;
    EffectKeyQueryParams GetQueryParamsFromHeroStatParams(HeroStatParams) const;
    std::vector<Quad> GetAttackTooltipDamage(AttackDef&, bool includeChained) const; // empty for none
    void SetNeedsDPSUpdate();
    Event<void()> OnDPSChanged;
    void InstrumentHeroDamage(ActiveCampaignData&, Quad attempted, Quad actual, Hero*, HeroAttackInstance*);
    Quad GetAndClearTotalRunningDamage();
    std::int32_t GetTargetPriority() const;

    // --- Effects, stats, tags

    EffectKeyCollection& EffectKeys();
    bool CheckHasEffect(Symbol key, bool includeParents);
    const Set<Effect*>& ActiveFormationAbilities() const; // its own, given out
    const Set<Effect*>& ActivePositionalFormationAbilities() const; // that reach it
    bool IsActiveFormationAbility(Effect&) const;
    Event<void(Effect&)> OnFormationAbilityAdded;
    Event<void(Effect&)> OnFormationAbilityRemoved;
    void OutgoingEffectActivated(Effect&);
    void OutgoingEffectDeactivated(Effect&); // by Effect only
    SourceGroupedEffectKeyTracker<Effect*>& IncomingFormationAbilities();
    SourceGroupedEffectKeyTracker<Symbol>& IncomingTrackedEffects(); // by tracking name
    SourceGroupedEffectKeyTracker<UpgradeDef*>& IncomingUpgrades(); // of other heroes, the registry's
    static void RetargetAllFormationEffects(OstvarsGameController&); // once after this pass, however often asked
    static void RetargetThisFrame(OstvarsGameController&); // its callback
    std::int32_t Overwhelm() const; // attackers it holds off
    std::int32_t StatFromString(Symbol); // "str" … "age", "total_ability_score", −1 for none
    std::vector<std::int32_t> StatsFromString(Symbol, DefQueryType, bool isAllowHeroCheck = false);
    std::string StatStringFromString(Symbol, DefQueryType);
    std::string StatBonusStringFromString(Symbol);
    void OverrideAbilityScores(const std::array<std::optional<std::int32_t>, 6>&); // str, dex, con, int, wis, cha
    void ClearAbilityScoreOverrides();
    const Set<Symbol>& Tags() const;
    bool HasTag(Symbol) const;
    bool ParseTagExpression(std::string_view, bool fallback = false, bool includeDefs = true);
    void ClearTags(); // to be read anew
    std::vector<Symbol> GetAllRaces() const;
    static const Set<Symbol>& AllRaceTags();
    Symbol AlignmentTag() const; // "lawful_good"
    std::string Alignment() const;
    Symbol GetAlignmentString() const;
    std::int32_t RoleCount() const;
    std::string RoleString(std::string_view separator, std::string_view none);
    const std::vector<AffiliationDef*>& Affiliations() const;
    void AddAffiliation(base::Object& source, AffiliationDef&);
    void ClearAffiliationsFromSource(base::Object& source);

    // --- Equipment; the items are the account's

    std::span<LootDef* const> Loot() const;
    LootDef* GetLootBySlotID(std::int32_t) const;
    std::int32_t CountEquipSlotsFull() const;
    bool IsFullyEquipped() const;
    bool IsFullyEquippedWithMinimumRarity(Rarity) const;
    Rarity GetHeroMinLootRarity() const; // trash below six items
    void UpdateFullyEquipped();
    void UpdateAllowEquipment(); // by the loot handler
    double AvgILvl() const; // mean, rounded
    std::int32_t GetAverageILevels() const; // sum ÷ 6, cut
    bool HasHighestILevelsInSeat() const;
    bool HasLowestILevelsInSeat() const;
    HeroTrialsEffectSource& GetTrialsEffectSource();
    bool HasFamiliar(Symbol location) const; // "ult", else its seat

    // --- Blocked features

    bool IsBlocked(QuellaneGameInstance*) const;
    bool IsBlocked(std::int32_t partyID) const; // none: blocks for all parties
    // Source none: in all parties.
    void UpdateBlocked(QuellaneGameInstance* source, Symbol key, bool blocked, const BlockedSlotInfo*, bool onlyVisual);
    bool ShouldApplyUpgrades() const;
    bool ShouldApplyDPS() const;
    bool ShouldApplyEquipment() const;
    bool ShouldAllowUlts() const;
    bool Frozen() const;
    void RemoveAllAttackBlockingEffects();

    // --- Looks

    HeroSkinDef* SkinDef() const; // the last override, else the chosen one, none for its own look
    std::int32_t SkinID() const;
    void SetSkinID(std::int32_t to);
    bool IsUsingSkin() const;
    bool IsCurrentSkin(HeroSkinDef&) const;
    void SetHeroSkinDef(HeroSkinDef*); // also the random ones
    void TryPickRandomSkin();
    void OverrideSkinDef(Symbol key, HeroSkinDef*);
    void ClearOverrideSkinDef(Symbol key);
    std::int32_t GraphicID() const;
    std::int32_t GraphicLarge() const;
    std::int32_t PortraitGraphic() const; // of the skin, else the definition
    std::int32_t HeroGraphic() const;
    std::int32_t HeroPortraitGraphic() const; // what shows now, overrides included
    void SetOverrideHeroGraphic(std::optional<std::int32_t>);
    void SetOverrideHeroPortraitGraphic(std::optional<std::int32_t>);
    Event<void()> OnHeroGraphicChanged;
    Event<void()> OnHeroPortraitGraphicChanged;
    void SetScaleMod(Symbol key, float scale, bool instant = false, float seconds = -1, Callback<void()> = {});
    float GetScaleMod() const; // the product of all keys
    // Counts up.
    OverlayGraphic& AddOverlayGraphic(const OverlaySource&, bool sequenceFromCount = false,
        bool sequenceFromManualStacks = false, const OverlayDef& = {});
    void RemoveOverlayGraphic(const OverlaySource&); // counts down
    void RemoveOverlayGraphic(OverlayGraphic&);
    bool HasOverlayGraphic(const OverlaySource&) const;
    void OverlayUpdated(OverlayGraphic&);
    std::vector<OverlayGraphic*> OverlayGraphics() const; // those that show
    OverlaySource ShowGraphicOverlayFromData(
        const Json&, bool hasAmount, bool& shown, EffectKeyHandler* = nullptr, EffectKey* = nullptr);
    void HideGraphicOverlayFromData(
        const Json&, bool hasAmount, bool& shown, EffectKeyHandler* = nullptr, EffectKey* = nullptr);
    Event<void(OverlayGraphic&)> OnAddEffectOverlay;
    Event<void(OverlayGraphic&)> OnRemoveEffectOverlay;
    Event<void(OverlayGraphic&)> OnEffectOverlayChanged;

    base::Object& AsObject() override { return *this; }
    Hero* AsHero() override { return this; }
};

struct TakeDamageInfo {
    double Damage = 0;
    DamageReductionReason ReductionReason{};
};

struct CooldownChange {
    double Reduction = 0;
    double Mult = 1;
    std::optional<double> Override;
    std::optional<double> MaxOverride;
};

}
