#pragma once

#include "base/callback.h"
#include "platform/graphics/forward.h"
#include "platform/sound/sound_stream.h"
#include "platform/video/video_file.h"

#include <deque>

namespace platform
{

class WebRequest;

// Takes a video from a web address or a file, and shows it on a texture with its sound. Workers decode it while it
// plays, a few pictures ahead. Its owner calls Update in each frame while a video is open.
class VideoPlayer : public base::Object
{
public:
    VideoPlayer();
    ~VideoPlayer() override;

    void Open(const std::string& url); // http or https; plays from its start
    void OpenFile(const std::string& path); // of this machine
    void Close();
    void Update(float seconds);

    void Play(); // from the start if it has ended
    void Pause();
    bool IsPlaying() const { return playing; }
    double Time() const { return time; } // in seconds
    void SetTime(double seconds); // shows its picture, also while it is paused
    void SetVolume(float volume) { sound.SetVolume(volume); }

    // After OnPrepared:
    double Duration() const { return file ? file->Duration() : 0; }
    int Width() const { return file ? file->Width() : 0; }
    int Height() const { return file ? file->Height() : 0; }
    Texture2D& Picture() const { return *picture; } // the same for all videos

    base::Callback<void()> OnPrepared;
    base::Callback<void()> OnFailed; // there is no video; the log says why
    base::Callback<void()> OnFrame; // the picture has changed
    base::Callback<void()> OnEnd; // the video has stopped playing

private:
    using File = std::shared_ptr<VideoFile>;

    void Begin(std::string from);
    void Received(WebRequest& answer);
    void Decode(std::function<std::optional<std::string>()> read);
    void Opened(File opened);
    void Fail(std::string_view why);
    void ReadMore();
    void Take(VideoFile::Part part);
    void FollowSound();
    void ShowDue();

    const base::Ref<Texture2D> picture;
    SoundStream sound;
    double soundStart = 0; // where in the video its first sample belongs
    std::string address; // without its query, which may be private
    base::Ref<WebRequest> request;
    File file;
    std::uint32_t opening = 0; // counts the videos: a worker may bring an earlier one
    std::deque<VideoFile::Frame> frames; // to come
    std::optional<double> wanted; // where to read on, once the worker has finished
    bool reading = false;
    bool hasAll = false;
    bool playing = false;
    bool showNext = false; // whatever its time
    double time = 0;
    double end = 0; // of the last picture
};

}
