/*
 * Runs the application loop without a window and checks what a program is told, in which order and
 * at what pace. Recorder writes the calls it gets into a string. Run does the whole life in one
 * call, while Open, Step and Close let a test look between frames. The application is global
 * state, so the fixture closes it after each test. FrameTimes swaps the clock for one moved by
 * hand, which makes frame times exact.
 */
#include "platform/app/application.h"

#include "base/clock.h"
#include "base/log.h"
#include "platform/app/frame_limiter.h"
#include "platform/app/time.h"
#include "platform/app/worker.h"
#include "tests/support/temporary_folder.h"

#include <csignal>
#include <ctime>
#include <gtest/gtest.h>
#include <stdexcept>
#include <sys/wait.h>
#include <unistd.h>

using namespace platform;
using base::New;
using base::Ref;

namespace
{

struct Recorder : Program {
    void Awake() override { log += "awake "; }
    void Start() override { log += "start "; }
    void GameUpdate() override
    {
        log += "update ";
        if (onUpdate)
            onUpdate();
    }
    void Gui() override { log += "gui "; }
    void Draw() override { log += "draw "; }
    void Quitting() override { log += "quitting "; }

    void Note(bool on) { log += on ? "yes " : "no "; }

    std::string log;
    std::function<void()> onUpdate;
};

struct ApplicationTest : testing::Test {
    // The body runs before the members are destroyed, so the application closes while its program
    // and folder still exist.
    ~ApplicationTest() override { Application::Close(); }

