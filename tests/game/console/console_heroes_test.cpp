/*
 * Tests the heroes page of the console menu: its list of the party, the page of a single hero, and
 * the seat swapping, skins and feats that are reached from there. Most tests seat Marta first,
 * open the list or her page, and then steer with Press and Push while Play lets the page glide and
 * dialogs open or close. What was done is checked in the account or the party, and what is told in
 * the texts shown. Several tests change the hero behind an open menu, which has to follow.
 */
#include "engine/foundation/object_pool.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/hero.h"
#include "game/console/console_ostvars_game_screen.h"
#include "game/console/menu/console_selector_row.h"
#include "game/console/panels/heroes/console_hero_display_box.h"
#include "game/console/panels/heroes/console_hero_feat_item.h"
#include "game/console/panels/heroes/console_hero_info_stats_display.h"
#include "game/defs/heroes/hero_feat_def.h"
#include "game/defs/heroes/hero_skin_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/user/account/user_data.h"
#include "game/user/account/user_event_dispatcher.h"
#include "game/user/features/user_feat_handler.h"
#include "game/user/features/user_hero_handler.h"
#include "game/user/features/user_redistribute_handler.h"
#include "game/user/party/user_instance_hero_handler.h"
#include "tests/game/console/console_menu_world.h"
#include "tests/game/hud/shown_texts.h"

using namespace game;
using engine::GamepadButton;
using Mode = ConsoleMenuMode;

namespace
{

// Marta and Sanna share a seat.
class ConsoleHeroes : public ConsoleMenuWorld
{
protected:
    void SetUp() override
    {
        // The ids go against the order on purpose: by "order" the feats are Soon, Late, Never,
        // though their ids are 2, 1, 3, and skin 2 is defined before skin 1. Marta starts at level
        // 5, so Kettle is two levels away.
        Begin(R"({"hero_defines": [{"id": 1003, "seat_id": 1}],
            "hero_skin_defines": [
                {"id": 2, "hero_id": 1001, "name": "Sunday Marta"}, {"id": 1, "hero_id": 1001, "name": "Wet Marta"}],
            "hero_feat_defines": [
                {"id": 1, "hero_id": 1001, "order": 2, "name": "Late", "effects": [{"effect_string": "health_mult,30"}]},
                {"id": 3, "hero_id": 1001, "order": 3, "name": "Never", "effects": [{"effect_string": "health_mult,9"}],
                    "sources": [{"source": "gems", "cost": 10}]},
                {"id": 2, "hero_id": 1001, "order": 1, "name": "Soon", "effects": [{"effect_string": "health_mult,50"}]}],
            "upgrade_defines": [{"id": 901, "hero_id": 1001, "default_enabled": 1, "required_level": 7, "name": "Kettle",
                "effect": "health_mult,20"}]})",
            {.heroes = {{.id = 1001, .level = 5}, {.id = 1002}, {.id = 1003}}, .watched = true});
    }
    // Empty if no row of a list is selected, which the tests also use to see that the gamepad is
    // on a hero's own page.
    static std::string SelectedName()
    {
        const auto* const row = Selected<ConsoleSelectorRow>();
        return row ? row->Name() : "";
    }
};

TEST_F(ConsoleHeroes, TellsHealthAndScores)
{
    Hero& hero = GetHero(1001);
    const auto card = New<ConsoleHeroDisplayBox>();
    const auto scores = New<ConsoleHeroInfoStatsDisplay>();
    root->addChild(card);
    card->Init(hero);
    card->Layout(340, 540, 1);
    // A fifth of a point must not be told as 0, so it counts as 1.
    hero.ActivateTemporaryHP(0.2, nullptr);
    EXPECT_NE(ShownTexts(*card).find(" +1 Shield"), std::string::npos) << ShownTexts(*card);
    // The card leaves the tree but is still kept here, and its text has to be right when it comes
    // back.
    card->RemoveFromParent();
    hero.ActivateTemporaryHP(2, nullptr);
    EXPECT_NE(ShownTexts(*card).find(" +2 Shield"), std::string::npos) << "also while it is scrolled out of view";

    scores->Init(hero);
    scores->Layout(62, 540, 1);
    const float whole = scores->GetBounds().height;
    // Layout isn't called again, so the smaller height has to come from Init alone.
    scores->Init(hero, true);
    EXPECT_LT(scores->GetBounds().height, whole) << "the sum isn't told";
}

