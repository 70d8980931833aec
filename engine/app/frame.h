#pragma once

namespace engine
{

// Runs one pass: queued frame events, frame callbacks, pointer, display tree, post-frame callbacks, unloading of
// textures, sweep. An engine frame has one pass, several if it was slow, and many while a party catches up.
//
// An exception ends only the callback that threw it. Each message is logged once.
struct Pass {
    float time; // game time in seconds
    float realTime; // real time: the whole frame in its first pass, 0 in the others
    bool draws = true; // true for the last pass of a frame
    bool treePaused = false;
};
void RunPass(const Pass& pass);

}
