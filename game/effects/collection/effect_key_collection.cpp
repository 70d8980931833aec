/*
 * Keeps the effect keys of one owner in lists by name and tells listeners when they change. Each
 * add or remove first updates the list, the count, the names and the kept values, and only then
 * tells anybody, so a listener that asks back finds the new state. News goes to listeners by name,
 * then to those for all keys, then to the child collections, which repeat it to their own
 * listeners and children. Lookups rely on `seen`, which is completed lazily when the shared
 * counter `allSeenChanges` has moved on.
 */
#include "game/effects/collection/effect_key_collection.h"

#include "base/text.h"
#include "engine/data/data_def.h"
#include "game/battle/heroes/hero.h"
#include "game/defs/effects/effect_key_def.h"
#include "game/defs/effects/i_effect_source.h"
#include "game/effects/collection/effect_key_chains.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/effect_key.h"
#include "game/effects/keys/effect_key_handler.h"
#include "game/effects/keys/effect_stacks.h"
#include "game/server/server_requests.h"

namespace game
{

namespace
{

std::size_t numEffectKeys = 0; // in all collections

}

void EffectKeyCollection::KeyCount::Change(std::int32_t by)
{
    own += by;
    // A negative `by` wraps round in the unsigned total and so subtracts: 5 and -1 give 4.
    numEffectKeys += by;
}

std::size_t EffectKeyCollection::DebugNumEffectKeys()
{
    return numEffectKeys;
}

EffectKeyCollection::EffectKeyCollection(ActiveCampaignData* campaign, IEffectOwner* owner, EffectKeyCollection* parent)
    : campaign(campaign),
      owner(owner)
{
    SetParent(parent);
}

void EffectKeyCollection::Init(ActiveCampaignData* newCampaign, EffectKeyCollection* newParent)
{
    // Must run first: it leaves no parent, so SetParent below starts from null and registers with
    // the new one.
    Remove();
    campaign = newCampaign;
    SetParent(newParent);
}

void EffectKeyCollection::Remove()
{
    // Listeners by name go first, so they hear nothing of the removals that follow. Listeners for
    // all keys and child collections are still told.
    callbacks.Clear();
    ClearEffectKeys();
    SetParent(nullptr, Tell::Nobody);
}

// --- The keys

const EffectKeyCollection::KeyList* EffectKeyCollection::FindList(Symbol key) const
{
    // Null means that the name has had no key since the last clearing. A list that is found may
    // still be empty.
    const std::uint32_t* const place = places.Find(key);
    return place ? &lists[*place] : nullptr;
}

EffectKeyCollection::KeyList& EffectKeyCollection::EnsureList(Symbol key)
{
    if (const std::uint32_t* const place = places.Find(key))
        return lists[*place];
    // Names are never taken out singly, so the used places are 0 to Count() - 1 and the next free
    // one is Count(). After a clearing with three lists left, the first new name gets place 0 and
    // reuses that list; `lists` grows only when all are in use.
    const auto place = static_cast<std::uint32_t>(places.Count());
    places.Add(key, place);
    if (place == lists.size())
        lists.emplace_back();
    lists[place].name = key;
    return lists[place];
}

bool EffectKeyCollection::AddEffectKey(EffectKey& key, OstvarsGameController* controller)
{
    const Symbol name = key.Key();
    // Adding a key that is already here counts as success, but changes nothing and tells nobody.
    if (const KeyList* const list = FindList(name);
        list && std::ranges::find(list->keys, &key, &Ref<EffectKey>::Get) != list->keys.end())
        return true;
    key.SetController(controller); // must come first: a key with a time limit asks the controller whether time passes
    if (key.Data().Has("for_time"_sym) && ProlongsOther(key))
        return false;
    base::SlabVector<Ref<EffectKey>>& keys = EnsureList(name).keys;
    keys.push_back(&key);
    names.Add(EffectKeyNames::MakeNumber(name));
    // Must come before the listeners are told: lookups end early for a name that isn't in `seen`.
    SeesName(name);
    count.Change(1);
    ValuesChangedHere(name);
    if (keys.size() > 1000)
        ReportTooMany(key);
    TellByName(EventCallbackType::Added, name, *this);
    TellAll({What::Added, *this, key});
    TrackHeroStatus(key.ParentEffect().Owner());
    return true;
}

// An application of an effect for a time may make a key last longer that is there, instead of adding its own.
bool EffectKeyCollection::ProlongsOther(EffectKey& key)
{
    const Symbol name = key.Key();
    std::int32_t longest = 0;
    // The list is looked up again in each round, so no pointer or iterator has to survive the
    // calls to the keys.
    for (std::size_t i = 0; const KeyList* const list = FindList(name); ++i) {
        if (i >= list->keys.size())
            break;
        EffectKey& other = *list->keys[i];
        if (other.CanAddStackTime(key)) {
            if (EffectStacks* const stacks = other.ParentEffect().BaseEffectKey().Stacks())
                stacks->SetStackCount(static_cast<double>(stacks->StackCount() + 1));
            other.AddStackingTime(key);
            // No key was added, yet listeners by name hear Added, because stacks and time have
            // changed. Listeners for all keys and children aren't told here.
            TellByName(EventCallbackType::Added, name, *this);
            return true;
        }
        if (other.AllowedStacking == EffectKeyAllowedStacking::SameEffectOnly
            && Effect::KeysAreMatching(other.ParentEffectKeyHandler(), key.ParentEffectKeyHandler()))
            longest = std::max(longest, other.TimeRemaining());
    }
    // The key is still added as one of its own, but ends with the longest matching one: with 5 and
    // 12 remaining, it gets 12.
    if (longest > 0 && key.Data().Has("match_existing_time_remaining"_sym))
        key.SetTimeLimit(longest);
    return false;
}

void EffectKeyCollection::ReportTooMany(const EffectKey& key)
{
    static bool reported = false;
    // Reports once per run of the program, for whichever collection gets there first.
    if (std::exchange(reported, true))
        return;
    std::string source = "none";
    if (IEffectSource* const from = key.Source()) {
        const base::Object& object = from->AsObject();
        source = object.ClassName();
        if (const auto* const def = dynamic_cast<const engine::DataDef*>(&object))
            source += base::Concat("(", def->ID, ")");
    }
    ServerRequests::Instance().ReportException("effect_collection",
        base::Concat("> 1000 effects in group ", key.Key(), "\n", source, "\n", key.Data().Write(), "\n"), {});
}

void EffectKeyCollection::RemoveEffectKey(EffectKey& key)
{
    const Symbol name = key.Key();
    // Checked first because EnsureList would create a list for an unknown name.
    if (!FindList(name))
        return;
    base::SlabVector<Ref<EffectKey>>& keys = EnsureList(name).keys;
    const auto found = std::ranges::find(keys, &key, &Ref<EffectKey>::Get);
    if (found == keys.end())
        return;
    // Keeps the key alive: the list may hold the last reference, and the key is still used below.
    const Ref<EffectKey> removed = *found;
    keys.erase(found);
    count.Change(-1);
    ValuesChangedHere(name);
    const std::uint32_t number = EffectKeyNames::NumberOf(name);
    // A shared number stays, as another name here may still need it. `seen` isn't cleaned either;
    // a leftover name only costs a longer lookup.
    if (keys.empty() && !EffectKeyNames::IsShared(number))
        names.Remove(number);
    TellByName(EventCallbackType::Removed, name, *this);
    TellAll({What::Removed, *this, key});
    UntrackHeroStatus(key.ParentEffect().Owner());
}

void EffectKeyCollection::ClearEffectKeys()
{
    for (std::size_t place = 0; place < places.Count(); ++place)
        while (!lists[place].keys.empty()) {
            const Ref<EffectKey> key = lists[place].keys.front();
            key->Removed(); // takes it out of every collection
            // If the key is still in front after Removed(), it is taken out here, otherwise the
            // loop would never end.
            if (!lists[place].keys.empty() && lists[place].keys.front() == key)
                RemoveEffectKey(*key);
        }
    for (KeyList& list : lists)
        list.keys.clear(); // also drops keys that came while the others were removed
    // Usually zero by now. If two keys came during the removals, `own` is 2 and both leave the
    // total here.
    count.Change(-count.own);
    ForgetKept();
    // Only the places are cleared. The emptied lists stay and are handed out again by EnsureList.
    places.Clear();
    names.Clear();
    ForgetSeen();
    for (const auto& [hero, keys] : trackedHeroes)
        if (hero)
            hero->OnStatusChanged.Remove(Bind<&EffectKeyCollection::HeroStatusChanged>(this));
    trackedHeroes.Clear();
}

// --- Parents

bool EffectKeyCollection::IsParentOfOrEqual(const EffectKeyCollection* other) const
{
    // Walks up from `other`. It ends at null, and so false, if this collection isn't met or
    // `other` was null.
    while (other && other != this)
        other = other->parent;
    return other;
}

void EffectKeyCollection::FindKeysNotSharedWith(const EffectKeyCollection* other, HeldKeys& found)
{
    // Goes up until a collection that `other` also sees, or an inactive one. When a hero moves
    // between two slots of one campaign, only the keys of the slots are found, not those of the
    // campaign. With a null `other` it goes to the top.
    for (EffectKeyCollection* holder = this; holder && holder->active && !holder->IsParentOfOrEqual(other);
        holder = holder->parent)
        for (std::size_t place = 0; place < holder->places.Count(); ++place)
            for (const Ref<EffectKey>& key : holder->lists[place].keys)
                found.Add({holder, key});
}

void EffectKeyCollection::SetParent(EffectKeyCollection* value, Tell tell)
{
    EffectKeyCollection* const before = parent;
    if (before == value)
        return;
    // Nobody hears of it while there are no listeners, so most monsters and heroes need no lists.
    const bool tells = tell == Tell::Listeners && IsListenedTo();
    HeldKeys gone;
    if (before) {
        if (tells)
            before->FindKeysNotSharedWith(value, gone);
        before->children.Remove(Bind<&EffectKeyCollection::ParentChanged>(this));
    }
    parent = value;
    // Both are dropped before anybody is told, so listeners already see names and values under the
    // new parent.
    ForgetSeen();
    ForgetKept();
    // Who listens to a name looks at all its keys, so once for each name is enough. A slot may hold hundreds of one.
    const auto tellAll = [this](const HeldKeys& keys, EventCallbackType type, What what) {
        for (std::size_t i = 0; i < keys.Count(); ++i) {
            const auto [holder, key] = keys[i];
            // Keys of one holder and name stand in a row, so the last is where the next differs.
            // Three keys of one name give one call by name, but three to TellAll.
            const bool isLast
                = i + 1 == keys.Count() || keys[i + 1].first != holder || keys[i + 1].second->Key() != key->Key();
            if (isLast)
                TellByName(type, key->Key(), *holder);
            TellAll({what, *this, *key});
        }
    };
    tellAll(gone, EventCallbackType::Removed, What::Removed);
    if (!value)
        return;
    // Registered only after the removals were told. A key that a listener adds to the new parent
    // meanwhile is thus told once, with `come`, and not twice.
    value->children.Add(Bind<&EffectKeyCollection::ParentChanged>(this));
    HeldKeys come; // found only now: listeners may just have changed the new parent's keys
    if (tells)
        value->FindKeysNotSharedWith(before, come);
    tellAll(come, EventCallbackType::Added, What::Added);
}

void EffectKeyCollection::SetActive(bool value)
{
    active = value;
    ForgetKept();
}

// The visible keys have changed, for this collection and its children.
void EffectKeyCollection::ForgetKept()
{
    // No count of changes equals `lost`, so each entry is computed anew when next asked for, while
    // its room stays.
    for (Kept& value : kept)
        value.changes = lost;
    keptResults.clear();
    // The children's kept values can't be reached from here, so the change is counted for all
    // collections. Without children that cost is saved.
    if (!children.IsEmpty())
        ValuesChanged();
}

// --- Names

void EffectKeyCollection::UpdateSeen() const
{
    // This only adds to `seen`; names leave it in ForgetSeen. The parent completes its own names
    // first if they are out of date, and so on upwards.
    seenChanges = allSeenChanges;
    for (std::size_t place = 0; place < places.Count(); ++place)
        if (!lists[place].keys.empty())
            EffectKeyChains::Instance().AddWithChains(lists[place].name, seen);
    if (const EffectKeyCollection* const above = parent)
        seen.AddAll(above->SeenNames());
}

void EffectKeyCollection::SeesName(Symbol name)
{
    const std::uint32_t number = EffectKeyNames::NumberOf(name);
    // A shared number may have come from another name with other chains, so its chains are added
    // even if the number is known.
    if (seen.Contains(number) && !EffectKeyNames::IsShared(number))
        return;
    EffectKeyChains::Instance().AddWithChains(name, seen);
    if (!children.IsEmpty())
        ++allSeenChanges;
}

void EffectKeyCollection::ForgetSeen()
{
    seen.Clear();
    // The shared counter starts at 1 and grows, so 0 never matches it and the next lookup rebuilds
    // the names.
    seenChanges = 0;
    if (!children.IsEmpty())
        ++allSeenChanges;
}

// --- Listeners

bool EffectKeyCollection::IsListenedTo() const
{
    // Asked when the parent changes, which sends only Added and Removed. The lists for amounts and
    // custom events therefore don't count.
    return !callbacks.IsEmpty() || !EffectKeyAdded.IsEmpty() || !EffectKeyRemoved.IsEmpty()
        || !StrengthChanged.IsEmpty() || !children.IsEmpty();
}

void EffectKeyCollection::TellByName(EventCallbackType type, Symbol key, EffectKeyCollection& holder)
{
    if (callbacks.IsEmpty())
        return;
    if (const KeyCallbacks* const listeners = callbacks.Find(key))
        (*listeners)(type, key, holder);
    // Listeners of a chain get the name of the key, not of the chain. One registered for both the
    // key and its chain is called twice.
    for (const Symbol chain : EffectKeyChains::Instance().ChainsOf(key))
        if (const KeyCallbacks* const listeners = callbacks.Find(chain))
            (*listeners)(type, key, holder);
}

void EffectKeyCollection::TellAll(const Change& change)
{
    switch (change.what) {
    case What::Added:
        EffectKeyAdded(change.holder, change.key);
        break;
    case What::Removed:
        EffectKeyRemoved(change.holder, change.key);
        break;
    case What::AmountChanged:
        EffectKeyAmountChanged(change.holder, change.key);
        break;
    case What::CustomEvent:
        // `data` is set for custom events only, and must be for them.
        EffectKeyCustomEvent(change.holder, change.key, change.event, *change.data);
        break;
    }
    // The amounts of bonuses may depend on any key.
    if (change.what != What::CustomEvent
        && (EffectKeyChains::Instance().StrengthensEffects(change.key.Key()) || SeesBonuses()))
        StrengthChanged(change.holder, change.key);
    // The holder is passed on unchanged, so listeners further down can tell a parent's key from
    // their own.
    children(change);
}

void EffectKeyCollection::ParentChanged(const Change& change)
{
    if (change.what == What::Added)
        TellByName(EventCallbackType::Added, change.key.Key(), change.holder);
    else if (change.what == What::Removed)
        TellByName(EventCallbackType::Removed, change.key.Key(), change.holder);
    TellAll(change);
}

void EffectKeyCollection::FireCallbacksForAllLocalEffectKeys()
{
    // Both bounds are read again in each round, since a listener may add or remove keys or clear
    // the collection.
    for (std::size_t place = 0; place < places.Count(); ++place)
        for (std::size_t i = 0; place < places.Count() && i < lists[place].keys.size(); ++i) {
            EffectKey& key = *lists[place].keys[i];
            TellByName(EventCallbackType::Added, key.Key(), *this);
            TellAll({What::Added, *this, key});
        }
}

void EffectKeyCollection::FireEffectKeyAmountChanged(EffectKey& key)
{
    key.ParentEffectKeyHandler().SetComputedAmountChangedFlag();
    TellAll({What::AmountChanged, *this, key});
}

void EffectKeyCollection::FireEffectKeyCustomEvent(EffectKey& key, Symbol event, const Json& data)
{
    // The pointer to `data` is good only during this call, so listeners must not keep it.
    TellAll({What::CustomEvent, *this, key, event, &data});
}

void EffectKeyCollection::TrackHeroStatus(Hero* hero)
{
    // One registration serves all keys of a hero: with three keys, the first registers and the
    // removal of the third ends it.
    if (hero && ++trackedHeroes[hero] == 1)
        hero->OnStatusChanged.Add(Bind<&EffectKeyCollection::HeroStatusChanged>(this));
}

void EffectKeyCollection::UntrackHeroStatus(Hero* hero)
{
    std::int32_t* const keys = hero ? trackedHeroes.Find(Weak<Hero>(hero)) : nullptr;
    if (!keys || --*keys > 0)
        return;
    trackedHeroes.Remove(Weak<Hero>(hero));
    hero->OnStatusChanged.Remove(Bind<&EffectKeyCollection::HeroStatusChanged>(this));
}

void EffectKeyCollection::HeroStatusChanged()
{
    // Values are dropped first, so whoever is called next computes them with the hero's new state.
    ValuesChanged();
    OnHeroStatusChanged();
}

}
