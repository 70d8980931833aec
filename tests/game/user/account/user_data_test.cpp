/*
 * Exercises the account as a whole: saving through its handlers, reading the server's answers,
 * running the actions inside them, passing events on and keeping the options. Most tests build an
 * answer from the details of a one-hero party with a few fields replaced, read it, and look at the
 * state that results. Failures are a recurring theme, since one failing handler, listener or
 * action must not take the rest with it. Whether the account is active matters too: actions and
 * events behave differently before play has begun.
 */
#include "game/user/account/user_data.h"

#include "base/text.h"
#include "engine/core/enter_frame_manager.h"
#include "game/app/game_settings.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/user/account/user_event_dispatcher.h"
#include "game/user/account/user_options.h"
#include "game/user/features/user_chest_handler.h"
#include "game/user/party/user_instance_stat_handler.h"
#include "tests/game/battle/battle_party.h"

namespace game
{

namespace
{

struct Account : BattleParty {
    // Sets the fields one by one at the top level. A key already there is replaced as a whole, not
    // merged into.
    static void Add(Json& to, std::string_view fields)
    {
        const Json parsed = *Json::Parse(fields);
        for (const auto& [key, value] : *parsed.AsDictionary())
            to.Set(key.Text(), value);
    }
    // The answer for a party of one, with these details besides.
    static Json Answer(std::string_view details, std::string_view top = "{}")
    {
        Json answer = BattleRunner::Account({.heroes = {{.id = 1001}}}), merged = answer["details"_sym];
        Add(merged, details);
        answer.Set("details"_sym, std::move(merged));
        Add(answer, top);
        return answer;
    }

    UserData& user = UserData::Instance();
};

// Has one thing to tell, and fails while `fails`.
struct Messenger : UserDataHandler {
    using UserDataHandler::UserDataHandler;
    void AddSaveData(Json& save, bool) override
    {
        // Moves the news to sent before it can fail, so that only SaveFailed can bring it back. It
        // adds to news instead of overwriting, which keeps whatever came in meanwhile.
        sent = std::exchange(news, 0);
        if (fails)
            throw std::runtime_error("a handler fails");
        save.Set("news"_sym, sent);
    }
    void SaveFailed() override { news += std::exchange(sent, 0); }
    void SaveFinished(const Json&) override { sent = 0; }
    int news = 1, sent = 0;
    bool fails = true;
};

struct Listener : base::Object {
    void Heard() { heard += "x"; }
    void Fail() const { throw std::runtime_error("a listener fails"); }
    void HeardSimple(Symbol name, Quad amount) { heard += base::Concat(name.Text(), " ", amount, " "); }
    std::string heard;
};

}

TEST_F(Account, ASaveKeepsTheNewsOfAHandlerThatFails)
{
    int failures = 0;
    engine::EnterFrameManager::Instance().OnException = Bind(&user, [&failures] { ++failures; });
    const auto handler = New<Messenger>(user);
    Json save;
    handler->Save(save, false);
    EXPECT_EQ(failures, 1);
    // The failed handler must have its news back by now, since SaveFinished sets sent to 0 and
    // would lose it.
    handler->Saved({}); // what the others told has arrived
    handler->fails = false;
    handler->Save(save, false);
    // The 1 that could not be written the first time is in the second save.
    EXPECT_EQ(save["news"_sym], Json(1));
    handler->Saved({});
    EXPECT_EQ(handler->news, 0);
}

TEST_F(Account, SwitchesFeaturesBackWithoutTheirKeys)
{
    LoadDefinitions();
    const GameSettings& settings = GameSettings::Instance();
    // Each value differs from the one expected without its key, so the second answer shows which
    // settings fall back.
    user.ReadUserData(Answer(R"({"shop_3_enabled": true, "use_more_chest_opening": false, "y1_rebalance": 1,
        "shop_2_translated_titles": true, "legendary_level_cap": 7})"));
    EXPECT_TRUE(settings.Shop3Enabled && !settings.UseMoreChestOpening && settings.Y1Rebalance);
    EXPECT_EQ(settings.LegendaryLevelCap, 7);
    user.ReadUserData(Answer("{}"));
    EXPECT_TRUE(!settings.Shop3Enabled && settings.UseMoreChestOpening && !settings.Y1Rebalance);
    EXPECT_EQ(settings.LegendaryLevelCap, -1);
    // Unlike the others, this one stays on when a later answer leaves its key out.
    EXPECT_TRUE(settings.Shop2TranslatedTitles);
}

TEST_F(Account, ChoosesTheForegroundParty)
{
    LoadDefinitions();
    // Party 3 is not among those listed. The choice falls on 2, the lowest ID, although 5 is
    // listed first.
    user.ReadUserData(Answer(R"({"game_instances": [{"game_instance_id": 5}, {"game_instance_id": 2}],
        "active_game_instance_id": 3})"));
    EXPECT_EQ(user.ActiveUserGameInstance, 2);
    const UserInstanceData* const record = user.GetInstanceData(5);
    user.ReadUserData(Answer(R"({"game_instances": [{"game_instance_id": 2}], "active_game_instance_id": 2})"));
    // An answer that does not list party 5 leaves its record at the same address, so pointers to
    // it still hold.
    EXPECT_EQ(user.GetInstanceData(5), record);
    user.ReadUserData(Answer(R"({"game_instances": [{"game_instance_id": 5}], "active_game_instance_id": 2})"));
    EXPECT_EQ(user.ActiveUserGameInstance, 5); // the other one is gone
}

TEST_F(Account, WaitsWithActionsUntilItIsActive)
{
    Begin({.heroes = {{.id = 1001}}});
    user.Reset();
    // The account has been reset and is not active, so the action is held back; InitActive then
    // carries it out.
    user.ReadActions(nullptr, *Json::Parse(R"({"actions": [{"action": "set_gems", "gems": 5}]})"));
    EXPECT_EQ(user.RedRubies(), 0);
    user.InitActive();
    EXPECT_EQ(user.RedRubies(), 5);
    // The last argument restricts reading to one kind of action. The gems therefore stay at 5, and
    // the unknown and incomplete actions in the list have no effect.
    user.ReadActions(nullptr,
        *Json::Parse(R"({"actions": [{"action": "set_gems", "gems": 7}, {"action": "no such thing"},
            {"action": "season_earn_currency"}, {"action": "gild_loot", "hero_id": 9, "slot_id": 1},
            {"action": "update_chest_count", "chest_type_id": 1, "count": 3}], "rare_chests_remaining": 9})"),
        "update_chest_count"_sym);
    EXPECT_EQ(user.RedRubies(), 5);
    EXPECT_EQ(user.ChestHandler().GetChestCount(1), 3);
    EXPECT_EQ(user.ChestHandler().GetChestCount(2), 0);
}

