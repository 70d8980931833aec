/*
 * Uses one plain text for dodge, evade, immune and miss, and shows none of them.
 */
#include "game/visuals/effects/pop_text.h"

#include "tests/support/unbuilt/unbuilt.h"

namespace game
{

namespace
{

// Built on the first call and kept until the program ends, so the returned references stay valid.
const PopTextInfo& Plain()
{
    static const PopTextInfo text;
    return text;
}

}

UNBUILT const PopTextInfo& PopTextInfo::DefaultDodge()
{
    return Plain();
}
UNBUILT const PopTextInfo& PopTextInfo::DefaultEvade()
{
    return Plain();
}
UNBUILT const PopTextInfo& PopTextInfo::DefaultImmune()
{
    return Plain();
}
UNBUILT const PopTextInfo& PopTextInfo::DefaultMiss()
{
    return Plain();
}
UNBUILT void PopText::Play(IPopTextSource&, const PopTextInfo&) { }

}
