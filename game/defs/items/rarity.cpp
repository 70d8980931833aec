#include "game/defs/items/rarity.h"

#include "engine/core/text_defines.h"
#include "game/names.h"

namespace game
{

Rarity GetRarity(std::int32_t number, Rarity fallback)
{
    return number >= 0 && number <= static_cast<std::int32_t>(Rarity::Legendary) ? static_cast<Rarity>(number)
                                                                                 : fallback;
}

std::string GetRarityText(Rarity rarity)
{
    const auto text = [](Symbol key, std::string_view english) {
        return engine::TextDefines::Instance().GetTextDefineByKey(key, english);
    };
    switch (rarity) {
    case Rarity::Common:
        return text("rarity_common"_sym, "Common");
    case Rarity::Uncommon:
        return text("rarity_uncommon"_sym, "Uncommon");
    case Rarity::Rare:
        return text("rarity_rare"_sym, "Rare");
    case Rarity::Epic:
        return text("rarity_epic"_sym, "Epic");
    case Rarity::Legendary:
        return text("rarity_legendary"_sym, "Legendary");
    default:
        return text("rarity_trash"_sym, "Trash");
    }
}

}
