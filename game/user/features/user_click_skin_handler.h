#pragma once

#include "game/defs/forward.h"
#include "game/defs/items/chest_loot_list.h"
#include "game/names.h"
#include "game/user/account/user_data_handler.h"

namespace game
{

class UserClickSkinHandler : public UserDataHandler
{
public:
    const std::vector<Ref<ClickSkinDef>>& ClickSkins() const; // the default skin (id 1) is last
    ClickSkinDef* ActiveSkin() const; // none before the first reading
    void SwapSkin(ClickSkinDef&);
    void ActivateNextSkin();
    void AddClickSkin(std::int32_t skinID);
    void BuyClickSkin(std::int32_t skinID, LootCallback done);
};

}
