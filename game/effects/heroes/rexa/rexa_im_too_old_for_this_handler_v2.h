#pragma once

#include "engine/core/simple_timer.h"
#include "game/effects/heroes/rexa/rexa_impatience.h"

namespace game
{

// While she is impatient, more monsters come at once, and each second strengthens another of her abilities.
class RexaImTooOldForThisHandlerV2 : public RexaImpatience
{
public:
    RexaImTooOldForThisHandlerV2();

protected:
    void AddEffect() override;

private:
    void Consider();
    void Strengthen();

    engine::SimpleTimer waiting;
};

}
