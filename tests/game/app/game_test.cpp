/*
 * Plays the game from its first screen against a scripted server, and checks what it asks for,
 * saves and shows when the clock jumps, calls are lost or refused, parties change or the game
 * closes. WholeGame answers calls from its own fields, so a test sets these before the call that
 * they are meant to shape. Pass and Await then move the game on and let answers arrive, while
 * Answer records the calls and counts the saves that the tests compare. The game and its managers
 * are shared instances, reached through Instance(). OldSaves runs the same game with an account
 * that uses the older way of saving.
 */
#include "game/app/game.h"

#include "base/clock.h"
#include "base/log.h"
#include "base/text.h"
#include "engine/app/game_user.h"
#include "engine/app/screen_controller.h"
#include "engine/core/sound_player.h"
#include "engine/core/util/utils_time.h"
#include "engine/display/drawable_button.h"
#include "engine/foundation/engine_settings.h"
#include "engine/ui/dialogs/dialog_manager.h"
#include "game/app/game_settings.h"
#include "game/app/idle_game_manager.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/area.h"
#include "game/battle/area_level.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/offline/offline_progress_handler_v2.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/battle/ostvars_game_screen.h"
#include "game/debug/journey.h"
#include "game/defs/features/tikkor_piece_def.h"
#include "game/defs/progress/reset_currency_def.h"
#include "game/dialogs/chests/open_chest_dialog.h"
#include "game/dialogs/game_dialogs.h"
#include "game/dialogs/offline_progress_dialog.h"
#include "game/dialogs/support_question.h"
#include "game/hud/notification_manager.h"
#include "game/hud/topbar/dps_box_menu.h"
#include "game/hud/topbar/dps_menu_box.h"
#include "game/hud/topbar/top_bar.h"
#include "game/hud/ui_controller.h"
#include "game/server/server_requests.h"
#include "game/user/account/user_buff_handler.h"
#include "game/user/account/user_data.h"
#include "game/user/account/user_event_dispatcher.h"
#include "game/user/account/user_options.h"
#include "game/user/account/user_save_handler.h"
#include "game/user/features/chest_loot_details.h"
#include "game/user/features/tikkor_core_data.h"
#include "game/user/features/user_reset_currency_handler.h"
#include "game/user/features/user_tikkor_handler.h"
#include "game/user/party/reset_info.h"
#include "game/user/party/user_instance_buff_handler.h"
#include "game/user/party/user_instance_data.h"
#include "game/user/party/user_instance_reset_handler.h"
#include "game/visuals/drops/goober_manager.h"
#include "game/visuals/effects/electrify_floor.h"
#include "platform/app/application.h"
#include "platform/app/sdl_events.h"
#include "platform/app/time.h"
#include "platform/input/gamepads.h"
#include "platform/input/injected_input.h"
#include "platform/input/input.h"
#include "tests/game/battle/battle_world.h"
#include "tests/support/offscreen.h"
#include "tests/support/server_answers.h"
#include "tests/support/virtual_gamepad.h"

#include <SDL.h>
#include <thread>

namespace game
{

namespace
{

// The trailing space matters: Answer puts one after each call that it records, and the texts are
// compared whole. Saves are missing here because they are counted apart.
const std::string reload = "getDefinitions initializemobilesession getuserdetails ";

// The whole way from the first screen to play, with a server that knows one account.
struct WholeGame : BattleWorld {
    // Takes the expected warnings: pictures that no test needs are missing, and the server refuses calls.
    ~WholeGame() override
    {
        // A warning that fits none of these patterns fails the test. A test that provokes another
        // one has to take it itself before it ends, as LogsThatItsLastSaveHasFailed does.
        for (const std::string& warning : base::Log::TakeWarnings())
            if (!warning.starts_with("Graphic Failed to Load") && !warning.starts_with("Loading Failed")
                && !warning.ends_with("failed: no") && !warning.starts_with("JSON RESPONSE ERROR <<<lost>>>>"))
                ADD_FAILURE() << warning;
    }

