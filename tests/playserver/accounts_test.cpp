/*
 * Checks that accounts outlast restarts, damaged files, killed servers and repeated logins. A test
 * plays through a Client, ends the server, changes the files in its data folder, starts a server
 * again and compares what a new client gets. Each account is a numbered file such as 1.json, with
 * the state before it in 1-before.json. Files are changed while no server runs, since a running
 * one holds the folder. Two tests fork processes of their own, to see what is left after a sudden
 * end.
 */
#include "base/log.h"
#include "base/text.h"
#include "platform/files/files.h"
#include "playserver/parent.h"
#include "tests/playserver/client.h"

#include <atomic>
#include <csignal>
#include <fstream>
#include <gmock/gmock.h>
#include <sys/wait.h>
#include <thread>

namespace playserver
{

using testing::ElementsAre;
using testing::HasSubstr;

class Accounts : public PlayServerTest
{
protected:
    std::filesystem::path File(const std::string& name) { return std::filesystem::path(settings.data) / name; }
    // The stream closes at the end of the statement, so the whole text is in the file before a
    // server looks for it.
    void Write(const std::string& name, const std::string& text) { std::ofstream(File(name)) << text; }
    std::string WhyItDoesNotStart()
    {
        // A second server on the same folder, for cases where starting must fail: either the
        // fixture's server still runs, or the files can't be used.
        Server other(settings);
        std::string error;
        EXPECT_FALSE(other.Start(error));
        return error;
    }
};

TEST_F(Accounts, BelongToOneServerAtATime)
{
    EXPECT_THAT(WhyItDoesNotStart(), HasSubstr("in use by another play server (process " + std::to_string(getpid())));
    Restart(); // the folder is free as soon as its server has ended
}

TEST_F(Accounts, GoOnFromTheirCopyWhenTheirFileIsDamaged)
{
    Client game(port);
    game.Play();
    ASSERT_TRUE(IsAccepted(game.Save(R"({"options": {"sound": 1}, "game_instances": []})")));
    // The second save moves the first into the copy: 1.json now has sound 2 and 1-before.json
    // sound 1. Cutting 1.json therefore brings back 1, for the same user.
    ASSERT_TRUE(IsAccepted(game.Save(R"({"options": {"sound": 2}, "game_instances": []})")));
    server.reset();
    std::filesystem::resize_file(File("1.json"), 100);
    Restart();
    EXPECT_THAT(base::Log::TakeWarnings(), ElementsAre(HasSubstr("1.json was damaged")));
    Client later(port);
    EXPECT_EQ(later.Play()["options"_sym]["sound"_sym], Json(1));
    EXPECT_EQ(later.userId, game.userId);
    // The damaged file isn't thrown away but kept once, under a name of its own.
    const auto files = std::filesystem::directory_iterator(settings.data);
    EXPECT_EQ(std::count_if(begin(files), end(files),
                  [](const auto& file) { return file.path().filename().native().starts_with("1-damaged-"); }),
        1);

    // The server ended after it had renamed the old file and before it wrote the new one: the copy is the newest.
    server.reset();
    std::filesystem::rename(File("1.json"), File("1-before.json"));
    Restart();
    EXPECT_EQ(Client(port).Play()["options"_sym]["sound"_sym], Json(1));
}

// The server is killed at some moment after its first answer, while a game saves as fast as it can.
TEST_F(Accounts, OutliveAServerThatIsKilled)
{
    server.reset();
    // Numbers of the last save that was answered and the last that was sent. What a new server
    // finds must lie between them: if 41 was answered and the server died during 42, both are
    // right, but 40 would be a lost save. They run on through all rounds, as the folder does.
    std::int64_t arrived = 0, sent = 0;
    for (int round = 0; round < 20; ++round) {
        int line[2];
        ASSERT_EQ(pipe(line), 0);
        // The pid is taken before the fork, so the child knows whom to watch. The child must not
        // return into the test, so it sleeps until it is killed.
        const pid_t self = getpid(), child = fork();
        if (child == 0) {
            EndWithParent(self);
            Server own(settings);
            std::string error;
            const bool fine = own.Start(error);
            const std::string address = fine ? own.Address() : "";
            [[maybe_unused]] const ssize_t told = write(line[1], address.data(), address.size());
            while (true)
                pause();
        }
        close(line[1]);
        char address[100] = {};
        // One byte is left over, so the address ends with a zero. The port is what follows the
        // fixed beginning.
        ASSERT_GT(read(line[0], address, sizeof address - 1), 0);
        close(line[0]);
        Client game(std::stoi(std::string(address).substr(std::string("http://127.0.0.1:").size())));
        const Json details = game.Play();
        EXPECT_GE(details["options"_sym].Read("sound"_sym, std::int64_t(0)), arrived);
        EXPECT_LE(details["options"_sym].Read("sound"_sym, std::int64_t(0)), sent);
        std::atomic<bool> hasAnswered = false;
        const auto answered = [&] {
            hasAnswered = true;
            hasAnswered.notify_one();
        };
        std::thread killer([&] {
            hasAnswered.wait(false);
            // From 0 in the first round to 19 * 370 = 7030 microseconds in the last, so the kill
            // falls into different moments of a save.
            std::this_thread::sleep_for(std::chrono::microseconds(round * 370));
            kill(child, SIGKILL);
        });
        // sent is raised before the request leaves and arrived after its answer, which keeps the
        // limits right wherever the kill falls. The loop ends with the first save that gets no
        // good answer.
        while (IsAccepted(game.Save(base::Concat(R"({"game_instances": [], "options": {"sound": )", ++sent, "}}")))) {
            arrived = sent;
            answered();
        }
        EXPECT_TRUE(hasAnswered);
        // If no save was answered, the killer would still be waiting and join would never return.
        answered(); // the killer waits for it
        killer.join();
        // Waits until the child is really gone, since the next round's server needs the same
        // folder.
        waitpid(child, nullptr, 0);
    }
}

TEST_F(Accounts, NeverBeginAnewUnawares)
{
    Client(port).Play();
    server.reset();
    // Neither the file nor its copy can be used. The server must refuse to start and leave the
    // file, as a silent new account would hide the loss.
    Write("1.json", "");
    Write("1-before.json", "{}");
    EXPECT_THAT(WhyItDoesNotStart(), HasSubstr("Move it away to begin a new game"));
    EXPECT_TRUE(std::filesystem::exists(File("1.json")));
}

TEST_F(Accounts, LeaveOtherFilesAlone)
{
    server.reset();
    // None is a plain account number: a word, leading zeros, a number too large for 64 bits, a
    // minus sign, and extra text. They must neither stop the server nor be changed.
    const char* others[] = {"notes.json", "007.json", "99999999999999999999.json", "-1.json", "2 (copy).json"};
    for (const char* name : others)
        Write(name, "mine");
    Write("2.json.Xy12ab", "half an acc"); // the server was killed while it wrote
    Restart();
    Client game(port);
    game.Play();
    // The new account gets 3 though no 2.json was ever finished: the number in the leftover's name
    // isn't given out again.
    EXPECT_EQ(game.userId, "3");
    for (const char* name : others)
        EXPECT_TRUE(std::filesystem::exists(File(name))) << name;
    EXPECT_FALSE(std::filesystem::exists(File("2.json.Xy12ab")));
}

TEST(EndWithParent, EndsHoweverTheParentDoes)
{
    int line[2];
    ASSERT_EQ(pipe(line), 0);
    const pid_t parent = fork();
    if (parent == 0) {
        // Three processes take part: the test, a parent, and its child, which is to end with it.
        // The child reports through the pipe after SIGTERM, so a "y" means that it watches its
        // parent and has outlived that signal.
        const pid_t self = getpid();
        if (fork() == 0) {
            const bool fine = EndWithParent(self);
            raise(SIGTERM); // as at the end of a desktop's session
            [[maybe_unused]] const ssize_t told = write(line[1], fine ? "y" : "n", 1);
        }
        while (true)
            pause();
    }
    // The test gives up its own writing end, or the last read could never see the end of the pipe.
    close(line[1]);
    char answer = 0;
    EXPECT_EQ(read(line[0], &answer, 1), 1);
    EXPECT_EQ(answer, 'y');
    // SIGKILL leaves the parent no chance to tell its child. The next read blocks until both have
    // gone and then returns 0.
    kill(parent, SIGKILL);
    EXPECT_EQ(read(line[0], &answer, 1), 0); // nobody holds the other end any more
    close(line[0]);
    waitpid(parent, nullptr, 0);
}

TEST_F(Accounts, DropWhatIsNoRecord)
{
    MakeAccount(R"({"clickskins": [7], "time_gates": {"closed": [7]}, "trials_data": {"host": 1, "campaign_id": 1001,
        "campaigns": [{"campaign_id": 1001, "difficulty_id": 1, "started_at": 1, "day": 0, "players": [7]}]}})");
    Client game(port);
    // The stray number 7 is still shown at first; the save that follows is accepted and clears it
    // away.
    EXPECT_EQ(game.Play()["clickskins"_sym], Json(Json::List{7}));
    EXPECT_TRUE(IsAccepted(game.Save(R"({"active_click_skin": 1})")));
    EXPECT_EQ(game.Play()["clickskins"_sym], Json(Json::List()));
}

