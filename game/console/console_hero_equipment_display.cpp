/*
 * Gives the base display a factory that makes ConsoleHeroEquipmentDisplayItem boxes, so that its
 * row shows item pictures.
 */
#include "game/console/console_hero_equipment_display.h"

#include "game/console/console_hero_equipment_display_item.h"

namespace game
{

ConsoleHeroEquipmentDisplay::ConsoleHeroEquipmentDisplay()
    : HeroEquipmentCompactDisplay(
          []() -> Ref<HeroEquipmentCompactDisplayItem> { return New<ConsoleHeroEquipmentDisplayItem>(); })
{
}

}
