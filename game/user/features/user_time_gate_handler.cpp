/*
 * Holds the state of the account's time gates and forces parties out of them when their time is
 * over. ReadData replaces that state from the server's answers, whether they follow opening,
 * closing or a reload, and notes the moment in lastChange so that ReloadDetails can drop answers
 * that are too old. The questions about objectives and adventures combine this state with what the
 * parties are doing. Update uses them at intervals to find parties that are still on a gate's
 * adventure without an open gate.
 */
#include "game/user/features/user_time_gate_handler.h"

#include "engine/foundation/safe_read.h"
#include "game/app/game.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/offline/offline_progress_handler_v2.h"
#include "game/defs/campaigns/adventure_def.h"
#include "game/defs/campaigns/campaign_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/server/server_requests.h"
#include "game/user/account/user_data.h"
#include "game/user/account/user_event_dispatcher.h"
#include "game/user/features/forced_reset.h"
#include "game/user/features/time_gate_data.h"
#include "game/user/features/user_reset_currency_handler.h"
#include "game/user/features/user_reset_upgrade_handler.h"
#include "game/user/party/user_instance_data.h"
#include "game/user/stats/user_stat_handler.h"

namespace game
{

using engine::Moment;

namespace
{

constexpr std::int32_t timeGateCampaignID = 17;
constexpr float checkEvery = 2;

}

// --- Reading

void UserTimeGateHandler::ReadData(const Json& answer)
{
    // The switch may come without the gates and the gates without the switch, so each is read on
    // its own and a missing one keeps its value.
    if (answer.Has("time_gates_enabled"_sym))
        enabled = SafeRead::Bool(answer, "time_gates_enabled"_sym);
    if (!answer.Has("time_gates"_sym))
        return;
    lastChange = Moment::Now();
    const Json& section = answer["time_gates"_sym];
    GatePieces = SafeRead::Int(section, "time_gate_key_pieces"_sym);
    resetCurrencyID = SafeRead::Int(section, "time_gate_reset_currency_id"_sym);

    availableGates.clear();
    if (const Json& available = section["time_gate_available"_sym]; !available.IsNothing()) {
        TimeToFreeEnd.Init(SafeRead::Int(available, "time_to_free_ends"_sym));
        TimeToOpen.Init(SafeRead::Int(available, "time_to_free_gate"_sym));
        for (const Json& gate : available["available_valdruns"_sym].Items())
            availableGates.push_back(New<TimeGateData>(gate));
    }

    // A section without an open gate means that none is open. TimeToClose may keep an old value
    // then, which is why it is consulted only together with activeTimeGate.
    activeTimeGate = nullptr;
    if (const Json& open = section["time_gate_open"_sym]; !open.IsNothing())
        ReadOpenGate(open);

    RecentValdruns.Clear();
    if (section.Has("recent_valdruns"_sym))
        RecentValdruns = SafeRead::DictIntInt(section, "recent_valdruns"_sym);
}

void UserTimeGateHandler::ReadOpenGate(const Json& gate)
{
    activeTimeGate = New<TimeGateData>(gate);
    TimeToClose.Init(SafeRead::Int(gate, "time_to_close"_sym));
    HighestAreaUnlocked = SafeRead::Int(gate, "highest_area_unlocked"_sym);
    currentObjective = SafeRead::Int(gate, "current_objective"_sym);
    objectivesByParty.Clear();
    // With objectives by party the shared one is set to 0, so a party missing from the dictionary
    // gets 0. Without them the dictionary is empty and each party gets the shared objective.
    if (gate.Has("current_objective_by_instance"_sym)) {
        objectivesByParty = SafeRead::DictIntInt(gate, "current_objective_by_instance"_sym);
        currentObjective = 0;
    }
    VariantDetails.Clear();
    if (const Json::Dictionary* const details = gate["variant_adventure_details"_sym].AsDictionary())
        for (const auto& [key, value] : *details)
            VariantDetails[key.AsSymbol()] = value.To<std::string>({});
}

void UserTimeGateHandler::InitActive()
{
    // With fewer than two resets the gates stay off, whatever the server's switch said before this
    // call.
    if (ParentUser().StatHandler().Resets <= 1)
        enabled = false;
}

// --- Values

bool UserTimeGateHandler::IsTimeUp() const
{
    // An open gate is judged by its closing time alone. Without one, both the wait for the next
    // gate and the free period must have run out.
    return activeTimeGate ? !TimeToClose.Active() : !TimeToOpen.Active() && !TimeToFreeEnd.Active();
}

ResetCurrencyDef* UserTimeGateHandler::ResetCurrency() const
{
    return ParentUser().ResetCurrencyHandler().GetResetCurrencyByID(resetCurrencyID);
}

std::int32_t UserTimeGateHandler::GetCurrentObjectiveByInstanceId(std::int32_t partyID) const
{
    return objectivesByParty.Get(partyID, currentObjective);
}

bool UserTimeGateHandler::AnyOtherInstanceOnObjective(std::int32_t partyID, std::int32_t objective) const
{
    // The shared objective never counts as taken by another party. When objectives are kept by
    // party this value is 0, so the test then just sorts out the question for no objective.
    if (objective == currentObjective)
        return false;
    return std::ranges::any_of(objectivesByParty, [&](const auto& entry) {
        if (entry.key == partyID || entry.value != objective)
            return false;
        // An entry alone isn't enough, since the party may have gone elsewhere: its current
        // adventure must belong to the time gate campaign.
        const UserInstanceData* const party = ParentUser().GetInstanceData(entry.key);
        const AdventureDef* const adventure = party ? party->GetInstanceSummary().Adventure : nullptr;
        return adventure && adventure->CampaignID == timeGateCampaignID;
    });
}

bool UserTimeGateHandler::OnTimeGateAdventure(QuellaneGameInstance& party) const
{
    const AdventureDef* const adventure = party.GetActiveCampaignData().CurrentObjective();
    const CampaignDef* const campaign
        = adventure ? OstvarsGameDataSet::Instance().GetCampaignDefByID(adventure->CampaignID) : nullptr;
    return campaign && campaign->IsTimeGate();
}

bool UserTimeGateHandler::OnAnyTimeGateAdventures() const
{
    return std::ranges::any_of(
        Game::Instance().GameInstances(), [this](QuellaneGameInstance* party) { return OnTimeGateAdventure(*party); });
}

// --- Calls

void UserTimeGateHandler::OpenTimeGate(std::int32_t heroID, Callback<void(TimeGateData*)> done)
{
    ServerRequests::Instance().OpenTimeGate(heroID, Bind(this, [this, done](const Json& answer) {
        const bool opened = SafeRead::Bool(answer, "okay"_sym);
        if (opened) {
            // Read before done is called, so that the caller gets the new gate and listeners to
            // the event find it in place. After a refusal done gets null and no event follows.
            ReadData(answer);
            ParentUser().ReadDefines(answer);
        }
        done(opened ? activeTimeGate.Get() : nullptr);
        if (opened) // challenges count it
            ParentUser().EventDispatcher().FireTimeGateOpened();
    }));
}

void UserTimeGateHandler::CloseTimeGate(Callback<void()> done)
{
    ServerRequests::Instance().CloseTimeGate(Bind(this, [this, done](const Json& answer) {
        // The active party is taken when the answer comes, as it may have changed since the call.
        // Actions are read even from a refusal; the gate's state is read only with okay.
        QuellaneGameInstance* const party = Game::Instance().ActiveValdrunsInstance();
        if (!answer.IsNothing())
            ParentUser().ReadActions(party, answer);
        if (SafeRead::Bool(answer, "okay"_sym)) {
            ReadData(answer);
            ParentUser().ReadDefines(answer);
            if (answer.Has("reset_currencies"_sym)) {
                // The new currencies must be in place before the check for forced resets, which
                // would otherwise judge by the old ones.
                ParentUser().ResetUpgradeHandler().ReadInPlay(answer);
                if (party)
                    ParentUser().ResetCurrencyHandler().CheckForForceResets(*party);
            }
        }
        done();
    }));
}

void UserTimeGateHandler::ReloadDetails(Callback<void()> done)
{
    ServerRequests::Instance().GetTimeGateDetails(Bind(this, [this, done](const Json& answer) {
        // An answer dropped here leaves the state alone, but done still comes, so a waiting dialog
        // can go on.
        if (Moment::OfAnswer > lastChange) { // else the player has opened or closed a gate since
            ReadData(answer);
            ParentUser().ReadDefines(answer);
        }
        done();
    }));
}

// --- The end of a gate

void UserTimeGateHandler::Update(float elapsed, bool)
{
    sinceCheck += elapsed;
    // With steps of 0.5 the sum is exactly 2 after the fourth call, which isn't enough; the fifth
    // call does the check and starts again from 0.
    if (sinceCheck <= checkEvery)
        return;
    sinceCheck = 0;
    if (!resetAllowed)
        return;
    for (QuellaneGameInstance* const party : Game::Instance().GameInstances()) {
        const OfflineProgressHandlerV2* const offline = party->OfflineHandler();
        // A party in the middle of offline progress is passed over and looked at again in a later
        // round.
        if (!(offline && offline->InOfflineProgress()) && ForceResetRequired(party))
            ForceReset(*party);
    }
}

bool UserTimeGateHandler::ForceResetRequired(QuellaneGameInstance* party)
{
    // Two cases lead to a reset: the gate is gone from the account's state, or it is still there
    // but its time has run out.
    return party && OnTimeGateAdventure(*party) && !(activeTimeGate && TimeToClose.Active());
}

}
