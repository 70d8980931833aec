/*
 * Checks how texts are taken apart into ToolTipData, how a tip arranges them in sections, and
 * where it stands beside its source. The data is built first, Init lays it out, and Show places
 * the tip under a root; MoveSource and Hide then work on the tip that is shown. The last test runs
 * on the plain scene, without the graphics that the others are given.
 */
#include "base/log.h"
#include "game/defs/items/rarity.h"
#include "game/widgets/colored_game_tool_tip.h"
#include "game/widgets/colored_tool_tip.h"
#include "game/widgets/tool_tip_data.h"
#include "tests/engine/display_scene.h"

namespace game
{

class ToolTips : public DisplayScene
{
protected:
    void SetUp() override
    {
        DisplayScene::SetUp();
        // This size is what tips are kept within: one of 100 x 60 can stand at 300, 240 at the
        // farthest.
        engine::EngineSettings::Instance().ScreenWidth = 400;
        engine::EngineSettings::Instance().ScreenHeight = 300;
        MakeGraphics({"ContainerBox1", "BorderFlair_4", "ToolTip_AboveArrow", "coin", "Icon_General_GoldBG",
            "QuestBar_QuestProgressBorder", "QuestBar_QuestProgressBar"});
    }
};

TEST_F(ToolTips, ListsOfItemsAreReadFromLines)
{
    ToolTipData data;
    // The first line is the title. Plain has no icon, so the two lists differ in length and can't
    // be matched by index: the one icon, coin, belongs to the second text, x. The line with three
    // parts leaves nothing in either list.
    data.BuildFromItemListDescription("Rewards\n99999|Gold\nPlain\ncoin|x\na|b|c");
    EXPECT_EQ(base::Log::TakeWarnings().size(), 1); // no such graphic
    EXPECT_EQ(data.ItemListTitle, "Rewards");
    EXPECT_EQ(data.ItemListIcons, std::vector<std::string>{"coin"});
    EXPECT_EQ(data.ItemListDescs, (std::vector<std::string>{"Plain", "x"}));
}

TEST_F(ToolTips, TiersAreMarkedFromTheReachedOneOn)
{
    const std::vector<std::string> tiers{"a", "b", "c", "d"};
    ToolTipData data;
    // The last argument, 1, begins the marks at index 1, and they run on through index 3. With -1
    // in the second call only index 2 is marked.
    data.BuildFromTieredEffect(tiers, "", 3, {}, true, "", 1);
    EXPECT_EQ(data.TieredEffectString, "a\n{b}\n{c}\n{d}\n");
    data.BuildFromTieredEffect(tiers, "", 2, {}, true, "", -1);
    EXPECT_EQ(data.TieredEffectString, "a\nb\n{c}\nd\n");
    data.LowerDescription = "old";
    data.DescriptionHasHighlight = true;
    // Clear empties the texts but leaves the flag as it was, so an object that is used again
    // carries it on.
    data.Clear();
    EXPECT_EQ(data.TieredEffectString + data.LowerDescription, "");
    EXPECT_TRUE(data.DescriptionHasHighlight);
}

TEST_F(ToolTips, SectionsFollowEachOther)
{
    ToolTipData data;
    data.BuildFrom("Honey", "Sticks to the reins", {}, Rarity::Rare, "Health +33%");
    data.Cost = 12;
    data.UserAmount = 3;
    data.RequiredAmount = 5;
    const auto tip = New<ColoredToolTip>();
    root->addChild(tip);
    // The second round lays out the same tip again; nodes left over from the first would appear
    // twice in texts.
    for (const char* align : {"", "center"}) {
        tip->Init(data, {.textAlignment = align});
        float bottom = 0;
        std::string texts;
        for (const engine::Drawable* node : tip->GetAllChildren())
            if (!node->Text().empty()) {
                EXPECT_GE(node->Y(), bottom - 1) << node->Text();
                bottom = node->Y() + node->TextHeight();
                texts += node->Text() + "; ";
            }
        EXPECT_EQ(texts, "Honey; Rare; Cost 12; Sticks to the reins; Health +33%; ");
        EXPECT_LE(bottom, tip->ToolTipHeight());
    }
    data.Clear();
    data.BuildFrom("Gold");
    tip->Init(data, {});
    EXPECT_LT(tip->ToolTipWidth(), 60);
}

TEST_F(ToolTips, StayOnTheScreenAndPointAtTheirSource)
{
    ToolTipData data;
    data.BuildFrom("Honey", "Sticks to the reins");
    const auto tip = New<ColoredGameToolTip>();
    tip->Init(data, {.width = 100, .height = 60, .showArrow = true});
    const struct {
        Rect source;
        ToolTipPosition position;
        ToolTipAlignment alignment;
        Vector2 place;
    } cases[]{{{100, 100, 40, 20}, ToolTipPosition::Below, ToolTipAlignment::Center, {70, 125}},
        {{100, 100, 40, 20}, ToolTipPosition::Above, ToolTipAlignment::Left, {100, 35}},
        {{100, 100, 40, 20}, ToolTipPosition::Right, ToolTipAlignment::Bottom, {145, 60}},
        {{380, 280, 20, 20}, ToolTipPosition::Right, ToolTipAlignment::Center, {300, 240}},
        {{0, 0, 20, 20}, ToolTipPosition::Above, ToolTipAlignment::Center, {0, 0}}};
    // For the first case x is 100 + 20 - 50 = 70 and y is 100 + 20 + 5 = 125. The fourth would
    // stand at 405, 260 and is pushed back to 300, 240; the fifth would stand at -40, -65 and
    // stops at 0, 0.
    for (const auto& [source, position, alignment, place] : cases) {
        tip->Show(*root, source, position, 5, alignment);
        EXPECT_EQ(tip->Position(), place) << source.x;
    }
    // The source keeps its size of 20 x 20 and the tip its last position, Above: 50 + 10 - 50 = 10
    // and 100 - 60 - 5 = 35.
    tip->MoveSource({50, 100}); // from the left upper corner
    EXPECT_EQ(tip->Position(), Vector2(10, 35));
    EXPECT_TRUE(tip->Active());
    tip->Hide();
    EXPECT_FALSE(tip->HasParent());
}

using ToolTipsWithoutGraphics = DisplayScene;

TEST_F(ToolTipsWithoutGraphics, ShowTheirTexts)
{
    const auto tip = New<ColoredGameToolTip>();
    for (const bool onConsole : {false, true}) {
        engine::EngineSettings::Instance().IsConsole = onConsole;
        ToolTipData data;
        data.BuildFrom("Honey", "Sticks to the reins", 5, Rarity::Rare, "Health");
        data.BuildWithFancyGraphic(77, "Honey");
        tip->Init(data, {.showArrow = true});
        tip->Show(*root, {100, 100, 40, 20}, ToolTipPosition::Below, 5, ToolTipAlignment::Center);
        Pass(0.1f);
        EXPECT_TRUE(tip->Active());
    }
    EXPECT_FALSE(base::Log::TakeWarnings().empty()); // the graphics are missing
}

}
