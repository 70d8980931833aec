#include "game/user/features/user_special_events.h"

#include "game/user/account/user_data.h"
#include "tests/support/unbuilt/account.h"

namespace game
{

UNBUILT UserSpecialEvents& UserData::SpecialEvents()
{
    return UnbuiltAccount::Instance().Part<UserSpecialEvents>("special events"_sym, *this);
}
UNBUILT SpecialEventHandler* UserSpecialEvents::GetActiveEmergenceEvent() const
{
    return nullptr;
}

}
