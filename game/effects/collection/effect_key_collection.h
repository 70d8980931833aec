#pragma once

#include "game/battle/forward.h"
#include "game/defs/forward.h"
#include "game/effects/collection/amount_function.h"
#include "game/effects/forward.h"
#include "game/names.h"

namespace game
{

enum class PartyDistanceMode { DistanceToParty, DistanceFromParty };

// The keys on one owner, a field of it; also sees its parent's (campaign ← slot ← hero, area ← monster). It owns its
// keys together with others.
class EffectKeyCollection : public base::Object
{
public:
    EffectKeyCollection(ActiveCampaignData* campaign, IEffectOwner* owner, EffectKeyCollection* parent = nullptr);
    void Init(ActiveCampaignData*, EffectKeyCollection* parent); // empties it and binds it anew
    void Remove(); // forgets callbacks, keys and parent
    IEffectOwner* Owner() const;
    EffectKeyCollection* Parent() const;
    void SetParent(EffectKeyCollection*);
    bool IsParentOfOrEqual(const EffectKeyCollection*) const;
    bool Active() const;
    void SetActive(bool); // inactive, it has no values and hides its parents
    bool HasEffect(Symbol key, ParentMode) const; // without any query
    // In the order they came, own ones first.
    EffectKeyRange GetEffectsByKey(Symbol key, ParentMode, const EffectKeyQueryParams* query = nullptr) const;
    // Keys feeding a value chain.
    EffectKeyRange GetEffectsForOutput(Symbol chain, ParentMode, const EffectKeyQueryParams* = nullptr) const;
    EffectKeyRange GetEffectsForOutput(
        std::span<const EffectKeyApplicationGroup* const>, ParentMode, const EffectKeyQueryParams* = nullptr) const;
    EffectKeyRange GetEffectKeysFromEffectDef(const EffectDef&, ParentMode, bool includeHiddenEffectKeys = false) const;
    EffectKeyRange GetEffectKeysFromEffect(const Effect&, ParentMode) const;
    std::vector<EffectKey*> GetAllEffectKeys(ParentMode) const;
    // Input combined with all keys of the name, or the input (no "custom processing": nobody gives one).
    Quad GetEffectKeyValue(
        Symbol key, Symbol amountKey, Quad input, EffectKeyCombineMode, const EffectKeyQueryParams&) const;
    // Input passed through the chain; unknown chain: the input.
    Quad GetEffectChainValue(Symbol chain, Quad input, const EffectKeyQueryParams&) const;
    Quad ProcessValueWithEffectGroups(
        std::span<const EffectKeyApplicationGroup* const>, Quad input, const EffectKeyQueryParams&);
    template <auto Method>
    void AddCallback(Symbol keyOrChain, base::BoundMethod<Method> listener);
    // Method takes (EventCallbackType, Symbol key, EffectKeyCollection&); adding and removing only, amounts see below.
    template <auto Method>
    void RemoveCallback(Symbol keyOrChain, base::BoundMethod<Method> listener);
    ActionList<void(EffectKeyCollection& holder, EffectKey&)> EffectKeyAdded;
    ActionList<void(EffectKeyCollection& holder, EffectKey&)> EffectKeyRemoved;
    // Also for parents' keys, so compare holder where only own ones count.
    ActionList<void(EffectKeyCollection& holder, EffectKey&)> EffectKeyAmountChanged;
    ActionList<void(EffectKeyCollection&, EffectKey&, Symbol event, const Json& data)> EffectKeyCustomEvent;
    Callback<void()> OnHeroStatusChanged; // status of a hero whose effects have keys here
    // False: its time went to a key that is there. Campaign data only.
    bool AddEffectKey(EffectKey&, OstvarsGameController*);
    void RemoveEffectKey(EffectKey&);
    void ClearEffectKeys(); // the keys are told
    void FireCallbacksForAllLocalEffectKeys();
    void FireEffectKeyAmountChanged(EffectKey&);
    void FireEffectKeyCustomEvent(EffectKey&, Symbol event, const Json& data);
    static bool EffectInChain(Symbol key, Symbol chain);
    static EffectKeyCombineMode GetCombineMode(Symbol key, Symbol chain, EffectKeyCombineMode fallback);
    static EffectKeyCombineMode GetCombineModeGuessChain(Symbol key, EffectKeyCombineMode fallback);
    static AmountFunction GetAmountFunctionByName(Symbol); // unknown: leaves the amount as it is
    static bool IsAmountFunctionMultiplicative(Symbol);
    static StackFunction GetStackFunctionByName(Symbol); // empty for an amount function that counts nothing
    static bool IsStackFunctionUserActionDependent(Symbol);
    static Quad GetStackAmount(
        EffectKey&, const EffectKeyQueryParams&, IEffectOwner*, Quad amount, ActiveCampaignData*);
    static Quad MultAmount(Quad percent, double count); // 10 % three times is 33.1
    static Quad MultAmounts(std::span<const Quad> percents); // none: 0
    static Quad CountHeroes(EffectKey* key, const EffectKeyQueryParams& query, IEffectOwner* owner, Quad amount,
        ActiveCampaignData* campaign);
    // Called by name too.
    static Quad CountThulvaranceStacks(EffectKey* key, const EffectKeyQueryParams& query, IEffectOwner* owner,
        Quad amount, ActiveCampaignData* campaign);
    static Dictionary<Symbol, double>& EffectKeyBonusCaps(); // filled by EffectKeyDef
    static std::size_t DebugNumEffectKeys(); // in all living collections
    static Quad DistanceFromPartyValue(
        Monster&, OstvarsGameController&, PartyDistanceMode, Quad amount, const Json& keyData);
};

}
