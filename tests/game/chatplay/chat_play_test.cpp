/*
 * Checks that viewers' messages reach the party, that polls count voices, and that names and
 * buttons are found. In the network tests a small server on the loopback interface plays the chat
 * service: Connect starts the handler, Welcome goes through login and joining, and after that
 * Write can send messages. They are taken in while the handler is updated, so UpdateUntil repeats
 * that call. What happened is mostly read back from text and JSON files in the cache folder, which
 * the fixture turns to a temporary one.
 */
#include "base/text.h"
#include "engine/core/util/local_files.h"
#include "engine/display/drawable_button.h"
#include "game/app/game_settings.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/formation/formation.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/chatplay/trie_node.h"
#include "game/chatplay/twitch_plays_active_button_manager.h"
#include "game/chatplay/twitch_plays_handler.h"
#include "game/chatplay/twitch_plays_instrumented_window.h"
#include "game/chatplay/twitch_plays_vote_handler.h"
#include "game/user/account/user_data.h"
#include "game/user/features/user_chest_handler.h"
#include "game/user/party/reset_info.h"
#include "game/user/party/user_instance_objective_handler.h"
#include "game/user/party/user_instance_reset_handler.h"
#include "tests/game/battle/battle_world.h"
#include "tests/support/server_answers.h"
#include "tests/support/temporary_folder.h"

#include <arpa/inet.h>
#include <poll.h>
#include <sys/socket.h>
#include <thread>
#include <unistd.h>

namespace game
{

namespace
{

// A chat server for one player.
class ChatServer
{
public:
    ChatServer()
    {
        // The port stays 0, so the system picks a free one, and getsockname tells which. The
        // backlog lets a client connect before Answer accepts it.
        sockaddr_in address{};
        address.sin_family = AF_INET;
        address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
        socklen_t size = sizeof address;
        bind(listener, reinterpret_cast<sockaddr*>(&address), size);
        listen(listener, 1);
        getsockname(listener, reinterpret_cast<sockaddr*>(&address), &size);
        port = ntohs(address.sin_port);
    }
    ~ChatServer()
    {
        HangUp();
        close(listener);
    }
    std::string Address() const { return base::Concat("tcp://127.0.0.1:", port); }
    // Waits until a client is there. It overwrites caller, so HangUp has to come between two
    // calls.
    void Answer() { caller = accept(listener, nullptr, nullptr); }
    void HangUp()
    {
        if (caller >= 0)
            close(std::exchange(caller, -1));
    }
    void Say(std::string_view text) const
    {
        EXPECT_EQ(send(caller, text.data(), text.size(), 0), ssize_t(text.size()));
    }
    // All that has come until the text ends so, or after five seconds.
    std::string HearUntil(std::string_view end) const
    {
        std::string heard;
        pollfd wait{caller, POLLIN, 0};
        while (!heard.ends_with(end) && poll(&wait, 1, 5000) > 0) {
            // Reading one byte at a time leaves whatever follows the end in the socket for the
            // next call. The five seconds hold for each byte, and after a timeout the caller gets
            // the part that came.
            char letter = 0;
            if (recv(caller, &letter, 1, 0) < 1)
                break;
            heard += letter;
        }
        return heard;
    }

private:
    int listener = socket(AF_INET, SOCK_STREAM, 0);
    int caller = -1;
    std::uint16_t port = 0;
};

class ChatPlay : public BattleWorld
{
protected:
    ChatPlay()
    {
        engine::LocalFiles::Instance().SetCacheDir(folder.Path());
        GameSettings& settings = GameSettings::Instance();
        settings.IsTwitchPlays = true;
        settings.TwitchPlaysOAuth = "secret";
        settings.TwitchPlaysNickname = "ostvars";
        settings.TwitchPlaysListenChannels = {"first", "second"};
    }
    void Connect()
    {
        chat = New<TwitchPlaysHandler>();
        chat->Server = server.Address();
        chat->Init();
        Welcome();
    }
    void Welcome()
    {
        // After a reconnect the old log could still hold secondjoin and end the wait below at
        // once.
        engine::LocalFiles::Instance().DeleteFile("TwitchPlaysLog.txt");
        server.Answer();
        EXPECT_EQ(server.HearUntil("NICK ostvars\r\n"), "PASS oauth:secret\r\nNICK ostvars\r\n");
        server.Say(":server 001 ostvars :Welcome\r\n");
        UpdateUntil([] { return Read("TwitchPlaysLog.txt").find("secondjoin") != std::string::npos; });
        EXPECT_EQ(server.HearUntil("second\r\n"), "JOIN #first\r\nJOIN #second\r\n");
    }
    // Runs the game until messages of viewers have arrived.
    void UpdateUntil(const std::function<bool()>& done, float elapsed = 0) const
    {
        // At most 500 passes with 10 milliseconds of sleep, about five seconds in all. With
        // elapsed at 0 the handler is told that no time passes meanwhile.
        for (int i = 0; i < 500 && !done(); ++i) {
            chat->Update(elapsed);
            std::this_thread::sleep_for(std::chrono::milliseconds(10));
        }
        EXPECT_TRUE(done());
    }
    // Messages arrive in their order: when the mark has arrived, so has the message.
    void Write(std::string_view message)
    {
        server.Say(base::Concat(":viewer!viewer@host PRIVMSG #first :", message, "\r\n"));
        // A new name for each message keeps an earlier mark from ending the wait. The mark also
        // shows, without waiting for a timeout, that a message was ignored.
        const std::string mark = base::Concat("mark", ++marks);
        server.Say(base::Concat(":", mark, "!m@host PRIVMSG #first :!v 1\r\n"));
        UpdateUntil([&] { return Executed().find(mark) != std::string::npos; });
    }
    static std::string Read(std::string_view file)
    {
        return engine::LocalFiles::Instance().GetFileContentsFromCache(file).value_or("");
    }
    static std::string Executed() { return Read("executed_commands_list.txt"); }

