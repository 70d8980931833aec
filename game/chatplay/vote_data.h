#pragma once

#include "game/names.h"

namespace game
{

// An option of a chat's vote.
struct VoteData {
    std::string Label;
    std::int32_t Data = 0; // meaning known to the starter of the vote
    std::int32_t NumVotes = 0;

    std::string ToString() const; // in the format of the stream's overlay
};

}
