#pragma once

#include "game/defs/forward.h"
#include "game/names.h"
#include "game/user/account/user_data_handler.h"
#include "game/user/forward.h"

namespace game
{

// Votes and claims show at once in the StreamDef and are taken back if refused; afterwards StreamDataRefreshed.
class UserStreamHandler : public UserDataHandler
{
public:
    StreamDef* Def() const; // none until the server sends one
    ChallengeSet* GetChallengeSet() const;
    void CastVote(StreamWeekDef&, StreamDayDef&, std::int32_t answer);
    void ClaimReward(StreamDayDef&); // shows the loot
    void BuyReward(StreamShopItemDef&); // each ignored while one of its kind is under way
    void RefreshData();
    bool RefreshDataOnDialogOpen = false;
    void OpenDialog();
};

}