    TemporaryFolder folder;
    ChatServer server;
    Ref<TwitchPlaysHandler> chat;
    int marks = 0;
};

TEST_F(ChatPlay, AnswersAndComesBack)
{
    Connect();
    server.Say("PING :server\r\n:a!a@host PRIVMSG #first :!v 2 :extra\r\n"); // in one piece
    UpdateUntil([] { return Executed() == "a: !v 2\n"; });
    EXPECT_EQ(server.HearUntil("server\r\n"), "PONG :server\r\n");
    // Of the 25 messages, 0 has to come first and 18 has to arrive. Whether the last six go out in
    // the same pass is left open.
    for (int i = 0; i < 25; ++i)
        chat->SendMessageToChat(base::Concat(i));
    chat->Update(0);
    EXPECT_TRUE(server.HearUntil(":18\r\n").starts_with("PRIVMSG #first :0\r\n"));

    server.HangUp();
    UpdateUntil([] { return Read("TwitchPlaysLog.txt").find("reinit is: true") != std::string::npos; });
    // The break lasts between 4 and 6 seconds: no login after this Run, but one after the next.
    // Update gets 0, so it is Run that makes this time pass.
    Run(4);
    chat->Update(0);
    EXPECT_FALSE(Read("TwitchPlaysLog.txt").find("Sent Login") != std::string::npos)
        << "it leaves the service alone for a while";
    Run(2);
    chat->Update(0);
    Welcome();
    chat->Stop();
}

TEST_F(ChatPlay, PlaysTheParty)
{
    Define(R"({"chest_type_defines": [{"id": 1, "name": "Silver Chest"}]})");
    Begin({.heroes = {{.id = 1001}, {.id = 1002}}, .gold = 2'000'000'000});
    UserData::Instance().SetRedRubies(50);
    UserData::Instance().ChestHandler().SetChestCount(1, 2, false);
    Connect();
    chat->SetGameController(Party().Controller());
    chat->RunFirstTimeStartCleanup();
    EXPECT_EQ(Read("inventory.json"),
        "[ {\"graphic_id\":707, \"name\":\"Gem\", \"amount\":50}, {\"graphic_id\":0, \"name\":\"Silver Chest\", "
        "\"amount\":2}]\n");

    const Hero& hero = GetHero(1001);

    const std::int32_t before = hero.Level();
    // An empty second text means that the command must be ignored. The first case shows the
    // clean-up: capitals, extra spaces and the word after x5 go, leaving level 1001 x5.
    const struct {
        std::string_view message, executed;
    } cases[] = {
        {"!LEVEL  1001   x5 please", "level 1001 x5"},
        {"!level 1001 to 10", "level 1001 to 10"},
        {"!level 1001 to 3", ""}, // has more
        {"!level 1001 2000000000", ""},
        {"!l click 3", "l click 3"},
        {"!move 1001 to 5", "move 1001 to"},
        {"!move 1001 99", ""},
        {"!c 2000000000", "c 2000000000"},
        {"!u", ""},
        {"!0", ""},
        {"!button", ""},
        {"!7", "button 7"},
        {"!use 9", ""},
        {"hello", ""},
        {"!", ""},
    };
    for (const auto& [message, executed] : cases) {
        SCOPED_TRACE(message);
        Write(message);
        const std::string all = Executed();
        // A command that was carried out stands right before the new mark. For an ignored one the
        // end of the log proves nothing, so the second check wants the two latest marks side by
        // side; the first message has no earlier mark and is left out.
        const std::string wanted = executed.empty() ? "" : base::Concat("viewer: !", executed, "\n");
        EXPECT_TRUE(all.ends_with(base::Concat(wanted, "mark", marks, ": !v 1\n"))) << all;
        EXPECT_EQ(
            all.find(base::Concat("mark", marks - 1, ": !v 1\nmark", marks)) != all.npos, executed.empty() && marks > 1)
            << all;
    }
    EXPECT_EQ(before, 1);
    EXPECT_EQ(hero.Level(), 10);
    // Chat counts the slots from 1 and the code from 0, so slot 5 is ID 4.
    EXPECT_EQ(hero.SlotID(), 4);
    EXPECT_EQ(Party().ClickLevel, 3);
    // Fifteen marks and six executed commands make 21 lines, one more than the list is to hold at
    // the end.
    EXPECT_EQ(std::ranges::count(Executed(), '\n'), 20);
}

// --- Votes

struct Poll : base::Object {
    std::string log;
    void Leads(const VoteData& option) { log += base::Concat("leads ", option.Label, " "); }
    void Ended(const VoteData* winner) { log += base::Concat("won ", winner ? winner->Label : "nobody"); }
    std::string Run(std::vector<VoteData> options, std::string_view voices)
    {
        TwitchPlaysVoteHandler votes;
        votes.StartVote({.Label = "\"Which\"?",
            .Seconds = 2,
            .Options = std::move(options),
            .OnFinish = Bind<&Poll::Ended>(this),
            .CurrentWinnerUpdated = Bind<&Poll::Leads>(this)});
        // Pairs of a voter and an option counted from 1: a1b2 lets a vote for index 0 and b for
        // index 1. The digits 0 and 9 give -1 and 8, which no poll here has.
        for (std::size_t i = 0; i + 1 < voices.size(); i += 2)
            votes.VoteCast(voices.substr(i, 1), voices[i + 1] - '1');
        // The poll lasts 2 seconds: it still runs after 1.5 and ends at 2.5. If the third call
        // ended it again, the log would hold a second result.
        votes.Update(1.5f);
        votes.Update(1);
        votes.Update(1); // the poll has ended
        return std::exchange(log, {});
    }
};

TEST_F(ChatPlay, CountsVoices)
{
    const Ref<Poll> poll = New<Poll>();
    const std::vector<VoteData> yesNo{{"Yes", 1}, {"No", 0}}, three{{"A", 1}, {"B", 2}, {"C", 3}};
    EXPECT_EQ(poll->Run(yesNo, "a1b1c1d2"), "won No"); // three quarters aren't enough
    // Yes has four of five voices, so 80 percent win where 75 did not.
    EXPECT_EQ(poll->Run(yesNo, "a1b1c1d2e1"), "won Yes");
    EXPECT_EQ(poll->Run(yesNo, "a1b1c1d2e1a2"), "won No");
    // b only draws level at 1 to 1, which brings no new leader; the first voice of c makes it 2 to
    // 1 for B.
    EXPECT_EQ(poll->Run(three, "a1b2c2c2"), "leads A leads B won B");
    EXPECT_EQ(poll->Run(three, "a1b1c2d2a3"), "leads A won A"); // a tie keeps the leader
    EXPECT_EQ(poll->Run(three, "a0a9"), "won nobody");
    const Json file = engine::LocalFiles::Instance().ReadJSONFile("current_vote_data.json");
    EXPECT_EQ(file["vote_label"_sym], Json("\"Which\"?"));
    EXPECT_EQ(file["votes_data"_sym].Items().size(), 3u);
}

TEST_F(ChatPlay, DropsAVoteWhenTheAdventureIsOver)
{
    const tests::ServerAnswers server([](std::string_view) { return "{\"success\": true, \"campaigns\": []}"; });
    Begin({.heroes = {{.id = 1001}}});
    chat = New<TwitchPlaysHandler>();
    chat->SetGameController(Party().Controller());
    chat->StartResetVote();
    chat->CastVote("viewer", 0);
    const Ref<ResetInfo> byPlayer = Party().ResetHandler().GenerateCurrentResetInfo();
    // Stands for a reset from outside the poll. One voice is already in, so a poll that went on
    // could have a winner after 400 seconds and start a second reset.
    Party().Events().FireAdventureReset(*byPlayer);
    chat->CastVote("another", 0);
    chat->Update(400);
    EXPECT_FALSE(Party().ResetHandler().Resetting());
    EXPECT_EQ(Read("current_vote_data.json"), "{}\n");
}

TEST_F(ChatPlay, GoesOnVotingWhenAnotherPartyResets)
{
    tests::ServerAnswers server([](std::string_view) { return "{\"success\": true, \"campaigns\": []}"; });
    Begin({.heroes = {{.id = 1001}}});
    chat = New<TwitchPlaysHandler>();
    chat->SetGameController(Party().Controller());
    chat->StartResetVote();
    // Kept for the event below, which arrives while the campaign vote is running and must leave
    // its file unchanged.
    const Ref<ResetInfo> result = Party().ResetHandler().GenerateCurrentResetInfo();
    Party().ObjectiveHandler().EndAdventure(); // what is on the screen has none now
    chat->StartCampaignVote();
    server.Await([this] { Run(0.1); });
    const std::string vote = Read("current_vote_data.json");
    EXPECT_TRUE(vote.find("Reroll") != vote.npos) << vote;
    Party().Events().FireAdventureReset(*result);
    EXPECT_EQ(Read("current_vote_data.json"), vote);
}

TEST_F(ChatPlay, VotesOnAdventuresThatTheMapShows)
{
    tests::ServerAnswers server([](std::string_view) {
        return R"({"success": true, "campaigns": [{"campaign_id": 70, "available_adventure_ids": [701]}]})";
    });
    Define(R"({"campaign_defines": [{"id": 70, "name": "Coast"}], "adventure_defines": [
        {"id": 701, "campaign_id": 70, "location_id": 1, "name": "Shells"},
        {"id": 702, "campaign_id": 70, "location_id": 1, "name": "Somebody Else's Trial"}]})");
    Begin({.heroes = {{.id = 1001}}});
    chat = New<TwitchPlaysHandler>();
    chat->SetGameController(Party().Controller());
    Party().ObjectiveHandler().EndAdventure();
    chat->StartCampaignVote();
    server.Await([this] { Run(0.1); });
    const std::string vote = Read("current_vote_data.json");
    EXPECT_THAT(vote, testing::HasSubstr("Coast: Shells"));
    EXPECT_THAT(vote, testing::Not(testing::HasSubstr("Trial")));
}

// --- Names and buttons

TEST(TrieNode, FindsClearBeginnings)
{
    TrieNode<int> names;
    names.Add("abc", 1);
    names.Add("abd", 2);
    // 0 stands for nothing found. Both ab and a begin two names and give 2, the one added later.
    for (const auto& [name, id] : {std::pair("abc", 1), {"abd", 2}, {"ab", 2}, {"a", 2}, {"abe", 0}, {"", 0}})
        EXPECT_EQ(names.Find(name).value_or(0), id) << name;
    // A third name below ab leaves it without an answer, while a, with only b after it, gives 3.
    names.Add("abz", 3);
    EXPECT_EQ(names.Find("ab"), std::nullopt);
    EXPECT_EQ(names.Find("a"), 3);
    // In UTF-8 the second letters of these three names share their first byte. Split by bytes, я
    // would have a single branch, as a has above, and would find a name.
    names.Add("яб", 4);
    names.Add("яв", 5);
    names.Add("яг", 6);
    EXPECT_EQ(names.Find("я"), std::nullopt) << "letters of several bytes";
}

TEST_F(ChatPlay, PressesButtonsOfTheNewestWindow)
{
    struct Presses : base::Object {
        int count = 0;
        void Press() { ++count; }
    };
    const Ref<Presses> presses = New<Presses>();
    const auto makeWindow = [&presses](int buttons) {
        const Ref<TwitchPlaysInstrumentedWindow> window = New<TwitchPlaysInstrumentedWindow>();
        for (int i = 0; i < buttons; ++i) {
            const Ref<engine::DrawableButton> button = New<engine::DrawableButton>("Button_SimpleGreen");
            button->OnClick = Bind<&Presses::Press>(presses);
            window->TwitchButtons.emplace_back(button);
        }
        return window;
    };
    const Ref<TwitchPlaysActiveButtonManager> manager = New<TwitchPlaysActiveButtonManager>();
    const auto older = makeWindow(3), newer = makeWindow(2);
    // Counted before registering, since that adds one child to a button. Doing it twice must not
    // add two.
    const std::size_t children = older->TwitchButtons[0]->GetAllChildren().size();
    manager->RegisterWindow(*older);
    manager->RegisterWindow(*older);
    manager->RegisterWindow(*newer);
    EXPECT_EQ(older->TwitchButtons[0]->GetAllChildren().size(), children + 1);
    // Indices start at 0, so the newer window with two buttons has no button 2, and the click
    // isn't passed on to the older one.
    manager->ForwardClick(2);
    EXPECT_EQ(presses->count, 0);
    newer->Close();
    // The first click presses the button and deregisters the window, so the second finds nothing
    // and the added child is gone.
    older->DeregisterOnClick = true;
    manager->ForwardClick(2);
    manager->ForwardClick(2);
    EXPECT_EQ(presses->count, 1);
    EXPECT_EQ(older->TwitchButtons[0]->GetAllChildren().size(), children);
}

}

}
