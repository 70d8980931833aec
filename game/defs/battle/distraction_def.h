/*
 * Describes a distraction: how it moves, spawns and stays clickable, and which rewards it can pay.
 * DistractionDef is filled from a record by ReadData, and its query methods then work on the
 * stored ranges, AdditionalProperties and Rewards.
 */
#pragma once

#include "engine/data/data_def.h"
#include "game/defs/forward.h"
#include "game/names.h"

namespace game
{

enum class DistractionType { Flying, Background };

enum class PathType { RegularBird, FastBird, RegularGround, FastGround };

enum class DistractionRewardType { Monster, Gold, Undefined };

struct DistractionProperties {
    // 2147483647 seconds is about 68 years, so a time set to this is not reached in play, yet it
    // stays a finite number.
    static constexpr double never = std::numeric_limits<std::int32_t>::max();

    std::int32_t MinSpeed = 250;
    std::int32_t MaxSpeed = 800;
    std::int32_t MinSpawnTime = 5;
    std::int32_t MaxSpawnTime = 30;
    std::int32_t ChanceOfSpawning = 0; // percent
    // Empty braces pick the enumerator with value 0, here RegularBird.
    PathType Path{};
    float StopTime = 0.5f; // seconds, like the times below
    bool DieInstantly = false;
    Vector2 GooberOffset;
    Vector2 ClickOffset;
    double ClickableTime = never;
    double SecondsForDeactiveToActive = never;
};

class DistractionReward
{
public:
    // Starts as Monster, the enumerator with value 0, and not as Undefined.
    DistractionRewardType RewardType{};
    std::int32_t Odds = 0;
    std::int32_t MinNumberOfGoobers = 0;
    std::int32_t MaxNumberOfGoobers = 0;
    std::vector<std::int32_t> Monster_IDs;
    double Min = 0;
    double Max = 0;
    std::int32_t GetRandomGooberAmount(double draw = -1) const;
    double GetRandomDouble(double draw = -1) const;
    std::int32_t GetRandomInt(double draw = -1) const;
};

class DistractionDef : public engine::DataDef
{
public:
    void ReadData(const Json& record) override;
    std::string Name;
    std::int32_t Graphic_id = 0;
    DistractionType Type{};
    bool IsMoving() const;
    std::int32_t GetNextSpawnTime() const; // seconds
    bool ShouldSpawn() const;
    // `draw` (0 to 1) picks from the range; a negative one picks at random. So do the draws of the rewards.
    std::int32_t GetSpeed(double draw, float minModifier, float maxModifier) const;
    DistractionProperties AdditionalProperties;
    std::vector<DistractionReward> Rewards;
    DistractionReward GetReward() const;
    // Needs no def, so it can choose from a list held elsewhere; the span doesn't own the rewards.
    static DistractionReward GetReward(std::span<const DistractionReward>);
};

}
