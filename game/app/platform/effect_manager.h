#pragma once

#include "game/app/platform/chroma_link_manager.h"
#include "game/app/platform/razer_keyboard_manager.h"

#include <memory>

namespace game
{

// The one colour that all devices show: always the base effect's, unless an event has its own.
class EffectManager : public base::Object
{
public:
    EffectManager(Ref<LightingDevice>, Ref<RazerKeyboardManager>, RazerEffects::ColorEffect base);

    void SetTopEffect(RazerEffects::ColorEffect);
    void ClearTopEffect();
    void ClearEffects(); // the keyboard's too; the base effect stays
    void Update(float elapsed);

    const Ref<ChromaLinkManager> Lamps;

private:
    Ref<LightingDevice> device;
    Ref<RazerKeyboardManager> keyboard;
    std::shared_ptr<RazerEffects::ColorEffect> baseEffect;
    std::shared_ptr<RazerEffects::ColorEffect> topEffect; // none most of the time
};

}
