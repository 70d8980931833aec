#pragma once

#include "game/app/forward.h"
#include "game/names.h"
#include "game/user/account/user_data_handler.h"
#include "game/user/forward.h"

namespace game
{

class UserChallengeHandler : public UserDataHandler
{
public:
    using UserDataHandler::UserDataHandler;

    const std::vector<Ref<ChallengeSet>>& ActiveChallengeSets() const;
    ChallengeSet* GetChallengeSetByID(std::int32_t id) const;
    void DoOfflineStatCatchup(QuellaneGameInstance&, std::int32_t firstArea, std::int32_t lastArea);
    void DoOfflineStatCatchupBySeconds(QuellaneGameInstance&, std::int32_t area, std::int32_t seconds);
    void ChangeStat(QuellaneGameInstance* party, Symbol stat, Quad change);
    void UpdateStatValueOnCommit(std::string_view stat, Quad value, UpdateFunction, std::int32_t patronID);
    void RefreshData();
    std::int64_t LastUpdateTime = 0; // server's seconds at the last reading
};

}
