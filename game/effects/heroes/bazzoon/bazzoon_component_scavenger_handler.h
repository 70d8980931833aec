#pragma once

#include "game/defs/items/chest_loot_list.h"
#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

// Finds components for automation cores in the sacks of bosses. How many there are is up to the server.
class BazzoonComponentScavengerHandler : public BaseActiveEffectKeyHandler
{
public:
    static std::string GetDescription(Hero*);
    static std::int32_t MaxTikkorComponents();
    static void SetTikkorComponentMax(std::int32_t); // the account's

protected:
    void AddEffect() override;

private:
    std::string Describe() const;
    void SackOpened(Goober& sack, const ChestLootList&);
    void ComponentsGained(std::int32_t gained, std::int32_t total, std::int32_t thisAdventure);
    void AdventureReset();

    std::int32_t collected = 0;
    std::int32_t collectedThisAdventure = 0;
};

}