TEST_F(ConsoleHeroes, SwapsHeroesAndSkins)
{
    UserHeroHandler& heroes = UserData::Instance().HeroHandler();
    // The account must own the skins, or X would have nothing to go through.
    heroes.AddHeroSkin(1);
    heroes.AddHeroSkin(2);
    Party().HeroHandler().SwapHeroInternal(GetHero(1001), true);
    Hero& marta = GetHero(1001);
    ConsoleModalMenuDialog& menu = Open(Mode::Valdruns);
    EXPECT_EQ(SelectedName(), "Marta");
    // Three presses give 1, 2 and the default, by id and not in the order of the definitions.
    std::vector<std::int32_t> worn;
    for (std::int32_t i = 0; i < 3; ++i) {
        Press(GamepadButton::X);
        worn.push_back(marta.SkinID());
    }
    EXPECT_EQ(worn, (std::vector{1, 2, HeroSkinDef::DefaultSkinID})) << "round to the usual look";

    // Y opens the list of those who can have this seat, beginning with the one who has it.
    Press(GamepadButton::Y);
    Play(1);
    EXPECT_EQ(SelectedName(), "Marta");
    EXPECT_EQ(ShownTexts(*Selected<ConsoleSelectorRow>()).find("Swap"), std::string::npos)
        << "she stands there already";
    Push({0, -1});
    EXPECT_EQ(SelectedName(), "Sanna");
    EXPECT_NE(ShownTexts(*Selected<ConsoleSelectorRow>()).find("Swap"), std::string::npos);
    // A swaps and closes that list. The page below must then name Sanna in its row, with no trace
    // of Marta.
    Press(GamepadButton::A);
    Play(1);
    EXPECT_EQ(Party().HeroHandler().GetHeroInSeat(1), &GetHero(1003));
    EXPECT_EQ(SelectedName(), "Sanna") << "in the page's list";
    EXPECT_NE(ShownTexts(menu).find("[Sanna]"), std::string::npos);
    EXPECT_EQ(ShownTexts(menu).find("[Marta]"), std::string::npos);
    Press(GamepadButton::B);
    Play(1);
    EXPECT_FALSE(menu.Active());
}

TEST_F(ConsoleHeroes, ShowsOneOutsideTheParty)
{
    Party().HeroHandler().SwapHeroInternal(GetHero(1001), true);
    // Sanna has no seat, yet naming her opens the menu at her page. B then leads to the party's
    // list, where the seat still belongs to Marta.
    ConsoleModalMenuDialog& menu
        = GameDialogs::Instance().ShowConsoleModalMenuDialog(Party().Controller(), Mode::Valdruns, &GetHero(1003));
    Play(1);
    EXPECT_NE(ShownTexts(menu).find("[Sanna]"), std::string::npos) << ShownTexts(menu);
    Press(GamepadButton::B);
    Play(1);
    EXPECT_EQ(SelectedName(), "Marta");
    EXPECT_EQ(ShownTexts(menu).find("[Sanna]"), std::string::npos) << "the list is back at its own heroes";
}

TEST_F(ConsoleHeroes, OffersToTakeBackFeats)
{
    // Just Ivo, 1002, has something to take back, so the same trigger must stay silent on Marta's
    // row.
    UserData::Instance().RedistributeHandler().ReadData(*Json::Parse(
        R"({"redistribute_hero": {"1002": {"redistribute_id": 1, "hero_id": 1002, "time_remaining": 9}}})"));
    Open(Mode::Valdruns);
    // Emptied so that a question from before the trigger doesn't count.
    asked.clear();
    Press(GamepadButton::LeftTrigger);
    EXPECT_EQ(asked, "") << "nobody offers anything for the first one";
    Push({0, -1});
    EXPECT_EQ(SelectedName(), "Ivo");
    Press(GamepadButton::LeftTrigger);
    Play(0.2f);
    EXPECT_NE(asked, "");
}

TEST_F(ConsoleHeroes, KeepsTheirRowWhileTheRightStickScrolls)
{
    Open(Mode::Valdruns);
    // The right stick is held down while the left one moves. The row must change by exactly one,
    // from Marta to Ivo, and not be lost to the scrolling.
    engine::GamepadManager::Instance().AxisEngaged(
        engine::GamepadAxis::RightStick, engine::GamepadAxisMode::Sustain, {0, -1});
    Push({0, -1});
    EXPECT_EQ(SelectedName(), "Ivo");
}

