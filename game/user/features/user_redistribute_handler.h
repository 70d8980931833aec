#pragma once

#include "game/defs/items/chest_loot_list.h"
#include "game/names.h"
#include "game/user/account/user_data_handler.h"

namespace game
{

// The server's offer to take back feats of a hero and to give something else for them.
class RedistributeDef : public base::Object
{
public:
    explicit RedistributeDef(const Json& record);

    std::int32_t ID = 0;
    std::int32_t HeroID = 0;
    bool LegendaryOnly = false;
    ChestLootList Losing; // feats taken back
    ChestLootList Rewards;
    std::int64_t TimeLeft() const; // seconds, may be negative
    const ChestLootList& GetBreakdown(std::string_view lootKey) const; // what a reward's Key() is made of

private:
    std::int64_t endsAt = 0; // Unix seconds
    Dictionary<std::string, ChestLootList> breakdowns;
};

class UserRedistributeHandler : public UserDataHandler
{
public:
    using UserDataHandler::UserDataHandler;

    RedistributeDef* GetHeroRedistribute(std::int32_t heroID) const;
    void RefreshRedistribute(Callback<void()> done); // done of both only after success
    void ClaimRedistribute(RedistributeDef&, Callback<void()> done);

    void ReadData(const Json& details) override;

private:
    Dictionary<std::int32_t, Ref<RedistributeDef>> offers; // by hero
};

}
