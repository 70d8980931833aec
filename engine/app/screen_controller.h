#pragma once

#include "engine/app/forward.h"
#include "engine/display/forward.h"
#include "engine/names.h"

namespace engine
{

class ScreenController : public base::Object
{
public:
    GameScreen* ActiveScreen() const;
    Drawable& GetScreenClip() const;
    Event<void(GameScreen*)> OnScreenShown;
    Event<void(GameScreen*)> OnScreenHidden;
    void SetTransition(Ref<ScreenTransition>);
};

}