    // The order of the checks matters. A call is recorded before it may be lost or refused, so
    // attempts can be counted. The session moves on before lost is looked at: a lost
    // getuserdetails still raises its number, as if the server had done its part and the answer
    // had gone astray. An unknown call returns before that and leaves the session alone.
    std::string Answer(std::string_view call, std::string_view url = {})
    {
        // This counts attempts, whether they are granted or not. Saves stay out of calls, so an
        // expected list of calls doesn't depend on when the game saves.
        if (call == "saveuserdetails")
            ++saves;
        else if (call.find('/') == std::string_view::npos && call != "reportException") // of pictures
            calls += base::Concat(call, " ");
        if (call == unknown)
            return R"({"success":true})";
        // This tells the key of the session to come without beginning it. From 0, the answer has
        // the key 1 and the timestamp 100, and the getuserdetails after it raises the number to 1,
        // which Account then writes as instance_id.
        if (session && call == "initializemobilesession")
            return base::Concat(R"({"success":true,"play_server":"http://127.0.0.1/","instance_key":)", *session + 1,
                R"(,"instance_key_timestamp":)", 100 * (*session + 1), "}");
        if (session && call == "getuserdetails") {
            // A request with the key -2 stays in its session: it leaves the number as it is, but
            // is refused unless it names the current one. Other requests begin a new session and
            // need no number.
            const bool keepsItsSession = url.find("&instance_key=-2&") != url.npos;
            if (!keepsItsSession)
                ++*session;
            else if (url.find(base::Concat("&instance_id=", *session, "&")) == url.npos)
                return R"({"success":false,"failure_reason":"Outdated instance id"})";
        }
        if (call == lost)
            return "lost";
        if (refuses || call == refused)
            return R"({"success":false,"failure_reason":"no"})";
        // A save that is granted ends the time away, so the next account has nothing to catch up.
        // Lost and refused saves have returned above and leave the time as it was.
        if (call == "saveuserdetails")
            away = 0;
        if (call == "getDefinitions") {
            Json tables = Definitions();
            tables.Set("success"_sym, true);
            // The table stays in the answer, but without entries. An empty name leaves the
            // definitions whole.
            if (!missing.empty())
                tables.Set(missing, Json::List());
            return tables.Write();
        }
        if (call == "getuserdetails")
            return Account().Write();
        if (call == "convertresetcurrency") {
            // The account that is read from now on shows the conversion too.
            favors = convertedFavors;
            // The opening brace is cut off so that the rest continues the object begun here:
            // {"reset_currencies": ...} follows directly after "okay":true and its comma. A test
            // must set convertedFavors before a conversion gets this far, as substr(1) throws on
            // an empty view.
            return base::Concat(R"({"success":true,"okay":true,)", favors.substr(1));
        }
        if (call == "getunseenofflineprogress")
            return R"({"success":true,"results":{"gold":"500","start_area":1,"end_area":2}})";
        if (call == "getusergameinstance") {
            Json answer = Account();
            // The answer for a single party has the form of the account's, with the party itself
            // in the place of the details. Account numbers its parties from 1, so the first one
            // has the id 1 unless the request names 2.
            Json party = answer["details"_sym]["game_instances"_sym].Items().front();
            if (url.find("game_instance_id=2&") != std::string_view::npos)
                party.Set("game_instance_id"_sym, 2);
            // This comes after the id from the request, so it wins for both parties.
            if (tellsOfNobody)
                party.Set("game_instance_id"_sym, -1);
            if (adventureEnds)
                party.Set("current_adventure_id"_sym, 0);
            answer.Set("details"_sym, std::move(party));
            return answer.Write();
        }
        // One answer serves the remaining calls: it holds the fields that different ones look for,
        // and they ignore the rest.
        return R"({"success":true,"okay":true,"actions":[],"play_server":"http://127.0.0.1/","user_id":1,"hash":"a"})";
    }
    // The account is built anew from the fields at each request. A test changes what the game
    // reads next by setting a field, such as activeParty before a switch.
    Json Account() const
    {
        Json answer = BattleWorld::Account({.heroes = {{.id = 1001}}, .account = favors}),
             details = answer["details"_sym];
        details.Set("use_new_save_handler"_sym, !oldSaves);
        details.Set("active_game_instance_id"_sym, activeParty);
        if (session)
            details.Set("instance_id"_sym, *session);
        // ReadsTheAccountAnewWhenAnEventBegins counts on these 400 seconds.
        details.Set("seconds_to_next_change"_sym, 400);
        Json party = details["game_instances"_sym].Items().front();
        party.Set("seconds_since_last_save"_sym, away);
        // Whether a catch-up is due follows from the time away: 3600 asks for one, 0 doesn't.
        party.Set("offline_progress_required"_sym, away > 0);
        party.Set("has_unseen_offline_progress"_sym, hasWon);
        if (isOnMap)
            party.Set("current_adventure_id"_sym, 0);
        if (area)
            for (const Symbol key : {"current_area"_sym, "highest_area"_sym})
                party.Set(key, *area);
        Json::List all;
        // The parties differ in their id alone; area, adventure and time away are the same for
        // them.
        for (std::int32_t id = 1; id <= parties; ++id) {
            party.Set("game_instance_id"_sym, id);
            all.push_back(party);
        }
        details.Set("game_instances"_sym, std::move(all));
        answer.Set("details"_sym, std::move(details));
        return answer;
    }
    // Time moves in steps of 0.1, with a wait for the answers after each, so that calls don't pile
    // up however slow the real threads are. The wait runs the game in steps of a thousandth, which
    // add little to its time.
    void Pass(double seconds)
    {
        for (; seconds > 0; seconds -= 0.1) {
            Run(0.1);
            if (lost.empty()) // such a call stays under way
                server.Await([this] { Run(0.001, 0.001); });
        }
    }
    // Lets workers bring what they read.
    template <class Done>
    void Await(Done done)
    {
        // Each of up to 1000 rounds gives the workers a millisecond of real time and the game 0.1
        // seconds, so a condition has about 100 seconds of game time to come true. Some conditions
        // call Pass themselves and get far more.
        for (int i = 0; i < 1000 && !done(); ++i) {
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
            platform::Worker::Deliver();
            Pass(0.1);
        }
        // ASSERT_TRUE leaves only this method. The caller goes on after a failure, so later
        // expectations may fail as well.
        ASSERT_TRUE(done()) << calls;
    }
    void AwaitPlay()
    {
        Await([this] { return game.GameStarted(); });
    }
    void Begin()
    {
        game.Init(*root);
        AwaitPlay();
    }
    // The number of parties has to be set before Begin, because the account is read there. The
    // party in the background becomes ready later than the one that is played, so its controller
    // is awaited separately. It is the last of the two.
    QuellaneGameInstance& BeginWithPartyInBackground()
    {
        parties = 2;
        Begin();
        const auto& played = game.GameInstances();
        Await([&] { return played.size() == 2 && played.back()->Controller()->Inited(); });
        return *played.back();
    }
    // All that is asked for, and nothing after it.
    void ExpectCalls(const std::string& expected)
    {
        // The wait ends once enough text has been recorded, and 12 more seconds bring to light a
        // call too many. Older calls must have been taken before, else they count towards the
        // length.
        Await([&] { return calls.size() >= expected.size(); });
        Pass(12);
        EXPECT_EQ(TakeCalls(), expected);
    }
    static void Click(std::string_view label)
    {
        // A lambda has no name inside its own body, so it is handed itself. It goes depth first
        // and takes the first button whose tree contains the label, even as part of a longer text.
        // The true that comes back ends the loops on every level, so none goes on over children
        // that the click may have changed.
        const auto press = [&](const auto& self, engine::Drawable& node) -> bool {
            for (engine::Drawable* const child : node.GetAllChildren()) {
                auto* const button = dynamic_cast<engine::DrawableButton*>(child);
                if (button && DescribeTree(*button).find(label) != std::string::npos)
                    return button->OnClick(), true;
                if (self(self, *child))
                    return true;
            }
            return false;
        };
        // The search covers the top dialog and nothing below it. One must be open, as the pointer
        // is dereferenced unchecked.
        EXPECT_TRUE(press(press, *engine::DialogManager::Instance().GetTopDialog()));
    }
    // Answers saves with 502 until the given number of seconds has passed, and runs close, which
    // has to bring about a save. The script sees the loop's own clock by reference, so the server
    // returns after 12 seconds unless told otherwise, and the save has 8 more to arrive. Failed
    // attempts don't reach Answer, so saves counts just what got through.
    template <class Close>
    void ExpectSaveWhenTheServerIsBack(Close close, double after = 12)
    {
        saves = 0;
        double seconds = 0;
        platform::WebRequest::SetScript([&](const std::string& url, const std::string&) {
            const bool saving = url.find("saveuserdetails") != url.npos;
            return saving && seconds < after
                ? platform::WebRequest::Answer{502, "<html>"}
                : platform::WebRequest::Answer{200, Answer(saving ? "saveuserdetails" : "")};
        });
        // The script is in place by now, so even the first attempt finds the server away.
        close();
        for (; seconds < after + 8 && saves == 0; seconds += 0.1) {
            Run(0.1);
            platform::Worker::Await(); // they read the answers
            platform::Worker::Deliver();
        }
        EXPECT_EQ(saves, 1);
    }
    // The record is emptied with this, so the next comparison sees new calls alone.
    std::string TakeCalls() { return std::exchange(calls, {}); }
    // Just the wall clock leaps, and the game notices it in its next frame. The factor turns
    // seconds into the clock's milliseconds.
    static void Jump(std::int64_t seconds) { platform::Time::SetWallClock(base::Clock::Now() + seconds * 1000); }
    // Writes one sign for each time it is called, in order: "--+" is two failures and then a
    // success.
    Callback<void(bool)> Told()
    {
        return Bind(&game, [this](bool success) { told += success ? '+' : '-'; });
    }

