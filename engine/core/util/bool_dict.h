#pragma once

#include "base/callback.h"
#include "base/dictionary.h"

namespace engine
{

// Something that is on as long as anybody has a reason: each sets a flag under a key of its own.
template <class Key>
class BoolDict
{
public:
    base::Callback<void()> OnTrue; // the first reason came
    base::Callback<void()> OnFalse; // the last one went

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
