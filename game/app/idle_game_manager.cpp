/*
 * Connects the platform's application events to the Game and drives its updates. StartGame binds
 * the callbacks, starts the Game and sets started, which the code for resolution and party speed
 * waits for. Each GameUpdate then tends the screen and the speed, and runs the base update unless
 * the game is disabled. Focus and minimizing are passed on and also remembered, because later
 * steps need their last state.
 */
#include "game/app/idle_game_manager.h"

#include "engine/foundation/engine_settings.h"
#include "engine/foundation/instrumentation_handler.h"
#include "game/app/game.h"
#include "game/app/game_settings.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/server/server_requests.h"
#include "platform/app/application.h"
#include "platform/app/screen.h"
#include "platform/app/time.h"
#include "platform/input/input.h"

namespace game
{

using platform::Application;
using platform::Input;
using platform::KeyCode;

namespace
{

constexpr float longestDisabled = 10; // seconds
constexpr float speedStep = 0.1f;
constexpr double secondsAfterPress = 300;

}

void IdleGameManager::Awake()
{
    LoadSettings(server);
    loadsSheets = false;
    GameManager::Awake();
}

void IdleGameManager::StartGame()
{
    // The callbacks are bound before Init, so that whatever Init sets off already finds them.
    Application::WantsToQuit() = Bind<&IdleGameManager::WantsToQuit>(this);
    Application::Paused().Add(Bind<&IdleGameManager::Paused>(this));
    Application::Focused().Add(Bind<&IdleGameManager::Focused>(this));
    Application::Minimized().Add(Bind<&IdleGameManager::Minimized>(this));
    Game& game = Game::Instance();
    game.OnGameEnabled = Bind<&IdleGameManager::EnableGame>(this);
    game.GameStartedCallback = Bind<&IdleGameManager::GameStarted>(this);
    engine::InstrumentationHandler::Instance().SaveDataCallback
        = Bind(this, [](const Json& data) { ServerRequests::Instance().SendInstrumentationData(data, {}); });
    game.Init(*rootDrawable);
    started = true;
}

void IdleGameManager::GameStarted()
{
    measures = true;
    if (!hasFocus)
        Game::Instance().ApplicationFocus(false); // only the account has told whether that mutes the game
}

void IdleGameManager::ResolutionChanged()
{
    GameManager::ResolutionChanged();
    const engine::EngineSettings& settings = engine::EngineSettings::Instance();
    if (started)
        Game::Instance().ResolutionChanged(settings.ScreenWidth, settings.ScreenHeight);
}

void IdleGameManager::GameUpdate()
{
    NoteUseOfGamepad();
    FollowSpeedOfParty();
    if (GameSettings::Instance().ADMIN())
        CheckSpeedKeys();
    // A disabled game comes back by itself: the first update that brings the sum above 10 s clears
    // the flag, and the one after it runs the game again.
    if (disabled) {
        secondsDisabled += platform::Time::DeltaTime();
        disabled = secondsDisabled <= longestDisabled;
    } else
        GameManager::GameUpdate();
}

// A restart for another input device makes a new party.
void IdleGameManager::FollowSpeedOfParty()
{
    QuellaneGameInstance* const party = started ? Game::Instance().ActiveValdrunsInstance() : nullptr;
    if (!party || followed == party)
        return;
    followed = party;
    party->OnTimeScaleChanged.Add(Bind<&IdleGameManager::GameTimeScaleChanged>(this));
    // The event tells only of later changes, so the present speed is taken over here.
    TimeScale = party->CurrentTimeScaleMultiplier();
}

void IdleGameManager::CheckSpeedKeys()
{
    const auto down = [](std::initializer_list<KeyCode> keys) { return std::ranges::any_of(keys, Input::GetKeyDown); };
    // Steps of 0.1 in both directions; slowing down stops at 0.1, since 0.1 - 0.1 would halt the
    // game.
    if (down({KeyCode::KeypadPlus})) {
        AdminTimeScale += speedStep;
        Application::SetTargetFrameRate(400);
        Application::SetVSync(false);
    } else if (down({KeyCode::KeypadMinus, KeyCode::Minus}))
        AdminTimeScale = std::max(AdminTimeScale - speedStep, speedStep);
    else if (down({KeyCode::Equals}))
        AdminTimeScale = 1;
}

void IdleGameManager::EnableGame(bool enabled)
{
    disabled = !enabled;
    // Each call restarts the count, so a second disabling gets its full 10 s.
    secondsDisabled = 0;
}

bool IdleGameManager::WantsToQuit()
{
    // The second wish goes through whatever the state of the save. The first is refused only if
    // there is something to save.
    if (std::exchange(quitCalled, true) || !Game::Instance().HasToSave())
        return true;
    Game::Instance().Closing();
    return false;
}

void IdleGameManager::Paused(bool paused)
{
    Game::Instance().TogglePause(paused);
}

void IdleGameManager::Focused(bool focused)
{
    Game::Instance().ApplicationFocus(focused);
    hasFocus = focused;
}

void IdleGameManager::Minimized(bool minimized)
{
    Game::Instance().ApplicationMinimized(minimized);
    isMinimized = minimized;
}

// Systems take no notice of gamepads, and would switch the screen off while somebody plays.
void IdleGameManager::NoteUseOfGamepad()
{
    const double now = platform::Time::RealtimeSinceStartup();
    if (Input::GamepadUsed())
        gamepadCountsUntil = now + secondsAfterPress;
    // Decided anew in each update: a press at 1000 s holds the screen until 1300 s, but losing
    // focus or minimizing lets go at once. Until the first press the limit is 0, so nothing is
    // held.
    platform::Screen::KeepOn(now < gamepadCountsUntil && hasFocus && !isMinimized);
}

}
