#pragma once

#include "game/user/features/user_loot_handler.h"

namespace game
{

struct UserLootHandler::Consequences {
    Quad gold;
    std::int32_t corruptedGems = 0;
    Dictionary<std::int32_t, double> patronCurrency; // by patron
    Set<Ref<LootDef>> changedItems; // gild or enchant
    Set<Ref<LootDef>> shinyDuplicates; // worn items that got one
    Set<Hero*> enchantedHeroes;
    Set<Hero*> changedHeroes;
    Dictionary<Ref<LootDef>, std::int32_t> levelsGained;
    Dictionary<Rarity, std::int32_t> itemsByRarity; // gained for heroes
    Dictionary<std::int32_t, bool> anyNewItems; // gained for heroes, by hero
    std::vector<Ref<LootDef>> newItems;
    std::optional<double> greatestEnchant;
    bool enchantSound = false;
};

}
