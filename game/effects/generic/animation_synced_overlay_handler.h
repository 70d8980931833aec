#pragma once

#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

// Shows a graphic on its hero that moves in step with him. With "apply_manually" only while the key is applied.
class AnimationSyncedOverlayHandler : public BaseActiveEffectKeyHandler
{
protected:
    void AddEffect() override;

private:
    void Update();
    void SkinChanged(ActiveCampaignData&, Hero&);
    void KeyChanged(ActiveCampaignData&, EffectKeyHandler&);

    Weak<OverlayGraphic> overlay; // or none
};

}
