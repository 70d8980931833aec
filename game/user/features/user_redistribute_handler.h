#pragma once

#include "game/names.h"
#include "game/user/account/user_data_handler.h"
#include "game/user/forward.h"

namespace game
{

class UserRedistributeHandler : public UserDataHandler
{
public:
    RedistributeDef* GetHeroRedistribute(std::int32_t heroID) const;
    void RefreshRedistribute(Callback<void()> done); // done only after success
    // (done only after success): here a failure shows nothing.
    void ClaimRedistribute(RedistributeDef&, Callback<void()> done);
};

}
