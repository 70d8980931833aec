#pragma once

#include "engine/core/simple_timer.h"
#include "engine/core/simple_tween.h"
#include "engine/display/node/drawable.h"
#include "game/names.h"

namespace platform
{
class VideoPlayer;
}

namespace game
{

// Plays short films over the whole screen, one after the other, with their sound. It does so once, then fades. Owned by
// the loading screen.
class SplashScreen : public engine::Drawable
{
public:
    SplashScreen();

    // Packaged as "Video/NAME". If one is missing none is shown.
    void Play(std::span<const std::string> names);
    void Skip(); // goes on with the next film, unless this one has only just begun
    bool IsActive() const { return isActive; }
    Callback<void()> OnFinished; // also when there is nothing to show

    void Layout(Vector2 screen);

private:
    void PlayNext();
    void Prepared();
    void FrameReady();
    void Completed();
    void Finished();
    void Update(float seconds);

    const Ref<engine::Drawable> background, video;
    const Ref<platform::VideoPlayer> player;
    std::vector<std::string> clips; // to come, the next one last
    engine::SimpleTimer timer; // nothing is skipped while it runs
    engine::SimpleTween fade;
    Vector2 size;
    bool played = false;
    bool isActive = false;
};

}
