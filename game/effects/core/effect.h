#pragma once

#include "base/slab_vector.h"
#include "base/subscriptions.h"
#include "game/battle/formation/forward.h"
#include "game/battle/forward.h"
#include "game/battle/heroes/forward.h"
#include "game/defs/forward.h"
#include "game/defs/i_ostvars_object.h"
#include "game/effects/collection/amount_function.h"
#include "game/effects/forward.h"
#include "game/names.h"

namespace engine
{
class SimpleTimer;
}

namespace game
{

// The bonuses that an effect's keys get, one for each index or one for all. A multiplicative set starts at 1 and
// multiplies, an additive one starts at 0 and adds.
class EffectBonusHandler : public base::Object
{
public:
    // `output` is the value chain that fills the set.
    static Ref<EffectBonusHandler> GetMultiplicativeBonusSet(bool useIndexes, Symbol output);
    static Ref<EffectBonusHandler> GetAdditiveBonusSet(bool useIndexes, Symbol output);
    EffectBonusHandler(Quad base, bool useIndexes, Symbol output);
    Ref<EffectBonusHandler> Clone() const;
    Symbol Output() const { return output; }

    Quad GetBonus(std::int32_t index = 0) const; // the static bonus included
    bool SetBonus(std::int32_t index, Quad); // true if it changed
    // Without an index, all indexes that have a bonus.
    void AddBonus(Quad, std::optional<std::int32_t> index = {});
    void MultBonus(Quad, std::optional<std::int32_t> index = {});

    // Given from outside, combined with the bonus of every index.
    Quad GetStaticBonus() const { return staticBonus; }
    void SetStaticBonus(Quad value) { staticBonus = value; }
    void ClearStaticBonus() { staticBonus = base; }
    void Clear();
    Quad Base() const { return base; } // without any bonus
    bool HasNone() const; // the static bonus aside

private:
    template <class F>
    void Change(std::optional<std::int32_t> index, const F& change);

    Quad base;
    bool useIndexes;
    Symbol output;
    Quad staticBonus;
    Dictionary<std::int32_t, Quad> bonuses; // by index
};

// A running effect: one definition, granted by one source, in one party. Whoever makes it keeps a Ref, calls
// CheckRequirementsAndApply, and UnApplyDestroy at the end; after RemoveOnFinish it may drop the Ref.
//
// Its sources are split by subject: effect.cpp (source, owner, applying and ending), effect_bonuses.cpp (with times,
// stacks and caps), effect_listeners.cpp (requirements and retargeting) and effect_texts.cpp.
class Effect : public base::Object, public IOstvarsObject
{
public:
    // Applies nothing. Without a SetOwner before the first apply the effect has no owner.
    Effect(OstvarsGameController*, IEffectSource*, EffectDef*, IEffectOwner* defaultTarget = nullptr,
        bool isUserActionEffect = false);

    // Applies it when its requirements hold, and watches them from now on.
    void CheckRequirementsAndApply();
    void UnApply(UnapplyReason = UnapplyReason::Removed); // may be applied again
    void UnApplyDestroy(); // also stops watching the requirements
    // The effect ends itself when its last key is gone; at once if it is active without keys.
    void RemoveOnFinish();
    // Now if it is applied, else once after the next apply.
    void CallbackOnApplyEffects(Callback<void()>);
    Event<void(Effect&)> OnUnapplied; // at the end of every UnApply

    bool EffectActive() const { return effectActive; }
    bool MeetsRequirements() const;
    bool IsRemoveOnFinish() const;
    bool IsUserActionEffect = false;
    bool RequiresActiveOwner = true; // false: its keys count whatever state the owner is in
    bool OverrideRequirementChecks = false; // requirements always hold
    bool BlockedFromDuplication = false; // not copied when formation abilities are

