/*
 * Keeps the running damage over time of one owner and deals it out pass by pass. AddDot starts or
 * renews an entry, UpdateDOTS lets each tick and drops finished ones, and Clear ends all. The
 * owner derives from it, deals the damage in DoDamage and hears of changes through Added and
 * Removed. Since DoDamage may change the list, the update keeps its own hold on the current entry.
 */
#pragma once

#include "game/battle/forward.h"
#include "game/defs/forward.h"
#include "game/defs/heroes/damage_over_time.h"
#include "game/names.h"

#include <variant>

namespace game
{

// Damage over time on monster or hero, a field of it. T: what the owner keeps with each entry.
template <class T>
class DoTManager : public base::Object
{
public:
    DamageOverTime<T>& AddDot(DamageOverTimeData&, IEffectSource*, Quad damage);
    void UpdateDOTS(float elapsed);
    void Clear();
    const std::vector<Ref<DamageOverTime<T>>>& ActiveDots() const { return entries; }

protected:
    virtual bool IsAlive() const = 0;
    virtual void DoDamage(DamageOverTimeData&, Quad amount, IEffectSource*) = 0; // may end all entries
    virtual void Added(DamageOverTime<T>&) { }
    virtual void Removed(DamageOverTime<T>&) { }

private:
    std::vector<Ref<DamageOverTime<T>>> entries; // the oldest first
};

template <class T>
DamageOverTime<T>& DoTManager<T>::AddDot(DamageOverTimeData& data, IEffectSource* source, Quad damage)
{
    if (data.ExtendsTime)
        for (DamageOverTime<T>* entry : entries)
            if (entry->DoTData->ExtendsTime && entry->Source.Get() == source) {
                // Sets the time and doesn't add to it: 2 seconds left and a Time of 5 give 5, not
                // 7. The entry keeps its old damage, and Added isn't called.
                entry->SetTimeRemaining(data.Time);
                return *entry;
            }
    const auto entry = New<DamageOverTime<T>>(data, source, damage);
    entries.push_back(entry);
    Added(*entry);
    return *entry;
}

template <class T>
void DoTManager<T>::UpdateDOTS(float elapsed)
{
    // IsAlive is asked before each entry, so the rest don't tick once one has killed the owner.
    for (std::size_t i = 0; i < entries.size() && IsAlive();) {
        const Ref<DamageOverTime<T>> entry = entries[i];
        if (const Quad amount = entry->Update(elapsed); amount > Quad())
            DoDamage(*entry->DoTData, amount, entry->Source);
        // If DoDamage removed this entry, another may now stand at i; then i stays, so that one
        // isn't skipped.
        const bool inPlace = i < entries.size() && entries[i] == entry;
        if (inPlace && entry->Complete()) {
            entries.erase(entries.begin() + static_cast<std::ptrdiff_t>(i));
            Removed(*entry);
        } else
            i += inPlace;
    }
}

template <class T>
void DoTManager<T>::Clear()
{
    // The list is emptied first, so Removed already sees it empty.
    for (const Ref<DamageOverTime<T>>& entry : std::exchange(entries, {}))
        Removed(*entry);
}

}
