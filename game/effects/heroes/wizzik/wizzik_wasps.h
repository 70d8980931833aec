#pragma once

#include "game/effects/heroes/wizzik/wizzik_wasp_buff.h"
#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

// Base of both versions of Waspiration: attacks of Wizzik, and in his spirit form of his neighbours, bring wasps, and
// these bring buffs for the whole party.
class WizzikWasps : public BaseActiveEffectKeyHandler
{
protected:
    void RemoveEffect() override;
    bool IsBesideHim(const Hero&) const;
    void AddBuff(EffectDef*); // nothing without a definition

    std::vector<Ref<WizzikWaspBuff>> buffs;
};

}
