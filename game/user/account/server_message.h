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

// For a call that failed: "Something went wrong" and the reason, if there is one, unless a box about the connection is
// open.
void ShowNoAnswer(std::string_view key = "server_something_went_wrong", std::string_view reason = {});

// Why the server denied what the player asked for; nothing without an answer, since the player has seen why. ServerCall
// does this by itself, unless its callback has opened a box.
void ShowDenial(const Json& answer, std::string_view keyWithoutReason = "server_something_went_wrong");

}
