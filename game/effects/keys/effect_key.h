#pragma once

#include "game/battle/forward.h"
#include "game/battle/heroes/forward.h"
#include "game/defs/forward.h"
#include "game/effects/collection/amount_function.h"
#include "game/effects/forward.h"
#include "game/names.h"

namespace game
{

// One key on one target. Owned by its handler and by every collection that took it.
class EffectKey : public base::Object
{
public:
    EffectKeyHandler& ParentEffectKeyHandler();
    Effect& ParentEffect();
    IEffectSource* Source() const; // the effect's
    Symbol Key() const;
    const Json& Data() const; // the handler's
    IEffectOwner* Target() const; // on whom
    const std::vector<Weak<IEffectOwner>>& Collections() const; // who took it, in order
    IEffectOwner* FirstCollection() const;
    OstvarsGameController* Controller() const;
    bool IsEffectKeyAdded() const;
    bool Owned() const;
    void SetOwned(bool); // counts only while its owner hero is fit
    // The amount, all bonuses in it.
    Quad GetDefaultComputedAmount(Symbol amountKey = {}, HeroMultipliers = HeroMultipliers::Included) const;
    // None: the controller's query, the first collection.
    Quad GetComputedAmount(Symbol amountKey, const EffectKeyQueryParams* query, IEffectOwner* owner,
        HeroMultipliers = HeroMultipliers::Included) const;
    std::optional<Quad> LocalAmount; // after a change call AmountUpdated
    Quad GetBaseAmount() const; // the local one, else the handler's
    // The input after this key.
    Quad GetEffectKeyValue(Quad input, const EffectKeyQueryParams* query, EffectKeyCombineMode,
        IEffectOwner* owner = nullptr, Symbol amountKey = {}, HeroMultipliers = HeroMultipliers::Included) const;
    void AmountUpdated(); // whatever its amount depends on has changed
    bool AllowForQuery(const EffectKeyQueryParams&);
    Quad BonusMult() const;
    Quad BonusAdditive() const;
    void SetBonusMult(Quad);
    void SetBonusAdditive(Quad);
    void SetBonus(Quad mult, Quad additive);
    void AddAdditionalCalculation(AmountFunction);
    void RemoveAdditionalCalculation(AmountFunction); // for this key alone
    Quad GetAdditionalCalculationsBonus() const;
    bool HasTimer() const;
    std::int32_t TimeRemaining() const; // whole seconds, rounded up, 0 without
    double GetTimeLimit() const;
    void SetTimeLimit(double seconds);
    void AddTimeLimitTime(float); // negative shortens
    bool CanAddStackTime(const EffectKey& other) const; // may itself lengthen this key's time
    bool CanAddStackTime(const EffectKeyHandler& other) const;
    void AddStackingTime(const EffectKey& other);
    EffectKeyTimeStacking TimeStackType{};
    EffectKeyAllowedStacking AllowedStacking{};
    void AddTimerAction(float period, Ref<EffectKeyTimedAction>); // runs until the key is removed
    bool BlockedByCondition() const;
    void UpdateBlockedByCondition(bool); // then AmountUpdated
    void FireCustomEvent(Symbol event, const Json& data);
    // Shared ones first, then its own; never makes one (all lookups with "create" false).
    template <class T>
    T* GetActiveEffectKeyHandler();
    template <class T>
    T& EnsureActiveEffectKeyHandler(Keeper);
    template <class T>
    void RemoveActiveEffectKeyHandler();
    // Empty for none.
    std::string GetBonusString(
        OstvarsGameController*, bool forceShowBonus, HeroMultipliers, bool shortForm, bool incoming) const;
    std::string GetStacksString() const;
    void Added();
    void Removed();
    void ForceRemove();
    void SetTarget(IEffectOwner*);
    void AddCollection(IEffectOwner&);
    void SetController(OstvarsGameController*);
    // 1 for none.
    static Quad GetHeroSpecificMultipliers(OstvarsGameController*, EffectDef&, Hero* target, Hero* owner,
        IEffectSource*, EffectKeyHandler*, bool userActionOnly = false);
    static Quad GetOutgoingMultipliers(
        OstvarsGameController*, EffectDef&, IEffectSource*, Hero* owner, bool usurpOrObserve = false);
    static Quad GetUpgradeTargetSpecificMultipliers(
        OstvarsGameController*, EffectDef&, Hero* target, Hero* source, bool userActionOnly);
    static const EffectKeyQueryParams& GetQueryParams(OstvarsGameController*, bool usurpOrObserve);
};

}
