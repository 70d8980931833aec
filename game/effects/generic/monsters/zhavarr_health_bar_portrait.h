#pragma once

#include "base/subscriptions.h"
#include "engine/core/simple_tween.h"
#include "engine/display/node/display_tree.h"
#include "game/names.h"

namespace engine
{
class UniformScaledGraphic;
}

namespace game
{

class ZhavarrHead;

// One of Zhavarr's heads below his health bar: in colour while it fights, crossed out while it is dead. A green light
// rises until it is healed.
class ZhavarrHealthBarPortrait : public engine::Drawable
{
public:
    static constexpr float Size = 50;

    explicit ZhavarrHealthBarPortrait(ZhavarrHead&);
    void End(); // call it before you drop it

private:
    void HeadActivated();
    void HeadInactivated();
    void HeadKilled();
    void HeadRevived();
    void HeadHealed();
    void HealPercentChanged();
    void StartPulsing();
    void StopPulsing();
    void Pulse();

    const Weak<ZhavarrHead> head;
    Ref<engine::UniformScaledGraphic> picture, cross, pulsingHeal, risingHeal;
    Ref<engine::Drawable> light;
    engine::SimpleTween rise;
    base::Subscriptions listen;
    base::Subscriptions pulsing;
};

}