    std::string calls, told;
    int saves = 0;
    std::int32_t parties = 1, activeParty = 1, away = 0;
    // Without a value the party keeps the area that BattleWorld gives it. 0 counts as a value and
    // is sent.
    std::optional<std::int32_t> area;
    std::string_view refused, unknown, lost; // a call that isn't granted, is answered with nothing, or unreadably
    std::string_view missing; // a table
    std::string_view favors = "{}", convertedFavors; // of the account, and once one is converted
    std::optional<std::int64_t> session; // the number of the one that plays; without it all may
    bool refuses = false, hasWon = false, oldSaves = false, tellsOfNobody = false, adventureEnds = false,
         isOnMap = false;
    // The lambda reads the fields above, so the server is declared after them: they are
    // constructed before it and destroyed after it.
    tests::ServerAnswers server{[this](std::string_view call, std::string_view url) { return Answer(call, url); }};
    Game& game = Game::Instance();
};

}

TEST_F(WholeGame, Starts)
{
    Begin();
    // A first start makes two calls that a reload leaves out: getPlayServerForDefinitions and
    // getuserdetailsfromplatformid.
    EXPECT_EQ(calls,
        "getPlayServerForDefinitions getDefinitions getuserdetailsfromplatformid initializemobilesession "
        "getuserdetails ");
}

TEST_F(WholeGame, StartsOnceItsServerAnswers)
{
    refuses = true;
    game.Init(*root);
    engine::DialogManager& dialogs = engine::DialogManager::Instance();
    Await([&] { return dialogs.GetTopDialog() != nullptr; });
    Pass(5);
    // Calls are counted by the space after each. The number stands still at 6 although five
    // seconds have passed since the dialog appeared.
    EXPECT_EQ(std::ranges::count(TakeCalls(), ' '), 6) << "attempts";
    refuses = false;
    dialogs.GetTopDialog()->Hide();
    AwaitPlay();
}

// It begins without one, and later another kind comes.
TEST_F(WholeGame, AnswersTheGamepadThatIsThere)
{
    // Without this hint SDL drops gamepad events while no window of the program has the focus, and
    // a test can't count on having it. It is set before the subsystem starts.
    SDL_SetHint(SDL_HINT_JOYSTICK_ALLOW_BACKGROUND_EVENTS, "1");
    SDL_InitSubSystem(SDL_INIT_GAMECONTROLLER);
    engine::EngineSettings::Instance().IsConsole = true;
    const engine::DialogManager& dialogs = engine::DialogManager::Instance();
    // The order carries the input through: SDL's events are pumped, BeginFrame takes them up for
    // this frame, and then the game runs and sees them.
    const auto frame = [this] {
        platform::PumpSdlEvents();
        platform::Input::BeginFrame();
        Run(0.1);
    };
    game.Init(*root);
    Await([&] { return dialogs.IsOpen("PrettyMessageBox"_sym); });
    Pass(5);
    EXPECT_FALSE(game.GameStarted()) << "there is no gamepad";
    {
        // The scope ends the life of the first gamepad before the second, of another kind, is
        // made.
        const VirtualGamepad first(VirtualGamepad::Kind::PlayStation);
        frame();
        AwaitPlay();
    }
    {
        VirtualGamepad second(VirtualGamepad::Kind::Xbox);
        frame();
        Pass(3);
        // The two steps build on each other: B can only be seen to close the menu because Start
        // has opened it. Press and release get a frame each, so that neither hides the other.
        for (const auto& [button, opens] :
            {std::pair{SDL_CONTROLLER_BUTTON_START, true}, {SDL_CONTROLLER_BUTTON_B, false}}) {
            second.Press(button, true);
            frame();
            second.Press(button, false);
            frame();
            Pass(1);
            EXPECT_EQ(dialogs.IsOpen("ConsoleMainMenuDialog"_sym), opens);
        }
    }
    // The gamepads are closed before the subsystem that they belong to shuts down.
    platform::Gamepads::Close();
    SDL_QuitSubSystem(SDL_INIT_GAMECONTROLLER);
}

TEST_F(WholeGame, AsksBeforeItOpensTheSupportPage)
{
    Begin();
    for (const auto& [page, text] : {std::pair("", "This server has no support page."),
             {"https://help.test/", "Support will open a new browser tab"}}) {
        // The address is looked up when support is asked for, so it can change between the rounds
        // without a new start.
        game.GetGameUser().SupportLinkURL = page;
        AskForSupport();
        Pass(0.1);
        EXPECT_THAT(DescribeTree(*root), testing::HasSubstr(text));
    }
}

TEST_F(WholeGame, ReadsTheAccountAnewAfterALongPause)
{
    Begin();
    TakeCalls();
    // A pause of 50 seconds goes on without a single call. One of 1000 ends play within
    // TogglePause(false) itself, before a frame has run.
    game.TogglePause(true);
    Jump(50);
    game.TogglePause(false);
    Pass(1);
    EXPECT_TRUE(game.GameStarted());
    EXPECT_EQ(TakeCalls(), "");

    game.TogglePause(true);
    Jump(1000);
    game.TogglePause(false);
    EXPECT_FALSE(game.GameStarted());
    AwaitPlay();
    ExpectCalls(reload); // once, though the clock has jumped too
}

TEST_F(WholeGame, ReadsTheAccountAnewWhenTheClockHasJumped)
{
    Begin();
    Pass(3);
    TakeCalls();
    // A jump of 200 seconds is let pass, one of 400 isn't.
    Jump(200);
    Pass(3);
    EXPECT_EQ(TakeCalls(), "");
    Jump(400);
    ExpectCalls(reload);
    AwaitPlay();
}

// The account that is read then has them already.
TEST_F(WholeGame, CreditsCardsOnceThatLieOnTheTableWhenTheClockHasJumped)
{
    Begin();
    Pass(3);
    const auto gems = New<ChestLootDetails>();
    gems->AddSoftCurrencyAmount = 5;
    // The dispatcher's event shows the crediting by itself, apart from the number of gems that the
    // account brings with it.
    struct Quest : base::Object {
        void Count(std::int32_t amount) { found += amount; }
        std::int32_t found = 0;
    } quest;
    UserData::Instance().EventDispatcher().RedRubiesFound.Add(base::Bind<&Quest::Count>(&quest));
    OpenChestDialog& chests = GameDialogs::Instance().ShowOpenChestDialog(game.ActiveValdrunsInstance()->Controller());
    chests.SetInitialLoot({gems}, {}, {}, {});
    Jump(1000);
    // The end of play is awaited first. The old game still counts as started until it notices the
    // jump, so AwaitPlay alone would return at once and the test would look at the state before
    // the reload.
    Await([&] { return !game.GameStarted(); });
    AwaitPlay();
    EXPECT_EQ(quest.found, 5);
    // This is taken after the reload. If closing the chest credited its cards again, the number
    // would rise by 5.
    const auto owned = UserData::Instance().RedRubies();
    chests.AllowClose = true;
    chests.Hide(true);
    EXPECT_EQ(UserData::Instance().RedRubies(), owned);
}

// While the player looked at what the adventure has brought.
TEST_F(WholeGame, LeavesTheResetScreenWhenTheClockHasJumped)
{
    Begin();
    QuellaneGameInstance& party = *game.ActiveValdrunsInstance();
    // The party's own screen isn't the active one from here on, so finding it active at the end
    // shows that the reload has changed back to it.
    game.ShowResetScreen(party, *party.ResetHandler().GenerateCurrentResetInfo(), {});
    Pass(3);
    Jump(1000);
    Await([&] { return !game.GameStarted(); });
    AwaitPlay();
    EXPECT_EQ(game.GetScreenController().ActiveScreen(), party.Screen());
}

TEST_F(WholeGame, LeavesNoDialogBehindTheMapWhenTheClockHasJumped)
{
    // The account then names the adventure 0, which puts the party on the map instead of into an
    // area.
    isOnMap = true;
    Begin();
    GameDialogs::Instance().ShowPatronDialog(game.ActiveValdrunsInstance()->Controller());
    Pass(3);
    Jump(1000);
    Await([&] { return !game.GameStarted(); });
    AwaitPlay();
    Pass(3);
    EXPECT_FALSE(engine::DialogManager::Instance().IsOpen("PatronDialog"_sym));
}

// An event begins. The account is read at the next area, but not while the player reads something, nor from a server
// that is away.
TEST_F(WholeGame, ReadsTheAccountAnewWhenAnEventBegins)
{
    Begin();
    Pass(10);
    const auto goTo = [this](std::int32_t area) {
        game.ActiveValdrunsInstance()->Controller()->SetActiveAreaByID(area, true);
        Pass(8);
    };
    TakeCalls();
    // The change is due 400 seconds after the account was read. The test goes there in jumps of
    // 200, because one of 400 would itself cause a reload. After this one a little over 200
    // seconds have gone; the two in the loop carry it past 400.
    Jump(200);
    Pass(1);
    goTo(2); // too early
    for (int i = 0; i < 2; ++i) {
        Jump(200);
        Pass(1);
    }
    // From here on the reload is due. Three things that keep the player busy are tried in turn,
    // each across a change of area: an open message, the familiar popup and a stick that is pushed
    // aside.
    engine::Dialog& message = GameDialogs::Instance().ShowPrettyMessageBox("Read this", "OK");
    goTo(1);
    message.Hide();
    UIController& ui = *game.ActiveValdrunsInstance()->Screen()->GetUIController();
    ui.ShowFamiliarPopup();
    platform::InjectedInput::Press(platform::KeyCode::LeftShift);
    platform::Input::BeginFrame();
    Pass(0.1);
    platform::InjectedInput::Release(platform::KeyCode::LeftShift);
    platform::Input::BeginFrame();
    goTo(2);
    ui.HideFamiliarPopup();
    platform::InjectedInput::Axis(platform::PadAxis::LeftStickX, 1);
    platform::Input::BeginFrame();
    goTo(1);
    platform::InjectedInput::Axis(platform::PadAxis::LeftStickX, 0);
    platform::Input::BeginFrame();
    Pass(6);
    // Now nothing keeps the player busy, but the save before the reload fails. The next area,
    // reached right afterwards with a willing server, brings no reload either; the game tries
    // again only after a while, which the jump of 61 seconds gets over.
    refused = "saveuserdetails";
    goTo(2);
    refused = {};
    goTo(1);
    Jump(61);
    Pass(1); // in the middle of an area
    EXPECT_TRUE(game.GameStarted());
    EXPECT_EQ(TakeCalls(), "");
    saves = 0;
    // Just this change of area meets all conditions: the event has begun, the player is free, and
    // the failed save lies far enough back.
    goTo(2);
    ExpectCalls(reload);
    EXPECT_GE(saves, 2);
    AwaitPlay();
}

// The server counts the time that the parties catch up from there on. The save may fail: a machine that has slept may
// have no network for a while.
TEST_F(WholeGame, SavesAfterASleepWhatWasPlayedBefore)
{
    parties = 2;
    Begin();
    Pass(20);
    std::vector<Json> saved;
    // This script replaces the fixture's, because the content of the save is needed and Answer
    // isn't given the form.
    platform::WebRequest::SetScript([&](const std::string& url, const std::string& form) {
        const std::size_t from = url.find("call=") + 5;
        // If call is the last parameter, find returns npos and the length becomes huge; substr
        // then simply takes the rest of the text.
        const std::string call = url.substr(from, url.find('&', from) - from);
        if (call == "saveuserdetails")
            saved.push_back(tests::UnpackSave(form));
        return platform::WebRequest::Answer{200, Answer(call)};
    });
    // Saves are refused along with the rest, but the script has unpacked them by then, so what the
    // game tried to send can still be checked.
    refuses = true;
    const std::int64_t before = engine::Utils::NowTime();
    Jump(8 * 3600);
    const auto asked = [] {
        return engine::DialogManager::Instance().GetActiveDialog("MessageBox"_sym, engine::UseLayer::DialogsOver);
    };
    Await(asked);
    // Many more seconds with the question open must not bring a second save: one is expected in
    // total.
    Run(1000);
    ASSERT_EQ(saved.size(), 1u);
    EXPECT_EQ(saved[0]["game_instances"_sym].Items().front()["game_instance_id"_sym], Json(1));
    // The save has to name the moment before the jump, give or take two seconds. With the time of
    // waking, the eight hours between would count as played and couldn't be caught up.
    EXPECT_NEAR(saved[0].Read("played_until"_sym, 0.0), double(before), 2);
    refuses = false;
    asked()->Hide();
    AwaitPlay();
    for (const QuellaneGameInstance* const party : game.GameInstances())
        EXPECT_FALSE(party->Controller()->Paused());
}

TEST_F(WholeGame, SavesAfterASleepHoweverLateTheNetworkIs)
{
    Begin();
    Pass(3);
    // The server stays away for 60 seconds instead of 12, and the save must still arrive within
    // the 8 that follow.
    ExpectSaveWhenTheServerIsBack([] { Jump(400); }, 60);
}

// He may have paid, so he would pay again, or never get what he owns. What he plays until then must not get lost.
TEST_F(WholeGame, ReadsTheAccountAnewWhenNobodyAsksWhatBecameOfAPurchase)
{
    Begin();
    Pass(3);
    lost = "purchasefeat";
    // An empty answer is told as a failure, so "-" below means that the caller has been released
    // without learning what became of the purchase.
    ServerRequests::Instance().PurchaseFeat(
        1, 50, Bind(&game, [this](const Json& answer) { Told()(!answer.IsNothing()); }));
    const auto asked = [] {
        return engine::DialogManager::Instance().GetActiveDialog("MessageBox"_sym, engine::UseLayer::DialogsOver);
    };
    Await(asked);
    // Giving up calls for a reload, and a reload needs a save first. Refusing it shows that the
    // game then stays in play and reads nothing.
    refused = "saveuserdetails"; // the line is still dead
    TakeCalls();
    Pass(1);
    Click("Not now");
    lost = {};
    Pass(1);
    EXPECT_EQ(told, "-");
    Jump(61); // he waits for the next area no longer
    Pass(10);
    EXPECT_TRUE(game.GameStarted());
    EXPECT_EQ(TakeCalls(), "");
    refused = {};
    engine::DialogManager::Instance().HideAllActiveDialogs(); // he has read that the line is dead
    // Gold that still lies on the ground would vanish with the battle. It has to be collected when
    // the reload comes, so that its value isn't lost.
    bool isCollected = false;
    game.ActiveValdrunsInstance()->Controller()->GetGooberManager().AddFakeGoldGoober({300, 300},
        Bind(&game, [] { return Vector2(); }), Bind(&game, [&isCollected](GooberPayload&) { isCollected = true; }), 25,
        70, false, 0, false);
    // Another 61 seconds get over the wait that follows a failed save. This time the save is
    // granted and the reload goes ahead.
    Jump(61);
    ExpectCalls(reload);
    EXPECT_TRUE(isCollected);
    AwaitPlay();
}

TEST_F(WholeGame, ShowsMoreOfAMonsterThanOfItsFlashes)
{
    Begin();
    Pass(3);
    Area& area = game.ActiveValdrunsInstance()->Controller()->GetArea();
    Monster& monster = *area.ActivateMonster(area.GetAreaLevel()->CreateMonsterDef(2001), nullptr, {1200, 500}, true);
    std::int32_t white = 0;
    monster.MonsterGraphic().Settings().FastRenderMode = false; // effects need it
    // Twenty hits fall within one second. The effects alive right after each are added up, so the
    // sum tells roughly at how many hits the monster was white: at least 3 to be noticed, at most
    // 8 so that its own colours prevail.
    for (std::int32_t hit = 0; hit < 20; ++hit) {
        monster.FlashMonster();
        white += monster.MonsterGraphic().NumLiveEffects();
        Run(0.05);
    }
    EXPECT_GE(white, 3);
    EXPECT_LE(white, 8);
}

TEST_F(WholeGame, ReadsDefinitionsAnewWhenTheMapHasNoCampaign)
{
    // It is set before Begin, where the definitions are read, and stays set. Trying again
    // therefore reads the same gap once more, and the test asks only that this happens once and
    // leaves no dialog open.
    missing = "campaign_defines";
    Begin();
    Pass(3);
    const Ref<QuellaneGameInstance> party = game.ActiveValdrunsInstance();
    GameDialogs::Instance().ShowCampaignMapDialog(party->Controller(), &party->ObjectiveHandler());
    Await([] { return engine::DialogManager::Instance().IsOpen("PrettyMessageBox"_sym); });
    Pass(2);
    TakeCalls();
    Click("Try Again");
    ExpectCalls(reload);
    AwaitPlay();
    EXPECT_FALSE(engine::DialogManager::Instance().GetTopDialog());
}

// The box that offers it lies above all that tells the player to wait.
TEST_F(WholeGame, ReadsTheAccountWhenThePlayerTriesAgain)
{
    const auto tryAgain = [this] {
        Await([] { return engine::DialogManager::Instance().IsOpen("PrettyMessageBox"_sym); });
        Pass(2);
        // The faults are lifted before the click, because the click sends the request again. After
        // the two seconds that follow, no dialog may be left, neither the box nor one that tells
        // the player to wait.
        refused = unknown = {};
        Click("Try Again");
        AwaitPlay();
        Pass(2);
        const engine::Dialog* const top = engine::DialogManager::Instance().GetTopDialog();
        EXPECT_FALSE(top) << top->DialogName().Text();
    };
    parties = 2;
    // The call succeeds but has no details in it. That happens here at the first start, next
    // during a switch of parties, and last, as a refusal, after a pause in the middle of a
    // catch-up.
    unknown = "getuserdetails";
    game.Init(*root);
    tryAgain();

    unknown = "getuserdetails";
    UserData& user = UserData::Instance();
    // The server must name the new party before the switch, which reads the account.
    activeParty = 2;
    user.SwitchActiveGameInstance(*user.GetInstanceData(2));
    tryAgain();
    EXPECT_EQ(game.ActiveValdrunsInstance()->GameInstanceId(), 2);

    away = 3600; // the device pauses the game while a party catches up
    // A save that is granted would set the time away to 0, and there would be nothing to catch up.
    // Refused, it keeps the 3600.
    refused = "saveuserdetails";
    Jump(1000);
    Await([this] { return game.ActiveValdrunsInstance()->InOfflineMode(); });
    refused = "getuserdetails";
    game.TogglePause(true);
    Jump(1000);
    game.TogglePause(false);
    // The account that is read next must not ask for another catch-up.
    away = 0;
    tryAgain();
}

TEST_F(WholeGame, GoesToAnotherParty)
{
    for (const bool old : {false, true}) {
        oldSaves = old;
        parties = 2;
        activeParty = 1;
        // Each round ends with party 1 in play, so the second one goes on in the running game. The
        // changed oldSaves reaches it with the account that the first switch reads.
        if (!game.GameStarted())
            Begin();
        UserData& user = UserData::Instance();
        // The id alone isn't enough: the switch also has to be over.
        const auto plays = [&](std::int32_t party) {
            return game.ActiveValdrunsInstance()->GameInstanceId() == party && !user.SwitchingInstances;
        };
        for (const std::int32_t party : {2, 1}) {
            Pass(3);
            saves = 0;
            activeParty = party;
            user.SwitchActiveGameInstance(*user.GetInstanceData(party));
            Await([&] { return plays(party); });
            EXPECT_GE(saves, 1);
        }
    }
}

TEST_F(WholeGame, TellsLateWhatWasWonOnceNoDialogIsOpen)
{
    hasWon = true;
    area = 2;
    lost = "getunseenofflineprogress"; // until it is asked for the third time
    Begin();
    GameDialogs::Instance().ShowPrettyMessageBox("Read this", "OK");
    // Two attempts in a row show that the lost call is repeated. With the fault lifted, the third
    // one is answered.
    Await([this] { return calls.find("getunseenofflineprogress getunseenofflineprogress ") != calls.npos; });
    lost = {};
    Pass(5);
    const auto isTold = [this] {
        const QuellaneGameInstance& party = *game.ActiveValdrunsInstance();
        return party.Screen()->GetUIController()->GetNotificationManager().GetWelcomeBackNotification() != nullptr;
    };
    // The five seconds were enough for the answer, so it is the open box that holds the notice
    // back. Once the dialogs are hidden, it appears within a second.
    EXPECT_FALSE(isTold());
    engine::DialogManager::Instance().HideAllActiveDialogs();
    Pass(1);
    EXPECT_TRUE(isTold());
}

// The account that is read next names the offer again.
TEST_F(WholeGame, TakesNoOfferOfTheShopForSeenWhenItComesTooLate)
{
    Begin();
    Pass(3);
    TakeCalls();
    GameDialogs::Instance().ShowShopSpotlightDialog(game.ActiveValdrunsInstance()->Controller(), {});
    // The reload is ordered while the shop's answer is still to come. Between getshop and the
    // reload there must be no call that marks the offer as seen.
    game.ClearAndReloadOnNextUpdate = true;
    Pass(3);
    EXPECT_EQ(TakeCalls(), "getshop " + reload);
}

// Both wait for a save, and read the account after it.
TEST_F(WholeGame, GoesToAnotherPartyWhileACoreResetsThisOne)
{
    Define(R"({"tikkor_core_defines": [{"id": 2, "core_id": 2}],
        "adventure_defines": [{"id": 9001, "repeatable": 1}]})");
    parties = 2;
    // The party stands in area 16, past the core's area_goal of 15, so the automatic reset is due
    // once the quest of the area is completed.
    area = 16;
    Begin();
    Pass(3);
    UserData& user = UserData::Instance();
    user.TikkorHandler().ReadData(
        *Json::Parse(R"({"tikkor_saves": {"a": {"core_id": 2, "instance_id": 1, "area_goal": 15}}})"));
    TikkorCoreData& core = *user.TikkorHandler().GetTikkorCoreData(2);
    core.TogglePreferences[TikkorAutoTask::Reset] = true;
    core.ActiveAutoTasks = {TikkorAutoTask::Reset};
    TakeCalls();
    game.ActiveValdrunsInstance()->Controller()->GetArea().GetAreaLevel()->ForceCompleteQuest();
    activeParty = 2;
    user.SwitchActiveGameInstance(*user.GetInstanceData(2));
    // Both must have happened by then: the reset was sent to the server, and the other party runs
    // instead of waiting for one of the two saves.
    Pass(20);
    EXPECT_THAT(calls, testing::HasSubstr("softreset"));
    EXPECT_EQ(game.ActiveValdrunsInstance()->GameInstanceId(), 2);
    EXPECT_EQ(game.ActiveValdrunsInstance()->State(), InstanceState::Running);
}

