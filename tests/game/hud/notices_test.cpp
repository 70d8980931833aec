/*
 * Covers the notices that tell the player something beside the battle: tiles below the top bar, a
 * column at the side, the box for achievements and the welcome back, and the summaries of a hero's
 * upgrades. The tests on tiles go through Add, which makes a definition and a tile and hands the
 * tile to the stack, then Layout gives the stack its room and Shown reads the result. The other
 * tests build their own display, hang it below the root and read its texts or state after Run.
 * Clicks are noted as letters in one shared string.
 */
#include "base/scoped.h"
#include "base/text.h"
#include "engine/core/simple_tween.h"
#include "engine/display/drawable_event_dispatcher.h"
#include "engine/foundation/engine_settings.h"
#include "engine/ui/dialogs/dialog_manager.h"
#include "engine/ui/gamepad/gamepad_button.h"
#include "game/app/game_settings.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/battle/ostvars_game_screen.h"
#include "game/defs/features/notification_def.h"
#include "game/defs/features/stack_display_notification_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/defs/progress/achievement_def.h"
#include "game/hud/notices/console_hero_summary_popup.h"
#include "game/hud/notices/game_notification.h"
#include "game/hud/notices/hero_summary_popup.h"
#include "game/hud/notices/notification_stack_display.h"
#include "game/hud/notices/stack_display_notification.h"
#include "game/hud/notices/top_notification.h"
#include "game/hud/notices/top_notification_stack_display.h"
#include "game/hud/notices/upgrade_tip.h"
#include "game/hud/notices/welcome_back_notification.h"
#include "game/user/account/user_data.h"
#include "game/user/features/user_special_events.h"
#include "game/user/party/user_instance_hero_handler.h"
#include "game/user/stats/user_stat_handler.h"
#include "tests/game/battle/battle_party.h"
#include "tests/game/hud/shown_texts.h"

using namespace game;

namespace
{

// Keeps definitions and tiles in two lists that grow together, so looks[0] belongs to tiles[0].
// The references in tiles keep a tile alive after the stack has dropped it, so tests can go on
// using what Add returned.
class Notices : public BattleParty
{
protected:
    using Tile = TopNotification<std::string>;

    void SetUp() override
    {
        Logs = false;
        Define(R"({"achievement_defines": [{"id": 3, "name": "Hunter", "requirements": "MonsterKills>=5",
            "effect": "global_dps_multiplier_mult,10"}]})");
        Begin({.heroes = {{.id = 1001, .level = 5}}});
        engine::DialogManager::Instance().SetTooltipLayer(*root);
        // An account without a reset is shown no tiles, so without this line Shown would stay
        // empty in the other tests.
        UserData::Instance().StatHandler().Resets = 1;
        stack = New<TopNotificationStackDisplay>(*Party().Controller());
        root->addChild(stack);
    }
    Tile& Add(std::string name, bool allowClose, std::int32_t priority = 0)
    {
        const auto look = New<StackDisplayNotificationDef>(StackDisplayNotificationType::Golden, 1, -1, "");
        look->AllowClose = allowClose;
        look->Priority = priority;
        looks.push_back(look);
        // The reference into the list holds only until the next Add, which may move the list's
        // elements. What is returned is the tile itself, which stays in its place.
        const Ref<Tile>& tile = tiles.emplace_back(New<Tile>());
        tile->Init(*look, std::move(name));
        tile->OnClick = Bind(tile.Get(), [this](Tile& clicked) { clicks += clicked.Data(); });
        stack->AddNotification(*tile);
        return *tile;
    }
    // From right to left.
    std::string Shown() const
    {
        // Sorted by X from the right, so the result tells where the tiles stand and not in which
        // order they were added. The cast relies on the stack having no children but tiles.
        std::vector<const Tile*> shown;
        for (const engine::Drawable* const child : stack->GetAllChildren())
            shown.push_back(static_cast<const Tile*>(child));
        std::ranges::sort(shown, std::greater(), &engine::Drawable::X);
        std::string names;
        for (const Tile* const tile : shown)
            names += tile->Data();
        return names;
    }
    static void Press(Tile& tile, engine::GamepadButton button)
    {
        tile.OnGamepadButton(button, engine::GamepadButtonMode::Down);
    }

    Ref<TopNotificationStackDisplay> stack;
    // The test of a feature that is gone empties this list to let go of the definitions while
    // their tiles are still in the stack.
    std::vector<Ref<StackDisplayNotificationDef>> looks;
    std::vector<Ref<Tile>> tiles;
    std::string clicks;
};

}

