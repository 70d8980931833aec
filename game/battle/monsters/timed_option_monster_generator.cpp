/*
 * Spawns waves without end, each drawn at random by weight and followed by its own cooldown. On
 * activation the first wave comes if one is given, otherwise a drawn one; from then on the timer
 * of each wave leads to the next draw. The timer runs only while neither the generator nor the
 * game's timers are paused.
 */
#include "game/battle/monsters/timed_option_monster_generator.h"

#include "engine/core/util/utils_random.h"
#include "engine/foundation/safe_read.h"
#include "game/battle/area_level.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/battle/monster_def.h"

namespace game
{

TimedOptionMonsterGenerator::Option::Option(const Json& data, const Json& sharedProperties)
    : MonsterIDs(SafeRead::ListInt(data, "monster_ids"_sym, "monster_id"_sym)),
      Cooldown(SafeRead::Float(data, "cooldown"_sym)),
      Weight(SafeRead::Double(data, "weight"_sym, 1)),
      Number(SafeRead::IntRangeNoTag(data, "number"_sym, 1)),
      Properties(sharedProperties)
{
    // Set after the shared properties were copied, so an option's own value wins under the same
    // key.
    if (const Json::Dictionary* own = data["properties"_sym].AsDictionary())
        for (const auto& [key, value] : *own)
            Properties.Set(key.AsSymbol(), value);
}

TimedOptionMonsterGenerator::TimedOptionMonsterGenerator(const Json& data)
{
    const Json& shared = data["properties"_sym];
    for (const Json* option : SafeRead::ListDictStrObj(data, "options"_sym))
        if (option->AsDictionary())
            options.emplace_back(*option, shared);
    if (data["first_wave"_sym].AsDictionary())
        firstWave.emplace(data["first_wave"_sym], shared);
}

void TimedOptionMonsterGenerator::ActivateInternal()
{
    waitTimer.PlayCondition = Bind<&TimedOptionMonsterGenerator::ShouldTimerRun>(this);
    if (firstWave)
        SpawnWave(*firstWave);
    else
        PickNewWave();
}

bool TimedOptionMonsterGenerator::ShouldTimerRun() const
{
    return !Paused() && gameController->ShouldGameTimersRun();
}

void TimedOptionMonsterGenerator::PickNewWave()
{
    // Without options a first wave stays the only one.
    if (options.empty())
        return;
    double sum = 0;
    for (const Option& option : options)
        sum += option.Weight;
    double rest = sum * engine::Utils::RandomDouble();
    // With weights 1 and 3 and a random value of 0.5, rest starts at 2, falls to 1 and then to −2,
    // so the second option is taken.
    const auto chosen
        = std::ranges::find_if(options, [&](const Option& option) { return (rest -= option.Weight) <= 0; });
    // Rounding may leave rest just above zero after the last option; the first one then steps in.
    SpawnWave(chosen == options.end() ? options.front() : *chosen);
}

void TimedOptionMonsterGenerator::SpawnWave(const Option& option)
{
    if (!option.MonsterIDs.empty()) {
        const std::int32_t least = std::min(option.Number.first, SafeRead::mostAtOnce);
        const std::int32_t most = std::min(option.Number.second, SafeRead::mostAtOnce);
        // The inner max keeps the upper bound above the lower one even if the range was written
        // backwards.
        const std::int32_t count = engine::Utils::GetRandom(least, std::max(least, most) + 1);
        for (std::int32_t i = 0; i < count; ++i)
            SpawnMonster(CreateMonsterDef(option.MonsterIDs, option.Properties), 0.3 * i);
    }
    // Started for an option without monsters too, which so serves as a mere pause.
    waitTimer.Start(option.Cooldown, Bind<&TimedOptionMonsterGenerator::PickNewWave>(this));
}

}
