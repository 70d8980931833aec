/*
 * Offers the heroes who could replace a seated one in a scroll list above a blocker that covers
 * the screen. Show leaves out the seated hero, hands the others to the list, which fills pooled
 * rows through FillRow, and then sizes the panel to their number. A press on a row removes the
 * panel and asks the party's hero handler for the swap. A tutorial option can hold the list at its
 * top meanwhile.
 */
#include "game/dialogs/hero/hero_dialog_swap_seat_panel.h"

#include "engine/display/drawable_event_dispatcher.h"
#include "engine/display/sprite/simple_sprite.h"
#include "engine/foundation/engine_settings.h"
#include "engine/ui/kit.h"
#include "engine/ui/scroll/scroll_bar.h"
#include "engine/ui/scroll/scroll_window.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/dialogs/flair_container.h"
#include "game/dialogs/hero/hero_swap_seat_list_item.h"
#include "game/tutorial/tutorial_events.h"
#include "game/user/party/user_instance_hero_handler.h"

namespace game
{

namespace
{

constexpr float dimmed = 0.2f;
// The step from row to row includes the gap below a row, which is why Layout takes one gap off the
// total.
constexpr std::int32_t margin = 12, gap = 6, mostRows = 3, rowStep = HeroSwapSeatListItem::FixedHeight + gap;
const Symbol& noScroll = "no_swap_pane_scroll"_sym;

}

HeroDialogSwapSeatPanel::HeroDialogSwapSeatPanel()
    : blocker(engine::AddBox(*this, {}, Color::Black)),
      background(engine::AddPanel(*this, "BGStandard")),
      list(New<List>()),
      flair(New<FlairContainer>())
{
    blocker->SetAlpha(dimmed);
    blocker->Events().MouseDown.Add(Bind<&HeroDialogSwapSeatPanel::Hide>(this));
    list->LendFromPool(Bind<&HeroDialogSwapSeatPanel::FillRow>(this), [](HeroSwapSeatListItem& row) { row.Clear(); });
    list->SetPosition({margin, margin});
    addChild(list);
    flair->Init();
    addChild(flair);
}

void HeroDialogSwapSeatPanel::Show(OstvarsGameController& party, Hero& seated, std::span<Hero* const> candidates)
{
    // The exchange stores the new party and yields the former one. Showing the same party again
    // keeps its subscriptions instead of adding them twice.
    if (std::exchange(controller, &party) != &party) {
        listen.Clear();
        TutorialEvents& events = controller->GetTutorialEvents();
        listen(events.OnTutorialOptionAdded, Bind<&HeroDialogSwapSeatPanel::OptionAdded>(this));
        listen(events.OnTutorialOptionRemoved, Bind<&HeroDialogSwapSeatPanel::OptionRemoved>(this));
    }
    // The span gives read access to the caller's array, so the seated hero is removed from a copy.
    std::vector<Hero*> others(candidates.begin(), candidates.end());
    std::erase(others, &seated);
    list->SetItems(others, HeroSwapSeatListItem::FixedWidth, rowStep);
    // Needs the items in place, since their number decides the height.
    Layout();
    list->SetScrollPercent(0, true);
}

void HeroDialogSwapSeatPanel::FillRow(HeroSwapSeatListItem& row, Hero* const& hero)
{
    row.Init(controller->GameInstance(), *hero, Bind<&HeroDialogSwapSeatPanel::Swap>(this));
}

// An empty list is as high as a full one.
void HeroDialogSwapSeatPanel::Layout()
{
    const std::int32_t count = list->ItemCount();
    const bool scrolls = count == 0 || count > mostRows;
    // Two heroes give 2 * rowStep - gap and no scroll bar; five give the height of three rows, and
    // the width grows by the bar and a gap.
    const std::int32_t height = (scrolls ? mostRows : count) * rowStep - gap;
    const std::int32_t width = HeroSwapSeatListItem::FixedWidth + (scrolls ? list->ScrollBarWidth() + gap : 0);
    background->SetWidth(float(width + 2 * margin));
    background->SetHeight(float(height + 2 * margin));
    flair->SetPositions(*background);
    list->Layout(width, height);
    list->GetScrollBar().SetVisible(scrolls);

    const engine::EngineSettings& screen = engine::EngineSettings::Instance();
    blocker->Sprite().SetAsBox(screen.ScreenWidth, screen.ScreenHeight, Color::Black);
    // The blocker is placed relative to the panel: with the panel at (300, 200) it goes to (-300,
    // -200), the corner of the screen.
    blocker->SetPosition({-float(ScreenX()), -float(ScreenY())});
}

void HeroDialogSwapSeatPanel::Swap(Hero& hero)
{
    Hide();
    controller->GameInstance().HeroHandler().SwapInHero(hero, true);
}

// --- While the tutorial explains a row the list stays where it is

void HeroDialogSwapSeatPanel::OptionAdded(Symbol option)
{
    if (option != noScroll)
        return;
    // Locked and moved to the top together, so the first rows stay in view. Removing the option
    // unlocks the bar without moving the list.
    list->GetScrollBar().AllowScroll = false;
    list->SetScrollPercent(0, true);
}

void HeroDialogSwapSeatPanel::OptionRemoved(Symbol option)
{
    if (option == noScroll)
        list->GetScrollBar().AllowScroll = true;
}

}
