#pragma once

#include "game/app/forward.h"
#include "game/app/game_manager.h"
#include "game/names.h"

namespace game
{

// Plays the game itself, at the speed of the party on the screen. The first wish to quit lets the game save. Made in
// main.cpp.
class IdleGameManager : public GameManager
{
public:
    explicit IdleGameManager(std::string server) : server(std::move(server)) { }

    void Awake() override;
    void GameUpdate() override;

protected:
    void StartGame() override;
    void ResolutionChanged() override;

private:
    static void CheckSpeedKeys(); // for developers
    bool WantsToQuit();
    void EnableGame(bool enabled);
    void GameStarted();
    void FollowSpeedOfParty();
    void GameTimeScaleChanged(float to) { TimeScale = to; }
    void Paused(bool paused);
    void Focused(bool focused);
    void Minimized(bool minimized);
    void NoteUseOfGamepad();

    Weak<QuellaneGameInstance> followed; // the party on the screen
    std::string server; // instead of the one that the settings name
    bool started = false;
    bool quitCalled = false;
    bool disabled = false;
    bool hasFocus = true;
    bool isMinimized = false;
    float secondsDisabled = 0;
    double gamepadCountsUntil = 0; // real time until which the last press keeps the screen on
};

}
