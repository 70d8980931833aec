/*
 * Checks the event dialog and what belongs to events around it: years unlocked through the server,
 * achievements, tokens, promotions, the hotkey, and events that begin or end during play. The
 * fixture reads two events from JSON, opens the dialog of the first and plays the server, noting
 * each call and returning the answer set at that moment. A test therefore sets the answer first,
 * then acts, awaits the server and lets time run where a dialog has to come or go.
 */
#include "base/text.h"
#include "engine/core/util/utils_time.h"
#include "engine/display/drawable_event_dispatcher.h"
#include "engine/display/mouse_updater.h"
#include "engine/foundation/engine_settings.h"
#include "engine/ui/gamepad/gamepad_bottom_context_menu.h"
#include "engine/ui/gamepad/gamepad_button.h"
#include "game/app/hot_key_manager.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/defs/cost.h"
#include "game/dialogs/campaign_map/divine_currency_display.h"
#include "game/dialogs/event/event_content_icon_box.h"
#include "game/dialogs/event/event_faq_dialog.h"
#include "game/dialogs/event/event_tab.h"
#include "game/dialogs/event/event_year_choice_option.h"
#include "game/dialogs/event/hero_spotlight_dialog.h"
#include "game/dialogs/game_dialogs.h"
#include "game/dialogs/promo/promo_dialog.h"
#include "game/dialogs/promo/valdrun_buff_display.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/effects/keys/effect_key.h"
#include "game/user/account/user_data.h"
#include "game/user/features/special_event_handler.h"
#include "game/user/features/special_event_token_info.h"
#include "game/user/features/user_special_events.h"
#include "game/user/stats/user_stat_handler.h"
#include "game/widgets/colored_game_tool_tip.h"
#include "platform/input/injected_input.h"
#include "platform/input/input.h"
#include "tests/game/battle/battle_party.h"
#include "tests/game/dialogs/dialog_layers.h"
#include "tests/game/hud/shown_texts.h"
#include "tests/support/server_answers.h"

using namespace game;

namespace
{

// An event with two years, of which the first one is locked, and an achievement in the second.
class EventDialog : public BattleParty
{
protected:
    EventDialog()
    {
        Logs = false;
        // Defined before the event data is read, since that names achievement 3 and chest 7 by
        // their IDs.
        Define(R"({"achievement_defines": [{"id": 3, "name": "Hunter", "requirements": "MonsterKills>=5",
            "effect": "global_dps_multiplier_mult,10"}], "chest_type_defines": [{"id": 7, "name": "Soup Chest"}]})");
        Begin({.heroes = {{.id = 1001}}});
        MakeDialogLayers(*root);
        // The second event is a mini event with a single year. Its promo texts, hero and chest are
        // what the tests of the promotion look for.
        UserData::Instance().SpecialEvents().ReadData(*Json::Parse(R"({"event_details": [{
            "event_id": 1, "event_instance": 1, "name": "Soup", "description": "It boils.", "active": 1, "ends_in": 9000,
            "details": {"event_token": {"name": "Spoon", "name_plural": "Spoons"}, "years": [{"hero_ids": [1001]}, {"hero_ids": [1002], "achievement_ids": [3]}]},
            "user_data": {"unlocked_years": [2]}}, {
            "event_id": 2, "event_instance": 1, "name": "Late Supper", "active": 1, "ends_in": 9000,
            "details": {"is_mini_event": true, "promo_buff_title": "Warm Hands", "promo_buff_desc": "Hedda hits harder.",
                "promo_chest_desc": "With a spoon.", "years": [{"hero_ids": [1001], "chest_ids": [7]}]},
            "user_data": {}}]})"));
        event = UserData::Instance().SpecialEvents().GetEvent(1);
        GameDialogs::Instance().ShowSpecialEventDialog(*event);
    }
    void Await() { server.Await(); }
    template <class T>
    static std::vector<T*> All(engine::Drawable& in)
    {
        // Hidden nodes are found too, unlike with FindButton, and parents come before their
        // children.
        std::vector<T*> found;
        if (auto* const node = dynamic_cast<T*>(&in))
            found.push_back(node);
        for (engine::Drawable* const child : in.GetAllChildren())
            std::ranges::copy(All<T>(*child), std::back_inserter(found));
        return found;
    }
    void ChooseYear(std::size_t index)
    {
        const auto options = All<EventYearChoiceOption>(*root); // the latest year first
        // With two options, index 0 takes option 2 - 1 - 0 = 1, the earliest year. If there are
        // too few options, the unsigned difference wraps to a huge number and at() throws.
        options.at(options.size() - 1 - index)
            ->OnGamepadButton(engine::GamepadButton::A, engine::GamepadButtonMode::Down);
    }
    // Looks through all shown texts at once, so a part of one is enough. The free function of the
    // same name compares whole texts.
    bool Shows(std::string_view text) const { return ShownTexts(*root).find(text) != std::string::npos; }
    void Click(std::string_view button)
    {
        // Only a missing button fails the test. Unlike the free Click, this doesn't ask whether it
        // is enabled.
        engine::DrawableButton* const found = FindButton(*root, button);
        ASSERT_TRUE(found) << button;
        found->Clicked();
    }

    // Not owned. The handler belongs to the special events of the user.
    SpecialEventHandler* event;
    std::string asked;
    std::string answer;
    // Declared after the two strings, so it is destroyed before them, as its callback uses both.
    tests::ServerAnswers server{[this](std::string_view call) {
        asked += std::string(call) + " ";
        return answer;
    }};
};

}

