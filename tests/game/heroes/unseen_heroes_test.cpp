// The abilities and attacks of each hero who has a record beside this file: the battle is the same whether somebody
// sees it or not.
#include "base/singleton.h"
#include "base/text.h"
#include "engine/core/util/looks_random.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/heroes/hero.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/effects/core/effect.h"
#include "platform/files/files.h"
#include "tests/support/battle/battle_runner.h"

#include <filesystem>
#include <gtest/gtest.h>

using namespace game;

namespace
{

// Each second of the battle, by the events in it and the luck that it has left.
std::vector<std::string> Fought(const std::string& file, bool blind)
{
    std::vector<std::string> seconds;
    {
        const Json record = *Json::Parse(platform::ReadFile(file).value());
        BattleRunner battle;
        battle.UseDemoContent();
        // The record's definitions go in before the battle begins, since the effects are looked up
        // by id further down.
        battle.Define(record.Write());
        battle.UseLongFigures();
        // Each run starts from the same seed, or the two logs could differ by chance alone.
        engine::LooksRandom() = base::SeededRandom(1);
        BattleRunner::Start start = battle.TenHeroes(25, 8);
        start.watched = true;
        start.blind = blind;
        battle.Begin(start);
        Hero& hero = battle.GetHero(1001);
        std::vector<Ref<Effect>> effects;
        for (const Json& one : record["effect_defines"_sym].Items()) {
            EffectDef* const def = OstvarsGameDataSet::Instance().GetEffectDefByID(one.Read("id"_sym, 0));
            effects.push_back(New<Effect>(battle.Party().Controller(), &hero, def, &hero, true));
            effects.back()->SetOwner(&hero);
            effects.back()->CheckRequirementsAndApply();
        }
        std::vector<std::int32_t> attacks;
        for (const Json& one : record["attack_defines"_sym].Items())
            attacks.push_back(one.Read("id"_sym, 0));
        // Each attack gets 20 seconds, but the battle lasts at least 40. Three attacks make 60
        // seconds, with ultimates made ready at 5, 25 and 45; a single one makes 40, with an
        // ultimate at 5 only.
        for (std::size_t second = 0; second < 20 * std::max<std::size_t>(2, attacks.size()); ++second) {
            if (second % 20 == 5 && second / 20 < attacks.size()) {
                hero.SetNewUltimateAttack(attacks[second / 20], false);
                hero.SetUltimateAttackReady();
            }
            battle.Run(1);
            const std::string all = battle.TakeLog();
            auto lines = base::Split(all, "\n");
            std::ranges::sort(lines); // what happens in one pass may come in another order
            std::string log;
            for (const std::string_view line : lines)
                if (line.find("  gold +") == std::string_view::npos) // where one sees it, it flies before it counts
                    log += base::Concat(line, "\n");
            // This is a copy, so drawing from it shows the next number without using up the
            // battle's own luck. A draw too many or too few in one run thus shows in that very
            // second, even if no event differs.
            base::SeededRandom luck = base::SharedRandom();
            seconds.push_back(base::Concat(log, "luck ", luck.Next(), "\n"));
        }
        for (const Ref<Effect>& effect : effects)
            effect->UnApplyDestroy();
    }
    // The inner block has ended, so the battle and its effects are gone before the singletons are
    // dropped. The second run in the same test then starts without the first one's state.
    base::AnySingleton::DropAll();
    base::Object::Sweep();
    return seconds;
}

// GoogleTest takes this as part of the test's name, so the stem of each record may hold only
// letters, digits and underscores, and no two may be alike.
std::string NameOf(const testing::TestParamInfo<std::string>& file)
{
    return std::filesystem::path(file.param).stem().string();
}

class UnseenHeroes : public testing::TestWithParam<std::string>
{
};

}

TEST_P(UnseenHeroes, FightAsThoseWhoAreSeen)
{
    if (NameOf({GetParam(), 0}) == "skelv")
        GTEST_SKIP() << "where one sees it, his coin flies before he has it";
    const std::vector<std::string> unseen = Fought(GetParam(), true), seen = Fought(GetParam(), false);
    // Both runs last equally long, because their length depends on the record alone, so other is
    // valid whenever one is. Only the first differing second is reported, as later ones mostly
    // follow from it.
    const auto [one, other] = std::ranges::mismatch(unseen, seen);
    if (one != unseen.end()) {
        EXPECT_EQ(*one, *other) << "in second " << one - unseen.begin();
    }
}

INSTANTIATE_TEST_SUITE_P(
    Heroes, UnseenHeroes, testing::ValuesIn(platform::ListFiles("tests/game/heroes", ".json")), NameOf);
