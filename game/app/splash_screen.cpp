/*
 * Plays a list of films one after another, then reports the end and fades out. Play fills `clips`,
 * PlayNext opens the next one, and the player's callbacks drive the rest: Completed goes on to the
 * next film or, after the last, to Finished. A failure goes to Finished directly. Update must be
 * called each frame, for it is what moves the player on.
 */
#include "game/app/splash_screen.h"

#include "base/log.h"
#include "engine/core/enter_frame_manager.h"
#include "engine/display/sprite/simple_sprite.h"
#include "engine/ui/kit.h"
#include "game/app/game_settings.h"
#include "platform/files/resources.h"
#include "platform/graphics/texture_2d.h"
#include "platform/video/video_player.h"

namespace game
{

namespace
{

constexpr float secondsBeforeSkip = 0.2f, secondsAfterLast = 0.05f, secondsOfFade = 0.5f;

}

SplashScreen::SplashScreen()
    : background(engine::AddBox(*this, {}, Color::Black)),
      video(New<engine::Drawable>()),
      player(New<platform::VideoPlayer>())
{
    SetName("Splash Screen");
    SetVisible(false);
    addChild(video);
    player->OnPrepared = Bind<&SplashScreen::Prepared>(this);
    player->OnFailed = Bind<&SplashScreen::Finished>(this);
    player->OnFrame = Bind<&SplashScreen::FrameReady>(this);
    player->OnEnd = Bind<&SplashScreen::Completed>(this);
}

void SplashScreen::Play(std::span<const std::string> names)
{
    // A second call does nothing at all; it doesn't report OnFinished either.
    if (std::exchange(played, true))
        return;
    for (const std::string& name : names) {
        const std::optional<std::string> path
            = platform::Resources::Find("Video/" + name, {"", ".avi", ".mp4", ".webm"});
        if (!path) {
            base::Log::Error("Error: Could not locate video file " + name);
            // One missing film cancels the whole list, including those already found.
            clips.clear();
            break;
        }
        // Put in front because PlayNext takes from the back: A, B, C is stored as C, B, A and
        // played in the order given.
        clips.insert(clips.begin(), *path);
    }
    // Reported before Play returns, so listeners have to be added earlier.
    if (clips.empty())
        return OnFinished();
    isActive = true;
    SetVisible(true);
    const GameSettings& settings = GameSettings::Instance();
    player->SetVolume(settings.SoundMuted ? 0 : float(settings.SoundVolume) / 100);
    engine::EnterFrameManager::Instance().Add(this, Bind<&SplashScreen::Update>(this), engine::FrameTime::Real);
    PlayNext();
}

void SplashScreen::PlayNext()
{
    const std::string path = std::move(clips.back());
    clips.pop_back();
    player->OpenFile(path);
}

void SplashScreen::Prepared()
{
    // Skip is refused while this runs, so a press can't skip a film in its first moments.
    timer.Start(secondsBeforeSkip, {});
}

void SplashScreen::FrameReady()
{
    // The film's size may be known only now, so it is fitted again to the last screen size.
    Layout(size);
}

void SplashScreen::Layout(Vector2 screen)
{
    size = screen;
    background->Sprite().SetAsBox(std::int32_t(size.x), std::int32_t(size.y), Color::Black);
    if (player->Width() == 0)
        return;
    const Vector2 film{float(player->Width()), float(player->Height())};
    // The smaller ratio keeps the whole film visible. 1600 x 900 on a screen of 800 x 600 is shown
    // as 800 x 450, 75 from the top.
    const Vector2 shown = film * std::min(size.x / film.x, size.y / film.y);
    video->SetTexture(&player->Picture(), std::int32_t(shown.x), std::int32_t(shown.y));
    video->SetPosition((size - shown) / 2);
}

void SplashScreen::Skip()
{
    // Skips only the current film. The timer also runs after the last one, so Completed isn't
    // started again there.
    if (isActive && !timer.Active() && player->Width() > 0)
        Completed();
}

void SplashScreen::Completed()
{
    player->Close();
    if (clips.empty())
        timer.Start(secondsAfterLast, Bind<&SplashScreen::Finished>(this));
    else
        PlayNext();
}

void SplashScreen::Finished()
{
    // A failed film may leave others in the list; they are dropped.
    clips.clear();
    player->Close();
    engine::EnterFrameManager::Instance().Remove(this);
    isActive = false;
    fade.Init(Bind<&engine::Drawable::SetAlpha>(this), engine::SimpleTween::EaseLinear, 1, 0, secondsOfFade);
    fade.OnFinish = Bind(this, [this] { SetVisible(false); });
    // Reported as the fade begins, so what follows can already appear beneath; this screen is
    // hidden half a second later.
    OnFinished();
}

void SplashScreen::Update(float seconds)
{
    player->Update(seconds);
}

}
