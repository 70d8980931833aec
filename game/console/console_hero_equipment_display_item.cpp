/*
 * Adds a picture to the compact equipment box: Init picks or hides it, and Layout fits it inside
 * the border.
 */
#include "game/console/console_hero_equipment_display_item.h"

#include "engine/ui/kit.h"
#include "game/defs/items/loot_def.h"

namespace game
{

namespace
{

constexpr float border = 4;

}

ConsoleHeroEquipmentDisplayItem::ConsoleHeroEquipmentDisplayItem()
    : picture(engine::AddIcon(*this, "", {1, 1}, {border, border}))
{
    picture->SetMouseEnabled(false);
    picture->SetMouseChildren(false);
    picture->SetVisible(false);
    setChildIndex(picture, 1); // in front of the box, behind its marks
}

void ConsoleHeroEquipmentDisplayItem::Init(LootDef* item)
{
    HeroEquipmentCompactDisplayItem::Init(item);
    // An empty box hides its picture but keeps the old graphic.
    picture->SetVisible(item);
    if (item)
        picture->SetGraphicByID(item->Graphic);
}

void ConsoleHeroEquipmentDisplayItem::Layout(float width, float height)
{
    HeroEquipmentCompactDisplayItem::Layout(width, height);
    // A width of 48 leaves 40 for the picture; tiny boxes still get 1.
    picture->SetSize(std::max(1.f, width - 2 * border), std::max(1.f, height - 2 * border), 4);
}

}