TEST_F(Notices, WaitForRoomBelowTheTopBar)
{
    stack->Layout(281); // two of them
    Tile& sale = Add("s", true);
    // The tile that can be closed was added first and has the lowest number, yet it has to wait.
    // Between the other two the lower priority number goes first, so a (1) stands to the right of
    // b (2).
    Add("b", false, 2);
    Add("a", false, 1);
    EXPECT_EQ(Shown(), "ab") << "what can't be closed comes first";
    EXPECT_EQ(sale.ParentStack(), stack);
    // This is b. Its place goes to the sale that was waiting.
    stack->RemoveNotification(tiles[1], true);
    EXPECT_EQ(Shown(), "as");
    Press(sale, engine::GamepadButton::A);
    EXPECT_EQ(clicks, "s");
    // Button A counts as a click and leaves the tile where it is. B closes it and notes that in
    // its definition, so it doesn't return when there is more room later.
    Press(sale, engine::GamepadButton::B);
    EXPECT_EQ(Shown(), "a");
    EXPECT_TRUE(looks[0]->Dismissed);

    // With a there are three tiles for two places, so y waits until x is removed.
    Tile& later = Add("x", false, 3);
    Add("y", false, 4);
    stack->RemoveNotification(&later, true);
    EXPECT_EQ(Shown(), "ay");
    stack->Layout(140);
    EXPECT_EQ(Shown(), "");
    // The last tile is y, which isn't shown at this width. Its removal must be remembered all the
    // same, or it would come up once the stack is wide enough again.
    stack->RemoveNotification(tiles.back(), true); // while it waits
    stack->Layout(600);
    EXPECT_EQ(Shown(), "a");
}

TEST_F(Notices, BelongToAccountsThatHaveResetAnAdventure)
{
    UserData::Instance().StatHandler().Resets = 0;
    Add("s", true);
    EXPECT_EQ(Shown(), "");
}

TEST_F(Notices, LeaveWhenTheirFeatureIsGone)
{
    Add("s", true);
    looks.clear();
    Run(0.1);
    // Both positions are asked for while the tile has lost its definition, and come back as zero.
    // The wider layout must not bring the tile back either.
    EXPECT_EQ(stack->GetEventTokenPosition(1), Vector2());
    EXPECT_EQ(stack->GetEmergenceTokenPosition(1), Vector2());
    stack->Layout(600);
    EXPECT_EQ(Shown(), "");
}

TEST_F(Notices, StandAboveEachOtherAtTheSide)
{
    const auto column = New<NotificationStackDisplay>(*Party().Controller());
    root->addChild(column);
    const auto look = New<StackDisplayNotificationDef>(StackDisplayNotificationType::Golden, 1, -1, "Fresh bread");
    std::vector<Ref<StackDisplayNotification<std::string>>> added;
    for (const std::string_view about : {"a", "b"}) {
        const auto& notice = added.emplace_back(New<StackDisplayNotification<std::string>>());
        notice->Init(*look, std::string(about));
        notice->OnClick
            = Bind(notice.Get(), [this](StackDisplayNotification<std::string>& clicked) { clicks += clicked.Data(); });
        column->AddNotification(*notice);
    }
    // The later notice has the smaller Y, so the column grows upwards.
    EXPECT_LT(added[1]->Y(), added[0]->Y());
    // The click goes to a child of the notice, and still has to arrive as a click of the notice
    // with its own data.
    added[1]->getChildAt(0)->Events().FireMouseClick();
    EXPECT_EQ(clicks, "b");
}

