#include "game/app/command_line.h"
#include "game/debug/journey.h"
#include "game/debug/showcase.h"
#include "platform/app/time.h"
#include "platform/files/files.h"
#include "platform/graphics/graphics.h"
#include "platform/input/gui.h"

using platform::Application;

namespace
{

// The game, watched from outside: journeys, pictures and an end that was asked for.
class Program : public game::Showcase
{
public:
    explicit Program(const game::CommandLine& line) : Showcase(line.server), line(line) { }

    void Start() override
    {
        Showcase::Start();
        if (!line.journey.empty())
            journey = base::New<game::Journey>(*this, line.journey, line.pictures);
    }
    void GameUpdate() override
    {
        if (journey)
            journey->Update();
        Showcase::GameUpdate();
        seconds += platform::Time::DeltaTime();
        if (line.seconds > 0 && seconds >= line.seconds)
            Application::Quit();
    }
    void Draw() override
    {
        Showcase::Draw();
        if (journey)
            journey->Drawn();
    }
    void Quitting() override
    {
        if (line.shot.empty())
            return;
        Draw();
        platform::Gui::Draw();
        platform::Graphics::SetActive(nullptr);
        if (!platform::WriteFile(line.shot, platform::Graphics::ReadPicture().ToPng()))
            ExitCode = 1;
    }

private:
    const game::CommandLine line;
    base::Ref<game::Journey> journey;
    double seconds = 0;
};

}

int main(int count, char** arguments)
{
    const Application::Options options = Application::ReadArguments(count, arguments);
    const auto program = base::New<Program>(game::CommandLine(options.arguments));
    const int result = Application::Run(options, *program);
    return result != 0 ? result : program->ExitCode;
}
