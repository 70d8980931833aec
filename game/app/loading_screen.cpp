/*
 * Takes the player from the start of the program to the game by a chain of callbacks: BeginLoading
 * picks a server, loads the definitions, logs the user in, loads the account and preloads the
 * area's background. Films, a phone warning and a question about a missing gamepad run beside this
 * chain; completeLater remembers that the chain has ended while one of them still holds it up, and
 * whichever ends last lets it go on. Update moves the bar from the points that the steps collect.
 * BeginLoading must come first, as it stores the user.
 */
#include "game/app/loading_screen.h"

#include "base/text.h"
#include "engine/app/game_user.h"
#include "engine/app/login_manager.h"
#include "engine/data/game_data.h"
#include "engine/display/graphic_def.h"
#include "engine/display/graphic_factory.h"
#include "engine/foundation/engine_settings.h"
#include "engine/network/json_request_base.h"
#include "engine/network/server_requests_corvel_game_engine.h"
#include "engine/ui/dialogs/dialog_manager.h"
#include "engine/ui/gamepad/gamepad_manager.h"
#include "engine/ui/kit.h"
#include "engine/ui/widgets/loading_screen_progress_bar.h"
#include "game/app/game.h"
#include "game/app/game_manager.h"
#include "game/app/game_settings.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/app/loading_texts.h"
#include "game/app/splash_screen.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/area_level.h"
#include "game/defs/battle/area_def.h"
#include "game/defs/battle/background_def.h"
#include "game/dialogs/game_dialogs.h"
#include "game/game_text.h"
#include "game/server/server_requests.h"
#include "game/user/account/user_analytics_handler.h"
#include "game/user/account/user_data.h"
#include "platform/app/application.h"
#include "platform/files/files.h"
#include "platform/files/resources.h"
#include "platform/input/input.h"

