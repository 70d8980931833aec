#pragma once

#include "tests/support/battle/battle_runner.h"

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
class BattleWorld : public testing::Test, protected BattleRunner
{
protected:
    using BattleRunner::Run; // testing::Test has another

    // Compares the log since the last call with its stored file, see ExpectStored.
    void ExpectLog(std::string_view name = {});
    const base::Json& Definition(base::Symbol table, std::int32_t id) const; // fails the test when there is none
};
