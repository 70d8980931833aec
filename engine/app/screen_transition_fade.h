#pragma once

#include "engine/app/screen_transition.h"
#include "engine/names.h"

namespace engine
{

// Fades.
class ScreenTransitionFade : public ScreenTransition
{
public:
};

}