TEST_F(Notices, FollowEachOtherInTheBox)
{
    const auto box = New<GameNotification>(*root);
    std::int32_t completed = 0;
    box->OnComplete = Bind(box.Get(), [&completed] { ++completed; });
    NotificationDef achievement;
    achievement.Type = NotificationType::Achievement;
    achievement.Achievement = OstvarsGameDataSet::Instance().GetAchievementDefByID(3);
    achievement.HideAfterSeconds = 2;
    box->ShowNotification(achievement);
    // One second in, the two seconds of the achievement aren't over. After two more it is gone,
    // and the completion has been reported once.
    Run(1);
    EXPECT_TRUE(box->Active());
    EXPECT_GT(box->GetHeight(), 50);
    Run(2);
    EXPECT_FALSE(box->Active());
    EXPECT_EQ(completed, 1);

    NotificationDef won;
    won.Type = NotificationType::WelcomeBack;
    // With -1 the notice has no time limit: it is still open after 20 seconds and waits for a
    // click.
    won.HideAfterSeconds = -1;
    won.TimeAway = 90061;
    won.GoldReceived = 1500;
    won.StartArea = 3;
    won.EndArea = 9;
    // The key is the id of the event read below, which gives the token its graphic. The 12 must
    // then turn up in the box as x12.
    won.EventTokens[7] = 12;
    UserData::Instance().SpecialEvents().ReadData(
        *Json::Parse(R"({"event_details": [{"event_id": 7, "details": {"event_token": {"graphic_id": 1}}}]})"));
    box->ShowNotification(won);
    Run(20);
    ASSERT_TRUE(box->WelcomeBackOpen());
    EXPECT_EQ(box->GetWidth(), engine::EngineSettings::Instance().ScreenWidth);
    EXPECT_NE(ShownTexts(*box).find("[x12]"), std::string::npos) << ShownTexts(*box);
    // A second click while the notice is already closing must not complete it again: the count
    // goes from 1 to 2, not to 3.
    box->GetWelcomeBackNotification().Clicked();
    box->GetWelcomeBackNotification().Clicked();
    Run(1);
    EXPECT_FALSE(box->WelcomeBackOpen());
    EXPECT_EQ(completed, 2);
    box->Hide();
    Run(1);
    EXPECT_FALSE(box->HasParent());

    // A chat can't click: achievements go by themselves, and only them.
    const base::Scoped chatPlays(GameSettings::Instance().IsTwitchPlays, true);
    // The same definition now has no time limit. It is still there after 8 seconds, but below it
    // is gone within 11, as it leaves by itself in this mode. The regular one with the same -1
    // stays.
    achievement.HideAfterSeconds = -1;
    box->ShowNotification(achievement);
    Run(8);
    EXPECT_TRUE(box->Active());
    box->Dismiss();
    Run(1);
    NotificationDef other;
    other.Type = NotificationType::Regular;
    other.HideAfterSeconds = -1;
    box->ShowNotification(other);
    Run(5);
    EXPECT_TRUE(box->Active());
    // Shown while the regular one is still open. That one would stay for good, so the box can only
    // become inactive if the achievement takes its place.
    box->ShowNotification(achievement);
    Run(11);
    EXPECT_FALSE(box->Active());
}

