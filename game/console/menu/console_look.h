#pragma once

#include "engine/display/forward.h"
#include "game/names.h"

namespace game
{

// Free functions: below 1080 pixels of height consoles have smaller fonts.
namespace ConsoleLook
{
std::string Font(std::int32_t small, std::int32_t large); // "Zhavarr" in the size for this screen
// Yellow, behind the arrow of sections; as high as both.
Ref<engine::Drawable> AddSectionTitle(engine::Drawable& to, std::string_view title, float scale = 1);
}

}
