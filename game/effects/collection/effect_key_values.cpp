/*
 * Computes values from the amounts of effect keys. RunChain passes an input through the groups of
 * a chain; for each group, Combine gathers the members' amounts from this collection and its
 * parents into a Combination, whose result is then added to the value or multiplied with it. For
 * the controller's own query, results are kept per group in `kept` and per chain in `keptResults`,
 * and checked against the change counters of EffectKeyChains. Computing an amount can ask this
 * collection for other values, so places in these lists are held as indices or looked up again
 * afterwards.
 */
#include "base/log.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/effects/effect_key_def.h"
#include "game/effects/collection/effect_key_chains.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/effects/collection/effect_key_query_params.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/effect_key.h"
#include "game/effects/keys/effect_key_handler.h"

#include <numeric>

namespace game
{

namespace
{

void WarnOfNoValue()
{
    base::Log::Warning(
        "WARNING! Shouldn't query the effect value of a chain that uses EffectKeyCombineMode.NotUsed. This is only for "
        "grouping related effects!");
}

}

// One table serves all collections. A key that isn't in it has no cap.
Dictionary<Symbol, double>& EffectKeyCollection::EffectKeyBonusCaps()
{
    static Dictionary<Symbol, double> caps;
    return caps;
}

// The amounts of keys on their way into one value. Keys of one definition are combined first, since a definition may
// limit what its keys bring together; with pools, all keys of a pool.
class EffectKeyCollection::Combination
{
public:
    Combination(EffectKeyCombineMode mode, const EffectKeyQueryParams& query, IEffectOwner* owner)
        : mode(mode),
          query(query),
          owner(owner)
    {
    }

    void Add(const EffectKey& key, Symbol amountTag)
    {
        if (!key.AllowForQuery(query))
            return;
        const bool pools = mode == EffectKeyCombineMode::MultiplicativeAddPools;
        // With pools the definition stays null, otherwise the pool stays empty, so one comparison
        // serves to find parts by pool or by definition.
        const EffectKeyDef* const def = pools ? nullptr : &key.ParentEffectKeyHandler().Def();
        const Symbol pool = pools ? key.ParentEffect().PoolName() : Symbol();
        std::size_t place = parts.Count(); // the key's value may ask for other values, not for this one
        while (place > 0 && !(parts[place - 1].def == def && parts[place - 1].pool == pool))
            --place;
        // `place` is one more than the index of the part, and 0 means that none fits yet.
        if (place == 0) {
            // A new part starts with the neutral value: 1 for a product, 0 for a sum. Pools add up
            // percentages, so they start at 0 too.
            parts.Add({def, pool, mode == EffectKeyCombineMode::Multiplicative ? Quad::One : Quad::Zero});
            place = parts.Count();
        }
        Part& part = parts[place - 1];
        // The key is given the value so far and its answer replaces it, so the keys of a part
        // build on each other in the order in which they are added.
        part.value = key.GetEffectKeyValue(
            part.value, &query, pools ? EffectKeyCombineMode::Additive : mode, owner, amountTag);
    }

    // None when no key counted.
    std::optional<Quad> Result() const
    {
        if (parts.IsEmpty())
            return {};
        // Pools hold percentages: sums of 30 and 50 give 1.3 * 1.5 = 1.95. Caps apply only in the
        // other modes, since the part of a pool has no definition to look one up by.
        Quad result = mode == EffectKeyCombineMode::Additive ? Quad::Zero : Quad::One;
        for (const Part& part : parts)
            if (mode == EffectKeyCombineMode::MultiplicativeAddPools)
                result *= 1 + part.value / 100;
            else if (mode == EffectKeyCombineMode::Multiplicative)
                result *= Capped(part);
            else
                result += Capped(part);
        return result;
    }

private:
    struct Part {
        const EffectKeyDef* def;
        Symbol pool;
        Quad value;
    };

    // The cap limits the combined value of a definition, not each key. A cap of 50 turns 70 into
    // 50; for a negative definition the cap is the lower bound, so with -50 a value of -70 becomes
    // -50.
    static Quad Capped(const Part& part)
    {
        const double* const cap = EffectKeyBonusCaps().Find(part.def->Key);
        if (!cap)
            return part.value;
        return part.def->Negative ? Quad::Max(part.value, *cap) : Quad::Min(part.value, *cap);
    }

