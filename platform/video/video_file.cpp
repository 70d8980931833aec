/*
 * Turns a video held in memory into timed RGBA pictures and 16-bit stereo sound with FFmpeg. Open
 * gives the demuxer the bytes through two callbacks and picks a video stream and, if there is one,
 * a sound stream. Read then sends packets to the decoder of their stream and collects what comes
 * out until the part is large enough. Seek goes back to a place where decoding can start and sets
 * `from`, by which TakeFrames and TakeSound leave out what is earlier.
 */
#include "platform/video/video_file.h"

extern "C" {
#include <libavcodec/avcodec.h>
#include <libavformat/avformat.h>
#include <libswresample/swresample.h>
#include <libswscale/swscale.h>
}

namespace platform
{

namespace
{

constexpr char formats[] = "mov,mp4,matroska,webm,avi,ogg";
constexpr char codecs[] = "h264,hevc,vp8,vp9,libdav1d,theora,mpeg4,mjpeg,aac,mp3float,mp3,opus,vorbis,flac,pcm_s16le";
// 33,554,432 pixels, as many as 8192 x 4096 has. It limits what is decoded, while the next two
// limit what Convert returns.
constexpr std::int64_t mostPixels = 1 << 25;
constexpr double mostWidth = 1920, mostHeight = 1080; // of what is handed out
// Read stops once it has reached one of these, so a part can be somewhat larger. The sound is
// counted in single values: 44100 * 2 channels * 4 seconds = 352,800.
constexpr std::size_t framesAtOnce = 4, soundAtOnce = VideoFile::SoundRate * 2 * 4;
// Bounds the work of one Read when many packets yield nothing, for example while pictures before
// `from` are dropped. Such a part can be empty without being the last.
constexpr int packetsAtOnce = 200;

// Makes a deleter for unique_ptr from a function that takes the address of a pointer, as FFmpeg's
// do to set it to null. Here they only reset the local copy.
template <auto Free>
struct Freeing {
    template <class T>
    void operator()(T* it) const
    {
        Free(&it);
    }
};

// FFmpeg may have replaced the buffer it was given, so the one to free is the context's current
// one. It has to go first, as freeing the context leaves it allocated.
void FreeReading(AVIOContext** reading)
{
    av_freep(&(*reading)->buffer);
    avio_context_free(reading);
}

void FreeSettings(AVDictionary** settings)
{
    av_dict_free(settings);
}

void FreeScaling(SwsContext** scaling)
{
    sws_freeContext(*scaling);
}

// Options for one call that opens something. FFmpeg puts a dictionary of the options it didn't use
// in place of the given one, and the destructor frees whichever is there at the end.
struct Settings {
    Settings(std::initializer_list<std::pair<const char*, const char*>> all)
    {
        for (const auto& [name, value] : all)
            av_dict_set(&dictionary, name, value, 0);
    }
    Settings(const Settings&) = delete;
    ~Settings() { FreeSettings(&dictionary); }
    AVDictionary* dictionary = nullptr;
};

int RefuseToOpen(AVFormatContext*, AVIOContext**, const char* /*url*/, int /*flags*/, AVDictionary**)
{
    return AVERROR(EACCES);
}

}

struct VideoFile::Decoder {
    using Codec = std::unique_ptr<AVCodecContext, Freeing<avcodec_free_context>>;

    static int Read(void* decoder, std::uint8_t* into, int count);
    static std::int64_t Seek(void* decoder, std::int64_t offset, int from);
    // Finds the best stream of a kind and what decodes it.
    Codec OpenCodec(AVMediaType kind, int& stream) const;
    double TimeOf(int stream, std::int64_t stamp) const;