namespace game
{

using engine::EngineSettings;

namespace
{

constexpr std::int32_t barWidth = 300;
// Definitions bring 40 points and the four steps after them 10 each, so the chain itself reaches
// 80 of 130; the sheets fill the rest in Update.
constexpr float stepPoints = 10, definitionsPoints = 40, allPoints = 130;
constexpr float pointsPerSecond = 4; // while definitions are loaded
constexpr float timeToReadStart = 0.5f;
constexpr float glidesPerSecond = 10;
const Color cornerColor{0.7f, 0.7f, 0.7f, 1}; // on the dark ground of the picture

}

// The language is read once, here: a later change doesn't reach these texts.
LoadingScreen::LoadingScreen(Game& game, engine::ScreenController& screens)
    : GameScreen(game, screens),
      texts(LoadingTexts::In(GameSettings::Instance().Language())),
      background(engine::AddGraphic(*this, "SplashBackground")),
      title(engine::AddGraphic(*this, "LoadScreen_Ostvars")),
      makerLogo(engine::AddGraphic(*this, "BrindlewickLogo")),
      brandLogo(engine::AddGraphic(*this, "HexcairnLogo")),
      loadingText(engine::AddLabel(*this, "", "Zhavarr16", {.align = "center", .outlined = true})),
      progressBar(New<engine::LoadingScreenProgressBar>(barWidth)),
      splash(New<SplashScreen>())
{
    SetName("Loading Screen");
    addChild(progressBar);
    if (GameSettings::Instance().ADMIN())
        engine::AddLabel(*this,
            base::Concat(EngineSettings::Instance().WebRoot, "\n***** GAME POINTS AT DEV - DO NOT SHIP! *****"),
            "Zhavarr14", {.at = {0, 20}, .width = float(EngineSettings::Instance().ScreenWidth), .align = "center"});
    addChild(splash);
}

// --- The way to play

void LoadingScreen::BeginLoading(engine::GameUser& user, Callback<void()> done)
{
    // Only the address is kept, so the user must outlive the loading.
    gameUser = &user;
    loadingComplete = std::move(done);
    ServerRequests::Instance().AllowRetryOnInternetIssues = true;
    engine::ServerRequestsCorvelGameEngine::Instance().AllowRetryOnInternetIssues = true;
    // Loading goes on beneath the question; only MakeCallback waits for the gamepad. The texts are
    // the screen's own, since no definitions are there yet.
    if (engine::IsConsole() && !engine::GamepadManager::Instance().Initialized()) {
        waitingForGamepad = true;
        gamepadBox = &GameDialogs::Instance().ShowPrettyMessageBox(
            texts.NoGamepadDetected, texts.Recheck, texts.DisableGamepad, Bind<&LoadingScreen::RecheckGamepad>(this));
    }
    ShowSplashScreens();
    LoadDefinitions();
}

void LoadingScreen::LoadDefinitions()
{
    loadingDefinitions = true;
    SetLoadingText(texts.SelectingServer);
    engine::ServerRequestsCorvelGameEngine::Instance().SelectPlayServerForDefinitions(
        Bind<&LoadingScreen::ContinueDefinitions>(this), GameSettings::Instance().WebRootFallback);
}

void LoadingScreen::ContinueDefinitions()
{
    Dictionary<std::string, std::string> parameters;
    if (GameSettings::Instance().IsGamepadDesktop)
        parameters.Add("tutorial_platform_override_id", "17");
    parameters.Add("challenge_sets_no_deltas", "1");
    DefinitionsDownloadProgress({});
    engine::GameData::Instance().LoadServerData(Bind<&LoadingScreen::LoadGameUser>(this), false, std::move(parameters),
        Bind<&LoadingScreen::DefinitionsDownloadProgress>(this));
}

void LoadingScreen::DefinitionsDownloadProgress(const engine::WebRequestProgressInfo& progress)
{
    const bool verifying = engine::GameData::Instance().CheckingChecksum();
    // $prog becomes the counts: 512 of 2048 bytes reads "Loading Game Definitions (512/2048)".
    // CheckingChecksum only changes the sentence around them.
    SetLoadingText(base::Replace(verifying ? texts.VerifyingDefinitions : texts.LoadingDefinitions, "$prog",
        base::Concat("(", progress.Downloaded, "/", progress.DownloadLength, ")")));
}

void LoadingScreen::LoadGameUser()
{
    // The warning's texts come with the definitions, so it waits for them. A login after LoadUser
    // has cleared the flag, such as one from ShowEngagementScreen, doesn't show it.
    if (loadingDefinitions)
        ShowPhoneWarning();
    loadingGameUser = true;
    SetLoadingText(game::Text("connecting_to_server"_sym, "Connecting to Server"));
    engine::LoginManager& login = engine::LoginManager::Instance();
    // Remove before Add keeps the handler single when this runs again; twice in the list, it could
    // load the account twice.
    login.LogginChanged.Remove(Bind<&LoadingScreen::UserLoggedIn>(this));
    login.LogginChanged.Add(Bind<&LoadingScreen::UserLoggedIn>(this));
    login.SetLoggedInUser(*gameUser);
}

void LoadingScreen::UserLoggedIn(engine::GameUser& user)
{
    // Later changes of the login, after loading, mustn't start the account again.
    engine::LoginManager::Instance().LogginChanged.Remove(Bind<&LoadingScreen::UserLoggedIn>(this));
    loadingGameUser = false;
    if (user.Loaded) {
        AddCorners();
        return LoadUser();
    }
    engine::DialogManager::Instance().ShowMessageBox(
        base::Concat(game::Text("could_not_connect_to"_sym, "Could not connect to"), " ",
            GameSettings::GetPlatformName(GameSettings::Instance().Platform), "."),
        texts.Recheck, {}, Bind<&LoadingScreen::LoadGameUser>(this));
}

void LoadingScreen::LoadUser()
{
    // Whatever time the definitions took, they count in full now, and the later steps from zero: a
    // second login starts at 40 + 10 = 50 points again.
    definitionsProgress = definitionsPoints;
    loadingProgress = 0;
    loadingDefinitions = false;
    StepDone(game::Text("loading_user_account"_sym, "Loading User Account"));
    UserData::Instance().InitializeSession(Bind<&LoadingScreen::PreloadGraphics>(this), {});
}

void LoadingScreen::PreloadGraphics()
{
    StepDone(game::Text("loading_background_graphics"_sym, "Loading: Background Graphics"));
    // Each link may be missing, with no party, area or background; then the chain goes on at once,
    // 10 points short.
    const QuellaneGameInstance* const party = Game::Instance().ActiveValdrunsInstance();
    const AreaLevel* const area = party ? party->GetActiveCampaignData().CurrentArea() : nullptr;
    const BackgroundDef* const background = area ? area->GetAreaDef().GetBackgroundDef() : nullptr;
    if (!background)
        return GraphicPreloaded();
    StepDone(game::Text("loading"_sym, "Loading") + ": Background Graphics");
    engine::GraphicFactory::Instance().GetLoadedGraphicDef(
        background->NearGraphicID, Bind<&LoadingScreen::GraphicPreloaded>(this));
}

void LoadingScreen::GraphicPreloaded()
{
    completeLater = true;
    CompleteIfNothingHolds();
}

void LoadingScreen::CompleteIfNothingHolds()
{
    // Asked when the picture is there, when the films end and when the warning is dismissed; the
    // last of the three passes. Clearing completeLater first keeps a later call from running
    // Complete again.
    if (completeLater && !phoneWarningShown && !ShowingSplashScreen()) {
        completeLater = false;
        Complete();
    }
}

void LoadingScreen::Complete()
{
    StepDone(game::Text("starting_game"_sym, "Starting Game!"));
    if (GameManager* const program = GameManager::Running())
        program->BeginLoadingSheets();
    // The pause lets the player read the last text, while the sheets begin to load.
    completion.Start(timeToReadStart, Bind<&LoadingScreen::MakeCallback>(this));
}

void LoadingScreen::MakeCallback()
{
    // Without a gamepad the chain stops here once more: completeLater stays set, and
    // RecheckGamepad calls this method again when one is found.
    completeLater = waitingForGamepad;
    if (completeLater)
        return;
    ServerRequests::Instance().AllowRetryOnInternetIssues = false;
    if (GameManager* const program = GameManager::Running())
        program->LoadAllSheets();
    loadingComplete();
    UserData::Instance().AnalyticsHandler().SendLogin();
}

// --- Questions to the player

void LoadingScreen::RecheckGamepad(bool recheck)
{
    if (!recheck) {
        GameSettings::Instance().IsGamepadDesktop = false;
        GameSettings::Instance().SaveLocalSettings();
        return platform::Application::Quit();
    }
    engine::GamepadManager& gamepads = engine::GamepadManager::Instance();
    gamepads.Initialize();
    waitingForGamepad = !gamepads.Initialized();
    // Once a gamepad is found while films still play, nothing more happens here: their end goes
    // through CompleteIfNothingHolds. If completeLater is unset, earlier steps are still running
    // and arrive at MakeCallback by themselves.
    if (waitingForGamepad)
        gamepadBox = &GameDialogs::Instance().ShowPrettyMessageBox(
            game::Text(
                "gamepad_still_not_detected"_sym, "Gamepad still not detected. Connect a Gamepad and press Recheck."),
            game::Text("recheck"_sym, "Recheck"), game::Text("disable_gamepad"_sym, "Disable Gamepad"),
            Bind<&LoadingScreen::RecheckGamepad>(this));
    else if (completeLater && !ShowingSplashScreen())
        MakeCallback();
}

void LoadingScreen::GamepadCame()
{
    // Hidden first, because the recheck may open another box.
    gamepadBox->Hide();
    RecheckGamepad(true);
}

void LoadingScreen::ShowPhoneWarning()
{
    if (!GameSettings::Instance().IsPhone() || GameSettings::Instance().HidePhoneLoadPopup)
        return;
    phoneWarningShown = true;
    const std::string warning = game::Text("game_intended_for_tablet"_sym,
        "This game is intended primarily for tablet-sized screens, but due to recent changes in how some larger phones "
        "identify themselves we've opened it up to more phones. You may have some challenges playing and navigating "
        "the game on smaller-sized phone screens, so please keep that in mind. If possible, try out the game on a "
        "tablet! Have fun!");
    const std::string hint
        = game::Text("you_can_hide_this_message"_sym, "You can hide this message in the games settings page!");
    engine::DialogManager::Instance().ShowMessageBox(base::Concat(warning, "\n\n(", hint, ")"),
        game::Text("OK_TEXT"_sym, "Ok"), {}, Bind<&LoadingScreen::PhoneWarningDismissed>(this));
}

void LoadingScreen::PhoneWarningDismissed()
{
    phoneWarningShown = false;
    CompleteIfNothingHolds();
}

void LoadingScreen::TogglePause(bool pause)
{
    // After a pause, an unfinished login is asked for again. The handler from LoadGameUser is
    // still registered, so it isn't added here.
    if (!pause && loadingGameUser)
        engine::LoginManager::Instance().SetLoggedInUser(*gameUser);
}

void LoadingScreen::ShowEngagementScreen()
{
    definitionsProgress = definitionsPoints;
    LoadGameUser();
}

// --- Films that are packaged with the game, shown while it loads

void LoadingScreen::ShowSplashScreens()
{
    std::vector<std::string> names;
    // Keeps the name after the last slash: /Video/a.mp4 gives a.mp4. Without a slash rfind gives
    // npos, and npos + 1 is 0, which keeps the whole path.
    for (const std::string& path : platform::ListFiles(platform::Resources::Root() + "/Video", ""))
        names.push_back(path.substr(path.rfind('/') + 1));
    splash->OnFinished = Bind<&LoadingScreen::CompleteIfNothingHolds>(this);
    if (!names.empty())
        splash->Play(names);
}

bool LoadingScreen::ShowingSplashScreen() const
{
    return splash->IsActive();
}

void LoadingScreen::SkipSplashScreen()
{
    splash->Skip();
}

// --- Display

void LoadingScreen::StepDone(std::string_view nextText)
{
    loadingProgress += stepPoints;
    SetLoadingText(nextText);
}

void LoadingScreen::SetLoadingText(std::string_view text)
{
    engine::ChangeText(*loadingText, text);
}

void LoadingScreen::Update(float elapsed)
{
    // Asked in each frame while waiting, so plugging a gamepad in is enough, without pressing
    // Recheck.
    if (waitingForGamepad && !platform::Input::JoystickNames().empty())
        GamepadCame();
    // The bar moves by time here, not by bytes: at 4 points a second, 40 are reached after ten
    // seconds, and it waits there.
    if (loadingDefinitions)
        definitionsProgress = std::min(definitionsProgress + pointsPerSecond * elapsed, definitionsPoints);
    float progress = (definitionsProgress + loadingProgress) / allPoints;
    // The sheets fill what is left: at 80 of 130 points progress is about 0.62, and half of the
    // sheets bring it to about 0.81.
    if (const GameManager* const program = GameManager::Running())
        progress += (1 - progress) * program->SheetsProgress();
    // A frame of 0.02 seconds closes a fifth of the gap; from 0.1 seconds on, min closes it
    // wholly, since a larger factor would overshoot. ProgressUpdated gets the value that doesn't
    // glide.
    shownProgress += (progress - shownProgress) * std::min(1.f, elapsed * glidesPerSecond);
    progressBar->UpdateBar(shownProgress);
    ProgressUpdated(progress);
    GameScreen::Update(elapsed);
}

void LoadingScreen::Show()
{
    const EngineSettings& settings = EngineSettings::Instance();
    Resize(settings.ScreenWidth, settings.ScreenHeight);
    GameScreen::Show();
}

void LoadingScreen::Resize(std::int32_t width, std::int32_t height)
{
    GameScreen::Resize(width, height);
    const Vector2 screen{float(width), float(height)};
    engine::StretchGraphic(*background, screen);
    // Needs the background's new scale, so StretchGraphic comes first.
    title->SetScaleX(background->ScaleX()); // it hangs between the heroes
    title->SetScaleY(background->ScaleY());
    title->SetPosition(screen / 2);
    makerLogo->SetPosition({(screen.x - makerLogo->Width()) / 2, 80});
    brandLogo->SetPosition({screen.x - brandLogo->Width() - 15, screen.y - brandLogo->Height() - 15});
    progressBar->SetPosition({(screen.x - progressBar->Width()) / 2, screen.y - 160});
    // Reads the bar's new position, so the bar is placed first: at height 720 it stands at 560 and
    // the text at 528.
    loadingText->SetPosition({0, progressBar->Y() - 32});
    loadingText->SetTextAreaWidth(screen.x);
    splash->Layout(screen);
    PlaceCorners();
}

void LoadingScreen::AddCorners()
{
    const GameSettings& settings = GameSettings::Instance();
    // The labels are made at the first login only; a later one changes just the ID's text.
    if (!userID) {
        userID = engine::AddLabel(*this, "", "Verdana12", {.color = cornerColor});
        version = engine::AddLabel(*this,
            base::Concat(GameSettings::GetPlatformCodeName(settings.Platform), " - v0.", settings.MobileClientVersion,
                settings.VersionPostFix),
            "Verdana12", {.color = cornerColor});
    }
    engine::ChangeText(*userID, base::Concat(gameUser->ID));
    PlaceCorners();
}

void LoadingScreen::PlaceCorners()
{
    // Resize comes before the first login too, when there are no labels yet.
    if (!userID)
        return;
    const EngineSettings& settings = EngineSettings::Instance();
    userID->SetPosition({0, float(settings.ScreenHeight) - userID->TextHeight()});
    version->SetPosition(
        {float(settings.ScreenWidth) - version->TextWidth(), float(settings.ScreenHeight) - version->TextHeight()});
}

void LoadingScreen::UnloadGraphics()
{
    // Rests only textures of pictures that are loaded, and only those the factory still finds; the
    // drawables themselves remain part of the screen.
    for (const Ref<Drawable>& picture : {background, title, makerLogo, brandLogo})
        if (engine::GraphicDef* const graphic = picture->Graphic(); graphic && graphic->IsLoaded())
            for (const std::int32_t id : graphic->TextureIDs())
                if (platform::Texture* const texture = engine::GraphicFactory::Instance().GetTextureByID(id))
                    texture->Rest();
}

}