    EffectKeyCombineMode mode;
    const EffectKeyQueryParams& query;
    IEffectOwner* owner; // the owner of the collection that is asked, not of the key's holder
    base::SmallList<Part, 16> parts;
};

// An inactive parent ends the walk, so the collections above it aren't reached either.
const EffectKeyCollection* EffectKeyCollection::NextForValues(const EffectKeyQueryParams& query) const
{
    const EffectKeyCollection* const next = query.IncludeParent ? parent.Get() : nullptr;
    return next && next->active ? next : nullptr;
}

// True means only "perhaps": names may share a bit, and of the query only IncludeParent is
// respected here. The keys are put to the query later, in Combination::Add.
bool EffectKeyCollection::MaySee(std::uint32_t name, const EffectKeyQueryParams& query) const
{
    if (!SeenNames().Contains(name))
        return false;
    for (const EffectKeyCollection* holder = active ? this : nullptr; holder; holder = holder->NextForValues(query))
        if (holder->names.Contains(name))
            return true;
    return false;
}

bool EffectKeyCollection::MaySee(
    const EffectKeyNames& wanted, EffectKeyNames::Part part, const EffectKeyQueryParams& query) const
{
    if (!wanted.MeetsWithin(SeenNames(), part))
        return false;
    for (const EffectKeyCollection* holder = active ? this : nullptr; holder; holder = holder->NextForValues(query))
        if (wanted.MeetsWithin(holder->names, part))
            return true;
    return false;
}

// Starts at this collection without asking whether it is active; callers must have passed MaySee,
// which does ask.
void EffectKeyCollection::Combine(
    const Member& member, Combination& combination, const EffectKeyQueryParams& query) const
{
    if (!SeenNames().Contains(member.Number))
        return;
    for (const EffectKeyCollection* holder = this; holder; holder = holder->NextForValues(query)) {
        const std::uint32_t* const place
            = holder->names.Contains(member.Number) ? holder->places.Find(member.Key) : nullptr;
        if (!place)
            continue;
        const std::size_t list = *place; // a copy: amounts may add lists and move `place`
        // The list and its size are looked up anew in each round, because Add computes an amount
        // and `lists` may grow and move meanwhile.
        for (std::size_t i = 0; i < holder->lists[list].keys.size(); ++i)
            combination.Add(*holder->lists[list].keys[i], member.AmountTag);
    }
}

std::optional<Quad> EffectKeyCollection::Combine(
    const EffectKeyApplicationGroup& group, const EffectKeyQueryParams& query) const
{
    if (!MaySee(group.Names, group.NamesPart, query))
        return {};
    // Kept values don't record which query they were computed for, so they serve just one: the
    // controller's own, recognized by its address. An equal copy of it takes the plain way below.
    if (group.IsKept && query.Controller && &query == &query.Controller->ControllerQueryParams())
        return CombineKept(group, query);
    Combination combination(group.InternalCombineMode, query, owner);
    for (const Member& member : group.EffectKeysWithAmountTags)
        if (SeenNames().Contains(member.Number)) // usually only a few of the chain's keys exist
            Combine(member, combination, query);
    return combination.Result();
}

// --- Kept values

void EffectKeyCollection::ValuesChanged(Symbol key)
{
    EffectKeyChains::Instance().KeysChanged(key);
}

void EffectKeyCollection::ValuesChanged()
{
    EffectKeyChains::Instance().AllChanged();
}

void EffectKeyCollection::LivesChanged()
{
    EffectKeyChains::Instance().LivesChanged();
}

// Children read the keys of their parents, so with children the change is reported to the table
// for everyone, as it is for a key among the multipliers. Otherwise it is enough to mark the
// results of this collection that have the name.
void EffectKeyCollection::ValuesChangedHere(Symbol key)
{
    const std::uint32_t number = EffectKeyNames::NumberOf(key);
    if (!children.IsEmpty() || EffectKeyChains::Instance().Multipliers().Contains(number))
        return ValuesChanged(key);
    for (Kept& value : kept)
        if (value.group->Names.Contains(number)) {
            // The count tells a Refresh that is still running that its value was lost on the way;
            // `changes` alone wouldn't, since Refresh overwrites it at the end.
            value.changes = lost;
            ++value.timesLost;
        }
    for (KeptResult& result : keptResults)
        if (std::ranges::any_of(result.groups, [number](const auto* group) { return group->Names.Contains(number); }))
            result.changes = lost;
}

std::optional<Quad> EffectKeyCollection::CombineKept(
    const EffectKeyApplicationGroup& group, const EffectKeyQueryParams& query) const
{
    if (!query.Controller->Inited())
        return {}; // no key counts yet
    // An index rather than a reference: Refresh computes amounts, which may append to `kept` and
    // move its elements.
    std::size_t place = 0;
    while (place < kept.size() && kept[place].group != &group)
        ++place;
    // A new entry starts as lost, so IsUpToDate refuses it and it is computed right away.
    if (place == kept.size())
        kept.push_back({.group = &group, .changes = lost});
    if (!IsUpToDate(kept[place]))
        Refresh(place, query);

    const std::optional<Quad> value = kept[place].value;
    if (kept[place].others.empty())
        return value;
    Combination others(group.InternalCombineMode, query, owner);
    for (std::size_t i = 0; i < kept[place].others.size(); ++i) // an amount may ask for other values here
        Combine(group.EffectKeysWithAmountTags[kept[place].others[i]], others, query);
    const std::optional<Quad> changing = others.Result();
    // The kept part and the freshly computed part make up the group together; if one of them is
    // none, the other stands alone. For products, 1.2 kept and 1.5 changing give 1.8. With pools
    // nothing is split: either part holds all members.
    if (!value || !changing)
        return value ? value : changing;
    return group.InternalCombineMode == EffectKeyCombineMode::Additive ? *value + *changing : *value * *changing;
}

// Heroes die and revive often. The value changes only if one of them owns a key in it.
bool EffectKeyCollection::IsUpToDate(Kept& value)
{
    const EffectKeyChains& chains = EffectKeyChains::Instance();
    const std::uint64_t changes = chains.ChangesOf(*value.group), lives = chains.ChangesOfLives();
    if (value.changes == changes)
        return true;
    // If both counters grew by the same amount, nothing but lives has changed. Kept at changes 10
    // and lives 4, the value may still hold at 13 and 7, but not at 13 and 6. Then the remembered
    // heroes decide: one that is gone or whose state differs makes the value stale.
    const bool onlyLives = value.changes != lost && changes - value.changes == lives - value.lives;
    if (!onlyLives || std::ranges::any_of(value.alive, [](const auto& known) {
            return !known.first || known.first->Alive() != known.second;
        }))
        return false;
    // The counters are brought forward, so the next question ends at the first comparison.
    value.changes = changes;
    value.lives = lives;
    return true;
}

// Notes each hero once, with its present state. Keys aren't put to the query first, so a dead hero
// is noted as well and its revival will be noticed.
void EffectKeyCollection::RememberLives(const Member& member, Kept& value, const EffectKeyQueryParams& query) const
{
    for (const EffectKeyCollection* holder = this; holder; holder = holder->NextForValues(query))
        if (const KeyList* const list = holder->names.Contains(member.Number) ? holder->FindList(member.Key) : nullptr)
            for (const Ref<EffectKey>& key : list->keys)
                if (Hero* const hero = key->CountsWith(); hero
                    && std::ranges::find(value.alive, hero, [](const auto& known) { return known.first.Get(); })
                        == value.alive.end())
                    value.alive.emplace_back(hero, hero->Alive());
}

// Splits the members that are present into steady ones, whose combined value is kept, and
// `others`, which CombineKept computes for each question. Lives are remembered only for the steady
// ones, as the others are never taken from the kept value.
void EffectKeyCollection::Refresh(std::size_t place, const EffectKeyQueryParams& query) const
{
    const EffectKeyApplicationGroup& group = *kept[place].group;
    const std::uint64_t changes = EffectKeyChains::Instance().ChangesOf(group); // before: amounts may change others
    const std::uint32_t timesLost = kept[place].timesLost;
    const std::span<const Member> members = group.EffectKeysWithAmountTags;
    kept[place].lives = EffectKeyChains::Instance().ChangesOfLives();
    kept[place].alive.clear();
    kept[place].others.clear();
    base::SmallList<std::uint16_t, 32> present; // of some sixty names, a hero has a few
    const bool mayBeMultiplied = SeesMultipliers();
    for (std::uint16_t i = 0; i < members.size(); ++i) {
        if (!SeenNames().Contains(members[i].Number) || !MaySee(members[i].Number, query))
            continue;
        present.Add(i);
        if (!AreSteady(members[i], mayBeMultiplied, query))
            kept[place].others.push_back(i);
    }
    // Keys of one pool add up, whatever their names.
    if (group.InternalCombineMode == EffectKeyCombineMode::MultiplicativeAddPools && !kept[place].others.empty()) {
        // One unsteady member therefore moves all of them to `others`. A steady 10 and a changing
        // 20 in one pool must give 1.3; combined apart they would give 1.1 * 1.2 = 1.32.
        kept[place].others.resize(members.size());
        std::iota(kept[place].others.begin(), kept[place].others.end(), std::uint16_t(0));
    }
    Combination combination(group.InternalCombineMode, query, owner);
    for (const std::uint16_t member : present)
        if (std::ranges::find(kept[place].others, member) == kept[place].others.end()) {
            RememberLives(members[member], kept[place], query);
            Combine(members[member], combination, query);
        }
    kept[place].value = combination.Result();
    // If the entry was lost while its amounts were computed, it stays lost and the next question
    // computes it again. Otherwise it gets the counter read at the start, so a change counted
    // meanwhile makes it stale as well.
    kept[place].changes = kept[place].timesLost == timesLost ? changes : lost;
}

// One unsteady key in one holder is enough to make the member unsteady. Keys that the query would
// refuse are asked too.
bool EffectKeyCollection::AreSteady(const Member& member, bool mayBeMultiplied, const EffectKeyQueryParams& query) const
{
    for (const EffectKeyCollection* holder = this; holder; holder = holder->NextForValues(query))
        if (const KeyList* const list = holder->names.Contains(member.Number) ? holder->FindList(member.Key) : nullptr)
            for (const Ref<EffectKey>& key : list->keys)
                if (!key->IsSteady(mayBeMultiplied))
                    return false;
    return true;
}

// Keeps one result for each chain, that of the latest input. After 100 gave 130, another 100 is
// answered without running the groups as long as no counter moved; an input of 120 runs them and
// replaces the result.
Quad EffectKeyCollection::ProcessKept(Groups groups, Quad input, const EffectKeyQueryParams& query) const
{
    std::uint64_t changes = 0; // each of them only grows, so the sum tells of any change
    for (const EffectKeyApplicationGroup* const group : groups)
        changes += EffectKeyChains::Instance().ChangesOf(*group);
    // A chain is recognized by the address of its groups, so the span must point to the lasting
    // list and not to a temporary copy.
    const auto ofGroups = [groups](const KeptResult& result) { return result.groups.data() == groups.data(); };
    auto known = std::ranges::find_if(keptResults, ofGroups);
    if (known != keptResults.end() && known->changes == changes && known->input == input)
        return known->output;

    const Quad output = ProcessValueWithEffectGroups(groups, input, query);
    // An amount that must be computed anew for each question would be frozen in the output, so the
    // result is kept only if no group has one.
    if (!std::ranges::all_of(groups, [&](const auto* group) { return IsWhollyKept(*group, query); }))
        return output;
    known = std::ranges::find_if(keptResults, ofGroups); // amounts may have asked for other values here
    if (known == keptResults.end())
        known = keptResults.insert(known, KeptResult());
    *known = {groups, changes, input, output};
    return output;
}

// A group without visible names adds nothing to the output and so doesn't stand in the way. Any
// other needs an entry in `kept` that is current and has no `others`; a group that isn't IsKept
// never gets one.
bool EffectKeyCollection::IsWhollyKept(const EffectKeyApplicationGroup& group, const EffectKeyQueryParams& query) const
{
    if (!MaySee(group.Names, group.NamesPart, query))
        return true;
    const auto value = std::ranges::find(kept, &group, &Kept::group);
    return value != kept.end() && value->others.empty()
        && value->changes == EffectKeyChains::Instance().ChangesOf(group);
}

Quad EffectKeyCollection::GetEffectKeyValue(
    Symbol key, Symbol amountKey, Quad input, EffectKeyCombineMode mode, const EffectKeyQueryParams& query) const
{
    if (mode == EffectKeyCombineMode::NotUsed) {
        WarnOfNoValue();
        // Zero, not the input, unlike the cases below in which no key counts.
        return 0;
    }
    const std::uint32_t name = EffectKeyNames::NumberOf(key);
    if (name == 0 || !MaySee(name, query))
        return input;
    Combination combination(mode, query, owner);
    Combine(Member{key, amountKey, name}, combination, query);
    const std::optional<Quad> combined = combination.Result();
    if (!combined)
        return input;
    // With an input of 100, an additive 20 gives 120, and so does a factor of 1.2. The other modes
    // have already made a factor of their amounts.
    return mode == EffectKeyCombineMode::Additive ? input + *combined : input * *combined;
}

Quad EffectKeyCollection::RunChain(Symbol name, Quad input, const EffectKeyQueryParams& query) const
{
    const EffectKeyChain& chain = *EffectKeyChains::Instance().Find(name);
    // Most of the work is spared here when no key of the chain is in sight. Chains with HasValue
    // false don't take this exit, so a group with NotUsed still warns and gives 0.
    if (chain.HasValue && !MaySee(chain.Names, chain.NamesPart, query))
        return input;
    // Compared by address, as for single groups, because `keptResults` doesn't record the query
    // either.
    const bool isUsual = query.Controller && &query == &query.Controller->ControllerQueryParams();
    return isUsual && chain.Groups.size() > 1 && query.Controller->Inited()
        ? ProcessKept(chain.Groups, input, query)
        : ProcessValueWithEffectGroups(chain.Groups, input, query);
}

// Each group works on what the one before it left, so their order matters: 100 with an additive 20
// and then 50 percent gives 180, the other way round 170.
Quad EffectKeyCollection::ProcessValueWithEffectGroups(
    std::span<const EffectKeyApplicationGroup* const> groups, Quad input, const EffectKeyQueryParams& query) const
{
    Quad value = input;
    for (const EffectKeyApplicationGroup* const group : groups) {
        if (group->OutputCombineMode == EffectKeyCombineMode::NotUsed) {
            WarnOfNoValue();
            // Groups that follow go on from this zero and may still add to it.
            value = 0;
            continue;
        }
        const std::optional<Quad> combined = Combine(*group, query);
        if (!combined)
            continue;
        // Custom processing sees the combined amount as it is, before a sum is turned into a
        // factor.
        Quad change = group->CustomProcessing ? group->CustomProcessing(campaign, *combined) : *combined;
        if (group->OutputCombineMode == EffectKeyCombineMode::Additive) {
            value += change;
            continue;
        }
        // A sum that is to multiply is a percentage: 30 becomes 1.3. The other internal modes
        // deliver a factor already.
        if (group->InternalCombineMode == EffectKeyCombineMode::Additive)
            change = 1 + change / 100;
        value *= change;
    }
    return value;
}

// --- What the table of chains says

bool EffectKeyCollection::EffectInChain(Symbol key, Symbol chain)
{
    const EffectKeyChain* const found = EffectKeyChains::Instance().Find(chain);
    return found && EffectKeyChains::Instance().Contains(*found, key);
}

// If several groups of the chain have the key, the first one decides. The fallback serves for an
// unknown chain as well as for a key that isn't in it.
EffectKeyCombineMode EffectKeyCollection::GetCombineMode(Symbol key, Symbol chain, EffectKeyCombineMode fallback)
{
    if (const EffectKeyChain* const found = EffectKeyChains::Instance().Find(chain))
        for (const EffectKeyApplicationGroup* const group : found->Groups)
            for (const auto& member : group->EffectKeysWithAmountTags)
                if (member.Key == key)
                    return group->InternalCombineMode;
    return fallback;
}

// A key in several chains gets the mode it has in the first of them, so callers that know the
// chain should use GetCombineMode.
EffectKeyCombineMode EffectKeyCollection::GetCombineModeGuessChain(Symbol key, EffectKeyCombineMode fallback)
{
    const std::span<const Symbol> chains = EffectKeyChains::Instance().ChainsOf(key);
    return chains.empty() ? fallback : GetCombineMode(key, chains.front(), fallback);
}

}
