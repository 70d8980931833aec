#pragma once

#include "base/callback.h"
#include "base/dictionary.h"

namespace engine
{

// A flag that is on while at least one key is set, so that several users can switch it independently.
template <class Key>
class BoolDict
{
public:
    base::Callback<void()> OnTrue; // the first key was set
    base::Callback<void()> OnFalse; // the last key was cleared

    void Set(const Key& key, bool on)
    {
        const bool before = HasAnyTrue();
        if (on)
            reasons.Add(key);
        else
            reasons.Remove(key);
        if (before != HasAnyTrue())
            before ? OnFalse() : OnTrue();
    }
    bool Check(const Key& key) const { return reasons.Contains(key); }
    bool HasAnyTrue() const { return !reasons.IsEmpty(); }
    std::int32_t Count() const { return static_cast<std::int32_t>(reasons.Count()); }
    void Clear()
    {
        const bool before = HasAnyTrue();
        reasons.Clear();
        if (before)
            OnFalse();
    }

private:
    base::Set<Key> reasons;
};

}
