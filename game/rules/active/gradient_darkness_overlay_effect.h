/*
 * Ties the overlay to effect keys: Init takes settings from a key, and AddEffect and RemoveEffect
 * show and hide the darkness. Every key given to Init writes to the same overlay, so later data
 * overrides earlier.
 */
#pragma once

#include "game/effects/core/active_effect_key_handler.h"
#include "game/names.h"
#include "game/rules/active/gradient_darkness_overlay.h"

namespace game
{

// The darkness of GradientDarknessOverlay, while an effect has the key "gradient_darkness_overlay".
class GradientDarknessOverlayEffect : public ActiveEffectKeyHandler
{
public:
    void Init(EffectKey&) override;
    void KeyRemoved(EffectKey& key) override { RemoveWithLastKey(key); }

private:
    void AddEffect() override { overlay.Show(*controller); }
    void RemoveEffect() override { overlay.Hide(); }

    GradientDarknessOverlay overlay;
};

}
