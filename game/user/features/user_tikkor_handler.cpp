/*
 * Keeps the account's automation cores and pieces and tells the server about changes to them.
 * Answers come in through Read, which either overwrites owned cores or, while parties play, takes
 * just their experience. A change of settings marks its core in unsaved; SendSettings turns the
 * mark into a call counted in underWay, and SettingsAnswered decides whether another call has to
 * follow. Swapping, buying and saving a grid change local data first and then send a request, and
 * a refused purchase is paid back. The area events of activated parties bring experience to the
 * core that serves them.
 */
#include "game/user/features/user_tikkor_handler.h"

#include "base/log.h"
#include "base/text.h"
#include "engine/core/util/utils_time.h"
#include "engine/foundation/safe_read.h"
#include "game/app/game.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/defs/battle/formation_save_v2_def.h"
#include "game/defs/features/tikkor_core_def.h"
#include "game/defs/features/tikkor_piece_def.h"
#include "game/defs/items/rarity.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/dialogs/game_dialogs.h"
#include "game/game_text.h"
#include "game/server/server_requests.h"
#include "game/user/account/account_reading.h"
#include "game/user/account/user_data.h"
#include "game/user/account/user_event_dispatcher.h"
#include "game/user/account/user_instance_formation_save_handler.h"
#include "game/user/features/tikkor_core_data.h"
#include "game/user/features/tikkor_layout_save_def.h"
#include "game/user/features/user_chest_handler.h"
#include "game/user/stats/user_stat_handler.h"

