/*
 * Walks the keys of a collection step by step and answers simple questions about them. The Ask
 * functions only fill in what to search for; the work is done by the iterator, whose first step is
 * taken in begin(). For each name that FindName gives, operator++ goes through the list of the
 * collection, then those of its parents, and Suits decides which keys are yielded. The bit sets of
 * names are tested before a list is looked up, so that a search in vain stays cheap.
 */
#include "game/effects/collection/effect_key_range.h"

#include "game/defs/effects/effect_def.h"
#include "game/defs/effects/effect_key_def.h"
#include "game/defs/heroes/upgrade_def.h"
#include "game/effects/collection/effect_key_chains.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/effect_key.h"
#include "game/effects/keys/effect_key_application_group.h"
#include "game/effects/keys/effect_key_handler.h"
#include "game/effects/keys/effect_key_params.h"

namespace game
{

// Sets `key` to the name at position `name`, or returns false when no name is left. It moves past
// names that would yield nothing new, but not past the one it returns: operator++ does that once
// the holders are walked.
bool EffectKeyRange::Iterator::FindName()
{
    if (range->def) {
        const auto& params = range->def->KeyParams();
        if (name < params.size())
            key = params[name]->OriginalEffectKey;
        return name < params.size();
    }
    if (range->effect) {
        const auto& handlers = const_cast<Effect*>(range->effect)->EffectKeyHandlers();
        for (; name < handlers.size(); ++name) {
            key = handlers[name]->Key();
            // A name counts only at its first handler. With handlers for A, B and A the third is
            // skipped, because the walk over the list of A has already yielded this effect's keys
            // from both; otherwise they would come twice.
            const auto before = handlers.begin() + name;
            if (std::none_of(handlers.begin(), before, [this](const auto& handler) { return handler->Key() == key; }))
                return true;
        }
        return false;
    }
    if (!range->key.IsEmpty()) {
        key = range->key;
        return name == 0;
    }
    for (; group < range->groups.size(); ++group, name = 0) {
        const EffectKeyApplicationGroup& names = *range->groups[group];
        // Tested only on entering a group: a group of which no holder has a name is left out as a
        // whole.
        if (name == 0 && !range->collection->HoldsAny(names.Names, names.NamesPart, range->parents))
            continue;
        if (name < names.EffectKeysWithAmountTags.size()) {
            key = names.EffectKeysWithAmountTags[name].Key;
            return true;
        }
    }
    return false;
}

// A list holds the keys of one name from different effects, so searches by effect or definition
// must sort out the others here. An effect is matched by identity, a definition by its ID.
bool EffectKeyRange::Iterator::Suits(const EffectKey& candidate) const
{
    if (range->effect)
        return &candidate.ParentEffect() == range->effect;
    if (range->def)
        return candidate.ParentEffect().Def().ID == range->def->ID
            && (range->includeHidden || !candidate.ParentEffectKeyHandler().Def().StaticDPSOnly);
    return !range->query || candidate.AllowForQuery(*range->query);
}

EffectKeyRange::Iterator& EffectKeyRange::Iterator::operator++()
{
    const EffectKey* const before = std::exchange(found, nullptr);
    if (!range->collection)
        return *this;
    // The nearest holder of the single name is sought up front. If there is none, name = 1 makes
    // FindName refuse from then on, so the walk stays ended.
    if (!range->key.IsEmpty() && !holder && name == 0) { // in most cases there are no such keys
        const std::uint32_t number = EffectKeyNames::NumberOf(range->key);
        holder = range->collection;
        while (holder && !holder->names.Contains(number))
            holder = range->parents == ParentMode::IncludeParents ? holder->Parent() : nullptr;
        if (!holder) {
            name = 1;
            return *this;
        }
        key = range->key;
    }
    while (holder || FindName()) {
        if (!holder)
            holder = range->collection;
        const EffectKeyCollection::KeyList* const list
            = holder->names.Contains(EffectKeyNames::NumberOf(key)) ? holder->FindList(key) : nullptr;
        // The key yielded last should stand at index - 1. If index is 3 and the key at place 2 was
        // removed, its successor now stands at 2, so index goes back to 2 and the successor isn't
        // skipped.
        if (list && before && index > 0 && (index > list->keys.size() || list->keys[index - 1] != before))
            --index; // the last key was removed meanwhile
        while (list && index < list->keys.size())
            if (EffectKey* const candidate = list->keys[index++]; Suits(*candidate)) {
                found = candidate;
                return *this;
            }
        // The same name is sought in the parent next; only after the last holder does the walk go
        // on to another name.
        index = 0;
        holder = range->parents == ParentMode::IncludeParents ? holder->Parent() : nullptr;
        if (!holder)
            ++name;
    }
    return *this;
}

EffectKey* EffectKeyRange::FirstOrDefault() const
{
    return *begin();
}

bool EffectKeyRange::Any() const
{
    return *begin() != nullptr;
}

std::size_t EffectKeyRange::Count() const
{
    std::size_t count = 0;
    for ([[maybe_unused]] EffectKey* const key : *this)
        ++count;
    return count;
}

std::vector<EffectKey*> EffectKeyRange::ToList() const
{
    std::vector<EffectKey*> list;
    for (EffectKey* const key : *this)
        list.push_back(key);
    return list;
}

// --- The questions

bool EffectKeyCollection::HoldsAny(const EffectKeyNames& wanted, EffectKeyNames::Part part, ParentMode parents) const
{
    if (!wanted.MeetsWithin(SeenNames(parents), part))
        return false;
    const EffectKeyCollection* holder = this;
    while (holder && !wanted.MeetsWithin(holder->names, part))
        holder = parents == ParentMode::IncludeParents ? holder->Parent() : nullptr;
    return holder;
}

bool EffectKeyCollection::HasEffect(Symbol key, ParentMode parents) const
{
    const std::uint32_t name = EffectKeyNames::NumberOf(key);
    if (!SeenNames(parents).Contains(name))
        return false;
    // An inactive collection ends the walk, even if its parents are active. A set bit may come
    // from another name that shares it, so the list itself must be there and hold a key.
    for (const EffectKeyCollection* holder = this; holder && holder->active; holder = holder->parent) {
        if (holder->names.Contains(name))
            if (const KeyList* const list = holder->FindList(key); list && !list->keys.empty())
                return true;
        if (parents == ParentMode::DontIncludeParents)
            return false;
    }
    return false;
}

bool EffectKeyCollection::SeesMultipliers() const
{
    const EffectKeyChains& chains = EffectKeyChains::Instance();
    return HoldsAny(chains.Multipliers(), chains.MultipliersPart(), ParentMode::IncludeParents);
}

bool EffectKeyCollection::SeesBonuses() const
{
    const EffectKeyChains& chains = EffectKeyChains::Instance();
    return HoldsAny(chains.Bonuses(), chains.BonusesPart(), ParentMode::IncludeParents);
}

EffectKeyRange EffectKeyCollection::Ask(ParentMode parents, const EffectKeyQueryParams* query) const
{
    EffectKeyRange range;
    // Without a collection begin() takes no step, so the range of an inactive collection is empty
    // even if it becomes active later.
    range.collection = active ? this : nullptr;
    range.parents = parents;
    range.query = query;
    return range;
}

EffectKeyRange EffectKeyCollection::AskForKey(Symbol key, ParentMode parents, const EffectKeyQueryParams* query) const
{
    EffectKeyRange range = Ask(parents, query);
    range.key = key;
    return range;
}

EffectKeyRange EffectKeyCollection::AskForChain(
    Symbol chain, ParentMode parents, const EffectKeyQueryParams* query) const
{
    // The chain must be in the table, since the result of Find is used at once.
    return GetEffectsForOutput(EffectKeyChains::Instance().Find(chain)->Groups, parents, query);
}

EffectKeyRange EffectKeyCollection::GetEffectsForOutput(std::span<const EffectKeyApplicationGroup* const> groups,
    ParentMode parents, const EffectKeyQueryParams* query) const
{
    EffectKeyRange range = Ask(parents, query);
    range.groups = groups;
    return range;
}

EffectKeyRange EffectKeyCollection::GetEffectKeysFromEffectDef(
    const EffectDef& def, ParentMode parents, bool includeHiddenEffectKeys) const
{
    EffectKeyRange range = Ask(parents, nullptr);
    range.def = &def;
    range.includeHidden = includeHiddenEffectKeys;
    return range;
}

EffectKeyRange EffectKeyCollection::GetEffectKeysFromEffect(const Effect& effect, ParentMode parents) const
{
    EffectKeyRange range = Ask(parents, nullptr);
    range.effect = &effect;
    return range;
}

std::vector<EffectKey*> EffectKeyCollection::GetAllEffectKeys(ParentMode parents) const
{
    std::vector<EffectKey*> keys;
    // Inactive collections are included too. The pointers are copied, so later additions and
    // removals don't show in the list.
    for (const EffectKeyCollection* holder = this; holder; holder = holder->parent) {
        for (std::size_t place = 0; place < holder->places.Count(); ++place)
            keys.insert(keys.end(), holder->lists[place].keys.begin(), holder->lists[place].keys.end());
        if (parents == ParentMode::DontIncludeParents)
            break;
    }
    return keys;
}

EffectKey* EffectKeyCollection::FindEffectKeyOfUpgrade(std::int32_t upgradeID) const
{
    return FindEffectKey(ParentMode::IncludeParents, [upgradeID](const EffectKey& key) {
        const UpgradeDef* const upgrade = OstvarsObjects::GetThisAs<UpgradeDef>(key.Source());
        return upgrade && upgrade->ID == upgradeID;
    });
}

}
