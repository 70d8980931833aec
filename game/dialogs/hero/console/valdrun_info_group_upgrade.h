#pragma once

#include "game/defs/forward.h"
#include "game/names.h"

namespace game
{

// A hero's upgrades that differ in their amounts only, told as one.
class ValdrunInfoGroupUpgrade : public base::Object
{
public:
    explicit ValdrunInfoGroupUpgrade(UpgradeDef& first); // not added yet
    void Add(const UpgradeDef&, bool unlocked);

    const Ref<UpgradeDef> BaseUpgradeDef;
    // One for each effect, with the sum of what the hero has bought, or else with what the first upgrade will give.
    std::vector<Json> DescriptionData;
    std::int32_t Owned = 0;
    std::int32_t Unlocked = 0;
    std::int32_t Total = 0;
};

// In the order of the path. `choice` is the next specialization to choose, or none; the upgrades after it are locked.
std::vector<Ref<ValdrunInfoGroupUpgrade>> GroupUpgrades(std::span<UpgradeDef* const> path, const UpgradeDef* choice);

}
