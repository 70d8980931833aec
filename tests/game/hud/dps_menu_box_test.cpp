/*
 * Tests the box that shows gold and damage above a row of menu buttons, for a party in area 3. The
 * fixture lays the box out and gives it the campaign, so a test can go straight to setters, events
 * or shared singletons and then read the shown texts, visibility or places. Where a rule or
 * setting changes after that, the test calls Init again if the box is to take it up there.
 * Tooltips, fades and the shine need time, which Run supplies.
 */
#include "game/hud/topbar/dps_menu_box.h"

#include "engine/display/drawable_button.h"
#include "engine/display/drawable_event_dispatcher.h"
#include "engine/display/mouse_updater.h"
#include "game/app/game_settings.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/area_level.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/campaigns/adventure_def.h"
#include "game/hud/topbar/dps_box_menu.h"
#include "game/hud/topbar/dps_display.h"
#include "game/rules/game_rules.h"
#include "game/user/account/user_data.h"
#include "game/user/account/user_options.h"
#include "game/user/account/user_shop_handler.h"
#include "game/user/features/user_chest_handler.h"
#include "tests/game/battle/battle_party.h"
#include "tests/game/hud/shown_texts.h"
#include "tests/support/server_answers.h"

using namespace game;

namespace
{

class DPSBox : public BattleParty
{
protected:
    void SetUp() override
    {
        Logs = false;
        Begin({.heroes = {{.id = 1001, .level = 5}}, .area = 3, .watched = true});
        box = New<DPSMenuBox>(*Party().Controller());
        root->addChild(box);
        box->Layout(480, 168);
        box->Init(Party().GetActiveCampaignData());
    }
    // Reads only the figures, so that texts of the menu buttons cannot get into the comparison.
    std::string Figures() const { return ShownTexts(box->DPSDisplay()); }
    DPSBoxMenu& Menu() const { return box->GetDPSBoxMenu(); }

    Ref<DPSMenuBox> box;
};

}

TEST_F(DPSBox, TellsGoldAndDamage)
{
    DpsDisplay& display = box->DPSDisplay();
    display.SetGold(3482000);
    display.SetGoldFind(1.25);
    display.SetDPS(254600, false);
    // Large numbers are cut, not rounded: 254600 reads 254K, not 255K. The gold find is a factor
    // shown as its distance from 1, so 1.25 gives +25% and 0.9 gives -10%, while small gold is
    // rounded, 12.6 to 13.
    EXPECT_EQ(Figures(), "[3.48M][+25% Gold Find][DPS Average][254K]");
    display.SetGoldFind(0.9);
    display.SetGold(12.6);
    EXPECT_EQ(Figures(), "[13][-10% Gold Find][DPS Average][254K]");
    // A factor of exactly 1 changes nothing, and its line disappears instead of saying +0%.
    display.SetGoldFind(1);
    EXPECT_EQ(Figures(), "[13][DPS Average][254K]");
    display.SetDPS(-1, false);
    EXPECT_EQ(Figures(), "[13][DPS Average][0]") << "before it is calculated";
    box->UpdateDisplay(nullptr);
    EXPECT_EQ(Figures().substr(0, 4), "[0][") << "of no party yet";
}

TEST_F(DPSBox, KeepsWideNumbersOnOneLine)
{
    box->Layout(240, 112); // as much room as in a small window: the banners have no size here
    DpsDisplay& display = box->DPSDisplay();
    const Quad wide = Quad::Pow(10, 408) * 6.061;
    display.SetGold(wide);
    display.SetDPS(wide, false);
    std::int32_t found = 0;
    for (const engine::Drawable* const text : display.GetAllChildren())
        if (text->Text() == "6.06e408") {
            // Counting the matches keeps the test from passing when no text has the expected form;
            // one is the gold and one the damage.
            ++found;
            EXPECT_EQ(text->NumTextLines(), 1) << text->Font();
        }
    EXPECT_EQ(found, 2);

    // The gold is short now, so the damage is the only wide number when the changed width of 239
    // makes the box fit its texts again.
    display.SetGold(5);
    box->Layout(239, 112);
    EXPECT_EQ(display.GetDPSText()->NumTextLines(), 1) << "in another window size";
}

