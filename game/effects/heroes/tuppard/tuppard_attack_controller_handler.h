#pragma once

#include "game/defs/forward.h"
#include "game/effects/forward.h"
#include "game/effects/keys/base_active_effect_key_handler.h"
#include "game/names.h"

namespace game
{

// More effects on him while the cloud of his ultimate hangs over the battlefield.
class TuppardAttackControllerHandler : public BaseActiveEffectKeyHandler
{
public:
    void Init(EffectKey&) override;

protected:
    void AddEffect() override;

private:
    void CloudCame(std::int32_t partyID);
    void CloudGone(std::int32_t partyID);

    std::vector<Ref<EffectDef>> defs;
    std::vector<Ref<Effect>> blessings; // under a cloud
    std::int32_t clouds = 0;
};

}
