#pragma once

#include "base/forward.h"

namespace playserver
{

// The file that a client means by a path below mobile_assets/, or nothing: when there is none, and when the path leads
// out of the folder in any way. Two slashes in a row count as one.
std::optional<std::string> FindAsset(const std::string& folder, std::string_view path);

}
