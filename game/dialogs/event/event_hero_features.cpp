/*
 * Presents what an event's year offers a hero in three stacked rows: equipment with a chest,
 * specializations and upgrades. Init refills the rows from the year's data, and Layout then places
 * them, so Layout must follow Init. The chest is a child of the equipment row but not one of its
 * tiles, so it is cleared and placed separately.
 */
#include "game/dialogs/event/event_hero_features.h"

#include "engine/ui/kit.h"
#include "game/defs/heroes/upgrade_def.h"
#include "game/defs/items/chest_type_def.h"
#include "game/defs/items/loot_def.h"
#include "game/dialogs/event/event_content_icon_box.h"
#include "game/dialogs/event/event_upgrade_display.h"
#include "game/game_text.h"
#include "game/user/features/special_event_year_data.h"

#include <ranges>

namespace game
{

namespace
{

constexpr std::size_t mostItems = 4, mostUpgrades = 2;
constexpr float firstItemX = 15, gap = 10;
constexpr Vector2 chestSize{96, 80};

}

EventHeroFeatures::EventHeroFeatures()
    : equipment(New<EventContentDisplay>(game::Text("equipment_chests"_sym, "Equipment & Chests"))),
      chest(engine::AddIcon(*equipment, "", chestSize)),
      chestTip(*chest),
      specializations(New<EventUpgradeDisplay>(game::Text("specializations"_sym, "Specializations"))),
      upgrades(New<EventUpgradeDisplay>(game::Text("upgrades"_sym, "Upgrades")))
{
    IsGamepadTraversible = true;
    addChild(equipment);
    addChild(specializations);
    addChild(upgrades);
}

void EventHeroFeatures::Init(const SpecialEventYearData& year)
{
    equipment->Clear();
    // Four small tiles end at x = 15 + 4 * 72 + 3 * 10 = 333. The chest begins 106 before the
    // right edge, so they stay apart from a width of 439 on.
    for (LootDef* const item : year.Equipment | std::views::take(mostItems))
        equipment->Add().Init(*item, false);
    chest->Clear();
    // Of several chests the last is shown. Without one the icon stays cleared and its tooltip
    // empty.
    if (!year.Chests.empty())
        chest->SetGraphicByID(year.Chests.back()->GraphicID);
    chestTip.SetText(year.Chests.empty() ? "" : year.ShopDesc);
    specializations->Clear();
    for (const UpgradeDef* const upgrade : year.Specializations | std::views::take(mostUpgrades))
        specializations->AddUpgrade(
            upgrade->SpecializationGraphic(), upgrade->SpecializationName(), upgrade->SpecializationDescription());
    upgrades->Clear();
    for (const Ref<UpgradeDef>& upgrade : year.Upgrades | std::views::take(mostUpgrades))
        upgrades->AddUpgrade(upgrade->Graphic, upgrade->Name(), upgrade->Description());
}

void EventHeroFeatures::Layout(float width, float rowHeight)
{
    float y = 0;
    for (EventContentDisplay* const row :
        std::initializer_list<EventContentDisplay*>{equipment, specializations, upgrades}) {
        row->Layout(width, rowHeight);
        // exchange returns the old y and moves it on for the next row: with a height of 110 the
        // rows stand at 0, 110 and 220.
        row->SetY(std::exchange(y, y + rowHeight));
    }
    float x = firstItemX; // in place of the even gaps: the chest stands on the right
    // Has to come after the row's own Layout, which would spread the tiles again. Only x is
    // replaced; y stays as set there.
    for (const Ref<EventContentIconBox>& tile : equipment->Tiles()) {
        tile->SetX(x);
        x += tile->Width() + gap;
    }
    // In a row 110 high y is (110 - 80) / 2 + 6 = 21, slightly below the middle because the title
    // plate takes room at the top.
    chest->SetPosition({width - chestSize.x - gap, (rowHeight - chestSize.y) / 2 + 6});
}

}
