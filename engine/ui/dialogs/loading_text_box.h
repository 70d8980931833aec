#pragma once

#include "engine/core/simple_timer.h"
#include "engine/ui/dialogs/dialog.h"

namespace engine
{

// A message beside a turning circle, for as long as something takes. DialogManager::ShowLoadingTextBox shows it.
class LoadingTextBox : public Dialog
{
public:
    explicit LoadingTextBox(Drawable* parentClip);
    // Until the delay is over nothing is seen and nothing blocked.
    void Show(std::string_view message, float delay, bool initialTransparent, bool alwaysTransparent);
    void Hide(bool instant = false) override; // at once during the delay, else it slides
    // As with the pointer, nothing behind it can be used.
    bool OnGamepadOwnerButton(GamepadButton, GamepadButtonMode) override { return true; }
    bool OnGamepadOwnerAxis(GamepadAxis, GamepadAxisMode, Vector2) override { return true; }

private:
    void Appear();

    Ref<Drawable> background;
    Ref<Drawable> text;
    Ref<Drawable> loadingCircle;
    bool transparent = false;
    SimpleTimer delayTimer;
};

}
