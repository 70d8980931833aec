#pragma once

#include "base/forward.h"

#include <system_error>

namespace platform
{

// The whole file; nothing if it can't be read.
std::optional<std::string> ReadFile(const std::string& path);

// Whether to wait until the file is on the disk. Not needed for files that can be downloaded again.
enum class Flush : std::uint8_t { Yes, No };

// Writes a new file, then replaces the old one by it, so a crash leaves one of them whole. Only the user may read it.
// Returns false if writing failed.
bool WriteFile(const std::string& path, std::string_view text, Flush flush = Flush::Yes);

// Tests whether files can be written in this folder; returns the reason if not.
std::error_code TryToWriteIn(const std::string& folder);

// Paths of the files in `folder` with this ending, sorted by name.
std::vector<std::string> ListFiles(const std::string& folder, std::string_view ending);

}
