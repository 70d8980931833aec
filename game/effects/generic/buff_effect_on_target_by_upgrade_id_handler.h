#pragma once

#include "game/battle/forward.h"
#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

// Raises by a percentage what given effects do to the key's target. Whoever uses it says which effects.
class BuffEffectOnTargetByUpgradeIdHandler : public BaseActiveEffectKeyHandler
{
public:
    void Init(EffectKey&) override;
    void AddTargetEffect(Effect&);
    void RemoveTargetEffect(Effect&);

protected:
    void AddEffect() override { }
    void RemoveEffect() override;

private:
    Quad CalcBonusFunc(EffectKey*, const EffectKeyQueryParams&, IEffectOwner*, Quad amount) const;

    Quad percent;
    Set<Weak<Effect>> raised;
};

}
