#pragma once

#include "game/dialogs/dialog_panel.h"
#include "game/names.h"
#include "game/user/forward.h"

namespace game
{

// A page of the trials' dialog.
class TrialsDialogPanel : public DialogPanel
{
public:
    void Init(UserTrialsHandler& trials) { handler = &trials; } // before Show
    virtual void Refreshed() { } // the handler has new data

protected:
    UserTrialsHandler* handler = nullptr;
};

}
