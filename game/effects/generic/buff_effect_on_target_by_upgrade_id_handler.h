#pragma once

#include "game/battle/forward.h"
#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

// Raises the amounts of the effects given to AddTargetEffect by a percentage, as far as they act on the key's target.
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