TEST_F(EventDialog, OpensAnEarlierYearOnce)
{
    ChooseYear(0);
    EXPECT_FALSE(Shows("PROGRESS"));
    const auto unlock = [this] {
        // The first click opens the question and the second one confirms it.
        Click("Unlock Year 1 (Free)");
        Click("Unlock");
        Run(1); // until the question has left
    };
    // The call itself succeeds, but okay is false, so the year must stay locked.
    answer = R"({"success": true, "okay": false})";
    unlock();
    Await();
    EXPECT_FALSE(Shows("PROGRESS")) << "the server has refused";

    answer = R"({"success": true, "okay": true, "unlocked_years": [1, 2], "next_year_unlock_cost": []})";
    // Forgets the call that was refused, so that only the next ones are counted.
    asked.clear();
    unlock();
    // The player confirms again before the answer has been awaited. The server must still be asked
    // just once.
    unlock();
    Await();
    EXPECT_EQ(asked, "unlockeventyear ");
    EXPECT_TRUE(Shows("PROGRESS"));
    EXPECT_TRUE(event->Years[0]->Unlocked);
}

TEST_F(EventDialog, FollowsAchievementsWhileItIsShown)
{
    ChooseYear(1);
    EXPECT_TRUE(Shows("0% Complete"));
    // The same pointers are expected after the change, so the tiles have to be updated in place
    // and not built anew.
    const auto tiles = All<EventContentIconBox>(*root);
    UserStatHandler& stats = UserData::Instance().StatHandler();
    stats.Resets = 1; // before it nothing is unlocked during play
    // The achievement asks for at least 5 kills, so this is the lowest value that earns it. One of
    // eight is 12.5%, shown rounded down.
    stats.SetStatValue("MonsterKills"_sym, 5);
    EXPECT_TRUE(Shows("12% Complete")); // one of eight points
    EXPECT_EQ(All<EventContentIconBox>(*root), tiles) << "the selected one stays";
}

TEST_F(EventDialog, StaysWhereThePlayerWentMeanwhile)
{
    answer = R"({"success": true, "okay": true, "unlocked_years": [1, 2], "next_year_unlock_cost": []})";
    ChooseYear(0);
    Click("Unlock Year 1 (Free)");
    Click("Unlock");
    Run(1);
    // The player goes to another tab while the unlocking is under way. The answer must then unlock
    // the year without bringing its page back.
    for (const EventTab* const tab : All<EventTab>(*root))
        if (tab->Name() == "tab Valdrun")
            tab->OnClick();
    Await();
    EXPECT_TRUE(event->Years[0]->Unlocked);
    EXPECT_TRUE(Shows("VALDRUN BIOGRAPHY"));
}

