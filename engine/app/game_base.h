#pragma once

#include "engine/app/forward.h"
#include "engine/display/forward.h"
#include "engine/names.h"

namespace engine
{

class GameBase : public base::Object
{
public:
    Drawable& Root() const;
    Drawable& UILayer() const;
    Drawable& TooltipLayer() const;
    Drawable& MidLayer() const;
    Drawable& TutorialLayer() const;
    Drawable& OverLayer() const; // bottom to top
    ScreenController& GetScreenController() const;
    virtual void Update(float elapsed);
    virtual void ResolutionChanged(std::int32_t width, std::int32_t height);
    virtual void Closing();
};

}
