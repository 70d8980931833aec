/*
 * Reads familiar skins from JSON and makes their loot cards. Loading takes two steps: ReadData
 * takes the skin's own fields, and AllDataLoaded fills in a missing description from the
 * familiar's name, which may not be there earlier. Only then are the kept card and loot updated,
 * so that they get the finished text.
 */
#include "game/defs/items/familiar_skin_def.h"

#include "base/text.h"
#include "engine/core/util/utils_text.h"
#include "game/defs/field_reader.h"
#include "game/defs/items/familiar_def.h"
#include "game/defs/items/kept_cards.h"
#include "game/defs/items/rarity.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/game_text.h"
#include "game/user/features/chest_loot_details.h"

namespace game
{

void FamiliarSkinDef::ReadData(const Json& record)
{
    const FieldReader read(record);
    read("id"_sym, ID);
    read("name"_sym, Name);
    read("familiar_id"_sym, FamiliarID);
    read("graphic_id"_sym, GraphicID);
    read("description"_sym, Description);
    if (record.Has("cost"_sym))
        cost->ReadData(record["cost"_sym]);
    read("details"_sym, Properties);
    const FieldReader readDetails(Properties);
    readDetails("xl_graphic_id"_sym, graphicXL);
    readDetails("shop_data"_sym, ShopData);
}

void FamiliarSkinDef::AllDataLoaded()
{
    const FamiliarDef* const familiar = OstvarsGameDataSet::Instance().GetFamiliarDefByID(FamiliarID);
    // A familiar named Pip gives "A skin for Pip!" in the default text. If the familiar is not
    // found, the description stays empty.
    if (Description.empty() && familiar) {
        const auto text = Text("a_skin_for"_sym, "A skin for $name");
        Description = base::Concat(engine::Utils::Replace(text, "$name", familiar->Name), "!");
    }
    RenewCards(*this, chestCard, chestLoot);
}

Ref<FamiliarSkinDef> FamiliarSkinDef::Copy() const
{
    // The copy shares its Cost object with this skin, so a price changed in one shows in both.
    return New<FamiliarSkinDef>(*this);
}

// Makes this the entry for wearing no skin, with the familiar's own graphic. It does not renew the
// card, so one made earlier keeps its old name and graphic.
void FamiliarSkinDef::MakeDefault(const FamiliarDef& familiar)
{
    Name = Text("no_skin"_sym, "No Skin");
    Properties = Json::Dictionary();
    GraphicID = familiar.GraphicID;
}

ChestCardDef* FamiliarSkinDef::GetChestCardDef() const
{
    if (chestCard)
        return chestCard;
    chestCard = ChestCardDef::Of(CardType::Trinket, Rarity::Epic, Name, Description, GraphicID);
    chestCard->CardSlotID = -1;
    return chestCard;
}

ChestLootDetails* FamiliarSkinDef::GetChestLootDetails() const
{
    if (!chestLoot)
        chestLoot = ChestLootDetails::Of(LootType::FamiliarSkin, ID, &ChestLootDetails::AddFamiliarSkinID,
            &ChestLootDetails::AddFamiliarSkinAmount, *GetChestCardDef());
    return chestLoot;
}

}