    EffectDef& Def() const { return *def; }
    IEffectSource* Source() const { return source; }
    void UpdateSource(IEffectSource*); // refused while its keys are applied
    bool IsEffectFromUpgrade() const;
    Hero* Owner() const { return owner; } // the hero whose ability it is, or none
    void SetOwner(Hero*);
    FormationSlot* GetOwnerFormationSlot() const; // the owner's, else the default target if it is a slot, else none
    IEffectOwner* DefaultTarget() const { return defaultTarget; }
    OstvarsGameController* Controller() const { return controller; }
    ActiveCampaignData* ActiveCampaign() const;
    Formation* GetFormation() const;
    Symbol PoolName() const; // tells the kind of source

    // The handlers of the definition's keys, in its order. Only the "replace_upgrade" ability exchanges entries.
    base::SlabVector<Ref<EffectKeyHandler>>& EffectKeyHandlers();
    EffectKeyHandler& BaseEffectKey() const; // the first; every effect has one
    EffectKeyHandler* GetEffectKeyAtIndex(std::int32_t) const; // none outside the list
    EffectKeyHandler* GetEffectKeyByKey(Symbol key) const; // the first of that name, or none
    // All its keys on targets. Copy the list if the walk may remove keys.
    const base::SlabVector<EffectKey*>& AllOwnedEffectKeys() const;
    std::vector<IEffectOwner*> GetAllTargets() const; // each once
    static bool KeysAreMatching(const EffectKeyHandler&, const EffectKeyHandler&); // same definition and index

    // Targets
    bool HasArrows() const; // formation abilities draw arrows to their targets
    Event<void()> OnRetargeted;
    void UpdateAdditionalEffects(); // also when its targets change
    void FireRetargeted();
    void ReceiveAllFormationAbilitiesRequestsRetarget();
    Set<Weak<EffectKey>>& InversionSources(); // keys that invert its targeting
    bool IsTargetingInverted() const; // an odd number of them

    // Amounts
    Quad GetSampleEffectAmount() const; // of the first key, 0 without keys
    Quad BaseAmountForTargets = 1; // a factor
    Quad EffectCap() const { return effectCap; } // of every key's amount; -1 for none
    std::int32_t Count() const { return count; } // how often the source counts, 1 at first
    void SetCount(std::int32_t);
    Event<void()> OnCountChanged;
    // The amounts of all its keys pass through it. Make it with Bind<&X::Calculate>(this), so that it can be removed.
    void AddAdditionalCalculation(AmountFunction);
    void RemoveAdditionalCalculation(const AmountFunction&);
    void RefreshKeyValues();

    // Bonuses
    EffectKeyCollection*
    EffectBonuses() const; // collection that strengthens the effect: the source's at first, or none
    void SetEffectBonuses(EffectKeyCollection*);
    Quad GetBonusMult(std::int32_t index = 0) const;
    Quad GetBonusAdditive(std::int32_t index = 0) const;
    Quad GetStaticBonusMult() const;
    Quad GetStaticBonusAdditive() const;
    void SetStaticBonusMult(std::optional<Quad>); // none: back to 1
    void SetStaticBonusAdditive(std::optional<Quad>); // none: back to 0
    void CalculateBonus(bool userAction); // reads them anew
    Event<void()> OnBonusesChanged;
    // Fill sets for code that has a definition but no running effect; true if any changed.
    static bool FillBonusDictionaries(OstvarsGameController*, EffectDef&, IEffectOwner* bonusOwner,
        std::span<EffectBonusHandler* const> sets, Callback<bool(EffectKey&)> filter = {});
    static bool CheckBonusUpdate(OstvarsGameController*, IEffectOwner* bonusOwner, std::int32_t index,
        EffectBonusHandler&, Callback<bool(EffectKey&)> filter, const EffectKeyQueryParams* = nullptr);