// Here the reset asks for the account before the switch does.
TEST_F(WholeGame, BeginsOnceWhenItIsReloadedTwice)
{
    parties = 2;
    Begin();
    Pass(3);
    game.ClearAndReload();
    activeParty = 2;
    game.ClearAndReloadShouldReinitialize = false; // as after a switch of parties
    // The first reload is already under way when the next update finds this flag and starts
    // another. Whichever answers come first, the party must end up running.
    game.ClearAndReloadOnNextUpdate = true;
    Pass(20);
    EXPECT_EQ(game.ActiveValdrunsInstance()->State(), InstanceState::Running);
}

// The server has begun a new session with the first answer, which comes when the second is asked for.
TEST_F(WholeGame, StaysInTheSessionOfAReloadThatASwitchOvertakes)
{
    parties = 2;
    // A number turns on the server's check of sessions. Begin raises it to 1, the getuserdetails
    // of the reload to 2. From then on a request that keeps its session is refused unless it names
    // 2, even if the answer that tells the 2 has been overtaken.
    session = 0;
    Begin();
    Pass(3);
    TakeCalls();
    game.ClearAndReloadOnNextUpdate = true;
    // The loop stops as soon as the reload's getuserdetails has reached the server. Pass would
    // wait for the answer as well, so tiny steps are run instead, and the switch comes in between.
    for (int i = 0; i < 1000 && !calls.ends_with("getuserdetails "); ++i) {
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
        platform::Worker::Deliver();
        Run(0.001, 0.001);
    }
    activeParty = 2;
    game.ClearAndReloadShouldReinitialize = false; // as after a switch of parties
    game.ClearAndReloadOnNextUpdate = true;
    AwaitPlay();
    Pass(5);
    EXPECT_EQ(game.ActiveValdrunsInstance()->GameInstanceId(), 2);
    EXPECT_EQ(game.ActiveValdrunsInstance()->State(), InstanceState::Running);
    EXPECT_FALSE(engine::DialogManager::Instance().GetTopDialog());
}

