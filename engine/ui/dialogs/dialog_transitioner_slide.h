#pragma once

#include "engine/names.h"
#include "engine/ui/dialogs/dialog_transitioner.h"
#include "engine/ui/forward.h"

namespace engine
{

class DialogTransitionerSlide : public DialogTransitioner
{
public:
    explicit DialogTransitionerSlide(Dialog&);
    void SetTransitionStyle(TransitionLocation from, TransitionLocation to);
    float TargetOffsetX = 0;
    float TargetOffsetY = 0;
};

}
