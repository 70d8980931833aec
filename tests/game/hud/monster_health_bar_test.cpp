/*
 * Reads back what a monster's health bar draws: the widths of its fills, the count of stacked
 * bars, the name tag and the shields on its parts. The fixture registers plain graphics under a
 * set of names, then hangs one bar below the root. Tests call Init for the maximum and the kind of
 * bar, then SetHealth, and compare the tree of drawables with expected values. Where a change
 * takes time, Run lets the game go on before the next look.
 */
#include "game/hud/monster_health_bar.h"

#include "base/text.h"
#include "engine/display/graphic_factory.h"
#include "game/defs/battle/monster_def.h"
#include "game/hud/health_bar_fill.h"
#include "tests/game/battle/battle_world.h"
#include "tests/game/hud/shown_texts.h"

using namespace game;

class HealthBars : public BattleWorld
{
protected:
    HealthBars()
    {
        engine::GraphicFactory& factory = engine::GraphicFactory::Instance();
        for (const char* name : {"HealthBarBG", "HealthBarRed", "HealthBarRedLight", "HealthBarYellow",
                 "HealthBarYellowLight", "HealthBarCounter", "HealthBarCounterBG", "line", "shield"}) {
            const auto graphic = New<engine::GraphicDef>();
            graphic->SetName(name);
            for (int sequence = 0; sequence < 3; ++sequence) {
                graphic->Sequences.push_back(New<engine::SpriteSequenceDef>());
                for (int frame = 0; frame < 3; ++frame)
                    graphic->Sequences.back()->AddFrame(-1, {}, {0, 1, 1, 1}, {0, 0, 40, 10}, 1);
            }
            factory.AddGraphicDef(graphic);
            // The sequences are made by hand above, so the graphic counts as loaded with no file
            // read for it.
            graphic->SetLoaded();
        }
        bar = New<MonsterHealthBar>();
        root->addChild(bar);
    }

    // Widths of the fills, the lowest bar first, each with its light one.
    std::string Fills(const engine::Drawable& node) const
    {
        // Goes through the tree depth first and writes a number and a space for a fill, so
        // counting spaces counts fills. A hidden fill reads 0, while a tree without fills gives an
        // empty string.
        std::string widths;
        for (engine::Drawable* child : node.GetAllChildren()) {
            if (dynamic_cast<HealthBarFill*>(child))
                widths += base::Concat(child->Visible() ? std::lround(child->GetBounds().width) : 0, " ");
            widths += Fills(*child);
        }
        return widths;
    }
    std::string Fills() const { return Fills(*bar); }

    Ref<MonsterHealthBar> bar;
};

TEST_F(HealthBars, LieOnEachOtherAndAreEmptiedFromTheTop)
{
    bar->Init(nullptr, 1000, {}, nullptr, 3);
    EXPECT_EQ(Fills(), "") << "hidden until somebody strikes";
    // Three bars share the 1000. At 500 there are 1.5 bars left: the lowest is full, the middle
    // one half full at 43, the top one empty. At 100 it is 0.3 of a bar, 25.8, rounded to 26.
    // Below zero counts as zero.
    const struct {
        double health;
        const char* fills;
    } cases[]
        = {{1000, "86 86 86 86 86 86 "}, {500, "86 86 43 43 0 0 "}, {100, "26 26 0 0 0 0 "}, {-5, "0 0 0 0 0 0 "}};
    for (const auto& [health, fills] : cases) {
        bar->SetHealth(health, false, true);
        EXPECT_EQ(Fills(), fills) << health;
    }
    EXPECT_EQ(bar->Health(), Quad(0));
}

TEST_F(HealthBars, CountThoseThatAreLeft)
{
    // 900 of 1000 is 2.7 of three bars, so with a counter of 1 two are left below the top one.
    // With 0 the number is one lower, and a number of zero isn't written.
    const struct {
        std::int32_t counter;
        double health;
        const char* shown;
    } cases[] = {{1, 900, "[2]"}, {1, 500, "[1]"}, {1, 100, ""}, {0, 900, "[1]"}, {0, 500, ""}};
    for (const auto& [counter, health, shown] : cases) {
        bar->Init(nullptr, 1000, {}, nullptr, 3, nullptr, counter);
        bar->HideName();
        bar->SetHealth(health, false, true);
        EXPECT_EQ(ShownTexts(*bar), shown) << counter << " " << health;
    }
}

