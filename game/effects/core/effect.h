#pragma once

#include "game/battle/formation/forward.h"
#include "game/battle/forward.h"
#include "game/battle/heroes/forward.h"
#include "game/defs/forward.h"
#include "game/defs/i_ostvars_object.h"
#include "game/effects/collection/amount_function.h"
#include "game/effects/forward.h"
#include "game/names.h"

namespace game
{

// A set of bonuses. Multiplicative ones begin at 1, additive ones at 0.
class EffectBonusHandler : public base::Object
{
public:
    static Ref<EffectBonusHandler> GetMultiplicativeBonusSet(bool useIndexes, Symbol output);
    static Ref<EffectBonusHandler> GetAdditiveBonusSet(bool useIndexes, Symbol output);
    Quad GetBonus(std::int32_t index = 0) const; // GetStaticBonus
    bool SetBonus(std::int32_t index, Quad); // whether it changed
    void AddBonus(Quad, std::optional<std::int32_t> index = {});
    void MultBonus(Quad, std::optional<std::int32_t> index = {}); // without an index all that are stored
    Quad GetStaticBonus() const;
    void SetStaticBonus(Quad);
    void Clear();
    Ref<EffectBonusHandler> Clone() const;
};

// A live effect: one definition, one source, one party. Its maker holds a Ref and ends it with UnApplyDestroy; one with
// RemoveOnFinish may be forgotten after applying.
class Effect : public base::Object, public IOstvarsObject
{
public:
    // Applies nothing; has no owner until SetOwner.
    Effect(OstvarsGameController*, IEffectSource*, EffectDef*, IEffectOwner* defaultTarget = nullptr,
        bool isUserActionEffect = false);
    EffectDef& Def() const;
    IEffectSource* Source() const;
    OstvarsGameController* Controller() const;
    ActiveCampaignData* ActiveCampaign() const;
    Formation* GetFormation() const;
    IEffectOwner* DefaultTarget() const;
    Hero* Owner() const;
    void SetOwner(Hero*); // whose ability it is; set it before applying. Handlers' hero is this
    std::string OwnerName() const; // overriding name, else the owner's, else empty
    void OverrideOwnerName(std::string_view);
    std::string Name() const;
    void SetName(std::string_view); // replaces "$" texts
    Symbol PoolName() const; // "NONE" unless set
    void UpdateSource(IEffectSource*); // refused while its keys are applied
    void CheckRequirementsAndApply(); // applies it once its requirements hold, and watches them
    void UnApply(UnapplyReason = UnapplyReason::Removed); // off its targets; may be applied again
    void UnApplyDestroy(); // the same for good, listeners gone. Some handlers apply such an effect again: allowed
    // Ends itself with its last key; at once when active without keys. Call before or after applying.
    void RemoveOnFinish();
    void CallbackOnApplyEffects(Callback<void()>); // now when it is applied, else once at the next apply
    bool EffectActive() const;
    bool MeetsRequirements() const;
    bool IsRemoveOnFinish() const;
    bool HasArrows() const;
    bool IsEffectFromUpgrade() const;
    Event<void(Effect&)> OnUnapplied; // at the end of every unapply
    Event<void()> OnRetargeted;
    void FireRetargeted();
    static std::int32_t EnsureAllEffectsRemoved(); // how many were left
    static std::int32_t NumActiveEffects();
    // In the definition's order; "replace_upgrade" exchanges entries.
    std::vector<Ref<EffectKeyHandler>>& EffectKeyHandlers();
    EffectKeyHandler& BaseEffectKey(); // the first, there always is one
    EffectKeyHandler* GetEffectKeyAtIndex(std::int32_t) const; // none outside the list
    EffectKeyHandler* GetEffectKeyByKey(Symbol key) const; // first of that name or none
    // All its keys on targets; copy it when you remove some.
    const std::vector<EffectKey*>& AllOwnedEffectKeys() const;
    std::vector<IEffectOwner*> GetAllTargets() const; // slots, monsters, heroes, each once
    static bool KeysAreMatching(const EffectKeyHandler&, const EffectKeyHandler&); // same definition and index
    void ReceiveAllFormationAbilitiesRequestsRetarget(); // re-collects a formation ability's targets
    void AddOwnedEffectKey(EffectKey&);
    void RemoveOwnedEffectKey(EffectKey&);
    void ChildEffectKeyActivated();
    void ChildEffectKeyDeactivated();
    void StartIteratingKeyLists();
    void StopIteratingKeyLists(); // around walks that may remove keys
    void RefreshKeyValues();
    FormationSlot* GetOwnerFormationSlot() const; // owner's slot, else the default target as one, else none
    Set<Weak<EffectKey>>& InversionSources();
    bool IsTargetingInverted() const;
    Quad GetSampleEffectAmount() const; // first key's, 0 without keys
    EffectKeyCollection* EffectBonuses() const;
    // Whose keys strengthen it; at first the source's, none: no bonuses.
    void SetEffectBonuses(EffectKeyCollection*);
    Quad GetBonusMult(std::int32_t index = 0) const;
    Quad GetBonusAdditive(std::int32_t index = 0) const;
    void CalculateBonus(bool userAction); // refills them
    Quad GetStaticBonusMult() const;
    Quad GetStaticBonusAdditive() const;
    void SetStaticBonusMult(std::optional<Quad>);
    void SetStaticBonusAdditive(std::optional<Quad>);
    Event<void()> OnBonusesChanged;
    Event<void()> OnMaxStacksUpdated;
    void AddAdditionalCalculation(AmountFunction);
    // Every key's amount passes through; Bind<&X::Calculate>(this) is equal to itself.
    void RemoveAdditionalCalculation(AmountFunction);
    // Whether any changed.
    static bool FillBonusDictionaries(OstvarsGameController*, EffectDef&, IEffectOwner* bonusOwner,
        std::span<EffectBonusHandler* const> sets, Callback<bool(EffectKey&)> filter = {});
    static bool CheckBonusUpdate(OstvarsGameController*, IEffectOwner*, std::int32_t index, EffectBonusHandler&,
        Callback<bool(EffectKey&)> filter, const EffectKeyQueryParams* = nullptr);
    Quad EffectCap() const; // -1 for none
    Quad BaseAmountForTargets = 1;
    std::int32_t Count() const;
    void SetCount(std::int32_t);
    Event<void()> OnCountChanged;
    void SetEffectTime(float seconds);
    void SetEffectTimeStack(EffectKeyTimeStacking); // of all its keys
    double StaticEffectTimeBuff() const;
    void SetStaticEffectTimeBuff(double); // a factor
    double GetBuffedEffectTime(double seconds) const;
    std::int64_t GetBuffedMaxStacks(std::int64_t base) const;
    EffectStacks* GetEffectStacks() const; // shared by all keys, none for most
    std::optional<std::int64_t> GetNumStacks() const;
    bool HasTimer() const;
    std::int32_t TimeRemaining() const;
    void SetTimeRemainingOverride(std::optional<std::int32_t>); // seconds shown instead; tells the description
    bool RequiresActiveOwner = true;
    bool OverrideRequirementChecks = false;
    bool BlockedFromDuplication = false;
    bool IsUserActionEffect = false;
    bool DescriptionUpdateOnAmountUpdate = false;
    Weak<IEffectLevelSource> LevelSource;
    Ref<LevelGrowth> EffectLevelGrowth;
    void FireDescriptionUpdated(); // after any change that its text shows
    Event<void(Effect&)> OnDescriptionUpdated;
    Json& CustomDescriptionData(); // values for its placeholders, a copy of the definition's
    void SetCustomDescriptionString(std::string_view);
    std::string GetDescription() const;
    std::string GetOutgoingEffectDescription(Hero* target, bool shortForm) const;
    std::string GetActiveDescriptionForHero(Hero&, bool shortForm) const; // what that hero receives
    bool ShouldActiveDescriptionUseOutgoingDescription(Hero&) const;
    std::string GetNameForTargetHero(Hero&) const;
    EffectBuffType GetBuffOrDebuffOn(IEffectOwner&) const;

    base::Object& AsObject() override { return *this; }
    Effect* AsEffect() override { return this; }
};

}
