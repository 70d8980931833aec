/*
 * Turns plain numbers into rarities, and rarities into the words for them in the game's texts, so
 * that a number outside the enum gives a chosen fallback.
 */
#include "game/defs/items/rarity.h"

#include "game/game_text.h"
#include "game/names.h"

namespace game
{

Rarity GetRarity(std::int32_t number, Rarity fallback)
{
    // Leans on Trash being 0 and Legendary coming last: 5 gives Legendary, 6 and -1 give the
    // fallback.
    return number >= 0 && number <= static_cast<std::int32_t>(Rarity::Legendary) ? static_cast<Rarity>(number)
                                                                                 : fallback;
}

std::string GetRarityText(Rarity rarity)
{
    switch (rarity) {
    case Rarity::Common:
        return Text("rarity_common"_sym, "Common");
    case Rarity::Uncommon:
        return Text("rarity_uncommon"_sym, "Uncommon");
    case Rarity::Rare:
        return Text("rarity_rare"_sym, "Rare");
    case Rarity::Epic:
        return Text("rarity_epic"_sym, "Epic");
    case Rarity::Legendary:
        return Text("rarity_legendary"_sym, "Legendary");
    // Trash itself comes here too.
    default:
        return Text("rarity_trash"_sym, "Trash");
    }
}

}
