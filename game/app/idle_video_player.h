#pragma once

#include "base/subscriptions.h"
#include "engine/core/simple_timer.h"
#include "engine/core/simple_tween.h"
#include "engine/display/node/drawable.h"
#include "engine/ui/forward.h"
#include "game/app/forward.h"
#include "game/names.h"

namespace engine
{
class ConsoleButton;
class UniformScaledGraphic;
enum class GamepadButton : std::int32_t;
enum class GamepadButtonMode : std::int32_t;
}

namespace platform
{
class VideoPlayer;
}

namespace game
{

// Plays a video from the web, with a row of controls that fades while nobody needs it. A video goes on where it was
// left earlier in this run. Call StopVideo before it is hidden.
class IdleVideoPlayer : public engine::Drawable
{
public:
    IdleVideoPlayer();

    void PlayVideo(std::string_view fileURL, std::string_view pageURL); // without a page there is no link to it
    void StopVideo();
    void Pause();
    void TogglePause();
    void Layout(std::int32_t width, std::int32_t height);
    float VideoWidth() const; // of the video itself, once it has loaded
    float VideoHeight() const;
    Event<void()> OnVideoLoaded;
    Event<void()> OnVideoFailed; // instead: there is none

    bool OnGamepadButton(engine::GamepadButton, engine::GamepadButtonMode);
    bool OnGamepadAxis(engine::GamepadAxis, engine::GamepadAxisMode, Vector2 stick);

private:
    enum class By { Video, Scrubber, Memory, Gamepad };
    enum Prompt { PlayPrompt, SeekPrompt, MutePrompt, VolumePrompt, PagePrompt, PromptCount };

    void Prepared();
    void Failed() { OnVideoFailed(); }
    void FrameReady();
    void Ended();
    void Update(float seconds);
    void SetTime(double seconds, By by);
    double& SavedTime() const;
    void TimeScrubbed(float part);
    void SetVolume(float to, By by);
    void VolumeScrubbed(float to) { SetVolume(to, By::Scrubber); }
    void ToggleMute();
    void OpenPage();
    void ShowPlaying();

    void PictureClicked();
    void PointerMoved(Vector2) { ShowControls(); }
    void ShowControls();
    void FadeControls();
    void PlaceControls();

    const Ref<platform::VideoPlayer> player;
    const Ref<engine::Drawable> background, video, ui, blackFade;
    const Ref<engine::UniformScaledGraphic> playIcon;
    const Ref<engine::Drawable> currentTime, endTime;
    const Ref<Scrubber> timeScrubber;
    const Ref<engine::UniformScaledGraphic> volumeIcon;
    const Ref<Scrubber> volumeScrubber;
    const Ref<engine::UniformScaledGraphic> pageIcon;
    std::array<Ref<engine::ConsoleButton>, PromptCount> prompts; // only on consoles
    engine::SimpleTimer waitToFade;
    engine::SimpleTween fade;
    base::Subscriptions whilePlaying;

    std::string page;
    std::string savedAs;
    float volume = 0.5f;
    float volumeBeforeMute = 0; // 0: none
    bool showHours = false;
    float timeWidth = 0; // of both times
    Vector2 size;
};

}
