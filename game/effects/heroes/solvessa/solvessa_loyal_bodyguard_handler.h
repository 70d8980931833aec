#pragma once

#include "game/defs/forward.h"
#include "game/effects/forward.h"
#include "game/effects/keys/base_active_effect_key_handler.h"
#include "game/names.h"

namespace game
{

// While Gruvik is in the party he has more health, by a formula of this ability's amount and the areas that are done.
class SolvessaLoyalBodyguardHandler : public BaseActiveEffectKeyHandler
{
public:
    void Init(EffectKey&) override;

protected:
    void AddEffect() override;

private:
    void LookForGruvik();
    void UpdateHealth();

    Ref<EffectDef> guardDef;
    Ref<Effect> guard; // on Gruvik; none while he is away
};

}
