#pragma once

#include "game/names.h"

namespace game
{

enum class Rarity { Trash, Common, Uncommon, Rare, Epic, Legendary };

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
