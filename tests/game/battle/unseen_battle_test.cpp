#include "base/singleton.h"
#include "base/text.h"
#include "engine/core/util/looks_random.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/heroes/hero.h"
#include "game/defs/effects/effect_def.h"
#include "game/defs/heroes/attack_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/effects/core/effect.h"
#include "platform/files/files.h"
#include "tests/support/battle/battle_runner.h"

#include <gtest/gtest.h>

#include <filesystem>

using namespace game;

namespace
{

// A demo hero has the abilities of a record in tests/game/heroes, and uses its attacks in turn.
class Guest
{
public:
    explicit Guest(const base::Json& record, const BattleRunner& battle) : hero(battle.GetHero(1001))
    {
        for (const base::Json& one : record["effect_defines"_sym].Items()) {
            EffectDef* const def = OstvarsGameDataSet::Instance().GetEffectDefByID(one.Read("id"_sym, 0));
            abilities.push_back(base::New<Effect>(battle.Party().Controller(), &hero, def, &hero));
            abilities.back()->SetOwner(&hero);
            abilities.back()->CheckRequirementsAndApply();
        }
        for (const base::Json& one : record["attack_defines"_sym].Items())
            attacks.push_back(one.Read("id"_sym, 0));
    }
    ~Guest()
    {
        for (const base::Ref<Effect>& ability : abilities)
            ability->UnApplyDestroy();
    }
    void Attack()
    {
        if (!attacks.empty())
            hero.SetNewUltimateAttack(attacks[used++ % attacks.size()], false);
        hero.SetUltimateAttackReady();
    }

private:
    Hero& hero;
    std::vector<base::Ref<Effect>> abilities;
    std::vector<std::int32_t> attacks;
    std::size_t used = 0;
};

// The log of a battle, and each second whether something drew from its luck besides. Gold isn't in it: where one sees
// it, it flies before it counts.
std::string Fought(bool blind, const base::Json& record = {})
{
    const bool hasGuest = !record.IsNothing();
    std::string log;
    {
        BattleRunner battle;
        battle.UseDemoContent();
        BattleRunner::Start start{
            .heroes = {{.id = 1001, .level = 12}, {.id = 1002, .level = 9}, {.id = 1004, .level = 9}}, .area = 3};
        if (hasGuest) {
            battle.Define(record.Write());
            battle.UseLongFigures();
            start = battle.TenHeroes(40, 3);
        }
        engine::LooksRandom() = base::SeededRandom(1); // what shows decides which of two timers comes first in a pass
        start.watched = true;
        start.blind = blind;
        battle.Begin(start);
        Guest guest(record, battle);
        for (int second = 0; second < (hasGuest ? 60 : 240); ++second) {
            if (hasGuest && second % 12 == 3)
                guest.Attack();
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

struct UnseenHero : testing::TestWithParam<std::string> {
};

std::string NameOf(const std::string& file)
{
    return std::filesystem::path(file).stem().string();
}

std::vector<std::string> Records()
{
    std::vector<std::string> files = platform::ListFiles("tests/game/heroes", ".json");
    std::erase_if(files, [](const std::string& file) { // what they collect flies before it counts, like gold
        const std::string name = NameOf(file);
        return name == "skelv" || name == "wezzo" || name == "zelka";
    });
    return files;
}

}

TEST(UnseenBattle, IsTheSameAsAWatchedOne)
{
    const std::string unseen = Fought(true);
    EXPECT_NE(unseen.find(" loses "), std::string::npos);
    EXPECT_EQ(unseen, Fought(false));
}

TEST_P(UnseenHero, FightsLikeAWatchedOne)
{
    const base::Json record = *base::Json::Parse(platform::ReadFile(GetParam()).value());
    EXPECT_EQ(Fought(true, record), Fought(false, record));
}
INSTANTIATE_TEST_SUITE_P(
    Heroes, UnseenHero, testing::ValuesIn(Records()), [](const auto& file) { return NameOf(file.param); });