// The call is lost at first, and an adventure begins meanwhile: the account that is read for it has the favor still.
TEST_F(WholeGame, KnowsOfAConversionThatIsBookedAfterTheAccountWasRead)
{
    Define(R"({"reset_currency_defines": [{"id": 1}, {"id": 3}]})");
    favors = R"({"reset_currencies": [{"currency_id": 1, "current_amount": 2}, {"currency_id": 3, "current_amount": 50,
        "convert_data": [{"currency_id": 1, "amount": 5}]}]})";
    convertedFavors = R"({"reset_currencies": [{"currency_id": 1, "current_amount": 7},
        {"currency_id": 3, "current_amount": 0}]})";
    Begin();
    Pass(3);
    UserResetCurrencyHandler& handler = UserData::Instance().ResetCurrencyHandler();
    const auto amount = [&handler](std::int32_t id) { return handler.GetResetCurrencyByID(id)->CurrentAmount; };
    lost = "convertresetcurrency";
    handler.ConvertResetCurrency(3, 1);
    // The favor is taken off at once, without waiting for the server.
    EXPECT_EQ(amount(3), 0);
    game.ClearAndReload();
    for (int i = 0; i < 900 && amount(3) == 0; ++i) { // less than the second after which the call is made again
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
        platform::Worker::Deliver();
        Run(0.001, 0.001);
    }
    // The reload has brought back the account's 50, since the server hasn't booked the conversion
    // yet.
    EXPECT_EQ(amount(3), 50);
    lost = {};
    Pass(5);
    // The repeated call is granted. The 2 that were owned and the 5 from convert_data make the 7
    // that the server names, and the 50 are gone.
    EXPECT_EQ(amount(3), 0);
    EXPECT_EQ(amount(1), 7);
}

// The same, but the server refuses it when it is sent again: the account that was read has lost nothing.
TEST_F(WholeGame, TakesNothingBackThatWasRefusedAfterTheAccountWasRead)
{
    Define(R"({"reset_currency_defines": [{"id": 1}, {"id": 3}]})");
    favors = R"({"reset_currencies": [{"currency_id": 1, "current_amount": 2}, {"currency_id": 3, "current_amount": 50,
        "convert_data": [{"currency_id": 1, "amount": 5}]}]})";
    Begin();
    Pass(3);
    UserResetCurrencyHandler& handler = UserData::Instance().ResetCurrencyHandler();
    const auto amount = [&handler](std::int32_t id) { return handler.GetResetCurrencyByID(id)->CurrentAmount; };
    // Answer looks at lost before refused. The first attempt comes back unreadable, and once lost
    // is emptied the next one is refused.
    lost = refused = "convertresetcurrency";
    handler.ConvertResetCurrency(3, 1);
    game.ClearAndReload();
    for (int i = 0; i < 900 && amount(3) == 0; ++i) { // less than the second after which the call is made again
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
        platform::Worker::Deliver();
        Run(0.001, 0.001);
    }
    // The record is emptied here, so finding the call below proves that it was sent a second time.
    TakeCalls();
    lost = {};
    Pass(5);
    EXPECT_THAT(TakeCalls(), testing::HasSubstr("convertresetcurrency"));
    // The 50 already came back with the account. Returning them once more because of the refusal
    // would make 100.
    EXPECT_EQ(amount(3), 50);
    EXPECT_EQ(amount(1), 2);
}

