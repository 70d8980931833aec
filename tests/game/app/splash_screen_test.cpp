/*
 * Plays short films through the splash screen and measures how long they last in game time. The
 * films are written to a temporary folder that serves as the root of the resources. A worker
 * thread reads them, so the loop mixes real pauses with game time.
 */
#include "base/log.h"
#include "base/text.h"
#include "game/app/splash_screen.h"
#include "platform/files/files.h"
#include "platform/files/resources.h"
#include "tests/game/dialogs/dialog_screen.h"
#include "tests/support/film.h"
#include "tests/support/temporary_folder.h"

#include <filesystem>
#include <thread>

namespace game
{

namespace
{

struct Splash : DialogScreen {
    Splash()
    {
        std::filesystem::create_directories(folder.Path() + "/Video");
        // Thirty frames make about three seconds, so two films need at least 5.9.
        for (const char* name : {"maker", "brand"})
            platform::WriteFile(base::Concat(folder.Path(), "/Video/", name, ".avi"),
                Film(std::vector<base::Color32>(30, {250, 0, 0, 255})));
        platform::Resources::SetRoot(folder.Path());
    }
    ~Splash() override
    {
        // The worker has to stop before the root is taken back and the folder goes, since it may
        // still be reading there.
        platform::Worker::Stop();
        platform::Resources::SetRoot({});
    }
    // The seconds that films last; the worker who reads them isn't waited for.
    float Show(std::vector<std::string> names, bool skip)
    {
        const Ref<SplashScreen> screen = New<SplashScreen>();
        root->addChild(screen);
        screen->Layout({800, 600});
        screen->OnFinished = Bind<&Listener::Confirmed>(listener.Get());
        screen->Play(names);
        float seconds = 0;
        // The limit ends the loop if a film never finishes.
        for (int i = 0; i < 2000 && screen->IsActive(); ++i, seconds += 0.1f) {
            std::this_thread::sleep_for(std::chrono::milliseconds(2));
            Play(0.1f);
            if (skip)
                screen->Skip();
        }
        Play(1);
        EXPECT_FALSE(screen->Visible());
        return seconds;
    }

    TemporaryFolder folder;
};

TEST_F(Splash, ShowsEachFilmUntilAKeyIsPressed)
{
    EXPECT_GE(Show({"maker", "brand"}, false), 5.9f);
    EXPECT_EQ(listener->Take(), "confirmed ");
    EXPECT_LT(Show({"maker", "brand"}, true), 5);
    EXPECT_EQ(listener->Take(), "confirmed ");
    // One missing film ends the whole row at once, even though "maker" exists; the end is still
    // told.
    EXPECT_EQ(Show({"maker", "none", "brand"}, false), 0);
    base::Log::TakeWarnings({"Error: Could not locate video file none"});
    EXPECT_EQ(listener->Take(), "confirmed ");
}

}

}
