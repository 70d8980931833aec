#pragma once

#include "base/json.h"
#include "base/random.h"
#include "base/scoped.h"
#include "engine/display/node/drawable.h"

#include <gtest/gtest.h>

// A small world for tests of the battle, without a window. Time passes only in Run, random numbers repeat themselves,
// and what happens is written into a log that is compared with a stored file.
//
//     TEST_F(BattleWorld, TimersTick)
//     {
//         timer.Start(1, Bind<&Test::Tick>(this)); // calls Log("tick")
//         Run(3);
//         ExpectLog(); // tests/game/battle/stored/BattleWorld.TimersTick.txt
//     }
class BattleWorld : public testing::Test
{
protected:
    BattleWorld();
    ~BattleWorld() override;

    // In passes of so many seconds of game time; nothing is drawn. A catch-up has steps of 0.2.
    void Run(double seconds, double step = 0.1);
    double Now() const; // seconds since the world began

    void Log(std::string_view what); // adds a line with the time
    // Compares the log since the last call with its stored file, see ExpectStored.
    void ExpectLog(std::string_view name = {});

    // Records in the server's form, read on top of definitions.json: what a record lacks stays as it is there.
    // Define(R"({"hero_defines": [{"id": 1001, "base_damage": 20}]})")
    void Define(std::string_view tables);
    const base::Json& Definitions() const { return definitions; }
    // Reads these tables into the game's definitions, or all that there are.
    void LoadDefinitions(std::initializer_list<base::Symbol> tables = {});
    const base::Json& Definition(base::Symbol table, std::int32_t id) const; // fails the test when there is none

    base::Ref<engine::Drawable> root; // of the display tree

private:
    void MakeGraphics();

    const base::Scoped<base::SeededRandom> luck;
    const base::Scoped<base::SeededRandom> engineLuck;
    base::Json definitions;
    std::string log;
};
