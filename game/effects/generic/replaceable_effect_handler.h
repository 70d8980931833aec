#pragma once

#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

// While the hero has a key of the effect "effect_id", that key stands in for this effect's first one.
class ReplaceableEffectHandler : public BaseActiveEffectKeyHandler
{
protected:
    void AddEffect() override;
    void RemoveEffect() override;

private:
    void KeyAdded(EffectKeyCollection& holder, EffectKey&);
    void KeyRemoved(EffectKeyCollection& holder, EffectKey&);
    bool Replaces(const EffectKey&) const;
    void ReplaceBy(EffectKeyHandler*); // at the end of the pass; none: the first key comes back
    void Exchange();

    Ref<EffectKeyHandler> wanted;
    Ref<EffectKeyHandler> replacement; // in the effect's list
};

}