TEST_F(Accounts, OpenByEmailAndPassword)
{
    const auto logIn = [&](const std::string& email, const std::string& password) {
        return Client(port).Tell("loginbrwgamesuser", {{"email", email}, {"password", password}});
    };
    // The first login with an unknown address opens an account. Its id and key then let a game
    // play as this user instead of as a new one.
    const Json first = logIn("Wren@lamps.example", "lamp oil");
    Client game(port);
    game.userId = first.Read("user_id"_sym, std::string());
    game.hash = first.Read("hash"_sym, std::string());
    const std::string own = game.userId;
    game.Play();
    EXPECT_EQ(game.userId, own);
    EXPECT_EQ(platform::ReadFile(File(own + ".json")).value().find("lamp oil"), std::string::npos);

    Restart();
    // The address is matched without regard to case, the password with it. A wrong password gives
    // a reason but no key.
    const Json wrong = logIn("wren@lamps.example", "Lamp oil");
    EXPECT_EQ(wrong["okay"_sym], Json(false));
    EXPECT_FALSE(wrong.Has("hash"_sym));
    EXPECT_EQ(wrong["login_error"_sym], Json("This is not the password of this account"));
    EXPECT_EQ(logIn("wren@lamps.example", "lamp oil").Read("user_id"_sym, std::string()), own);
    EXPECT_NE(logIn("other@lamps.example", "lamp oil").Read("user_id"_sym, std::string()), own);
    EXPECT_EQ(logIn("", "lamp oil")["okay"_sym], Json(false));
}

