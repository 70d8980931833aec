#pragma once

#include "base/slab_vector.h"
#include "base/small_list.h"
#include "game/battle/forward.h"
#include "game/battle/heroes/forward.h"
#include "game/defs/forward.h"
#include "game/effects/collection/amount_function.h"
#include "game/effects/collection/effect_key_names.h"
#include "game/effects/collection/effect_key_range.h"
#include "game/effects/forward.h"
#include "game/effects/keys/effect_key_application_group.h"
#include "game/names.h"

namespace game
{

enum class PartyDistanceMode { DistanceToParty, DistanceFromParty };

// The effect keys on one owner, which has it as a field. It also sees the keys of its parents: a hero's parent is his
// slot, a slot's the campaign data, a monster's the area. It owns each key together with the other collections that
// took it. Only ActiveCampaignData adds and removes keys.
class EffectKeyCollection : public base::Object
{
public:
    using KeyCallbacks = ActionList<void(EventCallbackType, Symbol key, EffectKeyCollection& holder)>;

    EffectKeyCollection(ActiveCampaignData*, IEffectOwner*, EffectKeyCollection* parent = nullptr);

    // Keys in the order they were added, its own before its parents'. Without a query every key counts.
    bool HasEffect(Symbol key, ParentMode) const;
    EffectKeyRange GetEffectsByKey(Symbol key, ParentMode parents, const EffectKeyQueryParams* query = nullptr) const
    {
        const bool isThere = SeenNames(parents).Contains(EffectKeyNames::NumberOf(key)); // nearly always it isn't
        return isThere ? AskForKey(key, parents, query) : EffectKeyRange();
    }
    EffectKeyRange GetEffectsForOutput(
        Symbol chain, ParentMode parents, const EffectKeyQueryParams* query = nullptr) const
    {
        const bool isThere = SeenNames().Contains(EffectKeyNames::FindChain(chain).Number); // usually not
        return isThere ? AskForChain(chain, parents, query) : EffectKeyRange();
    }
    EffectKeyRange GetEffectsForOutput(
        std::span<const EffectKeyApplicationGroup* const>, ParentMode, const EffectKeyQueryParams* = nullptr) const;
    EffectKeyRange GetEffectKeysFromEffectDef(const EffectDef&, ParentMode, bool includeHiddenEffectKeys = false) const;
    EffectKeyRange GetEffectKeysFromEffect(const Effect&, ParentMode) const;
    std::vector<EffectKey*> GetAllEffectKeys(ParentMode) const;
    // The first of all that passes, or none.
    template <class Test>
    EffectKey* FindEffectKey(ParentMode parents, const Test& test) const
    {
        for (const EffectKeyCollection* holder = this; holder; holder = holder->parent) {
            for (std::size_t place = 0; place < holder->places.Count(); ++place)
                for (const Ref<EffectKey>& key : holder->lists[place].keys)
                    if (test(*key))
                        return key;
            if (parents == ParentMode::DontIncludeParents)
                break;
        }
        return nullptr;
    }

    // False if neither this collection nor one above it has a key of the group. This is the usual case, and a fast way
    // out.
    bool MayHaveAny(const EffectKeyApplicationGroup& group) const
    {
        return group.Names.MeetsWithin(SeenNames(), group.NamesPart);
    }
    EffectKey* FindEffectKeyOfUpgrade(std::int32_t upgradeID) const; // the first that comes from it, parents' too

    // The input after all keys of that name, or after a whole value chain. Without keys or chain it comes back as it
    // is.
    Quad GetEffectKeyValue(
        Symbol key, Symbol amountKey, Quad input, EffectKeyCombineMode, const EffectKeyQueryParams&) const;
    Quad GetEffectChainValue(Symbol chain, Quad input, const EffectKeyQueryParams& query) const
    {
        const EffectKeyNames::Chain about = EffectKeyNames::FindChain(chain);
        const bool mayChange = !about.HasValue || SeenNames().Contains(about.Number); // usually not
        return mayChange ? RunChain(chain, input, query) : input;
    }
    Quad ProcessValueWithEffectGroups(
        std::span<const EffectKeyApplicationGroup* const>, Quad input, const EffectKeyQueryParams&) const;

    // Tells when keys of one name, or of one value chain, are added or removed. The method may take
    // (EventCallbackType, Symbol key, EffectKeyCollection& holder).
    template <auto Method>
    void AddCallback(Symbol keyOrChain, base::BoundMethod<Method> listener)
    {
        CallbacksOf(keyOrChain).Add(listener);
    }
    template <auto Method>
    void RemoveCallback(Symbol keyOrChain, base::BoundMethod<Method> listener)
    {
        CallbacksOf(keyOrChain).Remove(listener);
    }

