/*
 * Gives heroes no loot and ignores changes to their loot state.
 */
#include "game/user/features/user_loot_handler.h"

#include "game/user/account/user_data.h"
#include "tests/support/unbuilt/account.h"

namespace game
{

// This method and LootHandler are also defined in user_data.cpp. Both are weak, so they link
// together; keep them identical.
UNBUILT bool UserData::Inited() const
{
    return true;
}
UNBUILT UserLootHandler& UserData::LootHandler()
{
    return UnbuiltAccount::Instance().Part<UserLootHandler>("loot"_sym, *this);
}
UNBUILT const std::vector<LootDef*>& UserLootHandler::GetLootByHeroID(std::int32_t) const
{
    static const std::vector<LootDef*> none;
    return none;
}

UNBUILT void UserLootHandler::SetHeroLootState(Hero&, bool) { }

}
