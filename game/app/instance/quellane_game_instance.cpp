/*
 * Builds a party, moves it between states and fills it from the record it is given. The
 * constructor makes the campaign and the data handlers; Init adds the screen, the controller and
 * the offline handler, and has to run before ReadData, which uses the offline handler unchecked.
 * SetUserInstance attaches a record, then reads the details it already holds or asks for a reload.
 * SetState tells listeners of a change, while Init assigns the state directly.
 */
#include "game/app/instance/quellane_game_instance.h"

#include "engine/foundation/engine_settings.h"
#include "engine/foundation/safe_read.h"
#include "game/app/game.h"
#include "game/app/instance/time_scale_data.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/offline/offline_progress_handler_old.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/battle/ostvars_game_screen.h"
#include "game/console/console_ostvars_game_screen.h"
#include "game/user/account/user_data.h"
#include "game/user/account/user_instance_formation_save_handler.h"
#include "game/user/party/user_instance_analytics_handler.h"
#include "game/user/party/user_instance_buff_handler.h"
#include "game/user/party/user_instance_data.h"
#include "game/user/party/user_instance_hero_handler.h"
#include "game/user/party/user_instance_objective_handler.h"
#include "game/user/party/user_instance_patron_handler.h"
#include "game/user/party/user_instance_reset_handler.h"
#include "game/user/party/user_instance_stat_handler.h"