TEST_F(WholeGame, GivesPotionsForAllPartiesToEachThatIsPlayed)
{
    Define(R"({"buff_defines": [{"id": 7, "name": "Ale", "duration": 6000, "effect": "global_dps_multiplier_mult,50",
        "properties": {"all_instance_buff": true}}]})");
    parties = 2;
    Begin();
    const auto& played = game.GameInstances();
    // Every party keeps the potion in a handler of its own, so both must be ready before it is
    // drunk.
    Await([&] {
        return played.size() == 2 && std::ranges::all_of(played, [](const QuellaneGameInstance* party) {
            return party->Controller()->Inited();
        });
    });
    UserBuffHandler& potions = UserData::Instance().BuffHandler();
    potions.AddBuffInventory(7, 1);
    EXPECT_TRUE(potions.UserActivateBuff(*game.ActiveValdrunsInstance()->Controller(), 7, true, 1, true));
    for (QuellaneGameInstance* const party : played)
        EXPECT_TRUE(party->BuffHandler().GetActiveBuff(7)) << party->GameInstanceId();
}

TEST_F(WholeGame, SavesBeforeItCloses)
{
    Begin();
    Pass(3);
    UserData::Instance().TikkorHandler().UnlockCore(1);
    GameDialogs::Instance().ShowTikkorAutoDialog(game.ActiveValdrunsInstance()->Controller(), 1);
    saves = 0;
    calls.clear();
    game.Closing();
    // A second request to close must not save again, so exactly one save is expected.
    game.Closing();
    Pass(1);
    EXPECT_EQ(saves, 1);
    EXPECT_TRUE(calls.find("savetikkor") != std::string::npos) << "what was changed in a dialog";
}

TEST_F(WholeGame, SavesBeforeItClosesThoughTheServerStartsAgain)
{
    Begin();
    Pass(3);
    ExpectSaveWhenTheServerIsBack([this] {
        game.Closing();
        // The server stays away for 12 seconds, and the battle stands still throughout, from the
        // moment that closing begins.
        EXPECT_TRUE(game.ActiveValdrunsInstance()->Controller()->Paused()) << "or it wins what isn't saved any more";
    });
}

// Makes StartGame callable from a test and gives the manager the fixture's root to show the game
// in. Tests that use it start the game through the manager instead of through Game::Init.
struct Manager : IdleGameManager {
    explicit Manager(engine::Drawable& root) : IdleGameManager({}) { rootDrawable = &root; }
    using IdleGameManager::StartGame;
};

// Then it reads the account anew, and saves before that.
TEST_F(WholeGame, SavesBeforeItClosesThoughTheComputerHasSlept)
{
    OpenOffscreenWindow();
    const Ref<Manager> manager = New<Manager>(*root);
    manager->StartGame();
    AwaitPlay();
    Pass(3);
    ExpectSaveWhenTheServerIsBack([this] {
        Jump(400);
        // One frame is enough to notice the jump and stop play for the reload. The wish to quit
        // comes right into this, and the false below means that the window has to wait for the
        // save.
        Run(0.1);
        EXPECT_FALSE(game.GameStarted());
        EXPECT_FALSE(platform::Application::WantsToQuit()());
    });
}

TEST_F(WholeGame, PlaysAtTheSpeedOfItsPartyAlsoAfterARestart)
{
    OpenOffscreenWindow();
    const Ref<Manager> manager = New<Manager>(*root);
    manager->StartGame();
    AwaitPlay();
    const auto speedAt = [&](float ofParty) {
        game.OnGameEnabled(false); // nothing else runs
        manager->GameUpdate();
        // The party is looked up at each call, because RestartGame puts another in its place. The
        // second speed differs from the first, so a manager that still listened to the old party
        // would show 2 instead of 3.
        game.ActiveValdrunsInstance()->OnTimeScaleChanged(ofParty);
        return manager->TimeScale;
    };
    EXPECT_EQ(speedAt(2), 2);
    game.RestartGame(false);
    EXPECT_EQ(speedAt(3), 3);
}

TEST_F(WholeGame, IsSilentThoughThePlayerLeftBeforeItsAccountWasRead)
{
    OpenOffscreenWindow();
    const Ref<Manager> manager = New<Manager>(*root);
    manager->StartGame();
    // The focus goes before the option is known, so the event alone can't mute anything. The sound
    // has to be decided again once the account is there.
    platform::Application::Report(platform::Application::Change::Focused, false);
    UserOptions::Instance().MuteWhenNotActive = true; // as the account has it
    AwaitPlay();
    EXPECT_TRUE(engine::MusicChannel::GetMute());
    platform::Application::Report(platform::Application::Change::Focused, true);
    EXPECT_FALSE(engine::MusicChannel::GetMute());
}

TEST_F(WholeGame, KeepsTheScreenOnOnlyWhileAGamepadIsUsed)
{
    OpenOffscreenWindow();
    const Ref<Manager> manager = New<Manager>(*root);
    manager->StartGame();
    AwaitPlay();
    GameSettings::Instance().SetPreventScreenDimming(true); // of a mobile device
    // Runs a single frame that lasts the given time, and tells whether the screen is kept on,
    // which is so while SDL's screen saver is disabled.
    const auto staysOnAfter = [&](float seconds) {
        platform::Time::SetFixedStep(seconds);
        platform::Time::BeginFrame();
        platform::Input::BeginFrame();
        game.OnGameEnabled(false); // nothing else runs
        manager->GameUpdate();
        return !SDL_IsScreenSaverEnabled();
    };
    EXPECT_FALSE(staysOnAfter(1));
    platform::InjectedInput::Tap(platform::KeyCode::JoystickButton0);
    EXPECT_TRUE(staysOnAfter(1));
    // About 250 seconds after the tap the screen still stays on. With the four short frames below
    // and 100 seconds more it is about 355, and it may go dark.
    EXPECT_TRUE(staysOnAfter(250));
    using Change = platform::Application::Change;
    for (const Change change : {Change::Minimized, Change::Focused}) {
        // For Minimized true means gone, for Focused false does. The variable holds the value that
        // reports leaving, and its opposite reports coming back: Minimized true and false, then
        // Focused false and true.
        const bool away = change == Change::Minimized;
        platform::Application::Report(change, away);
        EXPECT_FALSE(staysOnAfter(1));
        platform::Application::Report(change, !away);
        EXPECT_TRUE(staysOnAfter(1));
    }
    EXPECT_FALSE(staysOnAfter(100));
}

TEST_F(WholeGame, LogsThatItsLastSaveHasFailed)
{
    Begin();
    Pass(3);
    refused = "saveuserdetails";
    game.Closing();
    Pass(1);
    // Taking the warnings here also keeps this one from the fixture's destructor, which would
    // count it as a failure.
    EXPECT_TRUE(std::ranges::any_of(base::Log::TakeWarnings(),
        [](const std::string& line) { return line.starts_with("The game couldn't be saved"); }));
}

// As after each run that an automation core begins. The fixture takes a message that something is lost for a fault.
TEST_F(WholeGame, LosesNothingIfItClosesWhileItReadsTheAccountAnew)
{
    Begin();
    Pass(3);
    game.ClearAndReload();
    game.Closing();
    Pass(1);
}

TEST_F(WholeGame, ReadsNoAccountOnceItCloses)
{
    Begin();
    Pass(3);
    saves = 0;
    game.Closing();
    // A reload saves before it reads, so a second save would betray that it had gone ahead in
    // spite of closing.
    game.ClearAndReload();
    Pass(1);
    EXPECT_EQ(saves, 1);
}

// The last run was closed while it caught up.
TEST_F(WholeGame, AsksWhetherToCatchUpAgain)
{
    Define(R"({"game_rule_defines": [{"id": 90001, "rule_name": "offline_progress", "rule": {}}]})");
    away = 3600;
    // Stands for what the last run left behind. Together with the hour away it brings up the
    // question, which holds the start back until it is answered.
    GameSettings::Instance().HadStartedOfflineProgress = true;
    game.Init(*root);
    Await([] { return engine::DialogManager::Instance().IsOpen("DontShowAgainDialog"_sym); });
    EXPECT_FALSE(game.GameStarted());
    Click("SKIP THIS TIME");
    AwaitPlay();
    const QuellaneGameInstance& party = *game.ActiveValdrunsInstance();
    Pass(3);
    // The account that was read still tells of an hour away, so it is the answer to the question
    // that keeps the party out of the catch-up.
    EXPECT_FALSE(party.InOfflineMode());
}

