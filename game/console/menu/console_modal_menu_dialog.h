#pragma once

#include "engine/ui/dialogs/dialog.h"

namespace game
{

// The menu through which players with a gamepad reach most screens.
class ConsoleModalMenuDialog : public engine::Dialog
{
public:
    using engine::Dialog::Dialog;

    void RefreshActiveEvents(); // a special event has begun or ended
};

}
