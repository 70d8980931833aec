#pragma once

#include "engine/ui/dialogs/dialog.h"

namespace game
{

// The lobby.
class TrialsDialog : public engine::Dialog
{
public:
    using engine::Dialog::Dialog;

    void Refreshed(); // the trials handler has read new data by itself
};

}
