#pragma once

#include "game/names.h"
#include "game/tutorial/forward.h"

namespace game
{

// Reads the steps of a tutorial from a script:
//
//     ## a comment
//     #SCRIPT
//     hello
//     #IF !mobile_device
//     keys
//     #END
//     #STATES hello
//     {"name": "hello", "done_conditions": ["tutorial_closed"]}
//     #NEXT
//     {"name": "coins", "done_conditions": ["gold,5"]}
//     #STATES keys LOOP 2
//     #IF loop 0 THEN {"name": "first_key"}
//     #IF loop 1 THEN {"name": "second_key"}
//
// The script names sections in their order. Between #LIST and #ENDLIST lines become the items of a JSON list. Throws
// what is wrong with a section or a number. Nothing in the game uses it yet.
class TutorialParser
{
public:
    static std::vector<Ref<TutorialStateDef>> Parse(std::string_view script);
    // The lines that are left by #IF, #ELIF, #ELSE, #END and #LIST.
    static std::vector<std::string> FilterLines(std::span<const std::string> lines, std::int32_t loop);
};

}
