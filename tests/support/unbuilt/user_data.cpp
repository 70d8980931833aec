/*
 * Serves the user's data from the shared account. ReadUserData stores the answer's details, lets
 * the hero handler read them and makes the party's record; QuellaneGameInstance::SetupInstance
 * later loads the battle from the same details. The handlers are fetched from the account by key.
 */
#include "game/user/account/user_data.h"

#include "game/user/account/user_event_dispatcher.h"
#include "game/user/features/user_hero_handler.h"
#include "game/user/features/user_loot_handler.h"
#include "game/user/features/user_tikkor_handler.h"
#include "game/user/features/user_time_gate_handler.h"
#include "game/user/party/user_instance_data.h"
#include "game/user/stats/user_stat_handler.h"
#include "tests/support/unbuilt/account.h"

namespace game
{

UNBUILT void UserData::ReadUserData(const Json& answer)
{
    UnbuiltAccount& account = UnbuiltAccount::Instance();
    // Stored first, so the hero handler reads the account's own details and not the caller's
    // answer.
    account.Details = answer["details"_sym];
    HeroHandler().ReadData(account.Details);
    // Reading again replaces the record, so do not keep a pointer from GetInstanceData across a
    // second read.
    account.Record = New<UserInstanceData>(1);
}

UNBUILT bool UserData::Inited() const
{
    // True even before ReadUserData, so it does not tell whether data has arrived.
    return true;
}

UNBUILT UserLootHandler& UserData::LootHandler()
{
    return UnbuiltAccount::Instance().Part<UserLootHandler>("loot"_sym, *this);
}

UNBUILT void UserData::InitActive() { }

// One record serves each instance id; it is set by ReadUserData.
UNBUILT UserInstanceData* UserData::GetInstanceData(std::int32_t) const
{
    return UnbuiltAccount::Instance().Record;
}

UNBUILT UserHeroHandler& UserData::HeroHandler()
{
    return UnbuiltAccount::Instance().Part<UserHeroHandler>("heroes"_sym, *this);
}

UNBUILT UserStatHandler& UserData::StatHandler()
{
    return UnbuiltAccount::Instance().Part<UserStatHandler>("stats"_sym, *this);
}

UNBUILT UserTikkorHandler& UserData::TikkorHandler()
{
    return UnbuiltAccount::Instance().Part<UserTikkorHandler>("cores"_sym, *this);
}

UNBUILT UserTimeGateHandler& UserData::TimeGateHandler()
{
    return UnbuiltAccount::Instance().Part<UserTimeGateHandler>("gates"_sym, *this);
}

UNBUILT UserEventDispatcher& UserData::EventDispatcher()
{
    // Unlike the handlers, the dispatcher is built without the user.
    return UnbuiltAccount::Instance().Part<UserEventDispatcher>("events"_sym);
}

}
