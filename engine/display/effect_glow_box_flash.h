#pragma once

#include "engine/display/flash_curve.h"
#include "engine/display/node/drawable.h"

namespace engine
{

// Flashes a glowing frame around a rectangle with its corner at (0, 0).
class EffectGlowBoxFlash : public Drawable
{
public:
    EffectGlowBoxFlash();

    // Feathering is how far the glow extends beyond the rectangle.
    void Init(float time, std::int32_t width, std::int32_t height, std::optional<base::Color> color = {},
        std::int32_t xFeathering = 30, std::int32_t yFeathering = 33);
    void SetGlowColor(const base::Color& color) { glowBoxColor->SetTint(color); }
    void Go() { curve.Go(); }

    base::Callback<void()> OnMidpoint; // at full brightness
    base::Callback<void()> OnFinish;

private:
    void ShowAlpha(float alpha);
    void AtMidpoint() { OnMidpoint(); }
    void Finished() { OnFinish(); }

    FlashCurve curve;
    base::Ref<Drawable> glowBoxWhite = base::New<Drawable>("GlowBox_Corner");
    base::Ref<Drawable> glowBoxColor = base::New<Drawable>("GlowBox_Corner");
};

}