TEST_F(Account, GoesOnAfterAnActionThatFails)
{
    Begin({.heroes = {{.id = 1001}}});
    std::size_t failed = 0;
    engine::EnterFrameManager::Instance().OnException = Bind(&user, [&failed] { ++failed; });
    const auto listener = New<Listener>();
    // The chest action tells its listeners, so the exception comes from inside the first of the
    // three actions.
    user.EventDispatcher().ChestsUpdated.Add(Bind<&Listener::Fail>(listener.Get()));
    user.ReadActions(&Party(), *Json::Parse(R"({"actions": [
        {"action": "update_chest_count", "chest_type_id": 1, "count": 3}, {"action": "custom_message"},
        {"action": "set_gems", "gems": 5}]})"));
    EXPECT_EQ(user.RedRubies(), 5);
    // Only the chest action counts as failed; custom_message without further fields does not. The
    // gems of the third action arrive all the same.
    EXPECT_EQ(failed, 1u);
}

TEST_F(Account, CountsWhatBossesHadWithoutThePlayer)
{
    Begin({.heroes = {{.id = 1001}}});
    // The loot is credited to the statistics of the party named by instance_id. Chests of type 1
    // are counted as silver ones.
    user.ReadActions(&Party(), *Json::Parse(R"({"actions": [{"action": "award_boss_loot_offline", "instance_id": 1,
        "loot": [{"add_soft_currency": 60}, {"chest_type_id": 1, "count": 6}]}]})"));
    EXPECT_EQ(Party().StatHandler().ThisResetGemsEarned, 60);
    EXPECT_EQ(Party().StatHandler().ThisResetSilverChestsFound, 6);
}

TEST_F(Account, KeepsActionsOfTheLogin)
{
    Begin({.heroes = {{.id = 1001}}});
    // The actions stand beside the details in the answer. Reading the answer does not run them, so
    // the gems stay at 0.
    user.ReadUserData(Answer("{}", R"({"actions": [{"action": "set_gems", "gems": 5}]})"));
    EXPECT_EQ(user.RedRubies(), 0);
    user.ReadOnLoadActions("custom_message"_sym);
    user.ReadOnLoadActions();
    EXPECT_EQ(user.RedRubies(), 0);
}

TEST_F(Account, CountsDownTheLinkCode)
{
    LoadDefinitions();
    // -1 means there is no code, as opposed to 0 for one that has run out.
    EXPECT_EQ(user.LinkCodeTimeLeft(), -1);
    user.ReadUserData(Answer("{}", R"({"link_code": {"code": "abc", "seconds_left": 2}})"));
    EXPECT_EQ(user.LinkCodeTimeLeft(), 2);
    // Five seconds pass for a code with two left; the time stops at 0 and does not fall to -3.
    Run(5);
    EXPECT_EQ(user.LinkCodeTimeLeft(), 0);
}

