#pragma once

#include "platform/graphics/picture.h"

namespace platform
{

// Decodes a video in memory, a few pictures at a time. For workers: one thread after the other may use it.
//
// Nothing in the file makes it read anything else, take more than a moment, or fail other than by ending early.
class VideoFile
{
public:
    static constexpr int SoundRate = 44100; // samples a second, each for two channels

    // Null unless it is a video of a common kind.
    static std::shared_ptr<VideoFile> Open(std::string bytes);
    VideoFile(const VideoFile&) = delete;
    ~VideoFile();

    int Width() const { return width; }
    int Height() const { return height; }
    double Duration() const { return duration; } // in seconds; 0 if the file doesn't tell
    double SecondsPerFrame() const { return secondsPerFrame; }

    struct Frame {
        double time;
        Picture picture; // large ones are scaled down
    };
    struct Part {
        std::vector<Frame> frames; // may be empty before the end, too
        std::vector<std::int16_t> sound;
        double soundTime = 0; // of its first sample
        bool isLast = false;
    };
    Part Read();
    void Seek(double seconds); // the next part begins there

private:
    struct Decoder;

    explicit VideoFile(std::string bytes);
    bool Prepare();
    void TakeFrames(Part& part);
    void TakeSound(Part& part);
    Picture Convert();

    std::unique_ptr<Decoder> decoder;
    int width = 0;
    int height = 0;
    double duration = 0;
    double secondsPerFrame = 0;
    double lastTime = 0; // of a picture
    double from = 0; // what lies before it is left out
};

}
