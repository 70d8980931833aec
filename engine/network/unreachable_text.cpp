/*
 * Joins two texts with one space, a general notice that the servers can't be reached and the
 * caller's advice, each looked up by key with English wording alongside.
 */
#include "engine/network/unreachable_text.h"

#include "base/text.h"
#include "engine/core/text_defines.h"

namespace engine
{

std::string UnreachableText(Symbol whatToDo, std::string_view english)
{
    const TextDefines& texts = TextDefines::Instance();
    return base::Concat(
        texts.GetTextDefineByKey("unable_to_reach_servers"_sym,
            "We are currently unable to reach Brindlewick servers. Please check your Internet Connection and restart "
            "the game."),
        " ", texts.GetTextDefineByKey(whatToDo, english));
}

}
