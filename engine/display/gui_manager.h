#pragma once

#include "base/callback.h"
#include "base/dictionary.h"
#include "base/singleton.h"

namespace engine
{

using GUIUpdate = base::Callback<void()>;

// Who draws text fields: each is called in every pass of platform::Gui. Changes count from the next pass on.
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
                updates.Remove(owner); // it ended without a word
    }

private:
    struct Change {
        base::Weak<base::Object> owner;
        GUIUpdate update; // none: it leaves
    };
    std::vector<Change> waiting;
    base::Dictionary<base::Weak<base::Object>, GUIUpdate> updates;
};

}