// Heroes have levels then, but no battle.
TEST_F(WholeGame, SellsNoLevelsWhileAPartyIsReadAnew)
{
    Define(R"({"game_rule_defines": [{"id": 90001, "rule_name": "offline_progress", "rule": {}}]})");
    QuellaneGameInstance& other = BeginWithPartyInBackground();
    QuellaneGameInstance& party = *game.ActiveValdrunsInstance();
    Hero& hero = GetHero(1001);
    const auto expectNoSale = [&] {
        // With a million in gold, the price can't be the reason why no level is sold. Both the
        // level and the gold must stay as they are.
        party.GetActiveCampaignData().SetGold(1e6);
        hero.BulkLevelUp(party, 7, true, true, false);
        EXPECT_EQ(hero.Level(), 1);
        EXPECT_EQ(party.GetActiveCampaignData().Gold(), 1e6);
    };
    // The hero goes over to the party in the background, which is then cleared, so the hero
    // belongs to a party without a battle.
    hero.Remove(false);
    hero.SetGameInstance(other, false);
    other.Clear(true);
    expectNoSale();

    away = 3600;
    GameSettings::Instance().HadStartedOfflineProgress = true;
    game.ClearAndReload();
    // The open question stops the start after the account has been read and before the battle
    // begins, which gives a fixed moment for trying the sale.
    Await([] { return engine::DialogManager::Instance().IsOpen("DontShowAgainDialog"_sym); });
    expectNoSale();
}

// Then the server tells what has become of the party.
TEST_F(WholeGame, CatchesUp)
{
    away = 3600;
    Begin();
    const QuellaneGameInstance& party = *game.ActiveValdrunsInstance();
    EXPECT_TRUE(party.InOfflineMode());
    TakeCalls();
    Await([&] {
        // The condition itself moves time on, ten seconds at each round, because catching up on an
        // hour takes longer than Await alone allows.
        Pass(10);
        return !party.InOfflineMode();
    });
    Pass(3);
    EXPECT_GE(saves, 1);
    // The save isn't in this list, as saves are counted apart. Asking for the one party has to be
    // enough; the whole account isn't read again.
    EXPECT_EQ(TakeCalls(), "getusergameinstance ");
    EXPECT_FALSE(engine::DialogManager::Instance().IsOpen("OfflineProgressDialog"_sym));
}

// The game runs slowly meanwhile, and an area may only take a limited time.
TEST_F(WholeGame, CatchesUpNoWorseWhileThePlayerThinksAboutSkippingIt)
{
    // Monsters with this much health and no damage keep the party in its area: it neither gets on
    // nor falls.
    Define(R"({"monster_defines": [{"id": 2001, "health_modifier": 1e9, "damage_modifier": 0}],
        "game_rule_defines": [{"id": 90001, "rule_name": "offline_progress", "rule": {
            "use": true, "allow_skip_after": 10, "max_ticks_per_step": 15000}}]})");
    away = 3600;
    Begin();
    // Skipping is offered after 10 seconds, so at 11 the key press opens the question.
    Pass(11);
    engine::DialogManager::Instance()
        .GetActiveDialog<OfflineProgressDialog>(engine::UseLayer::DialogsOver)
        ->SkipKeypress();
    Pass(100);
    // With the question open for 100 seconds, the slow game must not use up the area's time and
    // end the catch-up.
    EXPECT_TRUE(game.ActiveValdrunsInstance()->InOfflineMode());
    Click("Keep Running");
}

// All is credited then. The question would stay open over the battle, and its answer would switch the pointer off.
TEST_F(WholeGame, SkipsNothingWhileACatchUpIsSaved)
{
    Define(R"({"game_rule_defines": [{"id": 90001, "rule_name": "offline_progress", "rule": {
        "use": true, "allow_skip_after": 10}}]})");
    away = 3600;
    Begin();
    lost = "saveuserdetails";
    // The battle has been caught up at this point, but the answer to its save is missing, so the
    // party stays in offline mode and the progress dialog stays open.
    Await([&] {
        Pass(10);
        return !game.ActiveValdrunsInstance()->OfflineHandler()->Running();
    });
    engine::DialogManager& dialogs = engine::DialogManager::Instance();
    auto* const progress = dialogs.GetActiveDialog<OfflineProgressDialog>(engine::UseLayer::DialogsOver);
    ASSERT_TRUE(progress);
    // Twelve seconds go past the 10 of allow_skip_after, so the offer would be on show if the open
    // save didn't prevent it.
    Pass(12);
    EXPECT_THAT(DescribeTree(*dialogs.OverLayer()), testing::Not(testing::HasSubstr("to Skip")));
    progress->SkipKeypress();
    EXPECT_FALSE(dialogs.IsOpen("PrettyMessageBox"_sym));
    lost = {};
    Await([&] { return !game.ActiveValdrunsInstance()->InOfflineMode(); });
}

// Else it would be played and refused without end.
TEST_F(WholeGame, AsksThePlayerWhenTheSaveOfACatchUpIsRefusedAgain)
{
    away = 3600;
    refused = "saveuserdetails";
    Begin();
    Await([&] {
        Pass(10);
        return DescribeTree(*engine::DialogManager::Instance().OverLayer()).find("Try Again") != std::string::npos;
    });
    const auto before = saves;
    Pass(30);
    // Refused attempts count too, so an unchanged number means that nothing more was sent while
    // the player is asked.
    EXPECT_EQ(saves, before);
    refused = {};
    // No save was granted, so the account still tells of the hour. The party catches up on it once
    // more, and this time its save goes through.
    Click("Try Again");
    AwaitPlay();
    Await([&] {
        Pass(10);
        return !game.ActiveValdrunsInstance()->InOfflineMode();
    });
}

TEST_F(WholeGame, ShowsTheMapIfTheAdventureEndsWithTheCatchUp)
{
    away = 3600;
    // The account itself still names the adventure; just the answer about the single party, which
    // is asked for after the catch-up, has the adventure 0.
    adventureEnds = true;
    Begin();
    Await([&] {
        Pass(10);
        return engine::DialogManager::Instance().IsOpen("CampaignMapDialog"_sym);
    });
    Pass(3);
    EXPECT_FALSE(engine::DialogManager::Instance().IsOpen("OfflineProgressDialog"_sym));
    // Saving must still work for a party that has gone from its catch-up to the map.
    UserData::Instance().SaveAccountAndParties({.Done = Told()});
    Pass(1);
    EXPECT_EQ(told, "+");
}

// Another device has completed the adventure.
TEST_F(WholeGame, ShowsTheMapIfTheAccountIsReadWhileACatchUpIsSaved)
{
    away = 3600;
    Begin();
    lost = "saveuserdetails";
    const QuellaneGameInstance& party = *game.ActiveValdrunsInstance();
    Await([&] {
        Pass(10);
        return !party.OfflineHandler()->Running();
    });
    // The server answers saves again before the reload is ordered, since that needs one of its
    // own.
    lost = {};
    isOnMap = true;
    game.ClearAndReloadOnNextUpdate = true;
    // The party was still in offline mode when the account came, and has to leave it for the map.
    Await([&] { return party.State() == InstanceState::WorldMap; });
    EXPECT_FALSE(party.IsHeadless()) << "or nobody could click on it";
}

// An automation core's restart may leave hours of the time away.
TEST_F(WholeGame, CatchesUpTheRestInTheBackgroundToo)
{
    QuellaneGameInstance& party = BeginWithPartyInBackground();
    // The party has had a catch-up already, which must not stand in the way of the rest: the full
    // 9000 seconds, two and a half hours, have to be asked for again.
    party.InstanceUserData()->HasRunOfflineMode = true;
    party.InstanceLoadTimeSinceLastSave = 9000;
    party.InstanceUserData()->ServerRequiredOffline = true;
    party.OfflineHandler()->ReadData({});
    EXPECT_EQ(party.OfflineHandler()->OfflineTimeRequested(), 9000);
}

TEST_F(WholeGame, AsksAgainForAPartyInTheBackground)
{
    QuellaneGameInstance& party = BeginWithPartyInBackground();
    UserInstanceData& record = *party.InstanceUserData();
    // An answer can fail in two ways: the server refuses the call, or it names a party with the id
    // -1. Pointers to the two fields let one loop set and lift each of them.
    for (bool* const fault : {&refuses, &tellsOfNobody}) {
        party.Clear(true);
        // Without details in the record, the party has to ask the server for them.
        record.SetLastUserData({});
        *fault = true;
        party.SetUserInstance(record, true, true, true);
        Pass(3);
        *fault = false;
        // After three seconds the party still waits, neither given up nor started. The fault is
        // lifted by then, and within the next 60 seconds it has to ask again and leave this state.
        EXPECT_EQ(party.State(), InstanceState::Loading);
        Pass(60);
        EXPECT_NE(party.State(), InstanceState::Loading);
    }
}

