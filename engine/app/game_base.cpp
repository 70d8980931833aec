/*
 * Builds the node tree the game draws into, and passes frame updates and size changes on to the
 * screen in front. The constructor only makes the layers. Init hangs them below the root,
 * registers Update and gives the layers to DialogManager before enabling it.
 */
#include "engine/app/game_base.h"

#include "engine/app/game_screen.h"
#include "engine/app/screen_controller.h"
#include "engine/core/enter_frame_manager.h"
#include "engine/ui/dialogs/dialog_manager.h"
#include "engine/ui/dialogs/request_dialogs.h"

namespace engine
{

GameBase::GameBase()
    : screenController(New<ScreenController>()),
      uiLayer(New<Drawable>()),
      tooltipLayer(New<Drawable>()),
      midLayer(New<Drawable>()),
      tutorialLayer(New<Drawable>()),
      overLayer(New<Drawable>())
{
}

Drawable& GameBase::Root() const
{
    // There is no root until Init has run, so call this only afterwards.
    return *root;
}

void GameBase::Init(Drawable& below)
{
    root = &below;
    // Children are added from bottom to top: the screens first, overLayer last.
    for (Drawable* layer : {&screenController->GetScreenClip(), uiLayer.Get(), tooltipLayer.Get(), midLayer.Get(),
             tutorialLayer.Get(), overLayer.Get()})
        root->addChild(layer);
    // Update is virtual, so the override of a derived class is what gets called.
    EnterFrameManager::Instance().Add(this, Bind<&GameBase::Update>(this));
    DialogManager& dialogs = DialogManager::Instance();
    dialogs.SetUILayer(*uiLayer);
    dialogs.SetTooltipLayer(*tooltipLayer);
    dialogs.SetMidLayer(*midLayer);
    dialogs.SetTutorialLayer(*tutorialLayer);
    dialogs.SetOverLayer(*overLayer);
    dialogs.Enable();
    RequestBoxes::Install(New<RequestDialogs>());
}

void GameBase::Update(float elapsed)
{
    if (GameScreen* screen = screenController->ActiveScreen())
        screen->Update(elapsed);
}

void GameBase::ResolutionChanged(std::int32_t width, std::int32_t height)
{
    // Covered screens aren't told; they compare sizes in GameScreen::ReShow when they come back.
    if (GameScreen* screen = screenController->ActiveScreen())
        screen->Resize(width, height);
    DialogManager::Instance().ResolutionChanged(width, height);
}

}
