#pragma once

namespace engine
{

// One pass: queued frame events, frame callbacks, pointer, display tree, post-frame callbacks, unused textures, sweep.
// An engine frame has one pass, or many while a party catches up.
//
// An exception ends the callback that threw it; the pass goes on. Each message is logged once.
struct Pass {
    float time; // seconds of the game's clock
    float realTime; // of the player's clock: all of it in the frame's first pass, 0 in the others
    bool draws = true; // the frame's last pass
    bool treePaused = false;
};
void RunPass(const Pass& pass);

}