    // Time and stacks
    bool HasTimer() const;
    std::int32_t TimeRemaining() const; // seconds
    void SetTimeRemainingOverride(std::optional<std::int32_t>); // shown instead
    void SetEffectTime(float seconds); // of all its keys
    void SetEffectTimeStack(EffectKeyTimeStacking);
    double StaticEffectTimeBuff() const; // a factor
    void SetStaticEffectTimeBuff(double);
    double GetBuffedEffectTime(double seconds) const;
    EffectStacks* GetEffectStacks() const { return effectStacks; } // shared by all keys; most effects have none
    std::optional<std::int64_t> GetNumStacks() const;
    std::int64_t GetBuffedMaxStacks(std::int64_t base) const;
    Event<void()> OnMaxStacksUpdated;

    // For key parameters that grow with a level.
    Weak<IEffectLevelSource> LevelSource;
    Ref<LevelGrowth> EffectLevelGrowth;

    // Texts
    std::string Name() const;
    void SetName(std::string_view); // replaces what stands behind "$"
    std::string OwnerName() const; // the overriding name, else the owner's, else empty
    void OverrideOwnerName(std::string_view);
    std::string GetNameForTargetHero(Hero&) const;
    std::string GetDescription() const;
    std::string GetOutgoingEffectDescription(Hero* target, bool shortForm) const;
    std::string GetActiveDescriptionForHero(Hero&, bool shortForm) const; // of what that hero receives
    bool ShouldActiveDescriptionUseOutgoingDescription(Hero&) const;
    EffectBuffType GetBuffOrDebuffOn(IEffectOwner&) const;
    void SetCustomDescriptionString(std::string_view);
    Json& CustomDescriptionData(); // values for its placeholders; at first the definition's
    bool DescriptionUpdateOnAmountUpdate = false;
    void FireDescriptionUpdated(); // call it after any change that the description shows
    Event<void(Effect&)> OnDescriptionUpdated;

    // Only for its key handlers and keys
    void AddOwnedEffectKey(EffectKey&);
    void RemoveOwnedEffectKey(EffectKey&);
    void ChildEffectKeyActivated();
    void ChildEffectKeyDeactivated();
    template <class F>
    void WhileWalkingKeys(const F& walk) // meanwhile the effect doesn't end itself
    {
        ++openWalks;
        try {
            walk();
        } catch (...) {
            --openWalks;
            throw;
        }
        EndWalk();
    }

    // Every effect from its first CheckRequirementsAndApply to its UnApply.
    static std::int32_t NumActiveEffects();
    static std::int32_t EnsureAllEffectsRemoved(); // the result is how many were left

    base::Object& AsObject() override { return *this; }
    Effect* AsEffect() override { return this; }

private:
    // Life
    void SetSource(IEffectSource*);
    bool CheckCanApply();
    bool IsDisabledByRules() const;
    bool ReflectsStun(IEffectOwner& target) const;
    void Evaluate(ApplyReason);
    bool AskRequirements(std::int32_t& checkAgainSeconds);
    void TellOfSwitch();
    void ApplyEffects(ApplyReason);
    void ApplyHandlers(ApplyReason);
    void UnapplyHandlers(UnapplyReason);
    void ShowAsDisabled(bool);
    void RemoveEffects(UnapplyReason);
    void RemoveActiveEffects();
    void End(UnapplyReason, bool forGood);
    void EndWalk();
    void EndIfFinished();
    void EvaluateInWalk(ApplyReason);
    void GlobalTimerHit();
    void UpdateDisplay(bool userAction);
    FormationSlot* OverridingSlot() const;

    // Listening for changes after which it checks its requirements, or looks for other targets
    void AddListeners();
    void RemoveListeners();
    void RemoveRequirementListeners();
    void AddRetargetListeners();
    void ListenForRequirement(const EffectRequirement&);
    void ListenToSlots(const EffectRequirement&);
    void ListenToHeroOn(FormationSlot&, bool escortsToo = true);
    void AskAgain();
    void SourceMayHaveDied(ActiveCampaignData&, Hero&);
    void TrackedEffectChanged(ActiveCampaignData&, Effect&);
    void OwnerBenchedChanged(ActiveCampaignData&, Hero&);
    void HeroSlotChanged(ActiveCampaignData&, Hero&);
    void UpgradePurchased(ActiveCampaignData&, UpgradeDef&);
    void FeatChanged(std::int32_t heroID, std::int32_t slotID, std::int32_t featID);
    void AbilityScoreChanged(std::int32_t heroID, Symbol score);
    bool IsHeroInFormation(std::int32_t heroID) const;
    void Retarget();

