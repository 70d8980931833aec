#pragma once

#include "engine/core/simple_timer.h"
#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

// Gaskol is stronger for a while when he has shielded somebody from damage.
class GaskolDangerSenseHandler : public BaseActiveEffectKeyHandler
{
public:
    GaskolDangerSenseHandler();
    static std::int32_t GetBuffDurationRemaining(Hero*); // seconds

protected:
    void AddEffect() override;
    void RemoveEffect() override;

private:
    void DamageReduced(ActiveCampaignData&, Hero&, IEffectSource*, HeroDamageType, double reduction);
    EffectKeyHandler* Buff() const; // or none
    void EndBuff();

    engine::SimpleTimer buffTime;
};

}
