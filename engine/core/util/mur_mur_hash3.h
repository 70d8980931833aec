#pragma once

#include "base/forward.h"

namespace engine::MurMurHash3
{

// The 32-bit MurmurHash3 of the text's bytes, with a seed of our own.
std::int32_t Hash(std::string_view text);

}
