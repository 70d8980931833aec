/*
 * Shows the heroes who could take a seat as cards. Init removes the seated hero, fills the list
 * and has the base arrange the resulting entries; a press on a card's button closes the panel and
 * asks the hero handler for the swap. The controller has to be set before the list gets its items,
 * because FillCard reads it.
 */
#include "game/dialogs/hero/hero_dialog_swap_seat_panel2.h"

#include "engine/ui/scroll/scroll_window.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/dialogs/hero/hero_dialog_swap_seat_item2.h"
#include "game/user/party/user_instance_hero_handler.h"

namespace game
{

namespace
{

constexpr std::int32_t maskLayer = 39; // it lies above other lists

}

// Delegates so that one new list reaches both the base and the reference member.
HeroDialogSwapSeatPanel2::HeroDialogSwapSeatPanel2() : HeroDialogSwapSeatPanel2(*New<List>(maskLayer)) { }

HeroDialogSwapSeatPanel2::HeroDialogSwapSeatPanel2(List& list) : CardPanel(list), list(list)
{
    list.LendFromPool(
        Bind<&HeroDialogSwapSeatPanel2::FillCard>(this), [](HeroDialogSwapSeatItem2& card) { card.Clear(); });
}

void HeroDialogSwapSeatPanel2::Init(std::vector<Hero*> candidates, OstvarsGameController* party, Hero& seated)
{
    controller = party;
    std::erase(candidates, &seated);
    const Vector2 size = HeroDialogSwapSeatItem2::FixedSize();
    list.SetItems(candidates, std::int32_t(size.x), std::int32_t(size.y));
    const auto cards = list.ScrollPane().Items();
    Arrange(std::vector<engine::ScrollEntry*>(cards.begin(), cards.end()), size);
}

void HeroDialogSwapSeatPanel2::FillCard(HeroDialogSwapSeatItem2& card, Hero* const& hero)
{
    card.Init(controller->GameInstance(), *hero, Bind<&HeroDialogSwapSeatPanel2::SwapButtonPressed>(this));
}

void HeroDialogSwapSeatPanel2::SwapButtonPressed(Hero& hero)
{
    Close();
    controller->GameInstance().HeroHandler().SwapInHero(hero, true);
}

}