// A launcher that remembers the login starts the game with the same key for ever.
TEST_F(Accounts, KeepTheKeyOfALauncher)
{
    const auto logIn = [&] {
        return Client(port).Tell("loginbrwgamesuser", {{"email", "wren@lamps.example"}, {"password", "lamp oil"}});
    };
    const Json remembered = logIn();
    const std::string id = remembered.Read("user_id"_sym, std::string());
    const auto start = [&](const std::string& key) {
        Client game(port);
        game.userId = id;
        game.hash = key;
        return game.Ask("getuserdetailsfromplatformid", {{"platform_user_id", game.device}});
    };
    const auto key = remembered.Read("hash"_sym, std::string());
    // Starting the game must not change the key, or the one the launcher remembers would stop
    // working.
    for (int i = 0; i < 10; ++i)
        EXPECT_EQ(start(key)["hash"_sym], Json(key)) << i;
    // Each login elsewhere may hand out a key of its own, but eight of them must not push out the
    // remembered one.
    for (int i = 0; i < 8; ++i) { // elsewhere
        logIn();
        EXPECT_EQ(start(key)["user_id"_sym], remembered["user_id"_sym]) << i;
    }
    EXPECT_FALSE(IsAccepted(start("forgotten")));
    EXPECT_FALSE(std::filesystem::exists(File("2.json"))); // it gets no new account
}

}
