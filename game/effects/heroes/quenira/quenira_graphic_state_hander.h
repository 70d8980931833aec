#pragma once

#include "game/battle/forward.h"
#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

// Draws her without her arm or her sword when others ask for it, and tells of each change.
class QueniraGraphicStateHander : public BaseActiveEffectKeyHandler
{
public:
    QueniraGraphicState GraphicState() const { return state; }
    static bool Has(QueniraGraphicState, QueniraGraphicState flag);

protected:
    void AddEffect() override;
    void RemoveEffect() override;

private:
    void Change(ActiveCampaignData&, QueniraGraphicState flags, bool set);
    void SetState(QueniraGraphicState);

    QueniraGraphicState state{};
};

}
