#pragma once

#include "game/battle/forward.h"
#include "game/effects/actions/effect_action.h"
#include "game/effects/forward.h"
#include "game/names.h"

namespace game
{

// Reads effect strings whose key acts once: "steal_gold_percent,25". It stands on the stack.
class EffectActionParser : public base::Object
{
public:
    EffectActionParser(std::string_view effectString, EffectKeyHandler* handler); // or none
    // None when the key names no action, or one that wants a handler.
    Ref<GameAction> GetAction(ActiveCampaignData*) const;
    static bool IsAction(Symbol key);
    // A lasting action of the handler's key. Nothing in the game asks for one yet.
    template <std::derived_from<EffectAction> Action>
    Ref<Action> GetEffectAction() const
    {
        const Ref<Action> action = New<Action>();
        action->Init(*handler);
        return action;
    }

private:
    Symbol key;
    std::vector<std::string> parameters;
    EffectKeyHandler* const handler;
};

}