TEST_F(EventDialog, CountsTokensWhenTheyArrive)
{
    // This display is not below the root, so its texts are read separately from those of the
    // dialog.
    const auto onMap = New<DivineCurrencyDisplay>();
    onMap->Init(nullptr, event);
    // Buffered tokens are not shown until they are released, so the count stays at 0 and then
    // jumps to 2.
    event->EventToken->AddBufferedTokens(2); // the tokens still fly
    EXPECT_TRUE(Shows("x0 Spoons"));
    event->EventToken->UnBufferTokens(2);
    EXPECT_TRUE(Shows("x2 Spoons"));
    EXPECT_THAT(ShownTexts(*onMap), testing::HasSubstr("x2 Spoons"));
    event->EventToken->AddBufferedTokens(1);
    // The end of the instance releases the token that is still buffered, which makes 2 + 1 = 3.
    event->InstanceDeactivated(Party()); // with what lies on the ground
    EXPECT_TRUE(Shows("x3 Spoons"));
    // The cost finds the token's name through the event's ID, and exactly 1 takes the singular.
    EXPECT_EQ(Cost(*Json::Parse(R"({"event_currency": 250, "event_id": 1})")).String(), "250 Spoons");
    EXPECT_EQ(Cost(*Json::Parse(R"({"event_currency": 1, "event_id": 1})")).String(), "1 Spoon");
}

TEST_F(EventDialog, PromotionsCloseWithTheirEvent)
{
    SpecialEventHandler& supper = *UserData::Instance().SpecialEvents().GetEvent(2);
    PromoDialog& dialog = GameDialogs::Instance().ShowPromoDialog(supper);
    for (const std::string_view text : {"Warm Hands", "Hedda hits harder.", "With a spoon.", "Shop"})
        EXPECT_TRUE(Shows(text)) << text;
    EXPECT_FALSE(Shows("Weekly Party Chests"));
    supper.Active = false;
    // Update notices that the event is over and closes the dialog, which then gets a second to
    // leave.
    dialog.Update(0.1f);
    Run(1);
    EXPECT_FALSE(dialog.Active());
}

TEST_F(EventDialog, TheKeyOpensWhatTheEventHas)
{
    // The fixture has left the event dialog open, and the key would close it instead of opening
    // it.
    engine::DialogManager::Instance().HideAllActiveDialogs();
    HotKeyManager keys;
    keys.Init(*Party().Controller());
    const auto press = [&] {
        // The key is H, given as its distance of 7 from A.
        platform::InjectedInput::Press(platform::KeyAt(platform::KeyCode::A, 'h' - 'a'));
        platform::Input::BeginFrame();
        keys.Update(0);
        // Without this the key would still be held down at the next press.
        platform::Input::Reset();
        Run(1);
        // No open dialog is told as an empty symbol, so every second press below expects one.
        const engine::Dialog* const open = engine::DialogManager::Instance().GetTopDialog();
        return open ? open->DialogName() : Symbol();
    };
    EXPECT_EQ(press(), "SpecialEventDialog"_sym);
    EXPECT_EQ(press(), Symbol());
    event->Active = false; // as for players who have never ended an adventure
    // With the first event inactive, the same key opens the promotion of the second one.
    EXPECT_EQ(press(), "PromoDialog"_sym);
    EXPECT_EQ(press(), Symbol());
}

TEST_F(EventDialog, TellsTheServerOnceThatItsFilmWasSeen)
{
    HeroSpotlightDialog& film = GameDialogs::Instance().ShowHeroSpotlightDialog(nullptr, *event);
    Run(1);
    EXPECT_TRUE(Shows("SPOTLIGHT DESCRIPTION"));
    // Set before the film is hidden, because hiding it is what sends the report.
    answer = R"({"success": true})";
    film.Hide();
    // Hidden twice on purpose, and the server must still hear of it once.
    film.Hide();
    Await();
    EXPECT_EQ(asked, "reportaction ");
}

TEST_F(EventDialog, PromotionsNameTheButtonsOfGamepadsBelowThem)
{
    engine::EngineSettings::Instance().IsConsole = true;
    PromoDialog& dialog = GameDialogs::Instance().ShowPromoDialog(*UserData::Instance().SpecialEvents().GetEvent(2));
    const engine::Drawable& prompts = *dialog.BottomContextMenu();
    // Y grows downwards, so the prompts start at the lower edge of the dialog or below it.
    EXPECT_GE(prompts.Y(), float(dialog.DialogHeight));
    EXPECT_GT(prompts.X() + prompts.Width(), 0);
    EXPECT_NE(ShownTexts(prompts).find("Shop"), std::string::npos);
}

TEST_F(EventDialog, QuestionsNameTheStickOnlyWhereTheyScroll)
{
    engine::EngineSettings::Instance().IsConsole = true;
    // 90 line breaks need scrolling and a single one doesn't. The short text comes a second time
    // to show that the long one leaves no prompt behind.
    for (const std::size_t lines : {1, 90, 1}) {
        EventFAQDialog& faq
            = GameDialogs::Instance().ShowFAQDialog("Soup", "Is it hot?" + std::string(lines, '\n') + "Yes.");
        EXPECT_EQ(ShownTexts(faq).find("Scroll") != std::string::npos, lines > 1);
        faq.Hide(true);
    }
}

