#pragma once

#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

// Dasku's ultimate has made him grow. With this key he shrinks again.
class DaskuUltimateScaleHandler : public BaseActiveEffectKeyHandler
{
protected:
    void AddEffect() override { }
    void RemoveEffect() override;
};

}
