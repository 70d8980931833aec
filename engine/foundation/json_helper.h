#pragma once

#include "base/forward.h"

namespace engine::JSONHelper
{

// Formats compact JSON with line breaks and indentation, for local files.
std::string FormatJson(std::string_view text);

}
