#pragma once

#include "engine/app/forward.h"
#include "engine/display/forward.h"
#include "engine/names.h"

namespace engine
{

// Base of the game: its full screens, and above them the layers for dialogs. Nothing is shown before Init.
class GameBase : public base::Object
{
public:
    GameBase();

    Drawable& Root() const;
    // From bottom to top
    Drawable& UILayer() const { return *uiLayer; }
    Drawable& TooltipLayer() const { return *tooltipLayer; }
    Drawable& MidLayer() const { return *midLayer; }
    Drawable& TutorialLayer() const { return *tutorialLayer; }
    Drawable& OverLayer() const { return *overLayer; }
    ScreenController& GetScreenController() const { return *screenController; }

    virtual void Update(float elapsed); // in each pass; overriding ones call the base
    virtual void ResolutionChanged(std::int32_t width, std::int32_t height);
    virtual void Closing() { }

protected:
    void Init(Drawable& root);

private:
    Ref<Drawable> root;
    Ref<ScreenController> screenController;
    Ref<Drawable> uiLayer, tooltipLayer, midLayer, tutorialLayer, overLayer;
};

}