TEST_F(ConsoleHeroes, ChangesFeats)
{
    UserFeatHandler& feats = UserData::Instance().FeatHandler();
    // The slots need levels 1 and 50, so at level 5 Marta has one open slot. She owns Late and
    // Soon but not Never.
    feats.ReadData(*Json::Parse(R"({"heroes": [{"hero_id": 1001, "feat_slots": 1, "feat_slot_unlocks": [1, 50],
        "unlocked_feats": [1, 2]}]})"));
    Party().HeroHandler().SwapHeroInternal(GetHero(1001), true);
    ConsoleModalMenuDialog& menu
        = GameDialogs::Instance().ShowConsoleModalMenuDialog(Party().Controller(), Mode::Valdruns, &GetHero(1001));
    Play(1);
    EXPECT_EQ(SelectedName(), "") << "it opens at the hero";
    Push({0, -1});
    Play(0.5f); // the page glides there
    ASSERT_TRUE(Selected<ConsoleHeroFeatItem>());
    // Kept for the message below, as the text of the slot may be another after A.
    const std::string closed = ShownTexts(*Selected<ConsoleHeroFeatItem>());
    Press(GamepadButton::A);
    EXPECT_EQ(feats.GetHeroFeatSlots(1001).front(), nullptr) << "nothing to do in an empty slot: " << closed;
    // Below the slot come the feats, and order 1 puts Soon ahead of Late.
    Push({0, -1});
    EXPECT_NE(ShownTexts(*Selected<ConsoleHeroFeatItem>()).find("Soon"), std::string::npos);
    Press(GamepadButton::A);
    ASSERT_NE(feats.GetHeroFeatSlots(1001).front(), nullptr);
    EXPECT_EQ(feats.GetHeroFeatSlots(1001).front()->ID, 2);
    Play(0.2f);
    EXPECT_TRUE(Selected<ConsoleHeroFeatItem>()) << "the gamepad stays there";
    Press(GamepadButton::Y);
    Play(0.5f);
    EXPECT_EQ(engine::GamepadManager::Instance().ActiveOwner(), &menu) << "Y shows the card, and swaps nobody";
    // Goes up until no feat is selected. The limit of four keeps a stuck selection from looping
    // forever.
    for (std::int32_t i = 0; i < 4 && Selected<ConsoleHeroFeatItem>(); ++i)
        Push({0, 1});
    Play(0.5f);
    Press(GamepadButton::Y);
    Play(1);
    EXPECT_NE(engine::GamepadManager::Instance().ActiveOwner(), &menu) << "above the feats it swaps the hero";
    // The first B closes the list for the swap, the second leaves her page for the row of the
    // party.
    Press(GamepadButton::B);
    Play(1);
    Press(GamepadButton::B);
    EXPECT_EQ(SelectedName(), "Marta");
}

// A familiar levels the hero, and the shop sells feats.
TEST_F(ConsoleHeroes, ShowSlotsAndFeatsUnlockedMeanwhile)
{
    UserFeatHandler& feats = UserData::Instance().FeatHandler();
    // One slot that needs level 6, and no feats at all: at level 5 the menu can just tell what is
    // missing.
    feats.ReadData(*Json::Parse(R"({"heroes": [{"hero_id": 1001, "feat_slot_unlocks": [6]}]})"));
    Party().HeroHandler().SwapHeroInternal(GetHero(1001), true);
    const ConsoleModalMenuDialog& menu = Open(Mode::Valdruns);
    ASSERT_NE(ShownTexts(menu).find("to unlock Feats!"), std::string::npos);
    GetHero(1001).SetLevel(Party(), 6);
    // Tells the listeners about the level by hand. Nothing is played before the next check, so the
    // open menu has to change at once.
    UserData::Instance().EventDispatcher().FireHeroLeveled(GetHero(1001), 1);
    EXPECT_NE(ShownTexts(menu).find("No feat assigned"), std::string::npos) << ShownTexts(menu);
    EXPECT_EQ(ShownTexts(menu).find("Assign]"), std::string::npos);
    // Never is unlocked without its price being paid. With a slot and a feat there is now
    // something to assign.
    feats.UnlockFeatFromChest(OstvarsGameDataSet::Instance().GetHeroFeatDefByID(3), false);
    EXPECT_NE(ShownTexts(menu).find("Assign]"), std::string::npos) << ShownTexts(menu);
}

