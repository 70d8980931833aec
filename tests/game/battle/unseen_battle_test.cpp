#include "base/singleton.h"
#include "base/text.h"
#include "engine/core/util/looks_random.h"
#include "tests/support/battle/battle_runner.h"

#include <gtest/gtest.h>

namespace
{

// The log of four minutes, and each second whether something drew from the battle's luck besides. Gold isn't in it:
// where one sees it, it flies before it counts.
std::string Fought(bool blind)
{
    std::string log;
    {
        BattleRunner battle;
        battle.UseDemoContent();
        engine::LooksRandom() = base::SeededRandom(1); // what shows decides which of two timers comes first in a pass
        battle.Begin({.heroes = {{.id = 1001, .level = 12}, {.id = 1002, .level = 9}, {.id = 1004, .level = 9}},
            .area = 3,
            .watched = true,
            .blind = blind});
        for (int second = 0; second < 240; ++second) {
            battle.Run(1);
            base::SeededRandom luck = base::SharedRandom();
            battle.Log(base::Concat("luck ", luck.Next()));
        }
        const std::string all = battle.TakeLog();
        auto lines = base::Split(all, "\n");
        std::ranges::sort(lines); // by time: what happens in one pass may come in another order
        for (const std::string_view line : lines)
            if (line.find("  gold +") == std::string_view::npos)
                log += base::Concat(line, "\n");
    }
    base::AnySingleton::DropAll();
    base::Object::Sweep();
    return log;
}

}

TEST(UnseenBattle, IsTheSameAsAWatchedOne)
{
    const std::string unseen = Fought(true);
    EXPECT_NE(unseen.find(" loses "), std::string::npos);
    EXPECT_EQ(unseen, Fought(false));
}
