/*
 * Declares a death with two parallel branches, an effect and a fade, each with its own timer and
 * finished flag.
 */
#pragma once

#include "engine/core/simple_timer.h"
#include "engine/core/simple_tween.h"
#include "engine/display/node/drawable.h"
#include "game/battle/monsters/monster_death_animation_handler.h"

namespace game
{

// Fades away behind an effect.
class MonsterDeathTeleport : public MonsterDeathAnimationHandler
{
public:
    void Deactivate() override;

private:
    void GoInternal() override;
    void GraphicLoaded();
    void StartEffect();
    void EffectComplete();
    void StartFade();
    void FinishedFade();
    void CheckDone();

    // Lives as long as the handler and is loaded and placed again for each death.
    const Ref<engine::Drawable> effect = New<engine::Drawable>();
    // Also limits the wait for the graphic.
    engine::SimpleTimer effectTimer;
    engine::SimpleTimer fadeTimer;
    engine::SimpleTween fadeTween;
    bool effectFinished = false;
    bool fadeFinished = false;
};

}