TEST_F(ConsoleHeroes, FollowLevelsThatFamiliarsBuy)
{
    UserData::Instance().FeatHandler().ReadData(
        *Json::Parse(R"({"heroes": [{"hero_id": 1001, "feat_slot_unlocks": [6], "unlocked_feats": [1]}]})"));
    Party().HeroHandler().SwapHeroInternal(GetHero(1001), true);
    const engine::Dialog& menu
        = GameDialogs::Instance().ShowConsoleModalMenuDialog(Party().Controller(), Mode::Valdruns, &GetHero(1001));
    Play(1);
    // A step at a time, since the page needs half a second to glide before the next push counts
    // from the right place.
    const auto goDown = [](std::int32_t steps) {
        for (std::int32_t i = 0; i < steps; ++i) {
            Push({0, -1});
            Play(0.5f);
        }
    };
    // Buys one level as a familiar would, without touching the menu, and gives back what the menu
    // tells shortly after.
    const auto levelUp = [this, &menu] {
        GetHero(1001).BulkLevelUp(Party(), 1, true, true, false);
        Play(0.1f);
        return ShownTexts(menu);
    };
    // Levels cost gold here; enough is added that the purchases can't fail for want of it.
    Party().GetActiveCampaignData().AddGold(1e9, true);
    goDown(1);
    ASSERT_EQ(ShownTexts(menu).find("[Late]"), std::string::npos);
    // Level 5 becomes 6, which opens the slot, and Late can be shown by name.
    EXPECT_NE(levelUp().find("[Late]"), std::string::npos) << "there is a slot for it now";
    // Far enough down to have the upgrades in view. The next level is 7, the one Kettle needs, so
    // its count of 0 / 1 turns into Max.
    goDown(9);
    ASSERT_NE(ShownTexts(menu).find("[0 / 1]"), std::string::npos) << ShownTexts(menu);
    EXPECT_NE(levelUp().find("[Kettle][NO DESCRIPTION][Max]"), std::string::npos) << ShownTexts(menu);
}

TEST_F(ConsoleHeroes, SelectAFeatThatWasBought)
{
    // Exactly what Never costs, so the purchase succeeds with nothing to spare.
    UserData::Instance().SetRedRubies(10);
    UserData::Instance().FeatHandler().ReadData(*Json::Parse(R"({"heroes": [{"hero_id": 1001, "feat_slots": 1,
        "feat_slot_unlocks": [1]}]})"));
    Party().HeroHandler().SwapHeroInternal(GetHero(1001), true);
    GameDialogs::Instance().ShowConsoleModalMenuDialog(Party().Controller(), Mode::Valdruns, &GetHero(1001));
    Play(1);
    for (std::int32_t i = 0; i < 3; ++i) {
        Push({0, -1});
        Play(0.5f);
    }
    ASSERT_NE(ShownTexts(*Selected<ConsoleHeroFeatItem>()).find("Never"), std::string::npos);
    // The first A asks about the purchase, the second agrees to it.
    Press(GamepadButton::A);
    Play(1);
    Press(GamepadButton::A);
    // The answer comes from the server, and small steps of time keep the game running until it is
    // there.
    server.Await([] { Play(0.01f); });
    Play(1);
    EXPECT_NE(ShownTexts(*Selected<ConsoleHeroFeatItem>()).find("Never"), std::string::npos) << "it moved up";
    // Now that the feat is owned, the same button assigns it to the free slot instead of buying
    // it.
    Press(GamepadButton::A);
    EXPECT_EQ(UserData::Instance().FeatHandler().GetHeroFeatSlots(1001).front()->ID, 3);
}

