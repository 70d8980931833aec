/*
 * Builds an AVI file in memory as one string. Each picture is compressed to a JPEG and put into
 * the movie list, followed by its piece of 16-bit mono sound, while the index grows alongside. The
 * headers are made last, and everything is then joined from the inside out, because a chunk's size
 * stands before its data.
 */
#pragma once

#include "base/color.h"

#include <cmath>
#include <cstdint>
#include <cstring>
#include <string>
#include <turbojpeg.h>
#include <vector>

// A video of 64 x 32 pixels, each picture of one colour and shown for so many tenths of a second, with a quiet tone.
// Only for programs that link platform.
inline std::string Film(const std::vector<base::Color32>& pictures, std::uint32_t tenths = 1)
{
    constexpr std::uint32_t width = 64, height = 32, rate = 8000, perPicture = rate / 10;
    const auto count = static_cast<std::uint32_t>(pictures.size());
    // Lowest byte first, as RIFF wants it: 8000 in two bytes is 0x40, 0x1F. Higher bytes are
    // dropped, which turns a negative sound sample into its 16-bit form.
    const auto number = [](std::uint32_t value, int bytes = 4) {
        std::string text;
        for (; bytes > 0; --bytes, value >>= 8)
            text += static_cast<char>(value);
        return text;
    };
    // Chunks take an even number of bytes, but the size doesn't count the filler: 5 bytes of data
    // are given as 5 and followed by one zero.
    const auto chunk = [&](const std::string& name, const std::string& data) {
        return name + number(static_cast<std::uint32_t>(data.size())) + data + std::string(data.size() % 2, '\0');
    };
    const auto zeros = [](std::size_t bytes) { return std::string(bytes, '\0'); };
    const auto stream = [&](const std::string& kind, std::uint32_t scale, std::uint32_t each, std::uint32_t length,
                            std::uint32_t size, const std::string& format) {
        return chunk("LIST",
            "strl"
                + chunk("strh",
                    kind + zeros(12) + number(scale) + number(each) + number(0) + number(length) + number(0)
                        + number(~0u) + number(size) + zeros(8))
                + chunk("strf", format));
    };

    std::string movie = "movi", index;
    const auto add = [&](const std::string& name, const std::string& data) {
        // Must come before the chunk is added, since the movie's size is then the place where the
        // chunk will begin. Places count from the word "movi", so the first picture is at 4.
        index += name + number(16) + number(static_cast<std::uint32_t>(movie.size()))
            + number(static_cast<std::uint32_t>(data.size()));
        movie += chunk(name, data);
    };
    const tjhandle jpeg = tjInitCompress();
    for (const base::Color32& color : pictures) {
        const std::vector<base::Color32> pixels(width * height, color);
        unsigned char* data = nullptr;
        unsigned long size = 0;
        // With no buffer given, TurboJPEG allocates one, which tjFree must release for each
        // picture once the string has its copy. The 0 after the width means rows without gaps.
        tjCompress2(jpeg, reinterpret_cast<const unsigned char*>(pixels.data()), width, 0, height, TJPF_RGBA, &data,
            &size, TJSAMP_420, 90, 0);
        add("00dc", std::string(reinterpret_cast<char*>(data), size));
        tjFree(data);
        std::string sound;
        // The wave begins anew with each picture: 800 samples, 0.3 radians apart, about 380 Hz.
        for (std::uint32_t i = 0; i < perPicture; ++i)
            sound += number(static_cast<std::uint32_t>(std::lround(300 * std::sin(static_cast<float>(i) * 0.3f))), 2);
        add("01wb", sound);
    }
    tjDestroy(jpeg);
    // The rate is the second number divided by the first: 5 tenths give 10 / 5, two pictures a
    // second. Sound has 8000 / 1, and its length counts samples of 2 bytes.
    const std::string video
        = stream("vidsMJPG", tenths, 10, count, 0,
            number(40) + number(width) + number(height) + number(1, 2) + number(24, 2) + "MJPG" + zeros(20)),
        sound = stream("auds" + number(0), 1, rate, count * perPicture, 2,
            number(1, 2) + number(1, 2) + number(rate) + number(rate * 2) + number(2, 2) + number(16, 2));
    const std::string header = chunk("avih",
        number(100000) + zeros(8) + number(16) + number(count) + number(0) + number(2) + number(0) + number(width)
            + number(height) + zeros(16));
    return chunk(
        "RIFF", "AVI " + chunk("LIST", "hdrl" + header + video + sound) + chunk("LIST", movie) + chunk("idx1", index));
}
