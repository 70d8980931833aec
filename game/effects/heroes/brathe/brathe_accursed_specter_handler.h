#pragma once

#include "game/effects/heroes/brathe/brathe_curse_handler.h"

namespace game
{

// Hexed monsters leave a specter when they die. It drifts over the field for good, and monsters near it are weaker.
class BratheAccursedSpecterHandler : public BratheCurseHandler
{
public:
    BratheAccursedSpecterHandler();
    std::int32_t SpawnedSpectersCount() const;
    std::int32_t GetSpecterDebuffStacks(const Monster&) const; // the number of specters near the monster
    void RushSpecters(Vector2 towards); // they stop before they are there
    void RushSpectersUlt(Vector2 center); // they end in a ring around it
    // Hexes monsters near the specters that are near a dead one.
    void SpreadHexes(const Monster& dead, std::int32_t count);

protected:
    void AddEffect() override;
    void RemoveEffect() override;

private:
    class Specter;

    void MonsterKilled(ActiveCampaignData&, Monster&);
    void DropSurplus();
    void Update(float elapsed);
    void UpdateDebuff(Monster&);

    std::vector<Ref<Specter>> specters; // the oldest first
};

}
