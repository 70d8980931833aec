#include "game/user/account/user_data.h"

#include "engine/foundation/safe_read.h"
#include "game/battle/heroes/hero.h"
#include "game/defs/heroes/hero_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/user/account/user_event_dispatcher.h"
#include "game/user/features/user_hero_handler.h"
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
    account.Details = answer["details"_sym];
    for (HeroDef* def : OstvarsGameDataSet::Instance().HeroDefines()) {
        account.Heroes.push_back(New<Hero>(*def));
        account.HeroList.push_back(account.Heroes.back());
    }
    for (const Json& record : account.Details["heroes"_sym].Items())
        HeroHandler().GetHeroByID(SafeRead::Int(record, "hero_id"_sym))->ReadUserData(record);
    for (Hero* hero : account.HeroList)
        hero->Init({});
    account.Record = New<UserInstanceData>(1);
}

UNBUILT void UserData::InitActive() { }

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
    return UnbuiltAccount::Instance().Part<UserEventDispatcher>("events"_sym);
}

}
