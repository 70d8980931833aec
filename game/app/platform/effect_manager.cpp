/*
 * Runs one colour function per pass and sends its result to mouse, mousepad, headset, lamps and a
 * whole keyboard layer. While a top effect is set the base effect isn't called, so it later goes
 * on from where it stood.
 */
#include "game/app/platform/effect_manager.h"

namespace game
{

using RazerEffects::ColorEffect;

EffectManager::EffectManager(Ref<LightingDevice> device, Ref<RazerKeyboardManager> keyboard, ColorEffect base)
    : Lamps(New<ChromaLinkManager>(device)),
      device(std::move(device)),
      keyboard(std::move(keyboard)),
      baseEffect(std::make_shared<ColorEffect>(std::move(base)))
{
}

void EffectManager::SetTopEffect(ColorEffect effect)
{
    topEffect = std::make_shared<ColorEffect>(std::move(effect));
}

void EffectManager::ClearTopEffect()
{
    topEffect = nullptr;
    // The top layer covers all others, so its last colour would hide them if it stayed.
    keyboard->Clear(KeyboardLayer::TopLayer);
}

void EffectManager::ClearEffects()
{
    ClearTopEffect();
    keyboard->ClearAll();
    Lamps->EndEffects();
}

void EffectManager::Update(float elapsed)
{
    const std::shared_ptr<ColorEffect> effect = topEffect ? topEffect : baseEffect; // its end may clear it
    const Color32 color = (*effect)(elapsed);
    // The effect removed or replaced itself during the call. Its colour would otherwise land on
    // the wrong layer.
    if (effect != baseEffect && effect != topEffect)
        return; // the layer that it had is clear
    for (const auto part : {LightingDevice::Part::Mousepad, LightingDevice::Part::Mouse, LightingDevice::Part::Headset})
        device->Show(part, color);
    Lamps->Update(elapsed, color);
    keyboard->Set(topEffect ? KeyboardLayer::TopLayer : KeyboardLayer::BaseLayer, color);
}

}
