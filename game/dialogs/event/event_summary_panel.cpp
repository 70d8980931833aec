/*
 * Shows a year's adventures and achievements in two upper rows, the hero with his items in a row
 * below, and a progress bar at the bottom. Show subscribes to unlocked achievements and has Fill
 * rebuild the rows from the year's data; Hide ends the subscription. An unlocked achievement
 * redraws the bar without rebuilding the rows. Subclasses can replace the hero's own tile through
 * ShowHero and reuse the frame through PlaceFrame.
 */
#include "game/dialogs/event/event_summary_panel.h"

#include "engine/ui/kit.h"
#include "engine/ui/widgets/progress_bar.h"
#include "game/app/game.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/heroes/hero.h"
#include "game/defs/heroes/hero_def.h"
#include "game/defs/items/loot_def.h"
#include "game/defs/items/rarity.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/dialogs/event/event_content_display.h"
#include "game/dialogs/event/event_content_icon_box.h"
#include "game/game_text.h"
#include "game/user/account/user_data.h"
#include "game/user/account/user_event_dispatcher.h"
#include "game/user/features/special_event_handler.h"
#include "game/user/features/user_loot_handler.h"

#include <ranges>

namespace game
{

namespace
{

constexpr std::size_t mostTiles = 4; // in each of the upper rows
constexpr float side = 29, gap = 10, upperWidth = 345, upperHeight = 115, lowerHeight = 135;
constexpr Vector2 barSize{550, 36};

// The silhouette of a slot: the graphic of its least item.
std::int32_t SilhouetteID(const HeroDef& hero, std::int32_t slot)
{
    // The first common item found for the slot wins. A slot that has none falls through to graphic
    // 0.
    for (const LootDef* const item : OstvarsGameDataSet::Instance().GetLootDefsByHeroID(hero.ID))
        if (item->SlotID == slot && item->RarityValue() == Rarity::Common)
            return item->Graphic;
    return 0;
}

}

// The background is made first so that it lies behind the rest. The three rows are only created in
// this list and become children in the body, after the progress bar.
EventSummaryPanel::EventSummaryPanel()
    : background(engine::AddPanel(*this, "ContainerBox2_SideBar")),
      title(engine::AddLabel(
          *this, game::Text("PROGRESS_TEXT"_sym, "PROGRESS"), "Verdana9", {.color = Color::FromHex(0x9d8cb8)})),
      adventures(New<EventContentDisplay>(game::Text("adventures"_sym, "Adventures"))),
      achievements(New<EventContentDisplay>(game::Text("achievement_dialog_title"_sym, "Achievements"))),
      hero(New<EventContentDisplay>(game::Text("VALDRUN_TEXT"_sym, "Valdrun"))),
      progress(AddEventProgress(*this, {0, 0, barSize.x, barSize.y}))
{
    addChild(adventures);
    addChild(achievements);
    addChild(hero);
}

void EventSummaryPanel::Show()
{
    // Show can come again for another year without a Hide between, so the old subscription is
    // dropped before a new one is made.
    listenWhileShown.Clear();
    listenWhileShown(UserData::Instance().EventDispatcher().AchievementUnlocked,
        Bind<&EventSummaryPanel::AchievementUnlocked>(this));
    Fill();
}

void EventSummaryPanel::Hide()
{
    listenWhileShown.Clear();
}

void EventSummaryPanel::AchievementUnlocked()
{
    ShowEventProgress(*progress, Event(), YearIndex());
}

void EventSummaryPanel::Fill()
{
    // Each row is emptied before it is filled, or the tiles of the year shown before would stay in
    // front of the new ones.
    adventures->Clear();
    // Entries after the fourth get no tile; a shorter list simply leaves the row shorter.
    for (AdventureDef* const adventure : Year().Objectives | std::views::take(mostTiles))
        adventures->Add().Init(*adventure, Event());
    achievements->Clear();
    for (AchievementDef* const achievement : Year().Achievements | std::views::take(mostTiles))
        achievements->Add().Init(*achievement);
    hero->Clear();
    if (!Year().Heroes.empty())
        FillHero();
    ShowEventProgress(*progress, Event(), YearIndex());
}

void EventSummaryPanel::ShowHero(HeroDef& shown)
{
    hero->Add(EventContentIconBox::LargeSize)
        .Init(shown, Year(), *Game::Instance().ActiveValdrunsInstance()->Controller());
}

void EventSummaryPanel::FillHero()
{
    // The row is built from the base definition of the first hero; further heroes of the year
    // aren't shown here.
    HeroDef& shown = Year().Heroes.front()->GetQueryHeroDef(DefQueryType::Base);
    // This comes before the items so that the hero's large tile leads the row.
    ShowHero(shown);
    // Holds one entry for each slot, at slot number less one: an item of slot 3 goes to worn[2].
    // Entries start as null, and if the player doesn't have the hero they all stay null, which
    // gives a row of silhouettes.
    std::array<LootDef*, UserLootHandler::LootSlots> worn{};
    if (const Hero* const own = OwnHero())
        for (LootDef* const item : own->Loot())
            if (item->SlotID >= 1 && std::size_t(item->SlotID) <= worn.size())
                worn[std::size_t(item->SlotID) - 1] = item;
    std::int32_t slot = 0;
    for (LootDef* const item : worn) {
        // Slots count from 1, so the number is raised before it is used: worn[0] is slot 1.
        ++slot;
        if (item)
            hero->Add().Init(*item, true);
        else
            hero->Add().InitEmptySlot(SilhouetteID(shown, slot), shown.Name());
    }
    if (!Year().HeroAchievements.empty())
        hero->Add().Init(*Year().HeroAchievements.front());
    else
        hero->Add().Init(0); // the row always has its eight frames
}

void EventSummaryPanel::PlaceFrame(std::int32_t width, std::int32_t height)
{
    // Layout reads this size after calling PlaceFrame, so PlaceFrame has to come first.
    size = {float(width), float(height)};
    background->SetWidth(size.x);
    background->SetHeight(size.y);
    title->SetPosition({(size.x - title->TextWidth()) / 2, size.y - std::ceil(title->TextHeight()) - 4});
}

void EventSummaryPanel::Layout(std::int32_t width, std::int32_t height)
{
    PlaceFrame(width, height);
    adventures->Layout(upperWidth, upperHeight);
    adventures->SetPosition({side, gap});
    achievements->Layout(upperWidth, upperHeight);
    achievements->SetPosition({size.x - side - upperWidth, gap});
    // The hero's row starts at 10 + 115 + 10 = 135 and the bar at 135 + 135 + 5 = 275. With a
    // width of 758 the upper rows span 29 to 374 and 384 to 729, and the hero's row is 700 wide.
    const float y = gap + upperHeight + gap;
    hero->Layout(size.x - 2 * side, lowerHeight);
    hero->SetPosition({side, y});
    progress->SetPosition({(size.x - barSize.x) / 2, y + lowerHeight + gap / 2});
}

void EventSummaryPanel::Update(float)
{
    // The adventure tiles are left out; only the achievements and the hero's row are updated.
    for (const EventContentDisplay* const row : {achievements.Get(), hero.Get()})
        for (const Ref<EventContentIconBox>& tile : row->Tiles())
            tile->Update();
}

}