    // The same for all keys. Parents' keys are told too: compare `holder` if only its own count.
    ActionList<void(EffectKeyCollection& holder, EffectKey&)> EffectKeyAdded;
    ActionList<void(EffectKeyCollection& holder, EffectKey&)> EffectKeyRemoved;
    ActionList<void(EffectKeyCollection& holder, EffectKey&)> EffectKeyAmountChanged;
    ActionList<void(EffectKeyCollection& holder, EffectKey&, Symbol event, const Json& data)> EffectKeyCustomEvent;
    // A key was added, removed or changed that may strengthen the owner's effects. An owner may have many, and each hit
    // changes keys: effects listen to this event only.
    ActionList<void(EffectKeyCollection& holder, EffectKey&)> StrengthChanged;
    Callback<void()> OnHeroStatusChanged; // a hero whose effects have keys here died, revived, was benched …

    IEffectOwner* Owner() const { return owner; }
    EffectKeyCollection* Parent() const { return parent; }
    void SetParent(EffectKeyCollection*, Tell = Tell::Listeners);
    bool IsParentOfOrEqual(const EffectKeyCollection*) const;
    bool Active() const { return active; }
    void SetActive(bool value); // an inactive one has no values and hides its parents
    void Init(ActiveCampaignData*, EffectKeyCollection* parent); // empties it for another use
    void Remove(); // forgets listeners by name, keys and parent

    // For campaign data and keys
    bool AddEffectKey(EffectKey&, OstvarsGameController*); // false: it only prolonged a key that was there
    void RemoveEffectKey(EffectKey&);
    void ClearEffectKeys();
    void FireCallbacksForAllLocalEffectKeys(); // as if each had just been added
    void FireEffectKeyAmountChanged(EffectKey&);
    void FireEffectKeyCustomEvent(EffectKey&, Symbol event, const Json& data);

    // The combined values of value chains are kept, so call these before anybody asks again: when the amounts of such
    // keys may have changed, or when something has changed that many depend on, as the state of a hero.
    static void ValuesChanged(Symbol key);
    static void ValuesChanged();
    static void LivesChanged(); // call it when a hero dies or revives
    void ValuesChangedHere(Symbol key); // only those that this collection holds
    bool SeesMultipliers() const; // keys that change the amounts of others
    bool SeesBonuses() const; // keys that strengthen effects

    // Value chains
    static bool EffectInChain(Symbol key, Symbol chain);
    static EffectKeyCombineMode GetCombineMode(Symbol key, Symbol chain, EffectKeyCombineMode fallback);
    static EffectKeyCombineMode GetCombineModeGuessChain(Symbol key, EffectKeyCombineMode fallback);
    static Dictionary<Symbol, double>& EffectKeyBonusCaps(); // filled when key definitions are read

    // The functions that data name in "amount_func" and "stack_func"
    static AmountFunction GetAmountFunctionByName(Symbol); // an unknown one changes nothing
    static bool IsAmountFunctionMultiplicative(Symbol);
    static StackFunction GetStackFunctionByName(Symbol); // empty if there is none, or if it doesn't count stacks
    static bool IsStackFunctionUserActionDependent(Symbol);
    static Quad GetStackAmount(
        EffectKey&, const EffectKeyQueryParams&, IEffectOwner*, Quad amount, ActiveCampaignData*);
    static Quad CountHeroes(EffectKey*, const EffectKeyQueryParams&, IEffectOwner*, Quad amount, ActiveCampaignData*);
    static Quad CountThulvaranceStacks(
        EffectKey*, const EffectKeyQueryParams&, IEffectOwner*, Quad amount, ActiveCampaignData*);
    static Quad DistanceFromPartyValue(
        Monster&, OstvarsGameController&, PartyDistanceMode, Quad amount, const Json& keyData);
    static Quad MultAmount(Quad percent, double count); // 10 %, three times, is 33.1 %
    static Quad MultAmounts(std::span<const Quad> percents); // 0 for none

    static std::size_t DebugNumEffectKeys(); // in all collections

private:
    friend class EffectKeyRange::Iterator;

    // The keys of one name. Lists stay when they are empty, since their names come back.
    struct KeyList {
        Symbol name;
        base::SlabVector<Ref<EffectKey>> keys;
    };
    // Counts for DebugNumEffectKeys, also when its collection ends.
    struct KeyCount {
        KeyCount() = default;
        KeyCount(const KeyCount&) = delete;
        ~KeyCount() { Change(-own); }
        void Change(std::int32_t by);
        std::int32_t own = 0;
    };
    enum class What : std::uint8_t { Added, Removed, AmountChanged, CustomEvent };
    struct Change {
        What what;
        EffectKeyCollection& holder;
        EffectKey& key;
        Symbol event = {};
        const Json* data = nullptr;
    };

