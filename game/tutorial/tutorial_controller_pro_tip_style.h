#pragma once

#include "game/tutorial/tutorial_controller.h"

namespace game
{

// The tutorial that new players see: tips that appear when they fit.
class TutorialControllerProTipStyle : public TutorialController
{
public:
    explicit TutorialControllerProTipStyle(OstvarsGameController&);
};

}
