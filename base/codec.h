#pragma once

#include "base/forward.h"

// Forms that data takes on its way: compressed, in letters, as a digest. Bytes travel in std::string or spans. What
// comes from outside is checked: a wrong byte gives nothing instead of something.
namespace base
{

using Bytes = std::span<const std::uint8_t>;

inline Bytes AsBytes(std::string_view text)
{
    return {reinterpret_cast<const std::uint8_t*>(text.data()), text.size()};
}

enum class Wrapping : std::uint8_t { Zlib, Gzip, None };

// Level 1 is fastest, 9 smallest.
std::string Deflate(Bytes data, int level = 6, Wrapping wrapping = Wrapping::Zlib);
// What is wrapped tells how; what isn't must be named. Nothing when the data is broken, goes on behind its end, or
// would grow beyond `most` bytes.
std::optional<std::string> Inflate(Bytes data, std::size_t most, Wrapping wrapping = Wrapping::Zlib);

std::string ToBase64(Bytes data);
std::optional<std::string> FromBase64(std::string_view text);
std::string ToHex(Bytes data); // lower case
std::optional<std::string> FromHex(std::string_view text);

// As lower-case hex digits.
std::string Md5(Bytes data);
std::string Sha256(Bytes data);

// Unpredictable bytes, for keys, tokens and ids.
std::string RandomBytes(std::size_t count);
std::string NewGuid(); // "0f8fad5b-d9cb-469f-a165-70867728950e"

// Whether two secrets are the same, in a time that doesn't tell where they differ.
bool SameSecret(std::string_view a, std::string_view b);

}
