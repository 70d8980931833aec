#pragma once

#include "base/event.h"
#include "engine/display/node/drawable.h"
#include "engine/display/ortho_camera.h"
#include "platform/app/application.h"

namespace game
{

// Turns the engine's frames into the game's: callbacks, pointer and display tree, in one pass or many, of which only
// the last one draws. Derived classes say what is played.
class GameManager : public platform::Program
{
public:
    void Awake() override;
    void Start() override;
    void GameUpdate() override;
    void Gui() override;
    void Draw() override;

    float TimeScale = 1;
    static float AdminTimeScale;
    static bool DrawableUpdatePaused;

    // A party that catches up asks for many passes of the same length.
    std::int32_t GameFramesPerRealFrame = 1;
    std::optional<std::int32_t> NextGameFramesPerRealFrame; // from the next frame on
    std::optional<float> ForceFrameTime; // seconds

    static GameManager* Running(); // none in tests
    // The graphics that the loading screen doesn't show: one sheet a frame, or at once what is left.
    void BeginLoadingSheets() { loadsSheets = true; }
    void LoadAllSheets();
    float SheetsProgress() const; // 0 … 1, from BeginLoadingSheets on
    // From the start of play on, failed callbacks are also told to the server.
    static void EnableEnterframeExceptionTracking();
    base::Event<void()> OnFrameException; // one of them

    int ExitCode = 0; // for main

    // Pixels for each logical one on a screen of this size.
    static float ScaleFor(base::Vector2 screen);

protected:
    virtual void StartGame() = 0;
    virtual void ResolutionChanged();
    static void LoadSettings(const std::string& server); // an empty one keeps the address in the settings

    // Logical. The interface needs so much; smaller screens show everything smaller.
    static constexpr base::Vector2 MinResolution{1280, 720};

    base::Ref<engine::OrthoCamera> camera;
    base::Ref<engine::Drawable> rootDrawable;
    bool loadsSheets = true; // false: later, so that the loading screen is seen soon
    bool measures = false; // from the start of play on, if engine::InstrumentationHandler is on

private:
    void LoadFirstSheets();
    void LoadNextSheet();
    void RunPasses(float realTime);
    void SendMeasurements(float realTime);
    void EnterFrameException(const std::exception_ptr&);

    base::Vector2 resolution;
    std::size_t sheetsLoaded = 0;
    float sinceMeasurementsWereSent = 0;
};

}
