#pragma once

#include "engine/core/simple_tween.h"
#include "engine/display/forward.h"
#include "game/battle/forward.h"
#include "game/names.h"

namespace game
{

// A tall glow over the whole formation that widens and fades. Calls back once at its end.
class FormationHealGlow : public base::Object
{
public:
    explicit FormationHealGlow(OstvarsGameController&);
    void Go(Callback<void()> done);
    bool Active() const { return active; }

private:
    void GlowLoaded();
    void Grow(float part);
    void FadeOut();
    void Fade(float alpha);
    void Done();
    void Layout();

    OstvarsGameController& controller;
    const Ref<engine::Drawable> holder;
    const Ref<engine::Drawable> glow;
    engine::SimpleTween glowTween;
    Callback<void()> onDone;
    Rect bounds;
    Vector2 baseSize; // of the glow's picture
    Vector2 size;
    bool active = false;
};

}