    TemporaryFolder folder;
    Application::Options options{.window = {.width = 320, .height = 200},
        .display = Application::Display::None,
        .data = folder.Path(),
        .fixedStep = 0.02f};
    Ref<Recorder> program = New<Recorder>();
};

TEST_F(ApplicationTest, CallsItsProgramInOrder)
{
    // With a step of 0.02 s the first update is below 0.03 s and the second above it, so there are
    // two frames. Posted work arrives between frames; what the last frame posts isn't delivered
    // any more.
    program->onUpdate = [&] {
        Worker::Post([&] { program->log += "delivered "; });
        if (Time::RealtimeSinceStartup() > 0.03)
            Application::Quit();
    };
    EXPECT_EQ(Application::Run(options, *program), 0);
    EXPECT_EQ(program->log, "awake start update gui draw delivered update gui draw quitting ");
}

TEST_F(ApplicationTest, ARefusedQuitWaitsForTheNextOne)
{
    int asked = 0;
    ASSERT_TRUE(Application::Open(options, *program));
    Application::WantsToQuit() = base::Bind(program.Get(), [&asked] { return ++asked > 1; });
    Application::Quit();
    EXPECT_TRUE(Application::Step());
    EXPECT_TRUE(Application::Step()) << "refused, and not asked again";
    EXPECT_EQ(asked, 1);
    Application::Quit();
    EXPECT_FALSE(Application::Step());

    Application::Quit();
    // Taken back before the next step, the quit isn't even asked about, so asked stays at 2.
    Application::CancelQuit();
    EXPECT_TRUE(Application::Step());
    EXPECT_EQ(asked, 2);

    // Like a game that saves before it closes: the save may be done before the quit is taken back.
    Application::WantsToQuit() = base::Bind(program.Get(), [&asked] {
        // CancelQuit drops the quit that is being asked about, although the answer is true, but
        // the one made within the question lives on. The next step asks again, asked becomes 4,
        // and the application ends.
        if (++asked == 3) {
            Application::Quit();
            Application::CancelQuit();
        }
        return true;
    });
    Application::Quit();
    EXPECT_TRUE(Application::Step()) << "taken back while it was asked about";
    EXPECT_FALSE(Application::Step()) << "the quit of the finished save";
}

TEST_F(ApplicationTest, AClosedTerminalIsOneWishToQuit)
{
    int asked = 0;
    ASSERT_TRUE(Application::Open(options, *program));
    Application::WantsToQuit() = base::Bind(program.Get(), [&asked] { return ++asked > 1; });
    // Together the three signals lead to one question, which is refused. SIGINT then counts as a
    // new wish and gets a yes.
    for (const int signal : {SIGPIPE, SIGHUP, SIGHUP}) {
        std::raise(signal);
        EXPECT_TRUE(Application::Step());
    }
    EXPECT_EQ(asked, 1);
    std::raise(SIGINT);
    EXPECT_FALSE(Application::Step());
}

TEST_F(ApplicationTest, BecomesAnotherProgram)
{
    program->onUpdate = [] { Application::QuitInto({"/bin/sh", "-c", "exit 7"}); };
    // QuitInto replaces the whole process, so it happens in a child. Should Run return there after
    // all, _exit keeps the child from going on with the remaining tests, and its status would
    // differ from the shell's 7.
    const pid_t process = fork();
    if (process == 0)
        _exit(Application::Run(options, *program));
    int status = 0;
    EXPECT_EQ(waitpid(process, &status, 0), process);
    EXPECT_TRUE(WIFEXITED(status));
    EXPECT_EQ(WEXITSTATUS(status), 7);
}

TEST_F(ApplicationTest, TellsOnlyChanges)
{
    Application::Paused().Add(base::Bind<&Recorder::Note>(program.Get()));
    // Not paused is the state at the start, so this report changes nothing.
    Application::Report(Application::Change::Paused, false);
    EXPECT_EQ(program->log, "") << "no resume without a pause";
    Application::Report(Application::Change::Paused, true);
    Application::Report(Application::Change::Paused, true);
    Application::Report(Application::Change::Paused, false);
    EXPECT_EQ(program->log, "yes no ");
}

TEST_F(ApplicationTest, DrawsNothingWhileMinimized)
{
    ASSERT_TRUE(Application::Open(options, *program));
    program->log.clear();
    for (const bool minimized : {true, false}) {
        Application::Report(Application::Change::Minimized, minimized);
        Application::Step();
    }
    EXPECT_EQ(program->log, "update gui update gui draw ");
}

TEST_F(ApplicationTest, AnExceptionEndsOneMethodButAFailedStartTheProgram)
{
    // Recorder logs "update" before it calls this, so the word appears although the method fails;
    // gui and draw follow as usual.
    program->onUpdate = [] { throw std::runtime_error("broken"); };
    ASSERT_TRUE(Application::Open(options, *program));
    program->log.clear();
    EXPECT_TRUE(Application::Step());
    EXPECT_TRUE(Application::Step());
    EXPECT_EQ(program->log, "update gui draw update gui draw ");
    EXPECT_EQ(base::Log::TakeWarnings().size(), 1u) << "said once";
    Worker::Post([] { throw std::runtime_error("a broken answer"); });
    Worker::Post([&] { program->log = "the next one"; });
    Worker::Deliver();
    EXPECT_EQ(program->log, "the next one");
    EXPECT_EQ(base::Log::TakeWarnings().size(), 1u);
    Application::Close();

    struct Broken : Program {
        void Start() override { throw std::runtime_error("no settings"); }
    };
    EXPECT_EQ(Application::Run(options, *New<Broken>()), 1);
    EXPECT_EQ(base::Log::TakeWarnings().size(), 1u);
}

TEST_F(ApplicationTest, ReadsItsOptions)
{
    // The single dash of -user_id makes no mistake here, unlike an unknown switch with two. All
    // eight words stay in arguments, the first one included.
    Switches line({"ostvars", "-user_id", "7", "--size", "800x600", "--off-screen", "--speed", "2.5"});
    const auto read = Application::ReadArguments(line);
    EXPECT_EQ(read.window.width, 800);
    EXPECT_EQ(read.window.height, 600);
    EXPECT_EQ(read.display, Application::Display::OffScreen);
    EXPECT_EQ(read.speed, 2.5f);
    EXPECT_EQ(line.Mistake(), "");
    EXPECT_EQ(read.arguments.size(), 8u) << "the game reads it too";
}

TEST_F(ApplicationTest, RefusesWrongSwitches)
{
    // A switch with two dashes isn't taken as the value of --data, but -1 is taken as that of
    // --step and then fails the range. nan compares false with both bounds, so the check has to
    // ask whether a value is within them, not whether it is outside.
    const std::pair<std::vector<std::string>, const char*> cases[] = {
        {{"--step", "abc"}, "--step wants a number from 0 to 10, not \"abc\""},
        {{"--step", "-1"}, "--step wants a number from 0 to 10, not \"-1\""},
        {{"--step", "nan"}, "--step wants a number from 0 to 10, not \"nan\""},
        {{"--size", "800"}, "--size wants a size such as 1280x720, not \"800\""},
        {{"--size", "800x-600"}, "--size wants a size such as 1280x720, not \"800x-600\""},
        {{"--data", "--off-screen"}, "--data wants a value"},
        {{"--off-screen", "--data"}, "--data wants a value"},
        {{"--offscreen"}, "there is no switch --offscreen"},
    };
    for (const auto& [arguments, mistake] : cases) {
        std::vector<std::string> all{"ostvars"};
        all.insert(all.end(), arguments.begin(), arguments.end());
        Switches line(all);
        Application::ReadArguments(line);
        EXPECT_EQ(line.Mistake(), mistake);
    }
}

// Time that passes only by hand, or when somebody waits for it.
double handTime;
// The first function tells the time, the second waits by moving it. The maximum keeps a wait for a
// moment already past from turning the time back.
constexpr Time::Source byHand{[] { return handTime; }, [](double until) { handTime = std::max(handTime, until); }};

struct FrameTimes : ApplicationTest {
    FrameTimes()
    {
        handTime = 1000;
        // Set before Open, so that the application starts on this clock.
        Time::SetSource(&byHand);
        options.fixedStep = 0;
        program->onUpdate = [this] { handTime += work; };
        Application::Open(options, *program);
    }
    // Runs before the base destructor, so the hand clock is already let go when the application
    // closes.
    ~FrameTimes() override { Time::SetSource(nullptr); }

