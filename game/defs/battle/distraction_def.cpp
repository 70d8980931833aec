/*
 * Reads distractions and their rewards from JSON and makes the random choices about them: whether
 * and when one appears, how fast it moves, and what it gives. The choices use LooksRandom, apart
 * from the battle's own luck. Several methods take a draw: a value from 0 to 1 fixes the result,
 * while a negative one asks for a random number.
 */
#include "game/defs/battle/distraction_def.h"

#include "base/log.h"
#include "engine/core/util/looks_random.h"
#include "game/defs/field_reader.h"

namespace game
{

namespace
{

// Their luck is not the battle's: distractions come only where somebody might see them.
std::int32_t GetRandom(std::int32_t from, std::int32_t below)
{
    // The upper bound is left out of the results. An empty or reversed range gives its start, so
    // GetRandom(4, 4) is 4 and Next is not asked.
    return below > from ? engine::LooksRandom().Next(from, below) : from;
}

double Drawn(double draw)
{
    return draw < 0 ? engine::LooksRandom().NextDouble() : draw;
}

DistractionProperties ReadDistractionProperties(const Json& record)
{
    DistractionProperties properties;
    const FieldReader read(record);
    read("min_speed"_sym, properties.MinSpeed);
    read("max_speed"_sym, properties.MaxSpeed);
    read("goober_offset_x"_sym, properties.GooberOffset.x);
    read("goober_offset_y"_sym, properties.GooberOffset.y);
    read("click_offset_x"_sym, properties.ClickOffset.x);
    read("click_offset_y"_sym, properties.ClickOffset.y);
    read("deactive_to_active"_sym, properties.SecondsForDeactiveToActive);
    read("clickable_time"_sym, properties.ClickableTime);
    read("chance_of_spawning"_sym, properties.ChanceOfSpawning);
    read("max_spawn_time"_sym, properties.MaxSpawnTime);
    read("min_spawn_time"_sym, properties.MinSpawnTime);
    properties.Path = static_cast<PathType>(SafeRead::Int(record, "path"_sym));
    // The record gives hundredths, so the default of 50 becomes 0.5.
    properties.StopTime = float(SafeRead::Int(record, "stop_time"_sym, 50)) / 100;
    read("die_instantly"_sym, properties.DieInstantly);
    return properties;
}

DistractionReward ReadReward(const Json& record)
{
    DistractionReward reward;
    const Symbol type = SafeRead::GetSymbol(record, "reward"_sym);
    // Words other than these two, or none, give Undefined.
    reward.RewardType = type == "spawn_monster"_sym ? DistractionRewardType::Monster
        : type == "gold_multiple"_sym               ? DistractionRewardType::Gold
                                                    : DistractionRewardType::Undefined;
    reward.Odds = SafeRead::Int(record, "odds"_sym);
    reward.Monster_IDs = SafeRead::ListInt(record, "monster_ids"_sym);
    reward.Min = SafeRead::Double(record, "min"_sym);
    reward.Max = SafeRead::Double(record, "max"_sym);
    reward.MinNumberOfGoobers = SafeRead::Int(record, "min_goobers"_sym, 1);
    reward.MaxNumberOfGoobers = SafeRead::Int(record, "max_goobers"_sym, 12);
    return reward;
}

}

void DistractionDef::ReadData(const Json& record)
{
    const FieldReader read(record);
    read("distraction_id"_sym, ID);
    read("name"_sym, Name);
    read("graphic_id"_sym, Graphic_id);
    const std::int32_t type = SafeRead::Int(record, "type"_sym, static_cast<std::int32_t>(Type));
    // Another number is logged and leaves Type as it was. A missing key passes this test with the
    // current type, which is the default above.
    if (type == 0 || type == 1)
        Type = static_cast<DistractionType>(type);
    else
        base::Log::Error("Value of Distraction Def Type is not valid");
    Rewards.clear();
    for (const Json& reward : SafeRead::ListObject(record, "rewards"_sym))
        Rewards.push_back(ReadReward(reward));
    // Read into a new object, so keys missing here fall back to the defaults of
    // DistractionProperties and not to values read earlier.
    AdditionalProperties = ReadDistractionProperties(record["properties"_sym]);
}

bool DistractionDef::IsMoving() const
{
    // One of the two above 0 is enough.
    return AdditionalProperties.MinSpeed > 0 || AdditionalProperties.MaxSpeed > 0;
}

std::int32_t DistractionDef::GetNextSpawnTime() const
{
    // MaxSpawnTime itself does not come up unless it equals MinSpawnTime.
    return GetRandom(AdditionalProperties.MinSpawnTime, AdditionalProperties.MaxSpawnTime);
}

bool DistractionDef::ShouldSpawn() const
{
    // The draw runs from 0 to 99, so the chance is in percent: 25 lets 25 of 100 draws pass, 0
    // none and 100 all.
    return GetRandom(0, 100) < AdditionalProperties.ChanceOfSpawning;
}

// The modifiers cut a share of the range off its lower and upper end. Speeds of 100 to 200 with
// 0.25 for both leave 125 to 175, where a draw of 0.5 gives 150. A random speed stays below the
// upper end, and fractions are cut off.
std::int32_t DistractionDef::GetSpeed(double draw, float minModifier, float maxModifier) const
{
    const auto least = static_cast<float>(AdditionalProperties.MinSpeed),
               most = static_cast<float>(AdditionalProperties.MaxSpeed);
    const auto low = static_cast<std::int32_t>(least + (most - least) * minModifier),
               high = static_cast<std::int32_t>(most - (most - least) * maxModifier);
    return draw < 0 ? GetRandom(low, high) : static_cast<std::int32_t>(low + (high - low) * draw);
}

DistractionReward DistractionDef::GetReward() const
{
    return GetReward(Rewards);
}

// Chooses by weight, where Odds are shares of their sum and need not add up to 100. With odds of 3
// and 1 the draw is 0 to 3: 0, 1 and 2 take the first reward, while 3 is reduced to 0 and takes
// the second.
DistractionReward DistractionDef::GetReward(std::span<const DistractionReward> rewards)
{
    std::int32_t sum = 0;
    for (const DistractionReward& reward : rewards)
        sum += reward.Odds;
    std::int32_t left = GetRandom(0, sum);
    for (const DistractionReward& reward : rewards) {
        if (left < reward.Odds)
            return reward;
        left -= reward.Odds;
    }
    // Reached when the list is empty or its odds are all 0; the caller then gets a default reward.
    return {};
}

std::int32_t DistractionReward::GetRandomGooberAmount(double draw) const
{
    // Rounded below and not cut off, so the maximum can be reached by high draws. With 1 to 12 and
    // a draw of 0.5, 5.5 is rounded to the even 6 in the usual rounding mode, which gives 7.
    const auto more = static_cast<float>(Drawn(draw) * (MaxNumberOfGoobers - MinNumberOfGoobers));
    return MinNumberOfGoobers + static_cast<std::int32_t>(std::nearbyint(more));
}

double DistractionReward::GetRandomDouble(double draw) const
{
    return Min + Drawn(draw) * (Max - Min);
}

std::int32_t DistractionReward::GetRandomInt(double draw) const
{
    // The + 1 makes up for the bound that GetRandom leaves out, so 2 to 5 can give 5. A given draw
    // is scaled and cut off instead: 0.5 gives 3.5 and thus 3, and only a draw of 1 reaches 5.
    return draw < 0 ? GetRandom(static_cast<std::int32_t>(Min), static_cast<std::int32_t>(Max) + 1)
                    : static_cast<std::int32_t>(Min + (Max - Min) * draw);
}

}
