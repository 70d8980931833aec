/*
 * Steps the number of levels bought at once and shows the result in a popup. The bottom bar owns
 * the number: ChangeLevelAmount has it take the step, then reads back what came of it. The text is
 * written and measured before the popup is shown, and a timer hides it again.
 */
#include "game/console/levelup_changer.h"

#include "base/text.h"
#include "engine/foundation/engine_settings.h"
#include "engine/ui/dialogs/dialog_manager.h"
#include "engine/ui/gamepad/console_button.h"
#include "engine/ui/kit.h"
#include "game/battle/ostvars_game_screen.h"
#include "game/game_text.h"
#include "game/hud/bottombar/bottom_bar.h"
#include "game/hud/ui_controller.h"

namespace game
{

namespace
{

constexpr float timeShown = 2, timeToFade = 0.2f, padding = 10, down = 0.64f; // of the screen's height

}

LevelupChanger::LevelupChanger(OstvarsGameScreen& screen)
    : FadingPopup(timeToFade),
      screen(screen),
      panel(engine::AddPanel(*this, "BGThin")),
      line(New<engine::ConsoleButton>())
{
    addChild(line);
}

void LevelupChanger::ChangeLevelAmount(std::int32_t direction)
{
    UIController* const ui = screen.GetUIController();
    // Without a UI there is no bar to hold the amount, so nothing changes and nothing is shown.
    if (!ui)
        return;
    ui->GetBottomBar().ConsoleCycleLevelUpAmount(direction);
    ShowAmount(ui->GetBottomBar().LevelUpAmount());
    engine::DialogManager::Instance().TooltipLayer()->addChild(this); // over the menu's notices
    Show();
    hideTimer.Start(timeShown, Bind<&LevelupChanger::Hide>(this));
}

std::string LevelupChanger::NameOf(std::int32_t amount)
{
    // A negative amount stands for buying up to the next upgrade; 10 gives "x10".
    return amount < 0 ? game::Text("next_upgrade_2"_sym, "Next upgrade") : base::Concat("x", amount);
}

void LevelupChanger::ShowAmount(std::int32_t amount)
{
    line->Init(engine::ConsoleButtonData(
        base::Concat("[LB] ", game::Text("level_up_amount"_sym, "Level up amount"), ": {", NameOf(amount), "} [RB]"),
        "Zhavarr22", 42, Color::FromHex(0xffc845)));
    // The panel's size is taken from the line, so the line is laid out first. FitScreen comes
    // before the position, which uses the scale.
    line->Layout();
    FitScreen();
    const Vector2 size{line->Width() + 2 * padding, line->Height() + 2 * padding},
        room = engine::EngineSettings::Instance().ScreenSize();
    line->SetPosition({padding, padding});
    panel->SetWidth(size.x);
    panel->SetHeight(size.y);
    // The size is in the popup's own units and has to be scaled to compare with the screen. At
    // scale 1, a panel of 600 by 80 on a screen of 1920 by 1080 goes to (660, 640).
    SetPosition({(room.x - size.x * Scale()) / 2, (room.y - size.y * Scale()) * down});
}

}
