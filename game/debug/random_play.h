#pragma once

#include "base/random.h"
#include "engine/display/forward.h"

namespace game
{

// Makes up the steps of a journey as somebody would who tries any button at any time. The same seed plays the same as
// long as the game shows the same.
class RandomPlay
{
public:
    explicit RandomPlay(std::int32_t seed) : random(seed) { }

    std::string NextStep(std::int32_t left); // the last ones let the game and the server come to rest
    bool ServerAnswers() const { return sinceServerCame > 30; } // false: warnings are to be expected

private:
    std::int32_t Below(std::int32_t count) { return random.Next(0, count); }
    std::string_view AnyOf(std::span<const std::string_view> words)
    {
        return words[std::size_t(Below(int(words.size())))];
    }
    std::string AnyPlace(); // mostly a button in front

    base::SeededRandom random;
    bool serverIsAway = false;
    std::int32_t sinceServerCame = 100; // steps
};

}
