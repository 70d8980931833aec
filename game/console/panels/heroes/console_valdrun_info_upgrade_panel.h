#pragma once

#include "game/console/panels/heroes/console_valdrun_info_panel.h"
#include "game/dialogs/hero/forward.h"

namespace game
{

// The effects of a hero's upgrades, like ones together.
class ConsoleValdrunInfoUpgradePanel : public ConsoleValdrunInfoPanel
{
public:
    ConsoleValdrunInfoUpgradePanel();
    void Init(OstvarsGameController& controller, Hero& hero) override;
    void Layout(std::int32_t width) override;

private:
    ConsoleInfoRows<HeroInfoUpgradeCombined> rows;
};

}
