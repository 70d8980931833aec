#include "game/dialogs/event/event_valdrun_panel.h"

#include "engine/display/text/uniform_scaled_graphic.h"
#include "engine/ui/kit.h"
#include "game/battle/heroes/hero.h"
#include "game/defs/heroes/hero_def.h"
#include "game/defs/heroes/upgrade_def.h"
#include "game/defs/items/chest_type_def.h"
#include "game/defs/items/loot_def.h"
#include "game/dialogs/event/event_content_display.h"
#include "game/dialogs/event/event_content_icon_box.h"
#include "game/dialogs/event/event_upgrade_display.h"
#include "game/dialogs/event/large_hero_display_box.h"
#include "game/dialogs/hero/hero_info_stats_display.h"
#include "game/game_text.h"
#include "game/user/account/user_data.h"
#include "game/user/features/special_event_handler.h"
#include "game/user/features/user_hero_handler.h"

#include <ranges>

namespace game
{

namespace
{

constexpr std::size_t mostItems = 4, mostUpgrades = 2;
constexpr float gap = 10, rowHeight = 115, firstRowY = -5, scoresWidth = 60;
constexpr float cardX = scoresWidth + gap, rowsX = cardX + LargeHeroDisplayBox::FixedSize.x + gap;
constexpr float firstItemX = 15, itemGap = 10;
constexpr Vector2 chestSize{96, 80};

}

EventValdrunPanel::EventValdrunPanel()
    : scores(New<HeroInfoStatsDisplay>()),
      card(New<LargeHeroDisplayBox>()),
      equipment(New<EventContentDisplay>(game::Text("equipment_chests"_sym, "Equipment & Chests"))),
      chest(engine::AddIcon(*equipment, "", chestSize)),
      chestTip(*chest),
      specializations(New<EventUpgradeDisplay>(game::Text("specializations"_sym, "Specializations"))),
      upgrades(New<EventUpgradeDisplay>(game::Text("upgrades"_sym, "Upgrades")))
{
    for (engine::Drawable* const part :
        std::initializer_list<engine::Drawable*>{scores, card, equipment, specializations, upgrades})
        addChild(part);
}

void EventValdrunPanel::Show()
{
    Hero* const hero
        = Year().Heroes.empty() ? nullptr : UserData::Instance().HeroHandler().GetHeroByID(Year().Heroes.front()->ID);
    scores->SetVisible(hero);
    card->SetVisible(hero);
    if (hero) {
        scores->Init(*hero, true);
        card->Init(*hero);
    }
    equipment->Clear();
    for (LootDef* const item : Year().Equipment | std::views::take(mostItems))
        equipment->Add().Init(*item, false);
    chest->Clear();
    if (!Year().Chests.empty())
        chest->SetGraphicByID(Year().Chests.back()->GraphicID);
    chestTip.SetText(Year().Chests.empty() ? "" : Year().ShopDesc);
    specializations->Clear();
    for (const UpgradeDef* const upgrade : Year().Specializations | std::views::take(mostUpgrades))
        specializations->AddUpgrade(
            upgrade->SpecializationGraphic(), upgrade->SpecializationName(), upgrade->SpecializationDescription());
    upgrades->Clear();
    for (const Ref<UpgradeDef>& upgrade : Year().Upgrades | std::views::take(mostUpgrades))
        upgrades->AddUpgrade(upgrade->Graphic, upgrade->Name(), upgrade->Description());
}

void EventValdrunPanel::Layout(std::int32_t width, std::int32_t)
{
    scores->Layout(std::int32_t(LargeHeroDisplayBox::FixedSize.y));
    card->SetPosition({cardX, 0});
    const float rowWidth = float(width) - rowsX;
    float y = firstRowY;
    for (EventContentDisplay* const row : {equipment.Get(), static_cast<EventContentDisplay*>(specializations.Get()),
             static_cast<EventContentDisplay*>(upgrades.Get())}) {
        row->Layout(rowWidth, rowHeight);
        row->SetPosition({rowsX, y});
        y += rowHeight;
    }
    float x = firstItemX; // in place of the even gaps: the chest stands on the right
    for (const Ref<EventContentIconBox>& tile : equipment->Tiles()) {
        tile->SetX(x);
        x += tile->Width() + itemGap;
    }
    chest->SetPosition({rowWidth - chestSize.x - gap, (rowHeight - chestSize.y) / 2 + 6});
}

}
