// A party that catches up: ten heroes fight their way through an adventure in headless passes. Then the same
// ten with abilities that listen to all that happens.
#include "base/singleton.h"
#include "base/text.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/offline/offline_progress_handler_v2.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/effects/core/effect.h"
#include "platform/files/files.h"
#include "tests/support/battle/battle_runner.h"

#include <cstdio>
#include <ctime>
#include <malloc.h>

using namespace base::literals;

namespace
{

constexpr double step = 0.2;

std::size_t MemoryInUse()
{
    const auto memory = mallinfo2();
    return memory.uordblks + memory.hblkhd; // slabs are large blocks
}

// Processor time, since other programs may keep the machine busy.
double SecondsSince(std::clock_t begin)
{
    return double(std::clock() - begin) / CLOCKS_PER_SEC;
}

using Effects = std::vector<base::Ref<game::Effect>>;

// The records of tests/game/heroes whose abilities have most to listen to.
constexpr std::string_view listeners[]
    = {"ysvel", "sevrith", "tovra", "shorvick", "gharvo", "thosk", "mendoral", "gelvanna", "tuppard", "murrabu"};

std::string Record(std::string_view name)
{
    return platform::ReadFile(base::Concat("tests/game/heroes/", name, ".json")).value();
}

void GainAbilities(game::Hero& hero, const base::Json& record, Effects& effects)
{
    for (const base::Json& ability : record["effect_defines"_sym].Items()) {
        const auto effect = base::New<game::Effect>(hero.Controller(), &hero,
            game::OstvarsGameDataSet::Instance().GetEffectDefByID(ability.Read("id"_sym, 0)), &hero, true);
        effect->SetOwner(&hero);
        effect->CheckRequirementsAndApply();
        effects.push_back(effect);
    }
}

// Returns the effects that must live as long as the party.
Effects Begin(BattleRunner& battle, std::int32_t area, bool listen)
{
    battle.Logs = false;
    battle.UseDemoContent();
    for (const std::string_view name : listeners)
        if (listen)
            battle.Define(Record(name));
    battle.Begin(battle.TenHeroes(400, area));
    Effects effects;
    std::int32_t id = 1001;
    for (const std::string_view name : listeners)
        if (listen)
            GainAbilities(battle.GetHero(id++), *base::Json::Parse(Record(name)), effects);
    return effects;
}

void PlayAnHour(bool listen)
{
    constexpr std::int32_t passes = 18'000;
    constexpr std::int32_t farthest = 105; // beyond what they can beat: there are never more monsters than there
    BattleRunner battle;
    const Effects effects = Begin(battle, farthest, listen);
    battle.Run(300, step); // until everything has been used once
    const std::size_t memory = MemoryInUse();
    const std::clock_t begin = std::clock();
    battle.Run(passes * step, step);
    std::printf("%.0f passes a second%s, up to area %d\n", passes / SecondsSince(begin),
        listen ? " with abilities that listen" : "", battle.Party().GetActiveCampaignData().CurrentAreaID());
    std::printf(
        "memory in use: %zu kB after 5 minutes, %zu kB after an hour more\n", memory / 1024, MemoryInUse() / 1024);
}

// With a catch-up's rules: most areas are skipped, and the time that is left is credited.
void CatchUpANight()
{
    constexpr std::int32_t hours = 8, passesPerFrame = 400;
    BattleRunner battle;
    Begin(battle, 1, false);
    battle.BeginCatchUp(hours * 3600);
    const game::OfflineProgressHandlerV2& handler = *battle.Party().OfflineHandler();
    const std::clock_t begin = std::clock();
    std::int32_t frames = 0;
    for (; handler.OfflineTimeSimulated() < handler.OfflineTimeRequested(); ++frames)
        battle.Run(passesPerFrame * step, step);
    std::printf("%d hours away: %d frames of %d passes in %.2f s, up to area %d\n", hours, frames, passesPerFrame,
        SecondsSince(begin), handler.HighestCompletedArea() + 1);
}

}

int main()
{
    for (const bool listen : {false, true}) {
        PlayAnHour(listen);
        base::AnySingleton::DropAll();
        base::Object::Sweep();
    }
    CatchUpANight();
}
