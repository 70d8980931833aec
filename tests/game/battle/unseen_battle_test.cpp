#include "base/log.h"
#include "base/singleton.h"
#include "tests/support/battle/battle_runner.h"

#include <gtest/gtest.h>

namespace
{

// What happens, without the gold: it counts when it has flown to its counter, and that takes no time if nobody looks.
std::string Played(bool watched)
{
    std::string log;
    {
        BattleRunner battle;
        battle.UseDemoContent();
        BattleRunner::Start start{.watched = watched};
        for (std::int32_t id = 1001; id <= 1010; ++id)
            start.heroes.push_back({.id = id, .level = 3});
        battle.Begin(start);
        battle.Run(120);
        log = battle.TakeLog();
    }
    base::Log::TakeWarnings(); // there are no pictures
    base::AnySingleton::DropAll();
    base::Object::Sweep();
    return log;
}

}

TEST(UnseenBattle, IsTheSameAsWatched)
{
    const std::string seen = Played(true), unseen = Played(false);
    if (const char* folder = std::getenv("OSTVARS_LOGS"))
        for (const auto& [name, text] : {std::pair("seen", &seen), std::pair("unseen", &unseen)})
            if (std::FILE* file = std::fopen((std::string(folder) + "/" + name).c_str(), "w")) {
                std::fwrite(text->data(), 1, text->size(), file);
                std::fclose(file);
            }
    EXPECT_EQ(seen, unseen);
}
