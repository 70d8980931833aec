#pragma once

#include "game/hud/notices/hero_equipment_compact_display.h"

namespace game
{

// A hero's equipment, as a row of boxes large enough to show the items.
class ConsoleHeroEquipmentDisplay : public HeroEquipmentCompactDisplay
{
public:
    ConsoleHeroEquipmentDisplay();
};

}
