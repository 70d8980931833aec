/*
 * Checks the bar of buff boxes: which buff a box shows, how columns are placed, who may remove a
 * box and what becomes of its tooltip. Activate and Deactivate fire user events, and the bar
 * answers by changing its boxes, which tests find again by a key of type and symbol. The fixture
 * binds the bar's update event to Layout, so positions and widths can be read right after a
 * change, without running frames.
 */
#include "game/hud/topbar/active_buffs_bar2.h"

#include "engine/display/drawable_event_dispatcher.h"
#include "engine/ui/dialogs/dialog_manager.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/items/buff_def.h"
#include "game/defs/items/rarity.h"
#include "game/hud/topbar/active_buff_box.h"
#include "game/user/account/user_data.h"
#include "game/user/account/user_event_dispatcher.h"
#include "game/user/features/tikkor_core_data.h"
#include "game/user/stats/user_stat_handler.h"
#include "tests/game/battle/battle_party.h"
#include "tests/game/hud/shown_texts.h"

using namespace game;

namespace
{

class BuffsBar : public BattleParty
{
protected:
    void SetUp() override
    {
        Logs = false;
        Begin({.heroes = {{.id = 1001, .level = 5}}, .watched = true});
        // With the root as tooltip layer, ShownTexts(*root) finds the words of tooltips too.
        engine::DialogManager::Instance().SetTooltipLayer(*root);
        // Must not be 0, since the bar shows nothing before the first reset.
        UserData::Instance().StatHandler().Resets = 1;
        bar = New<ActiveBuffsBar2>(*Party().Controller());
        root->addChild(bar);
        bar->OnBuffBoxesUpdated.Add(Bind<&ActiveBuffsBar2::Layout>(bar.Get()));
        bar->Init();
    }
    // Rarity and remaining time decide which potion is shown, the tag which box the buff belongs
    // to. The caller keeps the result in order to deactivate it later.
    Ref<BuffDef> Activate(Rarity rarity, float time, std::string_view tag = "potion")
    {
        const auto buff = New<BuffDef>();
        buff->Name = "Soup";
        buff->Duration = buff->TotalDuration = 120;
        buff->RemainingTime = time;
        buff->RarityValue = rarity;
        buff->Tags.Add(Symbol(tag));
        UserData::Instance().EventDispatcher().FireBuffActivated(Party(), *buff);
        return buff;
    }
    void Deactivate(BuffDef& buff) { UserData::Instance().EventDispatcher().FireBuffDeactivated(Party(), buff); }
    // Needs the box to exist. It outlives its last potion and then holds no buff.
    ActiveBuffBox& Potions() const { return *bar->FindBuffBox({BuffBoxType::Potions, "all"_sym}); }

    Ref<ActiveBuffsBar2> bar;
};

}

TEST_F(BuffsBar, GathersPotionsInOneBox)
{
    EXPECT_EQ(bar->Width(), 48);
    const Ref<BuffDef> common = Activate(Rarity::Common, 100), rare = Activate(Rarity::Rare, 30);
    // Rarity goes before time: the rare one with 30 seconds beats the common one with 100. Between
    // two rare ones the longer wins. The text counts the potions that are not shown.
    EXPECT_EQ(Potions().GetBuffDef(), rare);
    EXPECT_EQ(ShownTexts(Potions()), "[+1]");
    const Ref<BuffDef> longer = Activate(Rarity::Rare, 60);
    EXPECT_EQ(Potions().GetBuffDef(), longer);
    EXPECT_EQ(ShownTexts(Potions()), "[+2]");
    Deactivate(*longer);
    Deactivate(*rare);
    EXPECT_EQ(Potions().GetBuffDef(), common);
    EXPECT_EQ(ShownTexts(Potions()), "");
    Deactivate(*common);
    EXPECT_EQ(Potions().GetBuffDef(), nullptr);
}

