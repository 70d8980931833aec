/*
 * Fills a core from its record and makes its chest card on demand. Most keys are optional, and a
 * field whose key is absent keeps its value, so a partial record changes only what it names. The
 * card is built from the name, description and graphic at the first request and then kept in
 * chestCard, which ReadData passes to RenewCard once the fields are read.
 */
#include "game/defs/features/tikkor_core_def.h"

#include "game/defs/field_reader.h"
#include "game/defs/items/chest_card_def.h"
#include "game/defs/items/kept_cards.h"
#include "game/defs/items/rarity.h"

namespace game
{

void TikkorCoreDef::ReadData(const Json& record)
{
    const FieldReader read(record);
    read("core_id"_sym, ID);
    // Zero or a negative number keeps the present graphic.
    if (const std::int32_t graphic = SafeRead::Int(record, "graphic_id"_sym); graphic > 0)
        GraphicID = graphic;
    if (record.Has("grid_base"_sym))
        GridBase = SafeRead::ListListInt(record, "grid_base"_sym);
    if (record.Has("grid_levels"_sym))
        GridLevels = SafeRead::ListListInt(record, "grid_levels"_sym);
    read("exp_thresholds"_sym, ExpThresholds);
    ReadCost(record["cost"_sym]);

    if (const Json& properties = record["properties"_sym]; properties.AsDictionary()) {
        const FieldReader readProperty(properties);
        readProperty("name"_sym, Name);
        readProperty("description"_sym, Description);
        readProperty("show_in_shop"_sym, ShowInShop);
        // This flag and the next are set whenever there are properties, so a missing key turns
        // them off instead of keeping them.
        InFlashSales = SafeRead::Bool(properties, "in_flash_sale"_sym);
        // A core in flash sales is premium even if its record says otherwise.
        IsPremium = InFlashSales || SafeRead::Bool(properties, "is_premium"_sym);
    }
    RenewCard(*this, chestCard);
}

// Only the first currency counts: {"gems": 500}.
void TikkorCoreDef::ReadCost(const Json& cost)
{
    const Json::Dictionary* const prices = cost.AsDictionary();
    if (!prices || prices->IsEmpty())
        return;
    const auto& [currency, amount] = *prices->begin();
    if (currency.Text() == "gems")
        CostType = TikkorCostType::Gems;
    else if (currency.Text() == "chests")
        CostType = TikkorCostType::Silver;
    else if (currency.Text() == "patron_currency")
        CostType = TikkorCostType::Patron;
    else
        return;
    // Reached only for a known currency, so type and amount change together or not at all:
    // {"chests": 3} gives Silver and 3.
    CostAmount = amount.To<std::int32_t>(0);
}

ChestCardDef* TikkorCoreDef::GetChestCardDef() const
{
    if (chestCard)
        return chestCard;
    chestCard = ChestCardDef::Of(CardType::TikkorCore, Rarity::Legendary, Name, Description, GraphicID);
    return chestCard;
}

}