TEST_F(DPSBox, ShowsTheDamageThatThePlayerChose)
{
    GameSettings::Instance().NewDPS = true;
    // SetUp has already run Init with the flag as it was, so it runs again for the new display.
    box->Init(Party().GetActiveCampaignData());
    DpsDisplay& display = box->DPSDisplay();
    display.SetGold(1);
    display.SetDPS(2000, false);
    display.SetAverageDPS({});
    EXPECT_EQ(Figures(), "[1][Base DPS][2,000]");
    // Neither a setter nor Init follows this change, so the display must pick up the option by
    // itself. The average set with empty braces reads as two dashes.
    UserOptions::Instance().DPSDisplay = 1;
    EXPECT_EQ(Figures(), "[1][--][Averaged DPS]");
    UserOptions::Instance().DPSDisplay = 2;
    display.SetAverageDPS(1500);
    EXPECT_EQ(Figures(), "[1][1,500][2,000]");
}

TEST_F(DPSBox, HasNoGapsBetweenItsButtons)
{
    // Lists the visible buttons in child order with X cut to a whole number, which is why the even
    // steps come out as 46 or 47.
    const auto places = [this] {
        std::string all;
        for (const engine::Drawable* const child : Menu().GetAllChildren())
            if (dynamic_cast<const engine::DrawableButton*>(child) && child->Visible())
                all += child->Name() + " " + std::to_string(std::int32_t(child->X())) + " ";
        return all;
    };
    EXPECT_EQ(places(), "Icon_Settings 8 Icon_InfoSubMenu 54 Icon_Store 101 Icon_Prestige 148 ");
    // Prestige stands last in the row, so the three others keep their places when it goes.
    Party().Controller()->CurrentRules()->NoAbandon = true;
    box->Init(Party().GetActiveCampaignData());
    EXPECT_EQ(places(), "Icon_Settings 8 Icon_InfoSubMenu 54 Icon_Store 101 ");
}

TEST_F(DPSBox, BringsItsChestsWithTheFifthArea)
{
    // Fires the completion event for the area of the given level without any fighting, then tells
    // whether the chest button shows. The order of the calls matters: level 4 must be tried before
    // 5, because the button stays once it is there.
    const auto complete = [this](std::int32_t level) {
        ActiveCampaignData& campaign = Party().GetActiveCampaignData();
        Party().Events().FireAreaCompleted(*campaign.GetAdventureDef()->GetAreaByLevel(campaign, level));
        return Menu().ChestOpenButton().Visible();
    };
    EXPECT_FALSE(complete(4));
    EXPECT_TRUE(complete(5));
    box->Init(Party().GetActiveCampaignData());
    EXPECT_TRUE(Menu().ChestOpenButton().Visible()) << "it stays";
}

TEST_F(DPSBox, HasItsChestsFromTheStartOnceThereWereSome)
{
    // The count is set before Init, which must find the chests without an area being completed.
    UserData::Instance().ChestHandler().SetChestCount(1, 2, true);
    box->Init(Party().GetActiveCampaignData());
    EXPECT_TRUE(Menu().ChestOpenButton().Visible());
}

TEST_F(DPSBox, SaysOnceThatSomethingIsFree)
{
    EXPECT_EQ(ShownTexts(Menu()).find("Free"), std::string::npos);
    // Zero seconds left means that the item can be claimed now; GameScreenShown then brings the
    // notice.
    UserData::Instance().ShopHandler().SetTimeToFreeClaim(0);
    Menu().GameScreenShown();
    EXPECT_NE(ShownTexts(Menu()).find("Free Item Available!"), std::string::npos);
    engine::MouseUpdater::Instance().MouseUp({});
    Menu().HideToolTip(false);
    Run(0.5);
    EXPECT_NE(ShownTexts(Menu()).find("Free Item Available!"), std::string::npos) << "it fades";
    // That makes 1.5 seconds since the notice was told to hide, enough for the fade to end.
    Run(1);
    EXPECT_EQ(ShownTexts(Menu()).find("Free"), std::string::npos);
}

