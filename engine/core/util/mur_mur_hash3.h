#pragma once

#include "base/forward.h"

namespace engine::MurMurHash3
{

// The 32-bit MurmurHash3 of the text's bytes.
std::int32_t Hash(std::string_view text, std::uint32_t seed = 144);

}
