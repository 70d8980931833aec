#pragma once

#include "game/tutorial/tutorial_controller.h"

namespace game
{

// Runs its steps one after another, in the order of the list, which their indices count from 0.
// Nothing in the game makes one yet.
class TutorialControllerLinear : public TutorialController
{
public:
    using TutorialController::TutorialController;

private:
    bool InitialStateSetup() override;
    void StateFinished(TutorialStateDef& state) override;
};

}
