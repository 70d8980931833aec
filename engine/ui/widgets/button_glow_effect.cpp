/*
 * Lays an additive copy of the button's background over it and lets a looping tween drive its
 * alpha. Init comes before StartGlow, as a pulse that finds no button ends the glow.
 */
#include "engine/ui/widgets/button_glow_effect.h"

#include "engine/display/drawable_button.h"
#include "engine/ui/kit.h"

#include <numbers>

namespace engine
{

void ButtonGlowEffect::Init(DrawableButton& to)
{
    // Takes the panel off the former button before a new one is made.
    Clear();
    button = &to;
    glow = AddPanel(to, to.BackgroundGraphicName());
    glow->SetMouseEnabled(false);
    glow->SetAdditive(true);
    glow->SetAlpha(0);
    Resize();
}

void ButtonGlowEffect::Resize()
{
    if (!button)
        return;
    glow->SetWidth(button->Background().Width());
    glow->SetHeight(button->Background().Height());
}

void ButtonGlowEffect::StartGlow(float seconds, float min, float max)
{
    minAlpha = min;
    maxAlpha = max;
    glowTween.UseRealTime = glowTween.Loop = true;
    glowTween.Init(Bind<&ButtonGlowEffect::Pulse>(this), SimpleTween::EaseLinear, 0, 1, seconds);
}

void ButtonGlowEffect::Pulse(float part)
{
    if (!button)
        return StopGlow();
    // Each pulse begins and ends at maxAlpha and reaches minAlpha halfway, so the loop has no
    // jump: 0.2 and 0.8 give 0.8, 0.2, 0.8 at parts 0, 0.5, 1.
    const float strength = 0.5f * std::cos(2 * std::numbers::pi_v<float> * part) + 0.5f;
    glow->SetAlpha(minAlpha + strength * (maxAlpha - minAlpha));
}

void ButtonGlowEffect::StopGlow()
{
    glowTween.Stop();
    if (glow)
        glow->SetAlpha(0);
}

void ButtonGlowEffect::Clear()
{
    StopGlow();
    if (glow)
        glow->RemoveFromParent();
}

}
