#pragma once

#include "engine/core/simple_timer.h"
#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

// When one of Ophri's fireballs lands, her magic surges: one of several sets of effects begins for a while. Each is
// another key of this effect. OphriWildMagic hears of it; keys with "apply_manually" are applied here.
class OphriWildMagicSurgeHandler : public BaseActiveEffectKeyHandler
{
protected:
    void AddEffect() override;
    void RemoveEffect() override;

private:
    struct Magic : base::Object {
        std::int32_t key = 0; // index of the effect key
        float seconds = 0; // less than 0: it never ends
        engine::SimpleTimer timer;
        bool running = false;
    };
    struct Surge {
        float weight = 0;
        std::vector<Ref<Magic>> magics;
    };

    void ProjectileLanded(ActiveCampaignData&, Symbol name, Vector2 place);
    void Start(Magic&, Vector2 place);
    void End(Magic&);
    void ApplyKey(std::int32_t index, bool on);

    std::vector<Surge> surges; // of which one comes
};

}
