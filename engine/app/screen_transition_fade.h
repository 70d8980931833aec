#pragma once

#include "engine/app/screen_transition.h"

namespace engine
{

// Fades the incoming screen in over the old one.
class ScreenTransitionFade : public ScreenTransition
{
public:
    void TransitionIn(Callback<void()> done) override;
    void TransitionOut(Callback<void()> done) override { TransitionIn(std::move(done)); }
};

}
