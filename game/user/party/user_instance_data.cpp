/*
 * Holds what is known of one party, whether or not a game instance runs it at the moment: the
 * server's last details, the age of its save, summaries and its progress in the background. That
 * progress has two modes, chosen by a setting. In one, the age of the save decides when a party
 * may be simulated; in the other, Update leads it through windows of time that are made ready,
 * simulated, saved and followed by the next. The methods for display take the running party first,
 * then the last simulation, then the state at loading.
 */
#include "game/user/party/user_instance_data.h"

#include "base/log.h"
#include "base/text.h"
#include "engine/core/util/utils_time.h"
#include "engine/foundation/safe_read.h"
#include "game/app/game.h"
#include "game/app/game_settings.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/formation/formation.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/offline/offline_progress_handler_v2.h"
#include "game/battle/offline/offline_types.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/debug/debug_utils.h"
#include "game/defs/campaigns/adventure_def.h"
#include "game/defs/heroes/hero_def.h"
#include "game/game_text.h"
#include "game/server/server_requests.h"
#include "game/user/account/user_data.h"
#include "game/user/account/user_event_dispatcher.h"
#include "game/user/account/user_options.h"
#include "game/user/features/tikkor_core_data.h"
#include "game/user/features/user_tikkor_handler.h"
#include "game/user/party/user_instance_stat_handler.h"

