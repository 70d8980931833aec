#include "base/log.h"
#include "base/text.h"
#include "game/app/command_line.h"
#include "game/app/game_settings.h"
#include "game/app/idle_game_manager.h"
#include "game/app/launcher_manager.h"
#include "game/app/platform/razer_manager.h"
#include "game/battle/offline/offline_progress_handler_old.h"
#include "game/debug/gallery.h"
#include "game/debug/journey.h"
#include "game/debug/widget_sheet.h"
#include "platform/app/system.h"
#include "platform/app/time.h"
#include "platform/input/input.h"

#include <cstdio>

using platform::Application;

namespace
{

// The game, watched from outside: journeys, pictures and an end that was asked for.
class Program : public platform::Program
{
public:
    Program(const game::CommandLine& line, bool isWatched) : line(line), isWatched(isWatched)
    {
        if (line.scene == "gallery")
            game = base::New<game::Gallery>(line.server);
        else if (line.scene == "widgets" || line.scene == "console")
            game = base::New<game::WidgetSheet>(line.server, line.scene == "console");
        else if (line.scene == "launcher")
            game = base::New<game::LauncherManager>(line.server);
        else
            game = base::New<game::IdleGameManager>(line.server);
        game::GameSettings::Instance().StartedForAdmin = line.admin;
        game::GameSettings::Instance().StartedForGamepad = line.gamepad;
        game::OfflineProgressHandlerOLD::IsChosen = line.olderCatchUp;
        if (line.lighting)
            game::RazerManager::Install(base::New<game::RazerManager>(base::New<game::LoggedLighting>()));
    }

    void Awake() override
    {
        // A journey presses buttons without a gamepad, and off screen the game looks for none.
        if (line.gamepad && !isWatched && platform::Input::JoystickNames().empty())
            platform::Input::SetJoystickNames({"Controller (XBOX 360 For Windows)"});
        game->Awake();
    }
    void Start() override
    {
        game->Start();
        if (!line.journey.empty())
            journey = base::New<game::Journey>(*game, line.journey, line.pictures);
    }
    void GameUpdate() override
    {
        if (journey)
            journey->Update();
        game->GameUpdate();
        const double before = std::exchange(seconds, seconds + platform::Time::DeltaTime());
        if (line.seconds > 0 && before < line.seconds && seconds >= line.seconds) {
            TakeShot();
            Application::Quit(); // once: the game may want to save before
        }
    }
    void Gui() override { game->Gui(); }
    void Draw() override
    {
        // Off screen a journey is only seen on its pictures, and drawing takes most of a frame without a graphics chip.
        if (!journey || platform::System::HasDesktop())
            game->Draw();
        if (journey)
            journey->EndFrame();
    }
    void Quitting() override
    {
        TakeShot();
        if (journey)
            journey->GameEnds();
        game->Quitting();
    }
    int ExitCode() const { return game->ExitCode; }

private:
    // The first call counts: later the box of the closing save covers the game.
    void TakeShot()
    {
        if (line.shot.empty() || std::exchange(shotTaken, true) || game::TakePicture(line.shot))
            return;
        base::Log::Error(base::Concat("the picture can't be written: ", line.shot));
        game->ExitCode = 1;
    }

    const game::CommandLine line;
    const bool isWatched; // by a player
    base::Ref<game::GameManager> game;
    base::Ref<game::Journey> journey;
    double seconds = 0;
    bool shotTaken = false;
};

}

int main(int count, char** arguments)
{
    platform::Switches line({arguments, arguments + count});
    const Application::Options options = Application::ReadArguments(line);
    const game::CommandLine own(line);
    if (const std::string mistake = line.Mistake(); !mistake.empty()) {
        std::fprintf(stderr, "ostvars: %s\n", mistake.c_str());
        return 2;
    }
    const bool isWatched = options.display == Application::Display::Screen && own.journey.empty();
    const auto program = base::New<Program>(own, isWatched);
    const int result = Application::Run(options, *program);
    return result != 0 ? result : program->ExitCode();
}
