#pragma once

#include "game/hud/bottombar/bottom_bar_top_box.h"

namespace game
{

// The formation, and the choice of a hero. Nothing in the game makes one yet.
class BottomBarTopBoxLeft : public BottomBarTopBox
{
public:
    explicit BottomBarTopBoxLeft(OstvarsGameController* controller);

protected:
    std::string TriggerName(bool selected) const override;
};

}
