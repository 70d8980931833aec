#pragma once

#include "game/defs/items/chest_loot_list.h"
#include "game/effects/keys/base_active_effect_key_handler.h"

#include <array>

namespace game
{

// Drevaskel finds gems in the sacks of bosses. Those of this adventure strengthen him, and all together unlock bonuses.
class JewelThiefHandler : public BaseActiveEffectKeyHandler
{
public:
    std::string GetDescription() const;
    bool PermaUpgradeUnlocked(std::int32_t index) const;

protected:
    void AddEffect() override;

private:
    std::int32_t Gems() const; // in this adventure
    std::int32_t TotalGems() const;
    Quad GemFactor() const; // of this adventure's gems
    Quad DamagePercent() const;
    void SackOpened(Goober&, const ChestLootList&);
    void GemCollected();
    void UnlockBonuses();
    void ValuesChanged();

    Ref<Effect> damage;
    std::array<Ref<Effect>, 3> bonuses; // while unlocked
};

}
