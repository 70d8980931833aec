#include "base/log.h"
#include "base/text.h"
#include "engine/app/game_user.h"
#include "engine/app/screen_controller.h"
#include "engine/core/simple_timer.h"
#include "engine/core/util/utils_text.h"
#include "engine/core/util/utils_time.h"
#include "engine/foundation/engine_settings.h"
#include "engine/ui/dialogs/dialog_manager.h"
#include "engine/ui/dialogs/loading_text_box.h"
#include "engine/ui/gamepad/gamepad_manager.h"
#include "game/app/account_reload.h"
#include "game/app/game.h"
#include "game/app/game_settings.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/app/loading_screen.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/battle/ostvars_game_screen.h"
#include "game/dialogs/game_dialogs.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/effects/core/effect.h"
#include "game/game_text.h"
#include "game/user/account/user_data.h"
#include "game/user/account/user_event_dispatcher.h"
#include "game/user/account/user_save_handler.h"

// When the device paused the game, its clock jumped or the account changed: what is known is dropped and read anew.
namespace game
{

namespace
{

constexpr std::int64_t clockJump = 300; // seconds
constexpr std::int32_t mostFailedReloads = 3;
constexpr float keepsOldParties = 60; // seconds after a restart, longer than any effect lasts

std::int64_t Now()
{
    return engine::Utils::NowTime();
}

}

// --- Reload

void Game::ClearAndReloadWithUserData(const Json& userDetails)
{
    reloadUserData = userDetails;
    ClearAndReloadOnNextUpdate = true;
}

void Game::ReloadIfRequested()
{
    if (!std::exchange(ClearAndReloadOnNextUpdate, false))
        return;
    lastLocalTime = 0;
    if (!reloadUserData.IsNothing())
        return ClearAndReload(false, {}, std::exchange(reloadUserData, {}));
    ++gameStartCount;
    UserData::Instance().ReStartMobileSession(std::exchange(ClearAndReloadShouldReinitialize, true));
}

// Above all when the machine has slept. First in each pass: any other save would take the time asleep from the parties.
void Game::CheckForClockJump()
{
    const QuellaneGameInstance* const party = ActiveValdrunsInstance();
    if (!gameStarted || party->IsHeadless()) { // while it loads the account is read anyway
        lastLocalTime = 0;
        return;
    }
    const std::int64_t now = Now(), before = std::exchange(lastLocalTime, now);
    if (before == 0 || std::abs(now - before) <= clockJump)
        return;
    AccountReload::SaveAndReload(before);
}

// The server lets a party catch up from its last save on: a new one would take that time away.
void Game::StandStillUntilReloaded()
{
    UserData::Instance().SaveHandler().SendNothingUntilReset();
    for (QuellaneGameInstance* const party : gameInstances)
        party->Controller()->Pause(true);
    gameStarted = false;
}

void Game::ClearAndReload(bool reRequestUser, Callback<void(Callback<void()> next)> transition, const Json& userDetails)
{
    if (closeAlreadyCalled) // it would drop the last save
        return;
    HideResetScreen(); // it would cover the next adventure
    ++gameStartCount;
    UserData& user = UserData::Instance();
    user.EventDispatcher().GameActive = false;
    for (QuellaneGameInstance* const party : std::vector(gameInstances))
        party->Clear(true);
    if (!userDetails.IsNothing()) // on the map no battle's end closes them
        GameDialogs::Instance().DismissReloadDialogs();
    ClearGameInstances();
    user.Reset();
    const std::int32_t active = Effect::NumActiveEffects(), removed = Effect::EnsureAllEffectsRemoved();
    if (const std::size_t keys = EffectKeyCollection::DebugNumEffectKeys(); active > 0 || keys > 0)
        base::Log::Warning(base::Concat(
            "LEFTOVER EFFECTS: ", active, " (manually removed: ", removed, " after teardown)  LEFTOVER KEYS: ", keys));

    if (!userDetails.IsNothing())
        ReadReloadedUser(userDetails);
    else if (!reRequestUser)
        user.ReloadUser(Bind<&Game::StartGame>(this));
    else if (transition)
        transition(Bind<&Game::ReRequestUser>(this));
    else
        ReRequestUser();
}

void Game::ReadReloadedUser(const Json& userDetails)
{
    try {
        UserData::Instance().ReadUserData(userDetails);
    } catch (const std::exception& failure) {
        base::Log::Error(base::Concat("the account can't be read: ", engine::Utils::ExceptionFormatter(failure)));
        if (failedReloads++ < mostFailedReloads)
            return CallResume();
        DisplayCannotLoadDataMessage();
        throw;
    }
    failedReloads = 0;
    for (QuellaneGameInstance* const party : gameInstancesPool)
        if (party->Controller())
            party->Controller()->Resume(true);
    lastLocalTime = 0;
    StartGame();
    AllowPauseUnsafeActions();
}

// Begins a new session. Its answer leads to ClearAndReload, which loads definitions and account anew.
void Game::CallResume()
{
    ++gameStartCount;
    UserData::Instance().ReStartMobileSession(true);
}

void Game::DisplayCannotLoadDataMessage()
{
    // What tells the player to wait would lie over the box, and a catch-up takes no input.
    HideResumingBox();
    UserData::Instance().HideSwitchingDialog();
    ActiveValdrunsInstance()->CancelProgressNow(false);
    GameDialogs::Instance().ShowPrettyMessageBox(Text("could_not_load_user"_sym), Text("retry"_sym, "Try Again"), {},
        Bind<&Game::LoadAccountAgain>(this), {.overLayer = true});
}

void Game::LoadAccountAgain()
{
    if (GetScreenController().ActiveScreen() == loadingScreen)
        return loadingScreen->LoadGameUser();
    ShowResumingBox();
    if (gameUser->Loaded)
        CallResume();
    else
        ReRequestUser();
}

void Game::ShowResumingBox()
{
    resumingBox = &engine::DialogManager::Instance().ShowLoadingTextBox(Text("resuming_dialog"_sym));
}

void Game::HideResumingBox()
{
    if (engine::Dialog* const box = std::exchange(resumingBox, nullptr))
        box->Hide(true);
}

// --- Restart

void Game::RestartGame(bool console)
{
    ++gameStartCount;
    UserData& user = UserData::Instance();
    user.EventDispatcher().GameActive = false;
    for (QuellaneGameInstance* const party : gameInstances) {
        party->Screen()->Hide();
        party->Events().Active = false;
        party->GetActiveCampaignData().ResetActive();
        party->Controller()->Clear();
        party->Controller()->ClearClearables();
    }
    GetScreenController().FinishTransition(); // no screen may outlive its party
    user.Reset();
    for (QuellaneGameInstance* const party : gameInstances) {
        party->ResetData(true);
        party->Clear(true); // or it would go on with a party of the account as long as it lives
    }
    GameSettings& settings = GameSettings::Instance();
    settings.IsGamepadDesktop = console;
    engine::EngineSettings::Instance().IsConsole
        = console || settings.IsXBox || settings.IsPlayStation || settings.IsSwitch;
    if (console)
        engine::GamepadManager::Instance().Initialize();
    else
        engine::GamepadManager::Instance().Clear();
    // Their screens were made for the other interface. Effects and timers of the battle may still use the parties.
    New<engine::SimpleTimer>(keepsOldParties, Bind(this, [parties = std::exchange(gameInstancesPool, {})] { }));
    ClearGameInstances();
    engine::DialogManager::Instance().ForgetClosedDialogs();
    ReRequestUser();
}

void Game::ReRequestUser()
{
    gameUser->ResetUser();
    gameUser->LoadFromPlatform(Bind<&Game::GameUserReloaded>(this));
}

void Game::GameUserReloaded()
{
    if (gameUser->Loaded)
        UserData::Instance().ReloadUser(Bind<&Game::StartGame>(this));
    else
        DisplayCannotLoadDataMessage();
}

// --- Pause

void Game::TogglePause(bool pause)
{
    if (!gameStarted || GetScreenController().ActiveScreen() == loadingScreen)
        return loadingScreen->TogglePause(pause);
    if (paused == pause)
        return;
    paused = pause;
    UserSaveHandler& saves = UserData::Instance().SaveHandler();
    if (paused) {
        allowPauseUnsafeActions = false;
        secondPaused = Now();
        return saves.PauseAutoSaves(*this, PauseMode::PauseTime);
    }
    const std::int64_t since = *std::exchange(secondPaused, std::nullopt), away = Now() - since;
    const std::int32_t longest = std::exchange(NextResumeDisabled, false)
        ? std::max(forceResumeAfterSeconds, resumeAfterSeconds)
        : resumeAfterSeconds;
    resumeAfterSeconds = defaultResumeAfterSeconds;
    if (away < longest) {
        saves.ResumeAutoSaves(*this);
        return AllowPauseUnsafeActions();
    }
    ShowResumingBox();
    AccountReload::SaveAndReload(since);
}

void Game::DoPauseUnsafeAction(Callback<void()> action)
{
    if (allowPauseUnsafeActions)
        action();
    else
        waitingPauseUnsafeActions.push_back(std::move(action));
}

void Game::AllowPauseUnsafeActions()
{
    allowPauseUnsafeActions = true;
    for (const Callback<void()>& action : std::exchange(waitingPauseUnsafeActions, {}))
        action();
}

}
