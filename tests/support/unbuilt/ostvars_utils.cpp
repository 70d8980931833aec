/*
 * Returns the text unchanged, links included, as an owned copy.
 */
#include "game/app/ostvars_utils.h"

#include "tests/support/unbuilt/unbuilt.h"

namespace game
{

UNBUILT std::string OstvarsUtils::SwitchSanitizeLinks(std::string_view text)
{
    return std::string(text);
}

}
