/*
 * Writes the WAV header field by field, then 16-bit mono samples, and puts in the file's size at
 * the end.
 */
#pragma once

#include <cmath>
#include <cstdint>
#include <cstring>
#include <string>

// A quiet tone as a WAV file.
inline std::string Tone(float seconds)
{
    constexpr std::uint32_t rate = 8000;
    const auto frames = static_cast<std::uint32_t>(seconds * rate);
    std::string file = "RIFF....WAVEfmt ";
    const auto add = [&](std::uint32_t value, int bytes) {
        for (; bytes > 0; --bytes, value >>= 8)
            file += static_cast<char>(value);
    };
    add(16, 4), add(1, 2), add(1, 2), add(rate, 4), add(rate * 2, 4), add(2, 2), add(16, 2);
    file += "data";
    add(frames * 2, 4);
    for (std::uint32_t i = 0; i < frames; ++i)
        add(static_cast<std::uint32_t>(static_cast<std::int32_t>(500 * std::sin(static_cast<float>(i) * 0.3f))), 2);
    // The size leaves out the first 8 bytes. Half a second has 44 bytes of header and 8000 of
    // samples, so 8036 replaces the four dots.
    const auto size = static_cast<std::uint32_t>(file.size() - 8);
    std::memcpy(file.data() + 4, &size, 4);
    return file;
}
