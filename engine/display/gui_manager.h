#pragma once

#include "base/callback.h"
#include "base/dictionary.h"
#include "base/singleton.h"

namespace engine
{

using GUIUpdate = base::Callback<void()>;

// Calls the owners of text fields in every pass of platform::Gui. Changes take effect in the next pass.
class GUIManager : public base::Object, public base::Singleton<GUIManager>
{
public:
    void Add(base::Object* owner, GUIUpdate update) { waiting.push_back({owner, std::move(update)}); }
    void Remove(base::Object* owner) { waiting.push_back({owner, {}}); }

    void GUIEvent()
    {
        for (Change& change : std::exchange(waiting, {})) {
            updates.Remove(change.owner);
            if (change.update)
                updates.Add(change.owner, std::move(change.update));
        }
        for (const auto& [owner, update] : updates)
            if (owner)
                update();
            else
                updates.Remove(owner); // its owner was destroyed
    }

private:
    struct Change {
        base::Weak<base::Object> owner;
        GUIUpdate update; // empty: to be removed
    };
    std::vector<Change> waiting;
    base::Dictionary<base::Weak<base::Object>, GUIUpdate> updates;
};

}
