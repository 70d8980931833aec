#pragma once

#include "engine/app/forward.h"
#include "engine/names.h"

namespace engine
{

class ScreenTransition : public base::Object
{
public:
    virtual void Init(GameScreen* from, GameScreen* to);
    virtual void TransitionOut(Callback<void()>);
    virtual void TransitionIn(Callback<void()>);
    virtual void ResetTransition(); // slides
};

}
