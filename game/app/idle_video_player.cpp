/*
 * Plays one video at a time over a black box, with a row of controls that fades when left alone.
 * PlayVideo opens the file; Prepared then restores the saved position and the volume and places
 * the controls, and FrameReady shows each picture. Scrubbers, gamepad, memory and the video itself
 * all go through SetTime and SetVolume, where By names the source so that a change isn't sent back
 * to it. StopVideo takes back what PlayVideo connected, while the position stays in SavedTimes for
 * the next time.
 */
#include "game/app/idle_video_player.h"

#include "base/singleton.h"
#include "base/text.h"
#include "engine/core/enter_frame_manager.h"
#include "engine/core/util/utils_time.h"
#include "engine/display/drawable_event_dispatcher.h"
#include "engine/display/mouse_updater.h"
#include "engine/display/sprite/simple_sprite.h"
#include "engine/display/text/uniform_scaled_graphic.h"
#include "engine/foundation/engine_settings.h"
#include "engine/ui/gamepad/console_button.h"
#include "engine/ui/gamepad/gamepad_button.h"
#include "engine/ui/gamepad/gamepad_utils.h"
#include "engine/ui/kit.h"
#include "game/app/game.h"
#include "game/app/scrubber.h"
#include "platform/graphics/texture_2d.h"
#include "platform/video/video_player.h"

