/*
 * Tests the conditions that a tutorial waits for, and the blocker that limits where the mouse
 * works, in a battle with two heroes. A condition is a text such as "gold,100": the name picks a
 * handler and the rest are its parameters. Some are answered from the state of the game, others
 * from events that a handler hears while it waits. For the latter a test has to begin waiting
 * first, then fire the event and then check.
 */
#include "engine/display/mouse_updater.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/area.h"
#include "game/battle/formation/formation.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/battle/ostvars_game_screen.h"
#include "game/defs/campaigns/adventure_def.h"
#include "game/defs/items/loot_def.h"
#include "game/tutorial/conditions/condition_table.h"
#include "game/tutorial/conditions/tutorial_condition_handler.h"
#include "game/tutorial/tutorial_blocker.h"
#include "game/tutorial/tutorial_events.h"
#include "game/tutorial/tutorial_state_def.h"
#include "game/user/account/user_data.h"
#include "game/user/account/user_event_dispatcher.h"
#include "game/user/stats/user_stat_handler.h"
#include "tests/game/battle/battle_party.h"
#include "tests/game/dialogs/dialog_layers.h"

using namespace game;

namespace
{

class TutorialCondition : public BattleParty
{
protected:
    TutorialCondition()
    {
        Logs = false;
        MakeDialogLayers(*root);
        // The cases rest on these values: 100 gold, hero 1001 at level 5, and both heroes in the
        // formation.
        Begin({.heroes = {{.id = 1001, .level = 5}, {.id = 1002}}, .gold = 100, .watched = true});
        Party().Screen()->Resize(1920, 1080);
    }

    struct Asked : base::Object {
        void Changed() { ++times; }
        int times = 0;
    };

    // Init comes first, as it hands over the controller and the callback that the wait needs. The
    // handler is returned still waiting, so ending that is left to the caller. All handlers of a
    // test count in the same asked.
    Ref<TutorialConditionHandler> WaitFor(std::string_view name)
    {
        const Ref<TutorialConditionHandler> handler = TutorialConditions::Make(Symbol(name));
        handler->Init(*Party().Controller(), Bind<&Asked::Changed>(&asked));
        handler->WaitOnCondition();
        return handler;
    }
    // Makes a new handler for each question, which suits conditions about the present state; it
    // would know nothing of an event fired earlier.
    bool Holds(std::string_view condition)
    {
        const NameAndParams parsed = NameAndParams::Parse(condition);
        const Ref<TutorialConditionHandler> handler = WaitFor(parsed.Name.Text());
        const bool holds = handler->CheckCondition(parsed);
        handler->StopWaitOnCondition();
        return holds;
    }

    Asked asked;
};

}

TEST_F(TutorialCondition, AsksTheGame)
{
    // For the stat_value cases: 7 passes >= 7 and fails != 7, and "about", which is no comparison,
    // gives false.
    UserData::Instance().StatHandler().Clicks = 7;
    // Limits are inclusive: with 100 gold "gold,100" holds and "gold,101" does not. A hero who is
    // not there, such as 99, gives false.
    constexpr std::pair<std::string_view, bool> cases[] = {
        {"gold,100", true},
        {"gold,101", false},
        {"hero_level,1001,5", true},
        {"hero_level,1001,6", false},
        {"hero_level,99,1", false},
        {"can_recruit_hero,1001", false},
        {"hero_in_slot,1002,1", true},
        {"hero_fielded,1002", true},
        {"hero_fielded,99", false},
        {"nobody_fielded", false},
        {"min_current_area,1", true},
        {"current_area,2", false},
        {"adventure,9001", true},
        {"has_any_chests", false},
        {"no_game_dialogs", true},
        {"dialog_open,SettingsDialog", false},
        {"stat_value,Clicks,>=,7", true},
        {"stat_value,Clicks,!=,7", false},
        {"stat_value,Clicks,about,7", false},
    };
    for (const auto& [condition, holds] : cases)
        EXPECT_EQ(Holds(condition), holds) << condition;
    // Asks Make directly, because an unknown name gives no handler and WaitFor would go on to use
    // it.
    EXPECT_FALSE(TutorialConditions::Make("select_the_moon"_sym));
    EXPECT_FALSE(Holds("in_boss_area"));
    ActiveCampaignData& campaign = Party().Controller()->ActiveCampaign();
    Party().Controller()->SetActiveArea(*campaign.GetAdventureDef()->GetAreaByLevel(campaign, 5), true, true);
    EXPECT_TRUE(Holds("in_boss_area"));
}

