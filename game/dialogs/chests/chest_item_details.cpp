/*
 * Fills an entry of the chest list; an amount of exactly 1 sets IsLastPack.
 */
#include "game/dialogs/chests/chest_item_details.h"

#include "game/user/features/user_chest_handler.h"

namespace game
{

ChestItemDetails::ChestItemDetails(ChestTypeDef& type, std::int32_t amount, ChestPack* pack)
    : Def(&type),
      Pack(pack),
      Amount(amount),
      IsLastPack(amount == 1)
{
}

}
