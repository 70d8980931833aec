/*
 * Plays a video from a file or the web into a texture, with its sound. Opening and decoding run on
 * workers, and their results come back through Opened and Take. Update drives the rest: it
 * requests the next part, advances `time`, corrects it by the sound and shows the picture that is
 * due. `opening` tells results of the current video from those of an earlier one, and `wanted`
 * holds a jump that no worker has picked up yet.
 */
#include "platform/video/video_player.h"

#include "base/log.h"
#include "base/text.h"
#include "platform/app/worker.h"
#include "platform/files/files.h"
#include "platform/graphics/texture_2d.h"
#include "platform/web/web_request.h"

namespace platform
{

namespace
{

constexpr std::size_t framesAhead = 8, mostBytes = 256 << 20;
constexpr double mostApart = 0.08; // picture and sound, in seconds

}

VideoPlayer::VideoPlayer() : picture(base::New<Texture2D>()) { }

VideoPlayer::~VideoPlayer()
{
    if (request)
        request->Abort();
}

void VideoPlayer::Begin(std::string from)
{
    Close();
    playing = true;
    sound.SetPaused(false);
    address = std::move(from);
}

void VideoPlayer::OpenFile(const std::string& path)
{
    Begin(path);
    Decode([path] { return ReadFile(path); });
}

void VideoPlayer::Open(const std::string& url)
{
    // The address is for the warning in Fail, which thus leaves out the query. The request uses
    // the whole url.
    Begin(url.substr(0, url.find('?')));
    request = WebRequest::Get(url, {.mostBytes = mostBytes});
    request->OnDone = base::Bind<&VideoPlayer::Received>(this);
}

void VideoPlayer::Close()
{
    // Outdates the workers still running: they compare the number they started with and drop their
    // result. That is why `reading` can be reset below while one is still at work.
    ++opening;
    if (request && !request->IsDone())
        request->Abort();
    request = nullptr;
    file = nullptr;
    frames.clear();
    sound.Clear();
    wanted.reset();
    reading = hasAll = playing = false;
    showNext = true;
    time = end = 0;
}

void VideoPlayer::Received(WebRequest& answer)
{
    if (!answer.Succeeded())
        return Fail(answer.Error().empty() ? base::Concat("code ", answer.Code()) : answer.Error());
    // A std::function must be copyable, so the bytes are shared instead of being copied with it.
    // They are moved out, so it can be called only once.
    Decode([bytes = std::make_shared<std::string>(answer.TakeData())] { return std::optional(std::move(*bytes)); });
}

// On a worker.
void VideoPlayer::Decode(std::function<std::optional<std::string>()> read)
{
    const std::function<File()> open = [read = std::move(read)] {
        std::optional<std::string> bytes = read();
        return bytes ? VideoFile::Open(std::move(*bytes)) : nullptr;
    };
    Worker::Run<File>(open, base::Bind(this, [this, which = opening](const File& opened) {
        if (which == opening)
            Opened(opened);
    }));
}

void VideoPlayer::Opened(File opened)
{
    if (!opened)
        return Fail("it is none that can be played");
    file = std::move(opened);
    OnPrepared();
}

void VideoPlayer::Fail(std::string_view why)
{
    base::Log::Warning(base::Concat("no video from ", address, ": ", why));
    playing = false;
    OnFailed();
}

// --- Playing

void VideoPlayer::Play()
{
    if (playing)
        return;
    // Update stopped at the end, so playing again starts from the beginning.
    if (hasAll && frames.empty() && time >= end)
        SetTime(0);
    playing = true;
    sound.SetPaused(false);
}

void VideoPlayer::Pause()
{
    playing = false;
    sound.SetPaused(true);
}

void VideoPlayer::SetTime(double seconds)
{
    time = std::max(seconds, 0.0);
    // The file may be in use by a worker right now, so the jump is only noted here. The next
    // ReadMore passes it on.
    wanted = time;
    frames.clear();
    sound.Clear();
    hasAll = false;
    showNext = true;
}

void VideoPlayer::Update(float seconds)
{
    if (!file)
        return;
    ReadMore();
    // The time waits for pictures that aren't decoded yet.
    if (playing && !showNext && (hasAll || !frames.empty()))
        time += seconds;
    FollowSound();
    ShowDue();
    // Pauses before the callback, so that OnEnd can call Play to start over without being stopped
    // again.
    if (playing && hasAll && frames.empty() && time >= end) {
        Pause();
        OnEnd();
    }
}

void VideoPlayer::FollowSound()
{
    const std::optional<double> played = playing ? sound.Played() : std::nullopt;
    // Small differences are left alone so that the time runs evenly. With sound from 2.0 on, 1.5
    // seconds played and a time of 3.4, they are 0.1 apart and the time becomes 3.5.
    if (played && std::abs(soundStart + *played - time) > mostApart)
        time = soundStart + *played;
}

void VideoPlayer::ShowDue()
{
    std::optional<VideoFile::Frame> due;
    // Passes over pictures that are late: with 0, 0.04 and 0.08 waiting at a time of 0.09, only
    // the last reaches the texture. `showNext` lets one through whatever its time, so a jump is
    // visible even while paused.
    while (!frames.empty() && (showNext || frames.front().time <= time)) {
        due = std::move(frames.front());
        frames.pop_front();
        showNext = false;
    }
    if (!due)
        return;
    picture->SetPicture(std::move(due->picture));
    OnFrame();
}

void VideoPlayer::ReadMore()
{
    // One read at a time, as two threads must not use the file at once.
    if (reading || hasAll || (frames.size() >= framesAhead && !wanted))
        return;
    reading = true;
    // The worker shares the file, which therefore outlives a Close. Taking `wanted` out here means
    // that a value found in Take stems from a later jump.
    const std::function<VideoFile::Part()> read = [file = file, from = std::exchange(wanted, {})] {
        if (from)
            file->Seek(*from);
        return file->Read();
    };
    Worker::Run<VideoFile::Part>(read, base::Bind(this, [this, which = opening](VideoFile::Part part) {
        if (which == opening)
            Take(std::move(part));
    }));
}

void VideoPlayer::Take(VideoFile::Part part)
{
    reading = false;
    if (wanted) // the player has jumped elsewhere meanwhile
        return;
    hasAll = part.isLast;
    // A part without pictures leaves the end where it was.
    if (!part.frames.empty())
        end = part.frames.back().time + file->SecondsPerFrame();
    std::ranges::move(part.frames, std::back_inserter(frames));
    if (hasAll && frames.empty())
        showNext = false; // the position is behind the last picture: time has to go on
    // With no sound under way, what comes now sets the start from which FollowSound counts.
    // Otherwise it is appended and the start remains.
    if (!part.sound.empty() && !sound.Played()) {
        sound.Clear();
        soundStart = part.soundTime;
    }
    sound.Add(part.sound);
}

}
