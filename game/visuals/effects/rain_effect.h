#pragma once

#include "game/names.h"
#include "game/visuals/effects/full_screen_effect.h"

namespace game
{

class RainEffect : public FullScreenEffect
{
public:
    void SetLightning(bool);
    void DoLightningNow();
    void DoSingleLightningStrike();
    bool UseLightning() const; // a running one: controller->GetFullScreenEffect<RainEffect>()
};

}