TEST_F(EventDialog, ATapOnAPromotedHeroTellsWhatHeGets)
{
    GameDialogs::Instance().ShowPromoDialog(*UserData::Instance().SpecialEvents().GetEvent(2));
    // The hero's figure is expected as the first child of the display. If the promotion shows no
    // display, at(0) throws.
    engine::DrawableEventDispatcher& figure = All<ValdrunBuffDisplay>(*root).at(0)->getChildAt(0)->Events();
    const auto tells = [this] { return !All<ColoredGameToolTip>(*root).empty(); };
    figure.FireMouseOver();
    EXPECT_TRUE(tells());
    engine::MouseUpdater::Instance().MouseDown({}); // a press anywhere closes it
    EXPECT_FALSE(tells());
    // The pointer hasn't left the figure, so no new mouse over will come, and the click alone has
    // to bring the tooltip back.
    figure.FireMouseClick();
    EXPECT_TRUE(tells());
    figure.FireMouseExit();
    EXPECT_FALSE(tells());
}

TEST_F(EventDialog, ShowsEventsThatBeginWhileTheGameRuns)
{
    UserSpecialEvents& events = UserData::Instance().SpecialEvents();
    // Reads the second event as the given run, lasting 100 seconds, and then tells it that the
    // party is playing, after which its effects are expected.
    const auto read = [this, &events](std::int32_t run, std::uint32_t begins = 0) {
        events.ReadData(*Json::Parse(base::Concat(R"({"event_details": [{"event_id": 2, "event_instance": )", run,
            R"(, "active": 1, "ends_in": 100, "started_at": )", begins, R"(, "details": {"is_mini_event": true,
            "effects_by_ostvar": {"1001": ["global_dps_multiplier_mult,10"]}, "years": [{"hero_ids": [1001]}]},
            "user_data": {}}]})")));
        events.InstanceActivated(Party());
    };
    const auto effects = [this] {
        std::int32_t count = 0;
        // Only keys worth more than zero are counted, so those of a former run may remain as long
        // as they give nothing. Parents are left out, so these are the campaign's own.
        for (const EffectKey* const key : Party().GetActiveCampaignData().EffectKeys().GetEffectsByKey(
                 "global_dps_multiplier_mult"_sym, ParentMode::DontIncludeParents))
            count += key->GetBaseAmount() > 0;
        return count;
    };
    read(1);
    EXPECT_EQ(effects(), 1);
    // Comes before each later reading: an event named in the new data becomes active again, and
    // one that is missing there stays ended.
    events.ResetActive();
    // Longer than the 100 seconds of the first run, so its time is over before the second one is
    // read.
    Run(200, 1);
    read(2);
    EXPECT_EQ(effects(), 1) << "not those of the former run";
    // Counted again after some play, since the end of the former run must not switch the new one
    // off.
    Run(1);
    EXPECT_EQ(effects(), 1);
    EXPECT_EQ(events.GetEvent(2)->EventInstance, 2);
    EXPECT_TRUE(events.GetEvent(2)->Active);

    events.ResetActive();
    // A run with a higher number that starts 1000 seconds in the future. Run 2 has to replace it
    // afterwards, so a lower number must not be refused as old.
    read(9, engine::Utils::NowTimeServer() + 1000);
    events.ResetActive();
    read(2);
    EXPECT_EQ(effects(), 1) << "the clock was ahead, and is right again";
    EXPECT_EQ(events.GetEvent(2)->EventInstance, 2);
    // Updated before and after the 200 seconds, so that the events notice the end of their time.
    // Activating the instance again must not bring the effects back.
    events.Update(0, false);
    Run(200, 1);
    events.Update(0, false);
    events.InstanceActivated(Party());
    EXPECT_EQ(effects(), 0) << "it is over, though the party goes on";

    events.ResetActive();
    read(3);
    EXPECT_EQ(effects(), 1);
    events.ResetActive();
    events.ReadData(*Json::Parse(R"({"event_details": []})"));
    events.InstanceActivated(Party());
    EXPECT_EQ(effects(), 0) << "the server has ended it early";
    EXPECT_FALSE(events.GetActiveEvent());
}
