/*
 * Reads a skin for click damage from JSON and makes the card and loot that show it. Both are built
 * at the first request and then kept, the loot from the card. When the definition is read again
 * they are updated in place, not replaced.
 */
#include "game/defs/items/click_skin_def.h"

#include "game/defs/field_reader.h"
#include "game/defs/items/kept_cards.h"
#include "game/defs/items/rarity.h"
#include "game/game_text.h"
#include "game/user/features/chest_loot_details.h"

namespace game
{

void ClickSkinDef::ReadData(const Json& record)
{
    const FieldReader read(record);
    read("id"_sym, ID);
    read("name"_sym, Name);
    read("graphic_id"_sym, GraphicID);
    read("description"_sym, Description);
    if (Description.empty())
        Description = Text("a_skin_for_click_damage"_sym, "A skin for click damage!");
    if (record.Has("cost"_sym))
        cost.ReadData(record["cost"_sym]);
    read("details"_sym, Properties);
    const FieldReader readDetail(Properties);
    readDetail("icon_id"_sym, IconID);
    readDetail("console_icon_id"_sym, ConsoleIconID);
    readDetail("particle_effect"_sym, ParticleEffect);
    readDetail("particle_graphic"_sym, ParticleGraphicID);
    readDetail("shop_data"_sym, ShopData);
    // Has to come last: it builds a fresh card from the name, description and icon read above and
    // copies its details into the kept one.
    RenewCards(*this, chestCard, chestLoot);
}

// Description, cost and shop data stay behind: only the shop shows them, and it asks the definition.
Ref<ClickSkinDef> ClickSkinDef::Copy() const
{
    // Owned and Active start false, and the kept card and loot are not handed on, so the copy
    // builds its own.
    const auto copy = New<ClickSkinDef>();
    copy->ID = ID;
    copy->Name = Name;
    copy->Properties = Properties;
    copy->GraphicID = GraphicID;
    copy->IconID = IconID;
    copy->ConsoleIconID = ConsoleIconID;
    copy->ParticleEffect = ParticleEffect;
    copy->ParticleGraphicID = ParticleGraphicID;
    return copy;
}

ChestCardDef* ClickSkinDef::GetChestCardDef() const
{
    if (chestCard)
        return chestCard;
    // The card shows ConsoleIconID, not GraphicID or IconID.
    chestCard = ChestCardDef::Of(CardType::Trinket, Rarity::Epic, Name, Description, ConsoleIconID);
    chestCard->CardSlotID = -1;
    return chestCard;
}

ChestLootDetails* ClickSkinDef::GetChestLootDetails() const
{
    // Making the loot also makes the card, so kept loot has a kept card beside it; RenewCards
    // updates the loot only when both exist.
    if (!chestLoot)
        chestLoot = ChestLootDetails::Of(LootType::ClickSkin, ID, &ChestLootDetails::AddClickSkinID,
            &ChestLootDetails::AddClickSkinAmount, *GetChestCardDef());
    return chestLoot;
}

}