TEST_F(DPSBox, BringsANoticeBackWhenThePointerLeaves)
{
    const auto tells = [this](std::string_view text) { return ShownTexts(Menu()).find(text) != std::string::npos; };
    Menu().ShowToolTip(Menu().ShopButton(), "News");
    // The first child must be the settings button, whose own tooltip says Main Menu. Were it no
    // button at all, the cast to a reference would throw.
    const auto& settings = dynamic_cast<const engine::DrawableButton&>(*Menu().getChildAt(0));
    engine::DrawableEventDispatcher& pointer = settings.Background().Events();
    pointer.FireMouseOver();
    EXPECT_TRUE(tells("Main Menu") && !tells("News"));
    pointer.FireMouseExit();
    EXPECT_TRUE(tells("News") && !tells("Main Menu"));
    // Press and release both come while the pointer is over the button, which counts as a click
    // and drops the waiting notice. Without it, the exit would bring News back as it did above.
    pointer.FireMouseOver();
    pointer.FireMouseDown();
    engine::MouseUpdater::Instance().MouseUp({});
    pointer.FireMouseExit();
    EXPECT_EQ(ShownTexts(Menu()), "") << "a click has answered it";
    Menu().ShowToolTip(Menu().ShopButton(), "News");
    pointer.FireMouseOver();
    // This notice arrives while the settings tooltip is up, so it has to wait for the exit. The
    // release after that has no press on a button before it, and the notice survives.
    Menu().ShowToolTip(Menu().ShopButton(), "Later");
    pointer.FireMouseExit();
    engine::MouseUpdater::Instance().MouseUp({});
    EXPECT_TRUE(tells("Later")) << "a click elsewhere is no answer";
}

TEST_F(DPSBox, KeepsANoticeUntilTheOpenMenuHasClosed)
{
    // The open submenu holds the notice back. A release of the mouse closes the menu, and the text
    // appears once the closing has had its time.
    Menu().SubMenuButton().OnClick();
    Menu().ShowToolTip(Menu().ShopButton(), "News");
    EXPECT_EQ(ShownTexts(Menu()), "");
    engine::MouseUpdater::Instance().MouseUp({});
    Run(0.5);
    EXPECT_NE(ShownTexts(Menu()).find("News"), std::string::npos);
}

TEST_F(DPSBox, ItsShopShinesUntilTheFreeItemIsTaken)
{
    // The shine is the last child of the shop button, so a child added after it would make this
    // look at the wrong one.
    const auto shines = [this] { return Menu().ShopButton().GetAllChildren().back()->Alpha() > 0; };
    UserShopHandler& shop = UserData::Instance().ShopHandler();
    shop.SetTimeToFreeClaim(0);
    Menu().GameScreenShown();
    Run(0.2);
    EXPECT_TRUE(shines());
    // Answers each request with the same reply, whose 100 seconds until the next claim end the
    // free offer. It has to live until Await returns, and Await gets a Run so that frames go on
    // while the answer is under way.
    const tests::ServerAnswers server(
        [](std::string_view) { return R"({"success": true, "loot": [], "time_to_free_claim": 100})"; });
    shop.ClaimFreeItem(1, {}); // in a shop that a key has opened
    server.Await([this] { Run(0.1); });
    EXPECT_FALSE(shines());
    EXPECT_EQ(ShownTexts(Menu()), "") << "nothing is free any more";
}

TEST_F(DPSBox, KeepsItsTooltipBelowTheButton)
{
    // No tooltip appears for this button, which is not in the visible row here.
    Menu().ShowToolTip(Menu().TrialsButton(), "Hidden");
    EXPECT_EQ(ShownTexts(Menu()), "");
    Menu().ShowToolTip(Menu().ShopButton(), "Here");
    // A tooltip is added as the last child. The reference follows it through the new layout, while
    // before is a copy of the old place.
    const engine::Drawable& toolTip = *Menu().getChildAt(Menu().NumChildren() - 1);
    const Vector2 before = toolTip.Position();
    // Twice the size of SetUp's 480 by 168, so a tooltip that is open has to move along with its
    // button.
    box->Layout(960, 336);
    EXPECT_GT(toolTip.X(), before.x + 100);
    EXPECT_GT(toolTip.Y(), before.y + 20);
}
