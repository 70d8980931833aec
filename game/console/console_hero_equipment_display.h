#pragma once

#include "game/hud/notices/hero_equipment_compact_display.h"

namespace game
{

// What a hero wears, as a row of boxes large enough to show the items.
class ConsoleHeroEquipmentDisplay : public HeroEquipmentCompactDisplay
{
public:
    ConsoleHeroEquipmentDisplay();
};

}
