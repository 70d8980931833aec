#pragma once

#include "engine/core/simple_tween.h"
#include "engine/display/forward.h"
#include "engine/display/node/drawable.h"
#include "engine/names.h"

namespace engine
{

// Makes a button glow in its own shape, brighter and weaker. It isn't shown itself.
class ButtonGlowEffect : public Drawable
{
public:
    void Init(DrawableButton& button);
    void StartGlow(float seconds, float minAlpha, float maxAlpha); // for one pulse, which repeats
    void StopGlow();
    void Resize(); // after the button's size has changed
    void Clear(); // leaves the button
    bool IsActive() const { return glowTween.Active(); }

private:
    void Pulse(float part);

    Weak<DrawableButton> button;
    Ref<Drawable> glow;
    float minAlpha = 0;
    float maxAlpha = 1;
    SimpleTween glowTween;
};

}
