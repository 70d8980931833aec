#pragma once

#include "game/names.h"

namespace game
{

// A box with the reason why the server refused something: the key of a text, or the text itself.
void ShowServerMessage(std::string_view keyOrText, std::string_view english);
inline void ShowServerMessage(std::string_view keyOrText)
{
    ShowServerMessage(keyOrText, keyOrText);
}

// Says that a call has failed, unless a box about the connection says so already.
void ShowNoAnswer();

}
