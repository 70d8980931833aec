/*
 * Passes the key's data to the overlay as its settings.
 */
#include "game/rules/active/gradient_darkness_overlay_effect.h"

#include "game/effects/keys/effect_key.h"

namespace game
{

void GradientDarknessOverlayEffect::Init(EffectKey& key)
{
    overlay.ReadData(key.Data());
}

}
