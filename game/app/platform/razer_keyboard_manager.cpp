/*
 * Puts the keyboard's picture together from layers and sends it to the device once per
 * UpdateKeyboard. Plain layers keep a stored frame until it is changed, while effect layers are
 * computed anew in each pass.
 */
#include "game/app/platform/razer_keyboard_manager.h"

#include "base/log.h"
#include "base/text.h"

namespace game
{

namespace
{

bool IsEffectLayer(KeyboardLayer layer)
{
    return layer == KeyboardLayer::BaseEffectLayer || layer == KeyboardLayer::MidEffectLayer
        || layer == KeyboardLayer::TopEffectLayer;
}

}

RazerKeyboardManager::RazerKeyboardManager(Ref<LightingDevice> device)
    : device(std::move(device)),
      frames(std::size_t(KeyboardLayer::Count))
{
}

void RazerKeyboardManager::SetKey(std::int32_t key, KeyboardLayer layer, Color32 color)
{
    // Key 258 is row 1, column 2, and so index 1 * 22 + 2 = 24.
    Frame(layer).Keys[std::size_t(key / 256 * KeyboardFrame::Columns + key % 256)] = color;
}

void RazerKeyboardManager::AddEffect(RazerEffects::KeyboardEffect effect, KeyboardLayer layer)
{
    // On another layer the effect would never be called, as UpdateKeyboard reads only the stored
    // frame there.
    if (!IsEffectLayer(layer))
        return base::Log::Error(base::Concat("Trying to set effect onto non effect layer: ", std::int32_t(layer)));
    effects[layer] = std::move(effect);
}

void RazerKeyboardManager::ClearAll()
{
    effects.Clear();
    for (KeyboardFrame& frame : frames)
        frame = KeyboardFrame();
}

void RazerKeyboardManager::UpdateKeyboard(float elapsed)
{
    KeyboardFrame result;
    const auto add = [&result](const KeyboardFrame& frame) {
        // IgnoreColor lets the lower layer through. Black doesn't: it covers what is below.
        for (std::size_t i = 0; i < frame.Keys.size(); ++i)
            if (frame.Keys[i] != KeyboardFrame::IgnoreColor)
                result.Keys[i] = frame.Keys[i];
    };
    // The order of the enum is the order of painting, so later layers overwrite earlier ones.
    for (std::size_t i = 0; i < frames.size(); ++i)
        if (const auto layer = KeyboardLayer(i); !IsEffectLayer(layer))
            add(frames[i]);
        else if (auto* const effect = effects.Find(layer))
            add((*effect)(elapsed));
    device->ShowKeyboard(result);
}

}
