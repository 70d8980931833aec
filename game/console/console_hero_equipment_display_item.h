#pragma once

#include "game/hud/notices/hero_equipment_compact_display_item.h"

namespace game
{

// A box with the picture of its item.
class ConsoleHeroEquipmentDisplayItem : public HeroEquipmentCompactDisplayItem
{
public:
    ConsoleHeroEquipmentDisplayItem();
    void Init(LootDef*) override;
    void Layout(float width, float height) override;

private:
    Ref<engine::UniformScaledGraphic> picture;
};

}
