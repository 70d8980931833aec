#pragma once

#include "engine/core/simple_timer.h"
#include "game/battle/monsters/monster_generator.h"
#include "game/names.h"

namespace game
{

// Picks one of several waves, waits as long as that one says, and picks again.
class TimedOptionMonsterGenerator : public MonsterGenerator
{
public:
    explicit TimedOptionMonsterGenerator(const Json&);

protected:
    void ActivateInternal() override;
    void DeactivateInternal() override { waitTimer.Stop(); }

private:
    struct Option {
        Option(const Json&, const Json& sharedProperties);

        std::vector<std::int32_t> MonsterIDs;
        float Cooldown;
        double Weight;
        std::pair<std::int32_t, std::int32_t> Number; // of monsters: at least, at most
        Json Properties;
    };
    void PickNewWave();
    void SpawnWave(const Option&);
    bool ShouldTimerRun() const;

    std::vector<Option> options;
    std::optional<Option> firstWave;
    engine::SimpleTimer waitTimer;
};

}
