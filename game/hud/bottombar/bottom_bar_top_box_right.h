#pragma once

#include "game/hud/bottombar/bottom_bar_top_box.h"

namespace game
{

// The attack, and the menu. Nothing in the game makes one yet.
class BottomBarTopBoxRight : public BottomBarTopBox
{
public:
    explicit BottomBarTopBoxRight(OstvarsGameController* controller);

protected:
    std::string TriggerName(bool selected) const override;
};

}
