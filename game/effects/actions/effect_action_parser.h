#pragma once

#include "game/battle/forward.h"
#include "game/effects/forward.h"
#include "game/names.h"

namespace game
{

class EffectActionParser : public base::Object
{
public:
    EffectActionParser(std::string_view effectString, EffectKeyHandler* handler); // on the stack; none: no handler
    // None when the key names no action; keep the Ref while it runs.
    Ref<GameAction> GetAction(ActiveCampaignData*) const;
    static bool IsAction(Symbol key); // it does something at once instead of lying on targets
};

}