namespace game
{

// Members are built in the order in which the header declares them, so the campaign exists before
// a handler is given this half-built object. The list of time scales begins with one layer, the
// lowest.
QuellaneGameInstance::QuellaneGameInstance()
    : campaign(New<ActiveCampaignData>(*this)),
      heroHandler(New<UserInstanceHeroHandler>(UserData::Instance(), *this)),
      objectiveHandler(New<UserInstanceObjectiveHandler>(UserData::Instance(), *this)),
      resetHandler(New<UserInstanceResetHandler>(UserData::Instance(), *this)),
      statHandler(New<UserInstanceStatHandler>(UserData::Instance(), *this)),
      analyticsHandler(New<UserInstanceAnalyticsHandler>(UserData::Instance(), *this)),
      patronHandler(New<UserInstancePatronHandler>(UserData::Instance(), *this)),
      buffHandler(New<UserInstanceBuffHandler>(UserData::Instance(), *this)),
      formationSaveHandler(New<UserInstanceFormationSaveHandler>(UserData::Instance(), *this)),
      timeScales{New<TimeScaleData>()}
{
    Events().ResetScreenClosed.Add(Bind<&QuellaneGameInstance::ResetScreenClosed>(this));
}

// A second call puts the state back to waiting and renews the game pointer, but keeps the screen,
// controller and offline handler of the first.
void QuellaneGameInstance::Init(Game& game, engine::ScreenController& screens)
{
    // Assigned without SetState, so OnStateChanged stays silent. ReadyToStartAllBackgroundProgress
    // acts in this state alone.
    state = InstanceState::WaitingForBackgroundProgressToStart;
    parentGame = &game;
    if (screen)
        return;
    // Keeps the console type at hand, since `screen` knows only the base type. Its extra step runs
    // last, once both screen and controller have had their Init.
    ConsoleOstvarsGameScreen* withGamepad = nullptr;
    if (engine::IsConsole())
        screen = withGamepad = New<ConsoleOstvarsGameScreen>(game, *this, screens);
    else
        screen = New<OstvarsGameScreen>(game, *this, screens);
    controller = New<OstvarsGameController>(*this);
    offlineHandler = OfflineProgressHandlerOLD::MakeChosen(*this);
    screen->Init();
    controller->Init();
    if (withGamepad)
        withGamepad->InitConsoleScreen();
}

// --- Accessors

std::int32_t QuellaneGameInstance::GameInstanceId() const
{
    return instanceUserData ? instanceUserData->InstanceId() : -1;
}

ActiveCampaignEventDispatcher& QuellaneGameInstance::Events()
{
    return campaign->EventDispatcher();
}

UserInstanceObjectiveHandler& QuellaneGameInstance::ObjectiveHandler()
{
    return *objectiveHandler;
}

UserInstanceResetHandler& QuellaneGameInstance::ResetHandler() const
{
    return *resetHandler;
}

UserInstanceAnalyticsHandler& QuellaneGameInstance::AnalyticsHandler()
{
    return *analyticsHandler;
}

UserInstancePatronHandler& QuellaneGameInstance::PatronHandler()
{
    return *patronHandler;
}

UserInstanceFormationSaveHandler& QuellaneGameInstance::FormationSaveHandler()
{
    return *formationSaveHandler;
}

std::array<UserInstanceDataHandler*, 8> QuellaneGameInstance::DataHandlers() const
{
    return {heroHandler.Get(), objectiveHandler.Get(), resetHandler.Get(), statHandler.Get(), analyticsHandler.Get(),
        patronHandler.Get(), buffHandler.Get(), formationSaveHandler.Get()};
}

// --- State

bool QuellaneGameInstance::IsActiveInstance() const
{
    return Game::Instance().ActiveValdrunsInstance() == this;
}

bool QuellaneGameInstance::FullUI() const
{
    return IsActiveInstance() && state != InstanceState::WorldMap && IsForgroundInstance();
}

bool QuellaneGameInstance::IsActiveForUserActions() const
{
    return state == InstanceState::Running || state == InstanceState::WorldMap;
}

void QuellaneGameInstance::SetState(InstanceState to)
{
    if (state == to)
        return;
    // Whatever ends the running, be it a reload, the world map or a clear, the record is stopped
    // while the state still says Running.
    if (state == InstanceState::Running && instanceUserData)
        instanceUserData->Stop();
    state = to;
    // An earlier registration is dropped first, so a change from None to Cleared doesn't add a
    // second one. Only a party that isn't the active one and has nothing to play registers again.
    StopWaitingForReadyParty();
    if (!IsActiveInstance() && IsIdle())
        WaitForReadyParty();
    // Last, so that listeners find the new state in place.
    OnStateChanged();
}

void QuellaneGameInstance::ResetScreenClosed()
{
    SetState(InstanceState::WorldMap);
}

bool QuellaneGameInstance::WasHeroInitiallyUnavailable(std::int32_t heroID) const
{
    return initiallyUnavailableHeroes.Contains(heroID);
}

std::int32_t QuellaneGameInstance::NumInitiallyUnavailableHeroes() const
{
    return initiallyUnavailableHeroes.Count();
}

std::int32_t QuellaneGameInstance::NumInitiallyUnavailableOwnedHeroes() const
{
    return initiallyUnavailableOwnedHeroes.Count();
}

// --- Its record

void QuellaneGameInstance::SetUserInstance(
    UserInstanceData& record, bool loadIfNeeded, bool start, bool fireGameStarted)
{
    instanceUserData = &record;
    if (IsActiveInstance())
        record.SetActive(*this);
    else
        record.SetBGProgress(*this);
    const auto setup = [this, fireGameStarted] { SetupInstance(fireGameStarted); };
    // Details that the record already holds are used without asking the server. With neither
    // details nor loadIfNeeded, the record is attached and nothing more happens.
    if (record.LastUserData().AsDictionary()) {
        UserData::Instance().ReadDefines(record.LastUserData(), GameInstanceId());
        ReadData();
        if (start)
            setup();
    } else if (loadIfNeeded)
        ReloadInstance(start ? Bind(this, setup) : Callback<void()>());
}

void QuellaneGameInstance::ReadData()
{
    if (!instanceUserData)
        return;
    const Json details = instanceUserData->LastUserData();
    offlineHandler->Setup();
    // -1 means no adventure, and a missing entry reads the same.
    AtReadTimeWillBeOnAdventure = SafeRead::Int(details, "current_adventure_id"_sym, -1) != -1;
    FirstLoadOnAdventure = SafeRead::Bool(details, "first_load_on_adventure"_sym);
    hasUnseenOfflineProgress = SafeRead::Bool(details, "has_unseen_offline_progress"_sym);
    InstanceLoadTimeSinceLastSave = SafeRead::Int(details, "seconds_since_last_save"_sym);
    // A record without this entry leaves the present level as it is.
    ClickLevel = SafeRead::Int(details, "click_level"_sym, ClickLevel);
    campaign->SetGold(SafeRead::Quad(details, "gold"_sym));
    // Has to come before campaign->Init, which asks the objective handler for the current
    // adventure.
    for (UserInstanceDataHandler* const handler : DataHandlers())
        handler->ReadData(details);
    if (details.Has("auto_reset_stats"_sym))
        ResetsSinceLastManual = SafeRead::Int(details["auto_reset_stats"_sym], "resets_since_last_manual"_sym);
    // The choice of area below asks whether time is being caught up, so the offline handler reads
    // its part first.
    offlineHandler->ReadData(details);

    const std::int32_t highestArea = std::max(1, SafeRead::Int(details, "highest_area"_sym)); // there is no area 0
    std::int32_t area = std::max(1, SafeRead::Int(details, "current_area"_sym));
    // With current_area 12 and highest_area 15, a catch-up with auto progress begins in area 15;
    // otherwise the party stands in 12.
    if (offlineHandler->InOfflineProgress() && offlineHandler->AnyAutoProgressEnabled())
        area = highestArea;
    AnalyticsAreaLevel = area;
    campaign->Init(objectiveHandler->CurrentAdventure(), area, highestArea);
    // Clear switches this off again.
    Events().Active = true;
}

}
