#pragma once

#include "engine/core/simple_timer.h"
#include "game/defs/forward.h"
#include "game/effects/keys/base_active_effect_key_handler.h"
#include "game/names.h"

namespace game
{

// Now and then each target gets all "effects", or is spared.
class DiscordantMelodiesHandler : public BaseActiveEffectKeyHandler
{
public:
    void Init(EffectKey&) override;

protected:
    void AddEffect() override;

private:
    void Play();

    std::vector<Ref<EffectDef>> notes;
    engine::SimpleTimer timer;
};

}
