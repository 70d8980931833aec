/*
 * Keeps an ordered list of what the account holds and mirrors it to a JSON file while chat play is
 * on. SetInventoryData fills the list and subscribes to the account's events; after that each
 * event handler finds its item, changes it through SetAmount and writes the file, and the chest
 * and buff handlers append what is new through Add. Viewers pick items by their place, so a
 * changed item stays where it is and a new one goes to the end, while a removed one moves those
 * behind it forward.
 */
#include "game/chatplay/inventory_data_handler.h"

#include "base/text.h"
#include "engine/core/util/local_files.h"
#include "game/app/game_settings.h"
#include "game/defs/items/buff_def.h"
#include "game/defs/items/chest_type_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/user/account/user_buff_handler.h"
#include "game/user/account/user_data.h"
#include "game/user/account/user_event_dispatcher.h"
#include "game/user/features/user_chest_handler.h"

namespace game
{

void InventoryDataHandler::SetInventoryData()
{
    const UserData& user = UserData::Instance();
    inventory.clear();
    Add(InventoryItemType::Gem, nullptr, user.RedRubies());
    for (const auto& [typeID, count] : user.ChestHandler().NonPackChestCounts())
        Add(InventoryItemType::Chest, OstvarsGameDataSet::Instance().GetChestTypeDefByID(typeID), count);
    for (const Ref<BuffDef>& buff : user.BuffHandler().BuffsForInventory())
        Add(InventoryItemType::Buff, buff, buff->InventoryAmount());
    // The handlers are bound at the first count only. A later count would otherwise bind them
    // again, and each change would be handled twice.
    if (!std::exchange(listens, true)) {
        UserEventDispatcher& events = user.EventDispatcher();
        events.RedRubiesChanged.Add(Bind<&InventoryDataHandler::RedRubiesUpdated>(this));
        events.ChestsUpdated.Add(Bind<&InventoryDataHandler::ChestsUpdated>(this));
        events.BuffInventoryUpdated.Add(Bind<&InventoryDataHandler::BuffInventoryUpdated>(this));
    }
    WriteInventoryJSON();
}

// New gems wait for the next count, so that the numbers of all others stay.
void InventoryDataHandler::RedRubiesUpdated()
{
    SetAmount(std::ranges::find(inventory, InventoryItemType::Gem, &InventoryItemData::Type),
        UserData::Instance().RedRubies());
    WriteInventoryJSON();
}

void InventoryDataHandler::ChestsUpdated(std::int32_t typeID)
{
    const std::int32_t count = UserData::Instance().ChestHandler().GetChestCount(typeID, PackMode::SingleChests);
    const auto isIt = [typeID](const InventoryItemData& item) {
        return item.Type == InventoryItemType::Chest && item.ChestDef->ID == typeID;
    };
    if (!SetAmount(std::ranges::find_if(inventory, isIt), count))
        Add(InventoryItemType::Chest, OstvarsGameDataSet::Instance().GetChestTypeDefByID(typeID), count);
    WriteInventoryJSON();
}

void InventoryDataHandler::BuffInventoryUpdated()
{
    UserBuffHandler& buffs = UserData::Instance().BuffHandler();
    const std::int32_t id = buffs.LastBuffUsedID();
    BuffDef* const buff = buffs.GetInventoryBuff(id);
    const auto isIt = [id](const InventoryItemData& item) {
        return item.Type == InventoryItemType::Buff && item.BuffDef->ID == id;
    };
    // Without a definition the amount is 0: SetAmount then erases a listed item, and if there is
    // none, Add refuses both the null and the 0.
    const double amount = buff ? buff->InventoryAmount() : 0;
    if (!SetAmount(std::ranges::find_if(inventory, isIt), amount))
        Add(InventoryItemType::Buff, buff, amount);
    WriteInventoryJSON();
}

bool InventoryDataHandler::SetAmount(Items::iterator item, double amount)
{
    if (item == inventory.end())
        return false;
    item->Amount = amount;
    // An erased item still gives true, because it was found; false would make the callers try to
    // add it.
    if (amount < 1)
        inventory.erase(item);
    return true;
}

void InventoryDataHandler::Add(InventoryItemType type, base::Object* definition, double amount)
{
    // Gems are the one type that comes without a definition. For the others null means that the
    // lookup found nothing, and such an item is left out.
    if (amount > 0 && (definition || type == InventoryItemType::Gem))
        inventory.emplace_back(type, definition, amount);
}

void InventoryDataHandler::WriteInventoryJSON() const
{
    if (!GameSettings::Instance().IsTwitchPlays)
        return;
    std::string text = "[";
    std::string_view separator;
    // The separator is empty for the first item and a comma for those after it, so an empty
    // inventory gives "[]".
    for (const InventoryItemData& item : inventory)
        text += base::Concat(std::exchange(separator, ","), " {\"graphic_id\":", item.GraphicID,
            ", \"name\":", Json(item.Name).Write(), ", \"amount\":", item.Amount, "}");
    engine::LocalFiles::Instance().SaveFileContentsToCache("inventory.json", text + "]");
}

}