namespace game
{

namespace
{

constexpr std::int32_t caughtUpSeconds = 29; // saved no longer ago: the party has reached the present
constexpr std::int32_t ignoreForSecondsAfterReset = 300; // a party isn't called stuck so soon

std::int64_t Now()
{
    return engine::Utils::NowTime();
}

// Asked anew at each use. The fields for windows have a meaning only while this is false.
bool MovedMode()
{
    return GameSettings::Instance().UseMovedBGProgress;
}

bool InOfflineProgress(const QuellaneGameInstance* party)
{
    return party && party->OfflineHandler()
        && party->OfflineHandler()->OfflineMode() == OfflineProgressMode::OfflineProgress;
}

}

// Negative as long as the window hasn't begun.
std::int64_t BackgroundProgressWindow::SecondsSinceStart() const
{
    return Now() - StartSeconds;
}

std::int64_t BackgroundProgressWindow::SecondsUntilEnd() const
{
    return std::max<std::int64_t>(EndSeconds - Now(), 0);
}

bool BackgroundProgressWindow::Passed() const
{
    return Now() >= EndSeconds;
}

// The start belongs to the window and the end doesn't: at EndSeconds it has already passed.
bool BackgroundProgressWindow::InWindow() const
{
    return StartSeconds <= Now() && !Passed();
}

// How far the window has gone, from 0 to 1: one from 100 to 400 gives 0.25 at 175. A window
// without length counts as finished, which also avoids a division by zero.
double BackgroundProgressWindow::TValue() const
{
    return Length() > 0 ? std::clamp(double(SecondsSinceStart()) / double(Length()), 0.0, 1.0) : 1;
}

// --- What the server tells

void UserInstanceData::SetLastUserData(Json details)
{
    // Set even if the details turn out to be no dictionary; in that case the summary and the age
    // of the save stay as they were.
    isGone = false;
    lastUserData = std::move(details);
    if (!lastUserData.AsDictionary())
        return;
    SettleOpenReport();
    SetTimeSinceLastSave(SafeRead::Int(lastUserData, "seconds_since_last_save"_sym));
    loadTimeSummary = InstanceSummary(lastUserData);
    ServerRequiredOffline = SafeRead::Bool(lastUserData, "offline_progress_required"_sym);
    // An empty slot is -1, so a formation of 5, -1, 12 counts two. Details without a formation
    // give 0.
    lastLoadActiveValdruns = 0;
    if (lastUserData.Has("formation"_sym))
        lastLoadActiveValdruns = static_cast<std::int32_t>(
            std::ranges::count_if(loadTimeSummary.Formation, [](std::int32_t hero) { return hero != -1; }));
}

// Takes the hero out of each copy of the loaded state, or summaries and later readers of the
// details would still find him in the party.
void UserInstanceData::HeroLeft(const Hero& hero)
{
    const std::int32_t id = hero.Def().ID;
    savedLevels.Remove(id);
    std::ranges::replace(loadTimeSummary.Formation, id, -1);
    Json formation = lastUserData["formation"_sym];
    if (Json::List* const slots = formation.AsList()) {
        std::ranges::replace(*slots, Json(id), Json(-1));
        lastUserData.Set("formation"_sym, std::move(formation));
    }
    Json seats = lastUserData["hero_in_seats"_sym];
    if (Json::Dictionary* const heroes = seats.AsDictionary()) {
        // The seats are keyed by their number as text, so seat 3 is found under "3".
        heroes->Remove(std::string_view(base::Concat(hero.Def().SeatID)));
        lastUserData.Set("hero_in_seats"_sym, std::move(seats));
    }
}

void UserInstanceData::Clear()
{
    savedLevels.Clear(); // the heroes are read, too
    BlockBGProgress = false;
    bgWindowReady = false;
    Saving = SaveMode::None;
    isGone = true; // until the account's details list it
    lastUserData = {};
    loadTimeSummary = {}; // or a party that is gone would still hold its adventure
    lastLoadActiveValdruns = 0;
    // Listeners are called here if a party was assigned. They find the details and the load
    // summary empty, but the window and the last simulation still set.
    SetAssignedGameInstance(nullptr);
    currentBGWindow.reset();
    DropLastBGProgress();
    startSeconds.reset();
    stopSeconds.reset();
    lastSimulationSummary.reset();
}

std::string UserInstanceData::DefaultPartyName() const
{
    return base::Concat(Text("adventure_party"_sym, "Adventure Party"), " ", instanceID);
}

// A name of nothing but blanks counts as none.
std::string UserInstanceData::PartyName() const
{
    return base::Trim(CustomName).empty() ? DefaultPartyName() : CustomName;
}

void UserInstanceData::Rename(std::string_view wanted)
{
    std::string name(base::Trim(wanted));
    // The default name is stored as no name, so it keeps following the text and the party's
    // number.
    if (name == DefaultPartyName())
        name.clear();
    if (name == CustomName)
        return;
    // Takes a refused name back, or the next save would bring it to the server.
    const auto answered = [this, name, before = std::exchange(CustomName, name)](const Json& answer) {
        // The old name returns only if the refused one is still in use. If B is refused after the
        // player has already chosen C, C stays.
        if (!SafeRead::Bool(answer, "success"_sym) && CustomName == name)
            CustomName = before;
    };
    ServerRequests::Instance().SaveInstanceName(instanceID, name, Bind(this, answered));
}

std::int32_t UserInstanceData::TimeSinceLastSave() const
{
    // -1 stands for an unknown age and doesn't grow with the clock.
    if (baseTimeSinceLastSave == -1)
        return -1;
    // An age of 100 told 20 seconds ago is 120 now. If the clock was set back, the age stays at
    // what was told.
    return baseTimeSinceLastSave
        + static_cast<std::int32_t>(std::max<std::int64_t>(Now() - baseTimeSinceLastSaveSet, 0));
}

void UserInstanceData::SetTimeSinceLastSave(std::int32_t to)
{
    // Compared with the age as it has grown since, so a value that only confirms the clock sets
    // off no event.
    if (to == TimeSinceLastSave())
        return;
    baseTimeSinceLastSave = to;
    baseTimeSinceLastSaveSet = Now();
    // The flag is only set here, not taken back when the save grows older. UserInstanceBuffHandler
    // reads it to decide whether buffs run off while the party is away.
    if (to >= 0 && to <= caughtUpSeconds)
        InstanceCaughtUpRealTime = true;
    OnTimeSinceLastSaveChanged();
}

std::int32_t UserInstanceData::SecondsToSimulate() const
{
    return DebugUtils::OverrideBGCatchupTime().value_or(DefaultSecondsToSimulate);
}

// --- The party that runs it

void UserInstanceData::SetAssignedGameInstance(QuellaneGameInstance* to)
{
    // The new party is in place before listeners are called, and assigning the same one again
    // tells nobody.
    if (std::exchange(assignedGameInstance, to) != to)
        OnAssignedInstanceChanged(to);
}

bool UserInstanceData::IsActiveInstance() const
{
    const QuellaneGameInstance* const active = Game::Instance().ActiveValdrunsInstance();
    return active && active->InstanceUserData() == this;
}

// Counts the heroes on the field, without escorts, if the party has a controller; otherwise the
// number from the last loading has to do.
std::int32_t UserInstanceData::ActiveValdrunsCount() const
{
    const OstvarsGameController* const controller = assignedGameInstance ? assignedGameInstance->Controller() : nullptr;
    if (!controller)
        return lastLoadActiveValdruns;
    return static_cast<std::int32_t>(std::ranges::count_if(controller->GetFormation().Slots(),
        [](const FormationSlot* slot) { return slot->GetHero() && !slot->GetHero()->IsEscort(); }));
}

// Forgets why the last offline run stopped or failed, since GetIsInstanceStuck would otherwise go
// on judging by it. This is done before the listeners of the assignment are called.
void UserInstanceData::SetActive(QuellaneGameInstance& party)
{
    lastOfflineStopReason.reset();
    HasOfflineResetFailed = false;
    lastSimulationSummary.reset();
    SetAssignedGameInstance(&party);
}

// Takes up the ready window, so it isn't offered a second time. Unlike SetActive, it leaves the
// reason of the last offline stop alone.
void UserInstanceData::SetBGProgress(QuellaneGameInstance& party)
{
    lastSimulationSummary.reset();
    bgWindowReady = false;
    SetAssignedGameInstance(&party);
}

void UserInstanceData::Start()
{
    // A run that only catches up offline doesn't count as having been online.
    if (!InOfflineProgress(assignedGameInstance)) {
        LastOfflineDialogBarUsed = 0;
        HasRunOnline = true;
    }
    startSeconds = Now();
    stopSeconds.reset();
}

void UserInstanceData::Stop()
{
    stopSeconds = Now();
}

// Nothing before the first Start. While the party runs the time grows; after Stop it stands still,
// so a start at 100 and a stop at 160 give 60.
std::optional<std::int64_t> UserInstanceData::TimeRunning() const
{
    if (!startSeconds)
        return {};
    return stopSeconds.value_or(Now()) - *startSeconds;
}

// --- Progress in the background

bool UserInstanceData::CanDoManualReset() const
{
    return Saving != SaveMode::Saving && Saving != SaveMode::ManualReset;
}

bool UserInstanceData::ReadyForBGProgress() const
{
    // In both modes a party has to wait while a save is pending or a game instance has it.
    if (Saving != SaveMode::None || assignedGameInstance)
        return false;
    if (!MovedMode())
        return bgWindowReady;
    // An unknown age of -1 is below any positive limit, so such a party is ready only if the
    // server requires it.
    return loadTimeSummary.Adventure && !BlockBGProgress
        && (ServerRequiredOffline || TimeSinceLastSave() >= SecondsToSimulate());
}

std::string UserInstanceData::DebugReadyInfo() const
{
    // The mode's value is the index, so the names must stand in the order of SaveMode, and a new
    // mode needs its name here.
    static constexpr std::array<std::string_view, 4> modes{"WaitingForSave", "Saving", "ManualReset", "None"};
    const auto text = [](bool value) { return value ? "True" : "False"; };
    return base::Concat(
        text(ReadyForBGProgress()), ";", text(bgWindowReady), ";", modes[std::size_t(Saving)], ";", text(Running()));
}

// Returns true, with a warning in the log, if windows aren't in use; callers then leave everything
// unchanged.
bool UserInstanceData::RefuseWindows(std::string_view operation) const
{
    if (MovedMode())
        base::Log::Warning(base::Concat("party ", instanceID, " has no windows of background progress: ", operation));
    return MovedMode();
}

void UserInstanceData::TellWhenReady() const
{
    if (!MovedMode() && ReadyForBGProgress())
        UserData::Instance().EventDispatcher().FireInstanceReadyForBGProgress();
}

void UserInstanceData::SetBGWindowReady()
{
    if (RefuseWindows("SetBGWindowReady"))
        return;
    BlockBGProgress = false;
    bgWindowReady = true;
    TellWhenReady();
}

void UserInstanceData::SetCurrentBGWindow(std::optional<BackgroundProgressWindow> to)
{
    // Taking the window away is allowed in both modes, as Clear and the like must work in either.
    if (to && RefuseWindows("SetCurrentBGWindow"))
        return;
    currentBGWindow = to;
    if (to)
        TellWhenReady();
}

void UserInstanceData::SetBGWindow()
{
    if (RefuseWindows("SetBGWindow") || currentBGWindow)
        return;
    // The window also plays the time away before it, which may have been too short for a catch-up.
    const std::int64_t lastSave = Now() - std::max(0, TimeSinceLastSave());
    // With a save 100 seconds old the window begins 100 seconds ago. An unknown age of -1 is taken
    // as 0, so it begins now.
    SetCurrentBGWindow(BackgroundProgressWindow{lastSave, Now() + SecondsToSimulate()});
}

// Moves the window on by one step at most, and does nothing in the mode without windows or before
// the first window is set.
void UserInstanceData::Update()
{
    if (MovedMode() || !currentBGWindow)
        return;
    BackgroundProgressWindow& window = *currentBGWindow;
    // A window that passes without being simulated is stretched: one from 0 to 600 seen at 650
    // becomes 0 to 650, so no time is lost. A simulated one waits until its party is released,
    // then a pending save is made, and after that the next window begins now.
    if (!window.Passed()) {
        // The test of bgWindowReady keeps the event from being fired again at each update.
        if (!assignedGameInstance && !window.Simulated && Saving == SaveMode::None && !bgWindowReady
            && !BlockBGProgress)
            SetBGWindowReady();
    } else if (!window.Simulated)
        window.EndSeconds = Now();
    else if (assignedGameInstance)
        return;
    else if (Saving == SaveMode::WaitingForSave)
        SaveLastBGProgress();
    else
        SetCurrentBGWindow(BackgroundProgressWindow{Now(), Now() + SecondsToSimulate()});
}

void UserInstanceData::StopAndRedoProgress(bool startAgainImmediately)
{
    if (IsActiveInstance())
        return;
    // The run is cancelled before the fields below are set, so they describe the party after its
    // end.
    if (assignedGameInstance)
        assignedGameInstance->CancelProgressNow(true);
    BlockBGProgress = !startAgainImmediately;
    if (!MovedMode()) {
        bgWindowReady = false; // nobody takes it yet
        BackgroundProgressWindow window{UserData::Instance().LastUserDataReadSeconds, Now()};
        // The old window is kept but must begin at least a second ago and reach to now. At 1000,
        // one from 1000 to 1600 becomes 999 to 1600.
        if (currentBGWindow)
            window = {std::min(Now() - 1, currentBGWindow->StartSeconds), std::max(Now(), currentBGWindow->EndSeconds)};
        SetCurrentBGWindow(window);
    }
    // Only a save that hasn't begun is called off. If one is under way, the party isn't made ready
    // below; Update can do that later.
    if (Saving == SaveMode::WaitingForSave)
        Saving = SaveMode::None;
    GiveUpLastBGProgress();
    lastSimulationSummary.reset();
    if (!MovedMode() && Saving == SaveMode::None && startAgainImmediately)
        SetBGWindowReady();
}

// --- Summaries

InstanceSummary UserInstanceData::GetInstanceSummary() const
{
    if (assignedGameInstance && assignedGameInstance->State() == InstanceState::Running)
        return InstanceSummary(*assignedGameInstance);
    return lastSimulationSummary.value_or(loadTimeSummary);
}

void UserInstanceData::SetLastSimulationSummary()
{
    // The first summary stays until it is reset, so later calls don't overwrite it. Without a
    // party an empty one is stored, which counts as a summary, too.
    if (!lastSimulationSummary)
        lastSimulationSummary = assignedGameInstance ? InstanceSummary(*assignedGameInstance) : InstanceSummary();
}

// The areas between which the display moves. Both are the same where nothing is to be animated:
// for the party in the foreground, and throughout in the mode without windows.
std::pair<std::int32_t, std::int32_t> UserInstanceData::GetTweenAreaRange(bool currentIfActive) const
{
    const auto twice = [](std::int32_t area) { return std::pair(area, area); };
    if (assignedGameInstance) {
        const std::int32_t current = assignedGameInstance->GetActiveCampaignData().CurrentAreaID();
        if (assignedGameInstance->IsForgroundInstance() || (currentIfActive && !MovedMode()))
            return twice(current);
        // The party is working on the area after the last one completed: with 41 done, it is in
        // 42.
        if (MovedMode())
            return twice(assignedGameInstance->OfflineHandler()
                    ? assignedGameInstance->OfflineHandler()->HighestCompletedArea() + 1
                    : current);
    }
    if (MovedMode())
        return twice(lastSimulationSummary ? lastSimulationSummary->Area : loadTimeSummary.Area);
    // From the area at loading to the one the simulation reached; without a simulated window the
    // display stands still.
    return {loadTimeSummary.Area, HasSimulatedWindow() ? lastSimulationSummary->Area : loadTimeSummary.Area};
}

Quad UserInstanceData::GetTweenedWindowGoldSummary() const
{
    if (assignedGameInstance && assignedGameInstance->IsForgroundInstance())
        return assignedGameInstance->GetActiveCampaignData().Gold();
    // This check must cover the window and the summary alike, as both are read below without
    // another test.
    if (!HasSimulatedWindow())
        return loadTimeSummary.Gold;
    const double t = currentBGWindow->TValue();
    // With 100 gold at loading, 500 after the simulation and a quarter of the window gone, 200 is
    // shown.
    return loadTimeSummary.Gold * Quad(1 - t) + lastSimulationSummary->Gold * Quad(t);
}

std::pair<std::int32_t, double> UserInstanceData::GetTweenedWindowAreaSummary() const
{
    const auto [from, to] = GetTweenAreaRange(false);
    if (MovedMode())
        return {from, 0};
    // The areas are shown as often as the party was reset meanwhile.
    const std::int32_t runs = lastSimulationSummary ? std::max(lastSimulationSummary->ResetCountWelcomeBack, 1) : 1;
    // With three runs and half the window gone this is 1.5, so the second run is half done.
    const double progress = currentBGWindow ? currentBGWindow->TValue() * runs : 0;
    // At the very end the fraction would be 0 and the display would jump back to the first area,
    // hence the 1.
    const double run = progress < runs ? progress - std::floor(progress) : 1;
    double part = 0;
    if (HasSimulatedWindow()) {
        // The half brings the part in step with the rounding of the area below. From 10 to 20 with
        // a third done, 0.33, this is 3.8: area 13 is shown with 0.8 of it passed.
        const double areas = run * (to - from) + 0.5;
        part = areas - std::ceil(areas) + 1;
    }
    return {static_cast<std::int32_t>(std::nearbyint(run * to + (1 - run) * from)), part};
}

bool UserInstanceData::GetIsInstanceStuck() const
{
    const UserOptions& options = UserOptions::Instance();
    // A party that the player keeps from progressing isn't stuck, unless progress was switched off
    // automatically.
    if ((!options.ShouldAutoProgress(instanceID) && !options.AutoProgressAutomaticallyOff) || IsActiveInstance())
        return false;
    if (HasOfflineResetFailed)
        return true;
    if (MovedMode())
        return lastOfflineStopReason && OfflineProgressHandlerV2::ReasonIsStall(*lastOfflineStopReason);
    const auto [from, to] = GetTweenAreaRange(false);
    // In the mode with windows, stuck means that a whole simulation ended in the area where it
    // began.
    if (!currentBGWindow || !currentBGWindow->Simulated || from != to)
        return false;
    const TikkorCoreData* const core = UserData::Instance().TikkorHandler().GetTikkorCoreDataByInstance(instanceID);
    // Beyond its target area the party can reset by itself, so standing still there is no reason
    // to call the player.
    if (core && core->CanAutoReset() && core->TargetArea() < to)
        return false;
    QuellaneGameInstance* const party = Game::Instance().GameInstanceById(instanceID);
    // Shortly after a reset a party may well stand in its first area. If no game instance exists,
    // there is nothing to tell the time since the reset, and it counts as stuck.
    return !party || party->StatHandler().SecondsSinceReset >= ignoreForSecondsAfterReset;
}

bool UserInstanceData::GetIsInstanceCompleted() const
{
    if (IsActiveInstance())
        return false;
    const InstanceSummary summary = GetInstanceSummary();
    // The goal itself must be done, not just reached: with a goal of 50 the party has to be in
    // area 51. Repeatable adventures are never completed.
    return summary.Adventure && !summary.Adventure->IsRepeatable()
        && summary.Area > summary.Adventure->GetAreaGoal(summary.ActivePatron, summary.ActivePatronTier);
}

}