TEST_F(BattleParty, SummariesShowWhatComesNextOfManyUpgrades)
{
    Logs = false;
    // Makes upgrades 901 to 920 at levels 100 to 2000. At level 1050 the hero owns the first ten,
    // so the next is number 11 at level 1100, far enough down the list that the popup can't simply
    // start at the top.
    std::string upgrades;
    for (std::int32_t i = 1; i <= 20; ++i)
        upgrades += base::Concat(i == 1 ? "" : ", ", R"({"hero_id": 1001, "default_enabled": 1, "id": )", 900 + i,
            R"(, "required_level": )", 100 * i, R"(, "tip_text": "Tip )", i,
            R"(.", "effect": "hero_dps_multiplier_mult,100"})");
    Define(base::Concat(R"({"upgrade_defines": [)", upgrades, "]}"));
    Begin({.heroes = {{.id = 1001, .level = 1050, .upgrades = {901, 902, 903, 904, 905, 906, 907, 908, 909, 910}}},
        .watched = true});
    const auto popup = New<HeroSummaryPopup>(*Party().Screen()->GetUIController());
    root->addChild(popup);
    popup->Init(&GetHero(1001));
    popup->Layout(500, 445);
    const std::string texts = ShownTexts(*popup);
    EXPECT_NE(texts.find("[Tip 11.]"), std::string::npos) << texts;
    // Tips that don't fit may be hidden, but a visible one has to end within the 445 given to
    // Layout.
    for (engine::Drawable* const child : popup->GetAllChildren())
        if (const auto* const tip = dynamic_cast<UpgradeTip*>(child); tip && tip->Visible())
            EXPECT_LE(tip->Y() + float(tip->GetHeight()), 445);

    // Keys can level the hero meanwhile.
    EXPECT_NE(texts.find("[Unlocks at level 1100]"), std::string::npos) << texts;
    popup->FadeIn();
    Party().GetActiveCampaignData().AddGold(1e200, true);
    // 1050 and 50 make 1100, just the level of the next upgrade. The popup gets no new Init or
    // Layout, so it has to follow the hero by itself. The gold comes first, to pay for the levels.
    GetHero(1001).BulkLevelUp(Party(), 50, true, false, false);
    EXPECT_EQ(ShownTexts(*popup).find("[Unlocks at level 1100]"), std::string::npos) << ShownTexts(*popup);
}

TEST_F(BattleParty, HeroesTellWhatTheirUpgradesBring)
{
    Logs = false;
    // Two upgrades with a specialization name share level 60, which makes them a choice. The first
    // one, at level 3, is below the hero's level 5.
    Define(R"({"upgrade_defines": [
        {"id": 91, "hero_id": 1001, "default_enabled": 1, "required_level": 3, "tip_text": "Hits harder.",
            "effect": "hero_dps_multiplier_mult,100"},
        {"id": 92, "hero_id": 1001, "default_enabled": 1, "required_level": 60, "tip_text": "Stands firm.",
            "specialization_name": "Door", "effect": "health_mult,100"},
        {"id": 93, "hero_id": 1001, "default_enabled": 1, "required_level": 60, "tip_text": "Strikes.",
            "specialization_name": "Key", "effect": "hero_dps_multiplier_mult,100"}]})");
    Begin({.heroes = {{.id = 1001, .level = 5}}});
    const auto popup = New<ConsoleHeroSummaryPopup>();
    root->addChild(popup);
    popup->Init(*Party().Controller(), Party().HeroHandler().GetHeroInSeat(1));
    popup->Layout(ConsoleHeroSummaryPopup::BaseWidth, ConsoleHeroSummaryPopup::BaseHeight());
    const std::string texts = ShownTexts(*popup);
    // Carried from one search to the next, so the texts must also come in this order. Once one
    // isn't found, those after it fail as well.
    std::size_t at = 0;
    for (const std::string_view told : {"[Incoming Buffs]", "[NEXT UPGRADE (LVL 60):][Choose Specialization]",
             "[Hits harder.][Unlocks at level 60][Specialization Choice]"})
        EXPECT_NE(at = texts.find(told, at), std::string::npos) << told << " in " << texts;

    // The hero can be levelled meanwhile.
    Party().GetActiveCampaignData().AddGold(1e30, true);
    // Takes the hero from 5 to 65, past the level of the choice, which then reads as available
    // without a new Init.
    GetHero(1001).BulkLevelUp(Party(), 60, true, false, false);
    EXPECT_NE(ShownTexts(*popup).find("[Available][Specialization Choice]"), std::string::npos) << ShownTexts(*popup);
}