    // Bonuses
    void BindBonuses(EffectKeyCollection*);
    void AddBonusListeners();
    void BonusChanged(EffectKeyCollection&, EffectKey&);
    void MaxStacksUpdated();
    void UpdateBonus(bool userAction);
    EffectBonusHandler& EnsureBonusMult() const;
    EffectBonusHandler& EnsureBonusAdditive() const;
    void SetStaticBonus(EffectBonusHandler&, std::optional<Quad>);
    void UpdateCap();
    void SetUpAdditionalEffect(Symbol buffKey, Symbol effectKey, const std::vector<IEffectOwner*>& targets);

    // Texts
    void AddLevelsTo(EffectDescription&) const;
    Quad OutgoingMultipliers() const;
    bool HasOwnDescription() const;
    const Json& DescriptionInUse() const;
    const Json& DescriptionDataInUse() const;
    std::vector<EffectKey*> KeysToDescribe(Hero&, bool incoming) const;
    std::string DescribeKeyOn(Hero&, EffectKey&, bool shortForm) const;
    std::string DescribeAdditiveBonuses(Hero*) const;
    std::string DescribeBonusesAndTime(Hero*, bool forceShowBonus, bool shortForm, bool incoming) const;
    std::string DescribeBonuses(Hero*, bool forceShowBonus, bool shortForm, bool incoming) const;
    std::string DescribeTimeRemaining(Hero*) const;
    const EffectKey* FindTimedKey(Hero&) const;

    const Ref<EffectDef> def;
    OstvarsGameController* const controller;
    Weak<IEffectSource> source;
    Ref<base::Object> keptSource; // one that was made for this effect
    Weak<Hero> owner;
    Weak<IEffectOwner> defaultTarget;
    mutable Symbol poolName; // found out at the first question

    base::SlabVector<Ref<EffectKeyHandler>> handlers;
    base::SlabVector<EffectKey*> ownedKeys; // owned by their handlers
    std::int32_t openWalks = 0; // over its lists of keys
    std::int32_t liveKeys = 0; // keys that lie on targets
    std::int32_t count = 1;
    Set<Weak<EffectKey>> inversionSources;
    std::vector<AmountFunction> additionalCalculations;

    bool effectActive = false;
    bool handlersApplied = false;
    bool meetsRequirements = false;
    bool evaluating = false;
    bool removeOnFinish = false;
    bool shownAsDisabled = false; // among the abilities that its owner receives
    std::vector<Callback<void()>> afterApply;
    bool listens = false; // to what its requirements depend on
    base::Subscriptions listeners;
    base::Subscriptions retargetListeners; // they stay when the requirements are asked again
    std::vector<Ref<EffectStackWatcher>> stackWatchers;
    Ref<engine::SimpleTimer> recheckTimer;
    Ref<EffectApplyTimer> globalTimer;
    Ref<EffectStacks> effectStacks;

    Weak<EffectKeyCollection> effectBonuses;
    base::Subscriptions bonusListeners;
    mutable Ref<EffectBonusHandler> bonusMult; // both are made when something strengthens the effect
    mutable Ref<EffectBonusHandler> bonusAdditive;
    Quad effectCap = -1;
    double staticEffectTimeBuff = 1;
    std::optional<std::int32_t> timeRemainingOverride;
    Dictionary<Symbol, std::vector<Ref<Effect>>> additionalEffects; // by the key that asks for them

    std::string name = "test";
    std::string overrideOwnerName;
    Json customDescription; // a text or a dictionary; nothing: the definition's
    std::optional<Json> customDescriptionData;
};

}
