#pragma once

#include "game/defs/forward.h"
#include "game/names.h"
#include "game/user/forward.h"
#include "game/user/party/user_instance_data_handler.h"

namespace game
{

class UserInstanceResetHandler : public UserInstanceDataHandler
{
public:
    using UserInstanceDataHandler::UserInstanceDataHandler;

    bool Resetting() const; // also true while the party has no adventure
    ResetInfo* CurrentResetInfo() const;
    Ref<ResetInfo> GenerateCurrentResetInfo() const;
    void GenerateAndAssignCurrentResetInfo();
    Quad CalculateResetCurrency(); // whole
    void ShowSoftResetWarningDialog(bool forceReset); // nothing while resetting or offline
    void StartReset(bool confirmed);
    void ForceResetCurrent(); // automation
    void NewObjectiveSelected(); // reloads the party; call it when the campaign map closes
    std::string GetIdolsBonusString() const;
    std::string GetIdolsBonusString(Quad fraction) const;
    bool WasLastResetObjectiveComplete() const;
    const std::vector<Ref<AdventureRewardData>>& GetLastResetObjectiveRewards() const;
};

}
