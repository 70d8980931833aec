// A battle on the screen: ten heroes, a hundred monsters, three hundred drops. Prints what a frame costs the
// processor; with a name also takes a picture: bench_battlefield [PICTURE.png [SECONDS [AREA]]]
#include "base/singleton.h"
#include "engine/foundation/engine_settings.h"
#include "game/app/game_manager.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/debug/demo_graphics.h"
#include "game/debug/journey.h"
#include "platform/app/time.h"
#include "playserver/server.h"
#include "tests/support/battle/battle_runner.h"

#include <cstdio>
#include <ctime>
#include <filesystem>

namespace
{

struct Wish {
    std::string picture;
    double seconds = 12;
    std::int32_t area = 1;
};

double ProcessorTime() // of this thread, in milliseconds
{
    timespec time{};
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
    return double(time.tv_sec) * 1e3 + double(time.tv_nsec) / 1e6;
}

class Battlefield : public game::GameManager
{
public:
    Battlefield(std::string server, Wish wish) : server(std::move(server)), wish(std::move(wish)) { }

    void GameUpdate() override
    {
        const double before = ProcessorTime();
        GameManager::GameUpdate();
        spent += ProcessorTime() - before;
        ++frames;
        if (battle->Now() >= wish.seconds)
            platform::Application::Quit();
    }
    void Quitting() override
    {
        std::printf("%.2f ms a frame\n", spent / frames);
        if (!wish.picture.empty())
            game::TakePicture(wish.picture);
    }

protected:
    void StartGame() override
    {
        game::ReadDemoGraphics(server);
        battle.emplace(*rootDrawable);
        battle->Logs = false;
        battle->UseDemoContent();
        BattleRunner::Start party{.area = wish.area, .gold = 500};
        for (std::int32_t id = 1001; id <= 1010; ++id)
            party.heroes.push_back({.id = id, .level = 30});
        battle->Begin(party);
        const engine::EngineSettings& screen = engine::EngineSettings::Instance();
        battle->Party().Controller()->Resize(screen.ScreenWidth, screen.ScreenHeight);
    }

private:
    const std::string server;
    const Wish wish;
    std::optional<BattleRunner> battle;
    double spent = 0;
    int frames = 0;
};

}

int main(int count, char** arguments)
{
    Wish wish;
    if (count > 1)
        wish.picture = arguments[1];
    if (count > 2)
        wish.seconds = std::atof(arguments[2]);
    if (count > 3)
        wish.area = std::atoi(arguments[3]);
    const std::string data = std::filesystem::temp_directory_path() / "ostvars-battlefield";
    playserver::Server server({.data = data + "/accounts", .content = "build/content"});
    std::string error;
    if (!server.Start(error)) {
        std::fprintf(stderr, "%s\n", error.c_str());
        return 1;
    }
    const auto program = base::New<Battlefield>(server.Address(), wish);
    return platform::Application::Run({.window = {.title = "battlefield", .width = 1920, .height = 1080},
                                          .display = platform::Application::Display::OffScreen,
                                          .resources = "build/content",
                                          .data = data},
        *program);
}
