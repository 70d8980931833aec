#pragma once

#include "engine/core/simple_timer.h"
#include "engine/display/forward.h"
#include "engine/ui/dialogs/dialog.h"

namespace engine
{

// A sign in the lower right corner that something failed. A click on it tells what. DialogManager::ShowErrorBox shows
// it.
class ErrorBox : public Dialog
{
public:
    explicit ErrorBox(Drawable* parentClip);
    void Show(std::string_view message, float seconds);
    void Hide(bool instant = false) override; // always at once

private:
    void Clicked();
    void FadeOut();
    void FadeIcon(float from, float to);

    Ref<DrawableButton> icon;
    std::string message;
    SimpleTimer showTimer;
    SimpleTween fadeTween;
};

}