    KeyCallbacks& CallbacksOf(Symbol keyOrChain) { return callbacks[keyOrChain]; }
    void TellByName(EventCallbackType, Symbol key, EffectKeyCollection& holder);
    void TellAll(const Change&);
    void ParentChanged(const Change&);
    using HeldKeys = base::SmallList<std::pair<EffectKeyCollection*, EffectKey*>, 32>;
    void FindKeysNotSharedWith(const EffectKeyCollection* other, HeldKeys& found);
    bool IsListenedTo() const;

    const KeyList* FindList(Symbol key) const;
    KeyList& EnsureList(Symbol key);
    bool ProlongsOther(EffectKey&);
    static void ReportTooMany(const EffectKey&);

    EffectKeyRange Ask(ParentMode, const EffectKeyQueryParams*) const;
    EffectKeyRange AskForKey(Symbol, ParentMode, const EffectKeyQueryParams*) const;
    EffectKeyRange AskForChain(Symbol, ParentMode, const EffectKeyQueryParams*) const;
    bool HoldsAny(const EffectKeyNames&, EffectKeyNames::Part, ParentMode) const;

    // Names of all keys in this collection and above it, with their chains. Names of removed keys may remain. Most
    // lookups find nothing and end here.
    const EffectKeyNames& SeenNames() const
    {
        if (seenChanges != allSeenChanges)
            UpdateSeen();
        return seen;
    }
    const EffectKeyNames& SeenNames(ParentMode parents) const
    {
        return parents == ParentMode::IncludeParents ? SeenNames() : names;
    }
    void UpdateSeen() const;
    void SeesName(Symbol);
    void ForgetSeen();

    // Values. They see the parents up to the first that isn't active.
    const EffectKeyCollection* NextForValues(const EffectKeyQueryParams&) const;
    bool MaySee(std::uint32_t name, const EffectKeyQueryParams&) const;
    bool MaySee(const EffectKeyNames&, EffectKeyNames::Part, const EffectKeyQueryParams&) const;
    Quad RunChain(Symbol, Quad input, const EffectKeyQueryParams&) const;
    class Combination;
    using Member = EffectKeyApplicationGroup::Member;
    void Combine(const Member&, Combination&, const EffectKeyQueryParams&) const;
    std::optional<Quad> Combine(const EffectKeyApplicationGroup&, const EffectKeyQueryParams&) const;

    // The combined value of a group's keys under the controller's usual query. Keys whose amounts may change without an
    // event are left out, and are computed each time.
    static constexpr std::uint64_t lost = ~0ull; // no number of changes
    struct Kept {
        const EffectKeyApplicationGroup* group = nullptr;
        std::uint64_t changes = 0;
        std::optional<Quad> value;
        std::vector<std::uint16_t> others; // members of the group
        std::uint32_t timesLost = 0; // by changes of keys that only this collection sees
        std::uint64_t lives = 0; // the count of deaths and revivals when the value was computed
        base::SlabVector<std::pair<Weak<Hero>, bool>> alive; // the heroes who own the keys, and whether each was alive
    };
    // The last value that went through the groups of a chain, and its result.
    using Groups = std::span<const EffectKeyApplicationGroup* const>;
    struct KeptResult {
        Groups groups;
        std::uint64_t changes = 0; // of all groups
        Quad input;
        Quad output;
    };
    Quad ProcessKept(Groups, Quad input, const EffectKeyQueryParams&) const;
    bool IsWhollyKept(const EffectKeyApplicationGroup&, const EffectKeyQueryParams&) const;
    std::optional<Quad> CombineKept(const EffectKeyApplicationGroup&, const EffectKeyQueryParams&) const;
    static bool IsUpToDate(Kept&);
    void Refresh(std::size_t place, const EffectKeyQueryParams&) const;
    void RememberLives(const Member&, Kept&, const EffectKeyQueryParams&) const;
    void ForgetKept();
    bool AreSteady(const Member&, bool mayBeMultiplied, const EffectKeyQueryParams&) const;

    void TrackHeroStatus(Hero*);
    void UntrackHeroStatus(Hero*);
    void HeroStatusChanged();

    ActiveCampaignData* campaign;
    IEffectOwner* owner;
    Weak<EffectKeyCollection> parent;
    bool active = true;
    mutable std::uint64_t seenChanges = 0; // allSeenChanges when `seen` was last completed
    mutable EffectKeyNames seen;
    EffectKeyNames names; // of its own keys
    static inline std::uint64_t allSeenChanges = 1; // grows when a parent sees another name
    Dictionary<Symbol, std::uint32_t> places; // in `lists`
    base::SlabVector<KeyList> lists; // those behind places.Count() only keep their room
    KeyCount count;
    mutable base::SlabVector<Kept> kept;
    mutable base::SlabVector<KeptResult> keptResults;
    ActionList<void(const Change&)> children; // collections that see these keys too
    Dictionary<Symbol, KeyCallbacks> callbacks;
    Dictionary<Weak<Hero>, std::int32_t> trackedHeroes; // how many keys here are of their effects
};

}
