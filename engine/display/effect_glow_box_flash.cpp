/*
 * Flashes a frame made of two additive layers, one of them tinted, whose alpha follows a
 * FlashCurve. Init sizes the layers and hides them, Go plays the curve, and its midpoint and end
 * are passed on to the owner's callbacks.
 */
#include "engine/display/effect_glow_box_flash.h"

namespace engine
{

EffectGlowBoxFlash::EffectGlowBoxFlash()
{
    for (Drawable* frame : {glowBoxWhite.Get(), glowBoxColor.Get()}) {
        frame->SetAdditive(true);
        addChild(frame);
    }
    // Stays until Init or SetGlowColor gives another colour. Init without a colour keeps the
    // present one.
    glowBoxColor->SetTint(base::Color{0, 0, 1, 1});
    curve.OnAlpha = base::Bind<&EffectGlowBoxFlash::ShowAlpha>(this);
    curve.OnMidpoint = base::Bind<&EffectGlowBoxFlash::AtMidpoint>(this);
    curve.OnFinish = base::Bind<&EffectGlowBoxFlash::Finished>(this);
}

void EffectGlowBoxFlash::Init(float time, std::int32_t width, std::int32_t height, std::optional<base::Color> color,
    std::int32_t xFeathering, std::int32_t yFeathering)
{
    for (Drawable* frame : {glowBoxWhite.Get(), glowBoxColor.Get()}) {
        frame->LoadFromGraphicName(width < 75 ? "GlowBox_CornerSmall" : "GlowBox_Corner");
        frame->SetNineRect({0.45f, 0.45f, 0.5f, 0.5f});
        // With the default feathering, a rectangle of 200 by 100 gets a frame of 260 by 166 at
        // (-30, -33).
        frame->SetPosition({float(-xFeathering), float(-yFeathering)});
        frame->SetWidth(float(width + 2 * xFeathering));
        frame->SetHeight(float(height + 2 * yFeathering));
    }
    curve.SetTime(time);
    ShowAlpha(0);
    if (color)
        SetGlowColor(*color);
}

void EffectGlowBoxFlash::ShowAlpha(float alpha)
{
    glowBoxWhite->SetAlpha(alpha);
    glowBoxColor->SetAlpha(alpha);
}

}
