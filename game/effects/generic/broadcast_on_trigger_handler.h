#pragma once

#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

// Tells the party's other effects under a name how many times a trigger has hit.
class BroadcastOnTriggerHandler : public BaseActiveEffectKeyHandler
{
protected:
    void AddEffect() override;
    void RemoveEffect() override;
    virtual IEffectOwner* TriggerBonuses() const; // owner of keys that change the trigger's count, or none
    virtual std::optional<std::int32_t> Number(std::int32_t hits) const { return hits; } // none: it tells nothing

private:
    void Triggered(std::int32_t count);

    Ref<EffectTriggerHandler> trigger;
};

}
