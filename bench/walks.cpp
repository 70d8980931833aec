// One adventure after the other, with the account that one has by then: favor is spent on blessings and gems on chests.
// Prints how long each took, where it stood still, and what it left.
//
//     bench_walks [SEED [ADVENTURE…]]     without ADVENTURE the first weeks of a player; 9001 is one, 9001.2 the same
//                                         for the second patron
//     bench_walks SEED walls              how long the first road's area 75 takes, and what leads round its walls
#include "base/number.h"
#include "base/text.h"
#include "playserver/adventures.h"
#include "playserver/details.h"
#include "playserver/patrons.h"
#include "playserver/rewards.h"
#include "tests/support/battle/account_walk.h"

#include <cstdio>

using namespace playserver;

namespace
{

constexpr std::int32_t mostWalks = 10;
constexpr std::int64_t theParty = 1;
constexpr std::int64_t firstAdventure = 9001, silverChest = 1, fenn = 1012;

Outcome Begin(std::int32_t seed, World& world, Account& account, const Json& adventure, const Way& way)
{
    if (account.parties.front().Adventure() != NumberOf(adventure, "id"_sym))
        BeginAdventure(world, account, account.parties.front(), adventure);
    return Walk(seed, world, account, theParty, way);
}

// Whether it was completed; whoever stands still for too long goes home, and has more favor the next time.
bool Play(std::int32_t seed, World& world, Account& account, const Json& adventure, std::int64_t patron)
{
    account.parties.front().details.Set("current_patron_id"_sym, patron);
    const Outcome run = Begin(seed, world, account, adventure, {.goal = GoalOf(adventure, patron)});
    const Return home = GoHome(world, account, theParty);
    const std::int32_t chests = SpendGems(world, account);
    std::printf("%5lld.%lld %-32s %4d min  area %3d  %3d defeats  +%.0f favor  %3d chests  bosses%s s%s%s\n",
        (long long)(NumberOf(adventure, "id"_sym)), (long long)(patron),
        adventure.Read("name"_sym, std::string()).c_str(), run.seconds / 60, run.area, run.defeats, home.favor, chests,
        run.bosses.c_str(), run.walls.empty() ? "" : " stood still at", run.walls.c_str());
    return home.isCompleted;
}

// An adventure, and for which patron: "9001.2" is the first one for the second patron.
struct Errand {
    explicit Errand(double written)
        : adventure(std::int64_t(written)),
          patron(std::llround((written - double(adventure)) * 10))
    {
    }

    std::int64_t adventure, patron;
};

void GoRoundWalls(std::int32_t seed, World& world)
{
    constexpr std::int32_t goal = 75, hours = 4;
    const Json& road = world.definitions.Find("adventure", firstAdventure);
    const auto tell = [&](std::string_view how, Account account, const Way& way) {
        const Outcome run = Begin(seed, world, account, road, way);
        std::printf("%-48s %3d min, %2d defeats%s%s\n", std::string(how).c_str(), run.seconds / 60, run.defeats,
            run.walls.empty() ? "" : ", stood still at", run.walls.c_str());
        return account;
    };
    const Account fresh = NewAccount(world, "bench");
    const Way waiting{.goal = goal, .patience = hours * 3600};
    Way way = waiting;
    tell("buys and waits", fresh, way);
    way.specializations = Specializations::ForAll;
    tell("specializations that help everybody", fresh, way);
    way = waiting;
    way.preferred = fenn;
    Account other = fresh;
    FindRecord(At(other.details, "heroes"_sym), "hero_id"_sym, fenn)->Set("owned"_sym, 1);
    tell("Fenn in Tamsin's seat", std::move(other), way);
    other = fresh;
    ChestCount(other, silverChest) = 20;
    SpendGems(world, other);
    tell("equipment from 20 silver chests", std::move(other), waiting);
    way = waiting;
    way.patience = 10 * 60;
    other = tell("goes home after ten minutes before a wall", fresh, way);
    GoHome(world, other, theParty);
    tell("and walks again, with what that brought", std::move(other), waiting);
}

}

int main(int count, char** arguments)
{
    std::setbuf(stdout, nullptr);
    count = int(std::find_if(arguments, arguments + count, // tools/bench adds switches for other benchmarks
                    [](std::string_view argument) { return argument.starts_with("--"); })
        - arguments);
    const std::int32_t seed = count > 1 ? std::int32_t(base::ParseReal(arguments[1]).value_or(42)) : 42;
    const std::string_view mode = count > 2 ? arguments[2] : "";
    World world;
    std::string error;
    if (!world.definitions.Load("content/tables", error) || !world.hidden.Load("content/tables/server", error)) {
        std::printf("%s\n", error.c_str());
        return 1;
    }
    if (mode == "walls") {
        GoRoundWalls(seed, world);
        return 0;
    }
    std::vector<double> adventures{firstAdventure, 9002, 9401, 9003, 912, 9101, 9111, 9001.1};
    if (count > 2)
        adventures.clear();
    for (int i = 2; i < count; ++i)
        adventures.push_back(base::ParseReal(arguments[i]).value_or(0));
    Account account = NewAccount(world, "bench");
    for (const double one : adventures) {
        const Errand errand(one);
        const Json& adventure = world.definitions.Find("adventure", errand.adventure);
        if (errand.patron > 0 && !IsUnlocked(account, errand.patron)) {
            std::printf("patron %lld isn't won over by then\n", (long long)(errand.patron));
            continue;
        }
        for (std::int32_t walk = 0; walk < mostWalks && !Play(seed + walk, world, account, adventure, errand.patron);
            ++walk) { }
    }
}
