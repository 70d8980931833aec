#pragma once

#include "engine/core/simple_time_remaining.h"
#include "game/app/forward.h"
#include "game/defs/forward.h"
#include "game/names.h"
#include "game/user/account/user_data_handler.h"
#include "game/user/forward.h"

namespace game
{

class UserTimeGateHandler : public UserDataHandler
{
public:
    using UserDataHandler::UserDataHandler;

    bool TimeGatesEnabled() const;
    TimeGateData* ActiveTimeGate() const; // the open one
    const std::vector<Ref<TimeGateData>>& AvailableGates() const;
    std::int32_t GatePieces = 0; // add to it freely
    engine::SimpleTimeRemaining TimeToOpen; // free gates
    engine::SimpleTimeRemaining TimeToClose; // the open gate
    engine::SimpleTimeRemaining TimeToFreeEnd;
    std::int32_t HighestAreaUnlocked = 0;
    Dictionary<Symbol, std::string> VariantDetails; // "name", "objectives_text", "restrictions_text"
    Dictionary<std::int32_t, std::int32_t> RecentValdruns; // by hero id, in order
    ResetCurrencyDef* ResetCurrency() const;
    std::int32_t GetCurrentObjectiveByInstanceId(std::int32_t partyID) const; // 1 to 4, 0 none
    bool AnyOtherInstanceOnObjective(std::int32_t partyID, std::int32_t objective);
    bool OnTimeGateAdventure(QuellaneGameInstance&);
    bool OnAnyTimeGateAdventures();
    void OpenTimeGate(std::int32_t heroID, Callback<void(TimeGateData*)> done); // none when it failed
    void CloseTimeGate(Callback<void()> done);
    void ReloadDetails(Callback<void()> done); // come after a failure too
    bool ForceResetRequired(QuellaneGameInstance*); // its gate has closed
    void AllowForceResetDialog(); // as above
    void ReadData(const Json& answer) override;
};

}
