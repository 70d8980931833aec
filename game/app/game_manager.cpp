#include "game/app/game_manager.h"

#include "base/log.h"
#include "base/text.h"
#include "engine/app/frame.h"
#include "engine/core/display.h"
#include "engine/core/enter_frame_manager.h"
#include "engine/core/util/utils_text.h"
#include "engine/display/assets/scene_loader.h"
#include "engine/display/assets/skeletal_animation_loader.h"
#include "engine/display/assets/sprite_sheet_loader.h"
#include "engine/display/drawable_button.h"
#include "engine/display/effects/bake_handler.h"
#include "engine/display/gui_manager.h"
#include "engine/display/mouse_updater.h"
#include "engine/foundation/engine_settings.h"
#include "engine/foundation/instrumentation_handler.h"
#include "game/app/game_settings.h"
#include "game/dialogs/game_dialogs.h"
#include "game/game_text.h"
#include "game/server/server_requests.h"
#include "platform/app/time.h"
#include "platform/input/input.h"

namespace game
{

using engine::Drawable;
using engine::EngineSettings;
using platform::Time;

float GameManager::AdminTimeScale = 1;
bool GameManager::DrawableUpdatePaused = false;

namespace
{

base::Weak<GameManager> running;

// The graphics that are packaged with the game.
struct Sheet {
    const char* name;
    void (*load)(const char* name);
    std::size_t ahead; // how many of its pages workers decode during the start
    bool withoutWords = false; // in place of pictures with English ones; other languages need it
};

template <class Loader>
void Load(const char* name)
{
    const auto loader = base::New<Loader>();
    loader->AllowScale = false; // texts on small pictures can't be read
    loader->LoadFromResource(name);
}

constexpr std::size_t all = 1'000;

// The first page of a sheet holds what the battle always shows. The others are read when they are drawn.
constexpr Sheet sheets[] = {
    {"splash", Load<engine::SpriteSheetLoader>, 0},
    {"sharedUI", Load<engine::SpriteSheetLoader>, 0},
    {"Textures/valdrunsUI", Load<engine::SpriteSheetLoaderJSON>, 1},
    {"Textures/shopUI", Load<engine::SpriteSheetLoaderJSON>, 0},
    {"Textures/valdrunsUI_NoText", Load<engine::SpriteSheetLoaderJSON>, 0, true},
    {"Textures/EquipmentQuestPack", Load<engine::SpriteSheetLoaderJSON>, 0},
    {"Textures/IconPack", Load<engine::SpriteSheetLoaderJSON>, 1},
    {"Textures/PortraitPack", Load<engine::SpriteSheetLoaderJSON>, 1},
    {"Textures/EffectLevelUp", Load<engine::SpriteSheetLoaderJSON>, all},
    {"Textures/Effect_ClickDamage", Load<engine::SpriteSheetLoaderJSON>, all},
    {"Textures/CharacterPack", Load<engine::SkeletalAnimationLoaderJSON>, all},
    {"Textures/ChestOpeningBackground", Load<engine::SceneLoaderJSON>, 0},
    {"Textures/ResetScreenBackground", Load<engine::SceneLoaderJSON>, 0},
    {"Textures/UpperBrennalmarMap", Load<engine::SpriteSheetLoaderJSON>, 0},
};
constexpr std::size_t firstSheets = 3; // the loading screen and its boxes show them

}

GameManager* GameManager::Running()
{
    return running;
}

void GameManager::Awake()
{
    running = this;
    engine::Display::Instance().OverrideTablet(false);
    engine::DrawableButton::Style()
        = {.ClickSound = 11, .HoverSound = 15, .FlatBackgrounds = {"Button_Red", "Button_Blue", "Button_Green"}};
    camera = base::New<engine::OrthoCamera>();
    EngineSettings::Instance().Default2DCamera = camera;
    LoadFirstSheets();
    rootDrawable = base::New<Drawable>();
    rootDrawable->SetName("Drawable Root");
    Drawable::SetRoot(rootDrawable);
    camera->SetScale(ScaleFor(camera->PixelSize()));
    ResolutionChanged();
    engine::MouseUpdater::Instance().SetCamera(camera);
}

void GameManager::LoadSettings(const std::string& server)
{
    GameSettings& settings = GameSettings::Instance();
    settings.Load();
    settings.SetPreventScreenDimming(settings.PreventScreenDimming()); // the first start has no file that says it
    if (!server.empty())
        EngineSettings::Instance().WebRoot = settings.WebRootFallback = server;
}

void GameManager::Start()
{
    StartGame();
}

void GameManager::LoadFirstSheets()
{
    for (const Sheet& sheet : sheets)
        if (sheet.ahead > 0)
            engine::GraphicLoaderJSON::DecodeAhead(sheet.name, sheet.ahead);
    while (sheetsLoaded < firstSheets)
        LoadNextSheet();
    if (loadsSheets)
        LoadAllSheets();
}

float GameManager::SheetsProgress() const
{
    return loadsSheets ? float(sheetsLoaded - firstSheets) / float(std::size(sheets) - firstSheets) : 0;
}

void GameManager::LoadAllSheets()
{
    while (sheetsLoaded < std::size(sheets))
        LoadNextSheet();
}

void GameManager::LoadNextSheet()
{
    const Sheet& sheet = sheets[sheetsLoaded++];
    if (!sheet.withoutWords || GameSettings::Instance().Language() != GameLanguage::English)
        sheet.load(sheet.name);
}

float GameManager::ScaleFor(base::Vector2 screen)
{
    constexpr float maximized = 0.9f; // of the screen's height at least, without the bars of window and desktop
    const float fits = std::min(screen.x / MinResolution.x, screen.y / MinResolution.y);
    float scale = std::min(fits, 1.f);
    for (const float step : {1.5f, 2.f, 2.5f, 2.75f})
        if (fits >= step * maximized)
            scale = std::min(fits, step);
    return scale;
}

void GameManager::ResolutionChanged()
{
    resolution = camera->Resolution();
    EngineSettings& settings = EngineSettings::Instance();
    settings.ScreenWidth = std::int32_t(resolution.x);
    settings.ScreenHeight = std::int32_t(resolution.y);
    rootDrawable->SetY(-resolution.y);
    engine::BakeHandler::BakeAnew();
}

void GameManager::GameUpdate()
{
    const float realTime = Time::DeltaTime();
    if (loadsSheets && sheetsLoaded < std::size(sheets))
        LoadNextSheet();
    camera->UpdateCameraMatrix();
    if (camera->Resolution() != resolution) {
        camera->SetScale(ScaleFor(camera->PixelSize()));
        ResolutionChanged();
    }

    engine::InstrumentationHandler& profiler = engine::InstrumentationHandler::Instance();
    const bool measured = measures; // the game may start within the frame
    if (measured)
        profiler.StartFrame();
    RunPasses(realTime);
    if (measured)
        profiler.EndFrame();
    if (NextGameFramesPerRealFrame)
        GameFramesPerRealFrame = *std::exchange(NextGameFramesPerRealFrame, std::nullopt);
    SendMeasurements(realTime);
}

// A fight loses hits in long steps, so a slow frame is played in several short ones. On a slow machine these may only
// take a small part of the frame, and then the rest is one step: otherwise each frame would last longer than the one
// before.
void GameManager::RunPasses(float realTime)
{
    constexpr float longestFrame = 0.3f, longestStep = 0.05f; // seconds
    constexpr float tolerance = 1.1f; // frames don't all last equally long
    constexpr double part = 0.1;
    const double until = Time::FixedStep() > 0 ? std::numeric_limits<double>::max() : Time::Now() + realTime * part;
    float left = std::min(realTime, longestFrame) * TimeScale * AdminTimeScale;
    bool last = false;
    for (std::int32_t pass = 0; !last; ++pass) {
        float time = 0;
        if (ForceFrameTime) {
            last = pass + 1 >= GameFramesPerRealFrame; // a catch-up that ends meanwhile needs no more of them
            time = *ForceFrameTime * TimeScale * AdminTimeScale;
        } else {
            last = left <= longestStep * tolerance || Time::Now() > until;
            time = last ? std::min(left, longestFrame) : longestStep;
            left -= time;
        }
        if (pass > 0)
            platform::Input::EndPresses();
        engine::RunPass({time, pass == 0 ? realTime : 0, last, DrawableUpdatePaused});
    }
}

void GameManager::SendMeasurements(float realTime)
{
    constexpr float secondsBetween = 30;
    sinceMeasurementsWereSent += realTime;
    if (sinceMeasurementsWereSent < secondsBetween)
        return;
    sinceMeasurementsWereSent = 0;
    engine::InstrumentationHandler::Instance().SaveData();
}

void GameManager::EnableEnterframeExceptionTracking()
{
    if (Running())
        engine::EnterFrameManager::Instance().OnException = base::Bind<&GameManager::EnterFrameException>(Running());
}

void GameManager::EnterFrameException(const std::exception_ptr& exception)
{
    const std::string text = engine::Utils::ExceptionFormatter(exception);
    const bool isNew = ServerRequests::Instance().ReportException("exception", text, {});
    if (isNew)
        base::Log::Error(base::Concat("exception in a callback: ", text));
    if (isNew && GameSettings::Instance().ADMIN())
        GameDialogs::Instance().ShowLoadingError(text);
    OnFrameException();
}

void GameManager::Gui()
{
    engine::GUIManager::Instance().GUIEvent();
}

void GameManager::Draw()
{
    camera->Render();
}

}
