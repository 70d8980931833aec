#pragma once

#include "base/singleton.h"
#include "engine/app/game_base.h"
#include "engine/display/forward.h"
#include "game/app/forward.h"
#include "game/chatplay/forward.h"
#include "game/defs/forward.h"
#include "game/names.h"
#include "game/user/forward.h"

namespace game
{

class Game : public engine::GameBase, public base::Singleton<Game>
{
public:
    QuellaneGameInstance* ActiveValdrunsInstance() const; // the foreground party; none before play
    const std::vector<QuellaneGameInstance*>& GameInstances() const; // running ones, it first
    QuellaneGameInstance* GameInstanceById(std::int32_t partyID); // only running ones
    bool GameStarted() const;
    HotKeyManager& GetHotKeyManager();
    TwitchPlaysHandler* GetTwitchPlaysHandler() const;
    LoadingScreen& GetLoadingScreen() const;
    void OpenURL(std::string_view address);
    void OpenSupportURL();
    void OpenSurveyURL();
    void OpenTwitchURL();
    // At once. From a dialog rather by the party's ClearAndReloadOnNextUpdate.
    void ClearAndReload(bool reRequestUser = false, Callback<void(Callback<void()> next)> transition = {},
        const Json& userDetails = {});
    bool ClearAndReloadShouldReinitialize = true;
    void RestartGame(bool console);
    void ReRequestUser();
    void DisplayCannotLoadDataMessage();
    void ShowResetScreen(QuellaneGameInstance&, ResetInfo&, Callback<void()> closed);
    void ShowEngagementScreen();
    void Closing(); // what a quit asks for; saves, then ends
    void TermsOfServiceSubmited(bool accepted);
    void DoPauseUnsafeAction(Callback<void()>); // now, or after the pause
    Json GetGameInstanceDetailsForException() const;
    void ForegroundPartyFinishedInitialOfflineProgress(bool fireGameStarted);
    bool MadeInitialGameStartedCalls() const;
    std::int32_t GameStartCount() const; // an answer of an earlier count is stale
    GameRuleDef* OfflineGoldRule() const;
    void Init(engine::Drawable& root); // a singleton's constructor takes nothing
    void StartGame();
    void TogglePause(bool);
    void ApplicationFocus(bool);
    void ApplicationMinimized(bool);
    Callback<void(bool)> OnGameEnabled;
    Callback<void()> GameStartedCallback;
};

}
