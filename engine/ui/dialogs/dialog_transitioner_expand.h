#pragma once

#include "engine/names.h"
#include "engine/ui/dialogs/dialog_transitioner.h"
#include "engine/ui/forward.h"

namespace engine
{

class DialogTransitionerExpand : public DialogTransitioner
{
public:
    explicit DialogTransitionerExpand(Dialog&);
    // Grows from a point; −1: rests in the middle.
    void SetValues(float startX, float startY, float endX = -1, float endY = -1, bool dontSettle = false);
};

}
