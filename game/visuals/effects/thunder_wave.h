#pragma once

#include "engine/core/simple_tween.h"
#include "engine/display/forward.h"
#include "game/battle/forward.h"
#include "game/names.h"
#include "game/visuals/forward.h"

namespace game
{

// A wave of sound that travels from a character while the battlefield is lit more and more. Calls back once at its end.
class ThunderWave : public base::Object
{
public:
    explicit ThunderWave(OstvarsGameController&);
    void ReadDetails(const Json&);
    void Go(FormationCharacter&, Callback<void()> done);
    bool Active() const { return active; }

private:
    void Move(float x);
    void Finished();

    OstvarsGameController& controller;
    const Ref<engine::Drawable> soundWave;
    const Ref<LightningEffect> lightning;
    engine::SimpleTween positionTween;
    Callback<void()> onDone;
    float duration;
    float endOffsetX = 0;
    float yOffset = 0;
    float time = 0;
    bool active = false;
};

}
