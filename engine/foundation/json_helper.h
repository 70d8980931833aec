#pragma once

#include "base/forward.h"

namespace engine::JSONHelper
{

// Breaks compact JSON into indented lines, as our local files have it.
std::string FormatJson(std::string_view text);

}
