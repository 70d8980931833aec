#pragma once

#include "engine/app/forward.h"
#include "engine/app/game_screen.h"
#include "engine/core/simple_timer.h"
#include "engine/network/forward.h"
#include "engine/ui/forward.h"
#include "game/app/forward.h"
#include "game/names.h"

namespace game
{

class SplashScreen;
struct LoadingTexts;

// The first screen, and the way to play: server, definitions, login, account, first pictures. Its first texts are its
// own, since the definitions bring all others.
class LoadingScreen : public engine::GameScreen
{
public:
    LoadingScreen(Game&, engine::ScreenController&);
    void BeginLoading(engine::GameUser&, Callback<void()> done);
    void LoadGameUser(); // and the account; also again, if that has failed
    void ShowEngagementScreen();
    void TogglePause(bool pause);
    bool ShowingSplashScreen() const;
    void SkipSplashScreen();
    void UnloadGraphics(); // once the battle is on the screen
    Callback<void(float)> ProgressUpdated;

    void Show() override;
    void Resize(std::int32_t width, std::int32_t height) override;
    void Update(float elapsed) override;

private:
    void LoadDefinitions();
    void ContinueDefinitions();
    void DefinitionsDownloadProgress(const engine::WebRequestProgressInfo&);
    void UserLoggedIn(engine::GameUser&);
    void LoadUser();
    void PreloadGraphics();
    void GraphicPreloaded();
    void ShowSplashScreens();
    void CompleteIfNothingHolds();
    void Complete();
    void MakeCallback();
    void RecheckGamepad(bool recheck);
    void GamepadCame();
    void ShowPhoneWarning();
    void PhoneWarningDismissed();

    void SetLoadingText(std::string_view text);
    void StepDone(std::string_view nextText);
    void AddCorners();
    void PlaceCorners();

    const LoadingTexts& texts;
    const Ref<Drawable> background, title, makerLogo, brandLogo, loadingText;
    const Ref<engine::LoadingScreenProgressBar> progressBar;
    const Ref<SplashScreen> splash;
    Weak<engine::Dialog> gamepadBox; // tells that there is none
    Ref<Drawable> userID, version;
    Callback<void()> loadingComplete;
    engine::GameUser* gameUser = nullptr;
    engine::SimpleTimer completion;
    float loadingProgress = 0; // points of the steps that are done
    float definitionsProgress = 0;
    float shownProgress = 0; // glides after them
    bool loadingDefinitions = false;
    bool loadingGameUser = false;
    bool waitingForGamepad = false;
    bool phoneWarningShown = false;
    bool completeLater = false; // once nothing is in the way any more
};

}
