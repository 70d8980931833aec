#pragma once

#include "game/app/platform/razer_effects.h"

namespace game
{

// From the lowest to the highest. The three with effects show nothing else.
enum class KeyboardLayer {
    BaseColor,
    BaseLayer,
    BaseEffectLayer,
    BaseKeyLayer,
    MidEffectLayer,
    MidKeyLayer,
    TopEffectLayer,
    TopKeyLayer,
    TopLayer,
    Count
};

// The keys' colours in layers: a higher one wins wherever it is lit. Owned by the RazerManager.
class RazerKeyboardManager : public base::Object
{
public:
    explicit RazerKeyboardManager(Ref<LightingDevice>);

    void Set(KeyboardLayer layer, Color32 color) { Frame(layer) = KeyboardFrame(color); }
    void SetKey(std::int32_t key, KeyboardLayer, Color32); // row * 256 + column
    void Clear(KeyboardLayer layer) { Frame(layer) = KeyboardFrame(); }
    void AddEffect(RazerEffects::KeyboardEffect, KeyboardLayer); // the effect must not set another one for this layer
    void ClearEffect(KeyboardLayer layer) { effects.Remove(layer); }
    void ClearAll();
    void UpdateKeyboard(float elapsed);

private:
    KeyboardFrame& Frame(KeyboardLayer layer) { return frames[std::size_t(layer)]; }

    Ref<LightingDevice> device;
    std::vector<KeyboardFrame> frames; // by layer
    Dictionary<KeyboardLayer, RazerEffects::KeyboardEffect> effects;
};

}
