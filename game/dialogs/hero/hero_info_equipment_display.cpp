/*
 * Shows a hero's items in rows, one below the other. Init asks the hero for the item of each slot
 * and hands it to the row. The constructor subscribes to changes of loot, and a change to an item
 * of the shown hero runs Init again for all rows.
 */
#include "game/dialogs/hero/hero_info_equipment_display.h"

#include "game/battle/heroes/hero.h"
#include "game/defs/heroes/hero_def.h"
#include "game/defs/items/loot_def.h"
#include "game/dialogs/hero/hero_info_equipment_box.h"
#include "game/user/account/user_data.h"
#include "game/user/account/user_event_dispatcher.h"

namespace game
{

HeroInfoEquipmentDisplay::HeroInfoEquipmentDisplay()
{
    constexpr std::int32_t gap = 3;
    std::int32_t y = 0;
    for (Ref<HeroInfoEquipmentBox>& row : rows) {
        row = New<HeroInfoEquipmentBox>();
        // The row gets the old y while y moves on: 0, 74, 148 and so on.
        row->SetY(float(std::exchange(y, y + HeroInfoEquipmentBox::FixedHeight + gap)));
        addChild(row);
    }
    UserData::Instance().EventDispatcher().LootChanged.Add(Bind<&HeroInfoEquipmentDisplay::LootChanged>(this));
}

void HeroInfoEquipmentDisplay::Init(Hero& to)
{
    hero = &to;
    // Slots count from 1, rows from 0.
    for (std::size_t i = 0; i < rows.size(); ++i)
        rows[i]->Init(hero->GetLootBySlotID(std::int32_t(i) + 1), *hero);
}

void HeroInfoEquipmentDisplay::Layout(std::int32_t width)
{
    for (const Ref<HeroInfoEquipmentBox>& row : rows)
        row->Layout(width);
}

void HeroInfoEquipmentDisplay::LootChanged(LootDef& changed)
{
    if (hero && changed.HeroID == hero->Def().ID)
        Init(*hero);
}

}
