#pragma once

#include "game/hud/notices/upgrade_tip.h"

namespace game
{

// The upgrade's tip on consoles, in a cell of the hero's summary.
class ConsoleUpgradeTip : public UpgradeTip
{
public:
    ConsoleUpgradeTip();
    void Layout(std::int32_t width, std::int32_t height) override;
};

}