    std::string bytes;
    std::int64_t at = 0;
    // Has to stay above `file`: members are destroyed from the last to the first, and the demuxer
    // must be closed while its reader and the bytes still exist.
    std::unique_ptr<AVIOContext, Freeing<FreeReading>> reading;
    std::unique_ptr<AVFormatContext, Freeing<avformat_close_input>> file;
    int videoStream = -1;
    int soundStream = -1;
    Codec video;
    Codec sound; // null without
    std::unique_ptr<AVFrame, Freeing<av_frame_free>> frame{av_frame_alloc()};
    std::unique_ptr<AVPacket, Freeing<av_packet_free>> packet{av_packet_alloc()};
    std::unique_ptr<SwsContext, Freeing<FreeScaling>> scaling;
    std::unique_ptr<SwrContext, Freeing<swr_free>> resampling;
    std::array<int, 3> resampledKind{};
    bool isOver = false;
};

int VideoFile::Decoder::Read(void* decoder, std::uint8_t* into, int count)
{
    Decoder& d = *static_cast<Decoder*>(decoder);
    // Copies less than `count` near the end. `at` must not exceed the size, or copy() would throw;
    // Seek keeps to that.
    const std::size_t copied
        = d.bytes.copy(reinterpret_cast<char*>(into), static_cast<std::size_t>(count), static_cast<std::size_t>(d.at));
    d.at += static_cast<std::int64_t>(copied);
    // FFmpeg expects this code at the end, not a count of 0.
    return copied > 0 ? static_cast<int>(copied) : AVERROR_EOF;
}

std::int64_t VideoFile::Decoder::Seek(void* decoder, std::int64_t offset, int from)
{
    Decoder& d = *static_cast<Decoder*>(decoder);
    const auto size = static_cast<std::int64_t>(d.bytes.size());
    // With this flag FFmpeg asks for the size and the position must stay as it is.
    if (from & AVSEEK_SIZE)
        return size;
    const std::int64_t base = from == SEEK_CUR ? d.at : from == SEEK_END ? size : 0;
    // Compares without adding first, so that a huge offset can't overflow. With 100 bytes and a
    // base of 40, offsets from -40 to 60 pass. The very end is allowed: the next Read reports it.
    if (offset < -base || offset > size - base)
        return AVERROR(EINVAL);
    return d.at = base + offset;
}

VideoFile::Decoder::Codec VideoFile::Decoder::OpenCodec(AVMediaType kind, int& stream) const
{
    const AVCodec* found = nullptr;
    stream = av_find_best_stream(file.get(), kind, -1, -1, &found, 0);
    if (stream < 0 || !found)
        return nullptr;
    Codec codec(avcodec_alloc_context3(found));
    Settings settings{{"codec_whitelist", codecs}};
    if (!codec || avcodec_parameters_to_context(codec.get(), file->streams[stream]->codecpar) < 0)
        return nullptr;
    codec->max_pixels = mostPixels;
    return avcodec_open2(codec.get(), found, &settings.dictionary) < 0 ? nullptr : std::move(codec);
}

// Converts a stamp in the stream's own units to seconds from the start of the file. With a time
// base of 1/90000, a stamp of 180000 and a start_time of 500000 (microseconds), it is 2 - 0.5 =
// 1.5.
double VideoFile::Decoder::TimeOf(int stream, std::int64_t stamp) const
{
    const std::int64_t start = file->start_time == AV_NOPTS_VALUE ? 0 : file->start_time;
    return static_cast<double>(stamp) * av_q2d(file->streams[stream]->time_base)
        - static_cast<double>(start) / AV_TIME_BASE;
}

std::shared_ptr<VideoFile> VideoFile::Open(std::string bytes)
{
    // Applies to FFmpeg in the whole process, not just to this video.
    av_log_set_level(AV_LOG_QUIET);
    const std::shared_ptr<VideoFile> file(new VideoFile(std::move(bytes)));
    return file->Prepare() ? file : nullptr;
}

VideoFile::VideoFile(std::string bytes) : decoder(std::make_unique<Decoder>())
{
    decoder->bytes = std::move(bytes);
}

VideoFile::~VideoFile() = default;

bool VideoFile::Prepare()
{
    constexpr int bufferSize = 1 << 16;
    Decoder& d = *decoder;
    auto* const buffer = static_cast<std::uint8_t*>(av_malloc(bufferSize));
    // The reader keeps the address of the decoder for its callbacks. It stays valid because the
    // VideoFile holds the decoder by pointer and can't be copied.
    d.reading.reset(avio_alloc_context(buffer, bufferSize, 0, &d, &Decoder::Read, nullptr, &Decoder::Seek));
    AVFormatContext* file = avformat_alloc_context();
    file->pb = d.reading.get();
    file->io_open = &RefuseToOpen; // a file must not open the other files it names
    Settings settings{{"format_whitelist", formats}, {"codec_whitelist", codecs}};
    // On failure this frees the context itself, so `d.file` takes it over only afterwards.
    if (avformat_open_input(&file, nullptr, nullptr, &settings.dictionary) < 0)
        return false;
    d.file.reset(file);
    if (avformat_find_stream_info(file, nullptr) < 0)
        return false;
    d.video = d.OpenCodec(AVMEDIA_TYPE_VIDEO, d.videoStream);
    if (!d.video || d.video->width <= 0 || d.video->height <= 0)
        return false;
    d.sound = d.OpenCodec(AVMEDIA_TYPE_AUDIO, d.soundStream);
    width = d.video->width;
    height = d.video->height;
    const double rate = av_q2d(av_guess_frame_rate(file, file->streams[d.videoStream], nullptr));
    // An unknown rate arrives as 0 and, like one above 240, is replaced by 25 pictures a second.
    secondsPerFrame = rate >= 1 && rate <= 240 ? 1 / rate : 0.04;
    duration = file->duration > 0 ? static_cast<double>(file->duration) / AV_TIME_BASE : 0;
    // Lets a first picture without a stamp get the time 0, as TakeFrames adds one frame to it.
    lastTime = -secondsPerFrame;
    return true;
}

VideoFile::Part VideoFile::Read()
{
    Decoder& d = *decoder;
    Part part;
    for (int packets = 0;
        packets < packetsAtOnce && !d.isOver && part.frames.size() < framesAtOnce && part.sound.size() < soundAtOnce;
        ++packets) {
        // An error ends the video just as its regular end does. Later calls skip the loop and
        // return an empty last part, until Seek resets this.
        d.isOver = av_read_frame(d.file.get(), d.packet.get()) < 0;
        const AVPacket* const sent = d.isOver ? nullptr : d.packet.get(); // null: hand out what is left
        if (d.isOver || d.packet->stream_index == d.videoStream) {
            avcodec_send_packet(d.video.get(), sent);
            TakeFrames(part);
        }
        if (d.sound && (d.isOver || d.packet->stream_index == d.soundStream)) {
            avcodec_send_packet(d.sound.get(), sent);
            TakeSound(part);
        }
        av_packet_unref(d.packet.get());
    }
    part.isLast = d.isOver;
    return part;
}

void VideoFile::TakeFrames(Part& part)
{
    const Decoder& d = *decoder;
    // Takes out all that is ready, as a packet can yield no picture or several and the decoder
    // must have room for the next one.
    while (avcodec_receive_frame(d.video.get(), d.frame.get()) >= 0) {
        const std::int64_t stamp = d.frame->best_effort_timestamp;
        lastTime = stamp == AV_NOPTS_VALUE ? lastTime + secondsPerFrame : d.TimeOf(d.videoStream, stamp);
        // Half a frame of tolerance keeps the picture nearest to the wanted time. After a seek to
        // 1.0 at 25 pictures a second, one at 0.96 is dropped (0.98 < 1) and one at 0.99 is kept.
        if (lastTime + secondsPerFrame / 2 < from)
            continue;
        if (Picture picture = Convert(); picture.width > 0)
            part.frames.push_back({lastTime, std::move(picture)});
    }
}

Picture VideoFile::Convert()
{
    Decoder& d = *decoder;
    const AVFrame& frame = *d.frame;
    // Shrinks to fit both limits, but never enlarges: 3840 x 2160 gets 0.5, 1080 x 1920 gets
    // 0.5625 and becomes 607 x 1080. The size follows from the opened stream, so it stays the same
    // even if a later frame's differs.
    const double scale = std::min({1.0, mostWidth / width, mostHeight / height});
    Picture picture{std::max(1, static_cast<int>(width * scale)), std::max(1, static_cast<int>(height * scale))};
    // The call either returns the given context or frees it and makes another, so the pointer has
    // to be released to it first.
    d.scaling.reset(
        sws_getCachedContext(d.scaling.release(), frame.width, frame.height, static_cast<AVPixelFormat>(frame.format),
            picture.width, picture.height, AV_PIX_FMT_RGBA, SWS_BILINEAR, nullptr, nullptr, nullptr));
    if (!d.scaling)
        return {};
    // The scaler may write some pixels beyond the end of a row.
    const std::size_t row = (std::size_t(picture.width) + 31) / 16 * 16;
    std::vector<base::Color32> rows(row * (std::size_t(picture.height) + 1));
    std::uint8_t* const into[] = {reinterpret_cast<std::uint8_t*>(rows.data())};
    const int stride[] = {static_cast<int>(row * sizeof(base::Color32))};
    sws_scale(d.scaling.get(), frame.data, frame.linesize, 0, frame.height, into, stride);
    picture.pixels.reserve(std::size_t(picture.width) * picture.height);
    // The scaler writes the top row first, but the picture gets the bottom row first and without
    // the spare pixels.
    for (int y = picture.height - 1; y >= 0; --y) {
        const auto begin = rows.begin() + static_cast<std::ptrdiff_t>(row) * y;
        picture.pixels.insert(picture.pixels.end(), begin, begin + picture.width);
    }
    picture.multiplied = true;
    return picture;
}

void VideoFile::TakeSound(Part& part)
{
    Decoder& d = *decoder;
    while (avcodec_receive_frame(d.sound.get(), d.frame.get()) >= 0) {
        const AVFrame& frame = *d.frame;
        const std::int64_t stamp = frame.best_effort_timestamp;
        const double time = stamp == AV_NOPTS_VALUE ? from : d.TimeOf(d.soundStream, stamp);
        const std::array kind{frame.format, frame.sample_rate, frame.ch_layout.nb_channels};
        // Drops a block only if it ends by `from`. One that reaches beyond it is kept whole, so
        // `soundTime` can be a little earlier than `from`.
        if (frame.sample_rate <= 0 || time + double(frame.nb_samples) / frame.sample_rate <= from)
            continue;
        // The format can change within a stream, and a resampler is good for one format only.
        // After a failure it stays null, so the next block tries again.
        if (!d.resampling || kind != d.resampledKind) {
            AVChannelLayout stereo = AV_CHANNEL_LAYOUT_STEREO, given;
            av_channel_layout_default(&given, frame.ch_layout.nb_channels);
            SwrContext* made = nullptr;
            const int failed = swr_alloc_set_opts2(&made, &stereo, AV_SAMPLE_FMT_S16, SoundRate, &given,
                static_cast<AVSampleFormat>(frame.format), frame.sample_rate, 0, nullptr);
            d.resampling.reset(made);
            d.resampledKind = kind;
            if (failed < 0 || swr_init(made) < 0) {
                d.resampling.reset();
                continue;
            }
        }
        if (part.sound.empty())
            part.soundTime = time;
        // An upper estimate that includes samples held back from earlier blocks. The buffer grows
        // by it, two values a sample, and is then cut to what was really written.
        const int room = swr_get_out_samples(d.resampling.get(), frame.nb_samples);
        const std::size_t before = part.sound.size();
        part.sound.resize(before + 2 * std::size_t(std::max(room, 0)));
        std::uint8_t* into[] = {reinterpret_cast<std::uint8_t*>(part.sound.data() + before)};
        const int count = swr_convert(
            d.resampling.get(), into, room, const_cast<const std::uint8_t**>(frame.extended_data), frame.nb_samples);
        part.sound.resize(before + 2 * std::size_t(std::max(count, 0)));
    }
}

void VideoFile::Seek(double seconds)
{
    Decoder& d = *decoder;
    const std::int64_t start = d.file->start_time == AV_NOPTS_VALUE ? 0 : d.file->start_time;
    // Stream -1 means that the time is in AV_TIME_BASE units. Going backward finds a place at or
    // before it to decode from, and `from` hides the pictures in between.
    av_seek_frame(d.file.get(), -1, start + static_cast<std::int64_t>(seconds * AV_TIME_BASE), AVSEEK_FLAG_BACKWARD);
    // Besides dropping old pictures, this lets a decoder that was drained at the end accept
    // packets again.
    avcodec_flush_buffers(d.video.get());
    if (d.sound)
        avcodec_flush_buffers(d.sound.get());
    d.resampling.reset();
    d.isOver = false;
    from = seconds;
    lastTime = seconds - secondsPerFrame;
}

}