TEST_F(HealthBars, KeepTheNameWhenThePointerLeaves)
{
    const auto crab = New<MonsterDef>();
    crab->Name = "Crab";
    crab->Level = 7;
    bar->Init(crab, 100);
    // Goes by a node's own alpha, since the tag fades and ShownTexts looks at visibility only.
    // Texts are joined without brackets, so the name runs into the hit points below.
    const auto seen = [](const auto& seen, const engine::Drawable& node) -> std::string {
        std::string texts = node.Alpha() > 0 ? node.Text() : "";
        for (const engine::Drawable* const child : node.GetAllChildren())
            texts += seen(seen, *child);
        return texts;
    };
    EXPECT_EQ(seen(seen, *bar), "Crab Lvl 7");
    bar->FadeTag(true);
    Run(1);
    EXPECT_EQ(seen(seen, *bar), "Crab Lvl 7100 / 100 HP");
    bar->FadeTag(false);
    Run(1);
    EXPECT_EQ(seen(seen, *bar), "Crab Lvl 7");
}

TEST_F(HealthBars, ShowWhatWasJustLost)
{
    bar->Init(nullptr, 100);
    bar->SetHealth(50, true, true);
    // The first of the pair lags behind: it stays at 86 while the second drops to 43, and has
    // caught up a second later.
    EXPECT_EQ(Fills(), "86 43 ");
    Run(1);
    EXPECT_EQ(Fills(), "43 43 ");
    bar->SetHealth(100, true, true); // rising takes no time
    EXPECT_EQ(Fills(), "86 86 ");
}

TEST_F(HealthBars, HaveTheirShieldOnTheLastPartThatIsLeft)
{
    const ChunkInfo armor{.Separator = {"line", 6, 11}, .NumChunks = 7, .OverlayClip = "shield"};
    bar->Init(nullptr, 1000, {}, &armor);
    const auto places = [this](std::string_view graphic) {
        std::vector<float> found;
        const auto search = [&](const auto& next, engine::Drawable& node) -> void {
            if (node.GraphicName() == graphic)
                found.push_back(node.X());
            for (engine::Drawable* const child : node.GetAllChildren())
                next(next, *child);
        };
        search(search, *bar);
        return found;
    };
    // Health stops exactly at the end of a part. With 6 of 7 left there are six lines, and the
    // shield must lie between the last two. With one left no line comes before it, and the check
    // ends before left - 2 could wrap round.
    for (std::size_t left = 6; left > 0; --left) {
        bar->SetHealth(Quad(1000) * double(left) / 7, false, true);
        const std::vector<float> lines = places("line"), shields = places("shield");
        ASSERT_EQ(lines.size(), left);
        ASSERT_EQ(shields.size(), 1u);
        EXPECT_LT(shields[0], lines[left - 1]);
        EXPECT_TRUE(left == 1 || shields[0] > lines[left - 2]) << left;
    }
}

TEST_F(HealthBars, EndExactlyBetweenTheirParts)
{
    const ChunkInfo hits{.Separator = {"line", 0, 9}};
    for (const int health : {1, 2, 10}) {
        bar->Init(nullptr, health, {}, &hits);
        EXPECT_EQ(bar->BarWidth(), 96);
    }
    bar->SetHealth(1, false, true);
    EXPECT_EQ(Fills(), "10 10 ");
    bar->SetMaxHealth(1e12, 1e12); // of more hits than there are pixels
    bar->SetHealth(0, false, true);
    EXPECT_EQ(Fills(), "0 0 ");
    // Far more bars are asked for than can be drawn: 40 are made, with two fills each.
    bar->Init(nullptr, 1e9, {}, &hits, 1 << 30);
    bar->SetHealth(1e9, false, true);
    EXPECT_EQ(std::ranges::count(Fills(), ' '), 2 * 40);
    const ChunkInfo armor{.Separator = {"line", 6, 11}, .NumChunks = 20, .OverlayClip = "shield"};
    bar->Init(nullptr, 1000, {}, &armor);
    EXPECT_GT(bar->BarWidth(), 300) << "every part has its room";
    // Leaves 4 of the 20 parts, so 16 go in one blow.
    bar->SetHealth(200, true, true); // breaks shields
    Run(3);
    EXPECT_EQ(bar->Health(), Quad(200));
}