TEST_F(BuffsBar, PlacesColumnsInTheOrderOfTheirKinds)
{
    const Ref<BuffDef> first = Activate(Rarity::Epic, 9, "empowered"), second = Activate(Rarity::Epic, 9, "empowered");
    ActiveBuffBox& area = bar->AddBuffBox({BuffBoxType::Area, "fog"_sym});
    ActiveBuffBox& season = bar->AddBuffBox({BuffBoxType::Seasons, {}});
    // A column is 48 wide with a gap of 4, so columns start at 0, 52, 104 and 156, and the last
    // one ends at 204.
    EXPECT_EQ(season.X(), 52);
    ActiveBuffBox& newest = *bar->FindBuffBox({BuffBoxType::Buff, "empowered"_sym});
    EXPECT_EQ(newest.GetBuffDef(), second);
    EXPECT_EQ(newest.Position(), (Vector2{104, 0}));
    EXPECT_EQ(area.X(), 156);
    EXPECT_EQ(bar->Width(), 204);
    EXPECT_EQ(bar->Height(), 79.68f);
    Deactivate(*second);
    Deactivate(*first);
    EXPECT_EQ(area.X(), 104) << "empty columns take no room";
}

TEST_F(BuffsBar, LetsOnlyOwnersRemoveTheirBoxes)
{
    const BuffBoxKey key{BuffBoxType::Effect, "bell"_sym};
    const auto owner = New<base::Object>();
    bool cleared = false;
    ActiveBuffBox& box = bar->AddBuffBox(key, {}, owner);
    box.OnCleared = Bind(owner, [&cleared] { cleared = true; });
    // Neither a removal that names no owner nor a new Init may take the box or call OnCleared.
    bar->RemoveBuffBox(key);
    bar->Init();
    EXPECT_EQ(bar->FindBuffBox(key), &box);
    EXPECT_FALSE(cleared);
    bar->RemoveBuffBox(&box, owner);
    EXPECT_EQ(bar->FindBuffBox(key), nullptr);
    EXPECT_TRUE(cleared);
}

TEST_F(BuffsBar, StaysEmptyUntilTheFirstReset)
{
    UserData::Instance().StatHandler().Resets = 0;
    bar->Layout();
    EXPECT_EQ(bar->Width(), 0);
    EXPECT_EQ(bar->NumChildren(), 0);
}

TEST_F(BuffsBar, KeepsAnOpenTooltipWhileItsBoxChanges)
{
    ActiveBuffBox& box = bar->AddBuffBox({BuffBoxType::Effect, "bell"_sym});
    const auto show = [&box](std::string_view description) { box.Init(0, "Bell", description, {}, {}, {}, true); };
    // A caret in the description becomes a line break in the tooltip.
    show("One^two");
    EXPECT_FALSE(box.TooltipShowing());
    box.OnMouseEnter();
    EXPECT_NE(ShownTexts(*root).find("One\ntwo"), std::string::npos);
    // Init on a box with an open tooltip must change the words in place and not close it.
    show("Three");
    EXPECT_TRUE(box.TooltipShowing());
    EXPECT_NE(ShownTexts(*root).find("Three"), std::string::npos);
    bar->RemoveBuffBox(&box);
    EXPECT_FALSE(box.TooltipShowing());
}

TEST_F(BuffsBar, TakesTheTooltipOfTheAutomationAway)
{
    engine::DialogManager::Instance().SetOverLayer(*root);
    const auto core = New<TikkorCoreData>();
    ActiveBuffBox& box = bar->AddBuffBox({BuffBoxType::TikkorAuto, "1"_sym});
    box.Init(*core);
    // Init(core) puts the automation last among the children, and this index depends on that.
    const engine::Drawable& automation = *box.getChildAt(box.NumChildren() - 1);
    automation.getChildAt(0)->Events().FireMouseOver();
    EXPECT_NE(ShownTexts(*root).find("Current Tikkor Automation Setup"), std::string::npos);
    // No event tells that the mouse has left, so the removal itself has to take the tooltip down.
    bar->RemoveBuffBox(&box);
    EXPECT_EQ(ShownTexts(*root).find("Current Tikkor Automation Setup"), std::string::npos);
}