TEST_F(WholeGame, LeavesAPartyInTheBackgroundWhoseAdventureHasEnded)
{
    QuellaneGameInstance& party = BeginWithPartyInBackground();
    UserInstanceData& record = *party.InstanceUserData();
    party.Clear(true);
    record.SetLastUserData({});
    // The details come from the server, as the record is empty, and name the adventure 0. A party
    // that is played would go to the map; one in the background gives up its place.
    adventureEnds = true;
    party.SetUserInstance(record, true, true, true);
    Pass(3);
    EXPECT_EQ(party.State(), InstanceState::Cleared) << "or no other party would play there";
}

// The player has called a hero back from it, while it played or its details were on their way.
TEST_F(WholeGame, PlaysAPartyInTheBackgroundAgainThatWasStopped)
{
    QuellaneGameInstance& party = BeginWithPartyInBackground();
    UserInstanceData& record = *party.InstanceUserData();
    const auto hasPlayed = [&] { return record.CurrentBGWindow()->Simulated; };
    record.StopAndRedoProgress(true);
    Await(hasPlayed);

    TakeCalls();
    lost = "getusergameinstance";
    // The second stop comes while the first one's details are still missing. Each must send a
    // request of its own, hence the two calls below, and the party plays once they are answered.
    for (int i = 0; i < 2; ++i) {
        record.StopAndRedoProgress(true);
        Pass(0.2);
    }
    EXPECT_EQ(TakeCalls(), "getusergameinstance getusergameinstance ");
    lost = {};
    Await(hasPlayed);
}

// The player has sent it home meanwhile.
TEST_F(WholeGame, ForgetsOldDetailsOfAPartyInTheBackground)
{
    QuellaneGameInstance& party = BeginWithPartyInBackground();
    UserInstanceData& record = *party.InstanceUserData();
    const Json details = record.LastUserData();
    party.Clear(true);
    record.SetLastUserData({});
    lost = "getusergameinstance"; // at first
    // The first start has to ask the server, and is cleared before an answer can be used. The
    // second one finds its details in the record. Whatever still arrives for the first must not
    // take their place.
    party.SetUserInstance(record, true, true, true);
    party.Clear(true);
    lost = {};
    record.SetLastUserData(details);
    party.SetUserInstance(record, true, true, true);
    Pass(3);
    EXPECT_TRUE(record.LastUserData().IsNothing()) << "it has played, and asks for its next details";
}

TEST_F(WholeGame, ReadsTheAccountAnewWhenTheServerTellsOfAPartyThatNobodyHas)
{
    away = 3600;
    // The answer that comes after the catch-up names the id -1, which fits no party here, so the
    // game has to read the whole account. The save has set the time away to 0 by then, so no new
    // catch-up follows and the progress dialog has to be gone.
    tellsOfNobody = true;
    Begin();
    TakeCalls();
    Await([&] {
        Pass(10);
        return calls.find("getuserdetails ") != std::string::npos;
    });
    AwaitPlay();
    Pass(3);
    EXPECT_FALSE(engine::DialogManager::Instance().IsOpen("OfflineProgressDialog"_sym));
}

TEST_F(WholeGame, ShowsTheMapWhileItDoesNotKnowTheAreas)
{
    missing = "adventure_area_defines";
    area = 7;
    parties = 2;
    Begin();
    Pass(3);
    EXPECT_LT(game.GameInstances().back()->InstanceStartCount, 5) << "nor is it tried again all the time";
    EXPECT_TRUE(engine::DialogManager::Instance().IsOpen("CampaignMapDialog"_sym));
    // Without a save object, the area 7 in the account can't be replaced by another.
    EXPECT_FALSE(game.ActiveValdrunsInstance()->GetSaveObject(true)) << "the account's area stays";
}

TEST_F(WholeGame, HasNoAreaBeforeTheFirst)
{
    // A value of 0 is sent as both the current and the highest area, and has to come out as 1.
    area = 0;
    Begin();
    Pass(1);
    EXPECT_EQ(game.ActiveValdrunsInstance()->GetActiveCampaignData().CurrentAreaID(), 1);
}

TEST_F(WholeGame, BeginsAnewWithTheSameDevice)
{
    Begin();
    Pass(3);
    for (const bool gamepad : {true, false}) { // each has its own interface
        TakeCalls();
        // Weak references don't keep the party and its menu alive, so they show below whether
        // something else still does.
        const Weak<QuellaneGameInstance> old = game.ActiveValdrunsInstance();
        const auto* const screen = dynamic_cast<OstvarsGameScreen*>(old->Screen());
        ASSERT_TRUE(screen && screen->GetUIController());
        const Weak<DPSBoxMenu> menu = &screen->GetUIController()->GetTopBar().DPSMenuDisplay().GetDPSBoxMenu();
        // The effect runs on the old party's controller, so that party has to outlive the restart
        // until the effect is over.
        New<ElectrifyFloor>(*old->Controller())->Go({});
        game.RestartGame(gamepad);
        // A restart keeps the definitions and the session, and asks just who the player is and for
        // the account.
        ExpectCalls("getuserdetailsfromplatformid getuserdetails ");
        // The account is handed over here, so no call may follow.
        game.ClearAndReloadWithUserData(Account());
        Pass(3);
        EXPECT_TRUE(old) << "effects under way still use it";
        EXPECT_EQ(TakeCalls(), "");
        EXPECT_EQ(game.ActiveValdrunsInstance()->State(), InstanceState::Running);
        Pass(60);
        // After another minute the effect has ended, and nothing may hold on to the old party or
        // its menu any longer.
        EXPECT_FALSE(old || menu);
        TakeCalls();
    }
}

TEST_F(WholeGame, BeginsAnewWithThePartyInBackground)
{
    const Weak<QuellaneGameInstance> old = &BeginWithPartyInBackground();
    game.RestartGame(false);
    AwaitPlay();
    Await([this] { return game.GameInstanceById(2); });
    // The old party may still exist, but has to be cleared, so that two parties with the id 2
    // don't play at the same time.
    EXPECT_TRUE(old && old->State() == InstanceState::Cleared);
}

// --- The old path of saves

struct OldSaves : WholeGame {
    // The field is set before Begin, because the account tells the game which way of saving to
    // use. The saves of the start are then dropped from the count.
    OldSaves()
    {
        oldSaves = true;
        Begin();
        Pass(1);
        saves = 0;
    }
};

TEST_F(OldSaves, TellTheAccountFirstAndThenTheParty)
{
    QuellaneGameInstance& party = *game.ActiveValdrunsInstance();
    party.ForceSave(Told(), false, {}, "test");
    Pass(1);
    EXPECT_EQ(told, "+");
    // Two requests but a single "+": the caller hears of the success once both are through.
    // exchange sets the count back for the next way of saving.
    EXPECT_EQ(std::exchange(saves, 0), 2);
    UserData::Instance().SaveAccountAndParties({.Done = Told()});
    Pass(1);
    EXPECT_EQ(told, "++");
    EXPECT_EQ(std::exchange(saves, 0), 1) << "all in one";
    UserData::Instance().SaveAccount({.Done = Told()});
    Pass(1);
    EXPECT_EQ(told, "+++");
    EXPECT_EQ(std::exchange(saves, 0), 1);
}

TEST_F(OldSaves, HappenByThemselves)
{
    game.ActiveValdrunsInstance()->Controller()->Pause(); // what happens in the battle saves too
    Pass(60);
    // ForceSave needs two requests, so 2 stands for one round of saving. One round falls into the
    // first minute and one more into the two minutes after it.
    EXPECT_EQ(std::exchange(saves, 0), 2) << "soon after the start";
    Pass(120);
    EXPECT_EQ(std::exchange(saves, 0), 2);
}

TEST_F(OldSaves, ThatFailAreToldOnceAndHappenAgain)
{
    QuellaneGameInstance& party = *game.ActiveValdrunsInstance();
    engine::DialogManager& dialogs = engine::DialogManager::Instance();
    const Symbol message = "PrettyMessageBox"_sym;
    refuses = true;
    party.ForceSave(Told(), true, {}, "test");
    Pass(1);
    EXPECT_TRUE(dialogs.IsOpen(message));
    // More than one box may come up, so they are closed until none is left. Otherwise the check
    // after the second failure could find an old one.
    while (dialogs.IsOpen(message)) {
        dialogs.GetTopDialog()->Hide();
        Pass(1);
    }
    party.ForceSave(Told(), true, {}, "test");
    Pass(1);
    EXPECT_FALSE(dialogs.IsOpen(message));
    refuses = false;
    party.ForceSave(Told(), true, {}, "test");
    Pass(1);
    // The message isn't shown again at the second failure, but the caller is told of both.
    EXPECT_EQ(told, "--+");
}

}
