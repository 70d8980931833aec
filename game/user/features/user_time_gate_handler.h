#pragma once

#include "engine/core/simple_time_remaining.h"
#include "engine/network/moment.h"
#include "game/app/forward.h"
#include "game/defs/forward.h"
#include "game/names.h"
#include "game/user/account/user_data_handler.h"
#include "game/user/forward.h"

namespace game
{

// The time gates that the account may open, and the open one. A party that still plays in a gate when it closes has to
// reset.
class UserTimeGateHandler : public UserDataHandler
{
public:
    using UserDataHandler::UserDataHandler;

    bool TimeGatesEnabled() const { return enabled; }
    TimeGateData* ActiveTimeGate() const { return activeTimeGate; } // the open one
    const std::vector<Ref<TimeGateData>>& AvailableGates() const { return availableGates; }
    std::int32_t GatePieces = 0; // add to it freely
    engine::SimpleTimeRemaining TimeToOpen; // until the next free gate
    engine::SimpleTimeRemaining TimeToClose; // the open gate
    engine::SimpleTimeRemaining TimeToFreeEnd;
    bool IsTimeUp() const; // the server knows what comes next
    std::int32_t HighestAreaUnlocked = 0;
    Dictionary<Symbol, std::string> VariantDetails; // "name", "objectives_text", "restrictions_text"
    Dictionary<std::int32_t, std::int32_t> RecentValdruns; // by hero id, in order
    ResetCurrencyDef* ResetCurrency() const;
    std::int32_t GetCurrentObjectiveByInstanceId(std::int32_t partyID) const; // 1 to 4, 0 none
    bool AnyOtherInstanceOnObjective(std::int32_t partyID, std::int32_t objective) const;
    bool OnTimeGateAdventure(QuellaneGameInstance&) const;
    bool OnAnyTimeGateAdventures() const;

    // `done` is called after a failure, too.
    void OpenTimeGate(std::int32_t heroID, Callback<void(TimeGateData*)> done); // none when it failed
    void CloseTimeGate(Callback<void()> done);
    void ReloadDetails(Callback<void()> done);

    bool ForceResetRequired(QuellaneGameInstance*); // the party's gate has closed
    void AllowForceResetDialog() { resetAllowed = true; } // the controller, once its dialogs at load are done

    void ReadData(const Json& answer) override;
    engine::Moment LastChange() const { return lastChange; } // of the gates
    void InitActive() override;
    void Update(float elapsed, bool paused) override;

private:
    void ReadOpenGate(const Json& gate);

    bool enabled = true;
    Ref<TimeGateData> activeTimeGate;
    std::vector<Ref<TimeGateData>> availableGates;
    std::int32_t resetCurrencyID = -1;
    std::int32_t currentObjective = 0; // of all parties, unless they have one each
    Dictionary<std::int32_t, std::int32_t> objectivesByParty;
    float sinceCheck = 0; // seconds
    bool resetAllowed = false;
    engine::Moment lastChange; // of the gates
};

}
