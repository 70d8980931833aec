/*
 * Builds the user, the loading screen and a first party, then carries the game through loading,
 * the terms of service and the offline question into the running main screen. The steps are
 * chained by callbacks: the loading screen and the dialogs get a method of Game to call when they
 * are done, so a step after them can't count on running in the same call. gameInstancesPool keeps
 * the parties across reloads, while gameInstances lists those in use. StartGame has to set up the
 * parties and give the active one its saved data before the offline question can be judged.
 */
#include "engine/app/game_user.h"
#include "engine/app/screen_controller.h"
#include "engine/app/screen_transition_fade.h"
#include "engine/app/stupid_user.h"
#include "engine/data/game_data.h"
#include "engine/display/graphic_loader.h"
#include "engine/foundation/engine_settings.h"
#include "engine/foundation/safe_read.h"
#include "engine/network/request_records.h"
#include "engine/network/server_requests_base.h"
#include "engine/ui/gamepad/gamepad_manager.h"
#include "game/app/account_reload.h"
#include "game/app/game.h"
#include "game/app/game_manager.h"
#include "game/app/game_settings.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/app/loading_screen.h"
#include "game/app/platform/device_user.h"
#include "game/app/platform/razer_manager.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/offline/offline_progress_handler_v2.h"
#include "game/battle/ostvars_game_screen.h"
#include "game/chatplay/twitch_plays_handler.h"
#include "game/defs/game_rule_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/dialogs/dont_show_again_dialog.h"
#include "game/dialogs/game_dialogs.h"
#include "game/game_text.h"
#include "game/hud/ui_settings.h"
#include "game/server/server_requests.h"
#include "game/user/account/user_data.h"
#include "game/user/party/user_instance_data.h"

