#pragma once

#include "game/defs/forward.h"
#include "game/defs/items/chest_loot_list.h"
#include "game/names.h"
#include "game/user/account/user_data_handler.h"

namespace game
{

// How the player's clicks look: the owned skins and the usual one.
class UserClickSkinHandler : public UserDataHandler
{
public:
    using UserDataHandler::UserDataHandler;

    const std::vector<Ref<ClickSkinDef>>& ClickSkins() const { return skins; } // the usual one (id 1) is last
    ClickSkinDef* ActiveSkin() const; // none before the first reading
    void SwapSkin(ClickSkinDef&);
    void ActivateNextSkin();
    void AddClickSkin(std::int32_t skinID);
    void BuyClickSkin(std::int32_t skinID, LootCallback done);

    void ReadData(const Json& details) override;
    void AddSaveData(Json& save, bool includeAll) override;

private:
    std::vector<Ref<ClickSkinDef>> skins;
    std::int32_t unknownActiveSkin = -1; // chosen, but without a definition; saved until another one is chosen
};

}
