/*
 * Sets out the kinds by which items and cards are told apart, with conversions for rarities.
 */
#pragma once

#include "game/names.h"

namespace game
{

// The order counts: GetRarity casts numbers straight to it, with Legendary as the upper bound.
enum class Rarity { Trash, Common, Uncommon, Rare, Epic, Legendary };

Rarity GetRarity(std::int32_t number, Rarity fallback); // for numbers that are none
std::string GetRarityText(Rarity);

// An item's gild.
enum class Shininess { Bronze, Shiny, Gold };

enum class CardType {
    Gold,
    Gems,
    Buff,
    Trinket,
    Gear,
    Warp,
    Chest,
    Hero,
    Feat,
    TikkorCore,
    TikkorCoreExp,
    Tile,
    LegendaryCurrency,
    Favor,
    SeasonCurrency,
    TimeGatePieces,
    CorruptedGems,
    External
};

}