// From the first screen to play. Each reload takes the second half of the way again, from StartGame on.
namespace game
{

using engine::EngineSettings;

void Game::Init(engine::Drawable& root)
{
    GameBase::Init(root);
    engine::GameData::Instance().CurrentDataSet = &OstvarsGameDataSet::Instance();
    engine::GraphicLoader::ErrorCallback = Bind(this,
        [](std::string_view message) { ServerRequests::Instance().ReportException("graphic_loader", message, {}); });
    engine::RequestRecords::Instance().AccountMayDiffer = Bind(this, [] { AccountReload::Instance().ReloadSoon(); });
    GetScreenController().SetTransition(New<engine::ScreenTransitionFade>());
    if (GameSettings::Instance().Platform == std::int32_t(GamePlatform::FACEBOOK))
        gameUser = New<engine::StupidUser>(); // the settings name the account
    else
        gameUser = New<DeviceUser>();
    // Puts one party in place before the account has told how many there are. InitParties calls it
    // again once that is known.
    ClearGameInstances();
    loadingScreen = New<LoadingScreen>(*this, GetScreenController());
    loadingScreen->Show();
    if (RazerManager* const lighting = RazerManager::Existing())
        loadingScreen->ProgressUpdated = Bind<&RazerManager::LoadingScreenUpdate>(lighting);
    if (GameSettings::Instance().IsTwitchPlays) {
        twitchPlaysHandler = New<TwitchPlaysHandler>();
        twitchPlaysHandler->Init();
    }
    UISettings::SetForDesktop();
    // Comes after SetForDesktop, so that the console's values are the ones that stay.
    if (engine::IsConsole()) {
        UISettings::SetForConsole();
        engine::GamepadManager::Instance().Initialize();
        engine::GamepadManager::Instance().DebugLayer = &TutorialLayer();
    }
    // Has to be last: loading ends in a callback that goes on towards StartGame, which relies on
    // what is set up above.
    StartLoading();
}

void Game::StartLoading()
{
    gameUser->UserAwake();
    loadingScreen->BeginLoading(*gameUser, Bind<&Game::CheckForTermsOfServiceDialog>(this));
}

// --- The terms of service

void Game::CheckForTermsOfServiceDialog()
{
    if (UserData::Instance().ShouldShowToS())
        GameDialogs::Instance().ShowTermsOfServiceDialog(Bind<&Game::TermsOfServiceSubmited>(this));
    else
        StartGame();
}

// The answer goes to the server either way. After a refusal the message box has an empty callback,
// so nothing here leads on to StartGame.
void Game::TermsOfServiceSubmited(bool accepted)
{
    ServerRequests::Instance().SubmitTermsOfServiceAccept(accepted, {});
    if (accepted)
        StartGame();
    else
        GameDialogs::Instance().ShowPrettyMessageBox(Text("GAME_PLEASE_HAVE_TEXT"_sym,
                                                         "Please have your parent or guardian contact customer "
                                                         "service."),
            {});
}

// --- Parties

void Game::ClearGameInstances()
{
    if (gameInstancesPool.empty())
        gameInstancesPool.push_back(New<QuellaneGameInstance>());
    // The first party of the pool is taken again each time. A second one stays in the pool,
    // unused, until InitParties lists it again.
    QuellaneGameInstance* const first = gameInstancesPool.front();
    gameInstances = {first};
    if (first->Screen())
        first->Screen()->ClearBGGameInstances();
}

void Game::InitParties()
{
    ClearGameInstances();
    // At most two parties are in use: one saved party gives one, and three give two. The pool
    // grows just once, so the next reload finds its second party there.
    if (UserData::Instance().UserGameInstances().Count() > 1) {
        if (gameInstancesPool.size() == 1)
            gameInstancesPool.push_back(New<QuellaneGameInstance>());
        gameInstances.push_back(gameInstancesPool[1]);
    }
    for (QuellaneGameInstance* const party : gameInstances) {
        party->Init(*this, GetScreenController());
        // Uses the active party's screen without a test, so that screen has to exist by the time
        // the loop reaches a party in the background.
        if (!party->IsActiveInstance())
            ActiveValdrunsInstance()->Screen()->AddBGGameInstance(*party->Screen());
    }
}

// --- Start

void Game::StartGame()
{
    // Stays false while the offline question waits for an answer. ContinueStartGame sets it after
    // the parties have heard of the start.
    madeInitialGameStartedCalls = false;
    engine::ServerRequestsBase::RetryingRequestText = Text("retrying_request"_sym, "Retrying Request");
    InitParties();
    engine::GamepadManager::Instance().DetectInput = true;
    ReadOfflineGoldRule();
    if (GameManager* const root = GameManager::Running()) {
        // A reload must not inherit a changed game speed or a forced frame time.
        root->GameFramesPerRealFrame = 1;
        root->ForceFrameTime.reset();
    }
    UserData& user = UserData::Instance();
    // Has to come before the offline question, which reads this party's data. Without a record for
    // the active party the step is left out.
    if (const Ref<UserInstanceData>* const record = user.UserGameInstances().Find(user.ActiveUserGameInstance))
        ActiveValdrunsInstance()->SetUserInstance(**record, false, false, false);
    if (ShouldAskToSkipOfflineProgress())
        AskToSkipOfflineProgress();
    else
        StartGameMainScreen();
}

void Game::ReadOfflineGoldRule()
{
    offlineGoldRule = OstvarsGameDataSet::Instance().GetGameRuleDefByRuleName("offline_gold_params"_sym);
    // Written at each start, so the switch goes off again when the definitions no longer have the
    // rule.
    GameSettings::Instance().BetterOfflineGold
        = offlineGoldRule && SafeRead::Bool(offlineGoldRule->Rule, "use_better_offline_gold"_sym);
}

// The last run was closed while it caught up, perhaps because that takes too long.
bool Game::ShouldAskToSkipOfflineProgress() const
{
    GameSettings& settings = GameSettings::Instance();
    // Reads the mark and clears it in one step. Clearing and saving come before the other
    // conditions, so one interrupted catch-up leads to one question at most: the next start finds
    // false and returns here, unless another catch-up has set the mark since.
    if (!std::exchange(settings.HadStartedOfflineProgress, false))
        return false;
    settings.SaveLocalSettings();
    const QuellaneGameInstance& party = *ActiveValdrunsInstance();
    const GameRuleDef* const rule = OstvarsGameDataSet::Instance().GetGameRuleDefByRuleName("offline_progress"_sym);
    // InstanceUserData is tested before it is used in the last condition, so keep that order. A
    // missing rule means no question.
    return rule && SafeRead::Bool(rule->Rule, "allow_skip_after_close"_sym, true) && !settings.DontShowOfflineSkip
        && party.OfflineHandler()->InOfflineProgress() && party.InstanceUserData()
        && !party.InstanceUserData()->HasRunOfflineMode;
}

void Game::AskToSkipOfflineProgress()
{
    HideResumingBox(); // it would lie over the question
    const std::string question = Text("OFFLINEPROGRESSDIALOG_LAST_TIME_CLOSED"_sym,
        "It looks like the last time you started Quellane, the game was closed before Offline Progress could complete "
        "and catch your parties up to the current time. Would you like to skip offline progress this time?");
    const std::string run = Text("OFFLINEPROGRESSDIALOG_RUN_OFFLINE"_sym, "Run Offline");
    const std::string skip = Text("OFFLINEPROGRESSDIALOG_SKIP_THIS_TIME"_sym, "SKIP THIS TIME");
    const auto chosen = Bind<&Game::OfflineProgressChosen>(this);
    GameDialogs& dialogs = GameDialogs::Instance();
    // Both boxes share one callback, which gets true for running the catch-up and false for
    // skipping it. The console's box offers no way to turn the question off.
    engine::Dialog& box = engine::IsConsole()
        ? dialogs.ShowPrettyMessageBox(question, run, skip, chosen)
        : dialogs.ShowMessageBoxWithDontShowAgain(question, chosen,
              Bind(this, [](bool checked) { GameSettings::Instance().DontShowOfflineSkip = checked; }), run, skip);
    box.AllowClose = false; // Escape would skip the catch-up
}

void Game::OfflineProgressChosen(bool run)
{
    // The question appears only while this setting is false, so true here means that it was set
    // while the box was open. The choice itself isn't kept: whoever ticks the box and skips gets
    // no question next time, and that catch-up isn't skipped from here.
    if (GameSettings::Instance().DontShowOfflineSkip)
        GameSettings::Instance().SaveLocalSettings();
    // Must be told before StartGameMainScreen sets the party up.
    if (!run)
        ActiveValdrunsInstance()->OfflineHandler()->SkipUpcomingProgress();
    StartGameMainScreen();
}

void Game::StartGameMainScreen()
{
    UserData& user = UserData::Instance();
    QuellaneGameInstance& party = *ActiveValdrunsInstance();
    user.InitActive();
    party.SetupInstance(false);
    HideResumingBox();
    const EngineSettings& settings = EngineSettings::Instance();
    // After a reload the screen may still be up; then it is fitted to the current size instead of
    // being shown again.
    if (party.Screen()->Active())
        party.Screen()->Resize(settings.ScreenWidth, settings.ScreenHeight);
    else
        party.Screen()->Show();
    if (RazerManager* const lighting = RazerManager::Existing())
        lighting->Init(*party.Controller());
    // Both flags are set before the calls below, so that code reached from them finds a started
    // game that isn't paused.
    gameStarted = true;
    paused = false;
    user.StartGame();
    AccountReload::Instance().Plan();
    ContinueStartGame();
}

void Game::ContinueStartGame()
{
    // Goes over a copy, because a listener may change gameInstances while the loop runs. The state
    // is read when a party's turn comes, so one that isn't running by then is passed over.
    for (QuellaneGameInstance* const party : std::vector(gameInstances))
        if (party->State() == InstanceState::Running) {
            party->Events().FireGameStarted();
            party->GameStarted();
        }
    madeInitialGameStartedCalls = true;
    GameStartedCallback();
    GameManager::EnableEnterframeExceptionTracking();
}

// Expects each party in use to have a screen, since they are hidden without a test.
void Game::ShowEngagementScreen()
{
    loadingScreen->ShowEngagementScreen();
    for (QuellaneGameInstance* const party : gameInstances)
        party->Screen()->Hide();
}

}
