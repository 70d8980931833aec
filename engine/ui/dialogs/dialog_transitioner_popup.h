#pragma once

#include "engine/names.h"
#include "engine/ui/dialogs/dialog_transitioner.h"
#include "engine/ui/forward.h"

namespace engine
{

class DialogTransitionerPopup : public DialogTransitioner
{
public:
    explicit DialogTransitionerPopup(Dialog&); // from below
};

}
