/*
 * Checks that the test world repeats itself, and that a test's definitions are laid over the
 * world's own before game tables are loaded from them.
 */
#include "tests/game/battle/battle_world.h"

#include "base/clock.h"
#include "base/text.h"
#include "engine/core/simple_timer.h"
#include "game/defs/heroes/attack_def.h"
#include "game/defs/heroes/hero_def.h"
#include "game/defs/ostvars_game_data_set.h"

using namespace base::literals;
using base::Concat;

namespace
{

struct Bell : base::Object {
    std::function<void()> rung;
    engine::SimpleTimer timer;
    void Ring() { rung(); }
};

}

// The same world each time: this log never changes.
TEST_F(BattleWorld, RepeatsItself)
{
    const auto figure = base::New<engine::Drawable>(20001);
    figure->SetStopAtEnd(true);
    root->addChild(figure);
    figure->SetFrameEvent(3, 5, base::Bind(root, [this](engine::Drawable&) { Log("blow"); }));

    const auto bell = base::New<Bell>();
    // The figure is captured by reference, so the bell may ring only while this test body runs.
    bell->rung = [&] {
        // Both the random number and the clock go into the log, so a drift in either shows. A
        // clock of 3725000 is logged as 125, the seconds within its hour.
        Log(Concat("bell ", base::SharedRandom().Next(0, 100), ", clock ", base::Clock::Now() / 1000 % 3600));
        figure->SetSequence(3);
        figure->gotoAndPlay(0);
    };
    bell->timer.Start(1, base::Bind<&Bell::Ring>(bell), engine::Repeat::Loop);
    Run(2.5);
    Log("in larger steps");
    Run(2, 0.2);
    ExpectLog();
}

TEST_F(BattleWorld, ReadsDefinitionsOnTopOfItsOwn)
{
    Define(R"({"hero_defines": [{"id": 1001, "base_damage": 20}, {"id": 1009, "name": "New"}]})");
    EXPECT_EQ(Definition("hero_defines"_sym, 1001).Read("base_damage"_sym, 0), 20);
    // The text above gives no seat, so this 1 comes from the world's own record: records are
    // merged field by field, not replaced.
    EXPECT_EQ(Definition("hero_defines"_sym, 1001).Read("seat_id"_sym, 0), 1);
    EXPECT_EQ(Definition("hero_defines"_sym, 1009).Read("name"_sym, std::string()), "New");
}

TEST_F(BattleWorld, LoadsTheTablesThatATestNeeds)
{
    Define(R"({"hero_defines": [{"id": 1001, "base_damage": 20}]})");
    LoadDefinitions({"hero_defines"_sym, "attack_defines"_sym});
    const game::HeroDef* hero = game::OstvarsGameDataSet::Instance().GetHeroDefByID(1001);
    // Damage grows with level: 20 at the base makes 40 at level 2.
    EXPECT_EQ(hero->GetBaseDPSAtLevel(2), 40);
    EXPECT_EQ(hero->BaseAttack()->Name, "Strike");
    EXPECT_TRUE(hero->UltimateAttack()->IsUltimate());
    // The monster table was not among those loaded, so the lookup finds nothing.
    EXPECT_EQ(game::OstvarsGameDataSet::Instance().GetMonsterDefByID(2001), nullptr);
}