TEST_F(TutorialCondition, HearsWhatHappensUntilTheNextPass)
{
    const Ref<TutorialConditionHandler> recruited = WaitFor("hero_recruited");
    const auto holds
        = [&](std::string_view condition) { return recruited->CheckCondition(NameAndParams::Parse(condition)); };
    UserData::Instance().EventDispatcher().FireHeroPurchased(GetHero(1002));
    EXPECT_EQ(asked.times, 1);
    // A space after the comma and a surplus parameter do no harm, and without a hero any recruit
    // will do.
    EXPECT_TRUE(holds("hero_recruited,1002") && holds("hero_recruited, 1002,5") && holds("hero_recruited"));
    EXPECT_FALSE(holds("hero_recruited,1001"));
    UserData::Instance().EventDispatcher().FireHeroPurchased(GetHero(1001));
    EXPECT_TRUE(holds("hero_recruited,1001") && holds("hero_recruited,1002"));
    // Each BeginCheck opens a pass. What was heard before the first still holds during it and is
    // forgotten with the second.
    recruited->BeginCheck();
    EXPECT_TRUE(holds("hero_recruited,1002"));
    recruited->BeginCheck();
    EXPECT_FALSE(holds("hero_recruited,1002"));

    // Waits are counted: this makes two and the next line leaves one, so the third event still
    // raises times from 2 to 3. After the last stop the fourth changes nothing.
    recruited->WaitOnCondition();
    recruited->StopWaitOnCondition(); // one still waits
    UserData::Instance().EventDispatcher().FireHeroPurchased(GetHero(1002));
    EXPECT_EQ(asked.times, 3);
    recruited->StopWaitOnCondition();
    UserData::Instance().EventDispatcher().FireHeroPurchased(GetHero(1002));
    EXPECT_EQ(asked.times, 3);
}

TEST_F(TutorialCondition, MeansAnyEventWhereItCanNameNone)
{
    const Ref<TutorialConditionHandler> clicked = WaitFor("swap_button_clicked");
    // The event carries no hero, so the condition has to hold even though it asks for 1001.
    Party().Controller()->GetTutorialEvents().FireSwapClicked();
    EXPECT_TRUE(clicked->CheckCondition(NameAndParams::Parse("swap_button_clicked,1001")));
    clicked->StopWaitOnCondition();
}

TEST_F(TutorialCondition, TakesYesAndNoInAnyLetterCase)
{
    const Ref<TutorialConditionHandler> selected = WaitFor("select_buy_chests");
    Party().Controller()->GetTutorialEvents().FireBuyChestsSelected(10, false);
    for (const auto& [condition, holds] : {std::pair("select_buy_chests,10,False", true),
             {"select_buy_chests,10,false", true}, {"select_buy_chests,10,True", false}})
        EXPECT_EQ(selected->CheckCondition(NameAndParams::Parse(condition)), holds) << condition;
    selected->StopWaitOnCondition();
}

TEST_F(TutorialCondition, RemembersLootUntilItIsToldToForget)
{
    const Ref<TutorialConditionHandler> gained = WaitFor("hero_loot_gained");
    const auto holds
        = [&](std::int32_t hero) { return gained->CheckCondition(NameAndParams{Symbol(), {std::to_string(hero)}}); };
    const Ref<LootDef> loot = New<LootDef>();
    // The same LootDef is changed for each event, so the handler has to take the hero's id when
    // the event comes. Loot with hero 0 does not count, hence two calls for three events.
    for (const std::int32_t hero : {0, 1001, 1002}) {
        loot->HeroID = hero;
        UserData::Instance().EventDispatcher().FireLootGainedForTutorial(*loot);
    }
    EXPECT_EQ(asked.times, 2);
    EXPECT_TRUE(holds(1001) && holds(1002));
    // An id forgets that hero alone, while 0 forgets those that are left.
    gained->Forget(1001);
    EXPECT_TRUE(!holds(1001) && holds(1002));
    gained->Forget(0);
    EXPECT_FALSE(holds(1002));
    gained->StopWaitOnCondition();
}

TEST_F(TutorialCondition, BlockerLetsThroughWhatItsCutOutsCover)
{
    root->SetY(-1080); // its upper edge is that of the screen
    TutorialBlocker& blocker = *Party().Controller()->GetTutorialBlocker();
    const Ref<engine::Drawable> button = New<engine::Drawable>();
    root->addChild(button);
    // True where the blocker keeps the mouse to itself. The pointer has to be updated first, since
    // the answer depends on where it is.
    const auto takes = [&](Vector2 pointer) {
        engine::MouseUpdater::Instance().MousePreUpdate(pointer);
        return blocker.MouseChildren();
    };
    blocker.Activate(std::array{BlockerMode::All, BlockerMode::Top});
    // The cutout reaches from x = 100 up to but not including 150, so 99 and 150 are blocked and
    // 100 is free. It moves with the button: 200 further right, 300 is free and 100 is blocked.
    blocker.AddCutoutFromClip("button", *button, Rect{100, 100, 50, 20});
    EXPECT_TRUE(takes({99, 110}) && takes({150, 110}));
    EXPECT_FALSE(takes({100, 110}));
    button->SetPosition({200, 0});
    EXPECT_TRUE(takes({100, 110}));
    EXPECT_FALSE(takes({300, 110}));
    // A paused blocker lets even x = 100 through, which it blocked just before.
    blocker.SetPaused(true);
    EXPECT_FALSE(takes({100, 110}));
    blocker.SetPaused(false);
    blocker.Deactivate();
    EXPECT_FALSE(blocker.Active() || blocker.HasParent());
    // Added while the blocker is not active. Deactivate has to drop it all the same, or the button
    // would still be let through.
    blocker.AddCutoutFromClip("button", *button, Rect{100, 100, 50, 20});
    blocker.Deactivate();
    EXPECT_FALSE(blocker.LetsThrough(*button));
}