namespace game
{

using engine::GamepadButton;

namespace
{

constexpr float secondsUntilFade = 1, fadeSeconds = 0.5f;
constexpr float iconSize = 32, edge = 24, rowBottom = 56, gap = 4, groupGap = 20;
constexpr float usualVolume = 0.5f, volumeStep = 0.1f;

// The position at which each video was left, in seconds, by the address of its page or else its file. Lasts as long as
// the program.
class SavedTimes : public base::Object, public base::Singleton<SavedTimes>
{
public:
    Dictionary<std::string, double> byAddress;
};

// Steps don't add up to exactly 0, which is silence.
float StepVolume(float volume, float step)
{
    // Anything below 0.01 counts as silence: 0.1 - 0.1 may leave a tiny rest, which becomes 0,
    // while a real step of 0.1 stays.
    const float to = std::clamp(volume + step, 0.f, 1.f);
    return to < volumeStep / 10 ? 0 : to;
}

Ref<engine::UniformScaledGraphic> AddControl(engine::Drawable& to, std::string_view graphic)
{
    return engine::AddIcon(to, graphic, {iconSize, iconSize});
}

Ref<Scrubber> AddScrubber(engine::Drawable& to)
{
    const Ref<Scrubber> scrubber = New<Scrubber>("circle_16", "circle_32");
    to.addChild(scrubber);
    return scrubber;
}

}

IdleVideoPlayer::IdleVideoPlayer()
    : player(New<platform::VideoPlayer>()),
      background(engine::AddBox(*this, {}, Color::Black)),
      video(New<engine::Drawable>()),
      ui(New<engine::Drawable>()),
      blackFade(New<engine::Drawable>()),
      playIcon(AddControl(*ui, "Icon_PlayPause")),
      currentTime(engine::AddLabel(*ui, "", "Verdana20", {.align = "right"})),
      endTime(engine::AddLabel(*ui, "", "Verdana20")),
      timeScrubber(AddScrubber(*ui)),
      volumeIcon(AddControl(*ui, "Icon_Volume")),
      volumeScrubber(AddScrubber(*ui)),
      pageIcon(AddControl(*ui, "Icon_Social_Youtube"))
{
    addChild(video);
    addChild(ui);
    // The icons, labels and scrubbers joined ui in the initializers above, so index 0 puts the
    // shade beneath them.
    ui->addChildAt(blackFade, 0);
    ui->SetFlattenedAlpha(true);
    // The box can't be seen but takes the clicks on the picture. The parts below, with their mouse
    // switched off, let clicks through to it, so a click on the play icon also ends in
    // PictureClicked.
    background->SetAlpha(0);
    blackFade->SetAlpha(0.8f);
    for (engine::Drawable* const part : {video.Get(), blackFade.Get(), static_cast<engine::Drawable*>(playIcon)})
        part->SetMouseEnabled(false);

    player->OnPrepared = Bind<&IdleVideoPlayer::Prepared>(this);
    player->OnFailed = Bind<&IdleVideoPlayer::Failed>(this);
    player->OnFrame = Bind<&IdleVideoPlayer::FrameReady>(this);
    player->OnEnd = Bind<&IdleVideoPlayer::Ended>(this);
    background->Events().MouseClick.Add(Bind<&IdleVideoPlayer::PictureClicked>(this));
    volumeIcon->Events().MouseClick.Add(Bind<&IdleVideoPlayer::ToggleMute>(this));
    pageIcon->Events().MouseClick.Add(Bind<&IdleVideoPlayer::OpenPage>(this));
    timeScrubber->OnScrubberSet.Add(Bind<&IdleVideoPlayer::TimeScrubbed>(this));
    volumeScrubber->OnScrubberSet.Add(Bind<&IdleVideoPlayer::VolumeScrubbed>(this));
    if (engine::IsConsole())
        for (std::size_t i = 0; i < PromptCount; ++i) {
            // The texts stand in the order of Prompt, by which PlaceControls picks them, and name
            // the inputs that the gamepad methods below handle. Elsewhere than on consoles the
            // prompts stay empty.
            constexpr std::array texts{"[A]", "[DLR]", "[X]", "[DUD]", "[Y]"};
            prompts[i] = New<engine::ConsoleButton>();
            prompts[i]->Init(engine::ConsoleButtonData(texts[i], "Zhavarr20", 24));
            prompts[i]->Layout();
            ui->addChild(prompts[i]);
        }
}

// --- Playing

void IdleVideoPlayer::PlayVideo(std::string_view fileURL, std::string_view pageURL)
{
    page = pageURL;
    savedAs = page.empty() ? fileURL : pageURL;
    pageIcon->SetVisible(!page.empty());
    // Cleared first, so that a second PlayVideo without StopVideo doesn't listen to the pointer
    // twice.
    whilePlaying.Clear();
    whilePlaying(engine::MouseUpdater::Instance().MouseMove, Bind<&IdleVideoPlayer::PointerMoved>(this));
    // Real time keeps the video running at its own speed whatever the speed of the game.
    engine::EnterFrameManager::Instance().Add(this, Bind<&IdleVideoPlayer::Update>(this), engine::FrameTime::Real);
    player->Open(std::string(fileURL));
    ShowPlaying();
}

void IdleVideoPlayer::StopVideo()
{
    whilePlaying.Clear();
    engine::EnterFrameManager::Instance().Remove(this);
    // Both must stop, or a late fade would still change the alpha of the controls.
    waitToFade.Stop();
    fade.Stop();
    player->Close();
    ShowPlaying();
}

void IdleVideoPlayer::Update(float seconds)
{
    player->Update(seconds);
}

// The order matters: showHours decides the format of the times, the format decides timeWidth, and
// PlaceControls needs that width. OnVideoLoaded comes last, when the controls are ready.
void IdleVideoPlayer::Prepared()
{
    const auto duration = float(player->Duration());
    showHours = duration >= engine::Utils::OneHourInSeconds;
    currentTime->SetTextAreaWidth(size.x); // was narrowed for the last video, maybe without hours
    engine::ChangeText(*currentTime, showHours ? "00:00:00" : "00:00");
    // Measured on a row of zeros, so that the labels keep one width while the digits change. The 6
    // is spare room.
    timeWidth = std::ceil(currentTime->TextWidth()) + 6;
    engine::ChangeText(*endTime, engine::Utils::FormatFixedSizeCountdown(duration, showHours));
    // A position of 0, or one at or beyond the end, is not restored; the video then starts from
    // its beginning.
    if (const double saved = SavedTime(); saved > 0 && saved < duration)
        SetTime(saved, By::Memory);
    // Gives the volume kept from before to the video just opened and sets the scrubber to match.
    SetVolume(volume, By::Memory);
    PlaceControls();
    ShowControls();
    ShowPlaying();
    OnVideoLoaded();
}

void IdleVideoPlayer::FrameReady()
{
    video->SetTexture(&player->Picture(), std::int32_t(size.x), std::int32_t(size.y));
    // By::Video, so the player isn't told to seek to where it already is; the position is saved
    // with each frame.
    SetTime(player->Time(), By::Video);
}

// The next time it begins anew.
void IdleVideoPlayer::Ended()
{
    SavedTime() = 0;
    ShowPlaying();
    ShowControls();
}

void IdleVideoPlayer::Pause()
{
    player->Pause();
    ShowPlaying();
}

void IdleVideoPlayer::TogglePause()
{
    if (player->IsPlaying())
        player->Pause();
    else
        player->Play();
    ShowPlaying();
}

// The icon doesn't follow the player by itself, so each method that changes the playing state
// calls this afterwards.
void IdleVideoPlayer::ShowPlaying()
{
    playIcon->Contents().SetSequence(player->IsPlaying() ? 1 : 0);
}

// The source decides what is left out: By::Video doesn't seek, By::Scrubber doesn't move the
// scrubber, and By::Memory doesn't save the position it has just read. By::Gamepad does all three.
void IdleVideoPlayer::SetTime(double seconds, By by)
{
    if (by != By::Video)
        player->SetTime(seconds);
    // The scrubber takes a part of the whole, so 30 s of 120 s give 0.25. Without a known duration
    // it is left alone, as the division would fail.
    if (const double duration = player->Duration(); by != By::Scrubber && duration > 0)
        timeScrubber->Init(float(seconds / duration));
    engine::ChangeText(*currentTime, engine::Utils::FormatFixedSizeCountdown(float(seconds), showHours));
    if (by != By::Memory)
        SavedTime() = seconds;
}

// Returns a reference into the dictionary, so that callers can both read and set the position of
// the current video.
double& IdleVideoPlayer::SavedTime() const
{
    return SavedTimes::Instance().byAddress[savedAs];
}

void IdleVideoPlayer::TimeScrubbed(float part)
{
    SetTime(part * player->Duration(), By::Scrubber);
}

void IdleVideoPlayer::SetVolume(float to, By by)
{
    player->SetVolume(to);
    if (by != By::Scrubber)
        volumeScrubber->Init(to);
    // Picture 0 stands for sound and 1 for silence.
    volumeIcon->Contents().SetSequence(to > 0 ? 0 : 1);
    volume = to;
}

void IdleVideoPlayer::ToggleMute()
{
    // Muting at 0.7 stores 0.7 and sets 0; the next call gets 0.7 back and stores 0. If the volume
    // was brought to 0 by other means after that, the stored value is 0 and usualVolume steps in.
    const float before = std::exchange(volumeBeforeMute, volume);
    // By::Gamepad, also for a click on the icon, because the volume scrubber has to move along.
    SetVolume(volume > 0 ? 0 : before > 0 ? before : usualVolume, By::Gamepad);
}

void IdleVideoPlayer::OpenPage()
{
    TogglePause();
    // The page opens at the current position in whole seconds: 83.7 s add "?t=83", or "&t=83" if
    // the address already has a query.
    if (!page.empty())
        Game::Instance().OpenURL(
            base::Concat(page, page.find('?') == std::string::npos ? "?t=" : "&t=", std::int64_t(SavedTime())));
}

float IdleVideoPlayer::VideoWidth() const
{
    return float(player->Width());
}

float IdleVideoPlayer::VideoHeight() const
{
    return float(player->Height());
}

// --- The controls

void IdleVideoPlayer::PictureClicked()
{
    TogglePause();
    ShowControls();
}

// The controls stay while the pointer is on one of them.
void IdleVideoPlayer::ShowControls()
{
    // A running fade has to stop before the alpha is set, or it would go on lowering it.
    waitToFade.Stop();
    fade.Stop();
    ui->SetAlpha(1);
    const Vector2 pointer = engine::MouseUpdater::Instance().MousePos;
    // The shade is passed over because it spans the full width and would hold the controls
    // whenever the pointer is near the bottom. With the pointer on a control no timer starts, so
    // the controls stay until a later call.
    for (const engine::Drawable* const control : ui->GetAllChildren())
        if (control != blackFade && control->Visible() && control->ScreenBounds().Contains(pointer))
            return;
    waitToFade.Start(
        secondsUntilFade, Bind<&IdleVideoPlayer::FadeControls>(this), engine::Repeat::Once, engine::FrameTime::Real);
}

void IdleVideoPlayer::FadeControls()
{
    // Real time as for the wait before it, so the controls go away even if the game's time stands
    // still.
    fade.UseRealTime = true;
    fade.Init(Bind<&engine::Drawable::SetAlpha>(ui.Get()), engine::SimpleTween::EaseLinear, 1, 0, fadeSeconds);
}

void IdleVideoPlayer::Layout(std::int32_t width, std::int32_t height)
{
    size = {float(width), float(height)};
    background->Sprite().SetAsBox(width, height, Color::Black);
    video->SetTexture(&player->Picture(), width, height);
    // The shade covers the lowest 30 percent: at a height of 1000 it is 300 high and begins at
    // 700.
    const auto fadeHeight = std::int32_t(size.y * 0.3f);
    blackFade->Sprite().SetAsBox(width, fadeHeight, Color::Black, Color{0, 0, 0, 0});
    blackFade->SetY(float(height - fadeHeight));
    // Also called by Prepared, since the places depend on both the size from here and timeWidth
    // from there.
    PlaceControls();
}

// The play icon, the time and the scrubber between both times take most of the row; the volume and the link the rest.
void IdleVideoPlayer::PlaceControls()
{
    const bool console = prompts[0];
    const float top = size.y - rowBottom;
    // x runs along the row from left to right, and each helper moves it on by the width and the
    // gap after it, so the order of the calls below is the order on the screen.
    float x = edge;
    const auto place = [&](engine::Drawable& node, float width, float after) {
        const float height = node.HasText() ? node.TextHeight() : node.Height();
        // Centres the node in the row: one of height 20 sits 6 below top.
        node.SetPosition({x, top + std::floor((iconSize - height) / 2)});
        x += width + after;
    };
    const auto placeIcon = [&](engine::Drawable& icon, float after) {
        icon.SetPosition({x, top});
        x += iconSize + after;
    };
    const auto placePrompt = [&](Prompt which, float after) {
        if (console)
            place(*prompts[which], prompts[which]->Width(), after);
    };
    const auto placeScrubber = [&](Scrubber& scrubber, float end) {
        // At least one icon wide, so that a narrow player doesn't give a negative width; the row
        // then runs past its end instead.
        const float width = std::max(end - x, iconSize);
        scrubber.Layout(std::int32_t(width), std::int32_t(iconSize));
        scrubber.SetPosition({x, top});
        x += std::floor(width);
    };
    currentTime->SetTextAreaWidth(timeWidth);
    endTime->SetTextAreaWidth(timeWidth);

    placePrompt(PlayPrompt, gap);
    placeIcon(*playIcon, gap);
    place(*currentTime, timeWidth, gap);
    placePrompt(SeekPrompt, gap);
    // Leaves room for the end time, which so ends at edge plus 0.7 of the width. With a width of
    // 1000 and a timeWidth of 60, the scrubber runs from 124 to 660 and the end time from 664 to
    // 724.
    placeScrubber(*timeScrubber, edge + size.x * (console ? 0.6f : 0.7f) - timeWidth - gap);
    x += gap;
    place(*endTime, timeWidth, groupGap);
    placePrompt(MutePrompt, gap);
    placeIcon(*volumeIcon, gap);
    placePrompt(VolumePrompt, gap);
    // Room for the link is kept even when its icon is hidden, so the row looks the same for videos
    // without a page. In the example above the volume scrubber ends at 924, and the icon takes 944
    // to 976.
    const float linkWidth = iconSize + (console ? prompts[PagePrompt]->Width() + gap : 0);
    placeScrubber(*volumeScrubber, size.x - edge - linkWidth - groupGap);
    x += groupGap;
    placePrompt(PagePrompt, gap);
    placeIcon(*pageIcon, 0);
}

// --- The gamepad

bool IdleVideoPlayer::OnGamepadButton(GamepadButton button, engine::GamepadButtonMode mode)
{
    // Any button brings the controls back, also on release, though only a press of A, X or Y is
    // reported as used.
    ShowControls();
    if (mode != engine::GamepadButtonMode::Down)
        return false;
    switch (button) {
    case GamepadButton::A:
        TogglePause();
        return true;
    case GamepadButton::X:
        ToggleMute();
        return true;
    case GamepadButton::Y:
        OpenPage();
        return true;
    default:
        return false;
    }
}

bool IdleVideoPlayer::OnGamepadAxis(engine::GamepadAxis, engine::GamepadAxisMode mode, Vector2 stick)
{
    using engine::AxisDirection;
    ShowControls();
    const AxisDirection to = engine::GamepadUtils::GetDirectionFromVector(stick);
    const bool back = to == AxisDirection::Left || to == AxisDirection::Down;
    // Up and down change the volume by one step per Impulse; left and right seek for as long as
    // Sustain calls come.
    if (mode == engine::GamepadAxisMode::Impulse && (to == AxisDirection::Up || to == AxisDirection::Down))
        SetVolume(StepVolume(volume, back ? -volumeStep : volumeStep), By::Gamepad);
    if (mode == engine::GamepadAxisMode::Sustain && (to == AxisDirection::Left || to == AxisDirection::Right)) {
        // The further the stick is pushed, the bigger the jump in each call: near the centre about
        // 1 s, halfway 1.44 s, at full length 1.2 to the power of 4, about 2.07 s.
        const double step = std::pow(1.2, 4 * stick.Length());
        SetTime(std::clamp(player->Time() + (back ? -step : step), 0., player->Duration()), By::Gamepad);
    }
    return true;
}

}
