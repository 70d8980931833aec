/*
 * Lists the heroes owned for one seat and puts the chosen one into it. Show fetches the list and
 * opens the dialog, FillRow draws a row whenever the selector asks for it, and Swap acts on the
 * selection when A is pressed. Rows and heroes share their index, and the caller hears of a
 * completed swap through the callback given to Show.
 */
#include "game/console/panels/heroes/console_swap_hero_dialog.h"

#include "engine/core/gamepad_button.h"
#include "engine/display/text/uniform_scaled_graphic.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/heroes/hero.h"
#include "game/console/menu/console_selector.h"
#include "game/console/panels/heroes/console_hero_portrait.h"
#include "game/defs/heroes/hero_def.h"
#include "game/dialogs/generic_dialog_background.h"
#include "game/game_text.h"
#include "game/user/account/user_data.h"
#include "game/user/features/user_hero_handler.h"
#include "game/user/party/user_instance_hero_handler.h"

namespace game
{

namespace
{

constexpr Vector2 dialogSize{500, 560};
constexpr float inset = 20;
constexpr std::int32_t rowHeight = 105, maskLayer = 36;

}

ConsoleSwapHeroDialog::ConsoleSwapHeroDialog(engine::Drawable* parentClip)
    : FramedDialog(
          parentClip, game::Text("CONSOLEVALDRUNINFOSWAPPANEL_SWAP_VALDRUN_TEXT"_sym, "Swap Valdrun"), dialogSize),
      list(New<ConsoleSelector>(rowHeight, maskLayer))
{
    addChild(list);
    SetButtonAction(engine::GamepadButton::A, Bind<&ConsoleSwapHeroDialog::Swap>(this));
}

void ConsoleSwapHeroDialog::Show(QuellaneGameInstance& of, std::int32_t seatID, Callback<void(Hero*)> onSwapped)
{
    // The party and the heroes have to be set before SetRows, as FillRow reads both.
    party = &of;
    heroes = UserData::Instance().HeroHandler().GetHeroesOwnedBySeatID(seatID);
    swapped = std::move(onSwapped);
    const float top = Frame().BottomOfTitleBar() + inset;
    list->SetPosition({inset, top});
    // With a title bar that ends at 40, top is 60 and the list gets 460 by 480.
    list->Layout(std::int32_t(dialogSize.x - 2 * inset), std::int32_t(dialogSize.y - top - inset));
    list->SetRows(std::int32_t(heroes.size()), Bind<&ConsoleSwapHeroDialog::FillRow>(this));
    ShowDialog();
}

void ConsoleSwapHeroDialog::FillRow(ConsoleSelectorRow& row, std::int32_t index) const
{
    Hero& hero = *heroes[std::size_t(index)];
    const UserInstanceHeroHandler& handler = party->HeroHandler();
    // A hero who already sits in the seat keeps his colours but gets no prompt; one who can't swap
    // in is grey.
    const bool canSwapIn = handler.HeroCanSwapIn(&hero), isSeated = handler.GetHeroInSeat(hero.Def().SeatID) == &hero;
    ShowHeroIn(row, *party, hero, canSwapIn && !isSeated ? "[A] " + game::Text("swap"_sym, "Swap") : "");
    row.Picture().SetGreyscale(!canSwapIn);
}

void ConsoleSwapHeroDialog::Swap()
{
    // The selection is negative when no row is selected.
    Hero* const chosen = list->Selected() < 0 ? nullptr : heroes[std::size_t(list->Selected())];
    UserInstanceHeroHandler& handler = party->HeroHandler();
    if (!chosen || !handler.HeroCanSwapIn(chosen))
        return;
    // Hides the dialog before the callback runs, so the callback may open something else.
    const Callback<void()> done = Bind(this, [this, chosen] {
        Hide();
        swapped(chosen);
    });
    // On true the swap is finished here at once; otherwise only the handler, which was given done
    // as well, can still call it.
    if (handler.SwapInHero(*chosen, true, done))
        done();
}

engine::GamepadElements ConsoleSwapHeroDialog::GetAllGamepadElements() const
{
    return list->GetAllGamepadElements();
}

engine::IGamepadElement* ConsoleSwapHeroDialog::GetDefaultGamepadElement() const
{
    return list->GetDefaultGamepadElement();
}

}
