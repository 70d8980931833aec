#pragma once

#include "engine/core/simple_timer.h"
#include "engine/ui/dialogs/dialog.h"

namespace engine
{

// A message that leaves by itself. DialogManager::ShowNotification shows it.
// Nothing in the game makes one yet.
class Notification : public Dialog
{
public:
    explicit Notification(Drawable* parentClip);
    void Show(std::string_view message, float seconds);

private:
    Ref<Drawable> text;
    SimpleTimer showTimer;
};

}