TEST_F(ConsoleHeroes, SwapsAfterScrollingDownAndBack)
{
    UserData::Instance().FeatHandler().ReadData(
        *Json::Parse(R"({"heroes": [{"hero_id": 1001, "feat_slots": 1, "feat_slot_unlocks": [1, 50]}]})"));
    Party().HeroHandler().SwapHeroInternal(GetHero(1001), true);
    ConsoleModalMenuDialog& menu
        = GameDialogs::Instance().ShowConsoleModalMenuDialog(Party().Controller(), Mode::Valdruns, &GetHero(1001));
    Play(1);
    // Begins on a feat, where Y wouldn't swap. The scrolling has to take this selection away.
    Push({0, -1});
    Play(0.5f);
    ASSERT_TRUE(Selected<ConsoleHeroFeatItem>());
    // 300 steps of 0.05 seconds are 15 seconds down and 15 back up. The stick is reported anew in
    // each step, as a held one would be.
    for (const float direction : {-1.f, 1.f})
        for (std::int32_t i = 0; i < 300; ++i) {
            engine::GamepadManager::Instance().AxisEngaged(
                engine::GamepadAxis::RightStick, engine::GamepadAxisMode::Sustain, {0, direction});
            Play(0.05f);
        }
    EXPECT_FALSE(engine::GamepadManager::Instance().SelectedElement());
    Press(GamepadButton::Y);
    Play(1);
    EXPECT_NE(engine::GamepadManager::Instance().ActiveOwner(), &menu);
}

TEST_F(ConsoleHeroes, AsksWhichFeatToReplace)
{
    UserFeatHandler& feats = UserData::Instance().FeatHandler();
    // Both slots are open and taken by 1 and 2, so feat 3 can't be assigned without a question.
    feats.ReadData(*Json::Parse(R"({"heroes": [{"hero_id": 1001, "feat_slots": 2, "feat_slot_unlocks": [1, 1],
        "unlocked_feats": [1, 2, 3], "active_feats": [1, 2]}]})"));
    engine::ObjectPool<ConsoleHeroFeatItem> rows;
    const auto item = rows.GetNextObject();
    // The row is made and pressed directly, without the page it would belong to.
    item->Init(Party().Controller(), OstvarsGameDataSet::Instance().GetHeroFeatDefByID(3), FeatSection::Unlocked, {});
    item->Layout(600, 100, 1);
    item->OnGamepadButton(GamepadButton::A, engine::GamepadButtonMode::Down);
    // The question is still to come or already open, so it must not lean on the row that asked.
    rows.ReturnObject(item); // the list behind it is made anew
    Play(1);
    ASSERT_TRUE(Selected<ConsoleHeroFeatItem>());
    // The first slot is selected to begin with; one step down is the second, and that is the one
    // replaced.
    Push({0, -1});
    Press(GamepadButton::A);
    Play(1);
    EXPECT_EQ(feats.GetHeroFeatSlots(1001)[0]->ID, 1);
    EXPECT_EQ(feats.GetHeroFeatSlots(1001)[1]->ID, 3);
    EXPECT_FALSE(Selected<ConsoleHeroFeatItem>()) << "it closes";
}

// Their upgrades change their health before the formation shows them.
TEST_F(ConsoleMenuWorld, LeafsThroughTrainedHeroes)
{
    // The content is chosen before Begin builds the world from it.
    UseDemoContent();
    Start start = TenHeroes(200);
    start.watched = true;
    Begin("{}", start);
    Open(Mode::Valdruns);
    // Holds names without repeats, so a row that is visited twice leaves the count below ten.
    Set<std::string> seen;
    for (std::int32_t i = 0; i < 10; ++i) {
        ASSERT_TRUE(Selected<ConsoleSelectorRow>());
        seen.Add(Selected<ConsoleSelectorRow>()->Name());
        // Opens the hero's page, moves down in it, comes back to the list and goes on to the next
        // row. The row has to be remembered on the way back, or the same hero would come up again.
        Press(GamepadButton::A);
        Push({0, -1});
        Press(GamepadButton::B);
        Push({0, -1});
        Play(0.3f);
    }
    EXPECT_EQ(seen.Count(), 10u);
}

}

// The card of a hero who was picked up leads to his page, where he can be swapped.
TEST_F(ConsoleHeroes, DropsWhoLosesHisSeatOnTheWay)
{
    Party().HeroHandler().SwapHeroInternal(GetHero(1001), true);
    GetHero(1001).Slot()->Init(nullptr);
    // Nothing checks this cast; it relies on the world having made the console's screen for the
    // party.
    auto& screen = static_cast<ConsoleOstvarsGameScreen&>(*Party().Screen());
    ASSERT_TRUE(screen.PickUp(GetHero(1001)));
    // Sanna takes the seat while Marta is being carried. The swap itself has to end the carrying,
    // as no time is played afterwards.
    Party().HeroHandler().SwapHeroInternal(GetHero(1003), true);
    EXPECT_EQ(screen.CarriedHero(), nullptr);
}
