#pragma once

#include "game/names.h"

namespace game
{

// Picks tracks by chance: each once, then all of them again. It remembers the last ones that were played.
class TrackShuffle
{
public:
    // Not the current one, if there is another; 0: none, since the list is empty.
    std::int32_t Next(std::span<const std::int32_t> tracks, std::int32_t current);
    std::int32_t Previous(); // forgets the track that it returns; 0: none
    void Played(std::int32_t track);
    void Forget(std::int32_t track);

private:
    std::vector<std::int32_t> waiting; // in this round
    std::vector<std::int32_t> played; // the latest last
};

}
