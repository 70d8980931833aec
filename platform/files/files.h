#pragma once

#include "base/forward.h"

#include <system_error>

namespace platform
{

// The whole file, or nothing when there is none that can be read.
std::optional<std::string> ReadFile(const std::string& path);

// Whether a write waits until the disk has the file. What can be fetched again needn't survive a power cut.
enum class Flush : std::uint8_t { Yes, No };

// Writes beside the old file, then takes its place: whatever happens, one of the two is whole. Only the user may read
// it. False when it couldn't be written.
bool WriteFile(const std::string& path, std::string_view text, Flush flush = Flush::Yes);

// Why no file can be written in a folder; no error when one can.
std::error_code TryToWriteIn(const std::string& folder);

// The paths of the files in a folder that end so, in the order of their names.
std::vector<std::string> ListFiles(const std::string& folder, std::string_view ending);

}