    // Elapsed time as the program sees it, which differs from handTime when the speed isn't 1.
    double Seconds(int frames)
    {
        const double start = Time::RealtimeSinceStartup();
        for (int i = 0; i < frames; ++i)
            Application::Step();
        return Time::RealtimeSinceStartup() - start;
    }
    double work = 0.001;
};

TEST_F(FrameTimes, KeepTheTargetRate)
{
    for (const int rate : {60, 5, 30, 400}) {
        Application::SetTargetFrameRate(rate);
        Application::Step();
        EXPECT_NEAR(Seconds(2 * rate), 2, 1e-6) << rate;
        EXPECT_FLOAT_EQ(Time::DeltaTime(), 1.0f / rate);
    }
    Application::SetTargetFrameRate(0);
    Application::Step();
    EXPECT_NEAR(Seconds(100), 0.1, 1e-6) << "as fast as the work allows";
}

TEST_F(FrameTimes, ALateFrameIsCaughtUpButAStallIsNot)
{
    Application::SetTargetFrameRate(50);
    Seconds(2);
    work = 0.03; // a frame and a half
    // A frame has 0.02 s here, so this one ends 0.01 s late. The next waits that much less, and
    // ten frames still end ten beats on.
    Seconds(1);
    work = 0.001;
    EXPECT_NEAR(Seconds(10), 0.2, 1e-6) << "the beat is as before";
    work = 1;
    // The stall misses about 50 beats. If they were made up for, the ten frames measured last
    // would take only their work, 0.01 s, instead of 0.2 s.
    Seconds(1);
    work = 0.001;
    EXPECT_NEAR(Seconds(1), 1, 1e-6);
    EXPECT_NEAR(Seconds(10), 0.2, 1e-6) << "no burst of frames after it";
}

TEST_F(FrameTimes, FollowTheSpeedAndTheFixedStep)
{
    Time::SetSpeed(10);
    Seconds(1);
    const double before = handTime;
    // At tenfold speed 60 frames are one second for the program but a tenth of one on the hand
    // clock.
    EXPECT_NEAR(Seconds(60), 1, 0.02);
    EXPECT_NEAR(handTime - before, 0.1, 0.002);

    Time::SetFixedStep(0.25f);
    Time::SetWallClock(1'000'000);
    const std::int64_t start = base::Clock::Now();
    // 0.25 has an exact binary form, so four steps are exactly 1 and need no tolerance. The wall
    // clock moves along by 1000 for that second.
    EXPECT_EQ(Seconds(4), 1);
    EXPECT_EQ(base::Clock::Now() - start, 1000);
}

TEST_F(ApplicationTest, WaitsWithoutWork)
{
    options.fixedStep = 0;
    ASSERT_TRUE(Application::Open(options, *program));
    Application::SetTargetFrameRate(100);
    const double started = Time::Now();
    const std::clock_t used = std::clock();
    for (int i = 0; i < 20; ++i)
        Application::Step();
    // Twenty frames at 100 a second take about 0.2 s of real time. A loop that waited by spinning
    // would use about as much processor time and exceed the limit of 0.1 s.
    EXPECT_GE(Time::Now() - started, 0.18);
    EXPECT_LT(double(std::clock() - used) / CLOCKS_PER_SEC, 0.1) << "of the processor's time";
}

}
