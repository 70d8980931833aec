#pragma once

#include "base/singleton.h"
#include "engine/app/game_base.h"
#include "engine/core/simple_timer.h"
#include "engine/display/forward.h"
#include "engine/ui/forward.h"
#include "game/app/forward.h"
#include "game/chatplay/forward.h"
#include "game/defs/forward.h"
#include "game/names.h"
#include "game/user/forward.h"

namespace game
{

// The running game: who plays, the screens from loading to battle, and the parties. The first party is always the same
// object and stands in the foreground; a second one plays all others, one after another.
//
// Its sources are split: game.cpp (what it has, a pass, the end), game_start.cpp (from the first screen to play) and
// game_reload.cpp (pause, reload, restart).
class Game : public engine::GameBase, public base::Singleton<Game>
{
public:
    Game();
    void Init(engine::Drawable& root); // a singleton's constructor takes nothing

    // --- Parties

    QuellaneGameInstance* ActiveValdrunsInstance() const; // the foreground party; none before play
    const std::vector<QuellaneGameInstance*>& GameInstances() const { return gameInstances; } // running ones, it first
    QuellaneGameInstance* GameInstanceById(std::int32_t partyID); // only running ones
    void ClearGameInstances(); // leaves the foreground party alone; the first call makes it
    void ForegroundPartyFinishedInitialOfflineProgress(bool fireGameStarted);
    Json GetGameInstanceDetailsForException() const;

    // --- What it has

    bool GameStarted() const { return gameStarted; }
    bool MadeInitialGameStartedCalls() const { return madeInitialGameStartedCalls; }
    std::int32_t GameStartCount() const { return gameStartCount; } // an answer of an earlier count is stale
    GameRuleDef* OfflineGoldRule() const { return offlineGoldRule; }
    engine::GameUser& GetGameUser() const; // from Init on, like the loading screen
    LoadingScreen& GetLoadingScreen() const;
    HotKeyManager& GetHotKeyManager() const { return *hotKeyManager; }
    TwitchPlaysHandler* GetTwitchPlaysHandler() const { return twitchPlaysHandler; }

    // --- Pages in the browser; only http and https

    void OpenURL(std::string_view address);
    void OpenSupportURL();
    void OpenSurveyURL();
    void OpenTwitchURL();

    // --- Other screens

    void ShowResetScreen(QuellaneGameInstance&, ResetInfo&, Callback<void()> closed);
    void ShowEngagementScreen();

    // --- Start and reload

    void StartGame(); // once the account has been read
    void TermsOfServiceSubmited(bool accepted);
    // At once. From a dialog rather by the party's ClearAndReloadOnNextUpdate. A transition must call next.
    void ClearAndReload(bool reRequestUser = false, Callback<void(Callback<void()> next)> transition = {},
        const Json& userDetails = {});
    void ClearAndReloadWithUserData(const Json& userDetails); // in the next pass
    void StandStillUntilReloaded(); // nothing is played or saved; the caller asks for the reload
    bool ClearAndReloadOnNextUpdate = false;
    bool ClearAndReloadShouldReinitialize = true; // by a new session with the server
    void RestartGame(bool console);
    void ReRequestUser();
    void DisplayCannotLoadDataMessage();

    // --- Pause and end

    void TogglePause(bool pause);
    void SetResumeAfterSeconds(std::int32_t seconds) { resumeAfterSeconds = seconds; } // for the next pause only
    bool NextResumeDisabled = false; // the next pause may last ten minutes without a reload
    void DoPauseUnsafeAction(Callback<void()>); // runs it at once, or after the pause
    void AllowPauseUnsafeActions();
    void ApplicationFocus(bool gained);
    void ApplicationMinimized(bool minimized);
    bool HasToSave() const; // else the program may end at once
    void Closing() override; // what a quit asks for; saves, then ends

    // --- For the root object

    void Update(float elapsed) override;
    Callback<void()> GameStartedCallback;
    Callback<void(bool)> OnGameEnabled; // false: nothing moves for ten seconds, unless true comes before

private:
    // game_start.cpp
    void StartLoading();
    void CheckForTermsOfServiceDialog();
    void InitParties();
    void ReadOfflineGoldRule();
    bool ShouldAskToSkipOfflineProgress() const;
    void AskToSkipOfflineProgress();
    void OfflineProgressChosen(bool run);
    void StartGameMainScreen();
    void ContinueStartGame();

    // game_reload.cpp
    void CallResume();
    void ReadReloadedUser(const Json& userDetails);
    void GameUserReloaded();
    void CheckForClockJump();
    void ReloadIfRequested();
    void LoadAccountAgain();
    void ShowResumingBox();
    void HideResumingBox();

    void HideResetScreen();
    void UpdateGamepad(float elapsed);
    void EndAfterLastSave();
    static void QuitSaveComplete();

    std::vector<Ref<QuellaneGameInstance>> gameInstancesPool; // the foreground party first
    std::vector<QuellaneGameInstance*> gameInstances;
    Ref<HotKeyManager> hotKeyManager;
    Ref<engine::GameUser> gameUser;
    Ref<LoadingScreen> loadingScreen;
    Ref<TwitchPlaysHandler> twitchPlaysHandler; // only when a chat plays
    Ref<engine::Drawable> resetScreen; // made when it is first shown
    Weak<engine::Dialog> resumingBox;
    GameRuleDef* offlineGoldRule = nullptr;

    bool gameStarted = false;
    bool madeInitialGameStartedCalls = false;
    std::int32_t gameStartCount = 0;
    Json reloadUserData; // nothing: ask the server
    std::int32_t failedReloads = 0; // in a row

    bool paused = false;
    std::optional<std::int64_t> secondPaused;
    std::int32_t resumeAfterSeconds = defaultResumeAfterSeconds;
    bool allowPauseUnsafeActions = true;
    std::vector<Callback<void()>> waitingPauseUnsafeActions;
    bool minimized = false;
    bool closeAlreadyCalled = false;
    engine::SimpleTimer quitTimer;

    std::int64_t lastLocalTime = 0; // seconds, of the last pass of play; 0 unknown

    static constexpr std::int32_t defaultResumeAfterSeconds = 60;
    static constexpr std::int32_t forceResumeAfterSeconds = 600;
};

}
