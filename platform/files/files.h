#pragma once

#include "base/forward.h"

namespace platform
{

// The whole file, or nothing when there is none that can be read.
std::optional<std::string> ReadFile(const std::string& path);

// Writes beside the old file, then takes its place: whatever happens, one of the two is whole. Only the user may read
// it. False when it couldn't be written.
bool WriteFile(const std::string& path, std::string_view text);

// The paths of the files in a folder that end so, in the order of their names.
std::vector<std::string> ListFiles(const std::string& folder, std::string_view ending);

}
