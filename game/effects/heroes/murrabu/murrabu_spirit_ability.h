#pragma once

#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

// Base of abilities that have one key of their effect apply while he is a spirit.
class MurrabuSpiritAbility : public BaseActiveEffectKeyHandler
{
protected:
    explicit MurrabuSpiritAbility(Symbol spiritKey) : spiritKey(spiritKey) { }
    void AddEffect() override;
    void RemoveEffect() override;
    EffectKeyHandler* SpiritKey() const; // or none

private:
    void AppearsDeadChanged(ActiveCampaignData&, Hero&);

    const Symbol spiritKey;
};

}
