/*
 * Lets the compact equipment strip be initialised and laid out while drawing nothing.
 */
#include "game/hud/notices/hero_equipment_compact_display.h"

#include "tests/support/unbuilt/unbuilt.h"

// A strip without items.
namespace game
{

UNBUILT void HeroEquipmentCompactDisplay::Init(std::span<LootDef* const>) { }
UNBUILT void HeroEquipmentCompactDisplay::Layout(float, float, float) { }

}
