/*
 * Lists the heroes that share a seat with the shown hero and puts another one into it. Init stores
 * the party and the seated hero and fills a row of pooled boxes; a click on a box and SwapNext
 * both end in SwapIn, which hands the change to the hero handler. The stored hero does not change
 * with a swap, so Init has to be called again for the new one.
 */
#include "game/dialogs/hero/console/valdrun_info_swap_panel.h"

#include "engine/core/gamepad_button.h"
#include "engine/ui/gamepad/console_button.h"
#include "engine/ui/kit.h"
#include "engine/ui/scroll/scroll_window.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/heroes/hero_def.h"
#include "game/dialogs/hero/hero_info_top_selector_character_box.h"
#include "game/game_text.h"
#include "game/user/account/user_data.h"
#include "game/user/features/user_hero_handler.h"
#include "game/user/party/user_instance_hero_handler.h"

namespace game
{

namespace
{

constexpr float titleHeight = 40, padding = 14, boxScale = 1.4f;
// The list is scaled as a whole, so a box of 64 is about 90 high on screen and the gap about 11
// wide.
constexpr std::int32_t boxSize = 64, gap = 8; // before they are scaled

}

ValdrunInfoSwapPanel::ValdrunInfoSwapPanel()
    : title(engine::AddLabel(*this, game::Text("available_swaps"_sym, "Available Swaps"), "Zhavarr22")),
      frame(engine::AddPanel(*this, "ContainerBox1")),
      prompt(New<engine::ConsoleButton>()),
      list(New<List>())
{
    prompt->Init(engine::ConsoleButtonData(engine::GamepadButton::Y, "$ " + game::Text("swap"_sym, "Swap")));
    addChild(prompt);
    list->SetHorz(true);
    list->RemoveScrollBar();
    list->LendFromPool(Bind<&ValdrunInfoSwapPanel::FillBox>(this));
    list->SetScale(boxScale);
    addChild(list);
}

void ValdrunInfoSwapPanel::Init(OstvarsGameController& party, Hero& shown)
{
    controller = &party;
    seated = &shown;
    std::vector<Hero*> others = UserData::Instance().HeroHandler().GetHeroesOwnedBySeatID(shown.Def().SeatID);
    // The seated hero is no swap for himself. If nobody else remains, the prompt is hidden and the
    // row is empty.
    std::erase(others, seated);
    prompt->SetVisible(!others.empty());
    list->SetItems(others, boxSize, boxSize);
    list->Refresh();
    list->SetScrollPercent(0, true);
}

void ValdrunInfoSwapPanel::FillBox(HeroInfoTopSelectorCharacterBox& box, Hero* const& hero)
{
    box.Init(*hero);
    // Assigned rather than added, so a box that comes back from the pool still has one handler.
    box.OnClicked = Bind<&ValdrunInfoSwapPanel::BoxClicked>(this);
}

void ValdrunInfoSwapPanel::Layout(std::int32_t width, std::int32_t height)
{
    const Vector2 size{float(width), float(height)};
    title->SetY(std::floor((titleHeight - title->TextHeight()) / 2));
    prompt->SetPosition({size.x - prompt->Width(), std::floor((titleHeight - prompt->Height()) / 2)});
    frame->SetY(titleHeight);
    frame->SetWidth(size.x);
    frame->SetHeight(size.y - titleHeight);
    const float room = size.y - titleHeight, boxHeight = float(boxSize) * boxScale;
    // Centres the scaled row in the frame: with a height of 160 the room is 120, the row 89.6, and
    // the list starts at 40 + 15 = 55. Its width is divided by the scale because Layout takes
    // units before scaling.
    list->SetPosition({padding, titleHeight + std::floor((room - boxHeight) / 2)});
    list->Layout(std::int32_t((size.x - 2 * padding) / boxScale), boxSize, 1, {float(gap), 0}, false);
}

// --- Swapping. The sheet follows the seat.

void ValdrunInfoSwapPanel::BoxClicked(HeroInfoTopSelectorCharacterBox& box)
{
    SwapIn(*box.GetHero());
}

// Asks for the seat's heroes anew instead of using the list on screen, which lacks the seated one
// and so gives no place to count from. Needs Init first.
void ValdrunInfoSwapPanel::SwapNext()
{
    const std::vector<Hero*> heroes = UserData::Instance().HeroHandler().GetHeroesOwnedBySeatID(seated->Def().SeatID);
    const auto place = std::ranges::find(heroes, seated);
    // With heroes A, B and C, B leads to C and C back to A. A seated hero who is not among them
    // leads to the first. If he is the only one, next is himself and nothing is swapped.
    Hero* const next = heroes.empty()                        ? nullptr
        : place == heroes.end() || place + 1 == heroes.end() ? heroes.front()
                                                             : *(place + 1);
    if (next && next != seated)
        SwapIn(*next);
}

void ValdrunInfoSwapPanel::SwapIn(Hero& hero)
{
    controller->GameInstance().HeroHandler().SwapInHero(hero, true);
}

}