TEST_F(Account, TellsOnlyWhilePlayRuns)
{
    Begin({.heroes = {{.id = 1001}}});
    const auto listener = New<Listener>();
    UserEventDispatcher& events = user.EventDispatcher();
    events.SaveStarted.Add(Bind<&Listener::Heard>(listener.Get()));
    // An event fired while the game is inactive is dropped, not kept for later: after reactivation
    // the listener hears one "x", not two.
    events.GameActive = false;
    events.FireSaveStarted();
    EXPECT_EQ(listener->heard, "");
    events.GameActive = true;
    events.FireSaveStarted();
    EXPECT_EQ(listener->heard, "x");

    const auto simple = Bind<&Listener::HeardSimple>(listener.Get());
    events.AddSimpleEventListener("Jumps"_sym, simple);
    // Adding the same listener twice makes two entries and removing it takes away one, so one is
    // left to hear the event.
    events.AddSimpleEventListener("Jumps"_sym, simple);
    events.RemoveSimpleEventListener("Jumps"_sym, simple);
    listener->heard.clear();
    // Without an amount the event counts as 1. "Hops" has no listener, so its 2 is not heard.
    events.FireSimpleEvent(Party(), "Jumps"_sym);
    events.FireSimpleEvent(Party(), "Hops"_sym, 2);
    EXPECT_EQ(listener->heard, "Jumps 1 ");
}

// --- Options

TEST_F(Account, SavesOptionsAsTheyWereRead)
{
    UserOptions& options = UserOptions::Instance();
    // The key without a number belongs to party 1, and "auto_progress_3" to party 3. The 0 under
    // "auto_progress_1" does not override the plain key, and it is not written again.
    const Json saved = *Json::Parse(R"({"sound": 20, "hide_stars": 0, "auto_progress": 1, "auto_progress_3": 1,
        "auto_progress_1": 0, "auto_progress_x": 1, "offline_progress_no_matter_what": true, "cinematic_speed": 99,
        "option_of_a_newer_game": 3})");
    options.Load(saved);
    EXPECT_TRUE(options.StarNotifcations && options.ShouldAutoProgress(1) && options.ShouldAutoProgress(3));
    // Loading is not a change by the player, so it must not mark the account as needing a save.
    EXPECT_TRUE(options.AutoPause && !user.IsDirty);
    // 99 is no known speed and falls back to Normal.
    EXPECT_EQ(options.CinematicSpeed(), CinematicSpeeds::Normal);
    const Json again = options.GetSaveData();
    // Values return in the form in which they were read, whether number or true, and an unknown
    // option is kept so that a newer game finds it again.
    for (const char* const key : {"sound", "hide_stars", "auto_progress", "auto_progress_3",
             "offline_progress_no_matter_what", "option_of_a_newer_game"})
        EXPECT_EQ(again[key], saved[key]) << key;
    EXPECT_FALSE(again.Has("auto_progress_1"_sym));
}

TEST_F(Account, WritesNumbersAsThePlayerChoseInEnglish)
{
    UserOptions& options = UserOptions::Instance();
    // The saved wish is ignored for language 2 and followed for language 1.
    options.Load(*Json::Parse(R"({"force_scientific": 1, "language_id": 2})")); // German has no choice
    EXPECT_FALSE(options.ForceScientific);
    options.Load(*Json::Parse(R"({"force_scientific": 1, "language_id": 1})"));
    EXPECT_TRUE(options.ForceScientific);

    options.SetLanguageID(2);
    // While the language has no choice, the save keeps the 1 that was read. Back in English the
    // option is off, and the save says 0.
    EXPECT_EQ(options.GetSaveData()["force_scientific"], Json(1));
    options.SetLanguageID(1);
    EXPECT_EQ(options.GetSaveData()["force_scientific"], Json(0));
}

TEST_F(Account, TellsOfChangedOptions)
{
    const auto listener = New<Listener>();
    UserOptions& options = UserOptions::Instance();
    options.OnDisableFlashingEffectsChanged.Add(Bind<&Listener::Heard>(listener.Get()));
    // Assigning the value it already has neither tells the listeners nor marks the account for
    // saving; only a real change does both.
    options.DisableFlashingEffects = false;
    EXPECT_TRUE(listener->heard.empty() && !user.IsDirty);
    options.DisableFlashingEffects = true;
    EXPECT_TRUE(listener->heard == "x" && user.IsDirty);
}

}
