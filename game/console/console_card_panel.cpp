/*
 * Puts the row of ultimates and menu, the cards and the button hints into one panel, and passes on
 * size, mode, updates and buttons to them. The mode decides which of the two rows is in use, where
 * the hints stand and what they say. Hints are never edited in place: when mode, level amount or
 * the meaning of B changes, ShowHints builds them all anew, and PlaceHints then measures and
 * centres them. Init has to come before the campaign's events can arrive here, as it binds them.
 */
#include "game/console/console_card_panel.h"

#include "base/text.h"
#include "engine/ui/gamepad/console_button.h"
#include "engine/ui/kit.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/console/console_card.h"
#include "game/console/console_card_display.h"
#include "game/console/console_card_top_panel.h"
#include "game/console/console_ostvars_game_screen.h"
#include "game/console/levelup_changer.h"
#include "game/console/menu/console_menu_display.h"
#include "game/defs/heroes/hero_def.h"
#include "game/game_text.h"
#include "game/hud/bottombar/bottom_bar.h"
#include "game/tutorial/tutorial_controller.h"
#include "game/user/account/user_data.h"
#include "game/user/account/user_event_dispatcher.h"

namespace game
{

namespace
{

constexpr float designHeight = 292;
constexpr float unsafeSide = 96, unsafeEnd = 54; // of 1920 x 1080
// That is 62 for the cards and −34 for the row above them, which therefore begins above the
// panel's own upper edge.
constexpr float cardsY = designHeight - unsafeEnd - 176, topPanelY = cardsY - 96;
// The hints lie in the part of the screen that a television may cut off: the main menu lists all buttons, too.
constexpr float hintsY = designHeight - unsafeEnd + 8, hintsHeight = 32;
constexpr float hintsYAboveRow = 10; // the cards lie there while the row above them is in use

}

ConsoleCardPanel::ConsoleCardPanel(OstvarsGameController* controller)
    : BottomBarPanel(controller),
      topPanel(New<ConsoleCardTopPanel>(controller)),
      cards(New<ConsoleCardDisplay>(controller)),
      hints(New<engine::Drawable>())
{
    addChild(hints);
    addChild(topPanel);
    addChild(cards);
    topPanel->SetPosition({unsafeSide, topPanelY});
    cards->SetPosition({unsafeSide, cardsY});
}

void ConsoleCardPanel::Init(std::int32_t seatID)
{
    // SetHero calls Init for each selection, so without this the handlers would be added again and
    // again.
    if (!std::exchange(listens, true)) {
        UserData::Instance().EventDispatcher().SeatChanged.Add(Bind<&ConsoleCardPanel::SeatChanged>(this));
        GameController()->ActiveCampaign().EventDispatcher().AvailableHeroesChanged.Add(
            Bind<&ConsoleCardPanel::HeroesChanged>(this));
        // The hint for the level amount contains the chosen amount, so it must be written again.
        GameController()->ActiveCampaign().EventDispatcher().HeroLevelAmount.Add(
            Bind<&ConsoleCardPanel::ShowHints>(this));
    }
    cards->Init(seatID);
    topPanel->Init();
}

void ConsoleCardPanel::Layout(std::int32_t width, std::int32_t height)
{
    const float scale = float(height) / designHeight;
    // A height of 0 would make the division below fail; the last layout stays.
    if (scale <= 0)
        return;
    SetScale(scale);
    // In the panel's own units: 3840 x 584 gives a scale of 2 and 3840 / 2 − 192 = 1728.
    room = float(width) / scale - 2 * unsafeSide;
    cards->Layout(room);
    topPanel->Layout(room);
    PlaceHints();
}

void ConsoleCardPanel::Update(float elapsed)
{
    const TutorialController* const tutorial = GameController()->GetTutorialController();
    const bool attacks = !tutorial || !tutorial->ClosesWithB();
    // The tutorial is asked at each update, but the hints are rebuilt only when the answer differs
    // from the last one.
    if (std::exchange(attacksWithB, attacks) != attacks) {
        ShowHints();
        cards->ShowAttackHint(attacks);
    }
    // The hint exists only in formation mode, and whether the hero can be put down changes as he
    // is carried.
    if (const auto* const screen = dynamic_cast<ConsoleOstvarsGameScreen*>(&GameController()->GameScreen());
        screen && dropHint)
        dropHint->SetEnabled(screen->CanPutDown());
    cards->Update(elapsed);
    topPanel->Update(elapsed);
}

void ConsoleCardPanel::Clear()
{
    topPanel->Clear();
}

void ConsoleCardPanel::ChangeMode(ScreenMode to)
{
    // Set first, because ShowHints and PlaceHints read it.
    mode = to;
    // The cards are in use in all modes but CardTop, so exactly one of the two rows is in use at a
    // time.
    cards->ChangeMode(mode != ScreenMode::CardTop);
    topPanel->ChangeMode(mode == ScreenMode::CardTop);
    ShowHints();
}

void ConsoleCardPanel::SetHasGamepad(bool to)
{
    hints->SetAlpha(to ? 1 : 0.35f);
}

void ConsoleCardPanel::ShowHints()
{
    hints->RemoveAllChildren();
    const auto add = [this](std::string_view icons, Symbol key, std::string_view english, std::string_view more = {}) {
        const auto hint = New<engine::ConsoleButton>();
        hint->Init(
            engine::ConsoleButtonData(base::Concat(icons, " ", game::Text(key, english), more), "Zhavarr18", 32));
        hints->addChild(hint);
        return hint;
    };
    const auto addB = [&] {
        if (attacksWithB)
            add("[B]", "attack"_sym, "Attack");
        else
            add("[B]", "CLOSE_TEXT"_sym, "Close");
    };
    const auto* const screen = dynamic_cast<ConsoleOstvarsGameScreen*>(&GameController()->GameScreen());
    // The order matters: carrying a hero comes before waiting for a place, and both before the
    // plain modes, since a screen that waits on a card needs other hints than its mode alone would
    // give. On another kind of screen the second case is skipped.
    if (mode == ScreenMode::Formation) {
        dropHint = add("[A]", "drop"_sym, "Drop");
        add("[Y]", "bench"_sym, "Bench");
        add("[B]", "CANCEL_TEXT"_sym, "Cancel");
    } else if (screen && screen->WaitsOnCard()) {
        add("[LeftStick]", "choose_place"_sym, "Choose a Place");
        add("[B]", "CANCEL_TEXT"_sym, "Cancel");
    } else if (mode == ScreenMode::Card) {
        addB();
        add("[DU]", "row_above"_sym, "Row Above");
        add("[SEL]", "game_menu"_sym, "Game Menu");
        add("[STR]", "main_menu_text"_sym, "Main Menu");
        add("[LB] [RB]", "level_up_amount"_sym, "Level up amount",
            base::Concat(": ", LevelupChanger::NameOf(BottomBar::ChosenLevelUpAmount(*GameController()))));
        add("[LT]", "hold_for_valdrun_dmg"_sym, "Hold for Valdrun DMG");
    } else {
        add("[DD]", "back_to_cards"_sym, "Back to the Cards");
        addB();
        add("[SEL]", "game_menu"_sym, "Game Menu");
    }
    // After all hints have been added, as their widths decide where the row begins.
    PlaceHints();
}

void ConsoleCardPanel::PlaceHints()
{
    const std::vector<engine::Drawable*> shown = hints->GetAllChildren();
    const bool areAboveRow = mode == ScreenMode::CardTop; // else below the cards
    engine::Row(36, {shown.begin(), shown.end()})
        .PlaceInMiddleOf({unsafeSide, areAboveRow ? hintsYAboveRow : hintsY, room, hintsHeight});
    // Needs the bounds of the hints after they were placed. Below the cards they are not in the
    // menu's way, so an empty rectangle takes the reservation back.
    topPanel->MenuDisplay().KeepFree(areAboveRow ? hints->ScreenBounds() : Rect());
}

// --- Cards

void ConsoleCardPanel::SetHero(Hero* hero)
{
    // Goes through the whole Init, so the cards and the row above are also brought up to date.
    Init(hero ? hero->Def().SeatID : 0);
}

Hero* ConsoleCardPanel::SelectedHero() const
{
    return cards->SelectedCard().GetHero();
}

void ConsoleCardPanel::SwitchCards(ConsoleCard& to)
{
    cards->Select(to);
}

void ConsoleCardPanel::SeatChanged(std::int32_t seatID)
{
    cards->InitCard(seatID);
}

// A seat may have got its first hero.
void ConsoleCardPanel::HeroesChanged()
{
    // Init of the cards selects anew, so the seat is taken from the selected hero and handed back
    // to it. No hero means the player's own attack, 0.
    const Hero* const hero = SelectedHero();
    cards->Init(hero ? hero->Def().SeatID : 0);
}

bool ConsoleCardPanel::OnGamepadButton(engine::GamepadButton button, engine::GamepadButtonMode mode)
{
    // The row above gets only what the selected card didn't use, and it refuses everything while
    // it isn't in use.
    return cards->OnGamepadButton(button, mode) || topPanel->OnGamepadButton(button, mode);
}

}
