#pragma once

#include "base/callbacks.h"
#include "base/event.h"
#include "base/scoped.h"

namespace engine
{

// A list of listeners that may be changed while it is called.
template <class... A>
using ActionList = base::ActionList<void(A...)>;

// For listeners that are added several times but called once. They stay until they are removed as often.
// Nothing in the game makes one yet.
template <class... A>
class ActionListV2
{
public:
    using Listener = base::Callback<void(A...)>;

    void AddListener(const Listener& listener) { Change(listener, 1); }
    void RemoveListener(const Listener& listener) { Change(listener, -1); }
    void Clear()
    {
        for (const Counted& counted : std::vector(listeners))
            Change(counted.listener, -counted.count);
    }

    // Changes during the call take effect in the next one.
    void Call(A... arguments)
    {
        {
            const base::Scoped calling(calls, calls + 1);
            for (std::size_t i = 0; i < listeners.size(); ++i)
                Listener(listeners[i].listener)(arguments...);
        }
        if (calls == 0)
            for (const Counted& change : std::exchange(changes, {}))
                Change(change.listener, change.count);
    }

private:
    struct Counted {
        Listener listener;
        std::int32_t count;
    };

    void Change(const Listener& listener, std::int32_t by)
    {
        std::vector<Counted>& counts = calls > 0 ? changes : listeners;
        const auto known = std::ranges::find(counts, listener, &Counted::listener);
        if (known != counts.end())
            known->count += by;
        else if (calls > 0 || by > 0)
            counts.push_back({listener, by});
        if (calls == 0)
            std::erase_if(listeners, [](const Counted& counted) { return counted.count <= 0; });
    }

    std::vector<Counted> listeners;
    std::vector<Counted> changes; // requested during a call
    std::int32_t calls = 0;
};

}