namespace game
{

namespace
{

constexpr std::int32_t silverChestID = 1;
constexpr std::int32_t firstTargetArea = 500; // of a core found in a chest
constexpr std::int32_t strangeCoreTargetArea = 50;

// The caller decides what becomes of the new core: UnlockCore adds it to the owned ones, while
// SaveTikkorCoreData just sends it and lets it go.
Ref<TikkorCoreData> NewCore(std::int32_t id, std::int32_t targetArea)
{
    auto core = New<TikkorCoreData>();
    core->CoreID = id;
    core->SetTargetArea(targetArea);
    return core;
}

// Both flags must be true; an answer with just one of them counts as a refusal, and
// PurchaseTikkorCore then returns the payment.
bool Succeeded(const Json& answer)
{
    return SafeRead::Bool(answer, "success"_sym) && SafeRead::Bool(answer, "okay"_sym);
}

engine::RequestResponse TellSuccess(const base::Object& owner, Callback<void(bool success)> done)
{
    return Bind(&owner, [done](const Json& answer) { done(Succeeded(answer)); });
}

}

// --- Reading

void UserTikkorHandler::ReadData(const Json& answer)
{
    Read(answer, OwnedCores::Overwrite);
}

void UserTikkorHandler::ReadInPlay(const Json& answer)
{
    // An owned core keeps its grid, party and tasks here, but a core that is new in the answer is
    // read in full. The effects of cores with a party are then rebuilt on the new state.
    Read(answer, OwnedCores::Keep);
    for (const Ref<TikkorCoreData>& core : cores)
        if (core->InstanceID > 0)
            ClearAndReapplyEffectsOnCore(core->CoreID);
}

void UserTikkorHandler::Read(const Json& answer, OwnedCores owned)
{
    // The list of tiles replaces the inventory, so a piece missing from it is gone afterwards. An
    // answer without the list leaves the inventory as it is.
    if (answer.Has("tiles"_sym)) {
        pieces.Clear();
        for (const Json& tile : answer["tiles"_sym].Items())
            UpdateTileCount(SafeRead::Int(tile, "tile_id"_sym), SafeRead::Int(tile, "count"_sym));
    }
    if (!answer.Has("tikkor_saves"_sym))
        return;
    // The records may come as a dictionary or as a list. The dictionary's keys aren't needed,
    // since a record carries its own core_id.
    if (const Json::Dictionary* const records = answer["tikkor_saves"_sym].AsDictionary())
        for (const auto& [key, record] : *records)
            ReadCore(record, owned);
    for (const Json& record : answer["tikkor_saves"_sym].Items())
        ReadCore(record, owned);
    TikkorComponentPieces = SafeRead::Int(answer, "tikkor_components"_sym);
}

void UserTikkorHandler::ReadCore(const Json& record, OwnedCores owned)
{
    TikkorCoreData* core = GetTikkorCoreData(SafeRead::Int(record, "core_id"_sym));
    if (core && owned == OwnedCores::Keep) {
        // Experience gained locally may be ahead of the answer, so the higher total wins: with 120
        // here and 100 in the record it stays 120, and with 150 in the record it becomes 150.
        core->ExpTotal = std::max(core->ExpTotal, SafeRead::Int(record, "exp_total"_sym));
        return;
    }
    if (!core)
        core = cores.emplace_back(New<TikkorCoreData>());
    core->ReadData(record);
    UserStatHandler& stats = ParentUser().StatHandler();
    // One task switched on in a core read in full is enough to set the stat. It isn't cleared here
    // when the tasks are off, and StatChanged fires just on the step from false to true.
    if (!stats.EnabledAutomation
        && std::ranges::any_of(core->TogglePreferences, [](const auto& entry) { return entry.value; })) {
        stats.EnabledAutomation = true;
        stats.StatChanged("EnabledAutomation"_sym);
    }
}

void UserTikkorHandler::ResetData(bool)
{
    for (const Ref<TikkorCoreData>& core : cores) // the map applied them again after the battle's end
        ResetEffectsOnCore(core->CoreID);
    // The cores themselves stay until the next reading overwrites them. With the marks in unsaved
    // gone, their old settings aren't queued by them any more; underWay stays, because answers
    // still to come count it down.
    pieces.Clear();
    unsaved.Clear();
}

// --- Cores

TikkorCoreData* UserTikkorHandler::GetTikkorCoreData(std::int32_t coreID) const
{
    const auto found = std::ranges::find(cores, coreID, [](const Ref<TikkorCoreData>& core) { return core->CoreID; });
    return found == cores.end() ? nullptr : found->Get();
}

TikkorCoreData* UserTikkorHandler::GetTikkorCoreDataByInstance(std::int32_t partyID) const
{
    // An InstanceID of 0 means that the core serves no party, so a search for 0 finds the first
    // idle core. SwapCoreToInstance and AddTikkorExpToInstance therefore rule out 0 before they
    // ask.
    const auto found
        = std::ranges::find(cores, partyID, [](const Ref<TikkorCoreData>& core) { return core->InstanceID; });
    return found == cores.end() ? nullptr : found->Get();
}

const std::vector<std::vector<std::int32_t>>& UserTikkorHandler::GetTikkorSaveGrid(std::int32_t coreID) const
{
    // Static, so that the returned reference stays valid when the core isn't owned. For an owned
    // core the reference leads to its live grid, which the next save replaces.
    static const std::vector<std::vector<std::int32_t>> none;
    const TikkorCoreData* const core = GetTikkorCoreData(coreID);
    return core ? core->GridSave : none;
}

std::int32_t UserTikkorHandler::GetTikkorSaveLevel(std::int32_t coreID) const
{
    const TikkorCoreData* const core = GetTikkorCoreData(coreID);
    return core ? core->GetLevelInfo().Level : 1;
}

std::int32_t UserTikkorHandler::GetNumOfInactiveTikkorCores() const
{
    return std::int32_t(std::ranges::count_if(
        cores, [](const Ref<TikkorCoreData>& core) { return core->InstanceID > 0 && core->TimeUntilCheckin() < 1; }));
}

void UserTikkorHandler::UnlockCore(std::int32_t coreID)
{
    if (!GetTikkorCoreData(coreID))
        cores.push_back(NewCore(coreID, firstTargetArea));
}

void UserTikkorHandler::SaveTikkorCoreData(std::int32_t coreID, std::vector<std::vector<std::int32_t>> grid)
{
    Ref<TikkorCoreData> core = GetTikkorCoreData(coreID);
    if (!core)
        core = NewCore(coreID, strangeCoreTargetArea);
    core->GridSave = std::move(grid);
    MakeSaveTikkorCall(*core);
}

void UserTikkorHandler::MakeSaveTikkorCall(TikkorCoreData& core)
{
    // The mark comes first. If a call is still under way, it is all that happens now, and
    // SettingsAnswered sends the latest state later; three changes during one call thus cost a
    // single further call.
    unsaved.Add(core.CoreID);
    if (!underWay.Contains(core.CoreID)) // else the older settings might arrive last
        SendSettings(core);
}

void UserTikkorHandler::SendSettings(TikkorCoreData& core)
{
    // The mark goes before the call, so that a change made while waiting for the answer sets it
    // anew and isn't taken for sent.
    unsaved.Remove(core.CoreID);
    ++underWay[core.CoreID];
    Json preferences;
    preferences.Set("formation"_sym, core.UserPreferenceForTask(TikkorAutoTask::Formation));
    preferences.Set("reset"_sym, core.UserPreferenceForTask(TikkorAutoTask::Reset));
    preferences.Set("buff"_sym, core.UserPreferenceForTask(TikkorAutoTask::Buff));
    core.Properties.Set("formation_enabled"_sym, core.CanLoadFormation());
    core.Properties.Set("toggle_preferences"_sym, std::move(preferences));
    // The check-in goes out as a point in time, not as a remainder: at Unix time 1000000 with 3600
    // seconds left the server gets 1003600. The answer is tied to the id, because the core may be
    // one that isn't kept in cores.
    ServerRequests::Instance().SaveTikkor(core.CoreID, core.GridSave, core.InstanceID, core.FormationSaves,
        core.TargetArea(), core.Buffs, std::int64_t(engine::Utils::NowTimeUnix() + core.TimeUntilCheckin()),
        core.Properties,
        Bind(this, [this, id = core.CoreID](const Json& answer) { SettingsAnswered(id, !answer.IsNothing()); }));
}

void UserTikkorHandler::SettingsAnswered(std::int32_t coreID, bool arrived)
{
    // AddSaveData may start a second call before the first is answered. Then the first answer
    // brings the count from 2 to 1 and marks the core, and the second brings it to 0 and, if it
    // arrived, sends the settings once more, this time alone.
    if (--underWay[coreID] > 0) {
        unsaved.Add(coreID); // nobody knows which of the calls came last
        return;
    }
    underWay.Remove(coreID);
    TikkorCoreData* const core = GetTikkorCoreData(coreID);
    // After a failed call the core is just marked and waits for the next change or account save;
    // an immediate repeat could go round without end while the server can't be reached.
    if (!arrived)
        unsaved.Add(coreID);
    else if (core && unsaved.Contains(coreID))
        SendSettings(*core);
}

// Nothing else tells the server of a core's settings. So what it hasn't confirmed goes out once more with each save of
// the account, above all with the last one before the game closes or reads the account anew.
void UserTikkorHandler::AddSaveData(Json&, bool)
{
    for (const Ref<TikkorCoreData>& core : cores)
        if (unsaved.Contains(core->CoreID) || underWay.Contains(core->CoreID))
            SendSettings(*core);
}

void UserTikkorHandler::CheckInOnCore(std::int32_t coreID)
{
    if (GetTikkorCoreData(coreID) && OstvarsGameDataSet::Instance().GetTikkorCoreDefByID(coreID))
        ParentUser().EventDispatcher().FireTikkorCoreCheckedOn(coreID);
}

void UserTikkorHandler::SwapCoreToInstance(std::int32_t partyID, std::int32_t coreID)
{
    TikkorCoreData* const moved = GetTikkorCoreData(coreID);
    // Looked up before anything is attached; afterwards two cores would carry the same party id
    // and the search might return the moved one.
    TikkorCoreData* const displaced = partyID > 0 ? GetTikkorCoreDataByInstance(partyID) : nullptr;
    // Covers two cases: the core serves this party already, or there is neither a core to move nor
    // one to displace.
    if (moved == displaced)
        return;
    partyID = std::max(partyID, 0);
    if (moved) {
        Attach(*moved, partyID);
        ClearAndReapplyEffectsOnCore(coreID);
        UserStatHandler& stats = ParentUser().StatHandler();
        if (!stats.TikkorCoreAssigned) {
            stats.TikkorCoreAssigned = true;
            stats.StatChanged("TikkorCoreAssigned"_sym);
        }
    }
    if (displaced) {
        Attach(*displaced, 0);
        ResetEffectsOnCore(displaced->CoreID);
    }
    // An example: core 5 goes to party 2, which core 3 has served. The arguments are then 3, 5, 0,
    // 2. If coreID isn't owned, core 3 is merely taken off and they are 3, 0, 0, 0.
    ServerRequests::Instance().AssignTikkorCores(
        displaced ? displaced->CoreID : 0, moved ? coreID : 0, 0, moved ? partyID : 0, {});
}

void UserTikkorHandler::Attach(TikkorCoreData& core, std::int32_t partyID)
{
    core.InstanceID = partyID;
    for (auto& [task, on] : core.TogglePreferences)
        on = false;
    MakeSaveTikkorCall(core);
}

// --- Buying a core

bool UserTikkorHandler::PurchaseTikkorCore(std::int32_t coreID, TikkorCostType cost, std::int32_t amount)
{
    if (GetTikkorCoreData(coreID)) {
        base::Log::Warning(base::Concat("Core ", coreID, " is owned already"));
        return false;
    }
    const bool canPay = cost == TikkorCostType::Gems ? ParentUser().RedRubies() >= amount
        : cost == TikkorCostType::Silver
        ? ParentUser().ChestHandler().GetChestCount(silverChestID, PackMode::SingleChests) >= amount
        : false;
    if (!canPay) {
        GameDialogs::Instance().ShowPrettyMessageBox(
            Text("USERTIKKORHANDLER_YOU_DO_TEXT"_sym, "You do not have enough of that item to make this purchase."),
            "OK");
        return false;
    }
    // Add fails if the core is in the set already, so a second click neither pays nor sends again.
    // The answer takes it out, whether the purchase succeeded or not.
    if (!buying.Add(coreID))
        return false; // the answer is on its way
    TakePayment(cost, amount);
    // The payment is taken before the answer. If the account has been read anew in the meantime,
    // the balance comes from that reading, and correcting it here would count the payment twice;
    // hence the checks of IsLatest.
    const auto answered = [this, coreID, cost, amount, reading = AccountReading()](const Json& answer) {
        buying.Remove(coreID);
        if (Succeeded(answer)) {
            const std::int32_t price = SafeRead::Int(answer, "price"_sym, amount);
            // With 100 taken and a price of 80 this passes −20, which gives 20 back. An answer
            // without a price counts as the amount paid.
            if (price != amount && reading.IsLatest()) // it has fallen
                TakePayment(cost, price - amount);
            ReadInPlay(answer);
            ParentUser().EventDispatcher().FireTikkorCorePurchased(coreID);
        } else if (reading.IsLatest())
            TakePayment(cost, -amount);
    };
    ServerRequests::Instance().PurchaseTikkorCore(coreID, amount, Bind(this, answered));
    return true;
}

void UserTikkorHandler::TakePayment(TikkorCostType cost, std::int32_t amount) const
{
    UserData& user = ParentUser();
    if (cost == TikkorCostType::Silver) {
        user.ChestHandler().AddChests(silverChestID, -amount, false);
        return;
    }
    // The balance and the total spent move in opposite directions, so a negative amount undoes
    // both: −20 adds 20 rubies and lowers the total by 20.
    user.SetRedRubies(user.RedRubies() - amount);
    user.SetRedRubiesSpent(user.RedRubiesSpent() + amount);
}

// --- Experience

void UserTikkorHandler::AddTikkorExpToCore(std::int32_t coreID, std::int32_t exp)
{
    TikkorCoreData* const core = GetTikkorCoreData(coreID);
    if (!core || exp <= 0)
        return;
    core->ExpTotal += exp;
    ParentUser().EventDispatcher().FireTikkorCoreExpGained(coreID, float(exp));
}

void UserTikkorHandler::AddTikkorExpToInstance(
    std::int32_t partyID, std::int32_t exp, Callback<void(TikkorCoreData&, std::int32_t exp)> added)
{
    TikkorCoreData* const core = partyID > 0 ? GetTikkorCoreDataByInstance(partyID) : nullptr;
    if (!core || exp <= 0)
        return;
    // Unlike AddTikkorExpToCore this fires no event; the caller learns of the gain through the
    // callback, which gets the core with its total already raised.
    core->ExpTotal += exp;
    added(*core, exp);
}

void UserTikkorHandler::TikkorForceExpGainToInstance(std::int32_t partyID, std::int32_t exp)
{
    AddTikkorExpToInstance(partyID, exp, [](TikkorCoreData& core, std::int32_t amount) {
        base::Log::Info(base::Concat(
            "Core ", core.CoreID, " of party ", core.InstanceID, " gained ", amount, " experience while offline"));
    });
}

void UserTikkorHandler::InstanceActivated(QuellaneGameInstance& party)
{
    party.Events().AreaCompleted.Add(Bind<&UserTikkorHandler::AreaCompleted>(this));
}

void UserTikkorHandler::InstanceDeactivated(QuellaneGameInstance& party)
{
    party.Events().AreaCompleted.Remove(Bind<&UserTikkorHandler::AreaCompleted>(this));
}

void UserTikkorHandler::AreaCompleted(ActiveCampaignData& campaign)
{
    const QuellaneGameInstance& party = campaign.GameInstance();
    // The core is looked up at each completed area, so a swap takes effect at once without a new
    // registration. Background progress earns nothing here.
    const TikkorCoreData* const core = GetTikkorCoreDataByInstance(party.GameInstanceId());
    if (core && party.InstanceMode() != GameInstanceMode::BackgroundProgress)
        AddTikkorExpToCore(core->CoreID, 1);
}

// --- What a core does by itself

FormationSaveV2Def* UserTikkorHandler::GetFormationSaveFromCoreSave(
    std::int32_t campaignID, QuellaneGameInstance& party) const
{
    const TikkorCoreData* const core = GetTikkorCoreDataByInstance(party.GameInstanceId());
    const std::int32_t saveID = core ? core->FormationSaves.Get(campaignID) : 0;
    return saveID != 0 ? party.FormationSaveHandler().GetFormationDef(saveID) : nullptr;
}

std::vector<std::int32_t> UserTikkorHandler::GetAutoBuffsForAreaRange(
    std::int32_t partyID, std::int32_t startArea, std::int32_t endArea) const
{
    std::vector<std::int32_t> buffs;
    const TikkorCoreData* const core = GetTikkorCoreDataByInstance(partyID);
    // Both ends count: for areas 100 to 105 a buff set to 103 is used, and so is one set to 105.
    // With an end of −1 the second condition can't hold and only area 100 matches.
    if (core && core->CanAutoBuff())
        for (const auto& [buff, area] : core->Buffs)
            if (area == startArea || (area > startArea && area <= endArea))
                buffs.push_back(buff);
    return buffs;
}

void UserTikkorHandler::Setup()
{
    ParentUser().EventDispatcher().FormationSaveChanged.Add(Bind<&UserTikkorHandler::FormationSaveChanged>(this));
}

// Cores forget a save that was deleted.
void UserTikkorHandler::FormationSaveChanged(FormationSaveV2Def* save)
{
    QuellaneGameInstance* const party = Game::Instance().ActiveValdrunsInstance();
    // The event also comes for saves that still exist. One that the active party's handler can no
    // longer find counts as deleted; without an active party nothing can be checked, and the cores
    // stay unchanged.
    if (!save || !party || party->FormationSaveHandler().GetFormationDef(save->SaveID))
        return;
    for (const Ref<TikkorCoreData>& core : cores)
        for (const auto& [campaign, saveID] : core->FormationSaves)
            if (saveID == save->SaveID)
                core->FormationSaves.Remove(std::int32_t(campaign));
}

// --- Pieces

TikkorPieceData& UserTikkorHandler::EnsurePiece(TikkorPieceDef& def)
{
    // The index creates an empty entry for a new id, which is filled at once with an amount of 0.
    // UnlockTile then adds one, whereas UpdateTileCount sets the count outright.
    Ref<TikkorPieceData>& piece = pieces[def.ID];
    if (!piece)
        piece = New<TikkorPieceData>(def, 0);
    return *piece;
}

void UserTikkorHandler::UnlockTile(TikkorPieceDef& def)
{
    ++EnsurePiece(def).Amount;
}

void UserTikkorHandler::UpdateTileCount(std::int32_t pieceID, std::int32_t count)
{
    if (TikkorPieceDef* const def = OstvarsGameDataSet::Instance().GetTikkorPieceDefByID(pieceID))
        EnsurePiece(*def).Amount = count;
}

TikkorPieceDef* UserTikkorHandler::LookUpNextUpgrade(const TikkorPieceDef& piece) const
{
    // Epic ends the chain, and higher values have no successor either. Below it both port sets
    // must match, so that the upgrade connects to its neighbours on the grid as the old piece did.
    if (piece.RarityValue >= Rarity::Epic)
        return nullptr;
    const auto next = Rarity(std::int32_t(piece.RarityValue) + 1);
    for (const Ref<TikkorPieceDef>& def : OstvarsGameDataSet::Instance().TikkorPieceDefines())
        if (def->RarityValue == next && def->Ports == piece.Ports && def->InputPorts == piece.InputPorts)
            return def;
    return nullptr;
}

// --- Saved layouts

void UserTikkorHandler::LayoutManagerCreateSave(const TikkorLayoutSaveDef& layout, Callback<void(bool success)> done)
{
    ServerRequests::Instance().CreateTikkorLayoutSave(layout, TellSuccess(*this, std::move(done)));
}

void UserTikkorHandler::LayoutManagerUpdateSave(
    const TikkorLayoutSaveDef& layout, const TikkorLayoutSaveDef& target, Callback<void(bool success)> done)
{
    ServerRequests::Instance().UpdateTikkorLayoutSave(layout, target, TellSuccess(*this, std::move(done)));
}

void UserTikkorHandler::LayoutManagerDeleteSave(const TikkorLayoutSaveDef& target, Callback<void(bool success)> done)
{
    ServerRequests::Instance().DeleteTikkorLayoutSave(target, TellSuccess(*this, std::move(done)));
}

void UserTikkorHandler::LayoutManagerGetSavesByCoreId(
    std::int32_t coreID, Callback<void(const std::vector<Ref<TikkorLayoutSaveDef>>* saves)> done)
{
    ServerRequests::Instance().GetTikkorLayoutSaves(coreID, Bind(this, [done](const Json& answer) {
        // Null tells a failed call from a core without layouts, for which the list is empty.
        if (answer.IsNothing())
            return done(nullptr);
        std::vector<Ref<TikkorLayoutSaveDef>> layouts;
        for (const Json& record : answer["saves"_sym].Items())
            layouts.emplace_back(New<TikkorLayoutSaveDef>())->ReadData(record);
        // The list lives only until this call returns; a receiver that needs the layouts later has
        // to copy the references, not keep the pointer.
        done(&layouts);
    }));
}

}
